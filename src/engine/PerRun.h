#pragma once
#include <memory>

// State that outlives a screen. It is declared as one of these and never as a plain mutable static, so that a logout
// and a test's set-up can empty it:
//   PerRun<T>    lives as long as the program; emptied in a test's set-up
//   PerLogin<T>  is emptied at logout as well
class Resettable {
 public:
  static void ResetRun();    // empties everything
  static void ResetLogin();  // empties what belongs to a login

 protected:
  Resettable();
  ~Resettable();
  Resettable(const Resettable&) = delete;
  virtual void EndRun() = 0;
  virtual void EndLogin() = 0;

 private:
  Resettable* next_;
};

template <class T, bool kPerLogin>
class Kept : Resettable {
 public:
  T& operator*() {
    if (!value_) value_ = std::make_unique<T>();
    return *value_;
  }
  T* operator->() { return &**this; }

 private:
  void EndRun() override {
    auto old = std::move(value_);  // its destructor may look at the new, empty state
    value_.reset();
  }
  void EndLogin() override {
    if (kPerLogin) EndRun();
  }
  std::unique_ptr<T> value_;
};
template <class T>
using PerRun = Kept<T, false>;
template <class T>
using PerLogin = Kept<T, true>;
