#pragma once
#include <utility>

#include "state/TimeConfig.h"

// Tells once that a day has begun on the server, for who plays past its midnight. It is asked again and again:
//   if (today.HasBegun()) Load();
class DayWatch {
 public:
  bool HasBegun() {
    constexpr TimeSpan kLate = TimeSpan::OfSeconds(2);  // by then the server has surely begun it
    const DateTime before = std::exchange(day_, (TimeConfig::GetServerTime() - kLate).Date());
    return before.ms && before != day_;
  }

 private:
  DateTime day_;  // 1970: not asked yet
};
