#pragma once
#include "server/game/Account.h"

// How far a player has come in the newbie guide, and what its lessons bring.
namespace server::Guide {
constexpr int kDone = -1;             // the progress of a feature's lesson that has ended
void Reach(Account& me, int lesson);  // he goes on with that one, also after a new login; never an earlier one
bool IsIn(const Account& me, int lesson);
bool Leads(const Account& me);  // through the first lessons: nothing else may come between
void Complete(Account& me);     // at the login: whom the lessons need, if he missed the draws that bring them
}  // namespace server::Guide
