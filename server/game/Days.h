#pragma once
#include "server/game/World.h"

// The server's day begins at midnight on the UTC+8 clock, its week on Monday. What ends with a day hangs in here:
//   static const NewDay quests([](Account& me, int days) { me.kept.Drop("quests.today"); });
// It runs when the day begins, or when the player is next there; `days` is how many have begun since he was. The counts of
// dailyInfo have begun anew by then, and are pushed. A test lets days pass by Clock::SetDevice.
namespace server {
namespace Days {
constexpr int64_t kMinute = 60'000, kHour = 60 * kMinute, kDay = 24 * kHour;
constexpr int kMostPaid = 15;  // days of absence for which ranks pay their daily awards

int64_t Today();                                        // the running day, counted from 1970
int64_t At(int64_t day, int hour = 0, int minute = 0);  // that moment of the day, in milliseconds
int64_t Next(int hour, int minute = 0);                 // when it is next that time of day
int WeekDay(int64_t day = Today());                     // 1 Monday to 7 Sunday
int64_t Week(int64_t day = Today());                    // counted from 1970

// For the game server: begins whatever days have begun since it looked last.
void Begin(World& world);
void Begin(Account& me);
}  // namespace Days

class NewDay {
 public:
  using Player = void (*)(Account& me, int days);
  using Shared = void (*)(World& world, int days);  // what players share: rankings, leagues
  explicit NewDay(Player begins);
  explicit NewDay(Shared begins);
};
}  // namespace server
