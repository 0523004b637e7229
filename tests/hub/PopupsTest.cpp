/*
 * Checks which windows the hub opens by itself, in which order and under what conditions. Small
 * controllers take the place of other features' screens and share one empty panel as their prefab.
 * Each test logs in, sets up activities, level and sign-in, opens the hub, and then closes window
 * after window, noting the names.
 */
#include "Hub.h"
#include "state/GameTool.h"

// The windows that the hub opens by itself, with stand-ins for those of other features.
namespace {
struct WindowView : BaseView {};
// Its fields are the parameters that SCREEN names below; the hub passes them when it opens the
// window.
struct ReturnRewardController : EasyBaseController<WindowView> {
  Rec<PlayerRebackAwards> playerReback;
  int days = 0;
  Rec<Mall> mall;
};
struct PromotionController : EasyBaseController<WindowView> {};
struct ActivityController : EasyBaseController<WindowView> {
  bool isShowSevenDaysFirst = false;
};
struct ActivityCenterController : EasyBaseController<WindowView> {
  int id = 0;
};
SCREEN(ReturnRewardController, WindowView, PrefabAttr("Window"), PARAM(playerReback), PARAM(days), PARAM(mall));
SCREEN(PromotionController, WindowView, PrefabAttr("Window"));
SCREEN(ActivityController, WindowView, PrefabAttr("Window"), PARAM(isShowSevenDaysFirst));
SCREEN(ActivityCenterController, WindowView, PrefabAttr("Window"), PARAM(id));
}  // namespace

struct PopupsTest : Hub {
  // Hides Hub's LogIn, which is not virtual, so that each test here begins with both flags
  // cleared.
  void LogIn(const std::string& as) {
    Hub::LogIn(as);
    UserInstance::instance->isShowActivity = UserInstance::instance->isShowActivityCenter = false;
  }
  // Call it after LogIn, as it adds to the list of the player who is logged in.
  static void Run(int activity) {
    auto running = New<ActivityControl>();
    running->id = activity, running->isActive = true;
    UserInstance::instance->playerExtra->activityList.push_back(running);
  }
  // What opens, one at each return to the hub.
  static std::string All() {
    std::string names;
    // Stops when the hub is on top, or after 9 windows in case one keeps coming back. The half
    // second lets the hub open the next.
    for (int i = 0; i < 9 && !OnTop(); ++i) {
      names += UIManager::getCurrUIController()->Name() + " ";
      UIManager::BackMoudle(UIManager::getCurrUIController());
      Loop::StepFor(0.5);
    }
    return names;
  }
};

TEST_F(PopupsTest, ComeOneByOneAndOnce) {
  LogIn("level60");
  Run(ActivityControl::TYPE_回归奖励), Run(ActivityControl::TYPE_宣传公告);
  UserInstance::instance->RedPoint.hasSignIn = 1;
  Open();
  EXPECT_EQ(All(), "ReturnRewardController PromotionController ActivityController ActivityCenterController ");
  // Coming back to the hub once more must not start the row again.
  UIManager::BackUIMainGameView();
  Loop::StepFor(1);
  EXPECT_EQ(All(), "");
}

TEST_F(PopupsTest, WaitForTheFirstOneWhoseTimeHasNotCome) {
  LogIn("level60");
  Run(ActivityControl::TYPE_回归奖励), Run(ActivityControl::TYPE_宣传公告);
  // One level short of 30, the first window holds back those behind it as well, though the
  // promotion is running.
  UserInstance::UserData()->level = 29;
  // With every day of the month signed, the sign-in window has no reason to come, whatever today's
  // date is.
  for (int day = 1; day <= 31; ++day) me().kept.Get<List<int>>("signIn.days").push_back(day);
  UserInstance::instance->RedPoint.hasSignIn = 0;
  Open();
  EXPECT_EQ(All(), "");
  UserInstance::UserData()->level = 30;
  hub()->ShowPopuByOrder();
  Loop::StepFor(0.5);
  EXPECT_EQ(All(), "ReturnRewardController PromotionController ActivityCenterController ") << "nothing to sign in for";
}

TEST_F(PopupsTest, StayAwayForTheDayAndInTheGuide) {
  LogIn("level60");
  Run(ActivityControl::TYPE_宣传公告);
  // Today's date stored here keeps the promotion away until tomorrow.
  Preferences::SetString("promotion_date", GameTool::GetLocalTodayString());
  Open();
  EXPECT_EQ(All(), "");

  LogIn("new");
  Open();
  EXPECT_EQ(All(), "");
}
