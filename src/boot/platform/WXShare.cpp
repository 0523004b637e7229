/*
 * Runs shares from the tap to the moment when they count, and loads the day's remaining share
 * rewards. DoShare judges by how long the player was away, while OnClickShareNew just holds
 * further taps back for a while. Both take isShare first, so one share at a time is under way.
 */
#include "boot/platform/WXShare.h"

#include "boot/platform/WxLogin.h"
#include "engine/Clock.h"
#include "engine/Texts.h"
#include "entities/DailyInviteInfo.h"
#include "entities/Player.h"
#include "net/Json.h"
#include "net/Log.h"
#include "net/session/SessionHooks.h"
#include "requests/ReqDailyInviteInfo.h"
#include "state/PersistInstance.h"
#include "state/UserInstance.h"

namespace {
constexpr double kReallyShared = 2;  // seconds: whoever is back earlier has not shared

std::map<std::string, int> stringToDict(const std::string& s) {
  return s.empty() ? std::map<std::string, int>() : Json::parse(s).get<std::map<std::string, int>>();
}
std::vector<std::string> StringToList(const std::string& s) {
  // An empty text gives a list with one empty entry, not an empty list.
  return s.empty() ? std::vector<std::string>{""} : Texts::Split(s, ",");
}

[[maybe_unused]] const bool registered = (SessionHooks::LoggedInAgain.Add([] { WXShare->isConnected = true; }), true);

Routine EndShare() {
  // Nothing listens for the player's return on this path, so time alone frees isShare.
  co_await RealSeconds(kReallyShared);
  WXShare->isShare = false;
}
}  // namespace

void WXShareState::DoShare(Callback<> onShareCallback) {
  if (std::exchange(isShare, true)) return;
  // Cleared before the card is shown, so that a later true can only come from a login after this
  // share began.
  isConnected = false;
  lastTime = Clock::Real();
  tmpCallback = onShareCallback;
  WeChat::Current().OnShow([] { WXShare->OnShowCallBack(); });
  WeChat::Current().Share(WxLogin::CreateStaticShareParam());
}
void WXShareState::OnShowCallBack() {
  // Removed first, so that later returns to the game don't count for this share.
  WeChat::Current().OnShow({});
  // Back after 1.2 seconds, no callback runs and isShare is free again. After 2.5 the callback
  // runs and isShare stays set until the asking screen clears it.
  if (Clock::Real() - lastTime >= kReallyShared) tmpCallback();
  else isShare = false;
}

void WXShareState::OnClickShareNew() {
  if (std::exchange(isShare, true)) return;
  auto share = [](WeChat::ShareCard card) {
    card.query = "id=" + std::to_string(UserInstance::UserData()->player->playerId);
    WeChat::Current().Share(card);
    PersistInstance::Instance().StartRoutine(EndShare());
  };
  PersistInstance::Instance().StartRoutine(WxLogin::LoadWebShareParam(share, true));
  ReqDailyInviteInfo().DailyAssignmentShare([](bool counted) {
    if (counted) Log::i("每日任务分享进度+1");
  });
}

void WXShareState::GetDailyInviteInfo() {
  ReqDailyInviteInfo().GetUserDailyInviteInfo([](const Rec<DailyInviteInfo>& info) { WXShare->GetDaily(*info); });
}
void WXShareState::GetDaily(const DailyInviteInfo& info) {
  areanCounts = stringToDict(info.arenaInfo), contractCounts = stringToDict(info.contractInfo);
  currencyShareCounts = stringToDict(info.currencyShareInfo);
  spiritPetShareCount = info.spiritPetShareCount;
  eliteDungeonInfo = StringToList(info.eliteDungeonInfo), ordinaryDungeonInfo = StringToList(info.ordinaryDungeonInfo);
}
