#pragma once
#include "battle/BattleTypes.h"
#include "ui/BaseController.h"

class FxsLoader;

// The way into every battle; BattleStart::Enter goes it. Behind the loading screen it loads what the battle needs, chooses
// the scene and goes there.
struct BattleBeforeLoadingController : EasyBaseController<class BattleBeforeLoadingView> {
  RoleExecuteType battleType = RoleExecuteType::NONE;

  // A new player's first battle is loaded while the narration plays, and goes on when that has ended.
  bool IsGuideLoading = false;
  Rec<FxsLoader> ReplaceLoader;        // the one that is loading it
  bool PrevFinishedStartLoad = false;  // the narration has ended

  void TurnBattle();
  Routine TurnBattleLater();
};
