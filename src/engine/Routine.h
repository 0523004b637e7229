#pragma once
#include <coroutine>
#include <exception>
#include <functional>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/Rec.h"

class Component;
class Routine;
class RoutineRun;

// Long work is written as routines: functions that return `Routine` and wait with co_await.
//   co_await NextFrame();      the next frame, after the components' Update
//   co_await EndOfFrame();     the end of the running frame, after drawing
//   co_await FixedStep();      the next fixed step
//   co_await Seconds(s);       so much game time; RealSeconds(s) real time
//   co_await Until(test);      the first frame in which the test is true
//   co_await signal;           until signal.Fire()
//   co_await OtherRoutine();   until that one has ended
// StartRoutine runs one at once up to its first wait (see Component). A routine keeps the object whose member function
// it is; reference parameters and capturing lambdas are refused, as they would dangle.

namespace detail {
template <class A>
constexpr bool kKeeps = std::is_base_of_v<Counted, std::remove_cvref_t<A>>;

template <class... A>
struct RoutineArguments : std::true_type {};
template <class First, class... A>
struct RoutineArguments<First, A...> {
  // The first may be the implicit object: one that we can keep, or a lambda that captures nothing.
  static constexpr bool value =
      (!std::is_reference_v<First> || kKeeps<First> || std::is_empty_v<std::remove_cvref_t<First>>) &&
      (!std::is_reference_v<A> && ...);
};

struct RoutinePromise {
  template <class... A>
  explicit RoutinePromise(A&... a) {
    KeepFirst(a...);
  }
  Routine get_return_object();
  std::suspend_always initial_suspend() noexcept { return {}; }
  struct Final {
    bool await_ready() noexcept { return false; }
    std::coroutine_handle<> await_suspend(std::coroutine_handle<RoutinePromise> h) noexcept;
    void await_resume() noexcept {}
  };
  Final final_suspend() noexcept { return {}; }
  void return_void() {}
  void unhandled_exception() { error = std::current_exception(); }

  RoutineRun* run = nullptr;
  std::coroutine_handle<> awaitedBy;
  std::exception_ptr error;

 private:
  void KeepFirst() {}
  template <class First, class... A>
  void KeepFirst(First& first, A&...) {
    if constexpr (kKeeps<First>) self = RecBase(&first);
  }
  RecBase self;
};
using RoutineHandle = std::coroutine_handle<RoutinePromise>;
}  // namespace detail

template <class... A>
struct std::coroutine_traits<Routine, A...> {
  static_assert(detail::RoutineArguments<A...>::value,
                "a routine takes its arguments by value and must not be a lambda that captures");
  using promise_type = detail::RoutinePromise;
};

class [[nodiscard]] Routine {
 public:
  Routine() = default;
  explicit Routine(detail::RoutineHandle h) : handle_(h) {}
  Routine(Routine&& o) noexcept : handle_(std::exchange(o.handle_, {})) {}
  Routine& operator=(Routine&& o) noexcept {
    std::swap(handle_, o.handle_);
    return *this;
  }
  ~Routine() {
    if (handle_) handle_.destroy();
  }

  // Awaited by another routine: it runs as part of that one.
  bool await_ready() const { return !handle_; }
  std::coroutine_handle<> await_suspend(detail::RoutineHandle by) {
    handle_.promise().run = by.promise().run;
    handle_.promise().awaitedBy = by;
    return handle_;
  }
  void await_resume() {
    if (handle_ && handle_.promise().error) std::rethrow_exception(handle_.promise().error);
  }

 private:
  friend class RoutineRun;
  detail::RoutineHandle handle_;
};

// One started routine. It can be asked and stopped from outside; stopping it from inside ends it after the running step.
class RoutineRun : public Counted {
 public:
  ~RoutineRun() override;
  bool Running() const { return !ended_; }
  void Stop();

 private:
  friend class Component;
  friend class Loop;
  friend class Signal;
  friend struct detail::RoutinePromise;
  friend struct RoutineWait;
  static Rec<RoutineRun> Start(Component* host, Routine routine);
  void Resume();
  void Unlink();

  Routine root_;
  std::coroutine_handle<> next_;  // where to go on
  Component* host_ = nullptr;
  RoutineRun *before_ = nullptr, *after_ = nullptr;  // the host's other routines
  bool stepping_ = false, ended_ = false;
};

struct RoutineWait {
  enum Kind { Frame, End, Fixed, Game, Real, Test } kind;
  double seconds = 0;
  std::function<bool()> test = nullptr;

  bool await_ready() const { return false; }
  void await_suspend(detail::RoutineHandle h);
  void await_resume() const {}
};
inline RoutineWait NextFrame() { return {RoutineWait::Frame}; }
inline RoutineWait EndOfFrame() { return {RoutineWait::End}; }
inline RoutineWait FixedStep() { return {RoutineWait::Fixed}; }
inline RoutineWait Seconds(double s) { return {RoutineWait::Game, s}; }
inline RoutineWait RealSeconds(double s) { return {RoutineWait::Real, s}; }
inline RoutineWait Until(std::function<bool()> test) { return {RoutineWait::Test, 0, std::move(test)}; }

// Something that will have happened: a load, a reply. Routines that wait for it go on where finished loads are
// reported, at the beginning of a frame; once it has fired, waiting for it is no wait.
class Signal {
 public:
  Signal() = default;
  Signal(const Signal&) = delete;
  Signal& operator=(const Signal&) = delete;
  void Fire();
  bool Fired() const { return fired_; }
  auto operator co_await() {
    struct Wait {
      Signal& s;
      bool await_ready() const { return s.fired_; }
      void await_suspend(detail::RoutineHandle h) { s.Add(h); }
      void await_resume() const {}
    };
    return Wait{*this};
  }

 private:
  void Add(detail::RoutineHandle h);
  std::vector<Rec<RoutineRun>> waiting_;
  bool fired_ = false;
};

// Puts something back when a routine is cut short: a mask closed, a button switched on again.
class Finally {
 public:
  explicit Finally(std::function<void()> f) : f_(std::move(f)) {}
  Finally(const Finally&) = delete;
  ~Finally() {
    if (f_) f_();
  }

 private:
  std::function<void()> f_;
};
