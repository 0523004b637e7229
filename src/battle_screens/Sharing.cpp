/*
 * Starts a share and pays its reward once a connection is there, and keeps the list of gates
 * already shared. The lists live in WXShare, one for elite gates and one for ordinary ones.
 */
#include "battle_screens/Sharing.h"

#include "battle/BattleHooks.h"
#include "boot/platform/WXShare.h"
#include "hub/HubHooks.h"
#include "state/PersistInstance.h"
#include "ui/ScreenHooks.h"

namespace {
// Returns a reference because Remember appends to the list itself; a copy would lose the entry.
std::vector<std::string>& Shared(bool elite) {
  return elite ? WXShare->eliteDungeonInfo : WXShare->ordinaryDungeonInfo;
}
bool SharedBefore(bool elite, int gateId) { return std::ranges::count(Shared(elite), std::to_string(gateId)); }
const bool registered = BattleHooks::SharedToday.Set(&SharedBefore) &&
                        HubHooks::GetDailyInviteInfo.Set([] { WXShare->GetDailyInviteInfo(); });

// The connection may have survived the time in the background: then nobody logs in again.
Routine WaitForConnection(Callback<> reward) {
  co_await Until([] { return WXShare->isConnected || ScreenHooks::connected(); });
  // Cleared before the reward, whose callback thus no longer finds a share under way.
  WXShare->isShare = false;
  reward();
}
}  // namespace

void Sharing::Start(Callback<> back, Callback<> reward) {
  WXShare->DoShare([back, reward] {
    back();
    // Runs on the persistent instance, so that waiting doesn't depend on the screen that started
    // the share.
    PersistInstance::Instance().StartRoutine(WaitForConnection(reward));
  });
}
void Sharing::Remember(bool elite, int gateId) { Shared(elite).push_back(std::to_string(gateId)); }
