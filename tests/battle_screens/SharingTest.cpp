#include "battle_screens/Sharing.h"

#include "battle/BattleHooks.h"
#include "boot/platform/WeChat.h"
#include "boot/platform/WXShare.h"
#include "hub/HubHooks.h"
#include "session/Session.h"

namespace {
struct Friends : WeChat {
  Callback<> shown;
  void Share(const ShareCard&) override {}
  void OnShow(Callback<> back) override { shown = back; }
};

// The connection survives the time in the background: nobody logs in again, and the reward comes all the same.
TEST_F(Session, ASharedBattleIsRewardedEachTime) {
  Play("level60");
  auto friends = New<Friends>();
  WeChat::Use(friends);
  std::string heard;
  for (int time = 0; time < 2; ++time) {
    Sharing::Start([&] { heard += "back "; }, [&] { heard += "reward "; });
    Loop::StepFor(3);
    // The player comes back here, after three seconds away.
    friends->shown();
    Loop::StepFor(1);
  }
  EXPECT_EQ(heard, "back reward back reward ");
  HubHooks::GetDailyInviteInfo();
  Loop::StepFor(1);
  EXPECT_EQ(WXShare->ordinaryDungeonInfo.size(), 1u) << "the server has told of the day";
  EXPECT_FALSE(BattleHooks::SharedToday(false, 10));
  // Afterwards 10 with true still counts as not shared.
  Sharing::Remember(false, 10);
  EXPECT_TRUE(BattleHooks::SharedToday(false, 10));
  EXPECT_FALSE(BattleHooks::SharedToday(true, 10));
}
}  // namespace
