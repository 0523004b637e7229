#pragma once
#include "ui/BaseController.h"

struct BattleResult;
class Charactor;

// The screens that a battle opens, with the fields it opens them with.

struct BattleVictoryController : EasyBaseController<class BattleVictoryView> {
  Rec<BattleResult> battleResult;
};
struct BattleFailController : EasyBaseController<class BattleFailView> {
  Rec<BattleResult> battleResult;
};
// After the first two of three battles in a row.
struct SuperPvPEndController : EasyBaseController<class SuperPvPEndView> {
  bool isWin = false;
};
struct BattleDialogueController : EasyBaseController<class BattleDialogueView> {
  int wave = 1;         // which of the gate's dialogues
  bool isHide = false;  // the battle below is hidden
  Callback<> onOver;    // after the last line
};
// The banner with the boss's name.
struct BossApperaController : EasyBaseController<class BossAppearView> {
  std::string name;
  Ref<SceneObject> chara;
};

namespace BattleScreens {
// A dialogue, and what comes after it. Where there is no such screen, that comes at once.
void Talk(int wave, bool isHide, Callback<> onOver);
}  // namespace BattleScreens
