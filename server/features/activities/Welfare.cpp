#include "entities/AllRecords.h"
#include "requests/ReqFestivalGift.h"
#include "requests/ReqHighRankAwards.h"
#include "requests/ReqLevelAwards.h"
#include "requests/ReqSevenDays.h"
#include "server/features/activities/Calendar.h"
#include "server/features/activities/Packs.h"
#include "server/game/Activities.h"
#include "server/game/RedPoints.h"
#include "server/game/Tables.h"

// What everybody gets: for his level, for his first seven days, at festivals; and what the boards pay.
namespace server {
namespace {
constexpr int kTaken = 60002, kNotYet = 10011, kNoGift = 20021;

const Activity levelAwards(
    {.id = ActivityControl::LEVEL_AWARD, .name = "等级奖励", .lasts = 30 * Days::kDay, .order = 2});
const Activity rankAwards(
    {.id = ActivityControl::HIGH_RANK_AWARDS, .name = "排行奖励", .lasts = 30 * Days::kDay, .order = 4});
const Activity festivals(
    {.id = ActivityControl::FESTIVAL_GIFT, .name = "节日礼包", .lasts = 30 * Days::kDay, .order = 5});
const Activity seven({.id = ActivityControl::SEVEN_DAYS, .name = "七日奖励", .lasts = 30 * Days::kDay, .order = 3},
                     [](Account& me) { *me.extra->sevenDays = SevenDays(), me.extra->sevenDays->dayMax = 1; });

// --- Levels

constexpr AwardRow kLevels[] = {
    {5, "2,0,50;3,0,5000;0,12,5"},    {10, "2,0,100;0,17,1;0,12,10"},  {15, "2,0,100;3,0,20000;0,22,2"},
    {20, "8,3060,1;2,0,100;0,13,5"},  {25, "2,0,150;0,17,2;0,41,20"},  {30, "2,0,200;0,13,10;0,44,5"},
    {35, "2,0,200;3,0,80000;0,18,1"}, {40, "8,3110,1;2,0,200;0,14,5"}, {45, "2,0,250;0,17,3;0,45,10"},
    {50, "2,0,300;0,14,10;0,96,2"},   {60, "2,0,500;0,18,2;0,15,5"},   {70, "2,0,600;0,18,3;0,47,10"},
    {80, "2,0,800;0,18,5;0,96,10"}};

List<int>& LevelsTaken(Account& me) { return me.kept.Get<List<int>>("levelAwards.taken"); }
List<AwardPack> LevelPacks(Account& me) {
  List<AwardPack> packs;
  for (const AwardRow& row : kLevels)
    packs.push_back(
        MakePack(row.at, row.awards, StatusOf(me.player->level >= row.at, LevelsTaken(me).Contains(row.at))));
  return packs;
}

// --- The first seven days. A character among them is named by her card.

constexpr AwardRow kSevenDays[] = {{1, "2,0,100;3,0,20000;4,0,30"},  {2, "3,0,50000;0,12,5;0,89,2"},
                                   {3, "8,3040,1;2,0,50;4,0,50"},    {4, "0,17,2;2,0,100;0,12,5"},
                                   {5, "2,0,200;3,0,100000;0,89,5"}, {6, "3,0,200000;0,17,3;0,13,10"},
                                   {7, "8,3120,1;2,0,300;0,17,5"}};

List<AwardPack> DayPacks(Account& me) {
  const SevenDays& days = *me.extra->sevenDays;
  List<AwardPack> packs;
  for (const AwardRow& row : kSevenDays)
    packs.push_back(MakePack(row.at, row.awards, StatusOf(row.at <= days.dayMax, days.status >> (row.at - 1) & 1)));
  return packs;
}
const NewDay another([](Account& me, int) {
  me.extra->sevenDays->dayMax = std::min(me.extra->sevenDays->dayMax + 1, 7);
});

// --- Festivals: a gift waits for a week. Lunar ones simply come a month later.

constexpr const char* kFestivalGifts[] = {"2,0,100;0,17,1", "2,0,188;3,0,88888", "2,0,66;4,0,60", "0,18,1;4,0,52"};
constexpr int kWaits = 7;

List<int>& FestivalsTaken(Account& me) { return me.kept.Get<List<int>>("festivals.taken"); }  // year × 100 + festival
List<AwardPack> FestivalPacks(Account& me) {
  const int year = Calendar::Year(Calendar::Today());
  List<AwardPack> packs;
  for (const Rec<Festival>& festival : XmlSysConfig::FestivalList()) {
    const int since = Calendar::Since(year, festival->month + festival->isLunar, festival->date);
    const bool taken = FestivalsTaken(me).Contains(year * 100 + festival->id);
    packs.push_back(MakePack(festival->id, kFestivalGifts[festival->id % std::size(kFestivalGifts)],
                             StatusOf(since >= 0 && since < kWaits, taken)));
  }
  return packs;
}

// --- Boards: board × 10000 + first place × 100 + last place

constexpr const char* kPlaces[] = {"2,0,500;0,18,2;3,0,200000", "2,0,300;0,18,1;3,0,100000", "2,0,200;0,17,2;3,0,50000",
                                   "2,0,100;0,17,1;3,0,20000"};
constexpr int kBands[] = {101, 203, 410, 1150}, kBoards = 8;

const Feature welfare(
    [](Functions& f) {
      f.On(&ReqLevelAwards::Query, &LevelPacks);
      f.On(&ReqLevelAwards::ReceiveAward, [](Account& me, int level) {
        const List<Award> awards = ToTake(LevelPacks(me), level, kNotYet, kTaken);
        LevelsTaken(me).push_back(level);
        return me.Give(awards);
      });
      f.On(&ReqSevenDays::Query, [](Account& me) { return std::tuple(DayPacks(me), me.extra->sevenDays->dayMax); });
      f.On(&ReqSevenDays::ReceiveAward, [](Account& me, int day, int) {
        const List<Award> awards = ToTake(DayPacks(me), day, kNotYet, kTaken);
        me.extra->sevenDays->status |= 1 << (day - 1);
        return std::tuple(me.Give(awards), me.extra->sevenDays);
      });
      f.On(&ReqFestivalGift::Query, &FestivalPacks);
      f.On(&ReqFestivalGift::ReceiveAward, [](Account& me, int festival) {
        const List<Award> awards = ToTake(FestivalPacks(me), festival, kNoGift, kTaken);
        FestivalsTaken(me).push_back(Calendar::Year(Calendar::Today()) * 100 + festival);
        return me.Give(awards);
      });
      f.On(&ReqHighRankAwards::Query, [](Account&) {
        List<AwardPack> packs;
        for (int board = 1; board <= kBoards; ++board)
          for (size_t i = 0; i < std::size(kBands); ++i)
            packs.push_back(MakePack(board * 10000 + kBands[i], kPlaces[i], Award::CANNOT_GET));
        return packs;
      });
    },
    [](Account& me, Prepared as) {
      if (as == Prepared::New) return;
      for (const AwardRow& row : kLevels)
        if (row.at <= 45) LevelsTaken(me).push_back(row.at);
      me.extra->sevenDays->dayMax = 7, me.extra->sevenDays->status = 127;
    });

const RedPoints points([](Account& me, RedPointInfo& shows) {
  shows.hasLevelAward = AnyToTake(LevelPacks(me));
  shows.hasSevenDaysAward = AnyToTake(DayPacks(me));
  shows.hasFestivalAward = AnyToTake(FestivalPacks(me));
});
}  // namespace
}  // namespace server
