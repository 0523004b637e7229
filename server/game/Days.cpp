/*
 * Counts days on a clock eight hours ahead of UTC and runs the registered functions when the day
 * number has risen. Both forms of Begin keep the day they saw last in the kept data, so calling
 * them often is harmless: only the first call in a new day does the work. For a player the
 * challenges' later day is looked at first, then the ordinary one, which replaces his daily
 * record.
 */
#include "server/game/Days.h"

#include "server/game/Tables.h"

namespace server {
namespace {
constexpr int64_t kZone = 8 * Days::kHour;
constexpr int kChallengesBegin = 5;  // o'clock: the tries of some challenges outlast midnight, as their screens say
constexpr const char* kUntilFive[] = {"Gold", "Exp"};

// The list lives inside the function because NewDay objects in other files may register before the
// statics of this file are built.
std::vector<NewDay::Player>& Players() {
  static std::vector<NewDay::Player> all;
  return all;
}
std::vector<NewDay::Shared>& Worlds() {
  static std::vector<NewDay::Shared> all;
  return all;
}

bool OutlastsMidnight(int gateId) {
  return std::ranges::any_of(XmlSysConfig::ChallengeDefineList(), [&](auto& c) {
    return c->gateId == gateId && std::ranges::find(kUntilFive, c->module) != std::end(kUntilFive);
  });
}

// How many days have begun since this was asked last; 0 for the first time.
int Passed(int64_t& last, int64_t now) {
  // The new day is stored at once, so asking again on the same day gives 0. From day 100 to day
  // 103 it gives 3.
  const int64_t before = std::exchange(last, now);
  return before && now > before ? static_cast<int>(now - before) : 0;
}
}  // namespace

NewDay::NewDay(Player begins) { Players().push_back(begins); }
NewDay::NewDay(Shared begins) { Worlds().push_back(begins); }

int64_t Days::Today() { return (World::Now() + kZone) / kDay; }
int64_t Days::At(int64_t day, int hour, int minute) { return day * kDay - kZone + hour * kHour + minute * kMinute; }
int64_t Days::Next(int hour, int minute) {
  const int64_t today = At(Today(), hour, minute);
  // A time that is exactly now counts as over and gives tomorrow's.
  return today > World::Now() ? today : today + kDay;
}
// Day 0 gives 3 % 7 + 1 = 4, Thursday; day 4 gives 1, Monday, and is also where Week goes from 0
// to 1.
int Days::WeekDay(int64_t day) { return static_cast<int>((day + 3) % 7) + 1; }  // 1970 began on a Thursday
int64_t Days::Week(int64_t day) { return (day + 3) / 7; }

void Days::Begin(World& world) {
  if (const int days = Passed(world.kept.Get<int64_t>("day"), Today()))
    for (NewDay::Shared begins : Worlds()) begins(world, days);
}

void Days::Begin(Account& me) {
  DailyInfo& before = *me.extra->dailyInfo;
  // Taking five hours off makes this day begin at five o'clock: at 04:00 of day 100 it is still
  // 99, at 05:00 it becomes 100.
  if (Passed(me.kept.Get<int64_t>("day.ofChallenges"), (World::Now() + kZone - kChallengesBegin * kHour) / kDay)) {
    before.careerTry.RemoveIf([](auto& tried) { return OutlastsMidnight(tried->gateId); });
    before.dreamPagodaResetCount = 0;
    me.DailyChanged();
  }
  const int days = Passed(me.kept.Get<int64_t>("day"), Today());
  if (!days) return;
  // What outlasts midnight has to be copied over before the old record is replaced, as "before"
  // refers to that one.
  Rec<DailyInfo> today = Filled<DailyInfo>();
  today->dreamPagodaResetCount = before.dreamPagodaResetCount;
  for (const Rec<GateTry>& tried : before.careerTry)
    if (OutlastsMidnight(tried->gateId)) today->careerTry.push_back(tried);
  me.extra->dailyInfo = today;
  me.DailyChanged();
  for (NewDay::Player begins : Players()) begins(me, days);
  // Told last, so that listeners count it after the functions above have begun the new day.
  me.Did(Deed::LoggedIn);
}
}  // namespace server
