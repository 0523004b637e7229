/*
 * Plays whole battles against a local server: from the hub into a gate or duel, through its
 * dialogues and waves, to the end screen and back. PlayFromHub and StartGate bring a test to an
 * open battle HUD, which is earlier than the arrival of the first wave, so tests that need the
 * wave wait for it themselves. RunUntil moves the game in fixed steps and InHub tells when the way
 * back is complete. Several tests change the server's behaviour, the player or a table entry
 * first, to force a defeat, a refusal or a delay.
 */
#include "battle/AutoClickController.h"
#include "battle/BattleInstance.h"
#include "battle/Live.h"
#include "battle_screens/BattleStart.h"
#include "battle_screens/BattleView.h"
#include "config/XmlSysConfig.h"
#include "entities/GateDefine.h"
#include "entities/PlayerCareer.h"
#include "entities/PlayerDefaultRole.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerRoleAttr.h"
#include "entities/SectionInfo.h"
#include "hub/GuiderAsideController.h"
#include "hub/MainGameController.h"
#include "requests/ReqPlayerFriend.h"
#include "session/Session.h"
#include "SetTables.h"
#include "ui/AudioPlay.h"

// Battles from their start to the way back, against the local server, pressed through as a player would.
namespace {
struct RoadTest : Session {
  void SetUp() override {
    Session::SetUp();
    UseShippedTables();
    for (const char* screen : {"Transcript/Prefab_ChapterSelect", "Transcript/Prefab_GateSelect", "Role/Prefab_Role"})
      templates[std::string("UIPrefab/") + screen] =
          "<panel/>";  // the guide's battle loads screens that stand above it
  }
  // Measured in game time, so 600 seconds are 18000 steps. The test runs before the first step and
  // once more at the end, so it must not change anything itself.
  static bool RunUntil(const std::function<bool()>& test, double seconds = 600) {  // some battles are long
    for (double t = 0; t < seconds && !test(); t += 1 / 30.) Loop::Step(1 / 30.);
    return test();
  }
  static std::string Top() {
    const Rec<BaseController> top = UIManager::getCurrUIController();
    return top ? top->Name() : "";
  }
  static auto IsOpen(const char* screen) {
    // Keeps the pointer and not a copy of the text, so the name has to outlive the returned
    // function. String literals do.
    return [screen] { return Top() == screen; };
  }
  // Completes lines and goes on until the dialogue has ended.
  static void TapThroughDialogue() {
    // An ASSERT in a helper leaves the helper and not the test, which goes on after a failure
    // here.
    ASSERT_TRUE(RunUntil(IsOpen("BattleDialogueController")));
    // The check below asks for this very dialogue, so another screen on top of it or after it does
    // not confuse the loop.
    const Rec<BaseController> dialogue = UIManager::getCurrUIController();
    for (int taps = 0; taps < 40 && UIManager::Has(dialogue.get()); ++taps) {
      // The view or its button may be gone between two taps while the dialogue closes.
      if (const auto view = dialogue->GetView())
        if (const auto area = view->Object().Find("clickButton")) area->Get<TapArea>()->Clicked({});
      Loop::Steps(5);
    }
    EXPECT_FALSE(UIManager::Has(dialogue.get()));
  }
  static BattleView& Hud() { return dynamic_cast<BattleView&>(BattleHud::ins()); }
  void PlayFromHub(const std::string& as) {
    Play(as);
    UIManager::NextMoudle(New<MainGameController>());
    ASSERT_TRUE(RunUntil(&InHub, 5));
  }
  void StartGate(int gate) {
    BattleStart::Gate({.gateId = gate});
    ASSERT_TRUE(RunUntil(&BattleHud::IsOpen)) << Texts();
  }
  // Both are needed: the main scene can be loaded while another screen lies on top.
  static bool InHub() { return Scenes::Current() == "Main" && Top() == "MainGameController"; }
  // Has to be called before the gate starts, so that the fight is reckoned with the weak team.
  void Weaken() {
    for (auto& role : me().extra->fighters) role->attr->attack = role->attr->defence = 1, role->attr->maxhp = 10;
  }
};

// The road of a new player, from the first words to the hub.
TEST_F(RoadTest, ANewPlayersFirstBattleLeadsToTheHub) {
  Play("new");
  UIManager::NextMoudle(New<GuiderAsideController>());
  Loop::StepFor(5);
  // Five seconds alone do not end the narration. It takes the taps below.
  EXPECT_EQ(Top(), "GuiderAsideController");
  auto narrates = [] { return Top() == "GuiderAsideController"; };
  for (int taps = 0; taps < 30 && narrates(); ++taps) {
    UIManager::getCurrUIController()->GetView()->Object().Find("bg")->Get<TapArea>()->Clicked({});
    Loop::StepFor(0.3);
  }
  TapThroughDialogue();
  EXPECT_EQ(Scenes::Current(), "Fight_4");
  TapThroughDialogue();  // the fight has run in between
  ASSERT_TRUE(RunUntil(&InHub));
  EXPECT_TRUE(UserInstance::Guider().IsNotInGuide());
  Loop::Steps(10);
  const List<int32_t> firstTeam{1, 3, 2, 0, 0, 0};
  EXPECT_EQ(me().extra->playerDefaultRole->rIds, firstTeam);
  EXPECT_EQ(me().extra->playerGuide->bigStep, 40);

  StartGate(1);  // and the story begins
  TapThroughDialogue();
  EXPECT_TRUE(RunUntil(IsOpen("BattleVictoryController"), 300)) << Top() << Texts();
}

TEST_F(RoadTest, AWonGateShowsWhatItBrought) {
  PlayFromHub("level60");
  // A level 60 player wins this gate without losing anyone, which the first text on the victory
  // screen depends on.
  StartGate(60);
  ASSERT_TRUE(RunUntil(IsOpen("BattleVictoryController")));
  Loop::StepFor(5);
  EXPECT_NE(Texts().find("没有小伙伴阵亡"), std::string::npos) << Texts();
  EXPECT_NE(Texts().find("获得奖励"), std::string::npos);
  Tap("返回");
  EXPECT_TRUE(RunUntil(&InHub, 5));
}

TEST_F(RoadTest, WithoutEnergyTheScreenStaysAndOffersSome) {
  PlayFromHub("level60");
  me().player->energy = 0;
  BattleStart::Gate({.gateId = 60});
  Loop::StepFor(1);
  EXPECT_NE(Texts().find("您的体力不足，前往购买吧！"), std::string::npos) << Texts();
  // InHub also looks at the top controller, so the offer has appeared without replacing the hub.
  EXPECT_TRUE(InHub());
}

TEST_F(RoadTest, ABattleWhoseSceneIsMissingLeadsBack) {
  PlayFromHub("level60");
  XmlSysConfig::SingleGateDefine(60)->fightScence = "nowhere";
  BattleStart::Gate({.gateId = 60});
  // Waits for the hub to be left first. Without this the next wait would succeed at once, before
  // the battle had tried to load.
  ASSERT_TRUE(RunUntil([] { return !InHub(); }, 5));
  ASSERT_TRUE(RunUntil(&InHub, 20)) << Top() << Scenes::Current();
  Loop::StepFor(2);
  EXPECT_FALSE(UILoading::Showing());
  EXPECT_EQ(LastReport(), "no scene Fight_nowhere");
  ResetReports();
  // Another gate can still be started after the failed one. Gate 60 would not do, as its table
  // entry now names the scene that does not exist.
  StartGate(59);
}

TEST_F(RoadTest, AWaveThatComesLateNeedsNoRetry) {
  PlayFromHub("level60");
  StartGate(60);
  // The HUD is open but the first wave is still to come, so it is this wave that stays away.
  local->game.silent = true;
  const auto asks = [] { return Texts().find("网络中断，是否重试") != std::string::npos; };
  ASSERT_TRUE(RunUntil(asks, 30));
  local->game.silent = false;
  ASSERT_TRUE(RunUntil([] { return static_cast<bool>(Hud().live->bf); }, 20));
  // Nobody presses retry. The question has to disappear by itself within a second of the wave's
  // arrival.
  EXPECT_TRUE(RunUntil([&] { return !asks(); }, 1)) << Texts();
  ResetReports();  // of waves that were missed
}

TEST_F(RoadTest, ALostGateMayBeTriedOnceMore) {
  PlayFromHub("level60");
  Weaken();
  StartGate(60);
  // The HUD is checked first, because this also runs while the battle is closing and there may be
  // none to look at.
  auto offers = [] { return BattleHud::IsOpen() && Hud().revivePanel->Active(); };
  ASSERT_TRUE(RunUntil(offers));
  Tap("复活");
  ASSERT_TRUE(RunUntil([&] { return !offers(); }));
  ASSERT_TRUE(RunUntil(IsOpen("BattleFailController")));
  Loop::StepFor(3);
  Tap("返回");
  EXPECT_TRUE(RunUntil(&InHub, 5));
}

// The gate's dialogues and lessons stay with the gate.
TEST_F(RoadTest, ADuelAfterALostGateIsOnlyADuel) {
  PlayFromHub("level60");
  List<SectionInfo>& won = UserInstance::PlayerCareer()->careerInfo;
  // Makes gate 10 count as not won although it is the current gate, which is the state after a
  // defeat there. The projection compares each entry's gateId, and erase then cuts off the rest
  // that remove leaves behind.
  won.erase(std::ranges::remove(won, 10, [](auto& gate) { return gate->gateId; }).begin(), won.end());
  BattleInstance::instance->CURR_BATTLE_GATEID = 10;
  const int64_t other = local->world.Prepare("league")->id;
  ReqPlayerFriend().StartFight(BattleStart::As(RoleExecuteType::PVP_FREND_PK), other);
  // Nobody taps here. A dialogue of gate 10 would wait for a tap and the time would run out. Who
  // wins the duel does not matter.
  EXPECT_TRUE(RunUntil([] { return Top() == "BattleVictoryController" || Top() == "BattleFailController"; }))
      << Texts();
}

TEST_F(RoadTest, ABattleMayBeLeftOrSkipped) {
  PlayFromHub("level60");
  StartGate(60);
  ASSERT_TRUE(RunUntil([] { return static_cast<bool>(Hud().live->bf); }));
  Hud().OnClick_ChangSpeed();
  constexpr const char* kVoice = "Voice/C1_2_1.mp3";
  EXPECT_FALSE(AudioPlay::LoadEffectOnceWithAudioName(kVoice)) << "in a fast battle";
  *AutoClickController::isAutoClick = true;
  Hud().OnClick_Exit();
  Loop::Steps(5);
  Tap("确定");
  Hud().ShowView(false);  // a close-up begins
  ASSERT_TRUE(RunUntil(&InHub, 5));
  // The fast speed, the automatic play and the muted voices all belonged to the battle and must
  // end with it, even though a close-up began while it was being left.
  EXPECT_EQ(Clock::Scale(), 1);
  EXPECT_FALSE(*AutoClickController::isAutoClick);
  EXPECT_TRUE(AudioPlay::LoadEffectOnceWithAudioName(kVoice));

  StartGate(60);
  ASSERT_TRUE(RunUntil([] { return static_cast<bool>(Hud().live->bf); }));
  Hud().OnClick_Skip();
  // A skip ends one wave, so a second is needed. The wave number alone is not enough to wait for:
  // the record must also differ from the last one, or the press would come before the new wave is
  // there.
  ASSERT_TRUE(RunUntil([] { return Hud().live->currWave == 2 && Hud().live->bf != Hud().live->lastBf; }));
  Hud().OnClick_Skip();
  EXPECT_TRUE(RunUntil(IsOpen("BattleVictoryController"), 20));
}
}  // namespace
