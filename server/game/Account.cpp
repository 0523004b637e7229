/*
 * Keeps the books of what an account owns: counting, taking, giving, and telling the client. An
 * award type leads to a field of the player through Purses, to a stack in the bag, or to a giver
 * that a feature registered with OnGive. Take has Need check the amount before anything is
 * subtracted, while Give adds and caps. Both note what they touched, and PushChanges later sends
 * it in one go, so many changes in a request make one push of each kind.
 */
#include "server/game/Account.h"

#include "engine/Clock.h"
#include "engine/Texts.h"
#include "server/game/Others.h"
#include "server/game/Rules.h"
#include "server/game/Tables.h"

namespace server {
namespace {
// What lies in a field of the player's own record, and the code for having too little of it.
struct Purse {
  // Returns a reference, so one entry serves for reading as well as for adding and subtracting.
  int32_t& (*amount)(const Account& me);
  int code;
};
template <int32_t Player::* field>
int32_t& In(const Account& me) {
  return (*me.player).*field;
}
std::map<int, Purse>& Purses() {
  // Built at the first call, so OnCount can add to it at any time, even while other files' static
  // objects are being set up.
  static std::map<int, Purse> purses{
      {Award::TYPE_APPLE, {In<&Player::apple>, 20003}},
      {Award::TYPE_DIAMOND, {In<&Player::diamond>, 10009}},
      {Award::TYPE_GOLD, {In<&Player::gold>, 10007}},
      {Award::TYPE_PLAYER_ENERGY, {In<&Player::energy>, 30002}},
      {Award::TYPE_SCORE, {In<&Player::score>, 90003}},
      {Award::TYPE_BIND_DIAMOND, {In<&Player::bindDiamond>, 10009}},
      {Award::TYPE_FRIENDSHIP_MEDAL, {In<&Player::friendshipMedal>, 10150}},
      {Award::TYPE_PVP_MATCH_TOKEN, {In<&Player::pvpMatchToken>, 10115}},
      {Award::TYPE_LEAGUE_CONTRIBUTION, {In<&Player::leagueContribution>, 10117}},
      {Award::TYPE_LEAGUE_PERSON_CONTRIBUTION, {In<&Player::personContribution>, 201979}},
      {Award::TYPE_SUPER_SCORE, {In<&Player::superScore>, 90004}},
      {Award::TYPE_POWER, {In<&Player::power>, 40032}},
  };
  return purses;
}
const Purse* FindPurse(int type) {
  auto found = Purses().find(type);
  return found == Purses().end() ? nullptr : &found->second;
}

// What is paid with, by a MallConst cost type.
struct Cost {
  int costType, type, itemId = 0;
};
// Pay goes by the first number. TYPE_PERMIT_PERTAL has no purse in the table above and needs one
// from OnCount, else Count gives 0 and Need refuses. In the last row the cost type is the item's
// own id.
constexpr Cost kCosts[] = {
    {MallConst::COST_TYPE_DIAMOND, Award::TYPE_DIAMOND},
    {MallConst::COST_TYPE_GOLD, Award::TYPE_GOLD},
    {MallConst::COST_TYPE_SCORE, Award::TYPE_SCORE},
    {MallConst::COST_TYPE_BIND_DIAMOND, Award::TYPE_BIND_DIAMOND},
    {MallConst::COST_TYPE_FRIENDSHIP, Award::TYPE_FRIENDSHIP_MEDAL},
    {MallConst::COST_TYPE_LEAGUE, Award::TYPE_LEAGUE_CONTRIBUTION},
    {MallConst::COST_TYPE_PERSON_LEAGUE, Award::TYPE_LEAGUE_PERSON_CONTRIBUTION},
    {MallConst::COST_TYPE__SUPER_SCORE, Award::TYPE_SUPER_SCORE},
    {Award::TYPE_PERMIT_PERTAL, Award::TYPE_PERMIT_PERTAL},
    {ItemConst::ITEM_梦幻晶尘, Award::TYPE_ITEM, ItemConst::ITEM_梦幻晶尘},
};
// Spending these is a deed.
constexpr std::pair<int, Deed> kSpending[] = {{Award::TYPE_DIAMOND, Deed::SpentDiamonds},
                                              {Award::TYPE_GOLD, Deed::SpentGold},
                                              {Award::TYPE_PLAYER_ENERGY, Deed::SpentEnergy}};

// Clients list no stacks of the kind of fragments; as materials they stand in the bag's tab for fragments.
uint8_t KindOfStack(const ItemBase& item) {
  return item.itemType == ItemBase::ITEM_TYPE_DEBRIS ? ItemBase::ITEM_TYPE_STUFF : item.itemType;
}

std::map<int, void (*)(Account&, Award&)>& Givers() {
  static std::map<int, void (*)(Account&, Award&)> givers;
  return givers;
}
}  // namespace

Rec<Award> MakeAward(int type, int itemId, int64_t num) {
  auto award = New<Award>();
  award->type = type, award->itemId = itemId, award->num = static_cast<int32_t>(num);
  return award;
}

std::string WriteAwards(const List<Award>& awards, const std::function<int64_t(int64_t)>& part) {
  std::map<std::pair<int, int>, int64_t> sums;
  // Sums equal things first and applies part to the sum. If part halves, 3 and 5 of a thing give 8
  // / 2 = 4, where halving each would give 1 + 2 = 3. What comes to 0 is left out.
  for (const Rec<Award>& award : awards) sums[{award->type, award->itemId}] += award->num;
  std::string text;
  for (auto& [thing, all] : sums)
    if (const int64_t num = part(all))
      text += fmt::format("{}{},{},{}", text.empty() ? "" : ";", thing.first, thing.second, num);
  return text;
}

List<Award> ReadAwards(std::string_view text) {
  List<Award> awards;
  for (std::vector<int>& row : Texts::IntRows(text)) {
    // Fills a short row with zeros and cuts a long one: "5,7" becomes type 5, item 7, num 0.
    row.resize(3);
    awards.push_back(MakeAward(row[0], row[1], row[2]));
  }
  return awards;
}

Rec<Pack> Account::Goods(int itemId) const {
  return extra->packList.Find([&](auto& pack) { return pack && pack->goodsId == itemId; });
}

int64_t Account::Count(int type, int itemId) const {
  // For a type with a purse the itemId does not matter.
  if (const Purse* purse = FindPurse(type)) return purse->amount(*this);
  if (type != Award::TYPE_ITEM) return 0;
  Rec<Pack> pack = Goods(itemId);
  return pack ? pack->goodsCount : 0;
}

void Account::Need(int type, int itemId, int64_t num) const {
  // Taking a negative number would add to the account, so it is refused first.
  if (num < 0) throw Refused{99001, ""};
  if (Count(type, itemId) >= num) return;
  const Purse* purse = FindPurse(type);
  // A purse has its own code; for an item the code is shared, and the text names which one is
  // lacking.
  throw Refused{purse ? purse->code : 20003, purse ? "" : std::to_string(itemId)};
}

void Account::Take(int type, int itemId, int64_t num) {
  // Throws if there is too little, so below this the amount covers num and cannot fall under 0.
  Need(type, itemId, num);
  if (const Purse* purse = FindPurse(type)) {
    purse->amount(*this) -= static_cast<int32_t>(num);
    PlayerChanged();
    // A price of 0 is no spending and reports no deed.
    for (auto [kind, deed] : kSpending)
      if (kind == type && num > 0) Did(deed, num);
    return;
  }
  Rec<Pack> pack = Goods(itemId);
  if (!pack) return;  // nothing of it was asked for
  // A stack that comes to 0 stays in the list, and the client is told of the 0.
  pack->goodsCount -= static_cast<int32_t>(num);
  Changed(pack);
}

void Account::Pay(int mallCostType, int64_t num) {
  for (const Cost& cost : kCosts)
    if (cost.costType == mallCostType) return Take(cost.type, cost.itemId, num);
  throw Refused{99001, "no such currency"};
}

void Account::OnGive(int type, void (*give)(Account&, Award&)) { Givers()[type] = give; }
// Replaces an entry the type already has. Count, Need and Take then work on that field, while Give
// still prefers a giver from OnGive.
void Account::OnCount(int type, int code, int32_t& (*purse)(const Account&)) { Purses()[type] = {purse, code}; }
bool Account::Online() const { return connected || (Others::Is(id) && Others::Online(id)); }

// Whoever has the most that can be counted keeps it.
static void Add(int32_t& amount, int64_t more) {
  // Adds in 64 bits, so 2147483600 + 100 stops at 2147483647 and does not turn negative.
  amount = static_cast<int32_t>(std::min<int64_t>(amount + more, std::numeric_limits<int32_t>::max()));
}

Rec<Award> Account::Give(int type, int itemId, int64_t num) {
  auto award = MakeAward(type, itemId, num);
  // A registered giver goes before all else. It gets the award itself and may change it, and the
  // caller receives it as changed.
  if (auto giver = Givers().find(type); giver != Givers().end()) {
    giver->second(*this, *award);
  } else if (const Purse* purse = FindPurse(type)) {
    Add(purse->amount(*this), award->num);
    PlayerChanged();
  } else if (type == Award::TYPE_PLAYER_EXP) {
    GainExp(num);
  } else if (type == Award::TYPE_ITEM) {
    Rec<Pack> pack = Goods(itemId);
    if (!pack) {
      pack = New<Pack>();
      pack->goodsId = itemId;
      extra->packList.push_back(pack);
    }
    // The kind is set anew at each gift, also for stacks that were there before. An item not in
    // the dictionary leaves it untouched.
    if (auto item = XmlSysConfig::ItemDict().find(itemId); item != XmlSysConfig::ItemDict().end())
      pack->goodsType = KindOfStack(*item->second);
    Add(pack->goodsCount, award->num);
    Changed(pack);
  }
  return award;
}

List<Award> Account::Give(const List<Award>& awards) {
  List<Award> given;
  for (const Rec<Award>& a : awards)
    if (a) given.push_back(Give(a->type, a->itemId, a->num));
  return given;
}

List<Award> Account::GiveText(std::string_view awards) { return Give(ReadAwards(awards)); }

void Account::GainExp(int64_t exp) {
  Player& p = *player;
  p.exp += static_cast<int32_t>(exp);
  // One gift can bring several levels. If level 5 asks 100 and level 6 asks 150, then 280 at level
  // 5 leads to level 7 with 30 left over. At MAX_LEVEL experience just adds up.
  while (p.level < Player::MAX_LEVEL && p.exp >= Rules::ExpOfLevel(p.level)) {
    p.exp -= Rules::ExpOfLevel(p.level);
    ++p.level;
    p.energy += Rules::kEnergyOfLevelUp;
  }
  // Read after the loop, as it belongs to the level now reached.
  p.levelMaxExp = Rules::ExpOfLevel(p.level);
  PlayerChanged();
}

void Account::RecoverEnergy() {
  Player& p = *player;
  int64_t now = Clock::DeviceMs(), each = p.engeryRecover * 1000LL;
  // Without this the time gone by would be negative, and so would the points.
  if (now < p.lastEnergyRecoverTime) p.lastEnergyRecoverTime = now, PlayerChanged();  // the clock ran ahead for a while
  if (each <= 0) return;
  int64_t points = (now - p.lastEnergyRecoverTime) / each;
  if (!points) return;
  // Moves on by whole points, so the rest of the time still counts: at 300000 ms a point, 700000
  // ms give 2 points and leave 100000 ms. It comes before the check for full energy, so time spent
  // full is not saved up.
  p.lastEnergyRecoverTime += points * each;
  // Energy above the maximum, as level-ups can leave it, is not cut down.
  if (p.energy >= Rules::MaxEnergy) return;
  p.energy = static_cast<int32_t>(std::min<int64_t>(p.energy + points, Rules::MaxEnergy));
  PlayerChanged();
}

void Account::Changed(const Rec<Pack>& pack) {
  // Compares the record and not its contents, so a stack changed several times is sent once, with
  // its last state.
  if (!packs_.Find([&](auto& p) { return p == pack; })) packs_.push_back(pack);
}

void Account::Changed(const Rec<PlayerRole>& role) {
  if (!roles_.Contains(role)) roles_.push_back(role);
}

void Account::AllChanged() {
  packs_ = extra->packList, roles_ = extra->fighters;
  PlayerChanged(), DailyChanged();
}

void Account::PushChanges() {
  // Takes the list out and leaves it empty, so the same changes are not sent again next time.
  if (!packs_.empty()) pushes.PushPackUpdate(std::exchange(packs_, {}));
  if (!roles_.empty()) pushes.PushRoleUpdate(std::exchange(roles_, {}));
  if (std::exchange(dailyChanged_, false)) pushes.PushDailyInfo(extra->dailyInfo);
  if (!std::exchange(playerChanged_, false)) return;
  // Stamped just before sending, so the client gets the time of this push.
  player->serverTime = Clock::DeviceMs();
  pushes.PushPlayerInfo(player);
}
}  // namespace server
