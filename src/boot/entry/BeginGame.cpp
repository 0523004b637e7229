/*
 * Takes the player from the game server's login answer to the hub, as a chain of requests in which
 * one answer starts the next. The answers are bound to UserInstance::Login(), so they belong to
 * the login that asked for them. The order is the check of playing hours for minors, the player's
 * extra data, the red points, perhaps a question about the guide, and then the loading screen,
 * whose completion calls EnterHub. Global->hasGuide carries the player's decision from that
 * question to EnterHub.
 */
#include "boot/entry/BeginGame.h"

#include "boot/account/AntiAddictionMgr.h"
#include "boot/account/LoginHelper.h"
#include "boot/BootHooks.h"
#include "boot/entry/LoadSystemConfig.h"
#include "boot/entry/ServerController.h"
#include "engine/Report.h"
#include "entities/LeagueDyamicInfo.h"
#include "entities/Notice.h"
#include "entities/Player.h"
#include "entities/PlayerExtra.h"
#include "entities/RedPointInfo.h"
#include "net/ManagedException.h"
#include "net/session/ServerObjectView.h"
#include "requests/ReqLogin.h"
#include "state/Global.h"
#include "state/PlayerArrives.h"
#include "state/UserInstance.h"
#include "ui/LandLoadingController.h"
#include "ui/MessageController.h"
#include "ui/ScreenNamed.h"
#include "ui/UILoading.h"

namespace {
constexpr int kFirstErrorStatus = 100;
}  // namespace

void BeginGame::AfterLoginAccount(int status, int64_t, const Rec<Player>& player) {
  if (status >= kFirstErrorStatus) {
    UILoading::Begin();
    return Dialog().Show(ManagedException::getInstance().get(status));
  }
  ServerObjectView::LoginCompleted();
  if (!player) {
    UILoading::Begin();
    UIManager::NextMoudle(New<ServerController>());
    return;
  }
  Global->hasGuide = true;  // whoever skipped it in an earlier login is asked again
  UserInstance::instance->isShowBuyRole = UserInstance::instance->isShowReturnReward = false;
  UserInstance::SetUserData(New<UserData>(player));
  UILoading::Show(UILoading::REQUESTING);
  const AntiAddictionInfo& person = AntiAddictionMgr::instance().antiAddictionInfo;
  // Only a verified age below 18 leads to the check of hours: 17 is checked, 18 goes straight on.
  if (person.IsVerified() && person.age < 18) CheckPlayerOnline(person.birthday);
  else PlayerExtraRequest();
}

// Minors may play at certain hours only.
void BeginGame::CheckPlayerOnline(int birthday) {
  ReqLogin().CheckPlayerOnline(On(UserInstance::Login(),
                                  [](bool result, const std::string& desc) {
                                    if (result) return PlayerExtraRequest();
                                    UILoading::Begin();
                                    Dialog().Show(desc);
                                  }),
                               birthday);
}
void BeginGame::PlayerExtraRequest() { ReqLogin().QueryPlayerExtra(On(UserInstance::Login(), &OnPlayerExtra)); }

void BeginGame::OnPlayerExtra(const Rec<PlayerExtra>& extra, const Rec<LeagueDyamicInfo>& league) {
  PlayerArrives(extra, league);
  ReqLogin().ReportVersion(nullptr, Global->bigVersion);
  // Nothing waits for the notices; the chain goes on with the answer about the red points below.
  ReqLogin().QueryNotice(
      On(UserInstance::Login(), [](const List<Notice>& notices) { BootHooks::InitSystemNoticeData(notices); }),
      LoginHelper->currentServerId);
  ReqLogin().QueryRedPoint(On(UserInstance::Login(), &PreCheckNewPlayer));
}

void BeginGame::PreCheckNewPlayer(const Rec<RedPointInfo>& info) {
  const auto& guide = UserInstance::Guider();
  const bool atStart = guide.IsStep(0, 0) || guide.IsStep(3, 0);
  // The question is put only at one of these two steps and only when the account may skip the
  // guide; otherwise hasGuide stays true.
  if (!atStart || !Global->canIgnoreGuideAccount) return getRedPointData(info);
  // Makes the handler of one button. It holds info itself, because the player may answer long
  // after this method has returned.
  auto answer = [info](bool takesGuide) {
    return On(UserInstance::Login(), [info, takesGuide] {
      Global->hasGuide = takesGuide;
      getRedPointData(info);
    });
  };
  UILoading::Begin();
  // The text asks about skipping, while the flag says that the guide is taken, hence false for the
  // first button.
  Dialog().Show("提示", "是否直接跳过新手引导？", answer(false), answer(true));
}

void BeginGame::getRedPointData(const Rec<RedPointInfo>& info) {
  RedPoint::SetRedPointData(info);
  RedPoint::SetShareRedPoint();
  auto loading = New<LandLoadingController>();
  // Both callbacks are set before the screen opens, so that it finds them when it starts.
  loading->asyncLoadingStart = &LoadSystemConfig::ReadPersistent;
  loading->onComplete = &EnterHub;
  UIManager::NextMoudle(loading);
}

// A newcomer begins with the narration, which leads through the first battle to the hub.
void BeginGame::EnterHub() {
  // A player at step (3, 0) goes to the hub even if he takes the guide.
  const bool begins = UserInstance::Guider().IsStep(0, 0) && Global->hasGuide;
  // When there is no narration screen to open, the newcomer also goes to the hub.
  if (!begins || !ScreenNamed("GuiderAsideController").OpenIfThere()) Hooks::EnterHub();
}
