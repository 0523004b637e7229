#pragma once
#include "engine/Callback.h"
#include "state/EventController.h"
#include "state/Hooks.h"

// What the connection's messages to the player need of the features. Each feature sets its own, as with state/Hooks.h.
namespace SessionHooks {
// --- Offers when something is missing; gold and energy: see ScreenHooks
enum ChargePanel { CHARGE, VIP };
inline constinit Hook<void(int panel)> OpenCharge;  // the charge and VIP screen
inline constinit Hook<void()> CloseItemDetails;     // an item's open window, before the charge screen comes

inline HubEvent<> LoggedInAgain;  // after the connection was lost

// --- Battles
inline constinit Hook<void()> StopAutoBattle;    // no next battle by itself
inline constinit Hook<void()> ContinueInBattle;  // shows the battle's continue button, if there is a battle

// --- Gates
inline constinit Hook<bool()> SweepWantsAd;     // only an advertisement is missing to the sweep that was refused
inline constinit Hook<bool()> GatesAreCurrent;  // the gate selection is the current screen
inline constinit Hook<void(int gateId)> ResetEliteTime;  // new tries for an elite gate
// --- The mine war
inline constinit Hook<bool()> MineWarOpen;
inline constinit Hook<void()> GotoNextPhase;

// --- What pushes show
inline constinit Hook<void(int level)> ShowVipLevelUp;
inline constinit Hook<void(const Rec<Player>& before, const Rec<Player>& now)> ShowLevelUp;
inline constinit Hook<void(int roleId)> ShowNewRole;
inline HubEvent<> RefreshChargeScreens;  // a payment has arrived: whatever shows what can be bought looks again
}  // namespace SessionHooks
