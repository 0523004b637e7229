/*
 * Drives each frame out of one shared State, which holds the enlisted components, the waiting
 * routines, the timed calls and the things that were destroyed. Step walks or empties these lists
 * in a fixed order, with the services' hooks in between. Before a list runs it is swapped away or
 * its length is noted, so what a callback adds waits for a later pass and does not disturb the
 * current one. Start, the update callbacks and the hooks go through Guarded, so an exception in
 * one is reported and the frame goes on.
 */
#include "engine/Loop.h"

#include <algorithm>
#include <array>

#include "engine/Clock.h"
#include "engine/PerRun.h"
#include "engine/Report.h"
#include "engine/SceneObject.h"
#include "engine/Scenes.h"

namespace {
constexpr double kSoon = 1e-6;  // sums of frame times miss a round moment by less than this

struct DelayedCall : Counted {
  Callback<> call;
  // Used for comparison alone. DestroyLater leaves it null, so cancelling a component's calls does
  // not touch a pending destruction.
  const void* component;
  double repeat;
  // Set instead of taking the entry out, which would disturb the heap's order; RunDue drops the
  // entry when its moment comes.
  bool cancelled = false;
};

// A routine or a delayed call that is due at a moment. Equal moments: first started, first served.
struct Due {
  double at;
  uint64_t number;
  Rec<RoutineRun> run;
  Rec<DelayedCall> call;
  bool operator<(const Due& o) const { return at != o.at ? at > o.at : number > o.number; }  // for a min-heap
};

struct Test {
  std::function<bool()> done;
  Rec<RoutineRun> run;
};

struct Grave {
  Rec<SceneObject> object;
  Rec<Component> component;
};

struct State {
  std::vector<Rec<Component>> update, lateUpdate, fixedUpdate, starting, startingNow;
  std::vector<Rec<RoutineRun>> nextFrame, thisFrame, endOfFrame, fixedStep, loaded, now;
  std::vector<std::function<void()>> later, laterNow;
  std::vector<Due> game, real;
  std::vector<Due> added;  // due already, but in the next frame
  std::vector<Test> tests;
  std::vector<Grave> graves;
  // Goes up with each timed entry. It settles ties in Due and tells RunDue which entries were
  // added while it was running.
  uint64_t number = 0;
  double fixedTime = 0;
  int visited = 0;
} s;

// A static within the function is built at its first use, so other files can add hooks from their
// static initialisers, whichever file comes first. It lies outside State, so the hooks survive
// Reset.
std::vector<std::pair<int, std::function<void()>>>& Hooks(Loop::Phase phase) {
  static std::array<std::vector<std::pair<int, std::function<void()>>>, Loop::kPhases> hooks;
  return hooks[phase];
}
void RunPhase(Loop::Phase phase) {
  for (auto& [order, work] : Hooks(phase)) Guarded("frame", work);
}

void Push(std::vector<Due>& heap, Due due) {
  heap.push_back(std::move(due));
  std::push_heap(heap.begin(), heap.end());
}
}  // namespace

void Loop::AddToPhase(Phase phase, std::function<void()> work, int order) {
  auto& hooks = Hooks(phase);
  // upper_bound finds the place behind equal orders, so hooks of the same order run as they were
  // added: a new 5 in {0, 5, 9} goes right before the 9.
  auto at = std::upper_bound(hooks.begin(), hooks.end(), order, [](int o, auto& h) { return o < h.first; });
  hooks.insert(at, {order, std::move(work)});
}

void Loop::Enlist(Component* c) {
  auto add = [&](uint8_t bit, std::vector<Rec<Component>>& list) {
    // The listed bit keeps a component from entering a list twice and being called twice a frame.
    // RunList clears it when it drops the component, which can then be enlisted again.
    if (!(c->wants_ & bit) || (c->listed_ & bit)) return;
    c->listed_ |= bit;
    list.emplace_back(c);
  };
  add(Component::kUpdate, s.update);
  add(Component::kLateUpdate, s.lateUpdate);
  add(Component::kFixedUpdate, s.fixedUpdate);
}

void Loop::QueueStart(Component* c) {
  if (c->startQueued_) return;
  c->startQueued_ = true;
  s.starting.emplace_back(c);
}

void Loop::RunStarts() {
  // A Start may make further components; the loop goes on until none is queued, so they start in
  // this same pass.
  while (!s.starting.empty()) {
    std::swap(s.starting, s.startingNow);
    for (size_t i = 0; i < s.startingNow.size(); ++i) {
      Component* c = s.startingNow[i].get();
      c->startQueued_ = false;
      if (!c->on_ || c->started_) continue;  // one that is off queues itself again when it goes on
      // Set before the call, so a Start that throws is not tried again.
      c->started_ = true;
      Guarded("Start", [c] { c->Start(); });
    }
    s.startingNow.clear();
  }
}

// Calls one per-frame callback of all that asked for it, and drops from the list what is off or never overrode it.
void Loop::RunList(std::vector<Rec<Component>>& list, uint8_t bit, void (Component::*callback)()) {
  // Callbacks may append to this list while it is walked. Hence the loop goes by index up to the
  // old length, and holds its own Rec, since growing would move the entries.
  size_t count = list.size(), kept = 0;
  for (size_t i = 0; i < count; ++i) {
    Rec<Component> c = list[i];
    if (c->on_ && c->started_) {
      ++s.visited;
      Guarded("Update", [&] { (c.get()->*callback)(); });
    }
    // Entries that stay move down over dropped ones. With A, B, C in the list, B off and D
    // appended meanwhile, count is 3 and kept is 2: erasing index 2 leaves A, C, D. One that is on
    // but not started stays without being called.
    if (c->on_ && (c->wants_ & bit)) {
      if (kept != i) list[kept] = std::move(c);
      ++kept;
    } else {
      c->listed_ &= static_cast<uint8_t>(~bit);
    }
  }
  if (kept != count) list.erase(list.begin() + static_cast<long>(kept), list.begin() + static_cast<long>(count));
}

void Loop::Resume(std::vector<Rec<RoutineRun>>& list) {
  if (list.empty()) return;
  std::vector<Rec<RoutineRun>> now = std::move(s.now);  // keeps its memory from frame to frame
  // Leaves the list empty before anything resumes, so a routine that waits for the same thing
  // again lands there for the next pass.
  std::swap(now, list);
  for (auto& run : now) run->Resume();
  now.clear();
  s.now = std::move(now);
}

void Loop::RunDue() {
  Resume(s.thisFrame);
  auto run = [](std::vector<Due>& heap, double time) {
    uint64_t last = s.number;  // what is added meanwhile waits for the next frame
    while (!heap.empty() && heap.front().at <= time + kSoon) {
      std::pop_heap(heap.begin(), heap.end());
      Due due = std::move(heap.back());
      heap.pop_back();
      if (due.number > last) {
        // Pushed back now, it would come straight to the front again, being due already, and the
        // loop would not end.
        s.added.push_back(std::move(due));
        continue;
      }
      if (due.run) {
        due.run->Resume();
        continue;
      }
      if (due.call->cancelled) continue;
      if (due.call->repeat > 0) {
        Due again = due;
        // Counting from the due moment keeps a repeat from drifting: due at 1.0, repeating after
        // 0.5 and run at 1.02, it is next due at 1.5. If the frame came as late as 3.0, it is due
        // at 3.0, thus once in the next frame, and the missed turns are not made up.
        again.at = std::max(due.at + due.call->repeat, time);
        again.number = ++s.number;
        // Pushed before the call runs, so that the call can find and cancel its own repetition.
        Push(heap, std::move(again));
      }
      Guarded("delayed call", [&] { due.call->call(); });
    }
    for (auto& due : s.added) Push(heap, std::move(due));
    s.added.clear();
  };
  run(s.game, Clock::Game());
  run(s.real, Clock::Real());
  for (size_t i = 0, count = s.tests.size(); i < count; ++i) {
    if (!s.tests[i].run || !s.tests[i].run->Running()) {
      s.tests[i].run = nullptr;
      continue;
    }
    bool done = false;
    Guarded("Until", [&] { done = s.tests[i].done(); });
    if (!done) continue;
    // Taken out first, since the resumed routine may add a test and so move the vector's memory.
    // The emptied run also marks the entry for removal below.
    Rec<RoutineRun> r = std::move(s.tests[i].run);
    r->Resume();
  }
  std::erase_if(s.tests, [](const Test& t) { return !t.run; });
}

// Time that does not fill a step carries over: a frame worth two and a half steps runs two and
// leaves half a step for the next frame.
void Loop::RunFixedSteps() {
  s.fixedTime += Clock::Delta();
  while (s.fixedTime >= Clock::kFixedStep - kSoon) {
    s.fixedTime -= Clock::kFixedStep;
    RunList(s.fixedUpdate, Component::kFixedUpdate, &Component::FixedUpdate);
    Resume(s.fixedStep);
  }
}

void Loop::RunDestroyed() {
  for (size_t i = 0; i < s.graves.size(); ++i) {  // callbacks may destroy more
    // A copy, because a callback that destroys something can grow the vector and move its entries.
    Grave g = s.graves[i];
    std::vector<Rec<Component>> all;
    if (g.object) g.object->ListComponents(all);
    if (g.component) all.push_back(g.component);
    for (auto& c : all) c->RunOnDestroy();
  }
  // Objects and their components point at each other until here.
  auto release = [](auto& self, SceneObject& o) -> void {
    for (auto& c : o.children_) self(self, *c);
    // The components die with the temporary, when the object's own list is already empty.
    std::vector<Rec<Component>>().swap(o.components_);
  };
  // Taken out of the state because destructors run from here on and may bury more. Those wait in
  // s.graves for the next call; if there are none, the emptied vector goes back to be used again.
  std::vector<Grave> graves = std::move(s.graves);
  s.graves.clear();
  for (auto& g : graves)
    if (g.object) release(release, *g.object);
  graves.clear();
  if (s.graves.empty()) s.graves = std::move(graves);
}

void Loop::Step(double realSeconds, double longestGameStep) {
  Clock::Advance(realSeconds, longestGameStep);
  s.visited = 0;
  // RunDue emptied thisFrame in the last frame, so nextFrame is now empty. A routine that waits
  // for a frame from here on resumes in the next one, even if it was resumed in this one.
  std::swap(s.thisFrame, s.nextFrame);
  RunPhase(Network);
  // Calls that are added while these run go into s.later and wait for the next frame.
  std::swap(s.later, s.laterNow);
  for (auto& call : s.laterNow) Guarded("later", call);
  s.laterNow.clear();
  Resume(s.loaded);
  RunPhase(Input);
  RunFixedSteps();
  RunStarts();
  RunList(s.update, Component::kUpdate, &Component::Update);
  RunDue();
  RunPhase(Tweens);
  RunPhase(Animators);
  RunList(s.lateUpdate, Component::kLateUpdate, &Component::LateUpdate);
  RunStarts();
  RunDestroyed();
  RunPhase(Draw);
  RunPhase(End);
  Resume(s.endOfFrame);
}

void Loop::Steps(int frames, double realSeconds) {
  for (int i = 0; i < frames; ++i) Step(realSeconds);
}
void Loop::StepFor(double seconds, double realSeconds) {
  // The end is set early by kSoon, so a sum of frame times that falls just short of it does not
  // cost one more frame.
  for (double end = Clock::Real() + seconds - kSoon; Clock::Real() < end;) Step(realSeconds);
}

void Loop::Reset() {
  // Scenes go first, so that destroy callbacks still find the lists, clocks and kept state in
  // place. The reports are cleared last, so faults from this clearing do not count in the next
  // test.
  Scenes::Reset();
  RunDestroyed();
  s = State();
  Clock::Reset();
  Resettable::ResetRun();
  Scenes::Reset();  // what the emptied state still made
  RunDestroyed();
  ResetReports();
}

void Loop::Later(std::function<void()> call) { s.later.push_back(std::move(call)); }
int Loop::VisitedLastFrame() { return s.visited; }
void Loop::Bury(Rec<SceneObject> o, Rec<Component> c) { s.graves.push_back({std::move(o), std::move(c)}); }
void Loop::WakeForLoads(Rec<RoutineRun> run) { s.loaded.push_back(std::move(run)); }

void Loop::AddWait(RoutineWait wait, RoutineRun* run) {
  Rec<RoutineRun> r(run);
  switch (wait.kind) {
    case RoutineWait::Frame: s.nextFrame.push_back(r); break;
    case RoutineWait::End: s.endOfFrame.push_back(r); break;
    case RoutineWait::Fixed: s.fixedStep.push_back(r); break;
    case RoutineWait::Game: Push(s.game, {Clock::Game() + wait.seconds, ++s.number, r, {}}); break;
    case RoutineWait::Real: Push(s.real, {Clock::Real() + wait.seconds, ++s.number, r, {}}); break;
    case RoutineWait::Test: s.tests.push_back({std::move(wait.test), r}); break;
  }
}

// A repeat of 0 or less makes it a call that runs once.
void Loop::AddDelayed(Component* c, Callback<> call, float delay, float repeat) {
  auto d = New<DelayedCall>();
  d->call = std::move(call);
  d->component = c;
  d->repeat = repeat;
  Push(s.game, {Clock::Game() + delay, ++s.number, {}, d});
}
void Loop::CancelDelayed(Component* c, const Callback<>* call) {
  // RunDue may have set a call aside in s.added when another one cancels it, so both are searched.
  // The real-time heap holds routines alone.
  for (auto* list : {&s.game, &s.added})
    for (auto& due : *list)
      if (due.call && due.call->component == c && (!call || due.call->call.Key() == call->Key()))
        due.call->cancelled = true;
}
// A call that runs once has left the heap by the time it runs, so it does not find itself here; a
// repeating one does.
bool Loop::HasDelayed(Component* c, const Callback<>& call) {
  auto is = [&](const Due& due) {
    return due.call && due.call->component == c && !due.call->cancelled && due.call->call.Key() == call.Key();
  };
  return std::ranges::any_of(s.game, is) || std::ranges::any_of(s.added, is);
}
void Loop::DestroyLater(SceneObject* o, float seconds) {
  auto d = New<DelayedCall>();
  d->call = On(o, &SceneObject::DestroyWhenDue);
  d->component = nullptr;
  d->repeat = 0;
  Push(s.game, {Clock::Game() + seconds, ++s.number, {}, d});
}
