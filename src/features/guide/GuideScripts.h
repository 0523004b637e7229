#pragma once
#include "state/PlayerGuiderInstance.h"

struct GuiderInfo;

// What each row of the newbie guide does when it is tapped, and what its finger points at: one table.
namespace GuideScripts {
// The thing to be tapped, by the handler that a tap on it calls, by its name or its caption; "OnTouchRole#1" is the second of
// its kind, "A|B" either of them, "gateView:A" only once that screen has joined. Empty: the row's own place serves, or a tap anywhere goes on.
const char* Target(const GuiderInfo& row);
void Run(const GuiderInfo& row);
void ShowNewcomer();  // who joins after gate 10
// Rows whose deed found no screen to do it on. For tests: the guide goes on without them.
const std::vector<std::string>& Skipped();
}  // namespace GuideScripts
