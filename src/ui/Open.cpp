/*
 * Checks that a screen may open, then passes it to UIManager as a window or a full screen.
 */
#include "ui/Open.h"

#include "ui/UIManager.h"

bool OpenScreen(const Rec<BaseController>& screen, bool window) {
  if (!screen || !screen->CheckModuleEnable() || !UIManager::instance()) return false;
  if (window || screen->Type().window) UIManager::NextMoudleForNewWin(screen);
  else UIManager::NextMoudle(screen);
  return true;
}
