/*
 * Ties three session hooks to existing screens, so that session code can open the charge panel,
 * celebrate a level or show awards without including their headers.
 */
#include "net/session/SessionHooks.h"

#include "state/GlobalManager.h"
#include "ui/Awards.h"
#include "ui/ScreenNamed.h"
#include "ui/TeamLevelUpController.h"

// What stands already where the hooks are.
namespace {
void OpenChargePanel(int panel) { ScreenNamed("ChargeAndVIPController").With("gotoPanel", panel).Open(); }
void CelebrateLevel(const Rec<Player>& before, const Rec<Player>& now) {
  GlobalManager::instance->teamLevelUpController->Show(before, now);
}
void Obtained(const List<Award>& awards) { ShowAwards(awards); }

// Initialising this constant runs the Set calls; a false result ends the chain there.
[[maybe_unused]] const bool set = SessionHooks::OpenCharge.Set(&OpenChargePanel) &&
                                  SessionHooks::ShowLevelUp.Set(&CelebrateLevel) &&
                                  SessionHooks::ShowAwards.Set(&Obtained);
}  // namespace
