#pragma once
#include "engine/Rec.h"

struct BizException;

// Error codes that deserve more than their text: an offer to buy, to reset or to connect again.
namespace ExceptionHandler {
// Shows what this failure has of its own; false when its plain text is to be shown.
bool HandleMoreException(const BizException& failure);
}  // namespace ExceptionHandler
