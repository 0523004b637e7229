/*
 * Plays a small fighter's states and checks which events are heard, in which state, and how the
 * hand moves. Play and CrossFade change the state at once, but events are called from Loop::Step.
 * The listeners append to one shared string, which Heard() returns and empties, so each check sees
 * what came since the last.
 */
#include "engine/draw3d/Animator.h"

#include "engine/Field.h"
#include "Stepped.h"

namespace {
std::string heard;

// Notes each event with the state that is current then, and may play another state in answer.
struct Listener : Component {
  std::map<std::string, std::string> answers;  // event: what to play
  void Hear(const std::string& event) {
    auto animator = Get<Animator>();
    heard += event + "@" + animator->Current() + " ";
    if (auto a = answers.find(event); a != answers.end()) animator->Play(std::string(a->second), 0);
  }
  HANDLER(OnBegin);
  HANDLER(OnHit);
  HANDLER(OnOver);
};
void Listener::OnBegin() { Hear("begin"); }
void Listener::OnHit() { Hear("hit"); }
void Listener::OnOver() { Hear("over"); }

// Pulls the ground away in the middle of an event: OnBegin can take the controller, OnHit destroys
// the whole figure.
struct Ender : Component {
  HANDLER(OnBegin);
  HANDLER(OnHit);
  bool strips = false;
};
void Ender::OnBegin() {
  if (strips) Get<Animator>()->SetController(nullptr);
}
void Ender::OnHit() { Object().Destroy(); }

// Idle repeats after one second. Hit lasts one second, lifts the hand evenly from 0 to 2 and leads
// on to idle. Die has no next state, so it stays at its end.
Rec<AnimatorController> Fighter() {
  auto clips = ReadClips(R"(<clips>
    <pose name="rest" hand.at="0,0,0"/> <pose name="up" hand.at="0,2,0"/>
    <clip name="idle" loops="yes"><key at="0" pose="rest"/><event at="1" call="OnOver"/></clip>
    <clip name="hit"><key at="0" pose="rest"/><key at="1" pose="up" ease="Linear"/>
      <event at="0" call="OnBegin"/><event at=".4" call="OnHit"/><event at="1" call="OnOver"/></clip>
    <clip name="die" length=".5"><key at="0" pose="up"/><event at=".5" call="OnOver"/></clip></clips>)");
  auto c = New<AnimatorController>();
  c->start = "idle";
  c->states["idle"] = {clips["idle"], ""};
  c->states["hit"] = {clips["hit"], "idle"};
  c->states["die"] = {clips["die"], ""};
  return c;
}

struct AnimatorTest : Stepped {
  void SetUp() override {
    Stepped::SetUp();
    // The string is global and would otherwise carry events over from an earlier test.
    heard.clear();
    unit = SceneObject::Create("unit");
    hand = SceneObject::Create("hand", unit.get());
    ears = unit->Add<Listener>();
    animator = unit->Add<Animator>();
    animator->SetController(Fighter());
  }
  static std::string Heard() { return std::exchange(heard, ""); }
  Ref<SceneObject> unit, hand;
  Ref<Listener> ears;
  Ref<Animator> animator;
};

TEST_F(AnimatorTest, EventsComeInOrderInTheAnimatorsStepAndTheClipLeadsOn) {
  animator->Play("hit");
  EXPECT_EQ(Heard(), "") << "nothing happens inside Play, not even what lies at time 0";
  EXPECT_EQ(animator->Current(), "hit");
  Loop::Step(0.1);
  EXPECT_EQ(Heard(), "begin@hit ");
  Loop::Step(0.1);
  animator->Play("hit");
  EXPECT_NEAR(animator->Progress(), 0.2, 1e-4) << "it goes on";
  // Unlike the call without a time, this starts the state again from 0, so its event at 0 is due
  // once more.
  animator->Play("hit", 0);
  Loop::Step(5);  // the machine was busy: nothing is lost
  // Of the 5 seconds, hit uses one with its three events; the other four are four rounds of idle.
  EXPECT_EQ(Heard(), "begin@hit hit@hit over@hit over@idle over@idle over@idle over@idle ");
  EXPECT_EQ(animator->Current(), "idle");
}

TEST_F(AnimatorTest, AHandlerPlaysOnInsteadOfTheNextState) {
  ears->answers["over"] = "die";
  animator->Play("hit");
  // The step ends just where hit does, so the handler's Play competes with the change to idle and
  // must win.
  Loop::Step(1);
  EXPECT_EQ(Heard(), "begin@hit hit@hit over@hit ");
  EXPECT_EQ(animator->Current(), "die");
  ears->answers.clear();
  Loop::Steps(3, 1);
  EXPECT_EQ(Heard(), "over@die ") << "it stays at its end";
  EXPECT_EQ(animator->Current(), "die");
}

TEST_F(AnimatorTest, FadesReportTheirTargetAtOnceAndAdvanceShowsIt) {
  animator->Play("hit");
  animator->Advance(0.5f);
  // Halfway through the even rise from 0 to 2. Advance shows the pose but calls no events, though
  // those at 0 and .4 have been passed.
  EXPECT_FLOAT_EQ(hand->LocalPosition().y, 1);
  EXPECT_EQ(Heard(), "");
  animator->CrossFade("idle", 0.2f);
  EXPECT_EQ(animator->Current(), "idle");
  Loop::Step(0.1);
  EXPECT_GT(hand->LocalPosition().y, 0.05f);
  EXPECT_LT(hand->LocalPosition().y, 0.95f);
  Loop::Step(0.1);
  EXPECT_FLOAT_EQ(hand->LocalPosition().y, 0);
  animator->speed = 0;
  animator->Play("hit");
  Loop::Step(1);
  // At speed 0 even the event at time 0 is held back.
  EXPECT_EQ(Heard(), "");
  EXPECT_EQ(animator->Progress(), 0);
}

TEST_F(AnimatorTest, HiddenItIgnoresWhatItIsToldAndStartsAfreshWhenShown) {
  animator->Play("die");
  unit->SetActive(false);
  animator->Play("hit");
  unit->SetActive(true);
  // Neither die, which ran before, nor hit, which was asked for while hidden, counts: the
  // controller's start state does.
  EXPECT_EQ(animator->Current(), "idle");
  auto other = Fighter();
  other->start = "hit";
  animator->SetController(other);
  EXPECT_EQ(animator->Current(), "hit");

  auto twin = unit->Clone(nullptr);
  EXPECT_EQ(twin->Get<Animator>()->Current(), "hit");
  twin->Get<Animator>()->Advance(1);
  EXPECT_FLOAT_EQ(twin->Find("hand")->LocalPosition().y, 2);
  EXPECT_FLOAT_EQ(hand->LocalPosition().y, 0) << "each moves its own bones";
}

TEST_F(AnimatorTest, AHandlerMayTakeTheControllerOrDestroyTheFigure) {
  auto ender = unit->Add<Ender>();
  ender->strips = true;
  animator->Play("hit");
  Loop::Step(1);
  // Without a controller the rest of the clip is dropped within the same step, so hit and over are
  // not heard.
  EXPECT_EQ(Heard(), "begin@hit ");
  ender->strips = false;
  animator->SetController(Fighter());
  animator->Play("hit");
  Loop::Step(1);
  EXPECT_EQ(Heard(), "begin@hit hit@hit ");
  // The reference turns empty when the figure is destroyed, so it must be tested before use after
  // a step.
  EXPECT_FALSE(animator);
}
}  // namespace
