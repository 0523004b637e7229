/*
 * Drives the life of a component: entries link themselves to it while it is built, Sync switches
 * it on and off, and Take with RunOnDestroy ends it. Flags are changed before the matching
 * callback runs, because that callback may come back into the same methods. Code that might drop
 * the last reference to the component holds a Keep on it first.
 */
#include "engine/Component.h"

#include "engine/Loop.h"
#include "engine/Report.h"
#include "engine/SceneObject.h"

FieldEntry::FieldEntry(const char* n) : BoundEntry(n) {
  // Each entry goes in at the head, so the list runs from the last field constructed to the first.
  if (Component* c = Component::building_) next = c->fields_, c->fields_ = this;
}
// Links the copy to the component now being built; copying `next` would tie it to the list of the
// original.
FieldEntry::FieldEntry(const FieldEntry& o) : FieldEntry(o.name) { from = o.from; }
HandlerEntry::HandlerEntry(const char* n, Call c) : BoundEntry(n), call(c) {
  if (Component* b = Component::building_) next = b->handlers_, b->handlers_ = this;
}
HandlerEntry::HandlerEntry(const HandlerEntry& o) : HandlerEntry(o.name, o.call) {}

// Members are constructed right after this base: the fields and handlers among them link themselves to it.
Component::Component() { building_ = this; }
Component::Component(const Component& o) : Living(o), copy_(o.copy_), enabled_(o.enabled_) { building_ = this; }
Component::~Component() {
  // An entry constructed later must not link itself to a component that is gone.
  if (building_ == this) building_ = nullptr;
}

void Component::SetEnabled(bool on) {
  if (enabled_ == on) return;
  enabled_ = on;
  if (!object_) return;
  object_->Touch();
  Keep<Component> hold(this);
  Sync();
}

void Component::Sync() {
  if (Gone() || destroyed_) return;
  if (object_->Active() && !awake_) {
    awake_ = true;
    Guarded("Awake", [this] { Awake(); });
  }
  // Asked again because Awake may have disabled, hidden or destroyed the component.
  bool want = enabled_ && object_->Active() && !Gone() && !destroyed_;
  if (want == on_) return;
  on_ = want;
  if (on_) {
    Loop::Enlist(this);
    if (!started_) Loop::QueueStart(this);
    Guarded("OnEnable", [this] { OnEnable(); });
  } else {
    Guarded("OnDisable", [this] { OnDisable(); });
  }
}

void Component::Take() {
  // Set first, so that a Destroy or a Sync called from OnDisable returns at once.
  destroyed_ = true;
  if (on_) {
    on_ = false;
    Guarded("OnDisable", [this] { OnDisable(); });
  }
  StopRoutines();
  CancelInvokes();
  // Taken before the component reads as gone, so that Object() stays valid in its remaining
  // callbacks until Release.
  held_ = object_;
  MarkGone();
}

// Clearing `awake_` makes this run once, even when DestroyNow has already called it. A component
// that never woke gets no OnDestroy.
void Component::RunOnDestroy() {
  if (awake_) {
    awake_ = false;
    Guarded("OnDestroy", [this] { OnDestroy(); });
  }
}

void Component::Release() { held_ = nullptr; }

void Component::Destroy() {
  if (destroyed_) return;
  Keep<Component> hold(this);
  Take();
  // The list may own the last reference besides `hold`, which keeps `this` alive through the
  // erase.
  std::erase_if(object_->components_, [&](const Rec<Component>& c) { return c.get() == this; });
  object_->Touch();
  Loop::Bury({}, hold);
}

void Component::DestroyNow() {
  Keep<Component> hold(this);
  Destroy();
  RunOnDestroy();
}

BoundEntry* Component::Handlers() const { return handlers_; }

bool Component::CallHandler(std::string_view name, const UiEvent& event) {
  for (BoundEntry* h = handlers_; h; h = h->next)
    if (name == h->name) {
      Keep<Component> hold(this);
      Guarded(h->name, [&] { static_cast<HandlerEntry*>(h)->call(this, event); });
      return true;
    }
  return false;
}

Rec<RoutineRun> Component::StartRoutine(Routine routine) { return RoutineRun::Start(this, std::move(routine)); }

void Component::StopRoutines() {
  while (routines_) Rec<RoutineRun>(routines_)->Stop();
}

void Component::InvokeCallback(Callback<> call, float delay, float repeatEvery) {
  if (destroyed_) return;
  delayed_ = true;
  Loop::AddDelayed(this, std::move(call), delay, repeatEvery);
}
void Component::CancelCallback(const Callback<>& call) { Loop::CancelDelayed(this, &call); }
void Component::CancelInvokes() {
  // The flag spares the loop a search when no delayed call was ever added.
  if (delayed_) Loop::CancelDelayed(this, nullptr);
  delayed_ = false;
}
bool Component::IsInvokingCallback(const Callback<>& call) const {
  return Loop::HasDelayed(const_cast<Component*>(this), call);
}
