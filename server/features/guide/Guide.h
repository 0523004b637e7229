#pragma once
#include "server/game/RunningBattle.h"

// How far a player has come in the newbie guide, and what its lessons bring.
namespace server::Guide {
constexpr int kDone = -1;             // the progress of a feature's lesson that has ended
constexpr int kFurnitureRaised = 10;  // of the one about furniture: whoever is cut off need not raise another piece
void Reach(Account& me, int lesson);  // he goes on with that one, also after a new login; never an earlier one
bool IsIn(const Account& me, int lesson);
bool Leads(const Account& me);  // through the first lessons: nothing else may come between
void Complete(Account& me);     // at the login: whom the lessons need, if he missed the draws that bring them
// How much weaker somebody is whom a lesson has him fight, so that nobody is stopped by it. Not for ever: a client could
// stay in its lesson.
RunningBattle::Boost Enemy(Account& me, const std::string& lesson);
}  // namespace server::Guide
