/*
 * Converts between calendar fields, text and the millisecond count of a wall clock. The chrono
 * system clock types serve only as a calendar here: the count is taken as it stands, without a
 * time zone. Parse builds its date through Of, and Format reads the fields back through the
 * getters.
 */
#include "state/DateTime.h"

#include <fmt/format.h>

#include <chrono>

#include "engine/Clock.h"
#include "engine/Texts.h"

namespace {
std::chrono::sys_days DayOf(DateTime t) {
  // Rounds down and not toward zero, so -1 ms belongs to 1969-12-31 and not to the first day of
  // 1970.
  return std::chrono::floor<std::chrono::days>(std::chrono::sys_time(std::chrono::milliseconds(t.ms)));
}
std::chrono::year_month_day Calendar(DateTime t) { return DayOf(t); }
}  // namespace

DateTime DateTime::Of(int year, int month, int day, int hour, int minute, int second) {
  std::chrono::sys_days date = std::chrono::year(year) / month / day;
  return DateTime{std::chrono::milliseconds(date.time_since_epoch()).count()} +
         TimeSpan::OfSeconds(hour * 3600 + minute * 60 + second);
}

DateTime DateTime::Device() { return {Clock::DeviceMs() + Clock::DeviceZone() * int64_t{1000}}; }

DateTime DateTime::Parse(std::string_view text, DateTime today) {
  // These defaults fill in what the text leaves out: today's date for a mere time, midnight for a
  // mere date.
  DateTime date = today.Date();
  TimeSpan time;
  auto parts = Texts::Words(text, " T");
  if (parts.empty() || parts.size() > 2) return {};
  // A colon tells a time from a date, not its position.
  for (const std::string& part : parts) {
    bool isTime = part.find(':') != std::string::npos;
    int n[3] = {};
    auto numbers = Texts::Split(part, isTime ? ":" : "-/");
    if (numbers.size() > 3 || numbers.size() < (isTime ? 2 : 3)) return {};
    for (size_t i = 0; i < numbers.size(); ++i) {
      auto number = Texts::Parse<double>(numbers[i]);  // seconds may have a fraction
      // The bounds also keep the cast to int below within range.
      if (!number || *number < 0 || *number > 9999) return {};
      n[i] = static_cast<int>(*number);
    }
    if (isTime) {
      // Hour 24 is accepted and carries over: "24:00" becomes midnight of the following day.
      if (n[0] > 24 || n[1] > 59 || n[2] > 59) return {};
      time = TimeSpan::OfSeconds(n[0] * 3600 + n[1] * 60 + n[2]);
    } else {
      if (!(std::chrono::year(n[0]) / n[1] / n[2]).ok()) return {};
      date = Of(n[0], n[1], n[2]);
    }
  }
  return date + time;
}

int DateTime::Year() const { return static_cast<int>(Calendar(*this).year()); }
int DateTime::Month() const { return static_cast<int>(static_cast<unsigned>(Calendar(*this).month())); }
int DateTime::Day() const { return static_cast<int>(static_cast<unsigned>(Calendar(*this).day())); }
int DateTime::DayOfWeek() const { return static_cast<int>(std::chrono::weekday(DayOf(*this)).c_encoding()); }

std::string DateTime::Format(std::string_view pattern) const {
  // The twelve-hour formula maps 0 to 12 and 13 to 1.
  const std::pair<std::string_view, int> parts[] = {
      {"yyyy", Year()}, {"MM", Month()},  {"dd", Day()}, {"HH", Hour()}, {"hh", (Hour() + 11) % 12 + 1},
      {"mm", Minute()}, {"ss", Second()},
  };
  std::string text;
  while (!pattern.empty()) {
    size_t taken = 1;
    for (const auto& [name, value] : parts)
      if (pattern.starts_with(name)) {
        text += fmt::format("{:0{}}", value, name.size());
        taken = name.size();
        break;
      }
    // Every name has at least two letters, so 1 still means that none matched and the character is
    // copied.
    if (taken == 1) text += pattern[0];
    pattern.remove_prefix(taken);
  }
  return text;
}
