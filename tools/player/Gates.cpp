#include <set>

#include "config/ItemIds.h"
#include "engine/Texts.h"
#include "requests/ReqBattle.h"
#include "requests/ReqPet.h"
#include "server/features/Gates.h"
#include "server/game/Growth.h"
#include "server/game/Tables.h"
#include "tools/player/Gamer.h"

// The story: new gates as far as he gets, then old ones again for what he needs.
namespace server {
constexpr int kNormal = PlayerCareer::MODE_NORMAL, kElite = PlayerCareer::MODE_ELITE;

bool Gamer::WinsGate(int gate, int mode, int64_t helper, int pet) {
  const auto begun = Ask(&ReqBattle::StartFight, gate, mode, helper, pet);
  if (!begun) return false;
  const auto [lines] = *begun;
  for (int wave = 1; wave <= lines->right.size(); ++wave)
    if (const auto field = Get(&ReqBattle::PveNext, lines->progressId, wave, wave == 1 ? BestPet() : 0);
        !field || !field->record->leftWin)
      return false;
  return true;
}

// After a defeat he grows and tries again with a friend's help. None: he has no time or no energy for it.
std::optional<bool> Gamer::Conquers(int gate, int mode) {
  for (bool again : {false, true}) {
    if (me_.player->energy < Gates::Energy(me_, mode == kElite) || !Spend(kBattle)) return {};
    const auto helper = me_.extra->helpList.Find([](auto& one) { return !one->isHelp; });
    if (WinsGate(gate, mode, again && helper ? helper->playerId : 0)) return true;
    Grow();
  }
  ++today.losses;
  return false;
}

void Gamer::Advance() {
  PlayerCareer& career = *me_.extra->career;
  while (!stuck_) {
    const int gate = career.maxGateId + 1;
    const auto row = XmlSysConfig::SingleGateDefine(gate);
    // The map covers a chapter up to the level of its last gate.
    if (!row || Level() < XmlSysConfig::SingleGateDefine(row->sectionMaxGateId)->level) break;
    if (row->innerId == 1 && gate > seen_) ++today.chapters, seen_ = gate;
    const auto won = Conquers(gate, kNormal);
    if (!won) return;
    stuck_ = !*won;
  }
  while (!stuckElite_) {
    const int gate = career.maxEliteGateId + 1;
    const auto row = XmlSysConfig::SingleGateDefine(gate);
    if (!row || career.maxGateId < row->sectionMaxGateId) break;
    const auto won = Conquers(gate, kElite);
    if (!won) return;
    stuckElite_ = !*won;
  }
}

// --- Old gates again

// What he gains may open the next chapter at once.
bool Gamer::Repeats(int gate, int mode) {
  constexpr int kSweep = 2;
  if (left_ < kSweep || Gates::Stars(me_, gate, mode == kElite) < 3 || !Ask(&ReqBattle::Wipe, gate, mode)) return false;
  Spend(kSweep);
  ++today.repeats;
  Advance();
  return true;
}

void Gamer::Repeat() {
  Advance();
  if (habits_.raises)
    for (auto [piece, count] : PiecesForGrade()) RepeatForPiece(piece, Has(piece) + count);
  constexpr int kMuchEnergy = 200;
  const int material = ScarceMaterial();
  auto drops = [=](const GateLoot& loot) {
    return loot.itemList.Find([=](auto& award) { return award->itemId == material; });
  };
  auto wanted = [this](int piece) {
    const int role = ItemIds::RoleOfCard(piece);
    return InTeam(role) || !Growth::RoleOf(me_, role);
  };
  PlayerCareer& career = *me_.extra->career;
  for (int gate = career.maxEliteGateId; gate > 0; --gate) {
    const GateLoot& loot = *XmlSysConfig::SingleGateDefine(gate)->elite;
    if (drops(loot) || (me_.player->energy > kMuchEnergy && wanted(loot.itemList[0]->itemId)))
      while (Repeats(gate, kElite)) {}
  }
  int best = 0;  // the highest one that drops it, or else the highest
  for (int gate = career.maxGateId; gate > 0 && !(best && drops(*XmlSysConfig::SingleGateDefine(best)->normal)); --gate)
    if (Gates::Stars(me_, gate, false) >= 3 && (!best || drops(*XmlSysConfig::SingleGateDefine(gate)->normal)))
      best = gate;
  while (Repeats(best, kNormal)) {}
}

void Gamer::RepeatForPiece(int piece, int64_t until) {
  for (int gate = me_.extra->career->maxEliteGateId; gate > 0 && Has(piece) < until; --gate)
    if (XmlSysConfig::SingleGateDefine(gate)->elite->itemList[0]->itemId == piece)
      while (Has(piece) < until && Repeats(gate, kElite)) {}
}

// Whom nothing but pieces holds back from her next grade, and the fewest: how many of each
std::map<int, int64_t> Gamer::PiecesForGrade() const {
  std::map<int, int64_t> pieces;
  double fewest = 0;
  for (const Rec<PlayerRole>& role : me_.extra->fighters) {
    const int card = ItemIds::CardOfRole(role->roleId);
    const auto price = XmlSysConfig::ShowFuncMall(FuncMall::JINJIE + std::to_string(role->rebirth));
    const auto recipe = XmlSysConfig::CombineList().Find([=](auto& row) { return row->id == card; });
    const std::vector<int> costs = Texts::Ints(price ? price->extra : "");  // cards, star stones, gold, grade stones
    constexpr int kGradeStone = 89;
    if (costs.size() < 4 || !recipe || Has(6990 + 10 * role->starType) < costs[1] || me_.player->gold < 2 * costs[2] ||
        Has(kGradeStone) < costs[3])
      continue;
    std::map<int, int64_t> lacks;
    double sum = 0;
    for (const Rec<Award>& part : recipe->baseInfo)
      if (const int64_t count = (costs[0] - Has(card)) * part->num - Has(part->itemId); count > 0)
        lacks[part->itemId] = count, sum += static_cast<double>(count);
    if (InTeam(role->roleId)) sum /= 2;
    if (sum > 0 && (pieces.empty() || sum < fewest)) fewest = sum, pieces = lacks;
  }
  return pieces;
}

// What the team's equipment lacks most for its next levels
int Gamer::ScarceMaterial() const {
  std::map<int, int> needs;
  constexpr int kLevels = 3;
  for (int role : Team())
    for (int kind = 1; kind <= Growth::kKinds; ++kind)
      for (int more = 0; more < kLevels; ++more)
        if (auto row = XmlSysConfig::RoleEquip(kind, Growth::Equip(me_, role, kind).level + more))
          for (const Rec<Award>& award : row->upgrade) needs[award->itemId] += award->num;
  return std::ranges::min_element(needs, {},
                                  [this](auto& need) { return static_cast<double>(Has(need.first)) / need.second; })
      ->first;
}

// --- Pets live at gates that he has won.

void Gamer::CatchPets() {
  if (Closed("radar")) return;
  Ask(&ReqPet::Show);
  do {
    for (const Rec<PlaceInfo>& place : List<PlaceInfo>(me_.extra->petPlace->petInfoList))
      if (me_.player->energy >= Gates::Energy(me_, false) && Spend(kBattle))
        WinsGate(place->gateId, kNormal, 0, place->petId);
  } while (Ask(&ReqPet::Search));
  List<int32_t> three;
  for (const Rec<PlayerPet>& pet : me_.extra->petList)
    if (three.size() < 3) three.push_back(pet->petId);
  Ask(&ReqPet::SaveBattleArray, three);
}
}  // namespace server
