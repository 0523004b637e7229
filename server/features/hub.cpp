/*
 * Answers the query for the festival's awards with a list of packs built anew from fixed texts,
 * and gives prepared accounts other than new ones a first charge mark and a time limit that is
 * still running.
 */
#include "requests/ReqActivity.h"
#include "server/game/Activities.h"
#include "server/game/Feature.h"

// What the hub itself asks for: which activities run, and what their buttons show.
namespace server {
namespace {
const Activity festival({.id = ActivityControl::TYPE_节日福利, .name = "糖果节签到", .lasts = 7 * Days::kDay});

constexpr const char* kFestival[] = {"3,0,10000", "4,0,20", "2,0,50", "3,0,30000", "4,0,40", "2,0,100", "2,0,200"};

template <class Texts>
List<AwardPack> Packs(const Texts& texts, const char* name, int first) {
  List<AwardPack> packs;
  for (const char* awards : texts) {
    auto pack = New<AwardPack>();
    // The id is read before the pack is appended, so seven texts give ids 1 to 7, and each name
    // ends in its id.
    pack->id = packs.size() + 1, pack->name = name + std::to_string(pack->id);
    pack->awards = ReadAwards(awards);
    pack->status = pack->id == first ? Award::CAN_GET : Award::CANNOT_GET;
    packs.push_back(pack);
  }
  return packs;
}

void Prepare(Account& me, Prepared as) {
  PlayerExtra& x = *me.extra;
  if (as == Prepared::New) return;
  x.vip->firstCharge = 1;
  x.lastingInfo->limitTimes = World::Now() + 5 * Days::kHour + 13 * Days::kMinute;
}

const Feature hub(
    [](Functions& f) {
      f.On(&ReqActivity::QueryFestivalAward, [](Account&) { return Packs(kFestival, "糖果节", 1); });
    },
    Prepare, -50);
}  // namespace
}  // namespace server
