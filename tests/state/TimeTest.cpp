/*
 * Checks the time functions against a server clock that the tests set and step by hand, apart from
 * the device's clock and time zone. SetServerClock moves the server to a time of day on a fixed
 * Wednesday or some days later, and the daily windows, countdowns and delayed actions are then
 * read off.
 */
#include "Playing.h"
#include "state/GameTool.h"
#include "state/PersistInstance.h"
#include "state/TimeConfig.h"
#include "state/TimeHelper.h"

// The server's clock shows this time of 2024-05-01, or of a day after it.
static void SetServerClock(const char* timeOfDay, int daysLater = 0) {
  DateTime now = DateTime::Parse(timeOfDay, DateTime::Of(2024, 5, 1)) + TimeSpan::OfDays(daysLater);
  UserInstance::SetServerTime((now - GameTool::GetUTCStart()).ms);
}

TEST_F(Playing, ServerClockFollowsTheServerWhereverTheDeviceIs) {
  EXPECT_EQ(UserInstance::GetServerTime(), kNoon);
  Loop::StepFor(2.5, 0.5);
  // Five steps of half a second move the server's clock by two whole seconds, not by 2.5.
  EXPECT_EQ(UserInstance::GetServerTime(), kNoon + 2000);
  Clock::SetDevice(kNoon, -11 * 3600);
  EXPECT_EQ(GameTool::GetLocalTodayString(), "20240430");
  EXPECT_EQ(TimeConfig::GetServerTime().Format("yyyy-MM-dd"), "2024-05-01");
}

TEST_F(Playing, DailyWindows) {
  // Both ends lie outside the window. A start later than the end runs over midnight, and equal
  // ends leave out just that one moment of the day.
  struct {
    int start, end;
    const char* now;
    bool inside;
  } cases[] = {{20, 2, "23:00", true},  {20, 2, "01:00", true},   {20, 2, "12:00", false},
               {20, 2, "20:00", false}, {9, 18, "09:00", false},  {9, 18, "18:00", false},
               {9, 18, "09:01", true},  {10, 10, "10:00", false}, {10, 10, "09:00", true}};
  for (auto& c : cases) {
    SetServerClock(c.now);
    EXPECT_EQ(TimeConfig::IsInTime(TimeSpan::OfHours(c.start), TimeSpan::OfHours(c.end)), c.inside) << c.now;
  }
  Extra().pvpMatchApplyStart = "2024-05-03 20:30:00";
  Extra().pvpMatchApplyEnd = "soon";
  EXPECT_EQ(TimeConfig::StartJoinDateTime(), DateTime::Of(2024, 5, 3, 20, 30));
  EXPECT_EQ(TimeConfig::EndJoinDateTime(), DateTime());
}

TEST_F(Playing, CountdownsTakeTheServersDay) {
  Clock::SetDevice(kNoon, -11 * 3600);  // it is still Tuesday there
  SetServerClock("14:00");
  // When the time has passed today, the count runs to 23:59 and adds the time of day, one minute
  // less than the true distance: 9:59 + 10:30 hours here.
  EXPECT_EQ(TimeHelper::getTimeSecondByEndTime("10:30"), 37800 + (9 * 60 + 59) * 60);
  SetServerClock("10:00");
  EXPECT_EQ(TimeHelper::getTimeSecondByEndTime("10:30"), 1800);
  EXPECT_EQ(TimeHelper::getTimeSecondByEndTime("half past"), 0);
  EXPECT_EQ(TimeHelper::getTimeSecondByEndTime("10:00"), (23 * 60 + 59) * 60) << "that moment has just passed";
  // The target is Sunday at the given time: four days and an hour from Wednesday 10:00, and six
  // days and an hour from Monday.
  EXPECT_EQ(TimeHelper::getMineTimeByEndTime("11:00"), 4 * 86400 + 3600);  // from Wednesday
  SetServerClock("10:00", 4);
  EXPECT_EQ(TimeHelper::getMineTimeByEndTime("11:00"), 3600);
  SetServerClock("10:00", 5);
  EXPECT_EQ(TimeHelper::getMineTimeByEndTime("11:00"), 6 * 86400 + 3600);
  EXPECT_LT(TimeHelper::getTotalSeconds(kNoon), 0);
  // These 90 years are 2,838,240,000 seconds, more than a 32-bit int holds, so a narrowed result
  // could turn negative and look expired.
  EXPECT_GT(TimeHelper::getTotalSeconds(kNoon + TimeSpan::OfDays(90 * 365).ms), 0);  // what never ends has not ended
}

TEST_F(Playing, ActionsRunLater) {
  static std::string done;
  done.clear();
  PersistInstance::DelayExecute(1, [] { done += "real "; });
  PersistInstance::DelayExecuteRelativeTime(1, [] { done += "game "; });
  PersistInstance::RunNextFrame([] { done += "frame "; });
  // With the game's time standing still, the real delay and the next frame must still run, while
  // the relative delay waits for the scale to return.
  Clock::SetScale(0);
  Loop::Step(0.1);
  EXPECT_EQ(done, "frame ");
  Loop::StepFor(2, 0.1);
  EXPECT_EQ(done, "frame real ");
  Clock::SetScale(1);
  Loop::StepFor(1.2, 0.1);
  EXPECT_EQ(done, "frame real game ");
  // The next use has to make a new instance after the old one is destroyed.
  PersistInstance::Instance().Object().DestroyNow();
  PersistInstance::RunNextFrame([] { done += "again"; });
  Loop::Step(0.1);
  EXPECT_EQ(done, "frame real game again");
}
