/*
 * Lets a player fight another player's team, with the kind of opponent fixed as a template
 * argument. Start checks both leagues and opens a running battle; Next plays it on under the same
 * key, so the two must be registered with the same kind. The callback in Next reports a deed
 * carrying that kind, which the league's tasks count. Search offers opponents from other leagues.
 */
#include "engine/Random.h"
#include "entities/LeaguePvpFightInfo.h"
#include "requests/ReqLeagueTask.h"
#include "server/game/Feature.h"
#include "server/game/Leagues.h"
#include "server/game/Others.h"
#include "server/game/RunningBattle.h"

// Friendly fights for the league's tasks: against members of the own league, and against players of others.
namespace server {
namespace {
constexpr int kNobody = 30015, kNoSuchLeague = 201940, kNotYourself = 201942, kOffered = 6;

template <Leagues::Opponent kind>
std::string Kind() {
  return "league.spar" + std::to_string(kind);
}

template <Leagues::Opponent kind>
Rec<BattlePosInfo> Start(Account& me, int64_t enemyId) {
  const Rec<League> mine = Leagues::Need(me);
  if (enemyId == me.id) throw Refused{kNotYourself, ""};
  const Account* enemy = me.world.Find(enemyId);
  if (!enemy || !enemy->player) throw Refused{kNobody, ""};
  const Rec<League> his = Leagues::Of(*enemy);
  // The two comparisons must differ: with Mates an unequal league id is refused, with the other
  // kind an equal one. A player without a league is refused for both.
  if (!his || (his->id == mine->id) != (kind == Leagues::Mates)) throw Refused{kNoSuchLeague, ""};
  const int pet = enemy->extra->petList.empty() ? 0 : enemy->extra->petList[0]->petId;
  return RunningBattle::Begin(me, {.kind = Kind<kind>(),
                                   .own = Battle::LineUp(me),
                                   .waves = {Battle::LineUp(*enemy, enemy->extra->playerDefendRole->rIds, false)},
                                   .enemy = enemy,
                                   .enemyPet = pet});
}
template <Leagues::Opponent kind>
Rec<BattleField> Next(Account& me, int64_t progressId, int petId) {
  // The callback ignores the field it gets, so a lost fight counts as much as a won one.
  return RunningBattle(me, Kind<kind>(), progressId).Next(1, petId, [&](BattleField&) {
    me.Did(Deed::FoughtLeagueTask, 1, kind);
  });
}

// Some players of other leagues, of about the same level.
List<LeaguePvpFightInfo> Search(Account& me) {
  constexpr int kNear = 15;
  const Rec<League> mine = Leagues::Need(me);
  std::vector<int64_t> some;
  for (int64_t id : Others::All())
    if (std::abs(Others::Level(id) - me.player->level) <= kNear) some.push_back(id);
  List<LeaguePvpFightInfo> found;
  while (!some.empty() && found.size() < kOffered) {
    const auto at = some.begin() + Random::Int(0, static_cast<int>(some.size()));
    const Account& who = *me.world.Find(*at);
    // Whoever is drawn leaves the pool before the league is tested, so nobody is offered twice and
    // the loop ends even when fewer than six fit.
    some.erase(at);
    const Rec<League> his = Leagues::Of(who);
    if (!his || his->id == mine->id) continue;
    auto info = New<LeaguePvpFightInfo>();
    // Only the base part is assigned from the profile; the league's name, which the derived type
    // adds, is filled in below.
    static_cast<OtherPlayer&>(*info) = *Others::Profile(who, who.extra->playerDefendRole->rIds);
    info->list.RemoveIf([](auto& role) { return !role; });
    info->leagueName = his->name;
    found.push_back(info);
  }
  return found;
}

const Feature spars([](Functions& f) {
  f.On(&ReqLeagueTask::PvpStartFight, &Start<Leagues::Mates>);
  f.On(&ReqLeagueTask::PvpNextFight, &Next<Leagues::Mates>);
  f.On(&ReqLeagueTask::SearchLeagueDiplomaticMembers, [](Account& me, int64_t) { return Search(me); });
  f.On(&ReqLeagueTask::DiplomaticPvpStartFight, &Start<Leagues::OtherLeagues>);
  f.On(&ReqLeagueTask::DiplomaticPvpNextFight, &Next<Leagues::OtherLeagues>);
});
}  // namespace
}  // namespace server
