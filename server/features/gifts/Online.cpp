/*
 * Counts seconds for each account and compares them with the minutes of the reward rows. A reward
 * goes from Locked to Ready by time, to Watched by an advertisement and to Taken by the claim;
 * these states are worked out from the kept seconds and two lists, not stored. A new day empties
 * all three.
 */
#include "requests/ReqThirtyMinutes.h"
#include "server/features/activities/Ads.h"
#include "server/features/activities/Packs.h"
#include "server/game/Days.h"
#include "server/game/EverySecond.h"
#include "server/game/RedPoints.h"

// Rewards for the minutes that somebody is here on one day. Each waits for an advertisement.
namespace server {
namespace {
enum Status { Locked, Ready, Taken, Watched };
constexpr int kNotYet = 10011;

// Holds references into what the account keeps, so changes made through a short-lived Today last.
struct Today {
  int32_t& seconds;
  List<int>&watched, &taken;  // by their minutes
  explicit Today(Account& me)
      : seconds(me.kept.Get<int32_t>("online.seconds")),
        watched(me.kept.Get<List<int>>("online.watched")),
        taken(me.kept.Get<List<int>>("online.taken")) {}
  // Only full minutes count: 299 seconds are 4, so a reward for 5 opens at 300.
  int Minutes() const { return seconds / 60; }
  int StatusOf(int minutes) const {
    // Taken is looked for first, because a claimed reward stays in the watched list as well.
    if (taken.Contains(minutes)) return Taken;
    return watched.Contains(minutes) ? Watched : Minutes() >= minutes ? Ready : Locked;
  }
};
List<AwardPack> Packs(const Today& today) {
  List<AwardPack> packs;
  for (const Rec<AwardConfig>& row : AwardRows(AwardConfig::TYPE_AD在线时长奖励)) {
    packs.push_back(MakePack(row->subType, row->lootInfo, today.StatusOf(row->subType)));
    packs.back()->name = row->name;
  }
  return packs;
}

const EverySecond counts([](Account& me) { ++Today(me).seconds; });
const NewDay begins([](Account& me, int) {
  Today today(me);
  today.seconds = 0, today.watched.clear(), today.taken.clear();
});

bool Watch(Account& me, int minutes, int recordId) {
  Today today(me);
  // The time alone is not enough: minutes without a row, such as 0, could be Ready too. Receive
  // relies on this check when it reads the row.
  if (today.StatusOf(minutes) != Ready || !AwardRow(AwardConfig::TYPE_AD在线时长奖励, minutes)) return false;
  // Comes before the mark, so if it throws the reward stays Ready.
  Ads::Use(me, recordId);
  today.watched.push_back(minutes);
  return true;
}
std::tuple<List<Award>, Rec<ThirtyMinutes>> Receive(Account& me, int minutes) {
  Today today(me);
  // A second claim fails here as well, since the status is then Taken.
  if (today.StatusOf(minutes) != Watched) throw Refused{kNotYet, ""};
  today.taken.push_back(minutes);
  auto state = New<ThirtyMinutes>();
  state->playerId = me.id, state->minuteMax = today.Minutes(), state->status = Taken, state->lastTime = World::Now();
  return {me.GiveText(AwardRow(AwardConfig::TYPE_AD在线时长奖励, minutes)->lootInfo), state};
}

const Feature online(
    [](Functions& f) {
      f.On(&ReqThirtyMinutes::Query, [](Account& me) {
        const Today today(me);
        return std::tuple(Packs(today), today.Minutes());
      });
      f.On(&ReqThirtyMinutes::RecordPlayerAdRecord, &Watch);
      f.On(&ReqThirtyMinutes::ReceiveAward, &Receive);
    },
    [](Account& me, Prepared as) {
      // Twenty minutes are over and the reward for 5 is taken; others up to 20 wait for their
      // advertisement.
      if (as != Prepared::New) Today(me).seconds = 20 * 60, Today(me).taken = {5};
    });

const RedPoints point([](Account& me, RedPointInfo& shows) {
  // Shows while something can be done: an advertisement watched or a reward claimed.
  shows.hasOnLine =
      !!Packs(Today(me)).Find([](auto& pack) { return pack->status == Ready || pack->status == Watched; });
});
}  // namespace
}  // namespace server
