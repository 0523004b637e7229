/*
 * Turns a lunar date into a solar one by adding the lengths of the moons before it to the day on
 * which that lunar year begins.
 */
#include "server/features/activities/Calendar.h"

namespace server::Calendar {
namespace {
constexpr int kFirst = 2026;
struct LunarYear {
  int month, day;      // when it begins
  int twice;           // the month that comes once more
  const char* months;  // 1: of 30 days, 0: of 29
};
constexpr LunarYear kYears[] = {
    {2, 17, 0, "101001001110"}, {2, 6, 0, "110100100110"},   {1, 26, 5, "1110100100110"}, {2, 13, 0, "110101010011"},
    {2, 3, 0, "010110101010"},  {1, 23, 3, "0110101101010"}, {2, 11, 0, "100101101101"},  {1, 31, 11, "0100101011101"},
    {2, 19, 0, "010010101101"}, {2, 8, 0, "101001001101"},   {1, 28, 6, "1101001001011"}, {2, 15, 0, "110100100101"},
    {2, 4, 0, "110101010010"},  {1, 24, 5, "1101101010100"}, {2, 12, 0, "101101011010"},
};
}  // namespace

Date Lunar(int year, int month, int day) {
  if (year < kFirst || year >= kFirst + static_cast<int>(std::size(kYears))) return Solar(year, month + 1, day);
  const LunarYear& moons = kYears[year - kFirst];
  int days = day - 1;
  // A month after the doubled one has one more moon before it. In 2028 month 5 comes twice: month
  // 6 adds six moons (178 days), but month 5 adds four and so means its first occurrence.
  for (int i = 0; i < month - 1 + (moons.twice && month > moons.twice); ++i) days += moons.months[i] == '1' ? 30 : 29;
  return std::chrono::sys_days(Solar(year, moons.month, moons.day)) + std::chrono::days(days);
}
}  // namespace server::Calendar
