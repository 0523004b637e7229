/*
 * Runs the marquee: the server's pushes fill two lists on the UserInstance, and a coroutine that
 * wakes about every two seconds takes the next text from them and opens a window for it. A notice
 * that is due goes before a deed. When the strip has run, PlayOver writes back to the entry when
 * or how often it was shown, and the next choice depends on that.
 */
#include "boot/BootHooks.h"
#include "features/social/chat/BroadcastController.h"
#include "features/social/chat/RunningStrip.h"
#include "net/session/PushedData.h"
#include "state/EventController.h"
#include "state/GlobalManager.h"
#include "state/UserInstance.h"
#include "ui/ScreenHooks.h"

namespace {
constexpr int kMostDeeds = 50;
constexpr int kShowsOfDeed = 3;
constexpr float kDuration = 10;

const PushedData pushed([](PushDefault& pushes) {
  pushes.PushNotice(&BroadcastController::InitSystemNoticeData);
  pushes.PushUserEvent(&BroadcastController::InitEventNoticeData);
});
[[maybe_unused]] const bool registered = ScreenHooks::rollNotice.Set([] {
  return GlobalManager::instance->broadcastController->RollNotice();
}) && BootHooks::InitSystemNoticeData.Set(&BroadcastController::InitSystemNoticeData);
}  // namespace

class BroadcastView : public EasySmallView {
 public:
  FIELD(RunningStrip, strip);
  void Init(const Rec<LocalNotice>& shown) {
    text = shown->notice ? shown->notice->body : shown->Content;
    // The entry is held by the callback, as an ended notice may leave the list while its text
    // still runs.
    auto finish = [this, shown] {
      shown->PlayOver();
      Object().Destroy(0.5f);
    };
    strip->Run("", text, kDuration, On(this, finish));
  }
  std::string text;
};
POPUP(BroadcastView, OverAll);

void LocalNotice::PlayOver() {
  ++HasShowTimes;
  // The pause counts from the end of a run: with a delay of 30, a run that ends at 100000 is due
  // again at 130000.
  if (notice) NextPlayTime = UserInstance::GetServerTime() + int64_t{notice->delaySecond} * 1000;
}

void BroadcastController::InitSystemNoticeData(const List<Notice>& notices) {
  const int64_t now = UserInstance::GetServerTime();
  auto& all = UserInstance::instance->BroadcastNotice;
  for (const Rec<Notice>& notice : notices) {
    if (!notice || notice->xtype != Notice::XTYPE_IMMEDIATELY) continue;
    Rec<LocalNotice> entry = all.Find([&](auto& e) { return e->notice->noticeId == notice->noticeId; });
    if (!entry) all.push_back(entry = New<LocalNotice>());
    // A notice that is pushed again replaces the old one in its entry, so it isn't shown twice
    // over.
    entry->notice = notice;
    if (notice->endTime > now) entry->NextPlayTime = std::max(notice->startTime, now);
  }
}

void BroadcastController::InitEventNoticeData(const std::string& text) {
  auto deed = New<LocalNotice>();
  deed->Content = text;
  auto& all = UserInstance::instance->EventNoticeList;
  if (all.size() >= kMostDeeds) all.front() = deed;
  else all.push_back(deed);
}

Rec<LocalNotice> BroadcastController::FindMostShowNotice() {
  const int64_t now = UserInstance::GetServerTime();
  auto& all = UserInstance::instance->BroadcastNotice;
  all.RemoveIf([&](auto& e) { return e->notice->endTime <= now; });
  return all.Find([&](auto& e) { return e->NextPlayTime <= now; });
}
Rec<LocalNotice> BroadcastController::FindCurShowEventNotice() {
  auto& all = UserInstance::instance->EventNoticeList;
  all.RemoveIf([](auto& e) { return e->HasShowTimes >= kShowsOfDeed; });
  // Among equals the first wins: of counts 1, 0, 0 the second deed is taken. An empty list gives
  // end(), hence none.
  auto next = std::ranges::min_element(all, {}, [](auto& e) { return e->HasShowTimes; });
  return next == all.end() ? nullptr : *next;
}

Routine BroadcastController::RollNotice() {
  for (;;) {
    if (UserInstance::instance->isLoading) co_await Seconds(2);
    Rec<LocalNotice> next = FindMostShowNotice();
    if (next && goView && goView->text != next->notice->body) next->NextPlayTime = UserInstance::GetServerTime();
    if (!next) next = FindCurShowEventNotice();
    if (next && !goView)
      CreateViewAysc("Common/Prefab_Broadcast", On(this, [next](const Ref<BroadcastView>& view) { view->Init(next); }));
    co_await Seconds(2);
  }
}
