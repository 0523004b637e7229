/*
 * Works out a character's attributes from her level, grade, equipment, ring, strengthening, lion
 * slots and passive skills, and gives access to the records behind them. Look builds the
 * attributes anew each time, so it has to follow a change to what they are made of; Join, Train,
 * GainExp and Complete end each character with it. Beside and Power go on from the stored
 * attributes and add what a team brings, without changing the character. Equip, Ring and Lion
 * create missing records when they are asked, so even a look can add to the account.
 */
#include "server/game/Growth.h"

#include "engine/Texts.h"
#include "server/game/Rules.h"
#include "server/game/Tables.h"

namespace server::Growth {
namespace {
using Attr = PlayerRoleAttr;
constexpr int kRoleMissing = 40001;

void Add(Attr& to, const Attr& a) {
  to.attack += a.attack, to.defence += a.defence, to.maxhp += a.maxhp, to.speed += a.speed;
  to.hit += a.hit, to.hitRes += a.hitRes, to.crit += a.crit, to.critRes += a.critRes;
}

// --- What each thing gives

void AddEquipment(Account& me, Attr& to, int roleId) {
  // Equip makes a missing piece at level 1, so each kind has a level to look up; a level without a
  // row adds nothing.
  for (int kind = 1; kind <= kKinds; ++kind)
    if (auto row = XmlSysConfig::RoleEquip(kind, Equip(me, roleId, kind).level)) {
      to.attack += row->attack, to.defence += row->defence, to.maxhp += row->hp, to.speed += row->speed;
      to.hit += row->hit, to.hitRes += row->hitRes, to.crit += row->crit, to.critRes += row->critRes;
    }
}

void AddRing(Account& me, Attr& to, int roleId) {
  for (const Rec<RingPassiveSkill>& hole : Ring(me, roleId)) {
    // Fractions are cut off here. Effects other than these eight add nothing to the attributes.
    const int val = static_cast<int>(hole->val);
    switch (hole->effectId) {
      case RingPassiveSkill::SKILL_ATTACK: to.attack += val; break;
      case RingPassiveSkill::SKILL_DEFENCE: to.defence += val; break;
      case RingPassiveSkill::SKILL_HP: to.maxhp += val; break;
      case RingPassiveSkill::SKILL_SPEED: to.speed += val; break;
      case RingPassiveSkill::SKILL_HIT: to.hit += val; break;
      case RingPassiveSkill::SKILL_HITRES: to.hitRes += val; break;
      case RingPassiveSkill::SKILL_CRIT: to.crit += val; break;
      case RingPassiveSkill::SKILL_CRITRES: to.critRes += val; break;
      default: break;
    }
  }
}

// What of her a skill raises that works by itself. The numbers in its text say by how many percent.
struct Raises {
  int skill, number;
  // Number is the place of the percentage among the numbers in the skill's text, counted from 0.
  void (*raise)(Attr& attr, int percent);
};
template <auto field>
void Raise(Attr& attr, int percent) {
  // Multiplied in 64 bits, as a large value times its percentage may not fit into 32. The result
  // is rounded towards zero: 15 percent of 1250 adds 187.
  attr.*field += static_cast<int32_t>(static_cast<int64_t>(attr.*field) * percent / 100);
}
// Stands outside the table below, since it raises no attribute; HealingPercent reads it.
constexpr int kHealing = 209;
// A skill that raises two attributes has two rows: 207 takes the first number of its text for
// attack and the second for defence.
constexpr Raises kPassive[] = {
    {201, 0, Raise<&Attr::attack>},  {202, 0, Raise<&Attr::crit>},    {203, 0, Raise<&Attr::speed>},
    {204, 0, Raise<&Attr::defence>}, {205, 0, Raise<&Attr::maxhp>},   {206, 0, Raise<&Attr::critRes>},
    {207, 0, Raise<&Attr::attack>},  {207, 1, Raise<&Attr::defence>}, {208, 0, Raise<&Attr::hitRes>}};

// Gives 0, and so no raise, when the skill has no text at this level or the text has too few
// numbers.
int Percent(int skill, int level, int number) {
  auto text = XmlSysConfig::SkillLevelList().find(SingleSkillLevel::GetKey(skill, level));
  if (text == XmlSysConfig::SkillLevelList().end()) return 0;
  const std::vector<int> numbers = Texts::Ints(text->second);
  return number < static_cast<int>(numbers.size()) ? numbers[static_cast<size_t>(number)] : 0;
}

Rec<RoleEquip> MakeEquip(int roleId, int kind) {
  auto equip = New<RoleEquip>();
  equip->roleId = roleId, equip->type = kind, equip->level = 1;
  return equip;
}

// Everybody has her own dress; without its record nobody gets back into it.
Rec<RoleGarment> OwnDress(const Account& me, int roleId) {
  auto row = XmlSysConfig::FindRoleGarmentDefaultSuit(roleId);
  // Empty when she has no default dress or it is already owned, so callers can add the result
  // without making a duplicate.
  if (!row || me.extra->roleGarmentList.Find([&](auto& own) { return own->garmentId == row->garmentId; })) return {};
  auto dress = New<RoleGarment>();
  dress->garmentId = row->garmentId, dress->roleId = roleId;
  return dress;
}
}  // namespace

// --- Characters

Rec<PlayerRole> RoleOf(const Account& me, int roleId) {
  return me.extra->fighters.Find([=](auto& role) { return role->roleId == roleId; });
}
// For calls that can't go on without her: the refusal ends the call, so whoever gets the reference
// has a character.
PlayerRole& NeedRole(Account& me, int roleId) {
  Rec<PlayerRole> role = RoleOf(me, roleId);
  if (!role) throw Refused{kRoleMissing, ""};
  return *role;
}

void Look(Account& me, PlayerRole& role) {
  // Starting from fresh attributes keeps the additions below from piling up when Look runs again.
  Rec<PlayerRole> grown = Rules::MakeRole(role.roleId, role.level, role.rebirth);
  role.basicAttr = grown->basicAttr, role.attr = grown->attr;
  Attr& attr = *role.attr;
  AddEquipment(me, attr, role.roleId);
  AddRing(me, attr, role.roleId);
  if (role.strengthen > 0) {
    const Rec<RoleStrengthenConf> strength = Strengthening(role.strengthen);
    attr.attack += strength->attack, attr.defence += strength->defend, attr.maxhp += strength->hp,
        attr.speed += strength->speed;
  }
  for (const Rec<RoleLionData>& slot : Lion(me, role))
    if (slot->lv > 0) Add(attr, *OfLion(slot->lv));
  // Percentages come after all fixed additions because they apply to the sum. They also build on
  // each other: an attack of 1000 raised by 10 percent through 201 and again through 207 becomes
  // 1210.
  for (int place = 0; place < kSkills; ++place)
    if (SkillOpen(role, place))
      for (const Raises& passive : kPassive)
        if (passive.skill == SkillId(role, place))
          passive.raise(attr, Percent(passive.skill, SkillLevel(role, place), passive.number));
  // Has to come last, as it is worked out from the finished attributes.
  attr.fighting = Rules::Fighting(attr);
  if (me.playing) me.Changed(Rec<PlayerRole>(&role));
}

// Doesn't check whether he has her already, so the caller must; a second call would add her and
// her equipment twice.
void Join(Account& me, const Rec<PlayerRole>& role) {
  List<RoleEquip> equipment;
  for (int kind = 1; kind <= kKinds; ++kind) equipment.push_back(MakeEquip(role->roleId, kind));
  me.extra->roleEquipList.Add(equipment);
  const Rec<RoleGarment> dress = OwnDress(me, role->roleId);
  if (dress) me.extra->roleGarmentList.push_back(dress);
  if (me.playing) {  // before her, so that she is whole when she shows
    me.pushes.PushRoleEquip(equipment);
    if (dress) me.pushes.PushRoleGarmentUpdate({dress});
  }
  me.extra->fighters.push_back(role);
  Look(me, *role);
}

void Train(Account& me, PlayerRole& role) {
  // At level 60 the first kind gets 60 * 10 / 12 = 50 and the second 45. Low levels would round
  // down to 0, hence the least of 1.
  for (int kind = 1; kind <= kKinds; ++kind)
    Equip(me, role.roleId, kind).level = std::max(role.level * (11 - kind) / 12, 1);
  // At level 60 the first skill gets 54 and the fourth 36; skills that are not open keep what they
  // have.
  for (int place = 0; place < kSkills; ++place)
    if (SkillOpen(role, place)) SkillLevel(role, place) = std::max(role.level * (9 - place) / 10, 1);
  Look(me, role);
}

Rec<LevelAndExp> GainExp(Account& me, PlayerRole& role, int64_t exp) {
  auto told = New<LevelAndExp>();
  told->roleId = role.roleId, told->rebirth = role.rebirth;
  // The old values must be noted before anything changes, as the answer shows both sides of the
  // gain.
  told->oldLevel = role.level, told->oldExp = role.exp, told->oldFullExp = role.levelMaxExp;
  role.exp += static_cast<int32_t>(exp);
  // She can't rise above the player's own level. With 80 of 100 at level 10, a gain of 150 makes
  // 230: level 11 takes 100, and if that level needs 120, level 12 is reached with 10 left. With
  // the player at level 11 she stops there with 130, which is then cut to a full bar of 120.
  while (role.exp >= role.levelMaxExp && role.level < me.player->level) {
    role.exp -= role.levelMaxExp;
    role.levelMaxExp = Rules::ExpOfRoleLevel(++role.level);
  }
  role.exp = std::min(role.exp, role.levelMaxExp);
  told->newLevel = role.level, told->newExp = role.exp, told->newFullExp = role.levelMaxExp;
  Look(me, role);
  return told;
}

// Brings characters that are already there into line with the rules: adds a missing own dress,
// gives open skills at least level 1 and sets closed ones to 0. The skills come before Look, which
// reads their levels.
void Complete(Account& me) {
  for (const Rec<PlayerRole>& role : me.extra->fighters) {
    if (auto dress = OwnDress(me, role->roleId)) me.extra->roleGarmentList.push_back(dress);
    for (int place = 0; place < kSkills; ++place)
      SkillLevel(*role, place) = SkillOpen(*role, place) ? std::max(SkillLevel(*role, place), 1) : 0;
    Look(me, *role);
  }
}

// --- Skills

bool SkillOpen(const PlayerRole& role, int place) {
  // The grade at which each place opens: a character of grade 3 has the first three skills, the
  // fourth comes with 5. The range is checked before the table is read, so any place may be asked
  // for.
  constexpr int kGrades[kSkills] = {0, 2, 3, 5};
  return place >= 0 && place < kSkills && role.rebirth >= kGrades[place];
}
// Gives a reference into the character, so callers can set the level through it. The place must be
// from 0 to kSkills - 1.
int& SkillLevel(PlayerRole& role, int place) {
  int* levels[kSkills] = {&role.skill1Level, &role.skill2Level, &role.skill3Level, &role.skill4Level};
  return *levels[place];
}
int SkillId(const PlayerRole& role, int place) {
  // The character needs a row in the configuration and the place must be in range; neither is
  // checked here.
  const Rec<RoleConfig> row = XmlSysConfig::FindRole(role.roleId);
  const int skills[kSkills] = {row->skill1, row->skill2, row->skill3, row->skill4};
  return skills[place];
}
int HealingPercent(const PlayerRole& role) {
  // Copied out because SkillLevel wants a character that it may change, and this one is const.
  const int levels[kSkills] = {role.skill1Level, role.skill2Level, role.skill3Level, role.skill4Level};
  for (int place = 0; place < kSkills; ++place)
    if (SkillOpen(role, place) && SkillId(role, place) == kHealing) return Percent(kHealing, levels[place], 0);
  return 0;
}

// --- Equipment

RoleEquip& Equip(Account& me, int roleId, int kind) {
  List<RoleEquip>& all = me.extra->roleEquipList;
  Rec<RoleEquip> own = all.Find([=](auto& e) { return e->roleId == roleId && e->type == kind; });
  // A piece made here is stored but not pushed; Join pushes the equipment of a new character
  // itself.
  if (!own) all.push_back(own = MakeEquip(roleId, kind));
  return *own;
}

// --- Ring

static std::string NameOfRing(int roleId) { return "ring." + std::to_string(roleId); }
// Only appends what is missing up to kHoles, so holes that are there keep their effects.
static void Complete(List<RingPassiveSkill>& holes) {
  while (holes.size() < kHoles) {
    auto hole = New<RingPassiveSkill>();
    hole->effectId = holes.empty() ? RingPassiveSkill::SKILL_NONE : RingPassiveSkill::SKILL_LOCK;  // the first is open
    holes.push_back(hole);
  }
}
List<RingPassiveSkill>& Ring(Account& me, int roleId) {
  auto& holes = me.kept.Get<List<RingPassiveSkill>>(NameOfRing(roleId));
  Complete(holes);
  return holes;
}
List<RingPassiveSkill> SeenRing(const Account& who, int roleId) {
  // Works on a copy, since looking at somebody else must not write into his account.
  auto holes = who.kept.Copy<List<RingPassiveSkill>>(NameOfRing(roleId));
  Complete(holes);
  return holes;
}
double RingChance(const Account& me, int roleId, int effectId) {
  double chance = 0;
  // Values count as parts of 1 here: two holes of 0.3 give 0.6, and more than 1 is cut to 1.
  // Missing holes would add nothing, so the list needn't be completed.
  for (const Rec<RingPassiveSkill>& hole : me.kept.Copy<List<RingPassiveSkill>>(NameOfRing(roleId)))
    if (hole->effectId == effectId) chance += hole->val;
  return std::min(chance, 1.);
}

// --- Strengthening

Rec<RoleStrengthenConf> Strengthening(int level) {
  auto row = New<RoleStrengthenConf>();
  row->level = level;
  // Each value grows evenly with the level: level 3 gives 156 attack, 108 defence, 1560 health and
  // 6 speed.
  row->attack = 52 * level, row->defend = 36 * level, row->hp = 520 * level, row->speed = 2 * level;
  return row;
}

List<RoleLionData>& Lion(Account& me, const PlayerRole& role) {
  constexpr int kOpenAt[] = {8, 12, 16};  // grades
  List<RoleLionData>& slots = me.kept.Get<List<RoleLionData>>("lion." + std::to_string(role.roleId));
  while (slots.size() < static_cast<int>(std::size(kOpenAt))) slots.push_back(New<RoleLionData>());
  // Slots without a level get their state anew at each call, so they open as soon as she has grown
  // enough. Once her level suffices, grade 12 leaves the first two empty and the third locked. The
  // three states must not lie above LV_EMPTY, or a slot would keep its old one; a slot with a
  // level is left alone.
  for (int i = 0; i < slots.size(); ++i)
    if (slots[i]->lv <= RoleLionData::LV_EMPTY)
      slots[i]->lv = role.level < PlayerRole::ROLE_STRENGTH_OPEN_LEVEL ? RoleLionData::LV_DISABLE
                     : role.rebirth < kOpenAt[i]                       ? RoleLionData::LV_LOCK
                                                                       : RoleLionData::LV_EMPTY;
  return slots;
}
// The sum of her equipment's levels and all four skill levels, whether a skill is open or not.
int LionLevel(Account& me, PlayerRole& role) {
  int sum = 0;
  for (int kind = 1; kind <= kKinds; ++kind) sum += Equip(me, role.roleId, kind).level;
  for (int place = 0; place < kSkills; ++place) sum += SkillLevel(role, place);
  return sum;
}
Rec<PlayerRoleAttr> OfLion(int level) {
  auto attr = New<PlayerRoleAttr>();
  // Whole-number division drops the rest: level 25 gives 50 attack, 37 defence, 500 health and 1
  // speed, and below level 20 there is no speed.
  attr->attack = 2 * level, attr->defence = 3 * level / 2, attr->maxhp = 20 * level, attr->speed = level / 20;
  attr->fighting = Rules::Fighting(*attr);
  return attr;
}

// --- Beside others

Rec<PlayerRoleAttr> Beside(const PlayerRole& role, const List<int32_t>& team) {
  // A copy, so that the bonds of one team don't stay in her own attributes.
  auto attr = New<PlayerRoleAttr>(*role.attr);
  for (const Rec<RelationConf>& bond : XmlSysConfig::RelationConf()) {
    const int32_t friends[] = {bond->role1, bond->role2, bond->role3, bond->role4};
    // A bond counts only if she belongs to it and everybody it names is in the team, herself
    // included; a 0 is an empty place.
    if (!std::ranges::count(friends, role.roleId) ||
        std::ranges::any_of(friends, [&](int id) { return id && !team.Contains(id); }))
      continue;
    // A rate of 500 turns 1000 into 1050. Several bonds build on each other, as each starts from
    // the value the last one left.
    auto grow = [](auto& value, int rate) {  // in ten-thousandths, in single precision as clients do
      value = static_cast<std::decay_t<decltype(value)>>(static_cast<float>(value) * static_cast<float>(rate + 10000) /
                                                         10000.f);
    };
    const Attr& by = *bond->attr;
    grow(attr->attack, by.attack), grow(attr->defence, by.defence);
    grow(attr->maxhp, by.maxhp), grow(attr->speed, by.speed);
    // These four are added as they are, not as rates.
    attr->hit += by.hit, attr->hitRes += by.hitRes, attr->crit += by.crit, attr->critRes += by.critRes;
  }
  attr->fighting = Rules::Fighting(*attr);
  return attr;
}
int Power(const Account& who, const List<int32_t>& team) {
  int sum = 0;
  // Empty places and characters he doesn't have add nothing, but their ids stay in the team that
  // the bonds are checked against.
  for (const int id : team)
    if (const auto role = id ? RoleOf(who, id) : nullptr) sum += Beside(*role, team)->fighting;
  return sum;
}
}  // namespace server::Growth
