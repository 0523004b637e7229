#pragma once
#include "state/DateTime.h"

// The server's clock on the wall (UTC+8), and the windows of the day that follow from it.
namespace TimeConfig {
DateTime GetServerTime();

// League PvP: when players sign up, and when they are matched.
DateTime StartJoinDateTime();
DateTime EndJoinDateTime();
DateTime StartMatchingDateTime();
DateTime EndMatchingDateTime();

// Whether it is between two times of day; the bounds are outside. From 20:00 to 02:00 runs past midnight.
bool IsInTime(TimeSpan start, TimeSpan end);
}  // namespace TimeConfig
