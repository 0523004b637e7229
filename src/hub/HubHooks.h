#pragma once
#include "state/Hooks.h"

// What the hub asks of things that stand beside it. See state/Hooks.h.
namespace HubHooks {
// --- The newbie guide's overlay
inline constinit Hook<bool()> OpenGuide;   // at the step where the player is; false: there is none, and nobody waits
inline constinit Hook<bool()> GuideShows;  // the overlay is there
inline constinit Hook<void()> CloseGuide;
inline constinit Hook<void()> LeaveLesson;  // the hub shows: one that belongs to another screen is over

// --- The scripted first battle. It is made ready while the narration plays. False: there is none, and the hub opens.
inline constinit Hook<bool()> PrepareFirstBattle;
inline constinit Hook<void()> StartFirstBattle;

inline constinit Hook<bool()> OpenChat;

// --- The platform
inline constinit Hook<void(bool shown)> ShowClubButton;  // of the customer club
inline constinit Hook<void()> GetDailyInviteInfo;        // how often the player may still share today
}  // namespace HubHooks
