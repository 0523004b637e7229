/*
 * Offers packs of awards for levels, for the first seven days and for festivals, and shows what
 * the boards pay. Each list is built afresh on request from the award tables and a small record of
 * what was taken. To claim, ToTake picks the pack from the same list, then the record is marked
 * and the awards are given. The red points read these lists too, so they agree with what the
 * player sees.
 */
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

// --- Levels

List<int>& LevelsTaken(Account& me) { return me.kept.Get<List<int>>("levelAwards.taken"); }
// The number that names a pack is also the level it asks for, and the one that is remembered once
// it is taken.
List<AwardPack> LevelPacks(Account& me) {
  return MakePacks(AwardConfig::TYPE_LEVEL_AWARDS,
                   [&](int level) { return StatusOf(me.player->level >= level, LevelsTaken(me).Contains(level)); });
}

// --- The first seven days

List<AwardPack> DayPacks(Account& me) {
  const SevenDays& days = *me.extra->sevenDays;
  // status holds one bit for each day, day 1 in the lowest: a status of 5, binary 101, means that
  // days 1 and 3 are taken.
  return MakePacks(AwardConfig::TYPE_SEVEN_DAYS,
                   [&](int day) { return StatusOf(day <= days.dayMax, days.status >> (day - 1) & 1); });
}
const Activity seven(
    {.id = ActivityControl::SEVEN_DAYS, .name = "七日奖励", .lasts = 30 * Days::kDay, .order = 3},
    [](Account& me) { *me.extra->sevenDays = SevenDays(); }, [](Account& me) { return AllToTake(DayPacks(me)); });
const Hears another([](Account& me, Deed deed, int64_t, int) {
  // Counts LoggedIn deeds, not calendar days, so a day without one costs no pack. The cap keeps
  // dayMax within the seven days.
  if (deed == Deed::LoggedIn) me.extra->sevenDays->dayMax = std::min(me.extra->sevenDays->dayMax + 1, 7);
});

// --- Festivals: a gift waits for a week

constexpr int kWaits = 7;

// An id has to stay below 100, or the keys of two years would meet: id 103 in 2030 would equal id
// 3 in 2031. With the year in the key, a festival opens again the next year.
List<int>& FestivalsTaken(Account& me) { return me.kept.Get<List<int>>("festivals.taken"); }  // year × 100 + festival
List<AwardPack> FestivalPacks(Account& me) {
  const int year = Calendar::Year(Calendar::Today());
  return MakePacks(AwardConfig::TYPE_FESTIVAL_GIFT, [&](int id) {
    const Rec<Festival> day = XmlSysConfig::GetFestivalById(id);
    // A festival that the configuration lacks is shown as not open, so the rest of the list still
    // gets built.
    if (!day) return StatusOf(false, false);
    // The festival's date may be kept in the lunar calendar, so it is first turned into a date of
    // this year by the matching function.
    const int since = Calendar::Since((day->isLunar ? Calendar::Lunar : Calendar::Solar)(year, day->month, day->date));
    // The festival itself is day 0, so a gift of the 10th can be taken through the 16th.
    return StatusOf(since >= 0 && since < kWaits, FestivalsTaken(me).Contains(year * 100 + id));
  });
}

// --- Boards: all pay the same. A pack's id is board × 10000 + first place × 100 + last place.

constexpr int kBoards = 8;
// Board 2 with a row for places 4 to 10 has subType 410 and so gets id 20410. The boards are
// numbered from 1, and their count must agree with the table in RankPrizes.cpp that pays them. The
// packs are marked CANNOT_GET because the prizes come by mail.
List<AwardPack> BoardPacks(Account&) {
  List<AwardPack> packs;
  for (int board = 1; board <= kBoards; ++board)
    for (const Rec<AwardConfig>& row : AwardRows(AwardConfig::TYPE_HIGH_RANK_AWARDS))
      packs.push_back(MakePack(board * 10000 + row->subType, row->lootInfo, Award::CANNOT_GET));
  return packs;
}

const Feature welfare(
    [](Functions& f) {
      f.On(&ReqLevelAwards::Query, &LevelPacks);
      f.On(&ReqLevelAwards::ReceiveAward, [](Account& me, int level) {
        // ToTake gets both refusal codes, for a pack that is not open and for one that is gone.
        // The level is marked after it returns, so a refused claim leaves no mark.
        const List<Award> awards = ToTake(LevelPacks(me), level, kNotYet, kTaken);
        LevelsTaken(me).push_back(level);
        return me.Give(awards);
      });
      f.On(&ReqSevenDays::Query, [](Account& me) { return std::tuple(DayPacks(me), me.extra->sevenDays->dayMax); });
      f.On(&ReqSevenDays::ReceiveAward, [](Account& me, int day, int) {
        const List<Award> awards = ToTake(DayPacks(me), day, kNotYet, kTaken);
        // Day 3 sets the bit 1 << 2, which is 4. It is set before the reply is made, so the
        // returned record shows the day as taken.
        me.extra->sevenDays->status |= 1 << (day - 1);
        return std::tuple(me.Give(awards), me.extra->sevenDays);
      });
      f.On(&ReqFestivalGift::Query, &FestivalPacks);
      f.On(&ReqFestivalGift::ReceiveAward, [](Account& me, int festival) {
        const List<Award> awards = ToTake(FestivalPacks(me), festival, kNoGift, kTaken);
        // Uses the same key as FestivalPacks; if the two differed, the gift would stay open after
        // it was taken.
        FestivalsTaken(me).push_back(Calendar::Year(Calendar::Today()) * 100 + festival);
        return me.Give(awards);
      });
      f.On(&ReqHighRankAwards::Query, &BoardPacks);
    },
    [](Account& me, Prepared as) {
      // New accounts start with nothing taken. For others, level packs up to 45 count as taken,
      // and higher ones stay to be claimed.
      if (as == Prepared::New) return;
      for (const Rec<AwardPack>& pack : LevelPacks(me))
        if (pack->id <= 45) LevelsTaken(me).push_back(pack->id);
      // 127 has the seven lowest bits set, so all seven days are open and taken.
      me.extra->sevenDays->dayMax = 7, me.extra->sevenDays->status = 127;
    });

const RedPoints points([](Account& me, RedPointInfo& shows) {
  shows.hasLevelAward = AnyToTake(LevelPacks(me));
  shows.hasSevenDaysAward = AnyToTake(DayPacks(me));
  shows.hasFestivalAward = AnyToTake(FestivalPacks(me));
});
}  // namespace
}  // namespace server
