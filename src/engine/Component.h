#pragma once
#include <string_view>

#include "engine/Callback.h"
#include "engine/Rec.h"
#include "engine/Routine.h"

class SceneObject;
class Component;

// What a widget or an animator tells a handler. Handlers may take it or leave it out.
struct UiEvent {
  Ref<SceneObject> source;
  bool on = false;        // pressed, switched on
  float value = 0;        // of a slider, of a scroll bar
  std::string_view text;  // of an input field; the parameter of an animation event
};

// A field that a template fills, or a handler that it binds. They link themselves to the component being made, so a
// class only names them: FIELD(Label, label_Name); HANDLER(OnClickClose);
class BoundEntry {
 public:
  const char* name;
  BoundEntry* next = nullptr;

 protected:
  explicit BoundEntry(const char* n) : name(n) {}
};

class FieldEntry : public BoundEntry {
 public:
  enum Kind { Required, Optional, Many, Value };
  std::string from;  // a template may name another object than the one that carries the field's name
  virtual Kind GetKind() const = 0;
  virtual void Clear() {}
  virtual bool Filled() const { return true; }
  virtual bool Offer(SceneObject&) { return false; }  // takes the object if it carries what the field wants
  virtual bool Read(std::string_view) { return false; }

 protected:
  explicit FieldEntry(const char* n);
  FieldEntry(const FieldEntry& o);
  FieldEntry& operator=(const FieldEntry&) { return *this; }
};

class HandlerEntry : public BoundEntry {
 public:
  using Call = void (*)(Component*, const UiEvent&);
  HandlerEntry(const char* n, Call c);
  HandlerEntry(const HandlerEntry& o);
  HandlerEntry& operator=(const HandlerEntry&) { return *this; }
  Call call;
};

// Behaviour of one scene object. Override what you need; what is not overridden costs nothing per frame.
//   Awake      once, when the object first becomes active, inside the call that adds, clones or activates it
//   OnEnable   whenever component and object are on together; OnDisable is its counterpart
//   Start      once, before the first Update, after whoever created the component has set its fields
//   OnDestroy  once, at the end of the frame in which it was destroyed (at once with DestroyNow)
class Component : public Living {
 public:
  Component();
  Component(const Component& o);
  ~Component() override;

  SceneObject& Object() const { return *object_; }  // also valid in the code of a component that was just removed
  bool Enabled() const { return enabled_; }
  void SetEnabled(bool on);
  bool ActiveAndEnabled() const { return on_; }
  void Destroy();  // removes the component alone; reads as none at once
  void DestroyNow();

  template <class T>
  Ref<T> Get() const;
  template <class T>
  Ref<T> Add() const;

  // Routines end for good when the object is hidden or destroyed, or the component removed. On a hidden or destroyed
  // object nothing is started, which is no error.
  Rec<RoutineRun> StartRoutine(Routine routine);
  void StopRoutines();

  // Delayed calls go on while the object is hidden and die with the component. Times are game seconds.
  template <class M>
  void Invoke(M method, float delay, float repeatEvery = 0) {
    InvokeCallback(On(Self(method), method), delay, repeatEvery);
  }
  template <class M>
  void CancelInvoke(M method) {
    CancelCallback(On(Self(method), method));
  }
  void CancelInvokes();
  template <class M>
  bool IsInvoking(M method) const {
    return IsInvokingCallback(On(const_cast<Component*>(this)->Self(method), method));
  }

  // Calls the handler of that name, if the component has one.
  bool CallHandler(std::string_view name, const UiEvent& event = {});
  FieldEntry* Fields() const { return fields_; }
  BoundEntry* Handlers() const;  // the first one

  virtual void Awake() {}
  virtual void OnEnable() {}
  virtual void OnDisable() {}
  virtual void Start() {}
  virtual void OnDestroy() {}
  virtual void Update() { wants_ &= ~kUpdate; }  // not overridden: not called again
  virtual void LateUpdate() { wants_ &= ~kLateUpdate; }
  virtual void FixedUpdate() { wants_ &= ~kFixedUpdate; }

  template <class T>
  static Rec<Component> Make() {
    Rec<Component> c(new T);
    if constexpr (std::is_copy_constructible_v<T>)
      c->copy_ = [](const Component& o) { return Rec<Component>(new T(static_cast<const T&>(o))); };
    else c->copy_ = [](const Component&) { return Rec<Component>(new T); };
    return c;
  }

 private:
  friend class SceneObject;
  friend class Loop;
  friend class FieldEntry;
  friend class HandlerEntry;
  friend class RoutineRun;
  enum : uint8_t { kUpdate = 1, kLateUpdate = 2, kFixedUpdate = 4 };

  template <class C, class R, class... A>
  C* Self(R (C::*)(A...)) {
    return static_cast<C*>(this);
  }
  void InvokeCallback(Callback<> call, float delay, float repeatEvery);
  void CancelCallback(const Callback<>& call);
  bool IsInvokingCallback(const Callback<>& call) const;
  void Sync();  // brings the component into the state that its switch and its object ask for
  void Take();  // out of its object's list; reads as none from here on
  void RunOnDestroy();
  void Release();  // nothing refers to the scene any more

  SceneObject* object_ = nullptr;
  Rec<SceneObject> held_;  // of a removed component: keeps its object whole
  Rec<Component> (*copy_)(const Component&) = nullptr;
  FieldEntry* fields_ = nullptr;
  HandlerEntry* handlers_ = nullptr;
  RoutineRun* routines_ = nullptr;
  bool enabled_ = true, on_ = false, awake_ = false, started_ = false, startQueued_ = false, destroyed_ = false,
       delayed_ = false;
  uint8_t wants_ = kUpdate | kLateUpdate | kFixedUpdate, listed_ = 0;

  static inline Component* building_ = nullptr;  // the component whose members are being constructed
};

#include "engine/SceneObject.h"
