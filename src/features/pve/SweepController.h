#pragma once
#include <string>

#include "entities/BattleField.h"
#include "net/List.h"
#include "ui/EasySmallController.h"

class SweepView;

// Sweeps gates that were won before, and lists what each round brought. There is one for all screens:
//   GlobalManager::instance->sweepController->Req(On(this, &GateSlectView::WipeRet), gateId, isElite, 10);
class SweepController : public EasySmallController<SweepView> {
 public:
  // `back` runs when the list is closed.
  void Req(Callback<> back, int gateId, bool isElite, int round);
  // Asks again for the sweep that was refused: a watched advertisement pays for it.
  void ADWipeCallBack(int recordID);
  bool WantsAd() const;  // nothing else is missing to it
  // The one result of something else that was done quickly, under its own title.
  void GetSweepRetOne(const Rec<BattleField>& bf, const std::string& title);
  void ShowData(const List<BattleField>& list);

 private:
  void Ask(int recordID);
  Callback<> back;
  int gateId = 0, round = 0;
  bool isElite = false;
  std::string strTitle;
};
