#pragma once
#include "engine/PerRun.h"
#include "entities/DailyLeagueTrialInfo.h"
#include "state/DateTime.h"

// What the trial's screen and the list of dungeons both know of the player's trial.
struct LeagueTrialDataMgr {
  static PerLogin<LeagueTrialDataMgr> Ins;
  static constexpr int kFromLevel = 50;  // the player's own

  Rec<DailyLeagueTrialInfo> dailyLeagueTrialInfo;  // as it was told last
  DateTime reqDate;  // when the list of dungeons has asked for it, on the device's calendar

  static DateTime GetEndTime(DateTime server);  // that day at the hour at which the trial ends on Sundays
  static bool IsOver(DateTime server);          // for this week
  std::string GetTrialTimesShow() const;        // "可挑战 2/3", or from which level on
};
