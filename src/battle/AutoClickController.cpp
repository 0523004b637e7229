/*
 * Counts down on the victory screen and then calls next, as long as the mode and its toggle stay
 * on and the guide shows nothing.
 */
#include "battle/AutoClickController.h"

#include "battle/BattleInstance.h"
#include "engine/Template.h"
#include "ui/NewbieGuideView.h"

namespace {
COMPONENT(AutoClickController);
}

bool AutoClickController::Runs() {
  return *isAutoClick && BattleInstance::instance->BATTLE_TYPE == RoleExecuteType::PVE_WAR;
}

void AutoClickController::Start() { StartRoutine(CountDown()); }

void AutoClickController::IsChange() { *isAutoClick = UIToggle->IsOn(); }

Routine AutoClickController::CountDown() {
  if (!*isAutoClick) co_return;
  UIToggle->SetQuietly(true);
  co_await EndOfFrame();
  // Shows 3, 2 and 1 for a second each and goes on at 0. Leaving the loop any other way switches
  // the mode off, so later battles do not run by themselves either.
  for (int left = 3; *isAutoClick && UIToggle->IsOn() && !NewbieGuideView::Shows(); --left) {
    if (left == 0) co_return countdown->SetText(""), next();
    countdown->SetText(left);
    co_await Seconds(1);
  }
  *isAutoClick = false;
  UIToggle->SetQuietly(false);
  countdown->SetText("");
}
