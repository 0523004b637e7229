#pragma once
#include <chrono>

#include "server/game/Days.h"

// The server's days as dates.
namespace server::Calendar {
using Date = std::chrono::year_month_day;
inline Date Today() { return std::chrono::sys_days(std::chrono::days(Days::Today())); }
inline int Year(Date date) { return static_cast<int>(date.year()); }
inline int Month(Date date) { return static_cast<int>(static_cast<unsigned>(date.month())); }
inline int Day(Date date) { return static_cast<int>(static_cast<unsigned>(date.day())); }
inline int DaysOfMonth(Date date) {
  return Day(Date(std::chrono::year_month_day_last(date.year(), std::chrono::month_day_last(date.month()))));
}
inline Date Solar(int year, int month, int day) {
  return {std::chrono::year(year), std::chrono::month(month), std::chrono::day(day)};
}
// A day of the lunar year that begins in this one. Its moons are known from 2026 to 2040; else it lies a month later than
// the same day of the sun, which is roughly right.
Date Lunar(int year, int month, int day);
// How many days ago that was; below 0 when it is to come.
inline int Since(Date date) {
  return static_cast<int>(Days::Today() - std::chrono::sys_days(date).time_since_epoch().count());
}
}  // namespace server::Calendar
