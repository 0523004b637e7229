#pragma once
#include "server/game/Account.h"

// Watched advertisements. Each gives one thing, once.
namespace server::Ads {
int64_t Record(Account& me);              // he has watched one
void Use(Account& me, int64_t recordId);  // refuses one that was used, or never watched
void UseNewest(Account& me);              // for calls that do not name it
int64_t Watched(const Account& who);      // how many he has watched in all
}  // namespace server::Ads
