#pragma once
#include "engine/Callback.h"
#include "state/Hooks.h"

// What battles ask of things that stand beside or above them. See state/Hooks.h.
namespace BattleHooks {
// --- The newbie guide's overlay. Where Open answers false, nothing waits for the guide.
inline constinit Hook<bool()> OpenGuide;
inline constinit Hook<void(Callback<> tapped)> SetGuideTap;  // in place of what a tap did
inline constinit Hook<void(Callback<> tapped)> AddGuideTap;
inline constinit Hook<void()> NextGuideStep;

inline constinit Hook<bool(bool elite, int gateId)> SharedToday;  // a victory at this gate
}  // namespace BattleHooks
