/*
 * Handles the requests that start, continue, revive and sweep gate battles. Start checks the
 * conditions and sets the battle up; Next and Revive reopen it by its progress id and pass on the
 * callback from Ended, which pays out through Victories if the left side has won. Sweep uses the
 * same Victories once per repetition. Energy and elite tries are thus checked at the beginning but
 * taken with each victory, so this code charges nothing for a lost battle.
 */
#include "server/game/Battle.h"
#include "server/features/guide/Guide.h"

#include "engine/Random.h"
#include "requests/ReqBattle.h"
#include "requests/ReqDailyInviteInfo.h"
#include "requests/ReqGuide.h"
#include "server/features/activities/Ads.h"
#include "server/features/formation/Helpers.h"
#include "server/features/Gates.h"
#include "server/features/WildPets.h"
#include "server/game/Activities.h"
#include "server/game/Feature.h"
#include "server/game/Growth.h"
#include "server/game/Rules.h"
#include "server/game/RunningBattle.h"
#include "server/game/Tables.h"

// The battles of the story's gates: two waves each, the second one with what a victory brings; and sweeping, which brings the
// same without a battle.
namespace server {
namespace {
constexpr const char* kKind = "gate";
// Positions in the battle's what list. Start and Prepare must fill that list in this order,
// because Ended reads it by these names.
enum What { kGate, kMode, kPet };
constexpr int kStarsToSweep = 3, kNotYetSweeping = 31005, kVipIsLow = 10035, kNoSuchPet = 400030;
constexpr int kDropChance = 60, kWorldDropChance = 4, kFestivalChance = 10;  // percent

// The checks come before anything is built, and each may refuse by throwing. Energy is only
// required here; Victories::One takes it.
Rec<BattlePosInfo> Start(Account& me, int gateId, int mode, int64_t helper, int npcPetId) {
  const bool elite = mode == PlayerCareer::MODE_ELITE;
  Gates::Need(me, gateId, elite);
  me.Need(Award::TYPE_PLAYER_ENERGY, 0, Gates::Energy(me, elite));
  if (elite) Gates::NeedTries(me, gateId, 1);
  // The map sorts by wave number, so the waves are added in ascending order whatever the order of
  // the table rows.
  std::map<int, List<NpcRole>> waves;
  for (const Rec<NpcRole>& monster : XmlSysConfig::ShowNpcRole(gateId, mode)) waves[monster->wave].push_back(monster);
  const Rec<TeamPosInfo> own = Battle::LineUp(me);
  Helpers::Join(me, *own, helper);
  RunningBattle::Setup battle{.kind = kKind, .what = {gateId, mode, npcPetId}, .own = own, .revives = true};
  for (const auto& [wave, monsters] : waves) battle.waves.push_back(Battle::LineUp(monsters));
  return RunningBattle::Begin(me, battle);
}

// --- What victories at a gate bring. What they change is told once, however many they are.
class Victories {
 public:
  // The gate must exist in the tables, because its definition is dereferenced and kept as a
  // reference.
  Victories(Account& me, int gateId, int mode)
      : me_(me), gate_(*XmlSysConfig::SingleGateDefine(gateId)), elite_(mode == PlayerCareer::MODE_ELITE) {}

  // Books one victory: takes the price, gives the loot and writes both into the result. The
  // result's player record must already exist.
  void One(const TeamPosInfo& own, BattleResult& result) {
    const GateLoot& loot = elite_ ? *gate_.elite : *gate_.normal;
    me_.Take(Award::TYPE_PLAYER_ENERGY, 0, Gates::Energy(me_, elite_));
    if (elite_) ++Gates::Today(me_, gate_.gateId).tryTime;
    Player& p = *me_.player;
    // Noted before GainExp, which may change the level; the new values are read after it.
    result.player->oldLevel = p.level, result.player->oldExp = p.exp, result.player->oldFullExp = p.levelMaxExp;
    result.exp = loot.exp, result.gold = loot.gold;
    me_.Give(Award::TYPE_GOLD, 0, loot.gold);
    me_.GainExp(loot.exp);
    result.player->newLevel = p.level, result.player->newExp = p.exp, result.player->newFullExp = p.levelMaxExp;
    // A fighter for whom this player has no role gains nothing and is left out of the result.
    for (const Rec<Attacker>& fighter : own.attackers)
      if (auto role = Growth::RoleOf(me_, fighter->roleId))
        result.roles.push_back(Growth::GainExp(me_, *role, loot.roleExp));
    result.list = Drops(loot);
    ++count_;
  }
  // Needs result.star to be set. The first victory at a gate creates its record.
  void TakeStars(BattleResult& result) {
    Rec<SectionInfo> gate = Gates::Won(me_, gate_.gateId);
    if (!gate) {
      gate = New<SectionInfo>();
      gate->gateId = gate_.gateId;
      me_.extra->career->careerInfo.push_back(gate);
    }
    // A reference to the star field of the chosen mode, so that the assignment below changes the
    // player's record itself.
    auto& stars = (*gate).*Gates::StarOf(elite_);
    result.oldStar = stars;
    // Stars never fall: with 3 before and 2 now, both the record and newStar stay 3.
    result.newStar = stars = std::max<int>(stars, result.star);
    PlayerCareer& career = *me_.extra->career;
    int32_t& furthest = elite_ ? career.maxEliteGateId : career.maxGateId;
    // Winning an earlier gate again does not move the furthest gate back.
    furthest = std::max(furthest, gate_.gateId);
    me_.pushes.PushPlayerCareer(me_.extra->career);
  }
  ~Victories() {
    // One report covers the whole lifetime: a sweep of ten tells a single deed with count 10, and
    // no victory tells none.
    if (count_) me_.Did(elite_ ? Deed::WonElite : Deed::WonGate, count_, gate_.gateId);
  }
  int RoleExp() const { return (elite_ ? gate_.elite : gate_.normal)->roleExp; }

 private:
  // The first thing that lies at a gate is certain, what falls everywhere is rare. A festival brings more of that, and for a
  // while everything comes twice.
  List<Award> Drops(const GateLoot& loot) {
    List<Award> things, given;
    // The list is empty only for the first award, which therefore skips the roll.
    for (const auto& award : loot.itemList)
      if (things.empty() || Random::Int(0, 100) < kDropChance) things.push_back(award);
    const int chance = Activity::Runs(me_, ActivityControl::TYPE_节日活动) ? kFestivalChance : kWorldDropChance;
    for (const Rec<Award>& award : me_.extra->gameWorldConfig->worldLootAward)
      if (Random::Int(0, 100) < chance) things.push_back(award);
    const int times = Activity::Runs(me_, ActivityControl::TYPE_掉落翻倍) ? 2 : 1;
    // Doubling applies to the gate's loot and the world's alike. The result lists what Give
    // returned, not the table's awards.
    for (const Rec<Award>& award : things)
      given.push_back(me_.Give(award->type, award->itemId, int64_t{award->num} * times));
    return given;
  }
  Account& me_;
  const GateDefine& gate_;
  const bool elite_;
  int count_ = 0;
};

// --- Battles

auto Ended(Account& me, const RunningBattle& battle) {
  // The callback holds references to the account and the battle, so it must not outlive them. Next
  // and Revive use it while their local battle still exists.
  return [&me, &battle](BattleField& last) {
    if (!last.record->leftWin) return;
    const int gate = static_cast<int>(battle.What(kGate)), pet = static_cast<int>(battle.What(kPet));
    Victories victory(me, gate, static_cast<int>(battle.What(kMode)));
    // The stars come first, because TakeStars reads them from the result.
    last.result->star = Battle::Stars(battle.Own());
    victory.TakeStars(*last.result);
    victory.One(battle.Own(), *last.result);
    if (auto place = WildPets::Take(me, gate, pet)) last.result->petAward = WildPets::Catch(me, *place);
  };
}
Rec<BattleField> Next(Account& me, int64_t progressId, int wave, int petId) {
  // Nothing is kept between requests in this function; the battle is found again by its kind and
  // progress id.
  RunningBattle battle(me, kKind, progressId);
  return battle.Next(wave, petId, Ended(me, battle));
}
Rec<BattleField> Revive(Account& me, int64_t progressId) {
  RunningBattle battle(me, kKind, progressId);
  return battle.Revive(Ended(me, battle));
}

// The guide leads to a pet of its own, which waits nowhere else.
Rec<BattlePosInfo> FirstPet(Account& me, int gateId, int mode, int64_t helper, int npcPetId) {
  // Refused for an unknown pet, and once the guide's radar step is done.
  if (!XmlSysConfig::FindPetConfigById(npcPetId) || me.extra->playerGuide->radar == Guide::kDone)
    throw Refused{kNoSuchPet, ""};
  const Rec<BattlePosInfo> lineUps = Start(me, gateId, mode, helper, npcPetId);
  // Only after Start has succeeded, so that a refused battle leaves no pet waiting. Ended fetches
  // it with WildPets::Take after a victory.
  WildPets::Wait(me, gateId, npcPetId);
  return lineUps;
}

// --- Sweeping

void NeedToSweep(Account& me, int gateId, int mode, int count) {
  // Throws unless the whole count can be paid for, so that a sweep does not stop halfway for lack
  // of energy or tries.
  const bool elite = mode == PlayerCareer::MODE_ELITE;
  Gates::Need(me, gateId, elite);
  if (Gates::Stars(me, gateId, elite) < kStarsToSweep) throw Refused{kNotYetSweeping, ""};
  if (elite) Gates::NeedTries(me, gateId, count);
  me.Need(Award::TYPE_PLAYER_ENERGY, 0, int64_t{count} * Gates::Energy(me, elite));  // all or none
}
// The team is lined up once for all repetitions, and one Victories object serves them all.
// TakeStars is not called, so sweeping leaves the stars as they are.
List<BattleField> Sweep(Account& me, int gateId, int mode, int count) {
  NeedToSweep(me, gateId, mode, count);
  const Rec<TeamPosInfo> own = Battle::LineUp(me);
  Victories victories(me, gateId, mode);
  List<BattleField> all;
  for (int i = 0; i < count; ++i) {
    auto field = New<BattleField>();
    field->terminal = true;
    field->record = New<BattleRecord>(), field->record->leftWin = true;
    field->result = New<BattleResult>(), field->result->leftWin = true;
    field->result->player = New<LevelAndExp>();
    victories.One(*own, *field->result);
    // Only an entry in the result: One has already given the fighters this experience.
    field->result->list.push_back(MakeAward(Award::TYPE_ROLE_EXP, 0, victories.RoleExp()));
    all.push_back(field);
  }
  return all;
}

// More than ten at once need a VIP level that allows it, or an advertisement that was watched for them.
List<BattleField> MultiWipe(Account& me, int gateId, int mode, int count, int recordId) {
  constexpr int kForEverybody = 10, kMost = 10000;
  // Also keeps the multiplication by the energy and the number of results within bounds.
  if (count < 1 || count > kMost) throw Refused{Gates::kNoGate, ""};
  const Rec<VipConst> vip = XmlSysConfig::FindVipByLevel(me.player->vipLevel);
  if (count > kForEverybody && !(vip && vip->multiWipe)) {
    // The first row that allows it supplies the level sent with the refusal, or 0 if there is
    // none.
    const auto first = XmlSysConfig::VipConst().Find([](auto& row) { return row->multiWipe > 0; });
    if (!recordId) throw Refused{kVipIsLow, std::to_string(first ? first->vipLevel : 0)};
    // Sweep checks the same again, but here the check must come before Ads::Use, so that a refused
    // sweep does not use up the advertisement.
    NeedToSweep(me, gateId, mode, count);
    Ads::Use(me, recordId);
  }
  return Sweep(me, gateId, mode, count);
}

// --- What the developers' scene writes down: a battle of three waves, the first of which is won

void Prepare(Account& me, Prepared as) {
  constexpr int64_t kRecorded = 7863;
  constexpr int kGateId = 1, kWaves = 3;
  if (as < Prepared::Level60) return;
  RunningBattle::Setup battle{
      .kind = kKind, .what = {kGateId, PlayerCareer::MODE_NORMAL, 0}, .own = Battle::LineUp(me)};
  List<NpcRole> monsters = XmlSysConfig::ShowNpcRole(kGateId, PlayerCareer::MODE_NORMAL);
  // Only the first wave's monsters remain, and the loop below lines them up three times.
  monsters.RemoveIf([](auto& m) { return m->wave != 1; });
  for (int i = 0; i < kWaves; ++i) battle.waves.push_back(Battle::LineUp(monsters));
  // The new battle gets a fixed progress id, so that recorded requests can name it.
  RunningBattle::Begin(me, battle)->progressId = kRecorded;
  auto first = New<BattleField>();
  first->wave = 1, first->record = New<BattleRecord>(), first->record->leftWin = true;
  // Kept as the battle's latest wave, already won.
  me.kept.Get<Rec<BattleField>>("battle.wave") = first;
}

const Feature battle(
    [](Functions& f) {
      f.On(&ReqBattle::StartFight, &Start);
      f.On(&ReqBattle::PveNext, &Next);
      f.On(&ReqBattle::PveRevive, &Revive);
      f.On(&ReqDailyInviteInfo::BattleFailShareRevive, &Revive);
      f.On(&ReqGuide::FirstPetBattle, &FirstPet);
      // A single sweep is a count of 1, so the list has exactly one element to return.
      f.On(&ReqBattle::Wipe, [](Account& me, int gate, int mode) { return Sweep(me, gate, mode, 1)[0]; });
      f.On(&ReqBattle::MultiWipe, &MultiWipe);
    },
    &Prepare, 100);  // when his characters are there
}  // namespace
}  // namespace server
