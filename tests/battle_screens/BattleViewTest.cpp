/*
 * Checks the battle HUD and the victory screen with real prefabs and the shipped tables. Open
 * starts a small battle, waits for its HUD and then halts the battle's routines, so that a test
 * can press buttons, set hit points and step the clock without the fight interfering. The victory
 * tests go one step further: they fill in the result of the current field and then open
 * BattleVictoryController, which shows what it finds there. Speed, automatic play and the guide's
 * overlay are shared state outside the view, and several tests read or replace them.
 */
#include "battle_screens/BattleView.h"

#include "battle/AutoClickController.h"
#include "battle/BattleInstance.h"
#include "battle/BattleScreens.h"
#include "battle/BattleSketch.h"
#include "battle/Live.h"
#include "battle/ScenceInit.h"
#include "battle_screens/BattleVictoryView.h"
#include "battle_screens/HtredPanel.h"
#include "engine/Preferences.h"
#include "entities/Attacker.h"
#include "entities/Award.h"
#include "entities/BattleField.h"
#include "entities/BattleResult.h"
#include "entities/BattleTeam.h"
#include "entities/LevelAndExp.h"
#include "entities/Player.h"
#include "entities/PlayerDefaultRole.h"
#include "entities/PlayerExtra.h"
#include "net/session/SessionHooks.h"
#include "session/Session.h"
#include "SetTables.h"
#include "ui/NewbieGuideView.h"

namespace {
// The screen over a battle that stands still, of a player of level 60.
struct BattleViewTest : Session {
  // A member, so that a test can add fighters before Open puts in its own three, as the threat
  // test does.
  BattleSketch battle;
  void SetUp() override {
    Session::SetUp();
    UseShippedTables();
    Play("level60");
  }
  BattleView& Open(RoleExecuteType type = RoleExecuteType::PVP_WAR) {
    battle.Left(1), battle.Left(3), battle.Right(1002);
    battle.Start(static_cast<int>(type));
    Scenes::Load("Fight_1");
    // Waits at most 100 steps of 0.02, which is two seconds of game time.
    for (int i = 0; i < 100 && !BattleHud::IsOpen(); ++i) Loop::Step(0.02);
    // A cast to a reference throws if another kind of HUD is open, so no test goes on with a null
    // view.
    BattleView& view = dynamic_cast<BattleView&>(BattleHud::ins());
    // The battle does not begin.
    ScenceInit::instance()->StopRoutines();
    for (const Ref<Team>& team : view.live->teams)
      for (const Ref<Charactor>& unit : team->charactors) Live::ClearChara(*unit);
    return view;
  }
};

TEST_F(BattleViewTest, SpeedIsThePlayersChoiceAndStandsStillInAPause) {
  BattleView& view = Open();
  std::string speeds;
  for (int i = 0; i < 3; ++i) {
    view.OnClick_ChangSpeed();
    speeds += fmt::format("{:g}:{} ", Clock::Scale(), view.addSpeed->NormalSprite());
  }
  // The speeds go round from 1 to 1.5, 2 and back to 1. The picture counts the stages and not the
  // factor, so 1.5 carries button_x2.
  EXPECT_EQ(speeds, "1.5:button_x2 2:button_x3 1:button_x1 ");
  view.OnClick_ChangSpeed();
  view.pasue->Set(false);
  EXPECT_EQ(Clock::Scale(), 0);
  EXPECT_TRUE(view.pasuePanel->Active());
  // A press during the pause must be dropped. If it counted, the speed would be 2 after the pause
  // instead of 1.5.
  view.OnClick_ChangSpeed();
  EXPECT_EQ(view.CurrSpeed(), 1.5f);
  view.OnClick_PasuePanel();
  EXPECT_EQ(Clock::Scale(), 1.5f);
  view.ReSetSpeed(1);
  EXPECT_EQ(UserInstance::instance->battleSpeed, 1.5f) << "a close-up does not change the player's choice";
}

TEST_F(BattleViewTest, SkippingNeedsLevelFive) {
  BattleView& view = Open(RoleExecuteType::PVE_WAR);
  EXPECT_TRUE(view.skipBtn->Object().Active());
  EXPECT_FALSE(view.pasue->Object().Active());
  view.ShowControls(false);
  EXPECT_TRUE(view.skipBtn->Object().Active()) << "also while pets are shown";
  view.showUI->Set(false);
  EXPECT_FALSE(view.skipBtn->Object().Active());
  view.showUI->Set(true);
  // Levels 4 and 5 lie on either side of the limit. The first is refused for the level, the second
  // gets past that check and is then told about the connection instead.
  UserInstance::UserData()->level = 4;
  view.OnClick_Skip();
  Loop::Steps(3);
  EXPECT_NE(Texts().find("5级后才能跳过哦！"), std::string::npos);
  UserInstance::UserData()->level = 5;
  view.OnClick_Skip();  // no wave came yet
  Loop::Steps(3);
  EXPECT_NE(Texts().find("战斗服务器通信"), std::string::npos) << Texts();
}

TEST_F(BattleViewTest, TheSessionKnowsThatABattleIsOpen) {
  BattleView& view = Open();
  EXPECT_TRUE(Hooks::BattleIsOpen()) << "a new level waits until it is over";
  *AutoClickController::isAutoClick = true;
  // The session does not hold the view. These hooks have to reach the shared flag and the open HUD
  // by themselves.
  SessionHooks::StopAutoBattle();
  EXPECT_FALSE(*AutoClickController::isAutoClick);
  SessionHooks::ContinueInBattle();
  EXPECT_TRUE(view.clickContinue->Active());
}

TEST_F(BattleViewTest, PetsAreChosenOnceAndInTheStoredOrder) {
  UserInstance::instance->playerExtra->playerDefaultRole->pIds = {2, 5};
  BattleView& view = Open();
  std::string chosen;
  auto choose = [&](int pet) { chosen += std::to_string(pet) + " "; };
  auto names = [&] {
    std::string all;
    for (const auto& child : view.summonGrid->Shown()) all += child->name + " ";
    return all;
  };
  // The names of the grid's children show their order. The two stored pets come first, as 1 and 2,
  // before the two entries with high numbers.
  EXPECT_EQ(names(), "1 2 99991 100001 ");
  view.OpenSummon(choose);
  EXPECT_TRUE(view.summonPanel->Active());
  // After half a minute the choice is made for the player: the first pet in the stored order, 2.
  Loop::StepFor(31);  // nobody chooses
  EXPECT_EQ(chosen, "2 ");
  view.OpenSummon(choose);
  // The entry of the used pet went from 1 to 10. Read as text it would stand before 2, so the
  // order is one of numbers.
  EXPECT_EQ(names(), "2 10 99991 100001 ") << "a used pet stands behind the others";
  // Closing the panel also answers, with 0 for no pet. The callback is therefore called for each
  // opening.
  view.CloseSummon();
  EXPECT_EQ(chosen, "2 0 ");

  // The stored list is used up one pet per wave. The 0, the empty entry and the x are passed over,
  // so three waves get 3, 5 and then 0. The answers come at once, without the panel and without a
  // step of the loop.
  Preferences::SetString(std::to_string(UserInstance::UserData()->playerId) + "PetAutoOnStage", "3;0;;x;5;");
  for (int wave = 0; wave < 3; ++wave) view.OpenSummon(choose);
  EXPECT_EQ(chosen, "2 0 3 5 0 ");
  EXPECT_FALSE(view.summonPanel->Active());
}

TEST_F(BattleViewTest, AMissingWaveGivesTheButtonsBack) {
  BattleView& view = Open();
  int asked = 0;
  view.live->bf = nullptr;
  // Counts the requests in place of sending them.
  view.live->OnReloadNextData = [&] { ++asked; };
  view.SetButtonEnable(false);
  // If both waits ran on, the first check of the count would find 2.
  view.WaitForWave(), view.WaitForWave();  // only the newest one counts
  Loop::StepFor(6);
  EXPECT_FALSE(view.skipBtn->Collider());
  // The wait ends between the sixth and the seventh second. It then starts anew, which is why a
  // second request follows within the next twelve.
  Loop::StepFor(1);
  EXPECT_TRUE(view.skipBtn->Collider());
  EXPECT_EQ(asked, 1);
  Loop::StepFor(12);
  EXPECT_EQ(asked, 2);
  // A wave in place ends the repeating, however long the loop runs on.
  view.live->bf = New<BattleField>();
  Loop::StepFor(30);
  EXPECT_EQ(asked, 2);
  ResetReports();  // each repeat is told
}

TEST_F(BattleViewTest, BarsFollowTheirUnitsAndWarn) {
  BattleView& view = Open();
  Charactor& unit = *view.live->GetChara(1, true);  // who protects
  // 400 of 1000 is still calm and 390 is not, so the warning begins below two fifths. The label
  // changes at once, while the fading needs some time to show.
  unit.SetHp(400, 1000);
  EXPECT_EQ(view.ourHeadHp->hplabel->Text(), "400/ 1000");
  Loop::StepFor(0.2);
  EXPECT_EQ(view.ourHeadHp->hpBar->Alpha(), 1);
  unit.SetHp(390, 1000);
  Loop::StepFor(0.2);
  EXPECT_LT(view.ourHeadHp->hpBar->Alpha(), 1);
  view.ChangeHead(true, view.live->GetChara(3, true).get());
  // The bar now belongs to a unit at full strength, and the fading of the one before must not stay
  // on it.
  EXPECT_EQ(view.ourHeadHp->hpBar->Alpha(), 1);
  unit.SetHp(10, 1000);
  EXPECT_EQ(view.ourHeadHp->hplabel->Text(), "1000/ 1000") << "the old one is not followed any more";
}

// Bars that fill up: in steps of frames, one wrap for each level.
TEST_F(BattleViewTest, ExperienceRunsThroughTheLevels) {
  Open(RoleExecuteType::PVE_WAR);
  BattleResult& result = *BattleInstance::Field()->result;
  auto role = New<LevelAndExp>();
  role->roleId = 1, role->oldLevel = 5, role->newLevel = 7, role->oldExp = 50,
  role->oldFullExp = role->newFullExp = 100, role->newExp = 40;
  // Its experience is left unset, so there is no full amount to divide by. Its bar has to stay at
  // 0.
  auto stuck = New<LevelAndExp>();  // without a next level
  stuck->roleId = 3;
  result.roles = {role, stuck};
  UIManager::NextMoudle(New<BattleVictoryController>());
  Loop::StepFor(2.4);
  auto bars = [] {
    std::vector<float> values;
    for (auto& bar : UIManager::getGameObject()->Find("roleProcessGrid")->GetAllInChildren<ProgressBar>())
      values.push_back(bar->Value());
    return values;
  };
  ASSERT_EQ(bars(), (std::vector<float>{0, 0}));
  std::string seen;
  for (int i = 0; i < 30 && seen.size() < 30; ++i) {
    Loop::Step(1 / 60.);
    // Sampling starts with the first value above zero, which leaves out the delay before the bar
    // moves. From then on zeros are kept too, because the 0.00 of a wrap is what the test looks
    // for.
    if (bars()[0] > 0 || !seen.empty()) seen += fmt::format("{:.2f} ", bars()[0]);
  }
  // Five values of five characters each. The drop from 0.76 to 0.00 is the step into the next
  // level.
  EXPECT_EQ(seen.substr(0, 25), "0.10 0.31 0.76 0.00 0.01 ") << seen;
  Loop::StepFor(3);
  // The bar comes to rest at 40 of 100.
  EXPECT_EQ(bars(), (std::vector<float>{0.4f, 0}));
}

TEST_F(BattleViewTest, OnlyWhatWasFoughtTellsOfItsAwards) {
  auto shown = [this](RoleExecuteType type) {
    Open(type);
    auto coins = New<Award>();
    coins->type = Award::TYPE_APPLE, coins->num = 30;
    // The award is the same for each kind, so where the text is absent it is the kind of battle
    // that kept it away.
    BattleInstance::Field()->result->list = {coins};
    UIManager::NextMoudle(New<BattleVictoryController>());
    Loop::StepFor(5);
    return Texts();
  };
  EXPECT_NE(shown(RoleExecuteType::PVP_LEAGUE_BOSS).find("获得 苹果币×30"), std::string::npos);
  for (RoleExecuteType replay : {RoleExecuteType::PVP_REPLAY, RoleExecuteType::PVP_PK_REPLAY})
    EXPECT_EQ(shown(replay).find("获得"), std::string::npos);
}

TEST_F(BattleViewTest, AMatchWonWithoutItsLastBattleHasAllStars) {
  Open(RoleExecuteType::SUPER_PVP_C);
  // The last battle alone would give a defeat without stars. The screen must go by the match
  // instead.
  BattleInstance::Field()->result->leftWin = false;
  BattleInstance::Field()->result->star = 0;
  UIManager::NextMoudle(New<BattleVictoryController>());
  Loop::StepFor(1);
  const auto victory = UIManager::getGameObject()->GetInChildren<BattleVictoryView>();
  ASSERT_TRUE(victory);
  EXPECT_TRUE(std::ranges::all_of(victory->obj_startList, [](auto& star) { return star->Active(); }));
}

// While battles go on by themselves; tells when the next one begins.
static AutoClickController& Win(bool& gone) {
  *AutoClickController::isAutoClick = true;
  UIManager::NextMoudle(New<BattleVictoryController>());
  Loop::StepFor(1);
  // Hidden objects are searched as well, since the countdown may sit on one that is not active.
  AutoClickController& going = *UIManager::getGameObject()->GetInChildren<AutoClickController>(Hidden::Include);
  // Takes the place of starting the next battle. It keeps a reference to the caller's flag, which
  // must outlive the steps that follow.
  going.next = [&] { gone = true; };
  return going;
}

TEST_F(BattleViewTest, TheNextGateCanStillBeStoppedInTheLastSecond) {
  Open(RoleExecuteType::PVE_WAR);
  bool gone = false;
  AutoClickController& going = Win(gone);
  for (int i = 0; i < 400 && going.countdown->Text() != "1"; ++i) Loop::Step(1 / 60.);
  EXPECT_EQ(going.countdown->Text(), "1");
  // Turned off with the countdown at its last number. The 1.5 seconds after it are enough for that
  // number to run out.
  going.UIToggle->Set(false);
  Loop::StepFor(1.5);
  EXPECT_FALSE(gone);
  EXPECT_FALSE(*AutoClickController::isAutoClick);
}

TEST_F(BattleViewTest, TheNextGateWaitsForWhatTheGuideSays) {
  struct Speaking : NewbieGuideView::Overlay {
    bool Open() override { return true; }
    void Close() override {}
    void ExecuteNext() override {}
    void ClickFinger() override {}
    bool Shows() override { return true; }
    void IsDisable(bool) override {}
    void OnClick(Callback<>) override {}
  } speaking;
  Open(RoleExecuteType::PVE_WAR);
  bool gone = false;
  AutoClickController& going = Win(gone);
  // The overlay is a global pointer and speaking is a local object, so the old one goes back
  // before the test ends.
  NewbieGuideView::Overlay* const before = std::exchange(NewbieGuideView::overlay, &speaking);
  Loop::StepFor(5);
  NewbieGuideView::overlay = before;
  EXPECT_FALSE(gone);
  EXPECT_FALSE(going.UIToggle->IsOn());
}

TEST_F(BattleViewTest, TheThreatPanelRanksEachSide) {
  battle.Left(5), battle.Left(6);
  Open();
  int threat = 400;
  // Hands out 400, then 100, then 0 to whoever is left.
  for (auto& unit : BattleInstance::Field()->left->attackerSnap)
    unit->enmity = std::exchange(threat, threat == 400 ? 100 : 0);
  auto panel = Template::Load("UIPrefab/Battle/Prefab_Htred")->Clone(UIManager::getGameObject())->Get<HtredPanel>();
  panel->Init();
  std::string ranks;
  // The two entries that matter fill exactly 14 characters, "400:1 " and "100:0.5 ". Entries of
  // zero are left out once that length is reached.
  for (auto& head : panel->headItems->GetAllInChildren<HtredItem>())
    if (head->HtredValue() || ranks.size() < 14)
      ranks += fmt::format("{}:{:g} ", head->HtredValue(), head->htredBar->Value());
  // The second bar stands at 0.5 although 100 is a quarter of 400, so a bar does not show the
  // plain share of the highest value.
  EXPECT_EQ(ranks.substr(0, 14), "400:1 100:0.5 ");
}
}  // namespace
