/*
 * Sends the league's requests directly, without screens, and compares the answers with what the
 * server keeps. Ask runs the loop after a request, so results can be read on the next line;
 * FightBoss and Match build whole fights from it. Time is moved with SetClock, counted from a
 * fixed Monday, because the boss has its hours and the trial its week. Several tests write into
 * kept data to come close to an edge, such as a boss with one hp, and some restart to see what
 * lasts.
 */
#include "engine/Clock.h"
#include "entities/AllRecords.h"
#include "hub/Hub.h"
#include "requests/ReqLeagueCopy.h"
#include "requests/ReqLeagueTask.h"
#include "requests/ReqLeagueTrial.h"
#include "requests/ReqRank.h"
#include "requests/ReqSuperPvpRecord.h"
#include "server/game/Days.h"
#include "server/game/Leagues.h"
#include "server/game/Mails.h"
#include "server/game/Others.h"

// What members of a league fight for: tasks, the boss they wear down together, and the weekly trial.
namespace {
using namespace server;

struct LeagueFights : Hub {
  // Day 0 was a Thursday. 20000 / 7 * 7 is 19999 in whole numbers, again a Thursday, and three
  // days less give Monday 19996.
  static constexpr int64_t kMonday = 20'000 / 7 * 7 - 3;

  void SetUp() override {
    Hub::SetUp();
    KeepPlayers();
    SetClock(0, 9);
    LogIn("league");
  }
  void MakeStrong() {
    for (auto& role : me().extra->fighters)
      role->attr->attack *= 20, role->attr->maxhp *= 20, role->attr->defence *= 20;
  }
  // Day 0 is that Monday, so 6 is its Sunday and 7 the Monday after.
  static void SetClock(int day, int hour, int minute = 0) {
    Clock::SetDevice(Days::At(kMonday + day, hour, minute), 0);
  }
  // Callbacks write to locals of the caller by reference, so they have to run within this half
  // second. A refused request leaves the local empty, which is how the tests notice a refusal.
  template <class Request>
  static void Ask(Request request) {
    request();
    Loop::StepFor(.5);
  }
  const League& Mine() { return *Leagues::Of(me()); }
  int Mailed(const std::string& title) {
    return static_cast<int>(std::ranges::count_if(Mails::Of(me()), [&](auto& mail) { return mail->title == title; }));
  }

  // --- The boss
  struct Seen {
    List<LeagueChallengeBossRank> ranks;
    Rec<LeagueBoss> boss;
    int left = 0;
  };
  static Seen Boss() {
    Seen seen;
    Ask([&] {
      ReqLeagueCopy().QueryLeagueBossNew([&](auto& ranks, auto& boss, int left) { seen = {ranks, boss, left}; });
    });
    return seen;
  }
  // Returns false when the start brought no line-ups, because it is the wrong hour or the day's
  // fights are used up.
  bool FightBoss() {
    Rec<BattlePosInfo> lineUps;
    Ask([&] { ReqLeagueCopy().StartFight([&](const Rec<BattlePosInfo>& l) { lineUps = l; }, Mine().id); });
    if (!lineUps) return false;
    Ask([&] { ReqLeagueCopy().NextFight([](auto&) {}, lineUps->progressId, 0); });
    return true;
  }

  // --- The trial
  static Rec<DailyLeagueTrialInfo> Trial(List<ArenaTopInfo>* enemies = nullptr) {
    Rec<DailyLeagueTrialInfo> today;
    Ask([&] {
      ReqLeagueTrial().IndexView([&](const List<ArenaTopInfo>& all, auto&, const Rec<DailyLeagueTrialInfo>& t) {
        today = t;
        if (enemies) *enemies = all;
      });
    });
    return today;
  }
  // Plays the battles A, B and C against one enemy and returns the last answer. Only the first
  // start is checked: null means that the match was refused. The hook runs between the second and
  // the third battle.
  static Rec<SuperPvpBattleInfo> Match(int64_t enemy, const std::function<void()>& beforeTheThird = [] {}) {
    Rec<BattlePosInfo> lineUps;
    Rec<SuperPvpBattleInfo> match;
    auto started = [&](const Rec<BattlePosInfo>& l) { lineUps = l; };
    auto fought = [&](auto&, const Rec<SuperPvpBattleInfo>& m) { match = m; };
    Ask([&] { ReqLeagueTrial().StartFightA(started, enemy); });
    if (!lineUps) return nullptr;
    Ask([&] { ReqLeagueTrial().NextFightA(fought, lineUps->progressId); });
    Ask([&] { ReqLeagueTrial().StartFightB(started, enemy); });
    Ask([&] { ReqLeagueTrial().NextFightB(fought, lineUps->progressId); });
    beforeTheThird();
    Ask([&] { ReqLeagueTrial().StartFightC(started, enemy); });
    Ask([&] { ReqLeagueTrial().NextFightC(fought, lineUps->progressId); });
    return match;
  }
};

TEST_F(LeagueFights, MatesAndStrangersAreToldApart) {
  List<LeaguePvpFightInfo> strangers;
  Ask([&] { ReqLeagueTask().SearchLeagueDiplomaticMembers([&](auto& all) { strangers = all; }, Mine().id); });
  ASSERT_FALSE(strangers.empty());
  const int64_t stranger = strangers[0]->playerId;
  EXPECT_NE(Leagues::Of(*local->world.Find(stranger))->id, Mine().id);
  const int64_t mate =
      (*Leagues::Members(local->world, Mine().id).Find([&](auto& m) { return m->playerId != me().id; })).playerId;
  Rec<BattlePosInfo> lineUps;
  const auto started = [&](const Rec<BattlePosInfo>& l) { lineUps = l; };
  // Both kinds of fight are first tried with the wrong person: a stranger as a mate, then a mate
  // as a stranger. lineUps must stay empty until the right pair is asked.
  Ask([&] { ReqLeagueTask().PvpStartFight(started, stranger); });
  EXPECT_FALSE(lineUps);
  Ask([&] { ReqLeagueTask().DiplomaticPvpStartFight(started, mate); });
  EXPECT_FALSE(lineUps);
  Ask([&] { ReqLeagueTask().PvpStartFight(started, mate); });
  ASSERT_TRUE(lineUps);
  Rec<BattleField> field;
  Ask([&] { ReqLeagueTask().PvpNextFight([&](auto& f) { field = f; }, lineUps->progressId, 0); });
  EXPECT_TRUE(field);
}

TEST_F(LeagueFights, TheBossIsWornDownInItsHoursAndComesAnew) {
  EXPECT_FALSE(FightBoss()) << "it is nine o'clock";
  SetClock(0, 12, 5);
  const Seen before = Boss();
  ASSERT_TRUE(before.boss);
  EXPECT_EQ(before.left, 3);
  ASSERT_TRUE(FightBoss());
  const Seen after = Boss();
  EXPECT_EQ(after.left, 2);
  const auto own = after.ranks.Find([&](auto& row) { return row->playerId == me().id; });
  ASSERT_TRUE(own);
  EXPECT_GT(own->blood, 0);
  // Not an exact difference, as the boss may have lost more than the player's own part.
  EXPECT_LE(after.boss->hp, before.boss->hp - own->blood);

  Restart();
  EXPECT_EQ(Boss().boss->hp, after.boss->hp);

  // With one hp left, the day's second fight is sure to kill it.
  Leagues::Kept<Rec<LeagueBoss>>(local->world, Mine().id, "boss")->hp = 1;
  ASSERT_TRUE(FightBoss());
  EXPECT_EQ(Boss().boss->hp, 0);
  EXPECT_GT(Boss().boss->defeatToday, 0);
  EXPECT_EQ(Mailed("家族首领奖励"), 1);
  // The third fight is allowed though the boss is dead, but it changes neither its hp nor the
  // number of mails. The fourth is refused.
  ASSERT_TRUE(FightBoss()) << "its shadow";
  EXPECT_FALSE(FightBoss()) << "three times a day";
  EXPECT_EQ(Boss().boss->hp, 0);
  EXPECT_EQ(Mailed("家族首领奖励"), 1);

  SetClock(0, 20);
  EXPECT_EQ(Boss().boss->defeatToday, 0);
  EXPECT_GT(Boss().boss->hp, 0);
}

TEST_F(LeagueFights, WhoWoundedTheBossGetsHisPartAlsoWhenItFallsWhileNobodyIsThere) {
  SetClock(0, 10, 5);
  ASSERT_TRUE(FightBoss());
  // The boss is left alive with one hp when the server stops. The clock passes to the evening
  // before Restart, so the reward has to be made up for on the way up.
  Leagues::Kept<Rec<LeagueBoss>>(local->world, Mine().id, "boss")->hp = 1;
  local->world.Changed(me());
  local = nullptr;
  SetClock(0, 19);
  Restart();
  EXPECT_GT(Boss().boss->hp, 0) << "the evening's one";
  EXPECT_EQ(Mailed("家族首领奖励"), 1);
}

TEST_F(LeagueFights, ATrialBringsPointsOnce) {
  MakeStrong();
  List<ArenaTopInfo> enemies;
  ASSERT_TRUE(Trial(&enemies));
  ASSERT_EQ(enemies.size(), 3);
  // Enemies come with the weakest reward first, so index 0 is worth the least and index 2 more.
  EXPECT_LT(enemies[0]->score, enemies[2]->score);
  const int64_t diamonds = me().player->diamond;
  Ask([&] { ReqLeagueTrial().ActivateHuangShiKits([](auto&) {}, DailyLeagueTrialInfo::KITS_TYPE_HP); });
  EXPECT_LT(me().player->diamond, diamonds);
  const auto match = Match(enemies[0]->playerId);
  ASSERT_TRUE(match);
  EXPECT_EQ(match->mult_extral, std::to_string(enemies[0]->score));
  EXPECT_FALSE(Match(enemies[0]->playerId)) << "each enemy once";

  Restart();
  const auto today = Trial();
  EXPECT_EQ(today->count, 1);
  // The one kit bought shows as a 1 in the third place, and it outlasts the restart.
  EXPECT_EQ(today->addGain, "0,0,1,0");
  EXPECT_EQ(Leagues::Member(me())->trialIntegral, enemies[0]->score);
  EXPECT_EQ(UserInstance::DailyInfo()->dailyLeagueTrialInfo->count, 1);
}

TEST_F(LeagueFights, AMatchOverMidnightKeepsWhatItPromisedAndItsReplays) {
  MakeStrong();
  // Starts two minutes before midnight, and the hook moves on to one minute past it, so the third
  // battle belongs to another day than the first two.
  SetClock(1, 23, 58);
  Loop::StepFor(2);
  List<ArenaTopInfo> enemies;
  ASSERT_TRUE(Trial(&enemies));
  const auto match = Match(enemies[2]->playerId, [&] {
    SetClock(2, 0, 1);  // others attack him in the arenas then, which is kept as well
    Loop::StepFor(2);
  });
  ASSERT_TRUE(match);
  ASSERT_EQ(match->winTimes, 3);
  EXPECT_EQ(match->mult_extral, std::to_string(enemies[2]->score));
  EXPECT_EQ(Leagues::Member(me())->trialIntegral, enemies[2]->score);

  Rec<BattleField> second, third;
  int64_t next = 0;
  Ask([&] {
    ReqSuperPvpRecord().PlayBackSecond([&](auto& field, int64_t id) { second = field, next = id; },
                                       match->enemyPlayerId, std::stoll(match->extral));
  });
  Ask([&] { ReqSuperPvpRecord().PlayBack([&](auto& field) { third = field; }, next); });
  ASSERT_TRUE(second && third);
  // The second replay hands over the id of the third. It must lead to the battle whose line-ups
  // were kept last, and not to an arena fight that came in between.
  EXPECT_EQ(third->progressId, me().kept.Get<Rec<BattlePosInfo>>("battle.lineUps")->progressId);
}

TEST_F(LeagueFights, TheWeekEndsOnSundayEvening) {
  List<ArenaTopInfo> enemies;
  ASSERT_TRUE(Trial(&enemies));
  // The week is written along with the count, so that the eight fights belong to the current week.
  me().kept.Get<int64_t>("trial.week") = Days::Week(), me().kept.Get<int32_t>("trial.fights") = 8;
  ASSERT_TRUE(Match(enemies[0]->playerId));
  const int points = Leagues::Member(me())->trialIntegral;
  SetClock(6, 20, 9);
  Loop::StepFor(2);
  // The border is exact to the minute: nothing has been mailed at 20:09, and the reward is there
  // at 20:10.
  EXPECT_EQ(Mailed("家族试炼奖励"), 0);
  SetClock(6, 20, 10);
  Loop::StepFor(2);
  EXPECT_EQ(Mailed("家族试炼奖励"), 1);
  Trial(&enemies);
  EXPECT_FALSE(Match(enemies[1]->playerId)) << "nobody fights until Monday";
  // The points outlive the reward and are cleared only when Monday begins.
  EXPECT_EQ(Leagues::Member(me())->trialIntegral, points);
  SetClock(7, 0, 1);
  Loop::StepFor(2);
  // The new week clears the points but must not send the reward a second time.
  EXPECT_EQ(Mailed("家族试炼奖励"), 1);
  EXPECT_EQ(Leagues::Member(me())->trialIntegral, 0);
}
}  // namespace
