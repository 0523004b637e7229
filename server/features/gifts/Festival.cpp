/*
 * Keeps the first day of the festival and the list of taken days with the account, and works out
 * the state of each day's gift from these two whenever it is asked. The start of the festival sets
 * both anew. A query returns the packs as they stand; a claim builds them again, checks the wanted
 * day against them and then adds it to the list.
 */
#include "requests/ReqActivity.h"
#include "server/features/activities/Centre.h"

// A festival with a gift for each of its days, and the pictures that announce what goes on. {here} is where this server
// keeps its pictures.
namespace server {
namespace {
using A = ActivityControl;
constexpr const char *kBegan = "festival.began", *kTakenDays = "festival.taken";

const Activity festival({.id = A::TYPE_节日福利,
                         .name = "糖果节签到",
                         .lasts = 7 * Days::kDay,
                         .description = "{here}pictures/festival1.png,{here}bundle/Icos/Module/candyfestival.png"},
                        [](Account& me) {
                          // Both are set together: a list left from an earlier festival would show
                          // days of the new one as taken.
                          me.kept.Get<int64_t>(kBegan) = Days::Today();
                          me.kept.Drop(kTakenDays);
                        });
const Activity announcements({.id = A::TYPE_宣传公告,
                              .name = "宣传公告",
                              .lasts = 14 * Days::kDay,
                              .description = "{here}pictures/promotion1.png#ACTIVITYCENTER,"
                                             "{here}pictures/promotion2.png#MAGICSHOP"});

// One more can be taken with each day.
List<AwardPack> Packs(Account& me) {
  // The first day counts as 1. If it began on day 100 and today is 102, days is 3, so gifts 1 to 3
  // are open.
  const int64_t days = Days::Today() - me.kept.Get<int64_t>(kBegan) + 1;
  const List<int>& taken = me.kept.Get<List<int>>(kTakenDays);
  return MakePacks(AwardConfig::TYPE_节日活动, [&](int day) { return StatusOf(day <= days, taken.Contains(day)); });
}

const Feature days(
    [](Functions& f) {
      f.On(&ReqActivity::QueryFestivalAward, &Packs);
      f.On(&ReqActivity::GetAward, [](Account& me, int day) {
        // Packs doesn't look at whether the festival still runs, so the claim has to.
        if (!Activity::Runs(me, A::TYPE_节日福利)) throw Refused{Centre::kNothingToTake, ""};
        const List<Award> awards = ToTake(Packs(me), day, Centre::kNotThatLevel, Centre::kTaken);
        me.kept.Get<List<int>>(kTakenDays).push_back(day);
        return me.Give(awards);
      });
    },
    [](Account& me, Prepared as) {
      if (as == Prepared::New) return;
      // Today is the third day with the first gift taken, so 2 and 3 are open.
      me.kept.Get<int64_t>(kBegan) = Days::Today() - 2;
      me.kept.Get<List<int>>(kTakenDays) = {1};
    });
}  // namespace
}  // namespace server
