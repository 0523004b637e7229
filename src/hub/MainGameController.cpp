/*
 * Runs what has to happen when the hub comes up or goes, and passes requests from elsewhere on to
 * its view. DoShow starts the music and the popups; OnShow brings in the buttons, ends a foreign
 * lesson, runs a left action, opens the guide and looks at the pets. The static functions ask
 * UIMainGameView for its instance at each call, so their callers need not know whether the hub is
 * there.
 */
#include "entities/PetPlace.h"
#include "entities/PlayerExtra.h"
#include "hub/HubHooks.h"
#include "hub/MainPageNavigator.h"
#include "hub/UIMainGameView.h"
#include "net/RemoteContext.h"
#include "requests/ReqPet.h"
#include "state/PersistInstance.h"
#include "ui/ScreenHooks.h"
#include "ui/SoundPlayer.h"

SCREEN(MainGameController, UIMainGameView, NoStaticTop, AppearEffect(NONE));

namespace {
// Exists for its initialiser, which hands the view's function to the hook at start-up.
[[maybe_unused]] const bool registered = ScreenHooks::hubTweensIn.Set(&UIMainGameView::SetNextTweenIn);
}  // namespace

void MainGameController::DoShow(Rec<BaseController> subMoudle, Rec<Counted> obj) {
  SoundPlayer::PlayBGM("Main_background");
  EasyBaseController::DoShow(subMoudle, obj);
  if (view) view->ShowPopuByOrder();  // a view that must be made again does so when it is open
}

void MainGameController::OnShow() {
  if (!view) return;
  view->TweenIconIn();
  view->CheckAndSetFirstChargePosition();
  HubHooks::LeaveLesson();
  // The member is emptied before the call, so an action that leaves a new one keeps it for the
  // next show.
  if (auto left = std::exchange(action, nullptr)) left();
  HubHooks::OpenGuide();
  CheckPetRadarInfo();
  view->ShowTaskTips();
}

void MainGameController::OnHide() {
  EasyBaseController::OnHide();
  HubHooks::ShowClubButton(false);
}

// A pet waits on the radar's map. The places are renewed some time after they were due.
void MainGameController::CheckPetRadarInfo() {
  constexpr TimeSpan kLate = TimeSpan::OfHours(3);
  const Rec<PlayerExtra>& extra = UserInstance::instance->playerExtra;
  if (!extra || !extra->petPlace) return;
  // Places due at 12:00 are asked for only after 15:00; until then the known ones stay.
  if (UserInstance::GetServerTime() > extra->petPlace->refreshTime + kLate.ms)
    ReqPet(SimpleContext::GetDefault()).Show(On(UserInstance::Login(), [](const Rec<PetPlace>& place) {
      UserInstance::instance->playerExtra->petPlace = place;
    }));
  isShowPetRadarRedPoint = !extra->petPlace->petInfoList.empty();
}

// --- What others ask of the hub

void MainGameController::TweenIconIn() {
  if (auto hub = UIMainGameView::Instance()) hub->TweenIconIn();
}
void MainGameController::ReloadTeamResources() {
  if (auto hub = UIMainGameView::Instance()) hub->ReloadTeamResources();
}
void MainGameController::ReloadHeadBackground(int bg) {
  if (auto hub = UIMainGameView::Instance()) hub->ReloadHeadBackground(bg);
}
void MainGameController::ReloadStage() {
  if (auto hub = UIMainGameView::Instance()) hub->ReloadStage();
}
void MainGameController::HideFirstCharge() {
  if (auto hub = UIMainGameView::Instance()) hub->HideFirstCharge();
}
void MainGameController::ResetTopActivityPosition() {
  if (auto hub = UIMainGameView::Instance()) hub->ResetTopActivityPosition();
}
void MainGameController::GotoModuleString(const std::string& key) {
  if (auto hub = UIMainGameView::Instance()) hub->Get<MainPageNavigator>()->GotoModuleString(key);
}
