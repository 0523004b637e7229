#pragma once
#include "engine/Clock.h"

// Lets something happen once in so many seconds: against double taps and hasty repeats. It is a point in time, so a
// screen that is covered meanwhile loses nothing.
//   Guard refresh{10};
//   if (!refresh.Pass()) return Toast("请稍后再试");
class Guard {
 public:
  explicit Guard(double seconds) : seconds_(seconds) {}
  bool Pass() {  // true, and closed from now on; false while it is closed
    if (Closed()) return false;
    until_ = Clock::Real() + seconds_;
    return true;
  }
  bool Closed() const { return Clock::Real() < until_; }
  double Left() const { return Closed() ? until_ - Clock::Real() : 0; }
  void Open() { until_ = 0; }

 private:
  double seconds_, until_ = 0;
};
