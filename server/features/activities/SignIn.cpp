/*
 * Keeps a sign-in calendar for the current month and pays an award for each signed day. Two lists
 * in me.kept hold the signed days and those already paid double for the VIP level. Signed empties
 * both when the month changes, so it has to be called before Doubled is read. Sign pays at once,
 * while the listener for charges mails the second half of days that were signed at a lower VIP
 * level.
 */
#include "requests/ReqSignIn.h"
#include "server/features/activities/Ads.h"
#include "server/features/activities/Calendar.h"
#include "server/game/Activities.h"
#include "server/game/Deeds.h"
#include "server/game/Feature.h"
#include "server/game/Mails.h"
#include "server/game/RedPoints.h"

// The month's calendar. Missed days can be made up for nothing.
namespace server {
namespace {
constexpr int kSignedAlready = 131001, kNoSuchDay = 131002;

// Its time is the month.
void BeginMonth(Account& me) {
  // The activity list must already hold the sign-in entry, because row is used without a test.
  const Rec<ActivityControl> row =
      me.extra->activityList.Find([](auto& a) { return a->id == ActivityControl::DAILY_SIGN_IN; });
  // Steps back from today's day number to the first of the month: day number 20000 on the 17th
  // gives 20000 - 17 + 1 = 19984.
  const int64_t first = Days::Today() - Calendar::Day(Calendar::Today()) + 1;
  // The end lies one unit before the start of the next month, so two months do not overlap.
  row->startTime = Days::At(first), row->endTime = Days::At(first + Calendar::DaysOfMonth(Calendar::Today())) - 1;
}
const Activity signIn({.id = ActivityControl::DAILY_SIGN_IN, .name = "每月签到", .order = 1}, &BeginMonth);

// What a day gives, and from which VIP level on it gives twice.
struct Day {
  // Text for ReadAwards, of which the first award is used.
  const char* award;
  // 0 means that no VIP level doubles this day.
  int vip = 0;
};
// Entry i belongs to day i + 1. There are 31 entries, enough for the longest month; shorter months
// leave the last ones unused.
constexpr Day kDays[] = {
    {"3,0,10000"}, {"0,12,5"}, {"4,0,20"},    {"2,0,20", 1}, {"0,46,2"},    {"0,89,3"},    {"3,0,20000"}, {"0,17,1", 2},
    {"0,12,8"},    {"0,22,2"}, {"4,0,30"},    {"0,45,3"},    {"2,0,50", 3}, {"3,0,30000"}, {"0,20,1"},    {"0,17,2", 4},
    {"0,89,5"},    {"0,13,3"}, {"3,0,40000"}, {"0,46,3"},    {"2,0,50", 5}, {"4,0,40"},    {"0,22,3"},    {"0,32,1", 6},
    {"3,0,50000"}, {"0,47,5"}, {"0,13,5"},    {"2,0,80", 7}, {"0,96,200"},  {"0,17,3"},    {"0,33,1", 8}};

int Today() { return Calendar::Day(Calendar::Today()); }

// Those of them that his VIP level has doubled.
List<int>& Doubled(Account& me) { return me.kept.Get<List<int>>("signIn.doubled"); }

// The days of this month that he has signed.
List<int>& Signed(Account& me) {
  int& month = me.kept.Get<int>("signIn.month");
  List<int>& days = me.kept.Get<List<int>>("signIn.days");
  // The year is part of the key, so the same month a year later counts as a new one: March 2031 is
  // 203103, March 2032 is 203203.
  const int now = Calendar::Year(Calendar::Today()) * 100 + Calendar::Month(Calendar::Today());
  // Stores the current month and compares the one that was there before, so the lists are emptied
  // once, on the first call in a new month.
  if (std::exchange(month, now) != now) days.clear(), Doubled(me).clear();
  return days;
}
bool SignedToday(Account& me) { return Signed(me).Contains(Today()); }
// Today is not counted as missed, and on the first of the month the list is empty.
List<int> Missed(Account& me) {
  List<int> missed;
  for (int day = 1; day < Today(); ++day)
    if (!Signed(me).Contains(day)) missed.push_back(day);
  return missed;
}

Rec<SignInConfig> Month() {
  auto month = New<SignInConfig>();
  month->monthId = Calendar::Month(Calendar::Today()), month->name = std::to_string(month->monthId) + "月";
  for (int i = 0; i < Calendar::DaysOfMonth(Calendar::Today()); ++i) {
    auto award = New<SignInAward>();
    // Overwrites just the Award part of the new object; vipLevel is set separately below.
    static_cast<Award&>(*award) = *ReadAwards(kDays[i].award)[0];
    award->vipLevel = kDays[i].vip;
    month->award.push_back(award);
  }
  return month;
}

// The day indexes the table directly, so it must lie between 1 and 31.
bool IsDoubled(const Account& me, int day) {
  const int from = kDays[day - 1].vip;
  return from && me.player->vipLevel >= from;
}
// Whoever reaches the level later gets the second half then.
const Hears charges([](Account& me, Deed deed, int64_t, int) {
  if (deed != Deed::Charged) return;
  List<Award> late;
  for (int day : Signed(me)) {
    // Doubled is the record of what has been paid, so a day doubled on signing or by an earlier
    // mail is passed over.
    if (!IsDoubled(me, day) || Doubled(me).Contains(day)) continue;
    Doubled(me).push_back(day);
    // A single amount, since the first half was given when the day was signed.
    late.push_back(ReadAwards(kDays[day - 1].award)[0]);
  }
  if (!late.empty())
    Mails::Send(
        me,
        {.title = "双倍签到", .text = "你的VIP等级提升了，这是已签到日子的双倍奖励。", .awards = WriteAwards(late)});
});

Rec<Award> Sign(Account& me, int day, int times) {
  if (Signed(me).Contains(day)) throw Refused{kSignedAlready, ""};
  // Has to come before the table is indexed with day - 1. Earlier days of the month pass, which is
  // how missed ones are made up.
  if (day < 1 || day > Today()) throw Refused{kNoSuchDay, ""};
  Signed(me).push_back(day);
  const Rec<Award> award = ReadAwards(kDays[day - 1].award)[0];
  // The two doublings multiply: an award of 5 with times at 2 and a high enough VIP level gives 5
  // × 4 = 20.
  if (IsDoubled(me, day)) times *= 2, Doubled(me).push_back(day);
  return me.Give(award->type, award->itemId, int64_t{award->num} * times);
}

const Feature calendar(
    [](Functions& f) {
      f.On(&ReqSignIn::QuerySignIn, [](Account& me) {
        const bool today = SignedToday(me);
        // The third value is the last day that is already behind him: on the 10th it is 9 before
        // signing and 10 after.
        return std::tuple(Month(), today, Today() - !today, Missed(me));
      });
      f.On(&ReqSignIn::SignIn, [](Account& me, int day, int64_t record) {
        if (record) Ads::Use(me, record);
        return Sign(me, day, record ? 2 : 1);
      });
    },
    [](Account& me, Prepared as) {
      // Accounts that are not new start with the past days signed, except each sixth: on the 14th,
      // days 6 and 12 are left to make up.
      if (as != Prepared::New)
        for (int day = 1; day < Today(); ++day)
          if (day % 6) Signed(me).push_back(day);
    });

const RedPoints point([](Account& me, RedPointInfo& shows) {
  // The point stays lit while a missed day is left, even if today is signed.
  shows.hasSignIn = !SignedToday(me) || !Missed(me).empty();
});
}  // namespace
}  // namespace server
