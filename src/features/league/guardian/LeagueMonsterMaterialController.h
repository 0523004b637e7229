#pragma once
#include "ui/EasySmallController.h"

class LeagueMonsterMaterial;
struct Mall;

// The pop-up in which a member chooses how many things to put into the guardian, or to buy in the league's mall. It stays
// open until what was chosen has been done:
//   GlobalManager::instance->leagueMonsterMaterialController->Show(itemId, On(this, &LeagueMonsterProperty::Send));
class LeagueMonsterMaterialController : public EasySmallController<LeagueMonsterMaterial> {
 public:
  void Show(int itemId, Callback<int> back, bool isShowPlusTen = true);
  void Show(const Rec<Mall>& mall, Callback<int> back, bool isShowPlusTen = true);
  void Close();
  void Injected();  // the guardian has taken them: closes, and thanks

 private:
  void Open(int itemId, int most, Callback<int> back, bool isShowPlusTen);
};
