/*
 * Runs two daily challenges, which the module names "Gold" and "Exp" tell apart. Start passes the
 * checks in Need and begins a RunningBattle that remembers gate and difficulty; Next settles it
 * when it is won. Wipe skips the fight for a difficulty that already has three stars. Both end in
 * Win, which counts the try and pays what Loot works out. Tries are kept in dailyInfo, the best
 * stars in me.kept under the module's name.
 */
#include "server/features/challenges/GoldAndExp.h"

#include "requests/ReqPVEChallenge.h"
#include "server/features/challenges/Victory.h"
#include "server/features/formation/Helpers.h"
#include "server/game/Battle.h"
#include "server/game/Feature.h"
#include "server/game/RunningBattle.h"
#include "server/game/Tables.h"

// The daily challenges for gold and for experience: a gate each, whose ten difficulties share a few tries. Only victories
// use them up.
namespace server {
namespace {
constexpr const char* kKind = "challenge";
// Positions in the .what list that Start fills; the two orders must agree.
enum What { kGate, kMode };
constexpr int kNoGate = 30001, kClosed = 30003, kNoTries = 30005, kNotYetFast = 31005;
constexpr int kTiers = 10, kStarsToBeFast = 3;

bool IsForGold(const ChallengeDefine& gate) { return gate.module == "Gold"; }

Rec<ChallengeDefine> Gate(int gateId) {
  const Rec<ChallengeDefine> gate =
      XmlSysConfig::ChallengeDefineList().Find([&](auto& c) { return c->gateId == gateId; });
  // Other modules are refused as well as unknown ids, so the rest of the code may take a gate that
  // is not for gold as one for experience.
  if (!gate || (!IsForGold(*gate) && gate->module != "Exp")) throw Refused{kNoGate, ""};
  return gate;
}

// Makes an entry with the first question about a gate. The reference leads to the stored entry, so
// Win can count on it directly.
GateTry& Today(Account& me, int gateId) {
  List<GateTry>& all = me.extra->dailyInfo->careerTry;
  Rec<GateTry> today = all.Find([&](auto& t) { return t->gateId == gateId; });
  if (!today) {
    today = New<GateTry>();
    // The id is narrowed to 16 bits and has to fit, or the search above would not find the entry
    // again.
    today->gateId = static_cast<int16_t>(gateId);
    all.push_back(today);
  }
  return *today;
}
bool HasTries(Account& me, const ChallengeDefine& gate) { return Today(me, gate.gateId).tryTime < gate.timesLimit; }

List<int32_t>& StarsOf(Account& me, const ChallengeDefine& gate) {
  // The list is filled up with zeros to one entry for each difficulty, so a valid mode can index
  // it. If the table gains difficulties, the stars already won stay.
  List<int32_t>& stars = me.kept.Get<List<int32_t>>("challenge.stars." + gate.module);
  while (stars.size() < gate.levelLimits.size()) stars.push_back(0);
  return stars;
}

Rec<ChallengeDefine> Need(Account& me, int gateId, int mode) {
  const Rec<ChallengeDefine> gate = Gate(gateId);
  // Comes before levelLimits[mode] is read on the next line.
  if (mode < 0 || mode >= gate->levelLimits.size()) throw Refused{kNoGate, ""};
  // Both limits must be met: an enterLimit of 20 and a difficulty limit of 35 ask for level 35.
  if (me.player->level < std::max(gate->enterLimit, gate->levelLimits[mode])) throw Refused{kClosed, ""};
  if (!HasTries(me, *gate)) throw Refused{kNoTries, ""};
  return gate;
}

// --- What is won: the player's level says what, the difficulty how much

Rec<Award> Thing(int type, int itemId, int num) {
  auto award = New<Award>();
  award->type = type, award->itemId = itemId, award->num = num;
  return award;
}
// Tier and mode both count from 0. For gold, tier 2 at mode 3 gives 8000 × 3 = 24000, times 5 / 2,
// so 60000. For experience, tier 5 at mode 0 gives 8 of item 13 and 2 of item 14.
List<Award> Loot(const ChallengeDefine& gate, int tier, int mode) {
  constexpr int kGold = 8000, kSmallestBottle = 12, kTiersOfABottle = 4, kBottles = 6;
  // Adds half of the amount for each step of difficulty. Multiplying first loses less to the
  // integer division: 3 at mode 1 gives 9 / 2 = 4, where 3 / 2 × 3 would give 3.
  const auto much = [mode](int num) { return num * (2 + mode) / 2; };
  if (IsForGold(gate)) return {Thing(Award::TYPE_GOLD, 0, much(kGold * (tier + 1)))};
  // Four tiers share a bottle; within them the amount grows, then the next bottle starts from the
  // small amount again.
  const int bottle = kSmallestBottle + tier / kTiersOfABottle;
  return {Thing(Award::TYPE_ITEM, bottle, much(kBottles + 2 * (tier % kTiersOfABottle))),
          Thing(Award::TYPE_ITEM, bottle + 1, much(1 + tier % kTiersOfABottle))};
}
// Counts the limits that the level reaches, less one: limits of 10, 20 and 30 with level 25 give
// tier 1. Below the first limit the result is -1, which OneRun raises to 0.
int TierOf(const Account& me, const ChallengeDefine& gate) {
  return static_cast<int>(
             std::ranges::count_if(gate.levelLimits, [&](int level) { return me.player->level >= level; })) -
         1;
}

void Win(Account& me, const ChallengeDefine& gate, int mode, const TeamPosInfo& own, BattleResult& result) {
  // The callers check HasTries first; Win itself counts without asking.
  ++Today(me, gate.gateId).tryTime;
  me.DailyChanged();
  // The tier comes from the level at the time of payment, not at the start of the fight. Loot is
  // worked out once, before the first award is given.
  for (const Rec<Award>& award : Loot(gate, TierOf(me, gate), mode))
    Battle::Pay(result, {me.Give(award->type, award->itemId, award->num)});
  Victory::ShowTeam(me, own, result);
  me.Did(IsForGold(gate) ? Deed::FoughtGold : Deed::FoughtExp, 1, mode);
}

// Who is quick gets more stars for gold: each condition is a round in which it may end. For experience nobody should fall.
int Stars(const ChallengeDefine& gate, const TeamPosInfo& own, const BattleRecord& record) {
  if (gate.type != ChallengeDefine::TYPE_ROUND_LIMIT) return Battle::Stars(own);
  // The last round in the record tells how long the fight took; an empty record counts as 0 and
  // meets every condition that is not negative.
  const int rounds = record.list.empty() ? 0 : record.list.back()->round;
  // With conditions of 3, 5 and 8, a fight that ends in round 5 meets two of them and earns two
  // stars.
  return static_cast<int>(std::ranges::count_if(gate.starConditions, [&](int round) { return rounds <= round; }));
}

// --- The server's functions

Rec<ChallengeInfo> Query(Account& me, int gateId) {
  const Rec<ChallengeDefine> gate = Gate(gateId);
  auto info = New<ChallengeInfo>();
  info->gateId = gateId, info->stars = StarsOf(me, *gate), info->times = Today(me, gateId).tryTime;
  // The reply has ten separate fields, and these pointers let one loop fill them. The array must
  // keep the order of the tiers.
  List<Award>* loots[kTiers] = {&info->loots1, &info->loots2, &info->loots3, &info->loots4, &info->loots5,
                                &info->loots6, &info->loots7, &info->loots8, &info->loots9, &info->loots10};
  // The tier is passed as the mode too, so loots4 for gold shows 32000 × 5 / 2 = 80000.
  for (int tier = 0; tier < kTiers; ++tier) *loots[tier] = Loot(*gate, tier, tier);  // the hardest that is open
  return info;
}

Rec<BattlePosInfo> Start(Account& me, int gateId, int mode, int64_t friendId) {
  const Rec<ChallengeDefine> gate = Need(me, gateId, mode);
  const Rec<TeamPosInfo> own = Battle::LineUp(me);
  // The helper has to join before Begin is given the team. The try is not counted at this point,
  // which is why Next asks for it again.
  Helpers::Join(me, *own, friendId);
  return RunningBattle::Begin(me, {.kind = kKind,
                                   .what = {gateId, mode},
                                   .own = own,
                                   .waves = {Battle::LineUp(XmlSysConfig::ShowNpcRole(gateId, mode))},
                                   .longest = gate->maxRound});
}

Rec<BattleField> Next(Account& me, int64_t progressId, int wave, int petId) {
  RunningBattle battle(me, kKind, progressId);
  return battle.Next(wave, petId, [&](BattleField& last) {
    const Rec<ChallengeDefine> gate = Gate(static_cast<int>(battle.What(kGate)));
    if (!last.record->leftWin || !HasTries(me, *gate)) return;  // the last try may have gone meanwhile
    const int mode = static_cast<int>(battle.What(kMode));
    BattleResult& result = *last.result;
    // A reference into the kept list, so the new best is stored by assignment. The old value goes
    // into the result before that.
    int32_t& stars = StarsOf(me, *gate)[mode];
    result.star = static_cast<uint8_t>(Stars(*gate, battle.Own(), *last.record));
    result.oldStar = static_cast<uint8_t>(stars);
    stars = std::max<int>(stars, result.star);
    result.newStar = static_cast<uint8_t>(stars);
    Win(me, *gate, mode, battle.Own(), result);
  });
}

Rec<BattleField> Wipe(Account& me, int gateId, int mode) {
  const Rec<ChallengeDefine> gate = Need(me, gateId, mode);
  // Need has already checked mode, so the index is in range. A sweep leaves the stars as they are.
  if (StarsOf(me, *gate)[mode] < kStarsToBeFast) throw Refused{kNotYetFast, ""};
  Rec<BattleField> field = Victory::AtOnce();
  Win(me, *gate, mode, *Battle::LineUp(me), *field->result);
  return field;
}

const Feature goldAndExp([](Functions& f) {
  f.On(&ReqPVEChallenge::QueryChallengeInfo, &Query);
  f.On(&ReqPVEChallenge::StartFight, &Start);
  f.On(&ReqPVEChallenge::NextFight, &Next);
  f.On(&ReqPVEChallenge::Wipe, &Wipe);
});
}  // namespace

List<Award> Challenges::OneRun(const Account& me, const ChallengeDefine& gate) {
  // Mode 0 leaves the amounts as the tier sets them, since 2 / 2 is 1.
  return Loot(gate, std::max(TierOf(me, gate), 0), 0);
}
}  // namespace server
