#pragma once
#include <string>

#include "engine/Rec.h"

struct BizException;

// Error codes that deserve more than their text: an offer to buy, to reset or to connect again.
namespace ExceptionHandler {
// Shows what this failure has of its own; false when its plain text is to be shown.
bool HandleMoreException(const BizException& failure);

// Asks a player without energy whether he buys some, or says that today's purchases are used up.
void OfferEnergy(const std::string& question = "体力不足，是否前往购买体力？", const std::string& button = "前往");
}  // namespace ExceptionHandler
