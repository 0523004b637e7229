/*
 * Opens the task screen by name and, for achievements, switches tabs through a delayed routine.
 */
#include "engine/ui/Label.h"
#include "engine/ui/Toggle.h"
#include "program/Pictures.h"
#include "state/PersistInstance.h"
#include "ui/ScreenNamed.h"
#include "ui/UIManager.h"

// Sets every toggle with that exact caption; toggles without a caption are skipped.
static Routine ShowTab(std::string caption) {
  co_await Seconds(0.7f);
  for (auto& tab : UIManager::getGameObject()->GetAllInChildren<Toggle>())
    if (tab->Caption() && tab->Caption()->Text() == caption) tab->Set(true);
}

PICTURE(tasks, "level60") { ScreenNamed("TaskAchievementController").Open(); }
PICTURE(achievements, "level60", 2) {
  ScreenNamed("TaskAchievementController").Open();
  PersistInstance::Instance().StartRoutine(ShowTab("成就"));
}
