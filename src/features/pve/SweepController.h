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
  // `back` runs when the list is closed. The record is that of an advertisement which pays for the sweep.
  void Req(Callback<> back, int gateId, bool isElite, int round, int recordID = 0);
  // The one result of something else that was done quickly, under its own title.
  void GetSweepRetOne(const Rec<BattleField>& bf, const std::string& title);
  void ShowData(const List<BattleField>& list);

 private:
  Callback<> back;
  int round = 0;
  std::string strTitle;
};
