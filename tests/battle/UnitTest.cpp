/*
 * Tests single parts of a battle: hit points, buffs, states, models, the texts of a line and the
 * draw for close-ups. The fixture enters a small battle without any lines, so nothing moves the
 * units but the test, and picks the first unit on the left. Tests then call the unit's methods or
 * add states to it directly, and step the loop only where something takes time. The last test
 * needs no battle and works on a Draw alone.
 */
#include "battle/BaseSkillCost.h"
#include "battle/FlyNumber.h"
#include "battle/MoveStates.h"
#include "battle/Projectile.h"
#include "battle/ReactionStates.h"
#include "battle/Runner.h"
#include "battle_view/HpBarState.h"
#include "engine/draw3d/Animator.h"
#include "engine/Random.h"
#include "entities/AttackEffect.h"
#include "entities/Attacker.h"
#include "entities/AttackerSnap.h"
#include "entities/BattleLine.h"
#include "entities/RoleBuffEffectSnap.h"
#include "Fight.h"

namespace {
struct Units : Fight {
  // Hides the pointer of the same name in Fight, which Enter sets to this sketch. It has to live
  // as long as the fight, as the waves are read from it later.
  BattleSketch battle;
  Ref<Charactor> unit;
  void SetUp() override {
    Fight::SetUp();
    battle.Left(1).anger = 1;
    battle.Left(2);
    battle.Right(1001);
    Enter(battle);
    // The sides do not appear together, so the enemy is awaited before a unit is taken.
    ASSERT_TRUE(RunUntil([&] { return Replay().teams[1] && Replay().GetChara(1001, false); }));
    Loop::StepFor(1, 0.02);
    unit = Replay().GetChara(1, true);
  }
  static Rec<RoleBuffEffectSnap> Buff(int type, int ups = 0, int downs = 0) {
    auto buff = New<RoleBuffEffectSnap>();
    buff->effectType = type, buff->ups = ups, buff->downs = downs;
    return buff;
  }
};

TEST_F(Units, HitPointsAndAngerStayWithinTheirBounds) {
  // A maximum of 0 is replaced by the value, so 120 of 0 becomes 120 of 120, and a value below 0
  // becomes 0.
  const std::tuple<int, int, float, float> records[] = {// a record's value and maximum; then hit points and maximum
                                                        {90, 100, 90, 100},
                                                        {120, 0, 120, 120},
                                                        {50, 100, 50, 100},
                                                        {-5, 100, 0, 100}};
  for (auto [value, max, hp, hpMax] : records) {
    unit->SetHp(value, max);
    EXPECT_EQ(unit->hp, hp);
    EXPECT_EQ(unit->hpMax, hpMax);
    // The bar hides at 0, and the next record above 0 has to bring it back.
    EXPECT_EQ(unit->hpBarState->Object().ActiveSelf(), hp > 0);
  }
  unit->SetHp(90, 100);
  unit->ChangeHp(50);
  EXPECT_EQ(unit->hp, 100);
  unit->ChangeHp(-200);
  EXPECT_EQ(unit->hp, 0);
  // A unit's anger runs from 0 to 1. What goes beyond is cut off, and the full measure makes it
  // ready to transform.
  unit->SetAnger(1.3f);
  EXPECT_EQ(unit->anger, 1);
  EXPECT_TRUE(unit->readyShiftGo);
  unit->SetAnger(-0.2f);
  EXPECT_EQ(unit->anger, 0);
}

TEST_F(Units, TheNextSkillsNameTakesTheBannerOfItsSide) {
  const auto banners = [] { return ScenceInit::instance()->textPanel->Children().size(); };
  FlyNumber::Clear();
  // The second name replaces the first on the same side and the third goes to the other side, so
  // two banners remain of three.
  FlyNumber::ShiftTips(1, true), FlyNumber::ShiftTips(2, true), FlyNumber::ShiftTips(1, false);
  EXPECT_EQ(banners(), 2);
}

TEST_F(Units, WhoeverIsPutInHisPlaceTakesHisBarAlong) {
  const glm::vec3 bar = unit->hpBarState->Object().Position();
  unit->LeapFrom(unit->Object().Position() + glm::vec3(3, 0, 0));  // and is on his way when the battle ends
  // Without this check the test could pass though the bar had never moved.
  ASSERT_NE(unit->hpBarState->Object().Position(), bar);
  unit->Tidy();
  EXPECT_EQ(unit->hpBarState->Object().Position(), bar);
}

// Also where a frame in the middle of the flight takes long: the line would else wait until it gives up.
TEST_F(Units, WhatIsThrownArrivesOnASlowDeviceToo) {
  int arrived = 0;
  const Ref<Charactor> enemy = Replay().GetChara(1001, false);
  const Ref<SceneObject> shot =
      LaunchProjectile(BattleFx::Find("hurt2"), {}, enemy->Object(), 0.2f, Ease::Linear, [&] { ++arrived; });
  // The three frames make 0.81 seconds. The count must be exactly 1: a long frame may not leap
  // over the arrival, and the next may not report it again.
  for (double frame : {0.15, 0.33, 0.33}) Loop::Step(frame);
  EXPECT_EQ(arrived, 1);
  EXPECT_FALSE(shot) << "it stays where it has arrived";
}

// A pet's line ends long after its victims are gone: the top bar would show them unhurt.
TEST_F(Units, WhoFallsHasNoHitPointsLeftAtOnce) {
  unit->Object().Add<CharactorState_Die>();
  Loop::Step(0.02);
  EXPECT_TRUE(unit->IsDead());
}

TEST_F(Units, ABuffIsCarriedOnceAndLeavesNothingBehind) {
  int added = 0, removed = 0;
  unit->OnAddBuff.Add([&] { ++added; });
  unit->OnRemoveBuff.Add([&] { ++removed; });
  // The second 7044 finds its type already there and adds nothing, so two buffs remain. The bits
  // count the arrows: 0b11 is two up and 0b1 one down, hence 2 * 3 = 6.
  for (int type : {7044, 7044, 7047}) unit->AddBuff(Buff(type, 0b11, 0b1));
  EXPECT_EQ(added, 2);
  EXPECT_EQ(unit->roleBuffList.size(), 2);
  EXPECT_EQ(unit->buffGoList.size(), 2u);
  EXPECT_EQ(unit->hpBarState->gird->ChildCount(), 6) << "two arrows up and one down for each";
  // Four buffs of two types give a single icon: the repeats of 7047 share it, and 100 gets none.
  unit->CheckSpecialBuff({Buff(7047), Buff(7047), Buff(7047), Buff(100)});
  EXPECT_EQ(unit->hpBarState->subGrid->ChildCount(), 1);
  EXPECT_NEAR(unit->buffGoList[1]->LocalScale().x, 1.3f, 1e-5);
  unit->ClearAllBuff();
  unit->ClearAllSpecialBuff();
  EXPECT_EQ(removed, 2);
  EXPECT_EQ(unit->buffGoList.size() + unit->roleBuffList.size(), 0u);
  EXPECT_EQ(unit->hpBarState->gird->ChildCount() + unit->hpBarState->subGrid->ChildCount(), 0);
}

// A new state ends the old one, which neither reports nor moves the unit any more.
TEST_F(Units, AUnitHasOneState) {
  // Overrides Switch to note who reports, where a real runner would go on with the line.
  struct Ears : Runner {
    std::vector<CharactorState*> reports;
    void Switch(Charactor&, CharactorState& state) override { reports.push_back(&state); }
  };
  const Ref<Ears> ears = Replay().Object().Add<Ears>();
  ears->live = &Replay();
  const Ref<CharactorState_MoveTo> first = unit->Object().Add<CharactorState_MoveTo>();
  first->toPos = {5, 0, 5};
  first->runner = ears;
  Loop::StepFor(0.1, 0.02);
  const Ref<CharactorState_MoveBack> second = unit->Object().Add<CharactorState_MoveBack>();
  // The state may be gone when the reports are compared. Only its address is needed then.
  CharactorState* last = second.get();
  second->runner = ears;
  // Adding the second state has removed the first at once, before another frame.
  EXPECT_FALSE(first);
  Loop::StepFor(1, 0.02);
  // Only the second has reported, and only once.
  EXPECT_EQ(ears->reports, std::vector{last});
  EXPECT_LT(glm::distance(unit->Object().Position(), unit->stagePosition->Position()), 0.01f);
  // A handler left here would be called by an animation that a later state plays.
  EXPECT_TRUE(unit->eventListener->onOver.Empty());
}

TEST_F(Units, TakesItsOtherFormWithItsOwnBones) {
  EXPECT_TRUE(unit->IsCanShift());
  const Ref<SceneObject> hand = unit->FindBone("handR");
  unit->ChangeModel(true);
  EXPECT_TRUE(unit->IsShift());
  EXPECT_TRUE(unit->FindBone("handR"));
  // The bone of the same name must be that of the new model, or effects would hang on the hidden
  // one.
  EXPECT_NE(unit->FindBone("handR"), hand);
  EXPECT_EQ(&unit->animator->Object(), unit->modelShift.get());
  Replay().GetChara(2, true)->ChangeModel(true);
  EXPECT_FALSE(Replay().GetChara(2, true)->IsShift()) << "she has none";
}

TEST_F(Units, TextsOfALine) {
  Replay().bf = battle.waves[0];
  const Ref<Runner> runner = Replay().Object().Add<Runner>();
  runner->live = &Replay();
  BattleLine& line = battle.Act(1, 1, {1001}, -300);
  runner->battleLine = Rec<BattleLine>(&line);
  // Writes each text with the number of its fly type, so one string shows contents, kinds and
  // order.
  auto texts = [&](int hits) {
    std::string all;
    for (const TextType& t : runner->GetCharaList(line.defencers[0], hits))
      all += t.text + "/" + std::to_string(static_cast<int>(t.flyType)) + " ";
    return all;
  };
  EXPECT_EQ(texts(1), "-300/3 ");
  // The damage is shared among the hits: -300 / 3 = -100. With 400 hits it would be -0.75, which
  // gives no text at all.
  EXPECT_EQ(texts(3), "-100/3 ");
  EXPECT_EQ(texts(0), "-300/3 ") << "a skill's hits are at least one";
  EXPECT_EQ(texts(400), "") << "what rounds to nothing is not shown";
  line.list[0]->attackType = AttackEffect::TYPE_SHIELD;
  EXPECT_EQ(texts(1), "-300,吸伤3/2 ");
  line.list[0]->attackType = AttackEffect::TYPE_CRIT;
  // Bits 0 and 6 are set, so the buff adds two texts of fly type 4. They come before those of the
  // blow itself.
  line.defencers[0]->buff = {Buff(1, 0b1000001)};
  EXPECT_EQ(texts(1), "攻击1/4 暴2击2/4 暴2击2/0 -300/3 ");
}

TEST(Closeups, BecomeRarerButAreNeverMissedTwice) {
  // The draws depend on chance, and a fixed seed makes them the same in each run.
  Random::Seed(5);
  BaseSkillCost::Draw draw;
  EXPECT_TRUE(draw.DrawSkill()) << "the first one of a run";
  int missed = 0, longest = 0;
  // A hit sets missed back to 0 and a miss adds 1, so longest ends as the longest row of misses.
  for (int i = 0; i < 50; ++i) longest = std::max(longest, missed = draw.DrawSkill() ? 0 : missed + 1);
  EXPECT_EQ(longest, 1);
  EXPECT_GT(draw.closeCameraTotal, 40);
  while (!draw.DrawShift()) {}
  const int total = draw.closeCameraTotal;
  while (draw.closeCameraProbability < 0) EXPECT_FALSE(draw.DrawSkill()) << "none right after a transformation";
  // Missed draws count in the total as well: exactly two were needed until the probability was no
  // longer below 0.
  EXPECT_EQ(draw.closeCameraTotal, total + 2);
}
}  // namespace
