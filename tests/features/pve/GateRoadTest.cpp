#include "engine/draw/Screen.h"
#include "entities/DailyInfo.h"
#include "entities/GateTry.h"
#include "entities/Player.h"
#include "entities/PlayerCareer.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerGuide.h"
#include "entities/SectionBoxInfo.h"
#include "entities/SectionInfo.h"
#include "hub/MainGameController.h"
#include "session/Declined.h"
#include "session/Session.h"
#include "SetTables.h"
#include "state/ChapterRules.h"
#include "state/Global.h"
#include "ui/ScreenNamed.h"

// The ways through the story that begin on the hub, pressed through as a player would, against the local server.
namespace {
struct GateRoadTest : Session {
  void SetUp() override {
    Session::SetUp();
    UseShippedTables();
    Screen::SetSize(960, 540);
    templates.clear();  // the scenes as they are, with an interface that can be tapped
    Template::Forget();
    Enter("Main");
  }
  void PlayFromHub(const std::string& as) {
    Play(as);
    DeclineGuide();
    Global->gameWorldConfig = UserInstance::instance->playerExtra->gameWorldConfig;
    UIManager::NextMoudle(New<MainGameController>());
    ASSERT_TRUE(person.WaitFor(Open("MainGameController")));
    person.Wait(1);
  }
  void TapGate(int x, int y) { person.TapAt(UIRoot::Current()->ToPixel({x - 480, 284 - y})); }
  // With somebody's help. Hurries whatever is said on the way to the end.
  void WinBattle() {
    ASSERT_TRUE(person.Sees("选择帮手", 5)) << Texts();
    person.Wait(0.5);  // the window has come to rest
    for (auto& label : UIRoot::Current()->Object().GetAllInChildren<Label>())
      if (label->Text() == "出战") {  // of the first one: the last are out of sight
        person.TapAt(Person::Middle(label->Object(), label->GetBox()));
        break;
      }
    const auto won = Open("BattleVictoryController");
    for (int taps = 0; taps < 600 && !won(); ++taps) person.TapAt({480, 60}), person.Wait(0.5);
    ASSERT_TRUE(won()) << Texts();
    person.Wait(5);
  }
  void LeaveVictory(const char* by) {
    if (Person::Find("队伍升级")) person.Tap("点击任意位置继续"), person.Wait(1);
    person.Tap(by);
    const auto left = [] { return !Open("BattleVictoryController")() || Person::Find("选择帮手"); };
    ASSERT_TRUE(person.WaitFor(left, 5)) << Texts();
  }
};
}  // namespace

TEST_F(GateRoadTest, ANewPlayerWalksAlongTheGatesAndFindsHisStarsAgain) {
  KeepPlayers();
  PlayFromHub("new");
  me().extra->playerDefaultRole->rIds = {1, 3, 2, 0, 0, 0};  // as the first lessons end
  person.Tap("副本");
  ASSERT_TRUE(person.WaitFor(Open("TranscriptSeasonController"), 5)) << Texts();
  person.Wait(0.5);
  person.Tap("第一季");
  ASSERT_TRUE(person.WaitFor(Open("ChapterSelectController"), 5)) << Texts();
  person.Wait(0.5);
  person.Tap("第一章");
  ASSERT_TRUE(person.Sees("糖果镇", 5)) << Texts();
  EXPECT_TRUE(person.Sees("0/9", 5)) << Texts();
  TapGate(96, 392);
  person.Tap("挑战");
  WinBattle();
  LeaveVictory("下一关");
  WinBattle();
  LeaveVictory("返回");
  ASSERT_TRUE(person.WaitFor(Open("GateSlectController"), 20)) << Texts();
  const int stars = ChapterHelper::FindNormalGateStar(1) + ChapterHelper::FindNormalGateStar(2);
  EXPECT_GT(stars, 1);
  EXPECT_TRUE(person.Sees(fmt::format("{}/9", stars), 5)) << Texts();

  Restart();
  EXPECT_EQ(me().extra->career->maxGateId, 2);
  EXPECT_EQ(me().extra->career->careerInfo.size(), 2);

  UIManager::getCurrUIController()->GetView()->ClickBack();  // as there is a list of chapters
  EXPECT_TRUE(person.WaitFor(Open("ChapterSelectController"), 5));
}

TEST_F(GateRoadTest, WhoHasWonGatesSweepsThemAndOpensChests) {
  PlayFromHub("level60");
  me().player->vipLevel = UserInstance::UserData()->vipLevel = 3;
  me().player->energy = 500, me().PlayerChanged();
  person.Tap("副本");
  ASSERT_TRUE(person.Sees("9/9", 10)) << Texts();  // the chapter that he is in the middle of

  TapGate(96, 392);
  person.Tap("扫荡10次");
  ASSERT_TRUE(person.Sees("扫荡完成", 20)) << Texts();
  EXPECT_LT(me().player->energy, 500 - 10 * 6 + 1);
  person.TapThing("close");
  person.Wait(1);

  person.TapAt(UIRoot::Current()->ToPixel({-38, -226}));  // the chest
  ASSERT_TRUE(person.Sees("恭喜获得", 5)) << Texts();
  ASSERT_TRUE(person.Sees("每一章都有三个哦", 5)) << Texts();  // the guide's words
  person.Wait(1);                                              // he reads them: a hasty tap does not count
  person.Tap("每一章都有三个哦"), person.Wait(1);
  person.Tap("确定");
  EXPECT_TRUE(person.Sees("9/21", 5)) << Texts();
  EXPECT_EQ(ChapterHelper::FindReceiveStatus(1, 7, false), 1);
}

TEST_F(GateRoadTest, AnEliteGateIsUsedUpAndReset) {
  PlayFromHub("level60");
  me().player->vipLevel = UserInstance::UserData()->vipLevel = 3;
  me().player->energy = 500, me().player->diamond = 1000, me().PlayerChanged();
  ScreenNamed("GateSlectController").With("ChapterId", 1).With("isElite", true).Open();
  ASSERT_TRUE(person.Sees("30/30", 10)) << Texts();
  TapGate(96, 392);
  person.Tap("扫荡3次");
  ASSERT_TRUE(person.Sees("扫荡完成", 20)) << Texts();
  person.TapThing("close");
  person.Wait(1);
  person.Tap("重置");
  ASSERT_TRUE(person.Sees("挑战次数已达今日上限,是否花费20钻重置", 5)) << Texts();
  const int64_t before = me().player->diamond;  // the sweeps may have brought some
  Tap("重置");                                  // the box's
  EXPECT_TRUE(person.Sees("扫荡3次", 5)) << Texts();
  EXPECT_EQ(me().player->diamond, before - 20);
}
