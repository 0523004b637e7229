/*
 * Follows the league's mines through robbing, fighting, yielding and changing hands, mostly on the
 * server and in some tests also on the screen. The fixture puts a player with a newly founded
 * league on a Wednesday noon; helpers then shift the clock, send requests and reach into the
 * stored mines. A robbed mine must first lose its guardian and then its defenders, within a day
 * and before the week's end. Tests raise or lower fighters' strength so that an outcome is settled
 * beforehand. References into the store are used while the server runs and fetched anew after
 * Restart.
 */
#include "features/league/mines/LeagueMineInfoMgr.h"
#include "features/league/mines/LeagueMineMainController.h"
#include "features/league/mines/LeagueSnatchMineView.h"
#include "hub/Road.h"
#include "requests/ReqLeagueMine.h"
#include "requests/ReqLeagueMonsterBattle.h"
#include "server/features/league/Guardian.h"
#include "server/game/Days.h"
#include "server/game/Leagues.h"
#include "server/game/Mails.h"
#include "server/game/Others.h"

// The war for the mines: the week's course, and a mine that changes hands.
namespace {
using server::Days::kDay;

struct Mines : Journey {
  int64_t league = 0;
  static constexpr int kFree = 1002, kHeld = 1003;  // nobody holds the first one yet

  // The clock is set before the player comes in, and his league is founded last, as it needs him.
  // The first half second lets the client hear of it.
  void SetUp() override {
    Journey::SetUp();
    SetTime(3, 12);
    Play("level60");
    league = server::Leagues::Found(me(), "矿工团", "", 1)->id;
    Loop::StepFor(.5);
  }
  // A day of the week, from Monday 1, on the game's clock.
  static void SetTime(int day, int hour, int minute = 0) {
    const int64_t today = server::Days::Today();
    Clock::SetDevice(server::Days::At(today - server::Days::WeekDay(today) + 7 + day, hour, minute), 0);
  }
  template <class Request>
  static void Ask(Request request) {
    request();
    Loop::StepFor(.5);
  }
  // Returns what the client was told, and null if no answer came within the half second.
  static Rec<LeagueMine> Mine(int id) {
    Rec<LeagueMine> mine;
    Ask([&] { ReqLeagueMine().QuerLeagueMine([&](const Rec<LeagueMine>& m) { mine = m; }, id); });
    return mine;
  }
  // Players of the server's own who have no league yet.
  void TakeIn(int members) {
    // Goes through the server's own players and passes over those who belong to a league. If there
    // are too few free ones, fewer join and nothing is reported.
    for (int64_t other : server::Others::All()) {
      server::Account& who = *local->world.Find(other);
      if (!members) return;
      if (!who.player->leagueId) server::Leagues::Join(who, *server::Leagues::Find(local->world, league)), --members;
    }
  }
  // The jump starts from the server's present time, so repeated calls add up. The loop then runs a
  // little over a second for the server to act on the new hour.
  static void Later(int64_t time) {
    Clock::SetDevice(server::World::Now() + time, 0);
    Loop::StepFor(1.1);
  }
  // A mine of the player's league, on the day on which another one comes for it.
  LeagueMine& Raided() {
    Mine(kHeld);
    LeagueMine& mine = *Kept<Rec<LeagueMine>>(kHeld, "mine");
    mine.leagueId = league;
    for (int day = 0; day < 100 && !mine.attackLeagueId; ++day) Later(kDay);
    EXPECT_TRUE(mine.attackLeagueId);
    return mine;
  }
  template <class T>
  T& Kept(int mine, const char* what) {
    return local->world.kept.Get<T>(fmt::format("mines.{}.{}", mine, what));
  }
  void MakeStrong() {
    for (auto& role : me().extra->fighters) role->attr->attack *= 200, role->attr->maxhp *= 200;
  }
  // Begins a fight and lets the server settle it.
  template <class Start, class Next>
  static bool Fight(Start start, Next next) {
    Rec<BattlePosInfo> lineUps;
    Ask([&] { start([&](const Rec<BattlePosInfo>& l) { lineUps = l; }); });
    if (!lineUps) return false;
    Ask([&] { next(lineUps->progressId); });
    return true;
  }
  static bool FightGuardian(int mine = kFree) {
    return Fight([&](auto got) { ReqLeagueMonsterBattle().StartFight(got, mine, 0); },
                 [](int64_t id) { ReqLeagueMonsterBattle().PvpNextFight({}, id, 0); });
  }
  bool FightDefender(int64_t who) {
    return Fight([&](auto got) { ReqLeagueMonsterBattle().StartFightDefaultArmy(got, who); },
                 [](int64_t id) { ReqLeagueMonsterBattle().NextFightDefaultArmy({}, id, 0); });
  }
};

TEST_F(Mines, TheWeekHasItsCourse) {
  // Day 7 is Sunday and day 8 the Monday after. Fighting stops at 20:50, the yield begins at 21:00
  // and lasts a full day, and then mines can be robbed again; the rows stand on both sides of
  // these borders.
  struct {
    int day, hour, minute, status;
  } const moments[] = {{7, 20, 49, LeagueMine::LEAGUE_MINE_STAUS_WAITING_SNATCING},
                       {7, 20, 50, LeagueMine::LEAGUE_MINE_STAUS_FINISH},
                       {7, 21, 0, LeagueMine::LEAGUE_MINE_STAUS_IN_PRODUCTION},
                       {8, 20, 59, LeagueMine::LEAGUE_MINE_STAUS_IN_PRODUCTION},
                       {8, 21, 0, LeagueMine::LEAGUE_MINE_STAUS_WAITING_SNATCING}};
  // Reckoned once, before the loop moves the clock. Taken anew for each row, Monday would shift by
  // a week as soon as day 8 is reached.
  const int64_t monday = server::Days::Today() - server::Days::WeekDay() + 1;
  for (auto& m : moments) {
    Clock::SetDevice(server::Days::At(monday + m.day - 1, m.hour, m.minute), 0);
    EXPECT_EQ(Mine(kFree)->status, m.status) << m.day << " " << m.hour << ":" << m.minute;
  }
}

TEST_F(Mines, WhoBeatsGuardianAndDefendersHoldsTheMine) {
  EXPECT_FALSE(FightGuardian()) << "it was not robbed yet";
  Ask([&] { ReqLeagueMine().RobMine({}, kFree); });
  EXPECT_EQ(Mine(kFree)->attackLeagueId, league);
  // Refused even though the mine is being robbed: the defenders can be fought only after the
  // guardian has fallen.
  EXPECT_FALSE(FightDefender(-101)) << "its guardian still stands";
  MakeStrong();
  ASSERT_TRUE(FightGuardian());
  EXPECT_EQ(Mine(kFree)->attackType, LeagueMine::LEAGUE_MINE_DEFAULT_MONSTER_FAIL);
  EXPECT_FALSE(FightGuardian()) << "it has fallen";

  for (int day = 0; day < 2; ++day) {  // three fights each day, five victories
    // The results are not checked here, because the fifth victory takes the mine and the sixth
    // fight has nothing left to attack: three on the first day, two on the second.
    for (int i = 0; i < 3; ++i) FightDefender(-101 - i);
    EXPECT_FALSE(FightDefender(-104)) << "no more today";
    // 23 hours lead into the next day, which gives new fights, yet stay below the 24 after which
    // the attack would end.
    if (day == 0) Clock::SetDevice(server::World::Now() + kDay - server::Days::kHour, 0);
  }
  EXPECT_EQ(Mine(kFree)->leagueId, league);

  // Its yield comes by mail, after some days in one, and all of it is still so after a restart.
  const int mails = server::Mails::Of(me()).size();
  // Day and offset cancel out, so this is 21:01 today, just after the evening yield is due. Two
  // mines then bring two mails.
  SetTime(server::Days::WeekDay() - 7, 21, 1);
  Loop::StepFor(3);
  EXPECT_EQ(server::Mails::Of(me()).size(), mails + 2) << "the league's own mine has yielded too";
  Restart();
  EXPECT_EQ(local->world.kept.Get<Rec<LeagueMine>>("mines.1002.mine")->leagueId, league);
}

TEST_F(Mines, MembersFightAlongAndTheTaskCountsTheFight) {
  TakeIn(3);
  server::Leagues::Of(me())->level = 3;
  Ask([&] { ReqLeagueMine().RobMine({}, kFree); });
  // So much life that the guardian outlasts the player's blow, and there is something left for the
  // members to strike at.
  Kept<Rec<LeagueMineBossRecord>>(kFree, "boss")->hp = 1'000'000'000;
  ASSERT_TRUE(FightGuardian());
  // This refers to the stored list, so the fights of the others appear in it without asking again:
  // one record at first, then two more.
  const auto& records = Kept<List<LeagueMineBattleRecord>>(kFree, "records");
  ASSERT_EQ(records.size(), 1);
  const int64_t hp = Kept<Rec<LeagueMineBossRecord>>(kFree, "boss")->hp;
  Loop::StepFor(8);
  ASSERT_EQ(records.size(), 3);
  EXPECT_NE(records[1]->playerId, id);
  EXPECT_LT(Kept<Rec<LeagueMineBossRecord>>(kFree, "boss")->hp, hp);
  constexpr int kTask = 29;
  const auto task =
      me().kept.Get<List<LeagueTaskProgress>>("league.tasks").Find([](auto& t) { return t->taskId == kTask; });
  ASSERT_TRUE(task);
  // The members' two fights do not count for the player; his task has just his own.
  EXPECT_EQ(task->times, 1);
}

TEST_F(Mines, WhatMembersFeedTheirGuardianProtectsTheirMine) {
  Ask([&] { ReqLeagueMine().RobMine({}, kHeld); });
  int64_t& hp = Kept<Rec<LeagueMineBossRecord>>(kHeld, "boss")->hp;
  // Fills the guardian's life up, lets the player strike once and returns the loss. Both calls
  // start from the same life and can therefore be compared.
  auto damage = [&] {
    hp = 1'000'000'000;
    EXPECT_TRUE(FightGuardian(kHeld));
    return 1'000'000'000 - hp;
  };
  const int64_t before = damage();
  // The defence is raised for the guardian of the league that holds the mine, not for the
  // attackers. The same blow must then do less than a third of the damage.
  server::Guardian(local->world, Mine(kHeld)->leagueId).Monster()->attr->defence *= 20;
  EXPECT_LT(damage() * 3, before);
}

TEST_F(Mines, AnAttackEndsAndWhoLooksOnHearsIt) {
  Ask([&] { ReqLeagueMine().RobMine({}, kFree); });
  UIManager::NextMoudle(New<LeagueMineMainController>());
  ASSERT_TRUE(person.Sees("抢夺中", 5)) << Texts();
  // An attack lasts one day; the extra second puts the clock just behind its end. The open screen
  // has to drop the attack without a tap.
  Clock::SetDevice(server::World::Now() + kDay + 1000, 0);
  person.Wait(2);
  EXPECT_FALSE(person.Find("抢夺中")) << Texts();
}

TEST_F(Mines, TheWeeksEndSendsAttackersHome) {
  SetTime(7, 20, 49);
  // SetTime knows whole minutes only, so 50 seconds are added: at 20:49:50 the robbery is still
  // allowed, and the end comes while the player is looking at the mine.
  Clock::SetDevice(server::World::Now() + 50'000, 0);
  Loop::StepFor(1);
  Ask([&] { ReqLeagueMine().RobMine({}, kFree); });
  UIManager::NextMoudle(New<LeagueMineMainController>());
  ASSERT_TRUE(person.Sees("果冻矿", 5)) << Texts();
  person.Wait(1);
  person.Tap("果冻矿");
  ASSERT_TRUE(person.Sees("攻击0/3", 3)) << Texts();
  EXPECT_TRUE(person.Sees("矿场争夺已结束", 10)) << Texts();
  EXPECT_TRUE(person.WaitFor(Open("LeagueMineMainController"), 3)) << Texts();
  // A quarter of an hour later it is about 21:05. Of the 24 hours of production some 23:55 are
  // left, hence the beginning 23:5.
  Clock::SetDevice(server::World::Now() + 15 * server::Days::kMinute, 0);  // production has begun
  EXPECT_TRUE(person.Sees("23:5", 6)) << Texts();
}

TEST_F(Mines, DaysAwayBringOneMailForEachMine) {
  Loop::StepFor(1.5);
  Clock::SetDevice(server::World::Now() + 3 * kDay, 0);
  Loop::StepFor(1.5);
  List<Mail> yields;
  for (auto& mail : server::Mails::Of(me()))
    if (mail->title == "矿场收获") yields.push_back(mail);
  ASSERT_EQ(yields.size(), 1);
  // Three days' yield of 20,000 each comes as one award of 60,000 and not as three mails.
  EXPECT_EQ(yields[0]->awardlist[0]->num, 3 * 20'000);
}

// On some day another league comes. Its members beat the guardian, then the defenders; the player looks on.
TEST_F(Mines, APlayersMineIsRobbedAndChangesHands) {
  TakeIn(5);
  LeagueMine& mine = Raided();
  const int64_t robbers = mine.attackLeagueId;
  // Attack alone is raised: the robbers need to win their fights, and it does not matter how much
  // life they keep.
  for (auto& member : server::Leagues::Members(local->world, robbers))
    for (auto& role : local->world.Find(member->playerId)->extra->fighters) role->attr->attack *= 200;

  UIManager::NextMoudle(New<LeagueMineMainController>());
  ASSERT_TRUE(person.Sees("巧克力矿", 5)) << Texts();
  person.Wait(1);
  person.Tap("巧克力矿");
  ASSERT_TRUE(person.Sees("矿产守护中", 5)) << Texts();
  // Steps of two minutes, at most 40 minutes together, let the raid go on until the mine has
  // changed hands. The loop reads the stored record directly.
  for (int i = 0; i < 20 && mine.leagueId == league; ++i) Later(2 * server::Days::kMinute);
  EXPECT_EQ(mine.leagueId, robbers);
  EXPECT_TRUE(person.Sees("战胜了", 3)) << Texts();
  Restart();
  EXPECT_EQ(Kept<Rec<LeagueMine>>(kHeld, "mine")->leagueId, robbers);
}

// Whoever holds a mine alone has three fights.
TEST_F(Mines, RaidersGiveUpAfterFiveDefeatsAndOneWhoLosesAllHisFightsLosesTheMine) {
  // In the first round the player's side is the strong one, in the second the robbers are. A
  // second member joins for the first round, because five victories are more than the three fights
  // of one holder.
  for (const bool strong : {true, false}) {
    if (strong) TakeIn(1);
    LeagueMine& mine = Raided();
    const int64_t robbers = mine.attackLeagueId;
    // The guardian is marked as fallen so that the counted steps begin with the defenders.
    mine.attackType = LeagueMine::LEAGUE_MINE_DEFAULT_MONSTER_FAIL;
    for (auto& member : server::Leagues::Members(local->world, strong ? league : robbers))
      for (auto& role : local->world.Find(member->playerId)->extra->fighters)
        role->attr->attack *= 200, role->attr->maxhp *= 200;
    int fights = 0;
    for (; fights < 20 && mine.attackLeagueId == robbers; ++fights) Later(2 * server::Days::kMinute);
    EXPECT_EQ(mine.leagueId, strong ? league : robbers);
    EXPECT_EQ(fights, strong ? 6 : 3);  // after the fifth defeat they come once more, to leave
    // The helper leaves and the player's fighters fall to 1, which also undoes the strength they
    // were given. The second round thus has one weak holder, who loses the mine after three
    // fights.
    if (strong) server::Leagues::Leave(*local->world.Find(server::Leagues::Members(local->world, league)[1]->playerId));
    for (auto& role : me().extra->fighters) role->attr->attack = role->attr->maxhp = 1;
  }
}

TEST_F(Mines, OneRecordIsTheListsAndTheCurrentOne) {
  LeagueMineInfoMgr& all = *LeagueMineInfoMgr::leagueMineInfoMgr;
  auto mine = [](int id, int status) {
    auto m = New<LeagueMine>();
    m->mineId = id, m->status = status;
    return m;
  };
  // While the list is empty, a new record is dropped and the current one stays at 2.
  all.LeagueMine = mine(1, 2);
  LeagueMineInfoMgr::refresLeagueMines(mine(1, 3));
  EXPECT_EQ(all.LeagueMine->status, 2) << "the list has not come yet";
  all.LeagueMines = {mine(1, 1), mine(2, 0)};
  // Both now mean the same record, so a change made through the list must show in the current one.
  all.LeagueMine = all.LeagueMines[0];
  all.resetLeagueMinesStatus(0);
  EXPECT_EQ(all.LeagueMines[0]->status, 1);
  // With 3 all mines go to 4, whatever they had before; with 0 the first one kept its status.
  all.resetLeagueMinesStatus(3);
  EXPECT_EQ(all.LeagueMine->status, 4);
  EXPECT_EQ(all.LeagueMines[1]->status, 4);
  // The update brings a new object. List and current one must still be the same afterwards, not
  // merely equal in status.
  LeagueMineInfoMgr::refresLeagueMines(mine(1, 2));
  EXPECT_EQ(all.LeagueMine->status, 2);
  EXPECT_EQ(all.LeagueMine, all.LeagueMines[0]);
}

TEST_F(Mines, TiredDefendersStandBehind) {
  List<LeagueDefendInfor> defenders;
  for (int level : {40, 30, 20, 10}) {
    defenders.push_back(New<LeagueDefendInfor>());
    // 40 and 20 have defended three times, 30 and 10 not yet. The fresh ones stay in their order
    // in front, and the tired ones follow, 20 before 40.
    defenders.back()->level = level, defenders.back()->defendTimes = level % 20 ? 0 : 3;
  }
  std::vector<int> levels;
  for (auto& d : LeagueMineBattleTeam::classfiyTeamMember(defenders)) levels.push_back(d->level);
  EXPECT_EQ(levels, (std::vector{30, 10, 20, 40}));
}

TEST_F(Mines, WhoWatchesSeesTheGuardianFall) {
  UIManager::NextMoudle(New<LeagueMineMainController>());
  ASSERT_TRUE(person.Sees("果冻矿", 5)) << Texts();
  person.Wait(1);
  person.Tap("果冻矿");
  ASSERT_TRUE(person.Sees("抢夺矿产", 5)) << Texts();
  person.Wait(1);
  person.Tap("抢夺矿产");
  ASSERT_TRUE(person.Sees("确认家族抢夺这座矿产吗", 5)) << Texts();
  person.Wait(1);
  person.Tap("确定");
  ASSERT_TRUE(person.Sees("攻击0/3", 5)) << Texts();
  auto screen = LeagueSnatchMineView::instance();
  const std::string hp = screen->leagueMineBattleMonster->hpLabel->Text();
  // The label reads like 5000/5000; stoll stops at the slash, which gives the full life of an
  // untouched guardian.
  const int64_t full = std::stoll(hp);
  // A push holds mine, damage and a line of text, parted by semicolons. Damage that is no number
  // and news of another mine must leave the label as it was.
  me().pushes.PushLeagueMineBattleResult("1002;many;x");
  me().pushes.PushLeagueMineBattleResult("1003;5;x");
  person.Wait(.5);
  EXPECT_EQ(screen->leagueMineBattleMonster->hpLabel->Text(), hp);
  me().pushes.PushLeagueMineBattleResult("1002;5;小桃出手了");
  ASSERT_TRUE(person.Sees("小桃出手了", 2)) << Texts();
  EXPECT_EQ(screen->leagueMineBattleMonster->hpLabel->Text(), fmt::format("{}/{}", full - 5, full));
  // Twice the full life is more than is left; the blow must end in the victory and not in a number
  // below zero.
  me().pushes.PushLeagueMineBattleResult(fmt::format("1002;{};最后一击", full * 2));
  ASSERT_TRUE(person.Sees("进攻胜利", 3)) << Texts();
}
}  // namespace
