/*
 * Sends the client's league requests to a server that the test can look into, and checks the
 * answer, the server's records and, in places, what the client heard of it. Time is part of the
 * input: the fixture begins on a fixed day, and tests jump to later hours or days and then step
 * the loop so that the server can act on the change. Offices and memberships are often set through
 * the server's own functions, past the rules that a request has to obey. Restart shows what
 * outlives the running server.
 */
#include "config/XmlSysConfig.h"
#include "entities/AllRecords.h"
#include "features/league/LeagueInfoMgr.h"
#include "features/league/TimeInfoMgr.h"
#include "hub/Hub.h"
#include "requests/ReqLeague.h"
#include "requests/ReqLeagueInviteMgr.h"
#include "requests/ReqLeagueMemberMgr.h"
#include "requests/ReqLeagueTask.h"
#include "requests/ReqLeagueTerritory.h"
#include "requests/ReqRank.h"
#include "requests/ReqZubChat.h"
#include "server/game/Days.h"
#include "server/game/Leagues.h"
#include "server/game/Mails.h"
#include "server/game/Others.h"

// Leagues as the server keeps them: who belongs to which, what an office may do, and what days and weeks bring.
namespace {
namespace Leagues = server::Leagues;
using server::Days::At;

struct LeagueTest : Hub {
  // The clock is set before a test logs in, so the day's and week's records are made for this
  // noon. Days are plain numbers: 20006 is the Thursday, and 20010 the Monday after.
  void SetUp() override {
    Hub::SetUp();
    KeepPlayers();
    Clock::SetDevice(At(20005, 12), 0);  // a Wednesday
  }
  // Turns a request with a callback into a plain value. The callback writes into a local by
  // reference, so the reply has to come within the half second. Without a reply the value stays as
  // it was made: false, 0, null or empty, which is also how the tests read a refusal. It takes a
  // callback with one parameter; requests that give more are called directly.
  template <class T, class Request>
  static T Ask(Request request) {
    T answer{};
    request([&](const T& a) { answer = a; });
    Loop::StepFor(.5);
    return answer;
  }
  Rec<League> Mine() { return Leagues::Of(me()); }
  // Needs a player who has a league, since the result of Mine() is used without a look. After
  // leaving, ask by the league's id instead, as the first test does.
  const List<LeaguePlayer>& Members() { return Leagues::Members(local->world, Mine()->id); }
  // Gives the first member with this office, and there has to be one. The player counts as well,
  // so his own office decides whether he can be the one found.
  server::Account& Holding(int office) {
    return *local->world.Find(Members().Find([&](auto& m) { return m->position == office; })->playerId);
  }
};

TEST_F(LeagueTest, WhoAppliesIsTakenInAndLeavesWithoutATrace) {
  LogIn("level60");
  List<LeagueApply> offers;
  offers = Ask<List<LeagueApply>>([](auto take) { ReqLeague().QueryLeagueList(take); });
  ASSERT_GE(offers.size(), 8);
  // This is the offer as it was answered before joining. Its playerCount therefore stays the old
  // one and serves twice: plus one while the player belongs to the league, and unchanged after he
  // has left.
  const Rec<League> wanted = offers[0]->league;
  // The last argument is the mail that carried an invitation; -1 stands for an application without
  // one. True means that the application was taken, not yet the player himself.
  EXPECT_TRUE(Ask<bool>([&](auto take) { ReqLeagueInviteMgr().JoinLeague(take, wanted->id, id, -1); }));
  EXPECT_FALSE(Ask<bool>([&](auto take) { ReqLeagueInviteMgr().JoinLeague(take, wanted->id, id, -1); })) << "twice";
  // The league decides some time after the application, so the loop runs on before membership is
  // looked at.
  Loop::StepFor(6);
  EXPECT_EQ(UserInstance::UserData()->leagueName, wanted->name) << "the player heard it";
  EXPECT_EQ(UserInstance::UserData()->title, LeaguePlayer::LEAGUE_MEMBER);
  EXPECT_EQ(Members().size(), wanted->playerCount + 1);
  EXPECT_EQ(server::Mails::Of(me()).back()->content, "你已加入家族“" + wanted->name + "”。");

  Restart();
  ASSERT_TRUE(Mine());
  EXPECT_EQ(Mine()->name, wanted->name);
  EXPECT_TRUE(Ask<bool>([](auto take) { ReqLeague().QuitLeague(take); }));
  EXPECT_FALSE(Mine());
  EXPECT_EQ(Leagues::Members(local->world, wanted->id).size(), wanted->playerCount);
}

TEST_F(LeagueTest, WhoFoundsALeagueHasAppliedNowhere) {
  LogIn("level60");
  const Rec<League> other = Leagues::All(local->world)[0];
  EXPECT_TRUE(Ask<bool>([&](auto take) { ReqLeagueInviteMgr().JoinLeague(take, other->id, id, -1); }));
  // The founding follows at once, while the application to the other league still lies there. It
  // must disappear from that league's list, or the chief of one league could be taken into
  // another.
  ASSERT_TRUE(Ask<Rec<League>>([](auto take) { ReqLeague().CreateLeague(take, "星糖小屋", "一起吃糖。", 1); }));
  EXPECT_FALSE(Leagues::Kept<List<int64_t>>(local->world, other->id, "applicants").Contains(id));
}

// Once, a league asks by mail who is old enough; the answer takes the mail away.
TEST_F(LeagueTest, AnInvitationLeadsIntoALeagueOnce) {
  LogIn("level60");
  Loop::StepFor(2);
  // Searches the mailbox at each call, so the same question shows that the mail is there at first
  // and gone after the answer.
  auto invitation = [this] {
    return server::Mails::Of(me()).Find([](auto& m) { return m->mailType == Mail::TYPE_INVITE_JOIN_LEAGUE; });
  };
  ASSERT_TRUE(invitation());
  // The mail carries the league's id as decimal text. Both numbers are read before the request,
  // because joining takes the mail away.
  const int64_t league = std::stoll(invitation()->extraInfo), mail = invitation()->id;
  EXPECT_TRUE(Ask<bool>([&](auto take) { ReqLeagueInviteMgr().JoinLeague(take, league, id, mail); }));
  EXPECT_FALSE(invitation());
  Loop::StepFor(6);
  ASSERT_TRUE(Mine());
  EXPECT_EQ(Mine()->id, league);
}

TEST_F(LeagueTest, OfficersMayInviteTheWorld) {
  LogIn("league");
  auto invite = [] { return Ask<bool>([](auto take) { ReqZubChat().SendLeagueInvite(take); }); };
  EXPECT_TRUE(invite());
  const List<ChatInfo> lines = local->world.kept.Get<List<ChatInfo>>("chat.world");
  ASSERT_FALSE(lines.empty());
  EXPECT_EQ(lines.back()->inviate, 1);
  EXPECT_EQ(lines.back()->extral, std::to_string(Mine()->id)) << "whoever hears it can join by it";
  // The office is lowered on the server without a request. The same invitation that was just
  // accepted must now be refused.
  Leagues::Appoint(me(), LeaguePlayer::LEAGUE_MEMBER);
  EXPECT_FALSE(invite());
}

TEST_F(LeagueTest, TheBoardShowsLeaguesByTheirLevelsAndTheirChiefs) {
  LogIn("league");
  List<LeagueRank> rows;
  Rec<LeagueRank> own;
  // The answer comes in two parts, the whole board and the player's own row, which is why Ask is
  // not used here.
  ReqRank().QueryLeagueRank([&](const List<LeagueRank>& all, const Rec<LeagueRank>& mine) { rows = all, own = mine; });
  Loop::StepFor(.5);
  ASSERT_EQ(rows.size(), 9);
  EXPECT_EQ(rows[0]->level, 10);
  EXPECT_EQ(own->uid, id);
  // Ranks count from 1 and rows from 0, so rank 3 is found in rows[2]. Both ways must lead to the
  // same league.
  EXPECT_EQ(rows[own->rank - 1]->leagueName, Mine()->name);
}

TEST_F(LeagueTest, AnOfficeActsOnLowerOnesOnly) {
  LogIn("league");
  ASSERT_EQ(Members().size(), 20);
  using Is = LeaguePlayer;
  // One row holds the player's office, that of the other one, and the office he is to be given;
  // then whether giving it and expelling him succeed. The two rights differ: a presbyter expels a
  // lower one but appoints nobody, and even the master cannot hand out his own office this way.
  const struct {
    int mine, his, office;
    bool appoints, expels;
  } cases[] = {{Is::LEAGUE_MASTER, Is::LEAGUE_MEMBER, Is::LEAGUE_PRESBYTER, true, true},
               {Is::LEAGUE_MASTER, Is::LEAGUE_MEMBER, Is::LEAGUE_MASTER, false, true},
               {Is::LEAGUE_MASTER, Is::LEAGUE_MEMBER, Is::LEAGUE_DEPUTY_OWNER, false, true},  // there is one
               {Is::LEAGUE_DEPUTY_OWNER, Is::LEAGUE_OWNER, Is::LEAGUE_MEMBER, true, true},
               {Is::LEAGUE_DEPUTY_OWNER, Is::LEAGUE_OWNER, Is::LEAGUE_DEPUTY_OWNER, false, true},
               {Is::LEAGUE_PRESBYTER, Is::LEAGUE_OWNER, Is::LEAGUE_MEMBER, false, true},
               {Is::LEAGUE_PRESBYTER, Is::LEAGUE_PRESBYTER, Is::LEAGUE_MEMBER, false, false},
               {Is::LEAGUE_OWNER, Is::LEAGUE_MEMBER, Is::LEAGUE_MEMBER, false, false}};
  for (const auto& c : cases) {
    // The other one is chosen while the player is still the master. Were his office changed first,
    // the row with two presbyters could find the player himself.
    const int64_t him = Holding(c.his).id;
    Leagues::Appoint(me(), c.mine);
    const auto appointed =
        Ask<Rec<LeaguePlayer>>([&](auto take) { ReqLeagueMemberMgr().AppointPosition(take, him, c.office); });
    EXPECT_EQ(!!appointed, c.appoints) << c.mine << " makes a " << c.his << " a " << c.office;
    // The appointment may have worked, so his office is put back; otherwise the expulsion would be
    // judged by another office than the row says.
    Leagues::Appoint(*local->world.Find(him), c.his);
    EXPECT_EQ(Ask<bool>([&](auto take) { ReqLeagueMemberMgr().KickOutLeaguePlayer(take, him); }), c.expels)
        << c.mine << " expels a " << c.his;
    // Whoever was expelled returns with his old office, so that the next row finds the same league
    // again.
    if (c.expels) Leagues::Join(*local->world.Find(him), *Mine(), c.his);
    Leagues::Appoint(me(), Is::LEAGUE_MASTER);
  }
}

TEST_F(LeagueTest, ADayLaterAnotherOneLeadsOrTheLeagueIsGoneAlsoWhileNobodyIsThere) {
  LogIn("league");
  const int64_t deputy = Holding(LeaguePlayer::LEAGUE_DEPUTY_OWNER).id, league = Mine()->id;
  // A positive answer means that the change is under way, and 0 that it was refused. A running
  // change blocks the other kind until it is cancelled.
  auto begin = [&](int status) {
    return Ask<int64_t>([&](auto take) { ReqLeague().DisbandLeagueOrChangeLeagueTitle(take, league, status); });
  };
  EXPECT_GT(begin(League::LEAGUE_CHANGE_STATUS), 0);
  EXPECT_EQ(begin(League::LEAGUE_DISBAND_STATUS), 0) << "one after the other";
  EXPECT_TRUE(Ask<bool>([&](auto take) {
    ReqLeague().CancelDisbandLeagueOrChangeLeagueTitle(take, league, League::LEAGUE_NORAL_STATUS);
  }));
  EXPECT_GT(begin(League::LEAGUE_CHANGE_STATUS), 0);
  // The server is stopped first and the clock moved while none is running. From noon to 13:00 on
  // the next day are 25 hours, so the change is overdue when the server starts and has to be made
  // up for.
  local = nullptr;
  Clock::SetDevice(At(20006, 13), 0);
  Restart();
  Ask<bool>([](auto take) { ReqLogin().HeartBeat(take); });
  EXPECT_EQ(Mine()->gmId, deputy);
  EXPECT_EQ(me().player->title, LeaguePlayer::LEAGUE_MEMBER);

  // The offices are turned back by hand, because only the chief can begin the second half. This
  // time the server runs on and the player is there when the league ends.
  Leagues::Appoint(*local->world.Find(deputy), LeaguePlayer::LEAGUE_MEMBER),
      Leagues::Appoint(me(), LeaguePlayer::LEAGUE_MASTER);
  EXPECT_GT(begin(League::LEAGUE_DISBAND_STATUS), 0);
  Clock::SetDevice(At(20007, 14), 0);
  Loop::StepFor(2);
  EXPECT_FALSE(Leagues::Find(local->world, league));
  EXPECT_EQ(UserInstance::UserData()->leagueId, 0);
  EXPECT_EQ(local->world.Find(deputy)->player->leagueId, 0);
}

TEST_F(LeagueTest, DonationsRaiseTheLeagueAndAWeekPaysWhoHelped) {
  LogIn("league");
  const auto level = XmlSysConfig::LeagueLevelConfig().Find([](auto& row) { return row->level == 5; });
  // A donation of 200 brings 2000 points here: 1000 fill up level 5, and the other 1000 are
  // carried over into level 6.
  Mine()->exp = level->maxExp - 1000;
  const int64_t gold = me().player->gold, own = me().player->leagueContribution;
  const Rec<League> risen = Ask<Rec<League>>([&](auto take) { ReqLeague().UpgradeLeagueLevel(take, Mine()->id, 200); });
  ASSERT_TRUE(risen);
  EXPECT_EQ(risen->level, 6);
  EXPECT_EQ(risen->exp, 1000);
  EXPECT_EQ(me().player->gold, gold + 200 * 500);
  EXPECT_EQ(me().player->leagueContribution, own + 200);
  // Not an exact sum, since the prepared member may have given something earlier in the week.
  EXPECT_GE(Leagues::Member(me())->weekContribution, 200);
  EXPECT_FALSE(Ask<Rec<League>>([&](auto take) { ReqLeague().UpgradeLeagueLevel(take, Mine()->id, -5); }));

  // With the box emptied, the mail found below can come only from the change of week.
  server::Mails::Of(me()).clear();
  Clock::SetDevice(At(20010, 1), 0);  // Monday
  Loop::StepFor(3);
  const Rec<Mail> pay = server::Mails::Of(me()).Find([](auto& mail) { return mail->title == "家族每周福利"; });
  ASSERT_TRUE(pay);
  EXPECT_EQ(pay->awardlist[0]->num, 300) << "the chief's part";
  EXPECT_EQ(Leagues::Member(me())->weekContribution, 0);
}

TEST_F(LeagueTest, TasksCountWhatWasDoneAndPayOnce) {
  LogIn("league");
  List<LeagueTaskProgress> tasks;
  // Asks the server again at each call and refreshes the shared list, so a record returned earlier
  // does not show later progress.
  auto find = [&](int task) {
    ReqLeagueTask().QueryTasks([&](const List<LeagueTaskProgress>& all, auto&, int) { tasks = all; });
    Loop::StepFor(.5);
    return tasks.Find([&](auto& t) { return t->taskId == task; });
  };
  constexpr int kGates = 21, kElite = 25;
  EXPECT_EQ(find(kGates)->staus, LeagueTaskProgress::CAN_RECEIVE) << "the prepared chief has won ten";
  // The deed is reported directly, without a fight. Two victories count, but they are not yet
  // enough for the claim below, which must bring nothing.
  me().Did(server::Deed::WonElite, 2);
  EXPECT_EQ(find(kElite)->times, 2);
  auto claim = [](int task) {
    return Ask<List<Award>>([&](auto take) { ReqLeagueTask().ReceivePersonTaskAward(take, task); });
  };
  EXPECT_TRUE(claim(kElite).empty());
  EXPECT_EQ(claim(kGates).size(), 2);
  EXPECT_TRUE(claim(kGates).empty());
  Restart();
  // Payment and progress are both stored, so a restart must not make the award ready a second
  // time.
  EXPECT_EQ(find(kGates)->staus, LeagueTaskProgress::ALREADY_RECEIVED);
  EXPECT_EQ(find(kElite)->times, 2);
  Clock::SetDevice(At(20006, 9), 0);
  Loop::StepFor(2);
  EXPECT_EQ(find(kGates)->times, 0) << "a new day";
}

// The first tasks of the home are its fights, and of these what is guarded in this hour.
TEST_F(LeagueTest, TheHomeBeginsWithTheFightsThatWait) {
  LogIn("league");
  // Pairs of an hour and the guard task that must lead the list then: at 9 it is task 10, at 13
  // task 11, at 21 task 13.
  for (auto [hour, guard] : {std::pair(9, 10), {13, 11}, {21, 13}}) {
    Clock::SetDevice(At(20005, hour), 0);
    List<LeagueTaskProgress> tasks;
    ReqLeagueTerritory().QueryTerritoryBaseInfo([&](const List<LeagueTaskProgress>& all, auto&) { tasks = all; });
    Loop::StepFor(.5);
    ASSERT_GE(tasks.size(), 4);
    // The home puts figures on its stage for the first three, so each must name roles that can be
    // shown.
    for (int i = 0; i < 3; ++i) EXPECT_FALSE(XmlSysConfig::ShowNpcRole(tasks[i]->extralId, 0).empty());
    EXPECT_EQ(tasks[0]->taskId, guard) << hour;
  }
}

// Small leagues have as much to do as large ones, and somebody who plays finishes it.
TEST_F(LeagueTest, WhatAllDoTogetherIsNearlyDoneInTheEvening) {
  LogIn("league");
  constexpr int kTogether = 31, kGates = 300, kLeft = 30;
  // The larger number comes first, because the loop below can only send members away: none for 20,
  // eleven for 9. In both cases 300 - 30 = 270 must be done at eight in the evening.
  for (const int members : {20, 9}) {
    while (Members().size() > members) Leagues::Leave(Holding(LeaguePlayer::LEAGUE_MEMBER));
    Clock::SetDevice(At(20005, 20), 0);
    List<LeagueTaskProgress> tasks;
    ReqLeagueTask().QueryTasks([&](const List<LeagueTaskProgress>& all, auto&, int) { tasks = all; });
    Loop::StepFor(.5);
    EXPECT_EQ(tasks.Find([](auto& t) { return t->taskId == kTogether; })->times, kGates - kLeft) << members;
  }
}

TEST_F(LeagueTest, ADungeonTellsWhenItOpens) {
  LogIn("league");
  const std::string two = "13:00-14:00;19:30-20:00";
  // The rows mark the borders. A countdown appears 1:30 before the opening but not yet 2:01 before
  // it, where the period itself is shown. The closing minute still belongs to the opening: 14:00
  // is open, 14:01 is not. After the last period the first one is named again, and a text that is
  // no period leaves the label empty.
  const struct {
    int hour, minute;
    std::string times;
    TimeInfoMgr::OpenState state;
    std::string text;
  } cases[] = {{10, 59, two, TimeInfoMgr::Closed, "13:00-14:00开启"},
               {12, 0, two, TimeInfoMgr::Wait, "还有01:00:00开启"},
               {13, 0, two, TimeInfoMgr::Open, "已开启"},
               {14, 0, two, TimeInfoMgr::Open, "已开启"},
               {14, 1, two, TimeInfoMgr::Closed, "19:30-20:00开启"},
               {18, 0, two, TimeInfoMgr::Wait, "还有01:30:00开启"},
               {20, 1, two, TimeInfoMgr::Closed, "13:00-14:00开启"},
               {12, 0, "10:00-11:00", TimeInfoMgr::Closed, "10:00-11:00开启"},
               {12, 0, "soon", TimeInfoMgr::Closed, ""}};
  auto object = SceneObject::Create("card");
  auto info = object->Add<TimeInfoMgr>();
  info->timeLabel = object->Add<Label>();
  for (const auto& c : cases) {
    Clock::SetDevice(At(20005, c.hour, c.minute), 0);
    // The server's time is moved along with the device's, so that both agree on the hour from
    // which the countdown is reckoned.
    UserInstance::SetServerTime(Clock::DeviceMs());
    info->initTimeInfo(c.times);
    EXPECT_EQ(info->state, c.state) << c.hour << ":" << c.minute;
    EXPECT_EQ(info->timeLabel->Text(), c.text) << c.hour << ":" << c.minute;
  }
}
}  // namespace
