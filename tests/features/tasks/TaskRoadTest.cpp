#include <filesystem>

#include "boot/Person.h"
#include "engine/draw/Screen.h"
#include "entities/AllRecords.h"
#include "hub/MainGameController.h"
#include "session/Session.h"
#include "SetTables.h"
#include "state/Global.h"

// From the hub to the day's tasks: what was claimed and opened stays so when the server has started anew.
namespace {
struct TaskRoad : Session {
  Person person{[] { Loop::Step(1 / 30.); }};

  void SetUp() override {
    Session::SetUp();
    UseShippedTables();
    Screen::SetSize(960, 540);
    templates["scenes/Main"] = "<object name='UIManager' layer='UI'><UIRoot/><UIManager/></object>";
    Template::Forget("scenes/Main");
    Enter("Main");
    folder = OwnFolder("tasks");
    std::filesystem::remove_all(folder);
    Play("level60");
    Global->gameWorldConfig = UserInstance::instance->playerExtra->gameWorldConfig;
    UIManager::NextMoudle(New<MainGameController>());
    ASSERT_TRUE(person.Sees("任务", 10)) << Texts();
    person.Wait(1);
  }
  void TearDown() override {
    Session::TearDown();
    std::filesystem::remove_all(folder);
  }
  void Claim(const char* button) {
    person.Tap(button);
    ASSERT_TRUE(person.Sees("恭喜获得", 5)) << button << Texts();
    person.Tap("确定");
    person.Wait(1);
  }
};

TEST_F(TaskRoad, GatesAreWonTheTaskPaysAndAChestOpens) {
  person.TapThing("TASK");
  ASSERT_TRUE(person.Sees("30/", 5)) << Texts();  // activity
  EXPECT_TRUE(person.Sees("3/5", 1)) << Texts();
  me().Did(server::Deed::WonGate, 4);
  ASSERT_TRUE(person.Sees("5/5", 5)) << Texts();

  const int64_t gold = me().player->gold;
  Claim("全部领取");
  EXPECT_TRUE(person.Sees("65/", 2)) << Texts();
  EXPECT_EQ(me().player->gold, gold + 5000);
  Claim("领取");  // the chest for 50
  EXPECT_EQ(me().player->gold, gold + 25000);
  EXPECT_FALSE(Person::Find("领取")) << Texts();

  local->game.CloseAll();
  local = nullptr;
  person.Wait(1);
  local = std::make_unique<server::LocalServer>(folder);
  ASSERT_TRUE(person.Sees("重新连接服务器成功", 60)) << Texts();
  person.Wait(3);
  person.TapAt(UIRoot::Current()->ToPixel({38 - 480, 270 - 28}));
  person.TapThing("TASK");
  EXPECT_TRUE(person.Sees("65/", 5)) << Texts();
  EXPECT_FALSE(Person::Find("领取")) << Texts();
}

TEST_F(TaskRoad, AnAchievementGivesWayToItsNextStage) {
  person.TapThing("TASK");
  person.Tap("成就");
  ASSERT_TRUE(person.Sees("队伍等级达到5级", 5)) << Texts();
  Claim("全部领取");
  EXPECT_TRUE(person.Sees("队伍等级达到10级", 5)) << Texts();
}
}  // namespace
