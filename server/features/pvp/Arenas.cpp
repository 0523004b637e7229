/*
 * Connects the requests of two arenas, one with single battles and one with three in a row, to the
 * same Arena class, which is given the ladder to work on. A fight goes from MayFight and a start,
 * which counts it, to the last Next, whose callback reports the result to Arena::Ended. What
 * changed on the ladder is kept with the account, so the final answer can be repeated. The guide's
 * first fight takes the single arena's path, but without MayFight.
 */
#include "requests/ReqAd.h"
#include "requests/ReqBattleArena.h"
#include "requests/ReqDailyInviteInfo.h"
#include "requests/ReqGuide.h"
#include "requests/ReqPvpRecord.h"
#include "requests/ReqRank.h"
#include "requests/ReqSuperBattle.h"
#include "requests/ReqSuperPvp.h"
#include "requests/ReqSuperPvpRecord.h"
#include "server/features/activities/Ads.h"
#include "server/features/guide/Guide.h"
#include "server/features/pvp/Ladder.h"
#include "server/game/Days.h"
#include "server/game/Feature.h"
#include "server/game/Mails.h"
#include "server/game/RedPoints.h"
#include "server/game/Replays.h"
#include "server/game/ThreeBattles.h"

// The functions of both arenas.
namespace server {
namespace {
constexpr int kPriceOfWait = 50, kNobody = 30015;
// Names the kind of a running battle; the start and the next step must use the same one to meet.
constexpr const char *kOne = "arena", *kThree = "super";

using Index = std::tuple<List<ArenaTopInfo>, Rec<ArenaTopInfo>, int32_t>;
// The ladder is a template argument, so that each arena gets a plain function that can be
// registered for its request.
template <const Ladder& ladder>
Index View(Account& me) {
  Arena arena(me, ladder);
  return {arena.Opponents(), arena.Own(), arena.Today().waitTime};
}
template <const Ladder& ladder>
List<ArenaTopInfo> Search(Account& me) {
  return Arena(me, ladder).Opponents();
}
template <const Ladder& ladder>
List<ArenaTopInfo> Top3(Account& me) {
  return Arena(me, ladder).Top3();
}
template <const Ladder& ladder>
bool PayForWait(Account& me) {
  Arena arena(me, ladder);
  // waitTime is in seconds and World::Now() in milliseconds. Once the wait is over nothing is
  // taken: at 5,000,400 with a waitTime of 5000 it returns false.
  if (World::Now() / 1000 >= arena.Today().waitTime) return false;
  me.Take(Award::TYPE_DIAMOND, 0, kPriceOfWait);
  return arena.ClearWait();
}
template <const Ladder& ladder>
auto BuyFights(Account& me, int count) {
  return Arena(me, ladder).BuyFights(count);
}
template <const Ladder& ladder>
List<PvpArenaRecord> Reports(Account& me) {
  List<PvpArenaRecord>& all = Arena(me, ladder).Reports();
  // Asking for the reports marks them as read, which puts out the red point below.
  for (auto& report : all) report->isDefenderRead = true;
  return all;
}

// --- One battle

Rec<BattlePosInfo> Start(Account& me, int64_t enemyId, const RunningBattle::Boost& enemyBoost = {}) {
  Account* enemy = me.world.Find(enemyId);
  // Refused before the fight is counted, so an unknown id, or his own, costs nothing.
  if (!enemy || !enemy->player || enemy == &me) throw Refused{kNobody, ""};
  Arena(me, Ladder::kArena).CountFight();
  // The enemy fights with the first pet of his list, or with 0 for none, and below with his
  // line-up for defence.
  const int pet = enemy->extra->petList.empty() ? 0 : enemy->extra->petList[0]->petId;
  return RunningBattle::Begin(me, {.kind = kOne,
                                   .what = {enemyId},
                                   .own = Battle::LineUp(me),
                                   .waves = {Battle::LineUp(*enemy, enemy->extra->playerDefendRole->rIds, false)},
                                   .enemy = enemy,
                                   .enemyPet = pet,
                                   .enemyBoost = enemyBoost});
}

std::tuple<Rec<BattleField>, Rec<ArenaTopChange>> Next(Account& me, int64_t progressId, int petId) {
  RunningBattle battle(me, kOne, progressId);
  auto& change = me.kept.Get<Rec<ArenaTopChange>>("arena.change");  // an answer that was lost comes again
  Rec<BattleField> field = battle.Next(1, petId, [&](BattleField& last) {
    // Stars are for a victory only, and are reckoned from the attacker's own side.
    last.result->star = last.record->leftWin ? Battle::Stars(battle.Own()) : 0;
    // The replay is stored first, because Ended needs its id.
    const int64_t replay = Replays::Keep(me, last);
    change = Arena(me, Ladder::kArena).Ended(battle.What(0), last.record->leftWin, *last.result, replay);
  });
  return {field, change};
}

// --- Three battles in a row

using Part = std::tuple<Rec<BattleField>, Rec<SuperPvpBattleInfo>>;
template <int part>
Rec<BattlePosInfo> StartPart(Account& me, int64_t enemyId) {
  // Only the first part is checked and counted, for the three are one match. Counting comes after
  // the start, so a start that throws uses up no fight.
  if (part == 0) Arena(me, Ladder::kSuper).MayFight();
  Rec<BattlePosInfo> lineUps = ThreeBattles(me, kThree).Start(part, enemyId);
  if (part == 0) Arena(me, Ladder::kSuper).CountFight();
  return lineUps;
}
template <int part>
Part NextPart(Account& me, int64_t progressId) {
  return ThreeBattles(me, kThree).Next(part, progressId);
}
// The last part alone moves the ladder, by who has won the match as a whole and not by who won
// this battle.
std::tuple<Rec<BattleField>, Rec<SuperPvpBattleInfo>, Rec<ArenaTopChange>> NextC(Account& me, int64_t progressId) {
  auto& change = me.kept.Get<Rec<ArenaTopChange>>("superArena.change");
  auto [field, match] = ThreeBattles(me, kThree).Next(2, progressId, [&](BattleField& last, SuperPvpBattleInfo& match) {
    change =
        Arena(me, Ladder::kSuper)
            .Ended(match.enemyPlayerId, ThreeBattles::HasWon(match), *last.result, match.progressIdA, match.extral);
  });
  return {field, match, change};
}

// --- What both have

// By a share and by an advertisement: kinds 0 and 1, 1 and 2.
bool ClearWait(Account& me, bool super) { return Arena(me, super ? Ladder::kSuper : Ladder::kArena).ClearWait(); }

Rec<BattleField> Playback(Account& me, int32_t id) {
  // Reports are sought in the single arena, then in the one of three battles, then among those in
  // the mails; the first with this id is played.
  for (const Ladder* ladder : {&Ladder::kArena, &Ladder::kSuper})
    if (auto report = Arena(me, *ladder).Reports().Find([id](auto& r) { return r->id == id; }))
      return Replays::Of(me, report->battleRecordId);
  const auto report = Mails::Reports(me).Find([id](auto& r) { return r->id == id; });
  // Without a report, 0 is asked for.
  return Replays::Of(me, report ? report->battleRecordId : 0);
}

const NewDay day([](Account& me, int days) {
  Arena(me, Ladder::kArena).BeginDay(days);
  Arena(me, Ladder::kSuper).BeginDay(days);
});

// Shows as long as either ladder has a report that was not yet opened through Reports.
const RedPoints defended([](Account& me, RedPointInfo& shows) {
  auto unread = [&](const Ladder& ladder) {
    return !!Arena(me, ladder).Reports().Find([](auto& r) { return !r->isDefenderRead; });
  };
  shows.hasNewArenaRecord = unread(Ladder::kArena) || unread(Ladder::kSuper);
});

void Prepare(Account& me, Prepared as) {
  constexpr int64_t kAttacker = 42;
  Arena one(me, Ladder::kArena), three(me, Ladder::kSuper);
  // Every account gets its first day in both arenas; the places and scores below are only for
  // those that don't start as New.
  one.BeginDay(1), three.BeginDay(1);
  if (as == Prepared::New) return;
  one.StandAt(61), three.StandAt(58);
  me.player->score = 2400, me.player->superScore = 1800;
  one.BeAttacked(kAttacker);
}

const Feature arenas(
    [](Functions& f) {
      f.On(&ReqBattleArena::IndexView, &View<Ladder::kArena>);
      f.On(&ReqBattleArena::Search, &Search<Ladder::kArena>);
      f.On(&ReqBattleArena::StartFight, [](Account& me, int64_t enemyId) {
        // Stands here and not in Start, because the guide's fight goes to Start directly.
        Arena(me, Ladder::kArena).MayFight();
        return Start(me, enemyId);
      });
      f.On(&ReqBattleArena::NextFight, &Next);
      f.On(&ReqBattleArena::ClearWaitTime, &PayForWait<Ladder::kArena>);
      f.On(&ReqBattleArena::BuyBattleCount, &BuyFights<Ladder::kArena>);
      f.On(&ReqRank::ArenaRankTop3, &Top3<Ladder::kArena>);
      f.On(&ReqPvpRecord::QueryArenaRecord, [](Account& me, int) { return Reports<Ladder::kArena>(me); });
      f.On(&ReqPvpRecord::Playback, &Playback);

      f.On(&ReqSuperPvp::IndexView, &View<Ladder::kSuper>);
      f.On(&ReqSuperPvp::Search, &Search<Ladder::kSuper>);
      f.On(&ReqSuperPvp::ClearWaitTime, &PayForWait<Ladder::kSuper>);
      f.On(&ReqSuperPvp::BuyBattleCount, &BuyFights<Ladder::kSuper>);
      f.On(&ReqRank::SuperArenaRankTop3, &Top3<Ladder::kSuper>);
      f.On(&ReqSuperPvpRecord::QueryArenaRecord, &Reports<Ladder::kSuper>);
      f.On(&ReqSuperBattle::StartFightA, &StartPart<0>);
      f.On(&ReqSuperBattle::StartFightB, &StartPart<1>);
      f.On(&ReqSuperBattle::StartFightC, &StartPart<2>);
      f.On(&ReqSuperBattle::NextFightA, &NextPart<0>);
      f.On(&ReqSuperBattle::NextFightB, &NextPart<1>);
      f.On(&ReqSuperBattle::NextFightC, &NextC);

      f.On(&ReqDailyInviteInfo::ClearWaitTime, [](Account& me, int kind) { return ClearWait(me, kind == 1); });
      f.On(&ReqAd::GetSeeAdSuccessForClearingCD, [](Account& me, int recordId, int kind) {
        // The advertisement is used up first, so if that throws, the wait remains.
        Ads::Use(me, recordId);
        return ClearWait(me, kind == 2);
      });

      // The guide's first fight is never refused. It meets the one of the first row: with the largest rank number.
      f.On(&ReqGuide::ArenaView, [](Account& me) {
        auto [opponents, own, wait] = View<Ladder::kArena>(me);
        opponents.resize(std::min(opponents.size(), 3));
        // Of the ranks 61, 55 and 40 it takes 61. His id is kept for ArenaFight, which gets no
        // enemy from the client; without opponents it is 0.
        const auto last = std::ranges::max_element(opponents, {}, [](auto& seen) { return seen->rank; });
        me.kept.Get<int64_t>("arena.guided") = last == opponents.end() ? 0 : (*last)->playerId;
        return std::tuple(opponents, own, wait);
      });
      f.On(&ReqGuide::ArenaFight, [](Account& me) {
        // This way skips MayFight, so it is open only until the lesson is done.
        if (me.extra->playerGuide->arena == Guide::kDone) throw Refused{99001, ""};
        // It runs as an ordinary battle of the single arena, so NextFight carries it on; only the
        // enemy's boost comes from the guide.
        return Start(me, me.kept.Get<int64_t>("arena.guided"), Guide::Enemy(me, "arena"));
      });
    },
    Prepare, 60);
}  // namespace
}  // namespace server
