/*
 * Supplies the server's time and the league windows, and builds the countdowns on them. Texts
 * become moments through convertToDateTime, which takes the server's current time as its base;
 * differences are then measured against that same clock. The rest of the day in getRestTime is the
 * exception and follows the device.
 */
#include "state/TimeHelper.h"

#include "entities/PlayerExtra.h"
#include "state/GameTool.h"
#include "state/TimeConfig.h"
#include "state/UserInstance.h"

namespace {
// The member pointer chooses which text to read. Until the extra data is there, the answer is an
// empty DateTime.
DateTime OfPlayerExtra(std::string PlayerExtra::* text) {
  const Rec<PlayerExtra>& extra = UserInstance::instance->playerExtra;
  return extra ? TimeHelper::convertToDateTime((*extra).*text) : DateTime();
}
}  // namespace

namespace TimeConfig {
DateTime GetServerTime() { return UserInstance::GetServerDateTime(); }
DateTime StartJoinDateTime() { return OfPlayerExtra(&PlayerExtra::pvpMatchApplyStart); }
DateTime EndJoinDateTime() { return OfPlayerExtra(&PlayerExtra::pvpMatchApplyEnd); }
DateTime StartMatchingDateTime() { return OfPlayerExtra(&PlayerExtra::pvpMatchStartTime); }
DateTime EndMatchingDateTime() { return OfPlayerExtra(&PlayerExtra::pvpMatchEndTime); }

bool IsInTime(TimeSpan start, TimeSpan end) {
  TimeSpan now = GetServerTime().TimeOfDay();
  // From 20:00 to 02:00, 23:00 passes by the first test and 01:00 by the second. Equal bounds also
  // go this way and exclude just that one moment.
  return start < end ? start < now && now < end : now > start || now < end;
}
}  // namespace TimeConfig

namespace TimeHelper {
std::string getRestTime() {
  DateTime now = DateTime::Device();
  return GameTool::DisplayTimeCountdown(now.Date() + TimeSpan::OfDays(1) - now);
}
DateTime convertToDateTime(std::string_view text) { return DateTime::Parse(text, TimeConfig::GetServerTime()); }
int getTimeDiferentForServer(DateTime end) { return (end - TimeConfig::GetServerTime()).TotalSeconds(); }
int getTotalSeconds(int64_t serverMs) { return getTimeDiferentForServer(GameTool::GetNowTime(serverMs)); }

int getTimeSecondByEndTime(std::string_view timeOfDay) {
  DateTime end = convertToDateTime(timeOfDay);
  if (end == DateTime()) return 0;
  if (const int today = getTimeDiferentForServer(end); today > 0) return today;
  return end.TimeOfDay().TotalSeconds() + getTimeDiferentForServer(convertToDateTime("23:59"));
}

int getMineTimeByEndTime(std::string_view timeOfDay) {
  DateTime end = convertToDateTime(timeOfDay);
  if (end == DateTime()) return 0;
  // On a Wednesday (3) this gives 4, on a Sunday 0. A time already past on Sunday therefore comes
  // out negative.
  int daysToSunday = (7 - TimeConfig::GetServerTime().DayOfWeek()) % 7;
  return getTimeDiferentForServer(end + TimeSpan::OfDays(daysToSunday));
}
}  // namespace TimeHelper
