/*
 * Lets the player repeat a won gate without fighting it. The single and the full sweep first pass
 * JudegTimesAndTimes, then DoWipe hands the request to the shared SweepController, and WipeRet
 * refreshes the labels once the list of results is closed. New tries for an elite gate take their
 * own path: a request, an answer stored in the daily info, then the same refresh.
 */
#include "entities/DailyInfo.h"
#include "entities/GateTry.h"
#include "features/pve/GateRules.h"
#include "features/pve/GateSlectView.h"
#include "features/pve/SweepController.h"
#include "net/Log.h"
#include "requests/ReqCareer.h"
#include "state/GlobalManager.h"
#include "state/UserInstance.h"
#include "ui/MsgToastController.h"
#include "ui/ScreenHooks.h"

// Sweeping a gate that was won, and new tries for an elite one.

void GateSlectView::SetWipeButtonState() {
  // The result is either a count or one of two markers, so the markers are tested before it is
  // printed as a number.
  const int most = ChapterHelper::FindMaxWipeTime(battleGateId, GetController()->isElite);
  label_leaveTime->Object().SetActive(GetController()->isElite);
  label_wipeTen->SetText(most == ChapterHelper::kNoEnergy  ? "恢复体力"
                         : most == ChapterHelper::kNoTries ? "重置"
                                                           : fmt::format("扫荡{}次", most));
}

// Whether the player can fight or sweep here now; if not, he is offered what is missing.
bool GateSlectView::JudegTimesAndTimes() {
  const int most = ChapterHelper::FindMaxWipeTime(battleGateId, GetController()->isElite);
  if (most == ChapterHelper::kNoEnergy) ScreenHooks::buyEnergy();
  // The gate is captured by value, so the reset goes to the gate that was asked about even if
  // another panel is open by then.
  if (most == ChapterHelper::kNoTries)
    ChapterHelper::ResetEliteTimesOrUpgradeVip(battleGateId,
                                               On(this, [this, gate = battleGateId] { ResetEliteTime(gate); }));
  // Relies on both markers being zero or less.
  return most > 0;
}

void GateSlectView::Wipe() {
  if (JudegTimesAndTimes()) DoWipe(1);
}
void GateSlectView::WipeAll() {
  if (JudegTimesAndTimes()) DoWipe(ChapterHelper::FindMaxWipeTime(battleGateId, GetController()->isElite));
}
void GateSlectView::MoreWipe() {
  // The panel checks energy itself and does not go through isBuilding.
  moreWipe->Show(On(this, &GateSlectView::WipeRet), battleGateId, GetController()->isElite);
}
void GateSlectView::DoWipe(int count) {
  // Drops a repeated tap while a sweep is being asked for. SweepController opens the guard when
  // its list appears, and WipeRet does so again when the list is closed.
  if (isBuilding.Pass())
    GlobalManager::instance->sweepController->Req(On(this, &GateSlectView::WipeRet), battleGateId,
                                                  GetController()->isElite, count);
}
void GateSlectView::WipeRet() {
  isBuilding.Open();
  SetWipeButtonState();
}

void GateSlectView::ResetEliteTime(int gateId) {
  Log::i("gateId:" + std::to_string(gateId));
  ReqCareer().ResetGate(On(this, &GateSlectView::ResetGateCallBack), gateId);
}
void GateSlectView::ResetGateCallBack(const List<GateTry>& tries) {
  // An empty answer changes nothing: stored tries, labels and toast are left alone.
  if (tries.empty()) return;
  UserInstance::DailyInfo()->careerTry = tries;
  SetWipeButtonState();
  Toast("重置成功，可以继续挑战哟");
}
