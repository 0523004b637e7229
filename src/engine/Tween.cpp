/*
 * Runs movements over game time. Each factory makes a Tween through Add, which puts it into the
 * run's list, and gives it two closures: begin_ reads the starting state and returns the length of
 * the way, apply_ sets the state for a progress from 0 to 1. In its phase of the loop Tweens::Tick
 * advances the listed tweens and then drops the ended ones. The start is read at the first tick
 * after the delay, not at creation, so options such as BySpeed must be set before then.
 */
#include "engine/Tween.h"

#include <algorithm>

#include "engine/Clock.h"
#include "engine/Loop.h"
#include "engine/PerRun.h"
#include "engine/Random.h"
#include "engine/Report.h"

struct Tweens {
  std::vector<Rec<Tween>> all;
  static PerRun<Tweens> now;
  // A tween that had no target is not orphaned for lacking one. EndWith with null does orphan it,
  // since hasWith_ is set all the same.
  static bool Orphaned(const Tween& t) { return (t.target_.WasSet() && !t.target_) || (t.hasWith_ && !t.with_); }
  static void Tick() {
    auto& all = now->all;
    // The count is taken beforehand, so tweens added by callbacks wait for the next tick; the
    // second test covers a list that shrank meanwhile.
    for (size_t i = 0, count = all.size(); i < count && i < all.size(); ++i) {
      // A reference of its own, because a callback may add tweens and so move the list's elements.
      Rec<Tween> t = all[i];
      if (!t->ended_) Guarded("tween", [&] { t->Tick(); });
    }
    std::erase_if(now->all, [](const Rec<Tween>& t) { return t->ended_; });
  }
};
PerRun<Tweens> Tweens::now;

namespace {
// Exists for its initialisation, which registers the tick with the loop.
const bool ticking = (Loop::AddToPhase(Loop::Tweens, Tweens::Tick), true);

// Returns the ends themselves, as a + (b - a) can miss b by a rounding error.
glm::vec3 Mix(const glm::vec3& a, const glm::vec3& b, float t) { return t == 1 ? b : t == 0 ? a : a + (b - a) * t; }
}  // namespace

Rec<Tween> Tween::Add(Living* target, float seconds) {
  Rec<Tween> t = New<Tween>();
  t->target_ = target;
  t->seconds_ = seconds;
  t->start_ = Clock::Game();
  Tweens::now->all.push_back(t);
  return t;
}

namespace {
// The shape that most movements share: a value read at the beginning and set on the way.
template <class Get, class Set>
void Between(SceneObject* o, glm::vec3 to, std::function<float()>& begin, std::function<void(float)>& apply, Get get,
             Set set) {
  // Shared by both closures: begin writes the start and apply reads it, so begin has to run first.
  auto from = std::make_shared<glm::vec3>();
  begin = [=] { return glm::distance(*from = get(*o), to); };
  apply = [=](float t) { set(*o, Mix(*from, to, t)); };
}
void Turn(SceneObject* o, glm::quat to, bool local, std::function<float()>& begin, std::function<void(float)>& apply) {
  auto from = std::make_shared<glm::quat>();
  begin = [=] {
    *from = local ? o->LocalRotation() : o->Rotation();
    // The angle in degrees, which BySpeed divides by the speed. q and -q are the same rotation,
    // hence abs; min keeps a dot product rounded above 1 from giving NaN.
    return glm::degrees(2 * std::acos(std::min(1.f, std::abs(glm::dot(*from, to)))));
  };
  apply = [=](float t) {
    glm::quat r = t == 1 ? to : glm::slerp(*from, to, t);
    local ? o->SetLocalRotation(r) : o->SetRotation(r);
  };
}
}  // namespace

Rec<Tween> Tween::Move(SceneObject* o, glm::vec3 to, float seconds) {
  auto t = Add(o, seconds);
  Between(
      o, to, t->begin_, t->apply_, [](SceneObject& s) { return s.Position(); },
      [](SceneObject& s, glm::vec3 v) { s.SetPosition(v); });
  return t;
}
Rec<Tween> Tween::MoveLocal(SceneObject* o, glm::vec3 to, float seconds) {
  auto t = Add(o, seconds);
  Between(
      o, to, t->begin_, t->apply_, [](SceneObject& s) { return s.LocalPosition(); },
      [](SceneObject& s, glm::vec3 v) { s.SetLocalPosition(v); });
  return t;
}
Rec<Tween> Tween::MoveLocalY(SceneObject* o, float to, float seconds) {
  auto t = Add(o, seconds);
  // Only y enters the vectors, so the length is the height alone. The setter keeps the current x
  // and z, which others may change meanwhile.
  Between(
      o, glm::vec3(0, to, 0), t->begin_, t->apply_, [](SceneObject& s) { return glm::vec3(0, s.LocalPosition().y, 0); },
      [](SceneObject& s, glm::vec3 v) { s.SetLocalPosition({s.LocalPosition().x, v.y, s.LocalPosition().z}); });
  return t;
}
Rec<Tween> Tween::RotateLocal(SceneObject* o, glm::vec3 angles, float seconds) {
  auto t = Add(o, seconds);
  Turn(o, QuatOfAngles(angles), true, t->begin_, t->apply_);
  return t;
}
Rec<Tween> Tween::LookAt(SceneObject* o, glm::vec3 point, float seconds) {
  // Turns the object for a moment to learn the final rotation, then puts it back. The goal is thus
  // fixed now, while the start is read when the tween begins.
  glm::quat was = o->Rotation();
  o->LookAt(point);
  glm::quat to = o->Rotation();
  o->SetRotation(was);
  auto t = Add(o, seconds);
  Turn(o, to, false, t->begin_, t->apply_);
  return t;
}

Rec<Tween> Tween::Shake(SceneObject* o, float seconds, glm::vec3 strength, int vibrations) {
  auto t = Add(o, seconds);
  auto from = std::make_shared<glm::vec3>();
  std::vector<glm::vec3> ways{glm::vec3(0)};
  for (int i = 1; i < std::max(2, vibrations); ++i) {
    // With 4 vibrations the three random offsets are limited to 0.75, 0.5 and 0.25 of the
    // strength, between a zero at each end.
    float fade = 1 - static_cast<float>(i) / static_cast<float>(std::max(2, vibrations));
    glm::vec3 way;
    for (int k = 0; k < 3; ++k) way[k] = strength[k] * fade * Random::Float(-1, 1);
    ways.push_back(way);
  }
  ways.push_back(glm::vec3(0));
  t->ease_ = Ease::Linear;
  t->begin_ = [=] { return *from = o->LocalPosition(), 1.f; };
  t->apply_ = [=](float x) {
    float at = x * static_cast<float>(ways.size() - 1);
    // The limit keeps i + 1 in the list at x = 1. With 5 points, x = 0.3 gives 1.2: a fifth of the
    // way from point 1 to point 2.
    size_t i = std::min(static_cast<size_t>(at), ways.size() - 2);
    o->SetLocalPosition(x == 1 ? *from : *from + Mix(ways[i], ways[i + 1], at - static_cast<float>(i)));
  };
  return t;
}

Rec<Tween> Tween::Punch(SceneObject* o, glm::vec3 by, float seconds, int vibrations, float elasticity) {
  auto t = Add(o, seconds);
  auto from = std::make_shared<glm::vec3>();
  // Out to `by`, then swinging back past the start in smaller and smaller steps.
  std::vector<glm::vec3> stops{glm::vec3(0)};
  for (int i = 0; i < std::max(1, vibrations); ++i) {
    float fade = 1 - static_cast<float>(i) / static_cast<float>(std::max(1, vibrations));
    // With 4 vibrations and elasticity 1 the stops are 1, -0.75, 0.5 and -0.25 times `by`.
    stops.push_back(by * (i % 2 ? -elasticity * fade : fade));
  }
  stops.push_back(glm::vec3(0));
  // Linear overall, so that each leg takes the same time; the easing is done within the legs.
  t->ease_ = Ease::Linear;
  t->begin_ = [=] { return *from = o->LocalPosition(), 1.f; };
  t->apply_ = [=](float x) {
    float at = x * static_cast<float>(stops.size() - 1);
    size_t i = std::min(static_cast<size_t>(at), stops.size() - 2);
    o->SetLocalPosition(x == 1 ? *from
                               : *from + Mix(stops[i], stops[i + 1], Eased(Ease::OutQuad, at - static_cast<float>(i))));
  };
  return t;
}

Rec<Tween> Tween::Value(float from, float to, float seconds, std::function<void(float)> set) {
  // Has no target, so unless For or EndWith names something, it runs until it is done or killed.
  auto t = Add(nullptr, seconds);
  t->begin_ = [=] { return std::abs(to - from); };
  t->apply_ = [=](float x) { set(x == 1 ? to : from + (to - from) * x); };
  return t;
}

Tween* Tween::With(Ease ease) { return ease_ = ease, this; }
Tween* Tween::BySpeed() { return bySpeed_ = true, this; }
// Adds to the start, so repeated calls sum up.
Tween* Tween::After(float seconds) { return start_ += seconds, this; }
Tween* Tween::Loops(int times, bool yoyo) { return loops_ = times, yoyo_ = yoyo, this; }
Tween* Tween::OnUpdate(Callback<> call) { return onUpdate_ = std::move(call), this; }
Tween* Tween::OnDone(Callback<> call) { return onDone_ = std::move(call), this; }
Tween* Tween::EndWith(Component* c) { return with_ = c, hasWith_ = true, this; }
Tween* Tween::For(Living* target) { return target_ = target, this; }

void Tween::Begin() {
  if (begun_) return;
  begun_ = true;
  float length = begin_();
  // Until here seconds_ holds the speed: a way of 10 at speed 4 takes 2.5 seconds. Speed 0 gives
  // no duration.
  if (bySpeed_) seconds_ = seconds_ > 0 ? length / seconds_ : 0;
}

// The ends bypass the easing, so that they are reached exactly.
void Tween::Apply(float t) { apply_(t == 0 || t == 1 ? t : Eased(ease_, t)); }

void Tween::Tick() {
  if (Tweens::Orphaned(*this)) {
    ended_ = true;
    return;
  }
  double passed = Clock::Game() - start_;
  if (passed < 0) return;
  Begin();
  // The small addition lets a tick that falls a hair short of the end count as the end. Without a
  // duration the huge number finishes any finite count of loops at once.
  double rounds = seconds_ > 0 ? (passed + 1e-6) / seconds_ : 1e9;
  bool done = loops_ >= 0 && rounds >= loops_;
  double round = done ? loops_ : rounds;
  // Odd rounds run backwards, and an even number of yoyo loops ends at the start. One second per
  // loop and 1.25 passed: progress 0.25 is applied as 0.75.
  bool back = yoyo_ && (done ? loops_ % 2 == 0 : static_cast<int64_t>(round) % 2 == 1);
  float t = done ? 1 : static_cast<float>(round - std::floor(round));
  Apply(back ? 1 - t : t);
  if (ended_) return;  // ended by its own setter
  onUpdate_();
  // onUpdate_ may have killed the tween; without the second test its finish action could run
  // twice.
  if (!done || ended_) return;
  ended_ = true;
  onDone_();
}

void Tween::Kill(bool complete) {
  if (ended_) return;
  // Keeps the tween alive while its setter and finish action run, as they may drop the last other
  // reference.
  Rec<Tween> self(this);
  ended_ = true;
  if (!complete || Tweens::Orphaned(*this)) return;
  // A tween killed during its delay has not read its start yet.
  Begin();
  Apply(yoyo_ && loops_ % 2 == 0 ? 0.f : 1.f);
  onDone_();
}

void Tween::KillOf(const Living* target, bool complete) {
  // Works on a copy, since finish actions may add tweens to the list. The killed ones leave it at
  // the next tick.
  auto all = Tweens::now->all;
  for (auto& t : all)
    if (t->target_ == target) t->Kill(complete);
}
