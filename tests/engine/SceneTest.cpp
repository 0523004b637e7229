/*
 * Runs scene objects through whole frames and checks what their components did and when. Several
 * test components append a word to the shared string heard; Heard returns it and empties it, so
 * each comparison covers just what came since the last one. Time passes only in the Loop's steps,
 * so waits, tweens and delayed calls can be stepped to a chosen frame. Together the tests pin down
 * the component lifecycle, the order within a frame, what still works on a destroyed object,
 * templates and scene changes.
 */
#include "Allocations.h"
#include "engine/Clock.h"
#include "engine/Input.h"
#include "engine/Scenes.h"
#include "engine/Template.h"
#include "engine/Tween.h"
#include "engine/WidgetTween.h"
#include "Stepped.h"

namespace {
std::string heard;  // what the components of a test did, in order

struct Voice : Component {
  std::string name = "v";
  void Say(const char* what) { heard += name + what + " "; }
  void Awake() override { Say(".awake"); }
  void OnEnable() override { Say(".on"); }
  void OnDisable() override { Say(".off"); }
  void Start() override { Say(".start"); }
  void OnDestroy() override { Say(".destroy"); }
};

struct SceneTest : Stepped {
  void SetUp() override { Stepped::SetUp(), heard.clear(); }
  static std::string Heard() { return std::exchange(heard, ""); }
};

TEST_F(SceneTest, LifecycleFollowsObjectAndParent) {
  auto parent = SceneObject::Create("parent"), child = SceneObject::Create("child", parent.get());
  parent->SetActive(false);
  auto v = child->Add<Voice>();
  EXPECT_EQ(Heard(), "");
  parent->SetActive(true);
  EXPECT_EQ(Heard(), "v.awake v.on ");
  // Start waits for the next frame, so whoever adds a component can still set its fields first.
  v->name = "set by creator";
  Loop::Step(0.1);
  EXPECT_EQ(Heard(), "set by creator.start ");
  v->name = "v";
  // Both the component's own switch and the parent must be on: turning v on under the hidden
  // parent says nothing, and Start does not come a second time.
  v->SetEnabled(false);
  parent->SetActive(false);
  v->SetEnabled(true);
  parent->SetActive(true);
  Loop::Step(0.1);
  EXPECT_EQ(Heard(), "v.off v.on ");

  parent->Destroy();
  EXPECT_FALSE(v);
  EXPECT_FALSE(child);
  EXPECT_EQ(Heard(), "v.off ");
  Loop::Step(0.1);
  EXPECT_EQ(Heard(), "v.destroy ");

  SceneObject::Create("now")->Add<Voice>()->Object().DestroyNow();
  EXPECT_EQ(Heard(), "v.awake v.on v.off v.destroy ");
}

// A row that removes itself in its own handler and goes on using what it has.
struct Row : Component {
  std::string text = "row";
  HANDLER(OnClick);
};
void Row::OnClick() {
  // Destroys this row too; text and Object() must last until the handler returns.
  Object().Parent()->DestroyChildren();
  EXPECT_TRUE(Gone());
  heard += text + Object().name;
}

TEST_F(SceneTest, CodeOfADestroyedObjectRunsToItsEnd) {
  auto grid = SceneObject::Create("grid");
  auto row = SceneObject::Create("!", grid.get())->Add<Row>();
  auto other = SceneObject::Create("?", grid.get());
  EXPECT_TRUE(row->CallHandler("OnClick"));
  EXPECT_EQ(Heard(), "row!");
  EXPECT_EQ(grid->ChildCount(), 0);
  EXPECT_FALSE(other);

  SceneObject::Create("row", grid.get());
  // Keep allows calls on an object that is gone, where a Ref would throw NoneError.
  Keep<SceneObject> gone = grid.get();
  grid->Destroy();
  gone->DestroyChildren();  // a screen that has ended fills its list anew
  Loop::Step(0.1);
}

struct Counter : Component {
  int* total;
  Callback<> done;
  void Count() {
    // No test sets done, so at 2 an empty callback is called, which must do nothing.
    if (++*total == 2) done();
  }
};
TEST_F(SceneTest, KeptCallbacksReachARemovedComponent) {
  int total = 0;
  auto o = SceneObject::Create("team");
  auto c = o->Add<Counter>();
  c->total = &total;
  Callback<> kept = OnKept(c.get(), &Counter::Count), plain = On(c.get(), &Counter::Count);
  c->Destroy();
  o->Destroy();
  Loop::Steps(3);
  plain(), kept(), kept();
  EXPECT_EQ(total, 2);
}

struct Routines : Voice {
  Ref<SceneObject> victim;
  Routine Wait(std::string n, double s) {
    co_await Seconds(s);
    heard += n;
  }
  Routine EndAll() {
    Finally put([] { heard += "finally "; });
    co_await NextFrame();
    StopRoutines();
    heard += "step finishes ";
    co_await NextFrame();
    heard += "never ";
  }
  Routine Outer() {
    heard += "[";
    co_await Inner();
    heard += "]";
  }
  Routine Inner() {
    co_await EndOfFrame();
    heard += "inner";
    if (victim) victim->Destroy();
    co_await Seconds(0);
    heard += "after";
  }
  void Wait100() { StartRoutine(Wait("", 100)); }
  Routine Throws() {
    co_await NextFrame();
    throw std::runtime_error("lost");
  }
};

TEST_F(SceneTest, RoutinesRunInOrderAndEndWithTheirHost) {
  auto o = SceneObject::Create("host");
  auto r = o->Add<Routines>();
  Heard();
  r->StartRoutine(r->Wait("b", 0.2));
  r->StartRoutine(r->Wait("a", 0.1));
  r->StartRoutine(r->Wait("c", 0.2));
  // The wait for a ends first though it was started second; b and c fall due together and keep the
  // order in which they were started.
  Loop::Steps(3, 0.1);
  EXPECT_EQ(Heard(), "v.start abc");

  r->StartRoutine(r->Outer());
  Loop::Step(0.1);
  EXPECT_EQ(Heard(), "[inner");
  // Even Seconds(0) costs a frame; then Outer goes on in the same frame in which Inner ends.
  Loop::Steps(1);
  EXPECT_EQ(Heard(), "after]");

  r->StartRoutine(r->EndAll());
  r->StartRoutine(r->Wait("never", 0));
  // EndAll stops both routines before the other's wait of 0 is over. It runs on to its own next
  // co_await and no further, and there its Finally is heard.
  Loop::Steps(3);
  EXPECT_EQ(Heard(), "step finishes finally ");

  r->victim = o;  // destroys its own host while two frames deep
  r->StartRoutine(r->Outer());
  Loop::Steps(3);
  // Neither "after" nor "]" follows: Inner is dropped together with the Outer that waits for it.
  EXPECT_EQ(Heard(), "[innerv.off v.destroy ");

  auto hidden = SceneObject::Create("hidden");
  hidden->SetActive(false);
  auto h = hidden->Add<Routines>();
  EXPECT_FALSE(h->StartRoutine(h->Outer()));
  hidden->SetActive(true);
  h->StartRoutine(h->Throws());
  Loop::Steps(2);
  EXPECT_EQ(ReportCount(), 1);
  ResetReports();
}

struct Phases : Component {
  void FixedUpdate() override { heard += "fixed "; }
  void Start() override { heard += "start "; }
  void Update() override {
    heard += "update ";
    if (!once) return;
    once = false;
    Object().Add<Voice>();
    StartRoutine(End());
    StartRoutine(Next());
    Tween::Value(0, 1, 1, [](float) { heard += "tween "; });
    Invoke(&Phases::Delayed, 0);
  }
  void LateUpdate() override { heard += "late "; }
  void Delayed() { heard += "delayed "; }
  Routine End() {
    co_await EndOfFrame();
    heard += "end ";
  }
  Routine Next() {
    co_await NextFrame();
    heard += "next ";
  }
  bool once = true;
};

TEST_F(SceneTest, OneFrameRunsInItsOrder) {
  auto o = SceneObject::Create("o");
  o->Add<Phases>();
  Loop::Step(0.02);
  // The Voice added in Update wakes at once but starts only after LateUpdate; a delay of 0 still
  // falls into this frame, NextFrame does not. FixedUpdate has its first turn in the second frame.
  EXPECT_EQ(Heard(), "start update v.awake v.on delayed tween late v.start end ");
  Loop::Step(0.02);
  EXPECT_EQ(Heard(), "fixed update next tween late ");
}

struct Repeater : Component {
  int n = 0;
  void Tick() {
    if (++n == 3) CancelInvoke(&Repeater::Tick);
  }
};
TEST_F(SceneTest, DelayedCallsGoOnWhileHiddenAndDieWithTheComponent) {
  auto o = SceneObject::Create("o");
  auto r = o->Add<Repeater>();
  r->Invoke(&Repeater::Tick, 0.1f, 0.1f);
  o->SetActive(false);
  Loop::Steps(10, 0.1);
  EXPECT_EQ(r->n, 3);
  Keep<Repeater> kept = r.get();
  r->Invoke(&Repeater::Tick, 0.1f);
  // The pending Tick dies with the component, though Keep still holds it so that n can be read.
  r->Destroy();
  Loop::Steps(3, 0.1);
  EXPECT_EQ(kept->n, 3);
}

TEST_F(SceneTest, PlacesAreLeftHandedAndReparentInTwoWays) {
  auto a = SceneObject::Create("a"), b = SceneObject::Create("b");
  a->SetLocalAngles({0, 90, 0});
  EXPECT_NEAR(a->Forward().x, 1, 1e-5);  // positive yaw turns +z to +x
  a->SetLocalAngles({-30, 370, 20});
  // Angles read back between 0 and 360: -30 as 330, 370 as 10.
  glm::vec3 angles = a->LocalAngles();
  EXPECT_NEAR(angles.x, 330, 1e-3);
  EXPECT_NEAR(angles.y, 10, 1e-3);
  EXPECT_NEAR(angles.z, 20, 1e-3);
  a->SetLocalScale(2);
  b->SetLocalPosition({1, 2, 3});
  b->SetParentKeepPlace(a.get());
  EXPECT_LT(glm::distance(b->Position(), glm::vec3(1, 2, 3)), 1e-5);
  b->SetLocalPosition({1, 0, 0});
  // SetParent keeps the local place, so b now lies at (1, 0, 0) in the world, whatever a's turn
  // and scale were.
  b->SetParent(nullptr);
  EXPECT_EQ(b->Position(), glm::vec3(1, 0, 0));
  // Straight up is the hard case: the look direction lies along the up axis, which leaves the roll
  // open.
  b->LookAt({1, 5, 0});
  EXPECT_NEAR(b->Forward().y, 1, 1e-4);
  a->SetLocalScale(0);  // a window about to grow
  // No place can be divided back through a scale of 0, so b must get a finite one, that of a
  // itself.
  b->SetParentKeepPlace(a.get());
  a->SetLocalScale(1);
  EXPECT_EQ(b->Position(), a->Position()) << "a place, not NaN";
}

TEST_F(SceneTest, TweensEndExactlyAndWithTheirTarget) {
  auto o = SceneObject::Create("o"), gone = SceneObject::Create("gone");
  int done = 0;
  Tween::Move(o.get(), {0.1f, 0.7f, 3}, 0.3f)->OnDone([&] { ++done; });
  Tween::Move(gone.get(), {1, 0, 0}, 0.3f)->OnDone([&] { done += 100; });
  // With BySpeed the 20 is units per second: 10 units take 0.5 s, the five steps below.
  Tween::Value(0, 10, 20, [&](float v) { o->tag = std::to_string(v); })->BySpeed()->With(Ease::Linear);
  gone->Destroy();
  Loop::Steps(3, 0.1);
  // Equality, not nearness: the last step must set the target itself and not a sum of small steps.
  EXPECT_EQ(o->Position(), glm::vec3(0.1f, 0.7f, 3));
  EXPECT_EQ(done, 1);
  Loop::Steps(2, 0.1);
  EXPECT_EQ(o->tag, "10.000000");

  Tween::MoveLocalY(o.get(), 5, 1)->Loops(-1, true);
  Tween::KillOf(o.get(), true);
  EXPECT_EQ(o->Position().y, 5);

  auto screen = SceneObject::Create("screen")->Add<Voice>();
  Tween::MoveLocalY(o.get(), 9, 1)->EndWith(screen.get())->OnDone([&] { ++done; });
  screen->Destroy();
  // The tween has already ended with screen, so there is nothing left to complete and done stays
  // 1.
  Tween::KillOf(o.get(), true);
  EXPECT_EQ(done, 1);
}

TEST_F(SceneTest, AWidgetTweenStartsByItselfAndReportsBothEnds) {
  auto o = SceneObject::Create("o");
  auto t = o->Add<TweenPosition>();
  int done = 0;
  t->to = {10, 0, 0}, t->duration = 0.5;
  t->onFinished.Add([&] { ++done; });
  // Scale 0 stops the game's time, but the widget tween must run on regardless. Six steps of 0.1 s
  // cover its 0.5.
  Clock::SetScale(0);
  Loop::Steps(6, 0.1);
  EXPECT_EQ(o->LocalPosition().x, 10);
  t->PlayReverse();
  Loop::Steps(6, 0.1);
  EXPECT_EQ(o->LocalPosition().x, 0);
  EXPECT_EQ(done, 2);
}

struct Item : Component {
  FIELD(SceneObject, icon);
};
struct Page : Component {
  FIELD(Item, item);
  FIELDS(SceneObject, spots);
  OPTIONAL(TweenScale, ad);
  VALUE(int, price, 5);
  HANDLER(OnBuy, const UiEvent& e);
};
void Page::OnBuy(const UiEvent& e) { heard += "buy " + std::string(e.text); }
COMPONENT(Item);
COMPONENT(Page);

TEST_F(SceneTest, TemplatesFillFieldsAlsoOfCopies) {
  // The title "bag" travels from page through window's {title} to frame's tag, and the item goes
  // through both slots into "in", whose parent is frame: hence the two Parent() calls below.
  Template::SetSource([](const std::string& path) -> std::optional<std::string> {
    if (path == "frame") return "<object name='frame' tag='{title=none}'><object name='in'><slot/></object></object>";
    if (path == "window") return "<include template='frame' title='{title}'><slot/></include>";
    if (path != "page") return std::nullopt;
    return R"(<object class="Page" price="7" name="page">
      <object field="spots" name="1"/> <object field="spots" name="2"/>
      <include template="window" title="bag"><object field="item" class="Item"><object field="icon" name="sword"/></object></include>
    </object>)";
  });
  Rec<SceneObject> prototype = Template::Load("page");
  EXPECT_TRUE(Scenes::Top().empty()) << "a prototype is no part of the scene";
  ASSERT_TRUE(prototype);
  auto page = prototype->Clone(nullptr)->Get<Page>();
  EXPECT_EQ(page->Object().name, "page(Clone)");
  EXPECT_EQ(page->price, 7);
  ASSERT_EQ(page->spots.size(), 2u);
  EXPECT_EQ(page->spots[1]->name, "2");
  EXPECT_EQ(page->item->icon->name, "sword");
  EXPECT_EQ(page->item->Object().Parent()->Parent()->tag, "bag");
  page->ad->PlayForward();  // missing: does nothing
  // The icon field of a copy must point into the copy and not back to the original.
  auto copy = page->item->Object().Clone(&page->Object())->Get<Item>();
  EXPECT_TRUE(copy->icon->IsUnder(&copy->Object()));
  page->CallHandler("OnBuy", {.text = "it"});
  EXPECT_EQ(Heard(), "buy it");

  EXPECT_FALSE(Template::Parse("<object colour='red'/>", "faulty"));
  EXPECT_FALSE(Template::Parse("<object><slut/></object>", "faulty"));
  ResetReports();
  Template::SetSource(nullptr);
}

TEST_F(SceneTest, ASceneReplacesWhatDoesNotSurvive) {
  auto stays = SceneObject::Create("stays"), goes = SceneObject::Create("goes");
  stays->SurviveScenes();
  Template::SetSource([](const std::string&) { return "<object name='new'/>"; });
  auto load = Scenes::Load("Main");
  // While held, the new scene is read but not put in place, so goes is still there.
  load->hold = true;
  Loop::Steps(3);
  EXPECT_TRUE(load->Loaded() && !load->Done() && goes);
  load->hold = false;
  Loop::Steps(2);
  EXPECT_TRUE(stays);
  EXPECT_FALSE(goes);
  EXPECT_EQ(Scenes::Current(), "Main");
  EXPECT_TRUE(SceneObject::FindInScene("new"));
  Template::SetSource(nullptr);
}

TEST_F(SceneTest, AQuickTapIsSeenPressedThenReleased) {
  Input::Down(0, {5, 5});
  Input::Move(0, {90, 5});
  Input::Up(0, {90, 5});
  // Down, move and up all fall into one frame; the press is told first and the release saved for
  // the next, so that neither is missed.
  Loop::Step(0.1);
  EXPECT_TRUE(Input::Pressed() && Input::Held() && !Input::Released());
  EXPECT_EQ(Input::Position(), glm::vec2(5, 5)) << "what lay there is what was touched";
  Loop::Step(0.1);
  EXPECT_TRUE(!Input::Pressed() && Input::Released());
  Loop::Step(0.1);
  EXPECT_FALSE(Input::Released());
}

TEST_F(SceneTest, IdleObjectsCostNothingPerFrame) {
  for (int i = 0; i < 5000; ++i) SceneObject::Create("idle")->Add<Repeater>();
  SceneObject::Create("busy")->Add<Phases>();
  Loop::Steps(3);
  // Repeater overrides no method of the frame, so the 5000 idle ones are not visited.
  EXPECT_EQ(Loop::VisitedLastFrame(), 3);  // the busy one's FixedUpdate, Update and LateUpdate
  for (int i = 0; i < 1000; ++i) SceneObject::Create("waits")->Add<Routines>()->Wait100();
  Loop::Steps(3);
  Allocations allocations;
  Loop::Steps(10);
  EXPECT_EQ(allocations.Count(), 0u);
}
}  // namespace
