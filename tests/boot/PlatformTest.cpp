/*
 * Plays through what the game asks of its platform: web pages, channel and WeChat logins,
 * payments, shares and advertisements. Recording takes the platform's place and notes the
 * requests, while Say collects what the game calls back; both are compared as one string, so order
 * and number count too. The fixture's order dialog agrees to pay at once.
 */
#include <filesystem>
#include <fstream>

#include "boot/account/LoginHelper.h"
#include "boot/BootHooks.h"
#include "boot/platform/Browser.h"
#include "boot/platform/LoginStrategy.h"
#include "boot/platform/Recording.h"
#include "boot/platform/VqSDKController.h"
#include "boot/platform/WeChat.h"
#include "boot/platform/WxCustomerService.h"
#include "boot/platform/WXShare.h"
#include "entities/Mall.h"
#include "entities/OrderInfo.h"
#include "Road.h"
#include "state/UserInstance.h"

namespace {
struct PlatformTest : Road {
  void SetUp() override {
    Road::SetUp();
    Recording::Install();
    BootHooks::ShowOrderDialog.Set([](Callback<> paid) { Say("dialog"), paid(); });
  }
  static std::string Asked() {
    // Taking the list out leaves an empty one, so a check sees just what was asked since the last.
    std::string all;
    for (auto& what : std::exchange(Recording::Asked(), {})) all += what + "; ";
    return all;
  }
};

// Where nothing opens a web page, its address can be read.
TEST_F(PlatformTest, WithoutABrowserThePlayerReadsTheAddress) {
  Begin();
  const std::string path = getenv("PATH"), folder = OwnFolder("bin"), opener = folder + "/xdg-open";
  std::filesystem::create_directories(folder);
  // With this folder alone in PATH, an xdg-open of the system cannot be found; the old value is
  // put back at the end because the environment belongs to the whole process.
  setenv("PATH", folder.c_str(), 1);
  const auto says = [&](double seconds) {
    Browser::Open("https://example.org/help");
    const bool said = person.Sees("https://example.org/help", seconds);
    if (said) ReadAndClose("https://example.org/help");
    return said;
  };
  EXPECT_TRUE(says(1));
  for (int code : {3, 0}) {  // no browser found, and opened
    std::ofstream(opener) << "#!/bin/sh\nexit " << code << "\n";
    std::filesystem::permissions(opener, std::filesystem::perms::owner_all);
    // Exit code 3 must bring the address up, so the wait is long but ends when it shows; with 0
    // nothing may show, and those 5 seconds pass in full.
    EXPECT_EQ(says(code ? 600 : 5), code == 3);
  }
  setenv("PATH", path.c_str(), 1);
}

// A channel's own login takes the place of the panel; its payment and its logout go through it as well.
TEST_F(PlatformTest, AChannelLogsInPaysAndLogsOut) {
  Settings::Set("loginStrategy", "channel");
  Global->ignoreOp = true;
  Scenes::Load("BeginGame");
  ASSERT_TRUE(person.Sees("花车巡游"));
  EXPECT_EQ(Asked(), "Init; Init; Login; ");
  EXPECT_TRUE(LoginHelper->isChannelAccountLogin);

  person.TapThing("close");
  ASSERT_TRUE(IsReady());
  person.Tap("开始游戏");
  ASSERT_TRUE(person.WaitFor([] { return Scenes::Current() == "Main" && UserInstance::instance->playerExtra; }));

  auto mall = New<Mall>();
  mall->cost = 6;
  auto buy = [&] {
    // Set to 0 so that the check below proves a new order.
    VqSDKController::ins()->RecentOrderId = 0;
    VqSDKController::ins()->RequestCreateOrder(mall, 1001, 6, "", [] { Say("bought"); });
    EXPECT_TRUE(person.WaitFor([] { return said.ends_with("bought "); }));
    EXPECT_NE(VqSDKController::ins()->RecentOrderId, 0);
    return Said();
  };
  EXPECT_EQ(buy(), "dialog bought ");
  EXPECT_EQ(Asked(), "Pay 1001,1,0.1,6; ");
  // The plain strategy asks for no payment, yet the purchase goes through.
  Global->loginStrategy = New<LoginStrategy>();  // without a channel
  EXPECT_EQ(buy(), "dialog bought ");
  EXPECT_EQ(Asked(), "");

  const int diamonds = UserInstance::UserData()->player->diamond;
  Ad->type = 101, Ad->IsClickAD = true;
  VqSDKController::ins()->onCompleteSeeAd(), VqSDKController::ins()->onCompleteSeeAd();
  person.Wait(2);
  EXPECT_EQ(UserInstance::UserData()->player->diamond, diamonds + 10) << "an advertisement pays once";

  UIManager::BackMainMenu();
  EXPECT_TRUE(person.WaitFor([] { return !LoginHelper->isChannelAccountLogin; }));
}

TEST_F(PlatformTest, WeChatLogsIn) {
  Global->customType = "WeChat";
  WeChat::Use(New<WeChat>());  // nobody is there
  Begin();
  person.Tap("微信登录");
  person.Wait(0.5);
  EXPECT_TRUE(person.Sees("账号登录")) << "there are other ways in";
  // Puts an answering WeChat back in the place of the empty one.
  Recording::Install();
  person.Tap("微信登录");
  EXPECT_TRUE(person.Sees("花车巡游"));
  EXPECT_EQ(Global->terminalDetail, "desktop");
}

TEST_F(PlatformTest, ASharePaysOnlyWhenThePlayerWasAway) {
  Scenes::Load("Main");
  person.Wait(0.1);
  WXShare->DoShare([] { Say("shared"); });
  // The second share begins while the first still waits, and its callback stays silent.
  WXShare->DoShare([] { Say("twice"); });
  person.Wait(3);
  EXPECT_EQ(Said(), "shared ");
  EXPECT_TRUE(WXShare->isConnected && WXShare->isShare);
}

TEST_F(PlatformTest, TextsForThePlatform) {
  WxCustomerService::CustomerUserInfo who{5, 6, "s1", "a b", "糖", 2, 60};
  // The texts are form-encoded: a blank becomes +, and 糖 its three UTF-8 bytes.
  EXPECT_EQ(who.ToString(), "5,6,s1,a+b,%E7%B3%96,2,60");
  EXPECT_EQ((WxCustomerService::CustomerChargePara{3, "o", 1, true}.ToString("")), ";3;o;1;True");
}

// What was watched is claimed once, by whoever knows its kind.
TEST_F(PlatformTest, AnAdvertisementCountsOnce) {
  Scenes::Load("Main");
  person.Wait(0.1);
  // Static, so that the function below can reach it without a capture and it outlives the test, as
  // the list of rewards does; hence also the reset here and the erase at the end.
  static int claimed;
  claimed = 0;
  AdReward(4, [](int64_t, int gift) { claimed += gift; });
  LoginStrategy::Current().Init();
  Ad->type = 4, Ad->giftId = 7;
  VqSDKController::CallBackRecord(1);
  EXPECT_EQ(claimed, 7);
  AllAdRewards().erase(4);
}
}  // namespace
