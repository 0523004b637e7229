/*
 * Plays a league's fights through the screens, by tapping texts and spots, and checks the outcome
 * in the server's own data. The fixture sets the clock before it logs in, since fights are open
 * only at certain hours. Battles are skipped or tapped through until a victory or defeat screen is
 * open. Restarts in between show that wounds and the state of the mine are kept.
 */
#include "engine/Clock.h"
#include "hub/Road.h"
#include "server/game/Days.h"
#include "server/game/Leagues.h"
#include "ui/ScreenNamed.h"

// From the hub to what a league fights for, as a player sees it, and what is left of it over a restart.
namespace {
struct FightsRoad : Journey {
  FightsRoad() : Journey(Whole) {}

  void SetUp() override {
    Journey::SetUp();
    Clock::SetDevice(server::Days::At(20000, 12, 5), 0);
    Begin("league");
  }
  // Reads the player's row straight from the league's kept ranks, and gives 0 as long as he has
  // none.
  int64_t Blood() {
    const auto& ranks =
        server::Leagues::Kept<List<LeagueChallengeBossRank>>(local->world, me().player->leagueId, "boss.ranks");
    const auto own = ranks.Find([this](auto& row) { return row->playerId == me().id; });
    return own ? own->blood : 0;
  }
};
}  // namespace

TEST_F(FightsRoad, AFightWoundsTheBossAndThePlayerSeesHisPart) {
  person.Tap("家族");
  ASSERT_TRUE(person.WaitFor(Open("LeagueTerritoryController"), 10)) << Texts();
  person.Tap("确定");  // the notice
  person.Wait(1);
  person.Tap("副本");
  ASSERT_TRUE(person.Sees("家族首领", 5)) << Texts();
  person.Wait(1);
  // ToPixel takes a point measured from the middle of a 960 by 540 picture with y upwards, so the
  // spot 182,466 from the top left becomes -298,-196.
  person.TapAt(UIRoot::Current()->ToPixel({182 - 480, 270 - 466}));
  ASSERT_TRUE(person.Sees("挑战3/3", 5)) << Texts();
  person.Wait(1);
  person.Tap("挑战3/3");
  // Defeat is as good as victory here, since the test only needs some damage done.
  const auto over = [] { return Open("BattleVictoryController")() || Open("BattleFailController")(); };
  ASSERT_TRUE(person.Sees("跳过", 30)) << Texts();
  person.Wait(8);
  person.Tap("跳过");
  // Goes on for at most 300 taps, half a second apart, thus two and a half minutes.
  for (int taps = 0; taps < 300 && !over(); ++taps) person.TapAt({480, 60}), person.Wait(0.5);
  ASSERT_TRUE(over()) << Texts();
  EXPECT_GT(Blood(), 0);
  person.Wait(5);
  person.Tap("返回");
  ASSERT_TRUE(person.Sees("挑战2/3", 30)) << Texts();
  EXPECT_FALSE(Person::Find("暂无排名"));

  const int64_t done = Blood();
  Restart();
  EXPECT_EQ(Blood(), done);
}

TEST_F(FightsRoad, AMinesGuardianFallsThenItsDefenders) {
  auto makeStrong = [this] {
    for (auto& role : me().extra->fighters) role->attr->attack *= 20, role->attr->maxhp *= 20;
  };
  makeStrong();
  for (auto& member : server::Leagues::Members(local->world, me().player->leagueId))
    if (member->playerId !=
        me().id)  // his fellows have fought all their fights against the army, else they win the mine
      local->world.Find(member->playerId)->kept.Get<List<int64_t>>("mines.fights") = {server::Days::Today(), 0, 99};
  // An assertion that fails in this lambda or in fight ends only the lambda, so later steps still
  // run and may fail as well.
  auto tap = [this](const std::string& text) {
    ASSERT_TRUE(person.Tap(text)) << text << Texts();
    person.Wait(1.2);
  };
  auto fight = [this] {
    const auto over = [] { return Open("BattleVictoryController")() || Open("BattleFailController")(); };
    ASSERT_TRUE(person.Sees("跳过", 30)) << Texts();
    person.Wait(8);
    // A short battle may have ended during the eight seconds, and then there is nothing left to
    // skip.
    if (!over()) person.Tap("跳过");
    for (int taps = 0; taps < 300 && !over(); ++taps) person.TapAt({480, 60}), person.Wait(0.5);
    ASSERT_TRUE(over()) << Texts();
    person.Wait(5);
    person.Tap("返回");
    ASSERT_TRUE(person.WaitFor(Open("LeagueSnatchMineController"), 30)) << Texts();
  };
  person.Tap("家族");
  ASSERT_TRUE(person.WaitFor(Open("LeagueTerritoryController"), 10)) << Texts();
  for (const char* text : {"确定", "矿场", "星砂矿", "抢夺矿产", "确定", "攻击0/3"}) tap(text);  // first the notice
  fight();
  EXPECT_TRUE(person.Sees("会长星野对神兽造成了", 5)) << Texts();

  Restart();
  ASSERT_TRUE(person.Sees("剩余战斗次数 : 3", 5)) << Texts();
  // The fighters are strengthened once more after the restart, before the defenders are fought.
  makeStrong();
  TapAt(185, 184);  // the first defender
  fight();
  EXPECT_TRUE(person.Sees("会长星野战胜了", 5)) << Texts();

  // The week ends during a battle.
  person.Wait(1);
  TapAt(185, 184);
  ASSERT_TRUE(person.Sees("跳过", 30)) << Texts();
  // The clock jumps while the battle is running, so the mine screen finds the contest closed when
  // fight comes back to it.
  Clock::SetDevice(server::Days::At(server::Days::Today() + 7 - server::Days::WeekDay(), 20, 51), 0);
  fight();
  EXPECT_TRUE(person.Sees("矿场争夺已结束", 5)) << Texts();
}

// Three battles in a row, from the trial's screen and back to it.
TEST_F(FightsRoad, AWonTrialShowsOnTheEnemysCard) {
  for (auto& role : me().extra->fighters) role->attr->attack *= 20, role->attr->maxhp *= 20, role->attr->defence *= 20;
  ScreenNamed("LeagueTrialController").Open();
  ASSERT_TRUE(person.Sees("剩余时间", 5)) << Texts();
  person.Wait(2);
  person.TapAt(UIRoot::Current()->ToPixel({401 - 480, 270 - 398}));
  const auto over = [] { return Open("BattleVictoryController")() || Open("BattleFailController")(); };
  for (int taps = 0; taps < 400 && !over(); ++taps) {
    // Each tenth tap presses the skip button if it is there, as every battle of the three may show
    // its own. The other taps go to a fixed spot.
    if (taps % 10 == 9 && Person::Find("跳过")) person.Tap("跳过");
    else person.TapAt({480, 60});
    person.Wait(0.5);
  }
  ASSERT_TRUE(Open("BattleVictoryController")()) << Texts();
  person.Wait(5);
  // The three battles make one trial: they bring 20 points together and raise the day's count by
  // one.
  EXPECT_EQ(server::Leagues::Member(me())->trialIntegral, 20);
  person.Tap("返回");
  ASSERT_TRUE(person.WaitFor(Open("LeagueTrialController"), 30)) << Texts();
  person.Wait(2);
  EXPECT_EQ(UserInstance::DailyInfo()->dailyLeagueTrialInfo->count, 1);
}

TEST_F(FightsRoad, WhenTheTrialIsOverNothingIsSoldForIt) {
  Clock::SetDevice(server::Days::At(20002, 20, 15), 0);  // a Sunday
  ScreenNamed("LeagueTrialController").Open();
  ASSERT_TRUE(person.Sees("本周试炼已结束", 5)) << Texts();
  // Noted before the boost is tried, because a refusal must leave the diamonds untouched.
  const int64_t diamonds = me().player->diamond;
  person.Wait(1);
  ASSERT_TRUE(person.Tap("加成"));
  person.Wait(1);
  ASSERT_TRUE(person.Tap("20")) << Texts();
  EXPECT_TRUE(person.Sees("家族试炼未开启", 2)) << Texts();
  EXPECT_EQ(me().player->diamond, diamonds);
}
