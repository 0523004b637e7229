#pragma once
#include "features/league/guardian/LeagueMonsterInfoMgr.h"
#include "ui/PropItem.h"

// One tab of the guardian's screen: fills itself from LeagueMonsterInfoMgr each time it is chosen.
class GuardianPanel : public Component {
 public:
  virtual void init() = 0;

 protected:
  static LeagueMonster& Monster() { return *LeagueMonsterInfoMgr::instance->leagueMonster; }
};

// What a step takes: the thing, how many the player has, and by a tap where to get more. The guardian only grows by what
// members put in, always in the same way:
//   material->Show(itemId);
//   material->Inject("道具数量不足", On(this, [this](int count) { ReqLeagueMonster().…(…, count); }));
class GuardianMaterial : public Component {
 public:
  FIELD(PropItem, icon);
  FIELD(Label, have);
  FIELD(SceneObject, mask);  // nothing is there

  int itemId = 0;
  int Owned() const;
  void Show(int itemId);
  void Inject(const std::string& missing, Callback<int> send);  // asks how many
  static void Done();                                           // the guardian has taken them
};
