/*
 * Watches which windows open over the hub without being asked for, and in which order. Each test
 * logs in, arranges level, red points or preferences, opens the hub, and then closes window after
 * window while noting the names. The arrangements must come before the hub opens, since that is
 * when the row of windows starts.
 */
#include "hub/Hub.h"
#include "state/GameTool.h"

// The windows that the hub opens by itself.
namespace {
struct PopupsTest : Hub {
  // A flag that is true marks its window as shown already. They are cleared after the login, so
  // that each window is due again.
  void LogIn(const std::string& as) {
    Hub::LogIn(as);
    UserInstance& own = *UserInstance::instance;
    own.isShowActivity = own.isShowActivityCenter = own.isShowPromotion = own.isShowReturnReward = false;
  }
  // What opens, one at each return to the hub.
  static std::string All() {
    std::string names;
    // Going back from one window lets the next open within half a second. The limit of nine ends
    // the loop if a window keeps returning.
    for (int i = 0; i < 9 && !OnTop(); ++i) {
      names += UIManager::getCurrUIController()->Name() + " ";
      UIManager::BackMoudle(UIManager::getCurrUIController());
      Loop::StepFor(0.5);
    }
    return names;
  }
};

TEST_F(PopupsTest, ComeOneByOneAndOnce) {
  LogIn("level120");  // has been away
  UserInstance::instance->RedPoint.hasSignIn = 1;
  Open();
  EXPECT_EQ(All(), "ReturnRewardController PromotionController ActivityController ActivityCenterController ");
  UIManager::BackUIMainGameView();
  Loop::StepFor(1);
  EXPECT_EQ(All(), "");
}

TEST_F(PopupsTest, WaitForTheFirstOneWhoseTimeHasNotCome) {
  LogIn("level120");
  // Level 29 is too low for the first window, and those behind it must wait as well instead of
  // moving up.
  UserInstance::UserData()->level = 29;
  // With all 31 days signed and the red point off, the sign-in window has no reason to open on
  // whatever day the test runs.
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
  // The date of today under this key keeps the windows away until tomorrow.
  Preferences::SetString("promotion_date", GameTool::GetLocalTodayString());
  Open();
  EXPECT_EQ(All(), "");

  LogIn("new");
  Open();
  EXPECT_EQ(All(), "");
}
}  // namespace
