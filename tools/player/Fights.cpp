/*
 * Fights the daily battles outside the story, against the game's own enemies and against other
 * players. A fight is first begun with Ask, whose answer goes to Wins; that takes kBattle seconds
 * from left_ and asks for the outcome. Refusals steer the loops: an empty answer means that a
 * limit is reached or something is not open, and the method stops or turns to the next thing. Wins
 * is false on a refusal, on a defeat and when time is short, so loops that run on its result end
 * in all three cases.
 */
#include "config/ItemIds.h"
#include "requests/ReqBattleArena.h"
#include "requests/ReqBattleRob.h"
#include "requests/ReqDreamPagoda.h"
#include "requests/ReqLeague.h"
#include "requests/ReqLeagueCopy.h"
#include "requests/ReqLeagueInviteMgr.h"
#include "requests/ReqLeagueMall.h"
#include "requests/ReqLeagueMonster.h"
#include "requests/ReqLeagueTask.h"
#include "requests/ReqLeagueTrial.h"
#include "requests/ReqPlayerStar.h"
#include "requests/ReqPVEChallenge.h"
#include "requests/ReqPvpSearch.h"
#include "requests/ReqSuperBattle.h"
#include "requests/ReqSuperPvp.h"
#include "server/game/Growth.h"
#include "server/game/Others.h"
#include "server/game/Tables.h"
#include "tools/player/Gamer.h"

// What there is to fight beside the story.
namespace server {
void Gamer::Challenges() {  // for gold and for experience
  for (int gate : {10001, 10002}) {
    const auto row = XmlSysConfig::ChallengeDefineList().Find([=](auto& one) { return one->gateId == gate; });
    // The number of limits he has reached, less one, is the highest mode open to him, provided the
    // limits ascend. At level 25 with limits 10, 20 and 30 two are reached, which gives mode 1;
    // with none reached it is -1 and the loop below is skipped.
    int mode =
        static_cast<int>(std::ranges::count_if(row->levelLimits, [this](int level) { return Level() >= level; })) - 1;
    // A mode is wiped until the server refuses, and only then fought. A win leads back to wiping
    // the same mode; otherwise the next lower one gets its turn.
    while (mode >= 0) {
      if (Ask(&ReqPVEChallenge::Wipe, gate, mode)) continue;
      const auto begun = Ask(&ReqPVEChallenge::StartFight, gate, mode, int64_t{0});
      if (!begun) break;  // often enough for today
      if (!Wins(begun, &ReqPVEChallenge::NextFight, 1, BestPet())) --mode;
    }
  }
}

void Gamer::StarCards() {
  if (Closed("star") || !Ask(&ReqPlayerStar::Query)) return;
  constexpr int kCards = 15;
  // Looking at a card costs three seconds, and a battle behind it costs its own time on top. When
  // Spend fails, the remaining cards stay closed.
  for (int card = 0; card < kCards && Spend(3); ++card) {
    const auto board = Get(&ReqPlayerStar::Open, card, 0);
    if (board && board->cardList[card]->type == StarCard::TYPE_BATTLE)
      Wins(Ask(&ReqPlayerStar::StartFight, card, int64_t{0}, false), &ReqPlayerStar::NextFight, BestPet());
  }
}

// The first difficulty that he has not yet mastered, and the one below it once he has fallen there.
void Gamer::Tower() {
  if (Closed("pagoda")) return;
  bool fell = false;
  while (left_ > kBattle) {
    // Asked anew for every climb, since the climb before may have earned stars.
    const List<int32_t> stars = std::get<1>(*Ask(&ReqDreamPagoda::Query))->stars;
    // Stops at the first difficulty without stars, or at the last one if all have some. Stars of
    // 3, 2, 0, 0 give difficulty 2; after a fall it becomes 1.
    int difficulty = 0;
    while (difficulty + 1 < stars.size() && stars[difficulty] > 0) ++difficulty;
    // fell stays set until the method returns, so every later climb also starts one below the
    // first unmastered difficulty.
    if (fell && difficulty > 0) --difficulty;
    if (!Ask(&ReqDreamPagoda::EnterNewGate, difficulty)) return;  // often enough for today
    if (!Climbs()) fell = true, Ask(&ReqDreamPagoda::Reset);
  }
}
// Goes up floor by floor until no progress comes back, which counts as success. A refused door,
// too little time, a refused battle or a defeat all give false, whereupon Tower resets the pagoda.
bool Gamer::Climbs() {
  const List<int32_t> team = Team();
  for (;;) {
    const auto door = Ask(&ReqDreamPagoda::ChooseNextDoor, 1);
    if (!door) return false;
    if (!std::get<0>(*door)->progress) return true;  // above the last floor
    // A floor that may be swept takes no time from left_; only a refused sweep leads to a battle.
    if (Ask(&ReqDreamPagoda::Sweep, team)) continue;
    const auto field = Spend(kBattle) ? Get(&ReqDreamPagoda::Battle, team) : nullptr;
    if (!field || !field->record->leftWin) return false;
  }
}

// --- Against others

// The best place that somebody weaker holds, or else the weakest one
static int64_t Opponent(const List<ArenaTopInfo>& opponents, int power, auto of) {
  // Ranks and strengths share one scale: the weaker ones sort by rank, and kStronger puts all
  // others behind them as long as ranks stay below a million. With power 1000, somebody of 900 at
  // rank 50 counts as 50, somebody of 960 as 1000960, since the bound is 950.
  const auto best = std::ranges::min_element(opponents, {}, [=](auto& one) {
    constexpr int kStronger = 1'000'000;
    return (*one).*of < .95 * power ? one->rank : kStronger + (*one).*of;
  });
  // Without opponents the id is 0, which the first arena below takes as nobody to fight.
  return best == opponents.end() ? 0 : (*best)->playerId;
}

void Gamer::Arenas() {
  const int power = Others::Fighting(me_);
  if (!Closed("challenge"))
    if (const int64_t enemy = Opponent(Get(&ReqBattleArena::Search), power, &ArenaTopInfo::totalFighting))
      Wins(Ask(&ReqBattleArena::StartFight, enemy), &ReqBattleArena::NextFight, BestPet());
  if (Closed("superArena")) return;
  const int64_t enemy = Opponent(Get(&ReqSuperPvp::Search), power, &ArenaTopInfo::totalDefendFighting);
  // One challenge consists of three fights, A, B and C, against the same enemy. B and C are asked
  // for whatever came of the one before.
  const auto begun = Ask(&ReqSuperBattle::StartFightA, enemy);
  if (!begun) return;  // often enough, or not yet again
  Wins(begun, &ReqSuperBattle::NextFightA);
  Wins(Ask(&ReqSuperBattle::StartFightB, enemy), &ReqSuperBattle::NextFightB);
  Wins(Ask(&ReqSuperBattle::StartFightC, enemy), &ReqSuperBattle::NextFightC);
}

// A piece of her whom he can put together soonest, from the weakest of those who have it
void Gamer::Rob() {
  constexpr int kFrom = 10;
  while (Level() >= kFrom) {
    int piece = 0;
    double most = -1;
    for (const Rec<Combine>& recipe : XmlSysConfig::CombineList()) {
      const int role = ItemIds::RoleOfCard(recipe->id);
      // Only whole role cards that may be robbed count, and of the roles he already has only those
      // in his team.
      if (!ItemIds::IsWholeRoleCard(recipe->id) || !recipe->canRob || (Growth::RoleOf(me_, role) && !InTeam(role)))
        continue;
      double has = 0, needs = 0;
      int lacks = 0;
      for (const Rec<Award>& part : recipe->baseInfo) {
        // Surplus is capped at what the recipe needs, so that plenty of one part cannot hide the
        // lack of another. Needing 10 and 10 and having 25 and 4 gives 14 of 20, a share of 0.7.
        has += static_cast<double>(std::min<int64_t>(Has(part->itemId), part->num)), needs += part->num;
        if (Has(part->itemId) < part->num) lacks = part->itemId;
      }
      // Complete recipes have nothing lacking and are passed over; on equal shares the earlier
      // recipe stays.
      if (lacks && has / needs > most) most = has / needs, piece = lacks;
    }
    const auto found = Ask(&ReqPvpSearch::Search, piece);
    if (!found || !std::get<1>(*found)) return;
    List<PvpFightInfo> holders = std::get<1>(*found)->fightInfo;
    // Leaves out those with the status PVP_STATUS_YET and those more than a tenth stronger than he
    // is.
    holders.RemoveIf([this](auto& one) {
      return one->pvpStatus == PvpFightInfo::PVP_STATUS_YET || one->fighting > 1.1 * Others::Fighting(me_);
    });
    const auto weakest = std::ranges::min_element(holders, {}, [](auto& one) { return one->fighting; });
    if (weakest == holders.end()) return;
    const auto begun = Ask(&ReqBattleRob::StartFight, (*weakest)->playerId);
    if (!begun || !std::get<1>(*begun)) return;
    Wins(begun, &ReqBattleRob::NextFight, BestPet());
  }
}

// --- His league

void Gamer::League() {
  if (Closed("league")) return;
  if (!me_.player->leagueId)
    for (const auto& offer : Get(&ReqLeague::QueryLeagueList)) {
      // Wait moves the clock without touching left_, so joining costs none of his playing time.
      // The league id is looked at only after those 20 seconds.
      Ask(&ReqLeagueInviteMgr::JoinLeague, offer->league->id, me_.id, int64_t{-1});
      Wait(20);
      if (me_.player->leagueId) break;
    }
  const int64_t league = me_.player->leagueId;
  if (!Ask(&ReqLeagueTask::QueryTasks)) return;
  for (const Rec<LeagueTaskDefine>& task : XmlSysConfig::LeagueTaskDefineConfig())
    if (task->jumpModule == "patrol" || task->jumpModule == "territory")
      while (Wins(Ask(&ReqLeagueTask::StartFight, task->id), &ReqLeagueTask::NextFight, BestPet())) {}
  // His own entry is ruled out before spars is counted down, so it does not use up one of the
  // three.
  int spars = 3;
  for (const Rec<LeaguePlayer>& member : Get(&ReqLeague::QueryLeaguePlayers, league))
    if (member->playerId != me_.id && spars-- > 0)
      Wins(Ask(&ReqLeagueTask::PvpStartFight, member->playerId), &ReqLeagueTask::PvpNextFight, 0);
  while (Wins(Ask(&ReqLeagueCopy::StartFight, league), &ReqLeagueCopy::NextFight, BestPet())) {}
  Ask(&ReqLeague::UpgradeLeagueLevel, league, 1);
  constexpr int kFruit = 76, kFruitForThanks = 88001, kGradeStones = 88008;
  while (Ask(&ReqLeagueMall::BuyMall, kFruitForThanks, 1)) {}
  while (Ask(&ReqLeagueMall::BuyMall, kGradeStones, 1)) {}
  // The fruit is counted after the purchases above, so what they added goes into the upgrade too.
  Ask(&ReqLeagueMonster::UpgradeMonsteLv, static_cast<int>(Has(kFruit)));
  Ask(&ReqLeagueTask::ReceiveAllPersonTaskAward), Ask(&ReqLeagueTask::ReceiveAllLeagueTaskAward);
  for (const Rec<ArenaTopInfo>& enemy : Get(&ReqLeagueTrial::IndexView)) {
    const auto begun = Ask(&ReqLeagueTrial::StartFightA, enemy->playerId);
    // A refusal concerns this enemy alone, so the next one is still tried.
    if (!begun) continue;
    Wins(begun, &ReqLeagueTrial::NextFightA);
    Wins(Ask(&ReqLeagueTrial::StartFightB, enemy->playerId), &ReqLeagueTrial::NextFightB);
    Wins(Ask(&ReqLeagueTrial::StartFightC, enemy->playerId), &ReqLeagueTrial::NextFightC);
  }
}
}  // namespace server
