/*
 * A climb is a record kept with the account, which requests move through phases. Begin sets the
 * first floor and ShowDoors the choice. Choose then leads into EnterFloor, and Fight or Sweep ends
 * a floor through WinFloor, which counts the floor up and shows new doors. Once the last floor is
 * won, Choose goes to Finish, which pays the award and closes the climb with EndRun. The handlers
 * change the kept record in place and then answer with Show, so the client gets the state after
 * the step.
 */
#include "engine/Random.h"
#include "requests/ReqDreamPagoda.h"
#include "requests/ReqRank.h"
#include "server/features/challenges/Victory.h"
#include "server/features/shop/Exchange.h"
#include "server/game/Boards.h"
#include "server/game/Days.h"
#include "server/game/Feature.h"
#include "server/game/Growth.h"
#include "server/game/Tables.h"

// The dream tower: fifteen floors, one after the other, with a door to choose before each. Wounds stay for the whole run, on
// both sides, and so do the doors' buffs once somebody has fought with them. Past the last floor each door holds an award.
namespace server {
namespace {
// Keys of what is kept with the account. A changed key would not find what was kept under the old
// one.
constexpr const char *kRun = "tower", *kStars = "tower.stars", *kBuffs = "tower.buffs", *kBest = "tower.best";
constexpr int kDifficulties = 10, kPlaces = 6, kDoors = 3, kBuffsOfADoor = 3, kVariants = 3, kFullStars = 3;
constexpr int kNotNow = 30003, kNoRefreshes = 30032, kNobody = 30009, kNoTries = 30029, kPassed = 30030;
constexpr int kDust = ItemConst::ITEM_梦幻晶尘;
constexpr Exchange::Kind kShop{"tower", 84001, 84999, Award::TYPE_ITEM, 2000, kDust};

using Answer = std::tuple<Rec<DreamPagoda>, Rec<ChallengeInfo>>;
using Fought = std::tuple<Rec<BattleField>, Rec<DreamPagoda>, Rec<ChallengeInfo>, List<DreamPagodaBuff>>;

// The record is made at the first request and afterwards found again, so the callers may hold a
// reference to it and change it in place.
Rec<DreamPagoda> RunOf(Account& me) {
  Rec<DreamPagoda>& run = me.kept.Get<Rec<DreamPagoda>>(kRun);
  if (!run) {
    run = New<DreamPagoda>();
    run->maxGate = DreamPagodaConst::PROGRESS_MAX, run->gatePhase = DreamPagoda::GATE_PHASE_重置未选难度;
    // Difficulties start at 0, so "none finished today" has to lie below that: with 0 here, Sweep
    // would let the easiest one through.
    run->maxPassToday = -1;
  }
  return run;
}
// Progress is the number of the floor to be won next, counted from 1, and 0 stands for no climb at
// all. After the last floor is won it is maxGate + 1.
bool Climbing(const DreamPagoda& run) { return run.progress > 0; }
bool AtTheTop(const DreamPagoda& run) { return run.progress > run.maxGate; }
void NeedPhase(const DreamPagoda& run, int phase) {
  if (!Climbing(run) || run.gatePhase != phase) throw Refused{kNotNow, ""};
}

List<int32_t>& StarsOf(Account& me) {
  List<int32_t>& stars = me.kept.Get<List<int32_t>>(kStars);
  // A new account has an empty list. The resize lets the callers index by difficulty without
  // looking at the length.
  stars.resize(kDifficulties);
  return stars;
}
Rec<VipConst> Vip(const Account& me) {
  // A level without a row gets a blank record, so the callers can read its limits without a null
  // check.
  const Rec<VipConst> vip = XmlSysConfig::FindVipByLevel(me.player->vipLevel);
  return vip ? vip : New<VipConst>();
}

// What each floor brings.
List<Award> Loot(int difficulty) {
  // Difficulty 0 brings 8000 gold, 60 dust and two of item 12. Difficulty 9 brings 44000 gold, 330
  // dust and two of item 15: the item goes up by one with every second difficulty, and 12 + 4 = 16
  // is held back to 15.
  constexpr int kGold = 4000, kDustOfAFloor = 60, kBottle = 12, kLargestBottle = 15;
  return {MakeAward(Award::TYPE_GOLD, 0, kGold * (2 + difficulty)),
          MakeAward(Award::TYPE_ITEM, kDust, kDustOfAFloor + 30 * difficulty),
          MakeAward(Award::TYPE_ITEM, std::min(kBottle + difficulty / 2, kLargestBottle), 2)};
}

Answer Show(Account& me) {
  auto info = New<ChallengeInfo>();
  info->stars = StarsOf(me), info->times = me.extra->dailyInfo->dreamPagodaResetCount;
  // The message has a field of its own for each difficulty, so this table turns an index into a
  // field. It must have as many entries as kDifficulties.
  List<Award>* loots[kDifficulties] = {&info->loots1, &info->loots2, &info->loots3, &info->loots4, &info->loots5,
                                       &info->loots6, &info->loots7, &info->loots8, &info->loots9, &info->loots10};
  for (int i = 0; i < kDifficulties; ++i) *loots[i] = Loot(i);
  return {RunOf(me), info};
}

// --- Buffs

enum ForWhom { kElement = 1, kClass, kSign };
// The values are compared with the effect column of the buff rows, so their order matters. Hit
// points are handled in Fight, the others in Favour.
enum Effect { kAttack = 1, kDefence, kHitPoints, kSpeed, kHit, kDodge, kCritical, kHealing };

// What conditionB means depends on conditionA: an element, a class, or otherwise a sign.
bool Favours(const DreamPagodaBuff& buff, const RoleConfig& role) {
  const int has = buff.conditionA == kElement ? role.element : buff.conditionA == kClass ? role.roleClass : role.starId;
  return has == buff.conditionB;
}
Rec<DreamPagodaBuff> BuffOf(Account& me, const DreamPagodaBuff& row) {
  // A copy, because the status and the list of favoured characters depend on the account and must
  // not get into the table's row.
  auto buff = New<DreamPagodaBuff>(row);
  buff->valueShowA = std::to_string(row.valueA) + "%";
  for (const Rec<RoleConfig>& role : XmlSysConfig::RoleList())
    if (role->display && Favours(row, *role)) buff->filterIds.push_back(role->id);
  // The list is dropped when a climb ends, so "before" means earlier in this climb.
  if (me.kept.Get<List<int32_t>>(kBuffs).Contains(row.id)) buff->status = DreamPagodaBuff::STATUS_以前激活过;
  return buff;
}

template <class Number>
void Raise(Number& number, int percent) {
  // Multiplied in 64 bits, as the product may not fit the number's own type, and cut to whole
  // numbers: 999 raised by 15 is 999 * 115 / 100 = 1148.
  number = static_cast<Number>(int64_t{number} * (100 + percent) / 100);
}
// Buffs on the same value build on one another: 100 attack with two buffs of 10 becomes 110, then
// 121. Healing is a sum of percents instead, so two of 10 make 20.
void Favour(const DreamPagodaBuff& buff, PlayerRoleAttr& attr, int& healing) {
  switch (buff.effect) {
    case kAttack: return Raise(attr.attack, buff.valueA);
    case kDefence: return Raise(attr.defence, buff.valueA);
    case kSpeed: return Raise(attr.speed, buff.valueA);
    case kHit: return Raise(attr.hit, buff.valueA);
    case kDodge: return Raise(attr.hitRes, buff.valueA);
    case kCritical: return Raise(attr.crit, buff.valueA);
    case kHealing: healing += buff.valueA; return;
    default: return;  // hit points: she enters with them
  }
}

Rec<DreamPagodaDoor> ChosenDoor(const DreamPagoda& run) {
  return run.doorList.Find([](auto& door) { return door->status == DreamPagodaDoor::STATUS_被选中; });
}
// Those of this run that favour somebody in the line-up. The chosen door's are new with the first fight behind it.
List<DreamPagodaBuff> Activate(Account& me, const DreamPagoda& run, const TeamPosInfo& own) {
  auto helps = [&](const DreamPagodaBuff& buff) {
    return std::ranges::any_of(own.attackers, [&](auto& a) { return buff.filterIds.Contains(a->roleId); });
  };
  // A buff gets in here when it first helps somebody who fights. One on the chosen door that helps
  // nobody stays unknown and is gone with its door.
  List<int32_t>& known = me.kept.Get<List<int32_t>>(kBuffs);
  List<DreamPagodaBuff> active;
  if (const Rec<DreamPagodaDoor> door = ChosenDoor(run))
    for (const Rec<DreamPagodaBuff>& buff : door->buff) {
      if (!helps(*buff)) continue;
      // The status is written to the door's own record, so a second fight on the same floor still
      // shows the buff as new, though it is known by then.
      if (!known.Contains(buff->id)) known.push_back(buff->id), buff->status = DreamPagodaBuff::STATUS_新激活;
      active.push_back(buff);
    }
  for (const Rec<DreamPagodaBuff>& row : Rows<DreamPagodaBuff>()) {
    // A known buff may be on the chosen door as well. Without the second test it would count
    // twice.
    if (!known.Contains(row->id) || active.Find([&](auto& b) { return b->id == row->id; })) continue;
    // A buff that helps nobody in this line-up is left out but stays known, so it works again once
    // a fitting character fights.
    if (const Rec<DreamPagodaBuff> buff = BuffOf(me, *row); helps(*buff)) active.push_back(buff);
  }
  return active;
}

// --- Doors

void ShowDoors(Account& me, DreamPagoda& run) {
  List<DreamPagodaBuff> buffs = Rows<DreamPagodaBuff>();
  // A shuffle from the back: the upper bound is exclusive, so i + 1 lets a buff also stay where it
  // is.
  for (int i = buffs.size() - 1; i > 0; --i) std::swap(buffs[i], buffs[Random::Int(0, i + 1)]);
  run.gatePhase = DreamPagoda::GATE_PHASE_选关中;
  // With the monsters' states cleared, EnterFloor can append those of the next floor. The player's
  // own wounds in roleInfoList are left alone.
  run.doorList.clear(), run.npcInfoList.clear();
  for (int i = 0; i < kDoors; ++i) {
    auto door = New<DreamPagodaDoor>();
    door->id = i + 1, door->status = DreamPagodaDoor::STATUS_待选择;
    // Door 1 takes the shuffled places 0 to 2, door 2 takes 3 to 5 and door 3 takes 6 to 8, so
    // nine rows or more give no repeats. The remainder starts over when there are fewer. Past the
    // last floor there is no fight left for a buff.
    for (int k = 0; k < kBuffsOfADoor && !AtTheTop(run); ++k)
      door->buff.push_back(BuffOf(me, *buffs[(kBuffsOfADoor * i + k) % buffs.size()]));
    run.doorList.push_back(door);
  }
}

// Built anew from difficulty, variant and floor, so EnterFloor and each later Fight on that floor
// get the same group. The rows are copied, as the level is changed: the first floor adds 0, the
// fifteenth 28.
List<NpcRole> Monsters(const DreamPagoda& run) {
  constexpr int kGates = 15000;
  List<NpcRole> monsters;
  for (const Rec<NpcRole>& row : XmlSysConfig::ShowNpcRole(kGates + run.gateMode, run.modeRandom)) {
    monsters.push_back(New<NpcRole>(*row));
    monsters[monsters.size() - 1]->level += 2 * (run.progress - 1);  // each floor a little stronger
  }
  return monsters;
}

// A snapshot of hit points together with their maximum. LineUp needs both to work out the share
// that was left.
Rec<DreamPagodaRoleInfo> StateOf(const Attacker& fighter, int type) {
  auto state = New<DreamPagodaRoleInfo>();
  state->roleId = fighter.roleId, state->type = type, state->hpMax = fighter.hpMax, state->hp = fighter.hp;
  return state;
}
void EnterFloor(DreamPagoda& run) {
  run.gatePhase = DreamPagoda::GATE_PHASE_挑战中;
  // Variants 1 to 3. The draw must come before Monsters is called and is kept in the run, or a
  // second fight would meet other monsters than those whose wounds were noted.
  run.modeRandom = Random::Int(1, kVariants + 1);
  const Rec<DreamPagodaDefine> floor =
      Rows<DreamPagodaDefine>().Find([&](auto& row) { return row->floor == run.progress; });
  run.gateName = floor ? floor->name : "";
  const Rec<TeamPosInfo> monsters = Battle::LineUp(Monsters(run));
  for (const Rec<Attacker>& monster : monsters->attackers)
    run.npcInfoList.push_back(StateOf(*monster, DreamPagodaConst::TYPE_NPC));
}

// --- A run

void EndRun(Account& me, DreamPagoda& run) {
  // A climb uses up one of the day's tries only when there was a fight, lost ones included, or a
  // sweep. Begin followed by GiveUp costs nothing.
  if (run.tryCount > 0) ++me.extra->dailyInfo->dreamPagodaResetCount, me.DailyChanged();
  // The last line-up stays for the next climb. The star total stays as well, until Begin sets it
  // to 0.
  run.progress = run.tryCount = 0, run.gatePhase = DreamPagoda::GATE_PHASE_重置未选难度;
  run.doorList.clear(), run.npcInfoList.clear(), run.roleInfoList.clear();
  me.kept.Drop(kBuffs);
}

Answer Begin(Account& me, int difficulty) {
  DreamPagoda& run = *RunOf(me);
  if (Climbing(run) || difficulty < 0 || difficulty >= kDifficulties) throw Refused{kNotNow, ""};
  // One star on the difficulty below opens this one, and WinFloor gives at least one for reaching
  // the top.
  if (difficulty > 0 && StarsOf(me)[difficulty - 1] < 1) throw Refused{kNotNow, ""};
  if (me.extra->dailyInfo->dreamPagodaResetCount >= Vip(me)->maxDreamTry) throw Refused{kNoTries, ""};
  run.progress = 1, run.gateMode = difficulty, run.doorRefreshCount = run.totalStar = 0;
  // A first climb starts with the player's default characters; later ones find the line-up that
  // was sent last.
  if (run.battleRoleList.empty()) run.battleRoleList = me.extra->playerDefaultRole->rIds;
  ShowDoors(me, run);
  return Show(me);
}

Answer GiveUp(Account& me) {
  // Without a climb there is nothing to end, and the answer is the same.
  if (DreamPagoda& run = *RunOf(me); Climbing(run)) EndRun(me, run);
  return Show(me);
}

List<Award> Finish(Account& me, DreamPagoda& run) {
  constexpr int kMostDust = 6, kChest = 33, kDiamonds = 30;
  const int d = run.gateMode;
  List<Award> awards =
      me.Give({MakeAward(Award::TYPE_ITEM, kDust, (Random::Int(2, kMostDust) * 100) * (2 + d) / 2),
               MakeAward(Award::TYPE_ITEM, kChest, 1 + d / 4), MakeAward(Award::TYPE_DIAMOND, 0, kDiamonds + 10 * d)});
  run.lastAwardToday = awards;
  // This is what Sweep compares with later in the day, and it opens the easier difficulties too.
  run.maxPassToday = std::max(run.maxPassToday, d);
  EndRun(me, run);
  return awards;
}

std::tuple<Rec<DreamPagoda>, Rec<ChallengeInfo>, List<Award>> Choose(Account& me, int id) {
  DreamPagoda& run = *RunOf(me);
  // ShowDoors sets this phase past the last floor as well, so the award doors pass the same check.
  NeedPhase(run, DreamPagoda::GATE_PHASE_选关中);
  const Rec<DreamPagodaDoor> chosen = run.doorList.Find([id](auto& door) { return door->id == id; });
  if (!chosen || chosen->status != DreamPagodaDoor::STATUS_待选择) throw Refused{kNotNow, ""};
  List<Award> awards;
  // Finish clears the doors along with the run, so there are no statuses to set on this path.
  if (AtTheTop(run)) {
    awards = Finish(me, run);
  } else {
    for (auto& door : run.doorList)
      door->status = door == chosen ? DreamPagodaDoor::STATUS_被选中 : DreamPagodaDoor::STATUS_未选中;
    EnterFloor(run);
  }
  return std::tuple_cat(Show(me), std::tuple(awards));
}

// Also when one was chosen: the floor behind it is left, and its boss with his wounds.
Answer OtherDoors(Account& me) {
  DreamPagoda& run = *RunOf(me);
  // No phase is asked for, as this is allowed both before a door and behind it. The floor number
  // stays, and so do the player's own wounds.
  if (!Climbing(run)) throw Refused{kNotNow, ""};
  if (AtTheTop(run)) throw Refused{kPassed, ""};
  // The count is set back in Begin alone, so the limit holds for the whole climb and not for one
  // floor.
  if (run.doorRefreshCount >= Vip(me)->maxDreamRefresh) throw Refused{kNoRefreshes, ""};
  ++run.doorRefreshCount;
  ShowDoors(me, run);
  return Show(me);
}

// --- Fights

// As the client sent it: whom the player hasn't got, and who stands there already, leaves an empty place.
List<int32_t> Places(const Account& me, const List<int32_t>& sent) {
  List<int32_t> places;
  for (int i = 0; i < kPlaces; ++i) {
    const int id = i < sent.size() ? sent[i] : 0;
    // The list has six entries whatever was sent: 5, 5, 9 becomes 5, 0, 9, 0, 0, 0 if the player
    // has both characters.
    places.push_back(id && !places.Contains(id) && Growth::RoleOf(me, id) ? id : 0);
  }
  return places;
}

// Who has hit points left, with these.
Rec<TeamPosInfo> LineUp(Account& me, DreamPagoda& run, const List<int32_t>& sent) {
  NeedPhase(run, DreamPagoda::GATE_PHASE_挑战中);
  run.battleRoleList = Places(me, sent);
  Rec<TeamPosInfo> own = Battle::LineUp(me, run.battleRoleList, true);
  // Wounds are carried over as a share, since the maximum may have changed since: 300 of 1000
  // becomes 360 of 1200. Whoever had something left keeps at least 1, so that rounding down can't
  // fell anybody. Characters without a state haven't fought yet and enter as they are.
  for (const Rec<Attacker>& a : own->attackers)
    if (auto state = run.roleInfoList.Find([&](auto& s) { return s->roleId == a->roleId; }))
      a->hp = state->hp > 0 ? std::max<int64_t>(a->hpMax * state->hp / state->hpMax, 1) : 0;
  // The fallen go before buffs are looked at, so they can't activate one for the others.
  own->attackers.RemoveIf([](auto& a) { return a->hp <= 0; });
  if (own->attackers.empty()) throw Refused{kNobody, ""};
  return own;
}

void WinFloor(Account& me, DreamPagoda& run, const TeamPosInfo& own, int stars, BattleResult& result) {
  result.star = result.oldStar = result.newStar = static_cast<uint8_t>(stars);
  Battle::Pay(result, me.Give(Loot(run.gateMode)));
  Victory::ShowTeam(me, own, result);
  // Of several climbs in a day the best total counts, not their sum.
  run.totalStar += stars, run.totalStarToday = std::max(run.totalStarToday, run.totalStar);
  int32_t& best = me.kept.Get<int32_t>(kBest);
  best = std::max(best, run.totalStar);
  ++run.progress;
  me.Did(Deed::ClimbedTower, 1, run.gateMode);
  // The total is divided without remainder: 44 stars on 15 floors make 2, and three take the full
  // 45. The lower bound of 1 is what opens the next difficulty in Begin.
  if (AtTheTop(run)) {  // the difficulty's are those of a floor on average
    int32_t& ofDifficulty = StarsOf(me)[run.gateMode];
    ofDifficulty = std::max(ofDifficulty, std::clamp(run.totalStar / run.maxGate, 1, kFullStars));
  }
  // Has to follow the step to the next floor, because ShowDoors leaves the buffs out once that
  // lies past the top.
  ShowDoors(me, run);
}

Fought Fight(Account& me, const List<int32_t>& sent) {
  DreamPagoda& run = *RunOf(me);
  const Rec<TeamPosInfo> own = LineUp(me, run, sent), monsters = Battle::LineUp(Monsters(run));
  const List<DreamPagodaBuff> active = Activate(me, run, *own);
  // Both numbers are raised, so the share stays: 500 of 1000 with 20 percent is 600 of 1200. The
  // next LineUp takes the share again, and the buff doesn't pile up from fight to fight.
  for (const Rec<Attacker>& a : own->attackers)
    for (const Rec<DreamPagodaBuff>& buff : active)
      if (buff->effect == kHitPoints && buff->filterIds.Contains(a->roleId))
        Raise(a->hp, buff->valueA), Raise(a->hpMax, buff->valueA);
  // The monsters come fresh from the table, so what earlier fights on this floor left them is put
  // back here, and the dead are taken out.
  for (const Rec<Attacker>& a : monsters->attackers)
    if (auto state = run.npcInfoList.Find([&](auto& s) { return s->roleId == a->roleId; })) a->hp = state->hp;
  monsters->attackers.RemoveIf([](auto& a) { return a->hp <= 0; });

  // Handed to the battle for the effects on attributes and healing. Hit points were raised above,
  // and Favour passes over them.
  auto favour = [&](int roleId, PlayerRoleAttr& attr, int& healing) {
    for (const Rec<DreamPagodaBuff>& buff : active)
      if (buff->filterIds.Contains(roleId)) Favour(*buff, attr, healing);
  };
  Rec<BattleField> field = Battle::Fight({own, &me, 0, favour}, {monsters});
  ++run.tryCount;
  // The old state of each fighter is replaced. Characters who sat out keep theirs.
  for (const Rec<Attacker>& a : own->attackers) {
    run.roleInfoList.RemoveIf([&](auto& s) { return s->roleId == a->roleId; });
    run.roleInfoList.push_back(StateOf(*a, DreamPagodaConst::TYPE_PLAYER));
  }
  // Monsters that fell in an earlier fight aren't in this list, and their states keep the 0 they
  // have.
  for (const Rec<Attacker>& a : monsters->attackers)
    if (auto state = run.npcInfoList.Find([&](auto& s) { return s->roleId == a->roleId; })) state->hp = a->hp;
  // After a defeat the phase stays, and whoever is still standing can go on against the weakened
  // monsters.
  if (field->record->leftWin) WinFloor(me, run, *own, Battle::Stars(*own), *field->result);
  return std::tuple_cat(std::tuple(field), Show(me), std::tuple(active));
}

// A difficulty that was finished today is won again without fights.
Fought Sweep(Account& me, const List<int32_t>& sent) {
  DreamPagoda& run = *RunOf(me);
  // The phase and a character able to fight are needed here too, so a door has to be chosen before
  // each sweep.
  const Rec<TeamPosInfo> own = LineUp(me, run, sent);
  if (run.maxPassToday < run.gateMode) throw Refused{kNotNow, ""};
  const List<DreamPagodaBuff> active = Activate(me, run, *own);
  Rec<BattleField> field = Victory::AtOnce();
  ++run.tryCount;
  // Full stars and the same loot as a fight. No states are written, so wounds stay as they were.
  WinFloor(me, run, *own, kFullStars, *field->result);
  return std::tuple_cat(std::tuple(field), Show(me), std::tuple(active));
}

// --- Around it

std::tuple<List<Mall>, List<int32_t>> RefreshShop(Account& me) {
  Exchange shop(me, kShop);
  shop.Renew();
  return shop.Shelf();
}

std::tuple<List<DreamRank>, Rec<DreamRank>> Ranking(Account& me) {
  // Stars decide first, and the level comes second in the pair.
  auto best = [](Account& who) { return who.kept.Copy<int32_t>(kBest); };
  return Boards::By<DreamRank>(
      me, [best](Account& who) { return std::pair(best(who), who.player->level); },
      [best](DreamRank& row, Account& who) {
        row.leagueName = who.player->leagueName, row.star = best(who), row.level = who.player->level;
      });
}

const Others::Have climbed([](Account& other) {
  // kMost is the total of a perfect climb, full stars on each floor. Below level 30 nothing is
  // set.
  constexpr int kPurpose = 6120, kFrom = 30, kMost = DreamPagodaConst::PROGRESS_MAX * kFullStars;
  if (other.player->level >= kFrom)
    other.kept.Get<int32_t>(kBest) = Others::Pick(other.id, kPurpose, other.player->level / 4, kMost + 1);
});

const NewDay anew([](Account& me, int) {
  DreamPagoda& run = *RunOf(me);
  // A climb that is under way goes on over the change of day. Just the day's own results are
  // reset, with -1 closing the sweeps again.
  run.totalStarToday = 0, run.maxPassToday = -1;
  run.lastAwardToday.clear();
});

const Feature tower(
    [](Functions& f) {
      f.On(&ReqDreamPagoda::Query, &Show);
      f.On(&ReqDreamPagoda::EnterNewGate, &Begin);
      f.On(&ReqDreamPagoda::Reset, &GiveUp);
      f.On(&ReqDreamPagoda::ChooseNextDoor, &Choose);
      f.On(&ReqDreamPagoda::RefreshGateDoor, &OtherDoors);
      f.On(&ReqDreamPagoda::Battle, &Fight);
      f.On(&ReqDreamPagoda::Sweep, &Sweep);
      f.On(&ReqDreamPagoda::QueryMallList, [](Account& me) { return Exchange(me, kShop).Shelf(); });
      f.On(&ReqDreamPagoda::BuyItem, [](Account& me, int id) { return Exchange(me, kShop).Buy(id); });
      f.On(&ReqDreamPagoda::RefreshMall, &RefreshShop);
      f.On(&ReqRank::DreamRank, &Ranking);
    },
    [](Account& me, Prepared as) {
      if (as >= Prepared::Level60) me.Give(Award::TYPE_ITEM, kDust, 5000);
    });
}  // namespace
}  // namespace server
