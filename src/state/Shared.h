#pragma once
#include <utility>

#include "engine/PerRun.h"
#include "engine/Rec.h"

// A controller or service that exists once: made when it is first asked for, and kept for the run. It stands in the header
// of its feature, and whoever uses it includes that:
//   inline Shared<AskController> ask;      …      ask->Show(friend_);
// At logout it forgets the player: by its ForgetPlayer() if it has one, otherwise it is assigned a new one. So what holds
// callbacks to itself from the start needs a ForgetPlayer().
class SharedBase : Resettable {
 protected:
  RecBase thing_;
  void (*forget_)(Counted& thing) = nullptr;

 private:
  void EndRun() override { RecBase old = std::exchange(thing_, {}); }
  void EndLogin() override {
    if (thing_) forget_(*thing_.Base());
  }
};
template <class T>
class Shared : public SharedBase {
 public:
  T* operator->() { return get(); }
  T& operator*() { return *get(); }
  T* get() {
    if (!thing_) thing_ = New<T>(), forget_ = &Forget;
    return static_cast<T*>(thing_.Base());
  }

 private:
  static void Forget(Counted& thing) {
    T& t = static_cast<T&>(thing);
    if constexpr (requires { t.ForgetPlayer(); }) t.ForgetPlayer();
    else t = T();  // what cannot be assigned needs a ForgetPlayer()
  }
};
