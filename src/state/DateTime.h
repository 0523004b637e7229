#pragma once
#include <algorithm>
#include <cstdint>
#include <limits>
#include <string>
#include <string_view>

// A stretch of time, also a negative one. Its parts are cut toward zero: 90 minutes have Hours() 1 and Minutes() 30.
struct TimeSpan {
  int64_t ms = 0;

  static constexpr TimeSpan OfSeconds(int64_t s) { return {s * 1000}; }
  static constexpr TimeSpan OfMinutes(int64_t m) { return {m * 60'000}; }
  static constexpr TimeSpan OfHours(int64_t h) { return {h * 3'600'000}; }
  static constexpr TimeSpan OfDays(int64_t d) { return {d * 86'400'000}; }

  constexpr int Days() const { return static_cast<int>(ms / 86'400'000); }
  constexpr int Hours() const { return static_cast<int>(ms / 3'600'000 % 24); }
  constexpr int Minutes() const { return static_cast<int>(ms / 60'000 % 60); }
  constexpr int Seconds() const { return static_cast<int>(ms / 1000 % 60); }
  constexpr int TotalSeconds() const { return Whole(ms / 1000); }
  constexpr int TotalMinutes() const { return Whole(ms / 60'000); }
  constexpr int TotalHours() const { return Whole(ms / 3'600'000); }
  constexpr auto operator<=>(const TimeSpan&) const = default;

 private:
  static constexpr int Whole(int64_t value) {  // what ends in a hundred years goes on: it does not turn negative
    constexpr int64_t kMost = std::numeric_limits<int>::max();
    return static_cast<int>(std::clamp(value, -kMost, kMost));
  }
};

// What a calendar and a clock on the wall show, whatever wall that is. The game's own wall is the server's: UTC+8
// (GameTool::GetNowTime, TimeConfig::GetServerTime); the device has another (DateTime::Device).
struct DateTime {
  int64_t ms = 0;  // since 1970-01-01 00:00 on the same wall

  static DateTime Of(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);
  static DateTime Device();  // the device's local date and time now
  // "2024-05-01 20:00:00", "2024/5/1", or a time of day like "20:00", which is taken on the day of `today`.
  // 1970 when the text is none of these.
  static DateTime Parse(std::string_view text, DateTime today);

  int Year() const;
  int Month() const;
  int Day() const;
  int Hour() const { return TimeOfDay().Hours(); }
  int Minute() const { return TimeOfDay().Minutes(); }
  int Second() const { return TimeOfDay().Seconds(); }
  int DayOfWeek() const;  // 0 is Sunday
  DateTime Date() const { return {ms - TimeOfDay().ms}; }
  TimeSpan TimeOfDay() const { return {(ms % 86'400'000 + 86'400'000) % 86'400'000}; }

  // yyyy MM dd HH mm ss, and hh for the hour of a twelve-hour clock; all else stands as it is.
  std::string Format(std::string_view pattern) const;
  constexpr auto operator<=>(const DateTime&) const = default;
};
constexpr TimeSpan operator+(TimeSpan a, TimeSpan b) { return {a.ms + b.ms}; }
constexpr TimeSpan operator-(TimeSpan a, TimeSpan b) { return {a.ms - b.ms}; }
constexpr TimeSpan operator-(DateTime a, DateTime b) { return {a.ms - b.ms}; }
constexpr DateTime operator+(DateTime a, TimeSpan b) { return {a.ms + b.ms}; }
constexpr DateTime operator-(DateTime a, TimeSpan b) { return {a.ms - b.ms}; }
