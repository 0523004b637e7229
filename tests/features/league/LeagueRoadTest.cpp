/*
 * Plays the league's screens as a person would, by tapping texts and places, and compares what is
 * shown with the records on the server. The tests start from a prepared player, with a league or
 * without one; where the way would be long, they first write counts, strengths or times straight
 * into the server's records. The tap helpers wait a second after a tap so that the next screen can
 * build up. Several tests call Restart halfway and look again, which shows that a change was
 * stored and not merely displayed.
 */
#include "features/league/hall/MyLeagueMgrView.h"
#include "features/league/LeagueMonstersMgr.h"
#include "hub/Road.h"
#include "server/game/Days.h"
#include "server/game/Leagues.h"
#include "ui/ScreenNamed.h"

// From the hub into a league of one's own, and from its home into a fight; what was done is there when the server has started anew.
namespace {
struct LeagueRoad : Journey {
  LeagueRoad() : Journey(Whole) {}

  // A failed ASSERT leaves this helper alone, not the test that called it. The steps after it
  // still run, so in a log the first failure is the one to read.
  void Tap(const char* text) {
    ASSERT_TRUE(person.Tap(text)) << text << Texts();
    person.Wait(1);
  }
  void TapAll(std::initializer_list<const char*> texts) {
    for (const char* text : texts) Tap(text);
  }
  void Back() {
    UIManager::getCurrUIController()->GetView()->ClickBack();
    person.Wait(1);
  }
};

TEST_F(LeagueRoad, OneFoundsALeagueTakesSomebodyInAndMakesHimAnElder) {
  Begin("level60");
  Tap("家族");
  Tap("创建家族");
  TapAt(400, 192);  // its name
  person.Type("星糖小屋");
  TapAt(400, 300);
  person.Type("一起吃糖。");
  Tap("下一步");
  Tap("选择");
  ASSERT_TRUE(person.WaitFor(Open("LeagueTerritoryController"), 20)) << Texts();
  ASSERT_TRUE(person.Sees("挑战", 10)) << Texts();
  person.Wait(2);
  EXPECT_EQ(UserInstance::UserData()->leagueName, "星糖小屋");

  Tap("大厅");
  Tap("审核");
  Tap("同意");
  EXPECT_TRUE(person.Sees("家族成员 2/22", 3)) << Texts();
  // Looks over the tabs anew at each call, so that it serves both before and after the refusals.
  const auto dot = [] {
    for (auto& tab : MyLeagueMgrView::ins()->tabButtons)
      if (tab->Object().Child("RedPoint")->Active()) return true;
    return false;
  };
  EXPECT_TRUE(dot());
  // One applicant was accepted above; two refusals empty the rest of the queue, and the red point
  // has to go out with it.
  for (int i = 0; i < 2; ++i) {
    ASSERT_TRUE(person.TapThing("refuseBtn")) << Texts();
    person.Wait(1);
  }
  EXPECT_FALSE(dot()) << "nobody waits any more";
  Tap("管理");
  // The guest is remembered by his id and looked up again where he is needed, because Restart
  // comes in between and a record held from before it would belong to the old world.
  const int64_t guest = server::Leagues::Members(local->world, me().player->leagueId)[1]->playerId;
  Tap(local->world.Find(guest)->player->name.c_str());
  Tap("任命");
  Tap("长老");
  EXPECT_TRUE(person.Sees("长老 1/8", 3)) << Texts();

  Restart();
  EXPECT_EQ(server::Leagues::Of(me())->name, "星糖小屋");
  EXPECT_EQ(local->world.Find(guest)->player->title, LeaguePlayer::LEAGUE_PRESBYTER);
  Back();
  Tap("大厅");
  Tap("管理");
  EXPECT_TRUE(person.Sees("长老 1/8", 3)) << Texts();
  Tap(local->world.Find(guest)->player->name.c_str());
  TapAll({"踢出", "确定"});
  person.Wait(1);
  Tap("审核");
  EXPECT_TRUE(person.Sees("家族成员 1/22", 3)) << Texts();
}

TEST_F(LeagueRoad, TheHomeDoesNotWaitForTheServerAndIsLeftWhenItsLeagueEnds) {
  Begin("league");
  server::Leagues::Kept<List<int64_t>>(local->world, me().player->leagueId, "readers").push_back(id);  // of the notice
  // The numbers belong together: the answer is held back for 4, the stage must stand within 2, and
  // the challenge, which needs that answer, gets 8 more.
  local->game.Next("G:LeagueTerritoryHandler.queryTerritoryBaseInfo", server::Instead::Late, 4);
  ASSERT_TRUE(person.Tap("家族"));
  ASSERT_TRUE(person.WaitFor([] { return !!LeagueMonstersMgr::Instance(); }, 2)) << "one looks into the dark";
  EXPECT_FALSE(Person::Find("挑战"));
  ASSERT_TRUE(person.Sees("挑战", 8)) << Texts();
  const Rec<League> league = server::Leagues::Of(me());
  // The league is ended on the server by hand, with one second left to run. Nothing is tapped
  // afterwards, so the screen has to find out and leave by itself.
  league->staus = League::LEAGUE_DISBAND_STATUS, league->cdTime = server::World::Now() + 1000;
  EXPECT_TRUE(person.WaitFor(Open("MainGameController"), 5)) << Texts();
}

TEST_F(LeagueRoad, AtMidnightTheOpenTasksBeginAnew) {
  Clock::SetDevice(server::Days::At(server::Days::Today() + 1, 23, 50), 0);
  Begin("league");
  server::Leagues::Kept<List<int64_t>>(local->world, me().player->leagueId, "readers").push_back(id);  // of the notice
  // Finds the record again at each call and hands out the stored one, so that writing through it
  // changes what the server will send.
  const auto patrol = [this] {
    return me().kept.Get<List<LeagueTaskProgress>>("league.tasks").Find([](auto& t) { return t->taskId == 1; });
  };
  patrol()->times = 3, patrol()->staus = LeagueTaskProgress::CAN_RECEIVE;
  TapAll({"家族", "任务"});
  ASSERT_TRUE(person.Sees("领取奖励", 3)) << Texts();
  // Today() is read again from the moved clock, so the day after that one is meant: from 23:50 to
  // 0:01, eleven minutes later.
  Clock::SetDevice(server::Days::At(server::Days::Today() + 1, 0, 1), 0);
  person.Wait(3);
  EXPECT_FALSE(Person::Find("领取奖励")) << Texts();
}

TEST_F(LeagueRoad, OneAppliesIsTakenInAndLeaves) {
  Begin("level60");
  TapAll({"家族", "家族列表"});
  // No officer is played here and nothing is confirmed: the application alone must end in the
  // league's home within the time allowed.
  TapAt(839, 190);  // the first one: 申请
  ASSERT_TRUE(person.WaitFor(Open("LeagueTerritoryController"), 20)) << "the list goes on offering leagues";
  const std::string name = server::Leagues::Of(me())->name;
  person.Wait(1);
  Restart();
  Tap("大厅");
  ASSERT_TRUE(person.Sees(name, 3)) << Texts();
  TapAll({"退出家族", "确定"});
  ASSERT_TRUE(person.WaitFor(Open("MainGameController"), 10)) << Texts();
  person.Wait(1);
  EXPECT_FALSE(server::Leagues::Of(me()));
  Tap("家族");
  EXPECT_TRUE(person.WaitFor(Open("LeagueMainController"), 10)) << Texts();
}

TEST_F(LeagueRoad, TheChiefRenamesDeclaresAndDonates) {
  Begin("league");
  server::Leagues::Kept<List<int64_t>>(local->world, me().player->leagueId, "readers").push_back(id);  // of the notice
  TapAll({"家族", "大厅"});
  // Taken before both expenses: 1000 go for the name and 1010 for the donation, which makes the
  // 2010 checked further down.
  const int64_t diamonds = me().player->diamond;
  person.TapThing("renameBtn");
  person.Wait(1);
  Tap("最多输入6字");
  person.Type("星星糖");
  TapAll({"更换", "确定"});
  EXPECT_TRUE(person.Sees("昵称修改成功", 3)) << Texts();
  person.Wait(1);
  EXPECT_EQ(UserInstance::UserData()->leagueName, "星星糖");
  EXPECT_EQ(me().player->diamond, diamonds - 1000);

  person.TapThing("sloganBtn");
  person.Wait(1);
  Tap("每天一起喝下午茶");
  person.Type("晚安。");
  Tap("确定");
  EXPECT_TRUE(person.Sees("修改成功", 3)) << Texts();
  person.Wait(1);

  // The first tap opens the donation and the last one pays it. One +1000 leads to 1010, so the
  // amount stands at 10 before it is raised.
  TapAll({"捐献", "+1000", "捐献"});
  EXPECT_TRUE(person.Sees("感谢您提升家族等级经验", 3)) << Texts();
  Tap("确定");
  EXPECT_EQ(me().player->diamond, diamonds - 2010);

  Restart();
  Back();
  Tap("大厅");
  EXPECT_TRUE(person.Sees("晚安。", 3)) << Texts();
  EXPECT_TRUE(person.Sees("星星糖", 3)) << Texts();
  EXPECT_TRUE(person.Sees("捐献了1010钻石", 3)) << Texts();
}

TEST_F(LeagueRoad, ASparringFightLeadsBackToItsTask) {
  Begin("league");
  server::Leagues::Kept<List<int64_t>>(local->world, me().player->leagueId, "readers").push_back(id);  // of the notice
  // Two fights of three are entered beforehand; the one fought below completes the 3/3.
  me().kept.Get<List<LeagueTaskProgress>>("league.tasks").Find([](auto& t) { return t->taskId == 23; })->times = 2;
  TapAll({"家族", "任务"});
  TapAt(857, 190);  // the second task: 前往
  ASSERT_TRUE(person.Sees("本周贡献", 5)) << Texts();
  person.Wait(1);
  TapAt(300, 231);  // the deputy
  person.Wait(1);
  Tap("切磋");
  // Either ending will do, since the task counts a fight whether it is won or lost.
  const auto over = [] { return Open("BattleVictoryController")() || Open("BattleFailController")(); };
  // At most 300 taps, half a second apart, make about 150 seconds. A fight that hangs thus ends in
  // the failed check below and not in an endless loop.
  for (int taps = 0; taps < 300 && !over(); ++taps) person.TapAt({480, 60}), person.Wait(0.5);
  ASSERT_TRUE(over()) << Texts();
  person.Wait(5);
  Tap("返回");
  ASSERT_TRUE(person.WaitFor(Open("LeagueTaskController"), 20)) << Texts();
  EXPECT_TRUE(person.Sees("3/3", 3)) << Texts();
}

// From the source of an item, or from the challenges, one comes here without being asked for a league.
TEST_F(LeagueRoad, WhoHasNoLeagueIsToldSoAndLedBack) {
  Begin("level60");
  for (const char* screen : {"LeagueTerritoryController", "LeagueTrialController"}) {
    ScreenNamed(screen).Open();
    EXPECT_TRUE(person.Sees("未加入家族", 5)) << Texts();
    EXPECT_TRUE(person.WaitFor(Open("MainGameController"), 5)) << Texts();
    // The second round looks for the same words, so the first message needs time to go before it
    // could be taken for the next one.
    person.Wait(3);
  }
}

TEST_F(LeagueRoad, AMonsterIsChasedAwayAndItsTaskPays) {
  Clock::SetDevice(server::Days::At(server::Days::Today() + 1, 7), 0);  // nothing is guarded so early
  Begin("league");
  server::Leagues::Kept<List<int64_t>>(local->world, me().player->leagueId, "readers").push_back(id);  // of the notice
  // Twentyfold strength makes the victory certain enough to wait for it; here, unlike in sparring,
  // a defeat does not end the loop.
  for (auto& role : me().extra->fighters) role->attr->attack *= 20, role->attr->maxhp *= 20;
  me().kept.Get<List<LeagueTaskProgress>>("league.tasks").Find([](auto& t) { return t->taskId == 1; })->times = 2;
  Tap("家族");
  ASSERT_TRUE(person.Sees("挑战", 10)) << Texts();
  person.Wait(2);
  TapAt(131, 370);  // the first one
  const auto won = Open("BattleVictoryController");
  for (int taps = 0; taps < 300 && !won(); ++taps) person.TapAt({480, 60}), person.Wait(0.5);
  ASSERT_TRUE(won()) << Texts();
  person.Wait(5);
  Tap("返回");
  ASSERT_TRUE(person.WaitFor(Open("LeagueTerritoryController"), 20)) << Texts();
  person.Wait(2);
  Tap("任务");
  ASSERT_TRUE(person.Sees("家族巡逻", 5)) << Texts();
  const int own = me().player->personContribution;
  Tap("全部领取");
  ASSERT_TRUE(person.Sees("恭喜获得", 5)) << Texts();
  Tap("确定");
  EXPECT_FALSE(Person::Find("家族巡逻")) << Texts();
  // Everything that is ready is claimed with one tap, so the gain is the sum of three amounts,
  // 450, on top of what was there before.
  EXPECT_EQ(me().player->personContribution, own + 200 + 150 + 100);
  Tap("守护");
  EXPECT_TRUE(person.Sees("守护神兽", 2)) << Texts();
  EXPECT_TRUE(Person::Find("未到时间")) << Texts();
  Clock::SetDevice(server::Days::At(server::Days::Today(), 23, 50), 0);
  person.Wait(1);
  // Going to another tab and back makes the list draw itself again for the new hour; the same
  // entry must now say that it is over, not that it is still to come.
  TapAll({"个人", "守护"});
  EXPECT_TRUE(Person::Find("今天已结束")) << Texts();
  EXPECT_FALSE(Person::Find("未到时间")) << Texts();
  EXPECT_TRUE(LeagueMonstersMgr::Instance()) << "the home's stage waits for its return";
}
}  // namespace
