/*
 * Answers the client's requests to develop a character and to undo that development. A handler
 * finds the character with NeedRole, throws Refused when a condition isn't met, takes the price,
 * changes the stored character and then tells Growth and the deed counters. Prices of grades,
 * skills and the other form come from FuncMall rows, and the reset reads the same rows to work out
 * what comes back. Samsara must build its preview before it wipes the character, since the preview
 * is computed from her present state.
 */
#include "config/ItemIds.h"
#include "engine/Texts.h"
#include "requests/ReqRole.h"
#include "server/game/Charm.h"
#include "server/game/Feature.h"
#include "server/game/Growth.h"
#include "server/game/Rules.h"
#include "server/game/Tables.h"

// How characters grow: levels by bottles, grades, their other form, skills; and the way back.
namespace server {
namespace {
constexpr int kLevelTooLow = 40003, kLevelOfPlayer = 40005, kNoSkill = 40008, kSkillClosed = 40009,
              kSkillHighest = 40010, kNoGrade = 40014, kNoBottles = 20028, kShiftedAlready = 40002;

int Price(const std::string& key) {
  Rec<FuncMall> row = XmlSysConfig::ShowFuncMall(key);
  return row ? row->price : 0;
}

// --- Levels

constexpr std::pair<int, int> kBottles[] = {{12, 100}, {13, 500}, {14, 2000}, {15, 5000}};  // what each gives

Rec<PlayerRoleAttr> Gains(const PlayerRoleAttr& now, const PlayerRoleAttr& before) {
  auto gains = New<PlayerRoleAttr>();
  gains->fighting = now.fighting - before.fighting, gains->attack = now.attack - before.attack;
  gains->defence = now.defence - before.defence, gains->maxhp = now.maxhp - before.maxhp;
  gains->speed = now.speed - before.speed, gains->hit = now.hit - before.hit,
  gains->hitRes = now.hitRes - before.hitRes;
  gains->crit = now.crit - before.crit, gains->critRes = now.critRes - before.critRes;
  return gains;
}

// Small bottles first, and of these no more than it takes.
std::vector<int> BottlesFor(const Account& me, int64_t exp) {
  // Both loops depend on kBottles running from the smallest bottle to the largest. An exp of zero
  // or less yields a count of 0 for each kind.
  std::vector<int> use;
  int64_t sum = 0;
  for (auto [item, gives] : kBottles) {
    const int64_t lacks = std::max<int64_t>(exp - sum, 0);
    use.push_back(static_cast<int>(std::min(me.Count(Award::TYPE_ITEM, item), (lacks + gives - 1) / gives)));
    sum += int64_t(use.back()) * gives;
  }
  // A large bottle taken last can make smaller ones needless, so these go back. For exp 1200 with
  // three bottles of 100, one of 500 and one of 2000, the first loop takes all five, 2800
  // together. The spare 1600 returns the three small ones, the 1300 left then returns the 500, and
  // 800 is too little to spare the 2000.
  for (size_t i = 0; i < use.size(); ++i) {
    const int64_t spare = std::clamp<int64_t>((sum - exp) / kBottles[i].second, 0, use[i]);
    use[i] -= static_cast<int>(spare), sum -= spare * kBottles[i].second;
  }
  return use;
}

std::tuple<List<Award>, int32_t, Rec<PlayerRoleAttr>> LevelUpBy(Account& me, int roleId, int levels) {
  PlayerRole& role = Growth::NeedRole(me, roleId);
  const int most = std::min(role.level + std::max(levels, 1), me.player->level);
  if (most <= role.level) throw Refused{kLevelOfPlayer, ""};
  // held is the exp within reach, her own plus that in the bottles; need adds up the steps from
  // her level while held covers them. Fewer levels than asked are accepted, none is a refusal.
  int64_t held = role.exp, need = 0;
  for (auto [item, gives] : kBottles) held += me.Count(Award::TYPE_ITEM, item) * gives;
  int level = role.level;
  while (level < most && need + Rules::ExpOfRoleLevel(level) <= held) need += Rules::ExpOfRoleLevel(level++);
  if (level == role.level) throw Refused{kNoBottles, ""};
  // need counts from the start of her present level, so the exp that she already has comes off. If
  // that covers the steps, no bottle is taken.
  const std::vector<int> bottles = BottlesFor(me, need - role.exp);
  List<Award> used;
  int64_t exp = 0;
  for (size_t i = 0; i < bottles.size(); ++i) {
    if (!bottles[i]) continue;
    me.Take(Award::TYPE_ITEM, kBottles[i].first, bottles[i]);
    used.push_back(MakeAward(Award::TYPE_ITEM, kBottles[i].first, bottles[i]));
    exp += int64_t(bottles[i]) * kBottles[i].second;
  }
  const Rec<PlayerRoleAttr> before = role.attr;
  const int from = role.level;
  Growth::GainExp(me, role, exp);
  me.Did(Deed::RaisedLevel, role.level - from, roleId);
  return {used, role.level, Gains(*role.attr, *before)};
}

// --- Grades

bool PaysNoGold(const PlayerRole& role) { return role.rebirth >= 20 && (role.roleId == 18 || role.roleId == 19); }
struct GradeCost {
  int cards = 0, stars = 0, gold = 0, stones = 0;
  // A row without four numbers leaves the cost at zero, and Rebirth reads zero gold as a sign that
  // there is no such grade.
  explicit GradeCost(int grade) {
    Rec<FuncMall> row = XmlSysConfig::ShowFuncMall(FuncMall::JINJIE + std::to_string(grade));
    const std::vector<int> n = row ? Texts::Ints(row->extra) : std::vector<int>();
    if (n.size() >= 4) cards = n[0], stars = n[1], gold = n[2], stones = n[3];
  }
  List<Award> For(const PlayerRole& role) const {
    List<Award> all{MakeAward(Award::TYPE_ITEM, 3000 + 10 * role.roleId, cards),
                    MakeAward(Award::TYPE_ITEM, 6990 + 10 * role.starType, stars),
                    MakeAward(Award::TYPE_ITEM, ItemIds::kGradeStone, stones)};
    if (!PaysNoGold(role)) all.push_back(MakeAward(Award::TYPE_GOLD, 0, gold));
    return all;
  }
};

Rec<PlayerRole> Rebirth(Account& me, int roleId) {
  PlayerRole& role = Growth::NeedRole(me, roleId);
  const GradeCost cost(role.rebirth);
  if (role.rebirth >= PlayerRole::MAX_REBIRTH || !cost.gold) throw Refused{kNoGrade, ""};
  const List<Award> all = cost.For(role);
  // Two passes, so that a lack of the last thing shows before the first is taken.
  for (auto& thing : all) me.Need(thing->type, thing->itemId, thing->num);
  for (auto& thing : all) me.Take(thing->type, thing->itemId, thing->num);
  ++role.rebirth;
  // The new grade may have opened skills; these start at level 1, while max leaves levels already
  // reached as they are.
  for (int place = 0; place < Growth::kSkills; ++place)
    if (Growth::SkillOpen(role, place)) Growth::SkillLevel(role, place) = std::max(Growth::SkillLevel(role, place), 1);
  Growth::Look(me, role);
  if (role.rebirth == PlayerRole::MAX_REBIRTH) Charm::Look(me);
  me.Did(Deed::RaisedGrade, 1, roleId);
  return Rec<PlayerRole>(&role);
}

// --- Their other form

bool ShapeShifting(Account& me, int roleId) {
  PlayerRole& role = Growth::NeedRole(me, roleId);
  if (role.level < PlayerRole::SHAPE_SHIFTING_LEVEL) throw Refused{kLevelTooLow, ""};
  // A nonzero angerMax marks a character who has shifted, here and in PreviewSamsara; Samsara sets
  // it back to 0.
  if (role.angerMax) throw Refused{kShiftedAlready, ""};
  me.Take(Award::TYPE_GOLD, 0, Price(std::string(FuncMall::SHAPE_SHIFTING) + "0"));
  role.angerMax = PlayerRole::MAX_ANGER, role.shapeShifting = true;
  Growth::Look(me, role);
  me.Did(Deed::Shifted, 1, roleId);
  return true;
}

// --- Skills. As far as the gold goes: clients count beyond it.

int SkillPrice(int level) { return Price(FuncMall::SKILL_UP + std::to_string(level)); }

std::tuple<Rec<SkillInfo>, int32_t> UpSkillLevel(Account& me, int roleId, int skillId, int levels) {
  PlayerRole& role = Growth::NeedRole(me, roleId);
  int place = 0;
  while (place < Growth::kSkills && Growth::SkillId(role, place) != skillId) ++place;
  if (place == Growth::kSkills) throw Refused{kNoSkill, ""};
  if (!Growth::SkillOpen(role, place)) throw Refused{kSkillClosed, ""};
  int& level = Growth::SkillLevel(role, place);
  const int from = level, most = std::min(from + std::max(levels, 1), role.level);
  if (from >= most) throw Refused{kSkillHighest, ""};
  int64_t cost = SkillPrice(from);
  me.Need(Award::TYPE_GOLD, 0, cost);
  // The first step had to be affordable, later ones are added while the gold lasts. At level 3
  // with five levels asked and a character of level 6, most is 6. If the steps from 3, 4 and 5
  // cost 100, 150 and 200 and he has 300 gold, cost ends at 250 and the level at 5.
  for (++level; level < most && cost + SkillPrice(level) <= me.player->gold; ++level) cost += SkillPrice(level);
  me.Take(Award::TYPE_GOLD, 0, cost);
  Growth::Look(me, role);
  me.Did(Deed::RaisedSkill, level - from, roleId);
  auto info = New<SkillInfo>();
  info->skillId = skillId, info->level = level;
  return {info, level - from};
}

// --- The way back

void AddPerLevel(List<Award>& all, int type, int item, int64_t num) {
  if (num <= 0) return;
  if (auto same = all.Find([=](auto& a) { return a->type == type && a->itemId == item; })) same->num += int32_t(num);
  else all.push_back(MakeAward(type, item, num));
}

Rec<ResetReturn> PreviewSamsara(Account& me, int roleId) {
  PlayerRole& role = Growth::NeedRole(me, roleId);
  auto back = New<ResetReturn>();
  int64_t exp = role.exp;
  for (int level = 1; level < role.level; ++level) exp += Rules::ExpOfRoleLevel(level);
  // From the largest bottle down, each taking the remainder of the one before: 7650 comes back as
  // one each of 5000, 2000, 500 and 100, and the 50 left are dropped.
  for (size_t i = std::size(kBottles); i-- > 0; exp %= kBottles[i].second)
    AddPerLevel(back->expReturn, Award::TYPE_ITEM, kBottles[i].first, exp / kBottles[i].second);
  // The step up from a level is listed under that level, so equipment of level 4 returns rows 3, 2
  // and 1. Skills count down the same way.
  for (int kind = 1; kind <= Growth::kKinds; ++kind)
    for (int level = Growth::Equip(me, roleId, kind).level; --level > 0;)
      if (auto row = XmlSysConfig::RoleEquip(kind, level)) {
        AddPerLevel(back->equipReturn, Award::TYPE_GOLD, 0, row->gold);
        for (auto& thing : row->upgrade) AddPerLevel(back->equipReturn, thing->type, thing->itemId, thing->num);
      }
  for (int place = 0; place < Growth::kSkills; ++place)
    for (int level = Growth::SkillLevel(role, place); --level > 0;)
      AddPerLevel(back->skillReturn, Award::TYPE_GOLD, 0, SkillPrice(level));
  // Grades start at 0, unlike levels, so row 0 counts too: grade 3 returns the costs of 2, 1 and
  // 0.
  for (int grade = role.rebirth; --grade >= 0;)
    for (auto& thing : GradeCost(grade).For(role))
      AddPerLevel(back->rebirthReturn, thing->type, thing->itemId, thing->num);
  if (role.angerMax)
    AddPerLevel(back->shapeShiftingReturn, Award::TYPE_GOLD, 0, Price(std::string(FuncMall::SHAPE_SHIFTING) + "0"));
  return back;
}

Rec<ResetReturn> Samsara(Account& me, int roleId) {
  PlayerRole& role = Growth::NeedRole(me, roleId);
  // Worked out first, because the reset below wipes the levels and the grade that it reads. The
  // diamonds go next, so a refusal there leaves the character as she was.
  Rec<ResetReturn> back = PreviewSamsara(me, roleId);
  me.Take(Award::TYPE_DIAMOND, 0, Price(FuncMall::SAMSARA));
  for (auto* part :
       {&back->expReturn, &back->equipReturn, &back->skillReturn, &back->rebirthReturn, &back->shapeShiftingReturn})
    me.Give(*part);
  role.level = 1, role.exp = 0, role.levelMaxExp = Rules::ExpOfRoleLevel(1), role.rebirth = 0;
  role.angerMax = 0, role.shapeShifting = false;
  List<RoleEquip> equipment;
  for (int kind = 1; kind <= Growth::kKinds; ++kind) {
    Growth::Equip(me, roleId, kind).level = 1;
    equipment.push_back(Rec<RoleEquip>(&Growth::Equip(me, roleId, kind)));
  }
  me.pushes.PushRoleEquip(equipment);
  // A yes or no from SkillOpen becomes level 1 or 0. It has to be asked after level and grade are
  // back at their start, or it would answer for the old ones.
  for (int place = 0; place < Growth::kSkills; ++place)
    Growth::SkillLevel(role, place) = Growth::SkillOpen(role, place);
  Growth::Look(me, role);
  Charm::Look(me);
  return back;
}

const Feature roles([](Functions& f) {
  f.On(&ReqRole::LevelUpBy, &LevelUpBy);
  f.On(&ReqRole::Rebirth, &Rebirth);
  f.On(&ReqRole::ShapeShifting, &ShapeShifting);
  f.On(&ReqRole::UpSkillLevel, &UpSkillLevel);
  f.On(&ReqRole::PreviewSamsara, &PreviewSamsara);
  f.On(&ReqRole::Samsara, &Samsara);
  f.On(&ReqRole::Query, [](Account& me, int roleId) { return Growth::RoleOf(me, roleId); });
  f.On(&ReqRole::QueryAll, [](Account& me) { return me.extra->fighters; });
});
}  // namespace
}  // namespace server
