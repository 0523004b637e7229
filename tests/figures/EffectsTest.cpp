/*
 * Lets effects and emitters run for a few simulated seconds and checks what is left. Effects come
 * as prototypes by name and are cloned before they run, while the emitter and the timer are built
 * by hand. Time passes only in the calls of StepFor, so the numbers follow from the steps and not
 * from the speed of the machine.
 */
#include "figures/Effects.h"

#include "engine/draw3d/Emitter.h"
#include "figures/EffectBehaviours.h"
#include "SetTables.h"
#include "Stepped.h"

namespace {
struct EffectsTest : Stepped {};

TEST_F(EffectsTest, EffectsEndByThemselvesUnlessTheyBelongToAState) {
  // The flag says whether a clone is still there after five seconds.
  const std::pair<const char*, bool> stays[] = {
      {"hurt2", false},          {"attack_a_3", false},       {"skill_a_12", false},
      {"skill_b_12", false},     {"boost_c_3", false},        {"shift_7", false},
      {"buff_7044", true},       {"ready_shift", true},       {"heal", false},
      {"skill_b_line_4", false}, {"weapon_effect_3_1", true}, {"fb_battle_monster_broken", false},
      {"fb_battle_enter", false}};
  for (auto [name, endless] : stays) {
    Rec<SceneObject> prototype = Effects::Prototype(name);
    ASSERT_TRUE(prototype) << name;
    EXPECT_EQ(prototype->name, name);
    auto effect = prototype->Clone(nullptr);
    Loop::StepFor(5, 0.1);
    // The reference turns false once the effect has ended, so nothing has to be destroyed here.
    EXPECT_EQ(static_cast<bool>(effect), endless) << name;
  }
  EXPECT_FALSE(Effects::Prototype("unheard of"));
}

TEST_F(EffectsTest, WhereItHitsAnEffectShowsItsElement) {
  UseShippedTables();
  for (auto [name, element] : {std::pair("skill_c_12", "fire"),
                               {"skill_c_13", "water"},
                               {"attack_c_3", "earth"},
                               {"attack_c_1006", "wind"},
                               {"hurt2", "sparks"}})
    EXPECT_TRUE(Effects::Prototype(name)->Find(element)) << name;
}

TEST_F(EffectsTest, SparksPauseResumeAndStartAfreshWhenShown) {
  auto effect = SceneObject::Create("effect");
  auto sparks = effect->Add<Emitter>();
  // Ten a second for one second, each living longer than the test: about 5 after half a second and
  // 10 in the end.
  sparks->rate = 10, sparks->life = {10, 10}, sparks->duration = 1;
  Loop::StepFor(0.5, 0.1);
  EXPECT_NEAR(sparks->Flying(), 5, 1);
  sparks->Pause();
  const int flying = sparks->Flying();
  Loop::StepFor(1, 0.1);
  EXPECT_EQ(sparks->Flying(), flying);
  sparks->Resume();
  Loop::StepFor(3, 0.1);
  EXPECT_NEAR(sparks->Flying(), 10, 1) << "no more come after its duration";
  effect->SetActive(false);
  effect->SetActive(true);
  EXPECT_EQ(sparks->Flying(), 0);
}

TEST_F(EffectsTest, PhasesEndOneByOne) {
  auto o = SceneObject::Create("timer");
  auto timer = o->Add<EventTimer>();
  // 0.6 seconds pass only the first end, 1.3 in all pass both. With its last phase the timer goes,
  // but not its object.
  timer->phaseEndTime = {0.5f, 1};
  std::string ended;
  timer->OnPhaseEnd.Add([&](int phase) { ended += std::to_string(phase); });
  Loop::StepFor(0.6, 0.1);
  EXPECT_EQ(ended, "0");
  Loop::StepFor(0.7, 0.1);
  EXPECT_EQ(ended, "01");
  EXPECT_FALSE(timer);
  EXPECT_TRUE(o);
}
}  // namespace
