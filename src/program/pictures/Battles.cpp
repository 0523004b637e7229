/*
 * Composes battles by hand and plays them, for pictures of blows, skills, close-ups, pets, waves
 * and texts. Each picture fills a BattleSketch with units left and right and, in most, with acts
 * in the order they are to happen; then Watch starts it and loads the fight scene. An act names
 * who, the skill, the targets and the change in health, below zero for a blow and above for
 * healing. Units and acts belong before Watch; what comes after it works on the running scene.
 */
#include "battle/BaseSkillCost.h"
#include "battle/BattleHud.h"
#include "battle/BattleInstance.h"
#include "battle/BattleSketch.h"
#include "battle/Closeup.h"
#include "battle/FlyNumber.h"
#include "battle/ScenceInit.h"
#include "battle_view/HpBarState.h"
#include "config/XmlSysConfig.h"
#include "engine/Loop.h"
#include "engine/Scenes.h"
#include "entities/AttackEffect.h"
#include "entities/Attacker.h"
#include "entities/AttackerSnap.h"
#include "entities/BattleField.h"
#include "entities/BattleLine.h"
#include "entities/BattleTeam.h"
#include "entities/RoleBuffEffectSnap.h"
#include "entities/SkillConst.h"
#include "entities/TinyRole.h"
#include "program/Pictures.h"
#include "state/UserInstance.h"

namespace {
void Watch(const BattleSketch& battle, RoleExecuteType type = RoleExecuteType::TEST) {
  // Started before the scene loads, so that the scene finds the battle when it comes up.
  battle.Start(static_cast<int>(type), 0);
  Scenes::Load("Fight_1");
}
// The usual teams, six against five. The right side has 900 health each, which the pictures count
// on when a blow is meant to kill.
void LineUp(BattleSketch& battle) {
  for (int id : {2, 4, 6, 1, 3, 9}) battle.Left(id);
  for (int id : {1002, 1007, 15, 1005, 1012}) battle.Right(id, 900);
}
}  // namespace

// All kinds of texts over units.
PICTURE(battle_texts) {
  BattleSketch battle;
  LineUp(battle);
  Watch(battle);
  // Two seconds in steps of 0.02 s, so that the units are in place before texts are hung over
  // them.
  Loop::StepFor(2, 0.02);
  Live& live = *ScenceInit::instance()->l;
  const std::pair<int, std::vector<TextType>> texts[] = {{2, {{"320", FlyType::BLOOD}}},
                                                         {4, {{"攻击1", FlyType::UP}}},
                                                         {6, {{"防御", FlyType::DOWN}}},
                                                         {1002, {{"-1286", FlyType::BLOOD}}},
                                                         {1007, {{"-86,克1制1", FlyType::PARALLEL}}},
                                                         {1005, {{"暴2击2"}}}};
  // An id below 1000 is looked up on the left. That fits the ids listed above, but would not fit
  // 15, which LineUp puts on the right.
  for (auto& [id, list] : texts) FlyNumber::Create(*live.GetChara(id, id < 1000), list);
  FlyNumber::SkillTips(101, 4, true);
  // The bars are switched on by hand and placed at once, without waiting for the battle to do it.
  for (const Ref<Team>& team : live.teams)
    for (const Ref<Charactor>& unit : team->charactors) unit->hpBarState->SetShow(true), unit->UpdateTk2dUiPosition();
}
// What one character does, by --of; monsters come from the other side. With --strip .25 one sees it in a row. A full team and
// a boss leave a close-up the least room.
static void OneActs(int skill) {
  constexpr int kBoss = 1025;
  const int who = Pictures::Of(20);
  const bool monster = who > 1000;
  std::vector<int> friends{1, 2, 3, 4, 5, 7}, foes{1002, kBoss, 1005};
  // Keeps the team at six without doubles. For 3 the list becomes 1, 2, 4, 5, 7 and then 3; for 20
  // the 7 is cut off and 20 added.
  std::erase(friends, who);
  friends.resize(5);
  friends.push_back(who);
  // A monster gets two companions and faces three girls; below, its side is then placed on the
  // right.
  if (monster) friends = {who, 1007, 1005}, foes = {4, 6, 8};
  BattleSketch battle;
  for (int id : monster ? foes : friends) battle.Left(id, 900);
  // Gives npcType 1 to the boss and 0 to the others.
  for (int id : monster ? friends : foes) battle.Right(id, 9000).roleInfo->npcType = id == kBoss;
  // A skill without a row in the tables counts as a blow at one target.
  const Rec<SkillConst> row = XmlSysConfig::SkillList().Find([&](auto& s) { return s->id == skill; });
  const bool helps = row && row->target == SkillConst::TARGET_OWN, one = !row || row->targetCount == 1;
  // Changes the order of the targets, not the places, since the units are already set: 1, 2, 3, 4,
  // 5, 20 becomes 3, 4, 5, 20, 1, 2.
  std::rotate(friends.begin(), friends.begin() + 2, friends.end());  // who is helped first stands before her
  // A single target is foes[1], the boss, or 6 when a monster acts.
  battle.Act(who, skill, helps ? friends : one ? std::vector{foes[1]} : foes, helps ? 50 : -286);
  battle.Act(foes[1], 1, {friends[2]}, -10);
  BaseSkillCost::CloseupDraw() = {};  // the first skill has its close-up
  Watch(battle);
}
PICTURE(battle_attack_of, "", 3.3) { OneActs(1); }
PICTURE(battle_skill_of, "", 3.3) {
  const int who = Pictures::Of(20);
  // Girl 20 shows skill 120; monster 1025 shows 301 + 5 = 306.
  OneActs(who > 1000 ? 301 + who % 10 : 100 + who);
}

// A whole round of six against six, girls all of them, three with their skills.
static void Round(int speed) {
  constexpr int kLeft[] = {1, 3, 4, 5, 8, 12}, kRight[] = {10, 18, 25, 29, 32, 36}, kEnemy = 100;  // their role ids
  BattleSketch battle;
  std::vector<int> left, right;
  // 90000 health lasts the round: the most anyone takes is two hits of 12864, 25728 together.
  for (int id : kLeft) battle.Left(id, 90000), left.push_back(id);
  // The right side's ids are raised by 100, so 10 fights as 110 and cannot be confused with a left
  // id. The model keeps the plain id, and with it her looks.
  for (int id : kRight) battle.Right(kEnemy + id, 90000).roleInfo->modelId = id, right.push_back(kEnemy + id);
  for (size_t i = 0; i < left.size(); ++i) {
    // The fourth, role 5, casts 105 at the one opposite her; the sixth, role 12, casts 112 at the
    // whole other side.
    const bool casts = i == 3 || i == 5;
    battle.Act(left[i], casts ? 100 + left[i] : 1, i == 5 ? right : std::vector{right[i]}, -2864);
  }
  // The right side's acts are added after all of the left's. Its last, role 36, casts 136 at
  // everyone on the left.
  for (size_t i = 0; i < right.size(); ++i)
    battle.Act(right[i], i == 5 ? 136 : 1, i == 5 ? left : std::vector{left[i]}, -12864);
  Watch(battle);
  UserInstance::instance->battleSpeed = speed;
}
PICTURE(battle_round, "", 3) { Round(1); }
PICTURE(battle_round_fast, "", 3) { Round(2); }

// A blow, a throw, a dodge, a death, a healer, a protector.
PICTURE(battle_attack, "", 3.6) {
  BattleSketch battle;
  LineUp(battle);
  battle.Act(3, 1, {1007}, -286);
  battle.Act(1002, 1, {4}, -286);
  // The change of 0 goes with the mark for a dodge, which has to be set on the effect itself.
  battle.Act(4, 1, {1005}, 0).list[0]->attackType = AttackEffect::TYPE_DODGE;
  // 900 is all the health that LineUp gives 15, so this blow is the death.
  battle.Act(3, 1, {15}, -900);
  battle.Act(2, 2, {4}, 120);
  // One blow with two entries: the first is marked as the protected one, the second as the
  // protector.
  BattleLine& guarded = battle.Act(1012, 1, {1, 3}, -120);
  guarded.list[0]->attackType = AttackEffect::TYPE_BE_PROTECT;
  guarded.list[1]->attackType = AttackEffect::TYPE_PROTECT;
  Watch(battle);
}
PICTURE(battle_skill, "", 4.8) {
  BattleSketch battle;
  LineUp(battle);
  battle.Act(1, 101, {1002, 1007, 1005}, -186);
  battle.Act(1, 1, {1002}, -186);
  Watch(battle);
}
// One skill after another, each of another play type.
PICTURE(battle_skills, "", 4.6) {
  BattleSketch battle;
  for (int id : {4, 5, 2, 24, 10, 11}) battle.Left(id);
  for (int id : {1002, 1007, 1005}) battle.Right(id, 9000);
  // The skill's number is the role's id plus 100. Of these, 102 alone heals, and goes to two of
  // her own side.
  for (auto [who, skill] : {std::pair(4, 104), {5, 105}, {2, 102}, {24, 124}, {10, 110}, {11, 111}}) {
    const bool heals = skill == 102;
    battle.Act(who, skill, heals ? std::vector{4, 5} : std::vector{1002, 1007, 1005}, heals ? 50 : -286);
  }
  battle.Act(4, 1, {1007}, -286);
  Watch(battle);
}
// She takes her other form, strikes in it, and takes her own again. Others carry buffs.
PICTURE(battle_shift, "", 3.8) {
  BattleSketch battle;
  for (int id : {2, 4, 6}) battle.Left(id);
  battle.Left(1).anger = 100;
  for (int id : {1002, 1007, 1005}) battle.Right(id, 900);
  for (auto& effect : battle.Act(1, 900, {1002, 1007}, -120).list) effect->magicId = 1;
  BattleLine& line = battle.Act(1, 1, {1007}, -200);
  for (int type : {7044, 7045, 7046, 7047}) {
    auto buff = New<RoleBuffEffectSnap>();
    // `%` binds before `<<`, so each type gets other bits: 7044 has ups 1 and downs 4, 7047 has
    // ups 8 and downs 32.
    buff->effectType = type, buff->ups = 1 << type % 4, buff->downs = 4 << type % 4;
    line.defencers[0]->buff.push_back(buff);
  }
  // Taking her own form again has no targets, so the list is empty.
  battle.Act(1, 901, {}, 0);
  battle.Act(4, 1, {1007}, -50);
  Watch(battle);
}
// Each kind of a skill's close-up with both of its shots, half a second each: for --strip 0.5.
static Routine ShowCloseups() {
  const Live& live = *ScenceInit::instance()->l;
  const Rec<SkillConst> skill = XmlSysConfig::SkillList().Find([](auto& s) { return s->id == 101; });
  // Eight kinds with two shots of 0.5 s take 8 s. The picture begins at 0.25 s, so a strip of 0.5
  // meets each shot near its middle, and its 16 moments cover them all.
  for (int kind : {1, 2, 3, 4, 5, 6, 9, 10}) {
    const auto shown = Closeups::OfSkill(kind, *live.GetChara(6, true), live.GetChara(1007, false).get(), skill);
    shown->Closeup1();
    co_await Seconds(0.5);
    shown->Closeup2();
    co_await Seconds(0.5);
  }
}
PICTURE(battle_closeups, "", 0.25) {
  BattleSketch battle;
  LineUp(battle);
  Watch(battle);
  Loop::StepFor(2, 0.02);
  ScenceInit::instance()->l->StopRoutines();  // the battle itself waits
  // Runs on ScenceInit, not on the `l` whose routines were just stopped.
  ScenceInit::instance()->StartRoutine(ShowCloseups());
}
PICTURE(battle_support, "", 5.3) {  // of the side that has no close-ups
  BattleSketch battle;
  LineUp(battle);
  battle.Act(1002, 103, {1002, 1007, 15, 1005, 1012}, 0);
  battle.Act(1002, 102, {1007, 15}, 50);
  battle.Act(1, 1, {1007}, -50);
  Watch(battle);
}
// Both sides' creatures, then a buff, all before the first round.
PICTURE(battle_summon, "", 6.9) {
  BattleSketch battle;
  LineUp(battle);
  const BattleField& wave = *battle.waves[0];
  for (const bool left : {true, false}) {
    auto pet = New<Attacker>(*wave.left->attackerSnap[0]);
    pet->roleId = left ? 501 : 502;
    // The pet starts as a copy of the left side's first unit and needs a TinyRole of its own;
    // otherwise the new model would change that unit too.
    pet->roleInfo = New<TinyRole>(*pet->roleInfo);
    pet->roleInfo->modelId = left ? 1009 : 1021;
    (left ? wave.left : wave.right)->pet = pet;
    BattleLine& line =
        battle.Act(left ? 1 : 1002, 110, left ? std::vector{1002, 1007, 1005} : std::vector{2, 4, 6}, -50);
    // Round 0 comes before the first round. The act is made with a unit of that side, and its
    // attacker's id is replaced afterwards.
    line.round = 0;
    line.attacker->roleId = 9999;
  }
  battle.Act(3, 103, {2, 4, 6, 1, 9}, 0).round = 0;
  battle.Act(1, 1, {1002}, -50);
  Watch(battle, RoleExecuteType::PVP_REPLAY);
}
PICTURE(battle_boss, "", 6.1) {
  BattleSketch battle;
  for (int id : {2, 4, 6, 1}) battle.Left(id);
  Attacker& boss = battle.Right(1010);
  // Sets the place and the boss mark through the reference that Right returns, before Watch starts
  // the battle.
  boss.pos = 1, boss.roleInfo->npcType = 1;
  battle.Act(1, 101, {1010}, -50);
  battle.Act(1010, 309, {2, 4, 6}, -150);
  battle.Act(4, 1, {1010}, -950);
  Watch(battle, RoleExecuteType::PVE_DREAM_TOWER);
}
PICTURE(battle_pvp, "", 4.5) {
  BattleSketch battle;
  LineUp(battle);
  battle.Act(4, 1, {1007}, -286);
  Watch(battle, RoleExecuteType::PVP_REPLAY);
}
PICTURE(battle_wave, "", 3.7) {
  BattleSketch battle;
  for (int id : {2, 4, 6, 1}) battle.Left(id);
  battle.Right(1002, 100);
  // The 100 taken is all that 1002 has, so the first wave is beaten and the next can come.
  battle.Act(4, 1, {1002}, -100);
  // Units and acts added from here on belong to the second wave. The left side is not added again.
  battle.NextWave();
  battle.Right(1003, 100);
  battle.Right(1007, 100);
  battle.Act(4, 1, {1003}, -50);
  Watch(battle, RoleExecuteType::PVE_DREAM_TOWER);
}
