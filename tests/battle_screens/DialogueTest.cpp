/*
 * Checks the dialogue shown around a battle and the choice of the scene it is fought in. Talk
 * opens the dialogue of a gate and counts in over how often its end is reported, while Tap and
 * Shows work on the screen on top and need the dialogue to be open still.
 */
#include "battle/BattleInstance.h"
#include "battle/BattleScreens.h"
#include "battle_screens/BattleStart.h"
#include "entities/BattlePosInfo.h"
#include "session/Session.h"
#include "SetTables.h"

namespace {
struct DialogueTest : Session {
  int over = 0;
  void SetUp() override {
    Session::SetUp();
    UseShippedTables();
    Play("level60");
    over = 0;
  }
  void Talk(int gate) {
    // The gate is not passed to the call below, so it has to be set first.
    BattleInstance::instance->CURR_BATTLE_GATEID = gate;
    BattleScreens::Talk(1, false, [this] { ++over; });
    Loop::Steps(5);
  }
  static bool Shows(const char* name) { return UIManager::getGameObject()->Find(name)->Active(); }
  static void Tap() {
    UIManager::getGameObject()->Find("clickButton")->Get<TapArea>()->Clicked({});
    Loop::Steps(2);
  }
};

TEST_F(DialogueTest, TwoSpeakInTurnAndATapCompletesALineFirst) {
  Talk(1);
  EXPECT_TRUE(Shows("leftGo") && !Shows("rightGo") && !Shows("tip"));
  Tap();
  EXPECT_TRUE(Shows("leftGo") && Shows("tip")) << "the line is complete";
  Tap();
  EXPECT_TRUE(!Shows("leftGo") && Shows("rightGo"));
  // After a second the line is complete without help, so the next tap already moves on.
  Loop::StepFor(1);
  Tap();
  EXPECT_TRUE(Shows("leftGo"));
  Loop::StepFor(1);
  // The last line stands complete but waits for its tap, and the end is not reported before that.
  EXPECT_EQ(over, 0);
  Tap();
  Loop::StepFor(1);
  EXPECT_EQ(over, 1);
  EXPECT_EQ(UIManager::getGameObject()->Find("clickButton"), nullptr);
}

TEST_F(DialogueTest, WithoutWordsItIsOverAtOnce) {
  Talk(3);
  EXPECT_EQ(over, 1);
}

// Which scene a battle is fought in.
TEST_F(DialogueTest, EachKindOfBattleHasItsScene) {
  using enum RoleExecuteType;
  // Gate 11 appears with two kinds and gives scenes 2 and 6, so the kind of battle has its say
  // beside the gate. The unknown gate 9999 must still lead to a scene.
  struct {
    RoleExecuteType type;
    int gate;
    const char* scene;
  } const cases[] = {{PVE_WAR, 11, "2"},
                     {PVE_WAR, 9999, "2"},
                     {PVP_PK, 10001, "3"},
                     {PVE_CHALLENGE, 10004, "3"},
                     {PVE_STARPVE, 15002, "1"},
                     {PVE_STARPVE, 15003, "1"},
                     {PVE_LEAGUE_MINE_MONSTER, 11, "6"}};
  for (const auto& c : cases) {
    BattleStart::Enter({.type = c.type, .lineUps = New<BattlePosInfo>(), .gate = c.gate});
    const std::string scene = std::string("Fight_") + c.scene;
    for (int i = 0; i < 300 && Scenes::Current() != scene; ++i) Loop::Step(0.02);
    EXPECT_EQ(Scenes::Current(), scene) << c.gate;
    // Back to the main scene, because neighbouring rows expect the same one. Otherwise the second
    // row would pass on the scene left by the first.
    Enter("Main");
  }
}
}  // namespace
