/*
 * Runs coroutines as the routines of a component. A RoutineRun owns the outermost frame, and next_
 * is the bare handle of the innermost waiting one, so Resume can go on deep inside nested
 * routines. Waits and signals store that handle and hand the run on until it is woken. From Start
 * until it ends or is stopped, a run is linked into its host's list.
 */
#include "engine/Routine.h"

#include "engine/Loop.h"
#include "engine/Report.h"
#include "engine/SceneObject.h"

namespace detail {
Routine RoutinePromise::get_return_object() { return Routine(RoutineHandle::from_promise(*this)); }

// An awaited routine passes control straight to the one awaiting it; the outermost, or one whose
// run was stopped meanwhile, returns to Resume.
std::coroutine_handle<> RoutinePromise::Final::await_suspend(RoutineHandle h) noexcept {
  auto& p = h.promise();
  if (!p.awaitedBy || (p.run && p.run->ended_)) return std::noop_coroutine();
  return p.awaitedBy;
}
}  // namespace detail

Rec<RoutineRun> RoutineRun::Start(Component* host, Routine routine) {
  if (!host || host->destroyed_ || !host->object_ || !host->object_->Active() || !routine.handle_) return {};
  Rec<RoutineRun> run = New<RoutineRun>();
  run->root_ = std::move(routine);
  run->next_ = run->root_.handle_;
  run->root_.handle_.promise().run = run.get();
  run->host_ = host;
  run->after_ = host->routines_;
  if (run->after_) run->after_->before_ = run.get();
  host->routines_ = run.get();
  run->Resume();
  return run;
}

void RoutineRun::Unlink() {
  if (!host_) return;
  if (before_) before_->after_ = after_;
  else host_->routines_ = after_;
  if (after_) after_->before_ = before_;
  host_ = nullptr;
  before_ = after_ = nullptr;
}

RoutineRun::~RoutineRun() { Unlink(); }

void RoutineRun::Resume() {
  if (ended_ || stepping_) return;
  // The resumed code may drop the last other reference to this run.
  Rec<RoutineRun> self(this);
  stepping_ = true;
  next_.resume();
  stepping_ = false;
  if (!ended_ && root_.handle_.done()) {
    ended_ = true;
    Unlink();
    if (auto error = root_.handle_.promise().error) Guarded("routine", [&] { std::rethrow_exception(error); });
  }
  if (ended_) Routine frames = std::move(root_);  // frees the frames; what they guarded is put back now
}

void RoutineRun::Stop() {
  if (ended_) return;
  Rec<RoutineRun> self(this);
  ended_ = true;
  Unlink();
  // During a step the frames are still executing, so Resume frees them once the step is over.
  if (!stepping_) Routine frames = std::move(root_);
}

void RoutineWait::await_suspend(detail::RoutineHandle h) {
  RoutineRun* run = h.promise().run;
  if (run->ended_) return;
  run->next_ = h;
  Loop::AddWait(std::move(*this), run);
}

void Signal::Add(detail::RoutineHandle h) {
  RoutineRun* run = h.promise().run;
  run->next_ = h;
  waiting_.emplace_back(run);
}

void Signal::Fire() {
  fired_ = true;
  for (auto& run : std::exchange(waiting_, {})) Loop::WakeForLoads(run);
}
