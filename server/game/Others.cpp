/*
 * Makes up the server's own players from nothing but their ids. Pick turns an id and a purpose
 * into the same number each time, so Level and Online need no account. Make builds the whole
 * account in a fixed order: player, team, pets, then what other features bring through Have.
 * Fighting and Profile describe any account, made up or real.
 */
#include "server/game/Others.h"

#include "server/game/Charm.h"
#include "server/game/Days.h"
#include "server/game/Growth.h"
#include "server/game/Rules.h"
#include "server/game/Tables.h"

namespace server::Others {
namespace {
// Every beginning goes with every end: a hundred names.
constexpr const char* kBeginnings[] = {"星河", "小鹿", "阿柚", "听雨", "晚风", "小满", "墨白", "青团", "南枝", "云朵"};
constexpr const char* kEnds[] = {"", "酱", "大人", "不加糖", "睡不醒", "在路上", "的猫", "同学", "与海", "掉线了"};
enum Purpose { kSex, kLevel, kVip, kGrade, kTeam, kPet, kGrowth, kHour };

std::vector<Have::Bring>& Bringers() {
  static std::vector<Have::Bring> all;
  return all;
}

void GiveTeam(Account& me, int level) {
  List<RoleConfig> all;
  for (const Rec<RoleConfig>& row : XmlSysConfig::RoleList())
    if (row->display) all.push_back(row);
  PlayerExtra& x = *me.extra;
  // Level 14 gives 5 characters, level 15 gives 6 and level 60 gives 9, but no more than there are
  // to choose from.
  const int count = std::min(all.size(), level < 15 ? 3 + level / 5 : 6 + level / 20);
  for (int i = 0; i < count; ++i) {
    // The range shrinks with the list, from which each choice is erased below, so nobody comes
    // twice.
    const int at = Pick(me.id, kTeam + 100 * i, 0, all.size());
    // Level 60 gives 5, less or more by one at most, within the limits.
    const int grade = std::clamp(level / 12 + Pick(me.id, kGrade + i, -1, 2), 0, PlayerRole::MAX_REBIRTH);
    if (auto role = Rules::MakeRole(all[at]->id, level, grade)) Growth::Join(me, role), Growth::Train(me, *role);
    all.erase(all.begin() + at);
  }
  for (int place = 0; place < std::min(x.fighters.size(), 6); ++place)
    x.playerDefaultRole->rIds[place] = x.playerDefendRole->rIds[place] = x.fighters[place]->roleId;
}

void GivePets(Account& me, int level) {
  const List<PetConfig>& pets = XmlSysConfig::PetConfig();
  for (int i = 0; i < std::min(level / 15 + 1, pets.size()); ++i) {
    auto pet = New<PlayerPet>();
    // Starts at a drawn pet and goes on in a circle, so none repeats: of 8 pets, starting at 6,
    // five are 6, 7, 0, 1, 2.
    pet->petId = pets[(Pick(me.id, kPet, 0, pets.size()) + i) % pets.size()]->id;
    pet->growth = Pick(me.id, kGrowth + i, 1, 10 + level), pet->quality = 1 + Pick(me.id, kGrowth - i, 0, 5);
    me.extra->petList.push_back(pet);
  }
}
}  // namespace

Have::Have(Bring bring) { Bringers().push_back(bring); }

// From is included, below is not: -1 and 2 give -1, 0 or 1. An empty range gives from. The sums
// are unsigned, so that overflow merely wraps round.
int Pick(int64_t id, int purpose, int from, int below) {
  uint64_t n = static_cast<uint64_t>(id) * 0x9E3779B97F4A7C15 + static_cast<uint64_t>(purpose) * 0xBF58476D1CE4E5B9;
  n = (n ^ (n >> 31)) * 0x94D049BB133111EB;
  return below <= from ? from : from + static_cast<int>((n >> 33) % static_cast<uint64_t>(below - from));
}

std::vector<int64_t> All() {
  std::vector<int64_t> all;
  for (int64_t id = kFirst; id <= kLast; ++id) all.push_back(id);
  return all;
}

std::unique_ptr<Account> Make(World& world, int64_t id) {
  // Before anything else, as characters and pets are drawn from the tables.
  NeedTables();
  auto other = std::make_unique<Account>(world, id);
  other->player = New<Player>(), other->extra = Filled<PlayerExtra>();
  Player& p = *other->player;
  const int n = static_cast<int>(id - kFirst);
  // For each beginning n / 10 runs through all ends, so a hundred ids in a row get different
  // names; adding n gives neighbours different ends. 23 takes beginning 3 and end (2 + 23) % 10 =
  // 5.
  p.playerId = id, p.serverId = 1, p.name = std::string(kBeginnings[n % 10]) + kEnds[(n / 10 + n) % 10];
  p.sex = Pick(id, kSex, 0, 2), p.level = Level(id), p.vipLevel = Pick(id, kVip, 0, 8);
  p.levelMaxExp = Rules::ExpOfLevel(p.level), p.energy = Rules::MaxEnergy;
  p.engeryRecover = Rules::kEnergySeconds, p.friendCountMax = 50;
  PlayerExtra& x = *other->extra;
  // Before GiveTeam, which writes into these places by index.
  x.playerDefaultRole->rIds.resize(6), x.playerDefaultRole->gIds.resize(6), x.playerDefendRole->rIds.resize(6);
  GiveTeam(*other, p.level), GivePets(*other, p.level);
  p.head = x.fighters.empty() ? 1 : x.fighters[0]->roleId;
  if (p.vipLevel > 2) x.vip->monthCard = Days::At(Days::Today() + 30);
  if (p.vipLevel > 5) x.vip->extremeCard = Days::At(Days::Today() + 36500);
  // After team and level are there, so that features can build on them.
  for (Have::Bring bring : Bringers()) bring(*other);
  Charm::Look(*other);
  return other;
}

// From 6 to 100. 37 and 95 share no factor, so 95 ids in a row all differ: the one at 3 gets 6 +
// 111 % 95 = 22.
int Level(int64_t id) { return 6 + static_cast<int>(id - kFirst) * 37 % 95; }

// About one in three, drawn anew each hour; the pattern repeats after 1000 hours.
bool Online(int64_t id) { return Pick(id, kHour + static_cast<int>(World::Now() / Days::kHour % 1000), 0, 3) == 0; }

int Fighting(const Account& who) { return Growth::Power(who, who.extra->playerDefaultRole->rIds); }

Rec<OtherPlayer> Profile(const Account& who) { return Profile(who, who.extra->playerDefaultRole->rIds); }
Rec<OtherPlayer> Profile(const Account& who, const List<int32_t>& team) {
  const Player& p = *who.player;
  auto seen = New<OtherPlayer>();
  seen->playerId = who.id, seen->name = p.name, seen->sex = p.sex, seen->vipLevel = p.vipLevel, seen->level = p.level;
  // Always of the default team, even if another team is shown.
  seen->fighting = Fighting(who), seen->leagueName = p.leagueName, seen->leagueId = p.leagueId, seen->title = p.title;
  seen->faceTotal = p.face, seen->faceLevel = p.faceLevel;
  seen->head = p.head, seen->headFrame = p.headFrame, seen->headPlus = p.headPlus, seen->bg = p.bg;
  for (int id : team) {
    auto role = who.extra->fighters.Find([&](auto& r) { return r->roleId == id; });
    auto tiny = role ? New<TinyPlayerRole>() : nullptr;
    if (role) {
      tiny->roleId = role->roleId, tiny->level = role->level, tiny->rebirth = role->rebirth;
      tiny->fighting = role->attr->fighting, tiny->starType = role->starType;
    }
    // An empty place or an unknown character goes in as null, so that the list keeps the team's
    // places.
    seen->list.push_back(tiny);
  }
  seen->petList = who.extra->petList;
  const Vip& vip = *who.extra->vip;
  // The flags carry no names, so their order is their meaning.
  for (int64_t end : {vip.monthCard, vip.secondAwardCard, vip.extremeCard, vip.blueCard, vip.greenCard, vip.redCard})
    seen->cardList.push_back(end > World::Now());
  return seen;
}
}  // namespace server::Others
