/*
 * Opens a gate's dialogue and makes sure that onOver also runs where none can open.
 */
#include "battle/BattleScreens.h"

#include "ui/UIManager.h"

void BattleScreens::Talk(int wave, bool isHide, Callback<> onOver) {
  auto dialogue = New<BattleDialogueController>();
  dialogue->wave = wave;
  dialogue->isHide = isHide;
  dialogue->onOver = onOver;
  if (!dialogue->Type().view || !UIManager::NextMoudle(dialogue)) onOver();
}
