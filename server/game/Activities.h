#pragma once
#include "entities/ActivityControl.h"
#include "server/game/Days.h"

namespace server {
// The activities that run for a player. Each feature brings its own:
//   static const Activity seven({.id = ActivityControl::SEVEN_DAYS, .name = "七日奖励", .lasts = 30 * Days::kDay},
//                               [](Account& me) { me.kept.Drop("sevenDays"); },    // a new round begins
//                               [](Account& me) { return AllToTake(Packs(me)); }); // what the old one still owes him
// It ends with a day, and begins anew with the next one. What he had reached by then and not taken comes by mail.
class Activity {
 public:
  struct Row {
    int id;
    const char* name;
    int64_t lasts = 3650 * Days::kDay;  // whole days, with the one on which it begins
    int type = 0;                       // where it shows: 2 in the activity centre
    int order = 0;                      // there
    std::string description = {};       // {here} is where this server keeps its files
  };
  using Begins = void (*)(Account& me);
  using Owes = List<Award> (*)(Account& me);  // its row is still in his activityList
  explicit Activity(Row row, Begins begins = nullptr, Owes owes = nullptr);

  static bool Runs(const Account& me, int id);
  static void BeginAll(Account& me);  // those that do not run; and tells the others anew
};
}  // namespace server
