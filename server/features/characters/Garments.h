#pragma once
#include "server/game/Account.h"

// What characters can wear.
namespace server::Garments {
constexpr int kOwned = 40020;  // the code for a second one: it would bring nothing

bool Has(const Account& me, int garmentId);
void Give(Account& me, int garmentId);  // nothing more for who has it
}  // namespace server::Garments
