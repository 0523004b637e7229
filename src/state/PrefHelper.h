#pragma once

namespace PrefHelper {
// Offers the first small charge, once for each player on this device and only from the level that the server has set.
// Answers whether it did.
bool ShowPrefChargeLevel();
}  // namespace PrefHelper
