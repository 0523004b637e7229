/*
 * Runs the fights at the story's gates, from the entry check to the reward. Start checks the gate
 * and the energy and begins a RunningBattle that remembers gate and mode. Next and Revive pick
 * that battle up by its progress id and hand it the callback from Ended, which calls Reward after
 * a victory. Wipe goes to Reward directly with a result that is already won. The stars kept in
 * careerInfo decide which gates open next and which may be swept.
 */
#include "server/game/Battle.h"

#include "engine/Random.h"
#include "requests/ReqBattle.h"
#include "requests/ReqDailyInviteInfo.h"
#include "server/game/Activities.h"
#include "server/game/Feature.h"
#include "server/game/Growth.h"
#include "server/game/Rules.h"
#include "server/game/RunningBattle.h"
#include "server/game/Tables.h"

// The battles of the story's gates: two waves each, the second one with what a victory brings.
namespace server {
namespace {
constexpr int kNoGate = 30001, kGateClosed = 30003, kWinTheOneBefore = 30004;
constexpr const char* kKind = "gate";
constexpr int kStarsToSweep = 3, kNotYetSweeping = 31005;
constexpr int kPetChance = 15, kDropChance = 60, kFestivalChance = 35;  // percent

// Null if the gate has no record yet. Otherwise it is the stored record itself, so TakeStars
// changes the career through it.
Rec<SectionInfo> Won(Account& me, int gateId) {
  return me.extra->career->careerInfo.Find([&](auto& g) { return g->gateId == gateId; });
}
// Gives a pointer to the member, so the callers can read and write the stars of either mode with
// the same code.
int32_t SectionInfo::* StarOf(bool elite) { return elite ? &SectionInfo::eliteStar : &SectionInfo::star; }

Rec<GateDefine> NeedGate(Account& me, int gateId, bool elite) {
  Rec<GateDefine> gate = XmlSysConfig::SingleGateDefine(gateId);
  if (!gate) throw Refused{kNoGate, ""};
  if (me.player->level < gate->level) throw Refused{kGateClosed, ""};
  // A prefix of 0 or less means that no gate comes before this one.
  const int before = elite ? gate->elitePrefix : gate->normalPrefix;
  const Rec<SectionInfo> last = before > 0 ? Won(me, before) : nullptr;
  // The gate before must have a star in the same mode; its normal star does not open an elite
  // gate.
  if (before > 0 && (!last || (*last).*StarOf(elite) == 0)) throw Refused{kWinTheOneBefore, ""};
  // An elite gate also needs a normal star at the gate itself. Elite gate 12 with prefix 11 asks
  // for an elite star at 11 and a normal star at 12.
  if (elite && (!Won(me, gateId) || Won(me, gateId)->star == 0)) throw Refused{kWinTheOneBefore, ""};
  return gate;
}

int EnergyOf(const Account& me, bool elite) {
  const GameWorldConfig& world = *me.extra->gameWorldConfig;
  return elite ? world.vitElite : world.vitNormal;
}

Rec<BattlePosInfo> Start(Account& me, int gateId, int mode) {
  const bool elite = mode == PlayerCareer::MODE_ELITE;
  NeedGate(me, gateId, elite);
  // The energy is checked here and taken in Reward, so a lost fight costs none.
  me.Need(Award::TYPE_PLAYER_ENERGY, 0, EnergyOf(me, elite));
  // The map sorts by wave number, so the waves come in rising order whatever the order of the
  // rows.
  std::map<int, List<NpcRole>> waves;
  for (const Rec<NpcRole>& monster : XmlSysConfig::ShowNpcRole(gateId, mode)) waves[monster->wave].push_back(monster);
  // Ended reads these back by position, What(0) as the gate and What(1) as the mode, so the order
  // must stay.
  RunningBattle::Setup battle{.kind = kKind, .what = {gateId, mode}, .own = Battle::LineUp(me), .revives = true};
  for (const auto& [wave, monsters] : waves) battle.waves.push_back(Battle::LineUp(monsters));
  return RunningBattle::Begin(me, battle);
}

// --- What a victory brings

void TakeStars(Account& me, int gateId, bool elite, BattleResult& result) {
  Rec<SectionInfo> gate = Won(me, gateId);
  // The first victory creates the record. It goes into the career before its stars are set, which
  // works because gate and the list share it.
  if (!gate) {
    gate = New<SectionInfo>();
    gate->gateId = gateId;
    me.extra->career->careerInfo.push_back(gate);
  }
  auto& stars = (*gate).*StarOf(elite);
  // Has to be read before the next line overwrites stars through the reference.
  result.oldStar = stars;
  // The best result stays: with 2 stars before and 1 now, newStar is 2.
  result.newStar = stars = std::max<int>(stars, result.star);
  PlayerCareer& career = *me.extra->career;
  int32_t& furthest = elite ? career.maxEliteGateId : career.maxGateId;
  // Winning an early gate again must not lower the furthest one.
  furthest = std::max(furthest, gateId);
  me.pushes.PushPlayerCareer(me.extra->career);
}

void FindPet(Account& me, const GateDefine& gate, BattleResult& result) {
  // Random::Int leaves out its upper bound, as the index on the next line needs, so 15 of 100
  // values bring a pet.
  if (gate.canDropPet.empty() || Random::Int(0, 100) >= kPetChance) return;
  const int id = gate.canDropPet[Random::Int(0, gate.canDropPet.size())];
  Rec<PlayerPet> own = me.extra->petList.Find([&](auto& p) { return p->petId == id; });
  auto found = New<PetAward>();
  found->petId = id;
  found->newgot = New<PlayerPet>();
  // The growth lies between 1 and 19, since the bound of 20 is left out.
  found->newgot->petId = id, found->newgot->quality = 1, found->newgot->growth = Random::Int(1, 20);
  if (!own) {
    // The list gets its own copy, so later changes to the pet do not reach the one in the result.
    me.extra->petList.push_back(New<PlayerPet>(*found->newgot));
    me.pushes.PushPlayerPet(found->newgot);
  } else {  // the better one stays, the other becomes gold
    constexpr int kGoldForGrowth = 500;
    // A copy, because own may get the new growth below while the result still has to show the old
    // one.
    found->old = New<PlayerPet>(*own);
    found->isBetter = found->newgot->growth > own->growth;
    // Paid for the smaller growth: 12 and 7 give 500 × 7 = 3500, whichever is the new pet. It must
    // be worked out before own->growth changes, or both would be 12 and give 6000.
    found->money = kGoldForGrowth * std::min(found->newgot->growth, own->growth);
    // Just the growth is taken over; the pet he owns keeps its other values.
    if (found->isBetter) own->growth = found->newgot->growth, me.pushes.PushPlayerPet(own);
    me.Give(Award::TYPE_GOLD, 0, found->money);
  }
  result.petAward = found;
}

// The first thing that lies at a gate is certain. A festival adds its own, and for a while everything comes twice.
List<Award> Drops(Account& me, const GateLoot& loot) {
  // things collects what was rolled, given what me.Give returned for it; the second goes into the
  // result.
  List<Award> things, given;
  // The empty list lets the first item through without a roll. Each later item has a chance of 60
  // in 100.
  for (const auto& award : loot.itemList)
    if (things.empty() || Random::Int(0, 100) < kDropChance) things.push_back(award);
  if (Activity::Runs(me, ActivityControl::TYPE_节日活动))
    for (const Rec<Award>& award : me.extra->gameWorldConfig->worldLootAward)
      if (Random::Int(0, 100) < kFestivalChance) things.push_back(award);
  const int times = Activity::Runs(me, ActivityControl::TYPE_掉落翻倍) ? 2 : 1;
  // Festival things are doubled too, since they are in the list by now. The product is taken in 64
  // bits, so a large amount does not overflow an int.
  for (const Rec<Award>& award : things)
    given.push_back(me.Give(award->type, award->itemId, int64_t{award->num} * times));
  return given;
}

// result.player must already be set, because it is filled here without a test; Wipe creates it for
// that reason.
void Reward(Account& me, const GateDefine& gate, bool elite, const TeamPosInfo& own, BattleResult& result) {
  const GateLoot& loot = elite ? *gate.elite : *gate.normal;
  me.Take(Award::TYPE_PLAYER_ENERGY, 0, EnergyOf(me, elite));
  result.star = Battle::Stars(own);
  TakeStars(me, gate.gateId, elite, result);
  Player& p = *me.player;
  // Copied before GainExp changes the player. The new values are copied after it, so the client
  // gets both ends of the change.
  result.player->oldLevel = p.level, result.player->oldExp = p.exp, result.player->oldFullExp = p.levelMaxExp;
  result.exp = loot.exp, result.gold = loot.gold;
  me.Give(Award::TYPE_GOLD, 0, loot.gold);
  me.GainExp(loot.exp);
  result.player->newLevel = p.level, result.player->newExp = p.exp, result.player->newFullExp = p.levelMaxExp;

  for (const Rec<Attacker>& fighter : own.attackers)
    if (auto role = Growth::RoleOf(me, fighter->roleId))
      result.roles.push_back(Growth::GainExp(me, *role, loot.roleExp));
  result.list = Drops(me, loot);
  FindPet(me, gate, result);
}

// --- Waves

auto Ended(Account& me, const RunningBattle& battle) {
  // Both captures are references, so battle must outlive the callback. Next and Revive keep it as
  // a local and use the callback within the same call.
  return [&me, &battle](BattleField& last) {
    if (!last.record->leftWin) return;
    const Rec<GateDefine> gate = XmlSysConfig::SingleGateDefine(static_cast<int>(battle.What(0)));
    Reward(me, *gate, battle.What(1) == PlayerCareer::MODE_ELITE, battle.Own(), *last.result);
  };
}
Rec<BattleField> Next(Account& me, int64_t progressId, int wave, int petId) {
  RunningBattle battle(me, kKind, progressId);
  return battle.Next(wave, petId, Ended(me, battle));
}
Rec<BattleField> Revive(Account& me, int64_t progressId) {
  RunningBattle battle(me, kKind, progressId);
  return battle.Revive(Ended(me, battle));
}

// --- Sweeping: only what a victory brings

Rec<BattleField> Wipe(Account& me, int gateId, int mode) {
  const bool elite = mode == PlayerCareer::MODE_ELITE;
  const Rec<GateDefine> gate = NeedGate(me, gateId, elite);
  const Rec<SectionInfo> won = Won(me, gateId);
  // Three stars count for the mode that is swept, so a perfect normal gate does not allow an elite
  // sweep.
  if (!won || (*won).*StarOf(elite) < kStarsToSweep) throw Refused{kNotYetSweeping, ""};
  // Builds the parts of a won fight that Reward and the reply use, without any rounds.
  auto field = New<BattleField>();
  field->terminal = true;
  field->record = New<BattleRecord>(), field->record->leftWin = true;
  field->result = New<BattleResult>(), field->result->leftWin = true;
  field->result->player = New<LevelAndExp>();
  // The team as it stands now is judged for stars and gains the experience. A lower result does no
  // harm to the record, as TakeStars keeps the best.
  Reward(me, *gate, elite, *Battle::LineUp(me), *field->result);
  return field;
}

// Who plays on has won the gates of his level, and some of the elite ones.
void Prepare(Account& me, Prepared as) {
  if (as == Prepared::New) return;
  constexpr int kWon = 60, kElite = 30;
  PlayerCareer& career = *me.extra->career;
  for (int gate = 1; gate <= kWon; ++gate) {
    auto won = New<SectionInfo>();
    // Gates 1 to 60 get three normal stars and 1 to 30 three elite ones, enough to sweep them at
    // once.
    won->gateId = gate, won->star = kStarsToSweep, won->eliteStar = gate <= kElite ? kStarsToSweep : 0;
    career.careerInfo.push_back(won);
  }
  // Must agree with the records made above, because the furthest gates are kept apart from
  // careerInfo.
  career.maxGateId = kWon, career.maxEliteGateId = kElite;
}

const Feature battle(
    [](Functions& f) {
      f.On(&ReqBattle::StartFight, [](Account& me, int gate, int mode, int64_t, int) { return Start(me, gate, mode); });
      f.On(&ReqBattle::PveNext, &Next);
      f.On(&ReqBattle::PveRevive, &Revive);
      f.On(&ReqDailyInviteInfo::BattleFailShareRevive, &Revive);
      f.On(&ReqBattle::Wipe, &Wipe);
      f.On(&ReqBattle::MultiWipe, [](Account& me, int gate, int mode, int count, int) {
        // Asks for the energy of all sweeps before the first one: five at 6 energy each need 30.
        me.Need(Award::TYPE_PLAYER_ENERGY, 0, int64_t{count} * EnergyOf(me, mode == PlayerCareer::MODE_ELITE));
        List<BattleField> all;  // all or none: a refusal would hide what was won before it
        for (int i = 0; i < count; ++i) all.push_back(Wipe(me, gate, mode));
        return all;
      });
    },
    Prepare);
}  // namespace
}  // namespace server
