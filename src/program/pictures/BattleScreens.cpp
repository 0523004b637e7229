/*
 * Puts up the screens around a battle: results, talk, the boss banner and the windows of the
 * battle's own screen. Most pictures begin with EndBattle, which makes a small battle with a
 * result, loads the fight scene and stops its routines, so that it stands still behind the screen.
 * What a picture changes in the result or the gate comes after EndBattle and before its screen
 * opens. The guide's first fight and the plain battle go through their own starters instead.
 */
#include "battle/BattleScreens.h"
#include "battle/BattleInstance.h"
#include "battle/BattleSketch.h"
#include "battle/ScenceInit.h"
#include "battle_screens/BattleStart.h"
#include "battle_screens/BattleView.h"
#include "battle_screens/FirstBattle.h"
#include "engine/Loop.h"
#include "engine/Scenes.h"
#include "engine/ui/TapArea.h"
#include "entities/ArenaTopChange.h"
#include "entities/Award.h"
#include "entities/BattleField.h"
#include "entities/BattleResult.h"
#include "entities/LevelAndExp.h"
#include "entities/PlayerDefaultRole.h"
#include "entities/PlayerExtra.h"
#include "program/Pictures.h"
#include "state/PersistInstance.h"
#include "state/UserInstance.h"
#include "ui/UIManager.h"

// The screens around battles.

namespace {
// A battle that has just ended, with what it brought.
void EndBattle(bool won, int type = static_cast<int>(RoleExecuteType::PVE_WAR)) {
  // A sketch of six against three is enough, as no blow is struck; the result below is filled in
  // by hand. Start comes first, because the field that holds the result is read from
  // BattleInstance afterwards.
  BattleSketch battle;
  for (int id : {2, 1, 9, 4, 3, 6}) battle.Left(id);
  for (int id : {1002, 1007, 1021}) battle.Right(id);
  battle.Start(type);
  BattleInstance::instance->CURR_BATTLE_GATEID = 0;  // whose fighters say nothing
  BattleResult& result = *BattleInstance::Field()->result;
  result.star = won ? 3 : 0, result.gold = 12800, result.exp = 2400;
  // Type, item id and count of each award, six in all. This `type` hides the parameter, which
  // Start has used by now.
  for (auto [type, id, count] : {std::tuple(0, 17, 1), {0, 14, 6}, {0, 3011, 3}, {0, 89, 8}, {0, 41, 4}, {1, 0, 30}}) {
    auto award = New<Award>();
    award->type = type, award->itemId = id, award->num = count;
    result.list.push_back(award);
  }
  int level = 62;
  for (int id : {1, 2, 9, 4, 3, 6}) {
    auto role = New<LevelAndExp>();
    // Levels fall by one per role from 61, and roles with an odd id have gained one: role 1 goes
    // from 60 to 61, role 2 stays at 60. The order within the line matters, as oldLevel uses the
    // lowered level.
    role->roleId = id, role->rebirth = id, role->newLevel = --level, role->oldLevel = level - id % 2;
    // Role 9 reaches 100 * 10 = 1000, exactly the full bar; a higher id would go past it.
    role->oldExp = 100, role->newExp = 100 * (1 + id), role->oldFullExp = role->newFullExp = 1000;
    result.roles.push_back(role);
  }
  Scenes::Load("Fight_1");
  // Sixty steps let the scene set itself up before its routines are stopped.
  Loop::Steps(60);
  ScenceInit::instance()->StopRoutines();  // it does not begin
  ScenceInit::instance()->l->StopRoutines();
  ScenceInit::instance()->ShowBars(false);
}
// Throws std::bad_cast if the battle's screen is of another class. Call it after EndBattle, which
// loads the scene.
BattleView& Hud() { return dynamic_cast<BattleView&>(BattleHud::ins()); }
}  // namespace

PICTURE(battle, "level60", 12) { BattleStart::Gate({.gateId = 10}); }
PICTURE(victory, "level60", 6) {
  EndBattle(true);
  UIManager::NextMoudle(New<BattleVictoryController>());
}
// Another kind of battle, by --of (RoleExecuteType). Fights against players bring nothing.
PICTURE(victory_in, "level60", 6) {
  const int type = Pictures::Of(static_cast<int>(RoleExecuteType::PVP_PK));
  EndBattle(true, type);
  BattleResult& result = *BattleInstance::Field()->result;
  if (BattleInstance::IsPVP()) result.gold = result.exp = 0, result.roles.clear();
  // Cuts the six awards to the first two for the league boss and to none for other kinds.
  result.list.resize(type == static_cast<int>(RoleExecuteType::PVP_LEAGUE_BOSS) ? 2 : 0);
  // The change of rank, 120 to 98, goes with this kind alone, which is also the one shown without
  // --of.
  if (type == static_cast<int>(RoleExecuteType::PVP_PK)) {
    auto rank = New<ArenaTopChange>();
    rank->oldRank = 120, rank->nowRank = 98, rank->awardNum = 50;
    BattleInstance::instance->arenaTopChane = rank;
  }
  UIManager::NextMoudle(New<BattleVictoryController>());
}
PICTURE(victory_rich, "level60", 6) {  // more than a line of things
  EndBattle(true);
  List<Award>& things = BattleInstance::Field()->result->list;
  // Adds the first two awards once more, so six become eight.
  for (int i = 0; i < 2; ++i) things.push_back(things[i]);
  UIManager::NextMoudle(New<BattleVictoryController>());
}
PICTURE(defeat, "level60", 4) {
  EndBattle(false);
  UIManager::NextMoudle(New<BattleFailController>());
}
PICTURE(dialogue, "", 4) {  // GATE=200 WAVE=4: another one
  // Takes the number from the environment if the variable is set; text that is no number counts as
  // 0.
  auto chosen = [](const char* name, int usual) { return std::getenv(name) ? std::atoi(std::getenv(name)) : usual; };
  EndBattle(true);
  // EndBattle sets the gate to 0, so the chosen one has to be set after it.
  BattleInstance::instance->CURR_BATTLE_GATEID = chosen("GATE", 10);
  BattleScreens::Talk(chosen("WAVE", 2), false, {});
}
PICTURE(boss, "", 3) {
  EndBattle(true);
  auto banner = New<BossApperaController>();
  banner->name = "红帽小魔女";
  UIManager::NextMoudle(banner);
}

// What the screen over the battle opens.
PICTURE(battle_pause) {
  EndBattle(true);
  Hud().pasue->Set(false);
}
PICTURE(battle_compare, "level60") {
  EndBattle(true);
  Hud().OnClick_OpenAttr();
}
PICTURE(battle_settings) {
  EndBattle(true);
  Hud().OnClick_BattleConfig();
}
PICTURE(battle_revive) {
  EndBattle(false);
  Hud().OpenRevive({}, {});
}
PICTURE(battle_pets, "level60") {
  UserInstance::instance->playerExtra->playerDefaultRole->pIds = {2, 5, 9};
  EndBattle(true);
  Hud().OpenSummon({});
}

// Looks every 0.3 s, the first time at once, whether a dialogue is on top, and taps it. The view
// may not be there yet, hence the checks. The loop has no end of its own, so later dialogues are
// tapped as well.
static Routine TapThrough() {
  for (;; co_await Seconds(0.3)) {
    auto talk = As<BattleDialogueController>(UIManager::getCurrUIController());
    if (talk && talk->GetView())
      if (auto area = talk->GetView()->Object().Find("clickButton")) area->Get<TapArea>()->Clicked({});
  }
}
PICTURE(first_fight, "new", 14) {  // the guide's recorded battle, without waiting at its dialogues
  // Without a prepared battle there is nothing to tap through, so the routine is not started.
  if (!FirstBattle::Prepare()) return;
  FirstBattle::Start();
  PersistInstance::Instance().StartRoutine(TapThrough());
}
PICTURE(first_battle, "new", 4) {  // as if the narration had ended
  if (FirstBattle::Prepare()) FirstBattle::Start();
}
