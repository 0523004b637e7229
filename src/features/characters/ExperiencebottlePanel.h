#pragma once
#include "engine/ui/Button.h"
#include "features/characters/RoleLevelUpPanel.h"
#include "features/characters/RoleModelShow.h"
#include "ui/PropItem.h"
#include "ui/Replies.h"

struct Award;
struct PlayerRoleAttr;

// Raises a character's level with bottles of experience, by one level or by five.
class ExperiencebottlePanel : public Component {
 public:
  static constexpr std::array<std::pair<int, int>, 4> kBottles{{{12, 100}, {13, 500}, {14, 2000}, {15, 5000}}};

  FIELDS(PropItem, bottleItem);
  FIELDS(SceneObject, LevelUpEff);  // over the bottles that there are
  FIELD(RoleLevelUpPanel, LevelUpPanel);
  HANDLER(OnClickLevelUp);
  HANDLER(OnClickLevelUpFive);

  void Init(Ref<RoleModelShow> model, int roleId);
  void Awake() override;
  void OnEnable() override;

 private:
  void Send(int levels);
  void CallBackLevlUp(const List<Award>&, int level, const Rec<PlayerRoleAttr>& gains);
  Routine SetLevelUpEff(int level, Rec<PlayerRoleAttr> gains);
  void UpdatePanel();
  Ref<RoleModelShow> roleModel_;
  int roleId_ = 0;
  Newest hers_;
};
