/*
 * Walks a queue of keys and opens the window that belongs to the front key, at most one in each
 * walk. ShowPopuByOrder maps the key to a method whose Popup answer steers the walk: Waits and
 * Opened end it, Next goes on with the new front. The flags that remember what was shown live in
 * UserInstance, the queue itself in the view. The level-up window does not pass through the queue
 * but hangs on a session hook.
 */
#include "engine/Preferences.h"
#include "entities/ActivityControl.h"
#include "entities/Mall.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerRebackAwards.h"
#include "hub/UIMainGameView.h"
#include "net/session/SessionHooks.h"
#include "requests/ReqReback.h"
#include "state/GameTool.h"
#include "state/Global.h"
#include "state/GlobalManager.h"
#include "ui/ScreenNamed.h"
#include "ui/TeamLevelUpController.h"
#include "ui/UIManager.h"

// The windows that the hub opens by itself: one at each return to it, in a fixed order, and never in the guide. Only the
// first key of the queue is looked at; one whose time has not come holds up those behind it.
namespace {
constexpr int kReturningFrom = 30;  // the player's level
bool ComesBack() {
  const int type = UserInstance::instance->playerExtra->returnBackType;
  return type == 0 || type == 1;
}
// Wanted for its side effect during static initialisation; nothing reads the variable. The lambda
// looks up GlobalManager when it is called, not when it is registered.
[[maybe_unused]] const bool registered =
    SessionHooks::ShowLevelUp.Set([](const Rec<Player>& before, const Rec<Player>& now) {
      GlobalManager::instance->teamLevelUpController->Show(before, now);
    });
}  // namespace

void UIMainGameView::RemoveShowQueueKey(const std::string& key, bool isRemove) {
  if (isRemove) std::erase(showQueue, key);
}

void UIMainGameView::ShowPopuByOrder() {
  static const std::unordered_map<std::string, Popup (UIMainGameView::*)()> kWays{
      {"ReBackAward", &UIMainGameView::ShowReBackAward},
      {"Promotion", &UIMainGameView::ShowPromotion},
      {"Activity", &UIMainGameView::ShowActivity},
      {"ActivityCenter", &UIMainGameView::ShowActivityCenter},
  };
  if (!opened_ || !UserInstance::Guider().IsNotInGuide()) return;
  // A method that answers Next must have removed its own key, or this loop would call it for the
  // same front without end. at() throws for an unknown key, so a new one in showQueue needs an
  // entry in kWays.
  if (UIManager::getCurrUIController() == controller)
    while (!showQueue.empty() && (this->*kWays.at(showQueue.front()))() == Popup::Next) {}
  shareBtn->Object().SetActive(Global->ShareEnable());
}

UIMainGameView::Popup UIMainGameView::ShowReBackAward() {
  bool& shown = UserInstance::instance->isShowReturnReward;
  if (shown || UserInstance::UserData()->level < kReturningFrom) return Popup::Waits;
  shown = true;
  RemoveShowQueueKey("ReBackAward", true);
  if (!ComesBack() || !ScreenType::Find("ReturnRewardController")) return Popup::Next;
  ReqReback().QueryRebackAwards(On(this, [](const Rec<PlayerRebackAwards>& state, int days, const Rec<Mall>& mall) {
    ScreenNamed("ReturnRewardController")
        .With("playerReback", state)
        .With("days", days)
        .With("mall", mall)
        .OpenIfThere();
  }));
  // Answered as soon as the query is sent, so the next key waits for another return even if the
  // reply opens nothing.
  return Popup::Opened;
}

UIMainGameView::Popup UIMainGameView::ShowPromotion() {
  bool& shown = UserInstance::instance->isShowPromotion;
  if (shown) return Popup::Waits;
  shown = true;
  if (Preferences::GetString("promotion_date") == GameTool::GetLocalTodayString()) return Popup::Waits;
  RemoveShowQueueKey("Promotion", true);
  const bool runs = RedPoint::ActivityOpen(ActivityControl::TYPE_宣传公告);
  return runs && ScreenNamed("PromotionController").OpenIfThere() ? Popup::Opened : Popup::Next;
}

UIMainGameView::Popup UIMainGameView::ShowActivity() {
  // Reads the old flag and sets it in one step, so a second call finds it set and leaves the queue
  // alone.
  if (std::exchange(UserInstance::instance->isShowActivity, true)) return Popup::Waits;
  RemoveShowQueueKey("Activity", true);
  return ScreenNamed("ActivityController").OpenIfThere() ? Popup::Opened : Popup::Next;
}

UIMainGameView::Popup UIMainGameView::ShowActivityCenter() {
  if (std::exchange(UserInstance::instance->isShowActivityCenter, true)) return Popup::Waits;
  RemoveShowQueueKey("ActivityCenter", true);
  return ScreenNamed("ActivityCenterController").With("id", int(ActivityControl::TYPE_直冲礼包)).OpenIfThere()
             ? Popup::Opened
             : Popup::Next;
}
