#pragma once
#include "engine/Callback.h"
#include "state/Hooks.h"

class Label;

// What battles ask of things that stand beside or above them. See state/Hooks.h.
namespace BattleHooks {
// --- The newbie guide's overlay. Where Open answers false, nothing waits for the guide.
inline constinit Hook<bool()> OpenGuide;
inline constinit Hook<void(Callback<> tapped)> SetGuideTap;  // in place of what a tap did
inline constinit Hook<void(Callback<> tapped)> AddGuideTap;
inline constinit Hook<void()> NextGuideStep;

// Puts the name of somebody of that grade onto the label, in the grade's colour.
inline constinit Hook<void(Label& label, int rebirth, const std::string& name)> ShowName;

inline constinit Hook<bool(bool elite, int gateId)> SharedToday;  // a victory at this gate

// A friend helps in the next battle: calls with his player id, 0 for nobody. The guide has helpers of its own for some gates
// (else 0). False: nobody is asked, and the battle begins without one.
inline constinit Hook<bool(int guidedGate, Callback<int64_t> start)> ChooseHelper;
// Of three battles in a row that are replayed: which one follows the first.
inline constinit Hook<void(int64_t enemyId, int64_t recordId)> RememberSecondReplay;
}  // namespace BattleHooks
