#include "requests/ReqActivity.h"
#include "requests/ReqPlayerPermit.h"
#include "requests/ReqSevenDays.h"
#include "server/game/Feature.h"

// What the hub itself asks for: which activities run, and what their buttons show.
namespace server {
namespace {
constexpr int64_t kMinute = 60'000, kHour = 60 * kMinute, kDay = 24 * kHour;
constexpr int kAllTaken = 127;  // of the seven days' rewards, one bit for each

struct Running {
  int id;
  const char* name;
  int64_t rest;  // how long it goes on
};
constexpr Running kActivities[] = {{ActivityControl::SEVEN_DAYS, "七日奖励", 30 * kDay},
                                   {ActivityControl::TYPE_节日福利, "糖果节签到", 7 * kDay},
                                   {ActivityControl::TYPE_通行证活动, "花园通行证", 12 * kDay + 5 * kHour}};

constexpr const char* kSevenDays[] = {"2,0,100", "3,0,50000", "8,4,1", "0,110,5", "2,0,200", "3,0,200000", "8,12,1"};
constexpr const char* kFestival[] = {"3,0,10000", "4,0,20", "2,0,50", "3,0,30000", "4,0,40", "2,0,100", "2,0,200"};

template <class Texts>
List<AwardPack> Packs(const Texts& texts, const char* name, int first) {
  List<AwardPack> packs;
  for (const char* awards : texts) {
    auto pack = New<AwardPack>();
    pack->id = packs.size() + 1, pack->name = name + std::to_string(pack->id);
    pack->awards = ReadAwards(awards);
    pack->status = pack->id == first ? Award::CAN_GET : Award::CANNOT_GET;
    packs.push_back(pack);
  }
  return packs;
}

void Prepare(Account& me, Prepared as) {
  PlayerExtra& x = *me.extra;
  for (const Running& running : kActivities) {
    if (x.activityList.Find([&](auto& a) { return a->id == running.id; })) continue;
    auto activity = New<ActivityControl>();
    activity->id = running.id, activity->name = running.name, activity->isActive = true;
    activity->startTime = World::Now(), activity->endTime = World::Now() + running.rest;
    x.activityList.push_back(activity);
  }
  x.sevenDays->dayMax = 1;
  if (as == Prepared::New) return;
  x.sevenDays->dayMax = 7, x.sevenDays->status = kAllTaken;
  x.vip->firstCharge = 1;
  x.lastingInfo->limitTimes = World::Now() + 5 * kHour + 13 * kMinute;
}

const Feature hub(
    [](Functions& f) {
      f.On(&ReqSevenDays::Query,
           [](Account& me) { return std::tuple(Packs(kSevenDays, "第", 1), me.extra->sevenDays->dayMax); });
      f.On(&ReqActivity::QueryFestivalAward, [](Account&) { return Packs(kFestival, "糖果节", 1); });
      f.On(&ReqPlayerPermit::QueryPermitAward, [](Account& me) {
        auto permit = New<PlayerPermit>();
        permit->playerId = me.id, permit->level = 1;
        return std::tuple(permit, List<PermitAwardInfo>(), List<PermitAwardInfo>());
      });
    },
    Prepare, -50);
}  // namespace
}  // namespace server
