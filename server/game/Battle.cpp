/*
 * Computes a whole battle at once and writes it down as a record to be replayed. LineUp and Join
 * place Attackers in a TeamPosInfo; Fight copies both teams for the record, then runs a Course,
 * whose Fighters wrap the same Attackers. Pets act first, then rounds follow in order of speed,
 * and each action appends a BattleLine with effects and snapshots. Hit points and anger change in
 * the line-up itself, so a line-up can go on into another fight with its wounds unless Heal is
 * called.
 */
#include "server/game/Battle.h"

#include <algorithm>

#include "engine/Random.h"
#include "engine/Texts.h"
#include "server/game/Growth.h"
#include "server/game/Rules.h"
#include "server/game/Tables.h"

namespace server::Battle {
namespace {
constexpr int kStrike = 1, kShift = 900, kShiftBack = 901;
constexpr int kPet = 9999;      // who brings a pet, as records name it
constexpr int kHelpers = 9000;  // what records call those who help, and their own number
constexpr int kPlaces = 6, kFull = PlayerRole::MAX_ANGER;
constexpr int kAngerAtStart = 10, kAngerOfActing = 30, kAngerOfHurt = 20;
constexpr int kSkillEach = 3;                  // the third of her actions is her skill
constexpr int kShiftedFor = 3, kShifted = 15;  // rounds, and percent that she is stronger
constexpr int kRaised = 6;                     // the kind of buff by which a whole side gets stronger
constexpr int kAttackAndDefence = 3;           // the attributes that it raises, by bit
constexpr float kForce = 1.5f;                 // of all blows: equal sides fight for some five rounds
constexpr float kCritical = 1.5f, kBetterElement = 1.25f, kWorseElement = 0.8f;

// What her skill does, by its text: hurts enemies, heals the most wounded, or makes her side stronger for some rounds.
struct Skill {
  enum { None, Hurts, Heals, Raises } kind = None;
  int id = 0, targets = 1, percent = 100, rounds = 0;

  // The text of a level is read as three numbers, of which the second is the percent and the third
  // the rounds. Without a text "1,150,0" counts: 150 percent and no rounds, so a skill that is not
  // aimed at enemies heals. Short rows are filled up with zeros. An unknown or not active skill
  // gives kind None, and its owner only strikes.
  static Skill Of(int id, int level) {
    Rec<SkillConst> row = XmlSysConfig::SkillList().Find([&](auto& s) { return s->id == id; });
    if (!row || row->activeType != SkillConst::ACTIVE_TYPE_I) return {};
    auto text = XmlSysConfig::SkillLevelList().find(SingleSkillLevel::GetKey(id, std::max(level, 1)));
    std::vector<int> n = Texts::IntRows(text == XmlSysConfig::SkillLevelList().end() ? "1,150,0" : text->second).at(0);
    n.resize(3);
    return {row->target == SkillConst::TARGET_ENEMY ? Hurts
            : n[2] > 0                              ? Raises
                                                    : Heals,
            id, row->targetCount, n[1], n[2]};
  }
};

// What a ring may bring upon whom its wearer hits, for some rounds.
enum Condition { Poisoned = 1, Numb, Confused, Burning, Frozen };  // as clients know them
constexpr std::pair<Condition, int> kByRing[] = {{Poisoned, RingPassiveSkill::SKILL_HIT_POISON},
                                                 {Numb, RingPassiveSkill::SKILL_HIT_NUMB},
                                                 {Confused, RingPassiveSkill::SKILL_HIT_CHAOS},
                                                 {Burning, RingPassiveSkill::SKILL_HIT_BURN},
                                                 {Frozen, RingPassiveSkill::SKILL_HIT_FREEZE}};
// Endure counts this down at the sufferer's own turn, after it has looked whether she may act.
// From 2, numbness therefore costs her two turns, while confusion, looked at after the count,
// weakens one.
constexpr int kSuffersFor = 2;
constexpr float kWounded = 1.25f;       // blows hurt more who is poisoned or burning
constexpr float kConfusedForce = 0.5f;  // and no skill

std::vector<Strengthens::Raise>& Raises() {
  static std::vector<Strengthens::Raise> all;
  return all;
}
Rec<PlayerRoleAttr> Attributes(const Account& owner, const PlayerRole& role, const List<int32_t>& team) {
  const Rec<PlayerRoleAttr> attr = Growth::Beside(role, team);
  for (Strengthens::Raise raise : Raises()) raise(owner, *attr);
  return attr;
}

// What one battle knows of a fighter. Only `now` is shared with the line-up and outlives the
// battle; buffs, conditions and counters begin afresh in the next one.
struct Fighter {
  Rec<Attacker> now;  // hit points and anger as they stand
  Rec<PlayerRoleAttr> attr;
  Skill skill;
  bool shifts = false;  // she has another form
  int acted = 0;
  int raise = 0, raisedFor = 0;  // percent, rounds
  int shiftedFor = 0;
  int healing = 0;                   // percent, by a skill that works by itself
  std::map<Condition, float> rings;  // with which chance she brings what
  std::map<Condition, int> suffers;  // for how many rounds

  bool Suffers(Condition c) const { return suffers.contains(c); }
  bool Stands() const { return now->hp > 0; }
  // The percents are added up, not multiplied: a raise of 20 while she is shifted makes 1000 into
  // 1350.
  float Raised(int value) const {
    return static_cast<float>(value) * (1 + static_cast<float>(raise + (shiftedFor > 0 ? kShifted : 0)) / 100);
  }
  // Full anger is shown as being about to change.
  void Anger(int by) { now->anger = std::min(now->anger + by, shifts && shiftedFor == 0 ? kFull : kFull - 1); }
};
using Fighters = std::vector<Fighter>;

Fighters Line(const Side& side) {
  Fighters fighters;
  List<int32_t> team;
  // The team's ids are gathered before any fighter is made, as Attributes looks at the whole team.
  for (const Rec<Attacker>& a : side.lineUp->attackers) team.push_back(a->roleId);
  for (const Rec<Attacker>& a : side.lineUp->attackers) {
    const TinyRole& looks = *a->roleInfo;
    Rec<PlayerRole> role;
    // A helper stands here under her raised number, which this search is not meant to find; she is
    // then made from her looks by Rules::MakeRole. Whoever has no role even then fights with a
    // monster's attributes.
    if (side.owner) role = side.owner->extra->fighters.Find([&](auto& r) { return r->roleId == a->roleId; });
    if (!role) role = Rules::MakeRole(looks.modelId, looks.level, looks.rebirth);
    // The last value, her place, is where `acted` starts, so that a team's skills do not all fall
    // together. From place 2 the first action is a skill (2 + 1 = 3), from place 1 the second,
    // from place 0 the third.
    fighters.push_back({a,
                        !role        ? Rules::MonsterAttributes(looks)
                        : side.owner ? Attributes(*side.owner, *role, team)
                                     : role->attr,
                        Skill::Of(looks.skillId, role              ? role->skill1Level
                                                 : side.skillLevel ? side.skillLevel
                                                                   : looks.level),
                        role && role->angerMax > 0 && role->level >= PlayerRole::SHAPE_SHIFTING_LEVEL, a->pos});
    if (role) fighters.back().healing = Growth::HealingPercent(*role);
    // Hit points were fixed when the line-up was made, so a favour that changes maxhp does nothing
    // here; attack, defence, speed and the chances do count.
    if (side.favour) {
      Rec<PlayerRoleAttr>& attr = fighters.back().attr;
      attr = New<PlayerRoleAttr>(*attr);  // the player's own stays as it is
      side.favour(a->roleId, *attr, fighters.back().healing);
    }
    for (auto [condition, effect] : kByRing)
      if (const double chance = side.owner ? Growth::RingChance(*side.owner, a->roleId, effect) : 0; chance > 0)
        fighters.back().rings[condition] = static_cast<float>(chance);
  }
  return fighters;
}

// Copies the values of this moment, so a later blow does not alter what an earlier line shows.
// Call it after the changes that the line is to tell.
Rec<AttackerSnap> Snap(const Fighter& f, int skillId = 0, bool hurt = false, bool tellsRaise = false) {
  auto snap = New<AttackerSnap>();
  const Attacker& a = *f.now;
  snap->roleId = a.roleId, snap->isLeft = a.isLeft, snap->hp = a.hp, snap->maxhp = a.hpMax;
  snap->isAlive = f.Stands(), snap->isHurt = hurt, snap->anger = a.anger, snap->skillId = skillId;
  if (f.raisedFor > 0) {
    auto buff = New<RoleBuffEffectSnap>();
    buff->effectType = kRaised;
    if (tellsRaise) buff->ups = kAttackAndDefence;  // once: it flies up from her as a text
    snap->buff.push_back(buff);
  }
  for (auto [condition, rounds] : f.suffers) {
    auto buff = New<RoleBuffEffectSnap>();
    buff->effectType = condition;
    snap->buff.push_back(buff);
  }
  return snap;
}

float ElementFactor(const Attacker& attacker, const Attacker& struck) {
  Rec<FuncMall> row =
      XmlSysConfig::ShowFuncMall(fmt::format("FIGHTSTAR-{}-{}", attacker.roleInfo->element, struck.roleInfo->element));
  // Without a row for the two elements, or with a price other than 0 and 2, the blow keeps its
  // force.
  return !row ? 1 : row->price == 0 ? kBetterElement : row->price == 2 ? kWorseElement : 1;
}

// One battle, action after action.
class Course {
 public:
  Course(const Side& left, const Side& right, int rounds)
      : sides_{Line(left), Line(right)}, record_(New<BattleRecord>()) {
    // Pets act while round_ is still 0, and their lines carry that number. The left pet comes
    // first, so the right one helps only those who are left.
    Summon(left, 0), Summon(right, 1);
    for (round_ = 1; round_ <= rounds && Stands(0) && Stands(1); ++round_) PlayRound();
    // The left side must have cleared the other. When the rounds run out with both standing, it
    // has lost.
    record_->leftWin = Stands(0) && !Stands(1);
  }
  Rec<BattleRecord> Record() const { return record_; }

 private:
  bool Stands(int side) const { return std::ranges::any_of(sides_[side], &Fighter::Stands); }
  static int SideOf(const Fighter& f) { return f.now->isLeft ? 0 : 1; }

  void PlayRound() {
    std::vector<Fighter*> order;
    for (Fighters& side : sides_)
      for (Fighter& f : side) order.push_back(&f);
    // Equal speed lets the left side go first, then the lower place, hence the minus. The pointers
    // hold because no fighter is added to or removed from sides_ during the battle; the fallen are
    // skipped below.
    std::ranges::sort(order, std::greater(),
                      [](Fighter* f) { return std::tuple(f->attr->speed, f->now->isLeft, -f->now->pos); });
    for (Fighter* f : order) {
      if (!f->Stands() || !Stands(0) || !Stands(1)) continue;
      // A turn that she loses this way counts for nothing else: neither her way to the next skill
      // nor the rounds of a raise or of her other form move on.
      if (!Endure(*f)) continue;
      // Anger gets full only for those who have another form and are not in it. The change has a
      // line of its own, and she still acts in the same turn, already stronger.
      if (f->now->anger >= kFull) f->now->anger = 0, f->shiftedFor = kShiftedFor, Shift(*f, kShift);
      // The count goes up even when confusion forbids the skill: she strikes instead, and the next
      // skill is three actions away.
      if (++f->acted % kSkillEach == 0 && f->skill.kind && !f->Suffers(Confused)) Use(*f);
      else Strike(*f);
      // Counted after the action, so she who raises her side uses up one round at once: with 2
      // rounds she has one more raised action, while a pet's raise gives each friend two.
      f->raisedFor = std::max(f->raisedFor - 1, 0);
      if (f->raisedFor == 0) f->raise = 0;
      // Looked at before the count goes down: set to 3, it reaches 1 in her third action, and she
      // changes back after it. Once a side is gone, no such line is added.
      const bool shiftsBack = f->shiftedFor == 1 && Stands(0) && Stands(1);
      f->shiftedFor = std::max(f->shiftedFor - 1, 0);
      if (shiftsBack) Shift(*f, kShiftBack);
    }
  }

  // False: what others have brought upon her keeps her from acting.
  static bool Endure(Fighter& f) {
    const bool acts = !f.Suffers(Numb) && !f.Suffers(Frozen);
    for (auto& [condition, rounds] : f.suffers) --rounds;
    std::erase_if(f.suffers, [](auto& s) { return s.second <= 0; });
    return acts;
  }

  void Shift(const Fighter& me, int skill) { Begin(skill).attacker = Snap(me, skill); }

  void Strike(Fighter& me) {
    BattleLine& line = Begin(0);
    // Taking the first enemy needs one that stands; PlayRound has checked both sides just before.
    Fighter& whom = *Enemies(me, 1)[0];
    Hit(line, me, whom, 1);
    me.Anger(kAngerOfActing);
    line.attacker = Snap(me, kStrike);
    line.defencers.push_back(Snap(whom, 0, line.list[0]->hp[0] < 0));
  }

  void Use(Fighter& me) {
    const Skill& skill = me.skill;
    BattleLine& line = Begin(skill.id);
    me.Anger(kAngerOfActing);
    const std::vector<Fighter*> whom = skill.kind == Skill::Hurts ? Enemies(me, skill.targets) : Friends(me);
    // Each way through the loop adds exactly one effect per target, a dodge too. The snapshots
    // below rely on it when they match list[i] with whom[i].
    for (Fighter* f : whom) {
      if (skill.kind == Skill::Hurts) Hit(line, me, *f, static_cast<float>(skill.percent) / 100);
      else if (skill.kind == Skill::Heals) Heal(line, me, *f);
      else f->raise = skill.percent, f->raisedFor = skill.rounds, Effect(line, me, *f, AttackEffect::TYPE_HIT, 0);
    }
    line.attacker = Snap(me, skill.id);
    for (size_t i = 0; i < whom.size(); ++i)
      line.defencers.push_back(Snap(*whom[i], 0, line.list[i]->hp[0] < 0, skill.kind == Skill::Raises));
  }

  // A pet opens the battle with its skill, as strong as its side's fighters are on average.
  void Summon(const Side& side, int index) {
    const Rec<Attacker> pet = PetOf(side);
    if (!pet) return;
    auto attr = New<PlayerRoleAttr>();
    // An empty side never gets to the division, and its pet has an attack of 0. The pet itself is
    // not in sides_, so nobody can hit it.
    for (const Fighter& f : sides_[index]) attr->attack += f.attr->attack / static_cast<int>(sides_[index].size());
    attr->hit = 1000;
    Fighter me{pet, attr, Skill::Of(pet->roleInfo->skillId, pet->roleInfo->level)};
    if (me.skill.kind) Use(me);
  }

  std::vector<Fighter*> Standing(int side) {
    std::vector<Fighter*> all;
    for (Fighter& f : sides_[side])
      if (f.Stands()) all.push_back(&f);
    return all;
  }
  // Those that stand opposite come first.
  std::vector<Fighter*> Enemies(const Fighter& me, int count) {
    // Places 0 to 2 are the front row, 3 to 5 the back one. From place 4, in the middle column,
    // enemies at 0, 1 and 5 are taken in the order 1, 0, 5: the front row first, then the nearest
    // column, then the lower place.
    std::vector<Fighter*> all = Standing(1 - SideOf(me));
    std::ranges::sort(all, {}, [&](Fighter* f) {
      const int pos = f->now->pos;
      return std::tuple(pos / 3, std::abs(pos % 3 - me.now->pos % 3), pos);
    });
    all.resize(std::min<size_t>(all.size(), static_cast<size_t>(count)));
    return all;
  }
  // The most wounded come first.
  std::vector<Fighter*> Friends(const Fighter& me) {
    std::vector<Fighter*> all = Standing(SideOf(me));
    // Compared by share, not by points: 300 of 1000 comes before 450 of 900. She may choose
    // herself, and raising skills choose their targets this way too.
    std::ranges::sort(all, {}, [](Fighter* f) {
      return std::pair(static_cast<double>(f->now->hp) / static_cast<double>(f->now->hpMax), f->now->pos);
    });
    all.resize(std::min<size_t>(all.size(), static_cast<size_t>(me.skill.targets)));
    return all;
  }

  // Must come before Hit, Heal or Effect, which read magic_ from here. The record keeps the line
  // alive, so the reference stays good while the action fills it.
  BattleLine& Begin(int magic) {
    magic_ = magic;
    auto line = New<BattleLine>();
    line->round = round_;
    record_->list.push_back(line);
    return *line;
  }

  void Hit(BattleLine& line, Fighter& me, Fighter& whom, float rate) {
    auto percent = [](int chance) { return Random::Int(0, 100) < chance; };
    // Only strikes can be dodged. With hitRes 180 against hit 200 the chance is 5 + (180 - 100) /
    // 8 = 15 percent, kept within 2 and 25. A dodge ends here: no anger for the one struck and no
    // condition from a ring.
    if (!magic_ && percent(std::clamp(5 + (whom.attr->hitRes - me.attr->hit / 2) / 8, 2, 25)))
      return Effect(line, me, whom, AttackEffect::TYPE_DODGE, 0);
    const bool critical = percent(std::clamp(10 + (me.attr->crit - whom.attr->critRes) / 8, 5, 45));
    const float attack = me.Raised(me.attr->attack), defence = whom.Raised(whom.attr->defence);
    const float condition =
        (me.Suffers(Confused) ? kConfusedForce : 1) * (whom.Suffers(Poisoned) || whom.Suffers(Burning) ? kWounded : 1);
    // Attack 1000 against defence 1000 gives 1.5 * 1000 * 1000 / 2000 = 750, and 1125 with a skill
    // of 150 percent, before condition, critical, element and chance. The lower bound of 1 keeps
    // the division from zero.
    const float damage = kForce * condition * attack * attack / std::max(attack + defence, 1.f) * rate *
                         (critical ? kCritical : 1) * ElementFactor(*me.now, *whom.now) * Random::Float(0.92f, 1.08f);
    // A blow that lands takes at least one point, so a negative change means hurt, and the 0 of a
    // dodge or a raise does not.
    Effect(line, me, whom, critical ? AttackEffect::TYPE_CRIT : AttackEffect::TYPE_HIT,
           -std::max<int64_t>(std::lround(damage), 1));
    whom.Anger(kAngerOfHurt);
    // A condition brought again starts over at its full rounds; they are not added up.
    for (auto [condition, chance] : me.rings)
      if (Random::Float(0, 1) < chance) whom.suffers[condition] = kSuffersFor;
  }
  void Heal(BattleLine& line, Fighter& me, Fighter& whom) {
    // Raised attack 1000, a skill of 150 percent and 20 percent more healing give 1800.
    Effect(line, me, whom, AttackEffect::TYPE_WHITE_MAGIC,
           std::lround(me.Raised(me.attr->attack) * static_cast<float>(me.skill.percent) / 100 *
                       static_cast<float>(100 + me.healing) / 100));
  }

  void Effect(BattleLine& line, const Fighter& me, Fighter& whom, int type, int64_t change) {
    // Hit points stay between none and full, but the effect tells the whole change: a blow of 750
    // on 500 points leaves 0 and is recorded as -750.
    whom.now->hp = std::clamp<int64_t>(whom.now->hp + change, 0, whom.now->hpMax);
    auto effect = New<AttackEffect>();
    effect->attackerRoleId = me.now->roleId, effect->attackLeft = me.now->isLeft;
    effect->defenceRoleId = whom.now->roleId, effect->defencerLeft = whom.now->isLeft;
    effect->attackType = type, effect->magicId = magic_;
    effect->hp.push_back(static_cast<int32_t>(change));
    line.list.push_back(effect);
  }

  Fighters sides_[2];
  Rec<BattleRecord> record_;
  int round_ = 0;
  int magic_ = 0;  // of the running action; 0 for a strike

 public:
  // None without a pet or for an id that the tables lack. The level, which also picks the skill's
  // text, is the growth of the owner's pet, or 1.
  static Rec<Attacker> PetOf(const Side& side) {
    Rec<PetConfig> row = side.pet ? XmlSysConfig::FindPetConfigById(side.pet) : nullptr;
    if (!row) return nullptr;
    auto pet = New<Attacker>();
    pet->roleId = kPet, pet->hp = pet->hpMax = 1, pet->isAlive = pet->isActive = true;
    pet->isLeft = side.lineUp->attackers.empty() || side.lineUp->attackers[0]->isLeft;
    pet->roleInfo = New<TinyRole>();
    TinyRole& looks = *pet->roleInfo;
    looks.modelId = row->modelId, looks.name = row->name, looks.element = row->element, looks.skillId = row->skillId;
    looks.roleClass = 1 + row->id % 4;
    Rec<PlayerPet> own =
        side.owner ? side.owner->extra->petList.Find([&](auto& p) { return p->petId == side.pet; }) : nullptr;
    looks.level = own ? own->growth : 1;
    return pet;
  }
};

Rec<BattleTeam> TeamBefore(const Side& side) {
  auto team = New<BattleTeam>();
  team->pet = Course::PetOf(side);
  team->fighting = side.lineUp->fighting, team->faceLevel = side.lineUp->faceLevel;
  team->tmpEffect = side.lineUp->tmpEffect;
  // Copies, because the battle changes the Attackers of the line-up, and the record has to show
  // how they began.
  for (const Rec<Attacker>& a : side.lineUp->attackers) team->attackerSnap.push_back(New<Attacker>(*a));
  return team;
}

Rec<Attacker> Stand(TeamPosInfo& lineUp, int roleId, int pos, bool left, int64_t hp) {
  auto a = New<Attacker>();
  a->roleId = roleId, a->pos = pos, a->isLeft = left, a->hp = a->hpMax = hp, a->isAlive = a->isActive = true;
  a->anger = kAngerAtStart;  // from none on clients expect no other form
  a->roleInfo = New<TinyRole>();
  lineUp.attackers.push_back(a);
  return a;
}
void Stand(TeamPosInfo& lineUp, const PlayerRole& role, const PlayerRoleAttr& attr, int id, int pos, bool left) {
  const Rec<RoleConfig> row = XmlSysConfig::GetRoleConfig(role.roleId);
  // Without a row in the tables her place stays empty, and her strength is not added to the
  // team's.
  if (!row) return;
  TinyRole& looks = *Stand(lineUp, id, pos, left, attr.maxhp)->roleInfo;
  looks.modelId = row->id, looks.name = row->name, looks.roleClass = row->roleClass, looks.element = row->element;
  looks.level = std::min(role.level, 255), looks.rebirth = role.rebirth, looks.skillId = row->skill1;
  looks.modelExtra = role.suit;
  lineUp.fighting += attr.fighting;
}
}  // namespace

Strengthens::Strengthens(Raise raise) { Raises().push_back(raise); }

Rec<TeamPosInfo> LineUp(const Account& player, bool left) {
  return LineUp(player, player.extra->playerDefaultRole->rIds, left);
}
Rec<TeamPosInfo> LineUp(const Account& player, const List<int32_t>& ids, bool left) {
  auto team = New<TeamPosInfo>();
  team->faceLevel = player.player->faceLevel;
  for (int pos = 0; pos < std::min(ids.size(), kPlaces); ++pos) {
    // An id that is not among his fighters, such as 0, leaves its place free; ids beyond the sixth
    // are ignored.
    Rec<PlayerRole> role = player.extra->fighters.Find([&](auto& r) { return r->roleId == ids[pos]; });
    if (role) Stand(*team, *role, *Attributes(player, *role, ids), role->roleId, pos, left);
  }
  return team;
}

// Takes the lowest free place, and does nothing when all six are taken. Character 12 joins as
// 9012. Her hit points come from role.attr, which must be there.
void Join(TeamPosInfo& team, const PlayerRole& role) {
  for (int pos = 0; pos < kPlaces; ++pos)
    if (std::ranges::none_of(team.attackers, [pos](auto& a) { return a->pos == pos; }))
      return Stand(team, role, *role.attr, kHelpers + role.roleId, pos, true);
}

Rec<TeamPosInfo> LineUp(const List<NpcRole>& monsters) {
  auto team = New<TeamPosInfo>();
  for (const Rec<NpcRole>& m : monsters) {
    auto looks = New<TinyRole>();
    looks->modelId = m->modelId, looks->name = m->name, looks->roleClass = m->roleClass, looks->element = m->element;
    looks->level = std::min(m->level, 255), looks->rebirth = m->rebirth, looks->skillId = m->skillId;
    looks->npcType = m->npcType;
    const Rec<PlayerRoleAttr> attr = Rules::MonsterAttributes(*looks);
    // Monsters stand on the right; the empty looks that Stand has made are replaced by the full
    // ones.
    Stand(*team, m->roleId, m->pos, false, attr->maxhp)->roleInfo = looks;
    team->fighting += attr->fighting;
  }
  // The screen shows the first one's entrance: a boss leads.
  std::ranges::sort(team->attackers, {}, [](auto& a) { return std::pair(a->roleInfo->npcType != 1, a->pos); });
  return team;
}

Rec<BattleField> Fight(const Side& left, const Side& right, int rounds) {
  auto wave = New<BattleField>();
  wave->wave = 1, wave->terminal = true;
  // Both teams are copied before the Course runs, and the fallen counted after it; another order
  // would put wounded fighters at the start of the record.
  wave->left = TeamBefore(left), wave->right = TeamBefore(right);
  wave->record = Course(left, right, rounds).Record();
  wave->result = New<BattleResult>();
  wave->result->player = New<LevelAndExp>();
  wave->result->leftWin = wave->record->leftWin;
  wave->result->roleDead = Fallen(*left.lineUp);
  return wave;
}

void Toughen(const TeamPosInfo& lineUp, int percent) {
  // Each is raised by its own percent, so wounds stay in proportion: by 50 percent, 400 of 1000
  // becomes 600 of 1500.
  for (const Rec<Attacker>& a : lineUp.attackers) a->hp += a->hp * percent / 100, a->hpMax += a->hpMax * percent / 100;
}
void Heal(const TeamPosInfo& lineUp) {
  for (const Rec<Attacker>& a : lineUp.attackers) a->hp = a->hpMax, a->isAlive = true;
}
int Fallen(const TeamPosInfo& lineUp) {
  return static_cast<int>(std::ranges::count_if(lineUp.attackers, [](auto& a) { return a->hp <= 0; }));
}
// One fallen leaves two stars, two leave one, and more still leave one. It does not look at who
// has won.
int Stars(const TeamPosInfo& lineUp) { return std::max(3 - Fallen(lineUp), 1); }
void Pay(BattleResult& result, const List<Award>& given) {
  for (const Rec<Award>& award : given) {
    if (award->type == Award::TYPE_GOLD) {
      result.gold += award->num;
      continue;
    }
    // A copy goes into the list, so the change of type below does not reach the award in `given`.
    result.list.push_back(New<Award>(*award));
    if (award->type == Award::TYPE_SCORE) result.list.back()->type = Award::TYPE_APPLE;  // which results count
  }
}
}  // namespace server::Battle
