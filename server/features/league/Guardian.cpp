/*
 * Keeps a guardian for each league, with its equipment and the looks it owns, all held in the
 * league's kept data and made when first asked for. Requests of members reach it through Mine,
 * which checks membership or office. Gifts of things go through Inject, which changes a level and
 * its progress in place; the caller then works out anew whatever depends on that level. Diamonds
 * pay for names, looks and the unlocking of powers. At the end, a hook on battles turns the
 * guardian's level and its powers into attributes for the league's members.
 */
#include "server/features/league/Guardian.h"

#include "engine/Texts.h"
#include "requests/ReqLeagueMonster.h"
#include "server/game/Battle.h"
#include "server/game/Feature.h"
#include "server/game/Leagues.h"
#include "server/game/Rules.h"
#include "server/game/Tables.h"
#include "server/game/Written.h"

namespace server {
namespace {
enum Code {
  NoGuardian = 201950,
  HighestLevel = 201951,
  LookMissing = 201953,
  LookOwned = 201954,
  SkillUnknown = 201955,
  HighestSkill = 201957,
  HighestEquipment = 201958,
  PowerLocked = 201959,
  HighestPower = 201960,
  HighestGrade = 201961,
  BadName = 201962
};
constexpr int kRename = 300, kUnlock = 1000;  // diamonds
constexpr int kLongestName = 8;
constexpr int kThanks = 2;          // personal contribution for each thing that a member gives
constexpr int kLevelsOfLeague = 6;  // that a league's guardian has gained with each level of the league
constexpr int kPowers = 4, kFirstEquip = RoleEquipConf::TYPE_HELMET, kLastEquip = RoleEquipConf::TYPE_CLAW_COVER;

using Attr = PlayerRoleAttr;
using Conf = LeagueMonsterConfig;
// The places count from 0 while the columns begin at skill2, so place 0 is skill2 and place 4 is
// skill6. Places 0 to 3 and 4 to 7 are the two halves that SetSkill tells apart.
std::array<int, 8> SkillsOf(const Conf& row) {
  return {row.skill2, row.skill3, row.skill4, row.skill5, row.skill6, row.skill7, row.skill8, row.skill9};
}

Rec<LeagueMonsterMagicalConf> PowerRow(int type, int level) {
  return XmlSysConfig::LeagueMonsterMagicalConfigs().Find(
      [=](auto& row) { return row->type == type && row->level == level; });
}
// Asks for the row of the next level first, because the last row may carry a count although no
// level follows it. Inject takes the 0 as the end.
int FruitsOf(int level) {  // none at the highest level
  const auto& rows = XmlSysConfig::LeagueMonsterLevelConfig();
  if (!rows.Find([=](auto& row) { return row->lv == level + 1; })) return 0;
  const auto row = rows.Find([=](auto& r) { return r->lv == level; });
  return row ? row->itemCount : 0;
}

// --- What it can do

Rec<Attr> Base(const Conf& row, int level, int grade) {
  // The rates are parts of 10000: a base of 1500 at a rate of 12000 gives 1800. The product is
  // formed in 64 bits, so it can't overflow before the division. Without a row for this level and
  // grade the fresh attributes are returned as they are.
  auto attr = New<Attr>();
  const auto base =
      XmlSysConfig::LeagueMonsterBaseList().Find([=](auto& r) { return r->level == level && r->rebirth == grade; });
  if (!base) return attr;
  auto rated = [](int64_t value, int rate) { return static_cast<int32_t>(value * rate / 10000); };
  attr->attack = rated(base->attack, row.attackRate), attr->defence = rated(base->defence, row.defenceRate);
  attr->maxhp = rated(base->maxhp, row.maxHpRate), attr->speed = rated(base->speed, row.speedRate);
  attr->hit = rated(base->hit, row.hitRate), attr->hitRes = rated(base->hitRes, row.hitResRate);
  attr->crit = rated(base->crit, row.critRate), attr->critRes = rated(base->critRes, row.critResRate);
  return attr;
}
Rec<Attr> Worn(const List<LeagueMonsterEquip>& equips) {
  auto attr = New<Attr>();
  for (auto& equip : equips)
    if (auto row = XmlSysConfig::RoleEquip(equip->type, equip->level)) {
      attr->attack += row->attack, attr->defence += row->defence, attr->maxhp += row->hp, attr->speed += row->speed;
      attr->hit += row->hit, attr->hitRes += row->hitRes, attr->crit += row->crit, attr->critRes += row->critRes;
    }
  return attr;
}
// Must run after each change of level, grade, look or equipment, since the results are stored and
// not worked out on reading. The powers play no part here; they go straight to the members in
// battle. An unknown look leaves all the old values standing.
void WorkOut(LeagueMonster& monster, const List<LeagueMonsterEquip>& equips) {
  const auto row = XmlSysConfig::FindLeagueMonsterById(monster.monsterId);
  if (!row) return;
  monster.baseAttr = monster.basicAttr = Base(*row, monster.level, monster.rebirth);
  monster.equipAttr = Worn(equips);
  // A copy, so that adding the equipment leaves baseAttr without it.
  auto all = New<Attr>(*monster.baseAttr);
  const Attr& worn = *monster.equipAttr;
  all->attack += worn.attack, all->defence += worn.defence, all->maxhp += worn.maxhp, all->speed += worn.speed;
  all->hit += worn.hit, all->hitRes += worn.hitRes, all->crit += worn.crit, all->critRes += worn.critRes;
  monster.fighting = all->fighting = Rules::Fighting(*all);
  monster.attr = all;
  monster.levelMaxExp = FruitsOf(monster.level);
}

// Skill levels belong to places, not to skills: each place keeps its level and progress and gets
// the new look's skill. A guardian that fights with the skill at place 2 goes on with the new
// look's skill4, and the helping skill moves along in the same way.
void Wear(LeagueMonster& monster, const Conf& look) {
  const std::array<int, 8> skills = SkillsOf(look);
  auto& known = monster.monsterSkillInfos;
  auto placeOf = [&](int skill, size_t otherwise) {
    for (int i = 0; i < known.size(); ++i)
      if (known[i]->skillId == skill) return static_cast<size_t>(i);
    return otherwise;
  };
  // Must be found before the loop below overwrites the old skill ids. A new guardian knows no
  // skills yet and falls back to places 0 and 4, the first of each half.
  const size_t active = placeOf(monster.skillId, 0), buff = placeOf(monster.buffId, 4);
  for (size_t i = 0; i < skills.size(); ++i) {
    if (known.size() <= static_cast<int>(i)) known.push_back(New<MonsterSkillInfo>()), known.back()->level = 1;
    known[static_cast<int>(i)]->skillId = skills[i];
  }
  monster.skillId = skills[active], monster.buffId = skills[buff];
  monster.monsterId = look.id, monster.type = look.type;
}

// Appends one piece of each kind to `equips`, so the caller should pass an empty list. The pieces
// start at the guardian's own level, but at least at 1.
Rec<LeagueMonster> Make(const Conf& look, int level, List<LeagueMonsterEquip>& equips) {
  auto monster = Filled<LeagueMonster>();
  monster->name = look.name, monster->level = level;
  for (int type = 1; type <= kPowers; ++type) {
    monster->leagueMonsterRings.push_back(New<LeagueMonsterRing>());
    monster->leagueMonsterRings.back()->type = type;
  }
  for (int type = kFirstEquip; type <= kLastEquip; ++type) {
    equips.push_back(New<LeagueMonsterEquip>());
    equips.back()->type = type, equips.back()->level = std::max(level, 1);
  }
  // Wear sets the monsterId by which WorkOut finds its row, so it has to come first.
  Wear(*monster, look);
  WorkOut(*monster, equips);
  return monster;
}

List<LeagueMonsterSuits>& Looks(World& world, int64_t league) {
  return Leagues::Kept<List<LeagueMonsterSuits>>(world, league, "guardian.looks");
}
Rec<LeagueMonsterSuits> AddLook(World& world, int64_t league, const Conf& row) {
  auto suit = New<LeagueMonsterSuits>();
  suit->monsterId = row.id, suit->type = row.type;
  Looks(world, league).push_back(suit);
  return suit;
}
Rec<League> NeedLeague(World& world, int64_t id) {
  Rec<League> league = Leagues::Find(world, id);
  if (!league) throw Refused{NoGuardian, ""};
  return league;
}
}  // namespace

// Both members refer to the league's kept data, so what is changed through a Guardian lasts beyond
// it. A guardian that exists is taken as it is; the league's level matters just for a new one.
Guardian::Guardian(World& world, const Rec<League>& of)
    : monster_(Leagues::Kept<Rec<LeagueMonster>>(world, of->id, "guardian")),
      equips_(Leagues::Kept<List<LeagueMonsterEquip>>(world, of->id, "guardian.equips")) {
  if (monster_) return;
  const auto row = XmlSysConfig::FindLeagueMonsterById(of->leagueMonsterId);
  if (!row) throw Refused{NoGuardian, ""};
  // A league of level 1 gets a guardian of level 1, and one of level 5 gets 1 + 6 * 4 = 25.
  monster_ = Make(*row, 1 + kLevelsOfLeague * (of->level - 1), equips_);
  monster_->leagueId = of->id;
  // The first look counts as owned, so the league can put it on again after wearing another.
  AddLook(world, of->id, *row);
}
Guardian::Guardian(World& world, int64_t league) : Guardian(world, NeedLeague(world, league)) {}

Rec<LeagueMonsterEquip> Guardian::Equip(int type) const {
  auto equip = equips_.Find([=](auto& e) { return e->type == type; });
  if (!equip) throw Refused{HighestEquipment, ""};
  return equip;
}
void Guardian::Wear(const LeagueMonsterConfig& look) { server::Wear(*monster_, look), Look(); }
void Guardian::Look() const { WorkOut(*monster_, equips_); }

// Nothing is kept for a league here: the monster is new at each call, and its equipment goes into
// the caller's list.
Rec<LeagueMonster> Guardian::Wild(List<LeagueMonsterEquip>& equips) {
  constexpr int kLevel = 12;
  return Make(*XmlSysConfig::LeagueMonsterConfig()[0], kLevel, equips);
}

// --- What members do for it

namespace {
Guardian Mine(Account& me, int office = LeaguePlayer::LEAGUE_MEMBER) {
  return {me.world, Leagues::Need(me, office)->id};
}

// Raises as many steps as the things pay for; what is over waits for the next one. At the last step nothing more is taken.
// `need` tells how many a step takes, 0 at the end.
template <class Need>
void Inject(Account& me, int itemId, int count, int& level, int& exp, Code highest, Need need) {
  if (!need(level)) throw Refused{highest, ""};
  if (count < 1) throw Refused{99001, ""};
  // Asks for the whole count, even if less is taken in the end. It stands before the loop because
  // `level` and `exp` are the guardian's own fields and change at once.
  me.Need(Award::TYPE_ITEM, itemId, count);
  int64_t all = int64_t{exp} + count;
  while (const int next = need(level)) {
    if (all < next) break;
    all -= next, ++level;
  }
  // After the loop a need of 0 means that the last step is reached, where nothing can wait for a
  // next one.
  const int64_t over = need(level) ? 0 : all;
  exp = static_cast<int>(all - over);
  const int64_t taken = count - over;
  me.Take(Award::TYPE_ITEM, itemId, taken);
  me.Give(Award::TYPE_LEAGUE_PERSON_CONTRIBUTION, 0, taken * kThanks);
  me.Did(Deed::FedGuardian);
}

// "kind,item,count" of a named price
struct Price {
  int itemId = 0, count = 0;
  explicit Price(const std::string& key) {
    const auto row = XmlSysConfig::ShowFuncMall(key);
    const auto parts = row ? Texts::Ints(row->extra) : std::vector<int>();
    if (parts.size() == 3) itemId = parts[1], count = parts[2];
  }
};

Rec<LeagueMonster> RaiseLevel(Account& me, int count) {
  const Guardian guardian = Mine(me);
  LeagueMonster& monster = *guardian.Monster();
  const auto row = XmlSysConfig::LeagueMonsterLevelConfig().Find([&](auto& r) { return r->lv == monster.level; });
  // The item is that of the level before raising, and it pays for all the steps of this call.
  Inject(me, row ? row->itemId : 0, count, monster.level, monster.exp, HighestLevel, FruitsOf);
  guardian.Look();
  return guardian.Monster();
}

Rec<LeagueMonster> RaiseGrade(Account& me, int count) {
  const Guardian guardian = Mine(me);
  LeagueMonster& monster = *guardian.Monster();
  auto price = [](int grade) { return Price(fmt::format("LEAGUE_MONSTER_JINJIE-{}", grade)); };
  // The grade that the guardian has now names the price of the next one, so the key changes with
  // each step in the loop.
  Inject(me, price(monster.rebirth).itemId, count, monster.rebirth, monster.rebirthExp, HighestGrade,
         [&](int grade) { return price(grade).count; });
  guardian.Look();
  return guardian.Monster();
}

Rec<LeagueMonster> RaiseSkill(Account& me, int skillId, int count) {
  const Guardian guardian = Mine(me);
  auto skill = guardian.Monster()->monsterSkillInfos.Find([=](auto& info) { return info->skillId == skillId; });
  if (!skill) throw Refused{SkillUnknown, ""};
  auto price = [](int level) { return Price(fmt::format("LEAGUE_MONSTER_SKILL_UP-{}", level)); };
  Inject(me, price(skill->level).itemId, count, skill->level, skill->exp, HighestSkill,
         [&](int level) { return price(level).count; });
  // No Look is needed, since skill levels don't enter into the attributes that WorkOut stores.
  return guardian.Monster();
}

std::tuple<Rec<LeagueMonster>, Rec<LeagueMonsterEquip>> RaiseEquip(Account& me, int type, int count) {
  const Guardian guardian = Mine(me);
  const auto equip = guardian.Equip(type);
  auto price = [=](int level) {  // the last level has a price too, but nothing comes behind it
    const auto row = XmlSysConfig::RoleEquip(type, level);
    return row && !row->upgrade.empty() && XmlSysConfig::RoleEquip(type, level + 1) ? row->upgrade[0] : New<Award>();
  };
  // `equip` is the kept piece itself, so the level raised here is the one that Look reads right
  // after.
  Inject(me, price(equip->level)->itemId, count, equip->level, equip->exp, HighestEquipment,
         [&](int level) { return price(level)->num; });
  guardian.Look();
  return {guardian.Monster(), equip};
}

// --- Its powers

Rec<LeagueMonsterRing> Power(const Guardian& guardian, int type) {
  auto ring = guardian.Monster()->leagueMonsterRings.Find([=](auto& r) { return r->type == type; });
  if (!ring) throw Refused{PowerLocked, ""};
  return ring;
}
// Copies the amount for the ring's present level into the ring, where the battle hook reads it. It
// has to follow each change of that level.
void Strengthen(LeagueMonsterRing& ring) {
  if (auto row = PowerRow(ring.type, ring.level)) ring.fixAttribute = row->fixAttribute;
}
std::tuple<Rec<LeagueMonster>, Rec<LeagueMonsterRing>> RaisePower(Account& me, int type, int count) {
  const Guardian guardian = Mine(me);
  const auto ring = Power(guardian, type);
  if (ring->level < 1) throw Refused{PowerLocked, ""};
  // Here the price stands in the row of the level to be reached, while the guardian's own levels
  // have it in the row of the present one. Past the last row the need is 0.
  const auto next = PowerRow(type, ring->level + 1);
  Inject(me, next ? next->itemId : 0, count, ring->level, ring->exp, HighestPower, [=](int level) {
    const auto row = PowerRow(type, level + 1);
    return row ? row->count : 0;
  });
  Strengthen(*ring);
  return {guardian.Monster(), ring};
}
Rec<LeagueMonster> Unlock(Account& me, int type) {
  const Guardian guardian = Mine(me, LeaguePlayer::LEAGUE_MASTER);
  const auto ring = Power(guardian, type);
  // Asking again for an open power costs nothing and leaves its level alone.
  if (ring->level > 0) return guardian.Monster();
  me.Take(Award::TYPE_DIAMOND, 0, kUnlock);
  ring->level = 1;
  Strengthen(*ring);
  return guardian.Monster();
}

// --- Its name, its looks and the skills it fights with

bool ChangeName(Account& me, const std::string& name) {
  const Guardian guardian = Mine(me, LeaguePlayer::LEAGUE_MASTER);
  // All the checks come before the diamonds are taken, so a refused name is not charged.
  if (Texts::Trim(name).empty() || Texts::Length(name) > kLongestName || !Written::IsName(name))
    throw Refused{BadName, ""};
  me.Take(Award::TYPE_DIAMOND, 0, kRename);
  guardian.Monster()->name = name;
  return true;
}

bool Owns(Account& me, int monsterId) {
  return static_cast<bool>(
      Looks(me.world, me.player->leagueId).Find([=](auto& suit) { return suit->monsterId == monsterId; }));
}
Rec<LeagueMonsterSuits> BuyLook(Account& me, int monsterId) {
  // The result is dropped, but the call matters: it refuses members below the office, and it makes
  // a missing guardian, whose first look Owns must already see below.
  Mine(me, LeaguePlayer::LEAGUE_DEPUTY_OWNER);
  const auto row = XmlSysConfig::FindLeagueMonsterById(monsterId);
  if (!row) throw Refused{LookMissing, ""};
  if (Owns(me, monsterId)) throw Refused{LookOwned, ""};
  me.Take(Award::TYPE_DIAMOND, 0, row->diamond);
  return AddLook(me.world, me.player->leagueId, *row);
}
Rec<LeagueMonster> PutOn(Account& me, int monsterId) {
  Guardian guardian = Mine(me, LeaguePlayer::LEAGUE_DEPUTY_OWNER);
  const auto row = XmlSysConfig::FindLeagueMonsterById(monsterId);
  if (!row || !Owns(me, monsterId)) throw Refused{LookMissing, ""};
  guardian.Wear(*row);
  // The league's own record names the look as well and has to follow the guardian.
  Leagues::Need(me)->leagueMonsterId = monsterId;
  return guardian.Monster();
}

// Of its eight skills the first four strike, the others help.
Rec<LeagueMonster> SetSkill(Account& me, int skillId, int LeagueMonster::* which, int first) {
  const Guardian guardian = Mine(me);
  const auto& known = guardian.Monster()->monsterSkillInfos;
  for (int i = first; i < std::min(first + 4, known.size()); ++i)
    if (known[i]->skillId == skillId) return (*guardian.Monster()).*which = skillId, guardian.Monster();
  throw Refused{SkillUnknown, ""};
}

// The prepared players have something to give; the league's chief has a guardian that has come far.
void Prepare(Account& me, Prepared as) {
  constexpr int kThings[] = {76, 77, 78, 79, 80};
  if (as >= Prepared::Level60)
    for (int thing : kThings) me.Give(Award::TYPE_ITEM, thing, 30);
  if (as != Prepared::League || !Leagues::Of(me)) return;
  me.Give(Award::TYPE_LEAGUE_PERSON_CONTRIBUTION, 0, 5000);
  constexpr int kLook = 5, kEquips[] = {42, 38, 45, 61}, kPowerLevels[] = {12, 0, 7, 0};
  Guardian guardian(me.world, me.player->leagueId);
  LeagueMonster& monster = *guardian.Monster();
  monster.name = "棉花糖", monster.level = 32, monster.rebirth = 6, monster.exp = 12;
  // The four pieces of equipment and the four powers share this index. A power at level 0 stays
  // locked.
  for (int i = 0; i < static_cast<int>(std::size(kEquips)); ++i) {
    guardian.Equips()[i]->level = kEquips[i];
    monster.leagueMonsterRings[i]->level = kPowerLevels[i];
    Strengthen(*monster.leagueMonsterRings[i]);
  }
  AddLook(me.world, me.player->leagueId, *XmlSysConfig::FindLeagueMonsterById(kLook));
  // Wear ends by working out the attributes, so it also takes in the levels set by hand above.
  guardian.Wear(*XmlSysConfig::FindLeagueMonsterById(kLook));
  Leagues::Of(me)->leagueMonsterId = kLook;
}

const Feature guardians(
    [](Functions& f) {
      f.On(&ReqLeagueMonster::QueryLeagueMonster, [](Account& me) {
        const Guardian guardian = Mine(me);
        return std::tuple(guardian.Monster(), guardian.Equips());
      });
      f.On(&ReqLeagueMonster::QueryLeagueMonsterMagical,
           [](Account& me, int64_t league) { return Guardian(me.world, league).Monster(); });
      f.On(&ReqLeagueMonster::UpgradeMonsteLv, RaiseLevel);
      f.On(&ReqLeagueMonster::UpgradeMonsterRebirth, RaiseGrade);
      f.On(&ReqLeagueMonster::UpgradeMonsterSkill, RaiseSkill);
      f.On(&ReqLeagueMonster::UpgradeEquipLv, RaiseEquip);
      f.On(&ReqLeagueMonster::UpgradeMagicalLv, RaisePower);
      f.On(&ReqLeagueMonster::UnlockMagical, Unlock);
      f.On(&ReqLeagueMonster::ChangeName, ChangeName);
      // Mine runs first, so a league that had no guardian until now already finds the first look
      // in the list.
      f.On(&ReqLeagueMonster::QueryMonsterSuits,
           [](Account& me) { return Mine(me), Looks(me.world, me.player->leagueId); });
      f.On(&ReqLeagueMonster::BuyMonsterId, BuyLook);
      f.On(&ReqLeagueMonster::ChangeLeagueMoster, PutOn);
      f.On(&ReqLeagueMonster::SetSkillId,
           [](Account& me, int skill) { return SetSkill(me, skill, &LeagueMonster::skillId, 0); });
      f.On(&ReqLeagueMonster::SetBuffId,
           [](Account& me, int skill) { return SetSkill(me, skill, &LeagueMonster::buffId, 4); });
    },
    Prepare, 72);  // his league stands by then

// --- What it gives to the members in all their battles: a share of one attribute by its level, and an amount by each power

const Battle::Strengthens members([](const Account& who, PlayerRoleAttr& attr) {
  if (!who.player || !Leagues::Of(who)) return;
  const LeagueMonster& monster = *Guardian(who.world, who.player->leagueId).Monster();
  auto raise = [&attr](int type, double share, int amount) {
    // The share is taken from the present value and cut to its type: 2010 attack with a share of
    // 0.05 grows by 100.
    auto by = [=](auto& value) { value += static_cast<std::decay_t<decltype(value)>>(value * share) + amount; };
    switch (type) {
      case Conf::TYPE_ATTACK: return by(attr.attack);
      case Conf::TYPE_DEFEND: return by(attr.defence);
      case Conf::TYPE_BLOOD: return by(attr.maxhp);
      case Conf::TYPE_SPEED: return by(attr.speed);
      default: return;
    }
  };
  // The share comes before the fixed amounts, so it is not reckoned on them: 2000 attack with 0.05
  // and a power of 300 gives 2400, not 2415.
  if (auto row = PowerRow(monster.type, monster.level)) raise(row->type, row->rateAttribute, 0);
  for (auto& ring : monster.leagueMonsterRings)
    if (ring->level > 0) raise(ring->type, 0, ring->fixAttribute);
});
}  // namespace
}  // namespace server
