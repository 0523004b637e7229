#pragma once
#include <string>
#include <string_view>

#include "state/DateTime.h"

// Countdowns against the server's clock, in whole seconds; negative once the moment has passed, 0 for a text that is no
// time.
namespace TimeHelper {
int getTimeDiferentForServer(DateTime end);
int getTotalSeconds(int64_t serverMs);
int getTimeSecondByEndTime(std::string_view timeOfDay);  // "21:30", today or tomorrow
int getMineTimeByEndTime(std::string_view timeOfDay);    // on the coming Sunday; on a Sunday today
DateTime convertToDateTime(std::string_view text);       // a time of day alone is taken on the server's current day
std::string getRestTime();                               // until the device's midnight: "05:30:10"
}  // namespace TimeHelper
