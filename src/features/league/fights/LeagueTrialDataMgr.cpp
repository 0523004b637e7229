/*
 * Works out when the trial closes and words the attempts left, judged by level, server time and
 * the count told last.
 */
#include "features/league/fights/LeagueTrialDataMgr.h"

#include <fmt/format.h>

#include "entities/DailyInfo.h"
#include "state/UserInstance.h"

PerLogin<LeagueTrialDataMgr> LeagueTrialDataMgr::Ins;

DateTime LeagueTrialDataMgr::GetEndTime(DateTime server) {
  return DateTime::Of(server.Year(), server.Month(), server.Day(), 20, 10);
}

// Day 0 is Sunday, so from midnight on Monday this is false again.
bool LeagueTrialDataMgr::IsOver(DateTime server) { return server.DayOfWeek() == 0 && server >= GetEndTime(server); }

std::string LeagueTrialDataMgr::GetTrialTimesShow() const {
  if (UserInstance::UserData()->level < kFromLevel) return fmt::format("{}级可挑战", kFromLevel);
  if (IsOver(UserInstance::GetServerDateTime())) return "本周已结束";
  // With nothing told yet, the count is taken as 0.
  const int most = UserInstance::DailyInfo()->dailyLeagueTrialInfo->countMax;
  return fmt::format("可挑战 {}/{}", most - (dailyLeagueTrialInfo ? dailyLeagueTrialInfo->count : 0), most);
}
