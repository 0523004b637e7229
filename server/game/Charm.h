#pragma once
#include "server/game/Account.h"

// A player's charm, from all that he has: furniture and what of it makes a whole suit in his house, garments, characters of
// the highest grade, decorations, pets. Say Charm::Look(me) after changing one of these by hand.
namespace server::Charm {
constexpr int kHighestGrade = 1500;  // for each character that has it

int Of(const Account& me);
int OfSuits(const Account& me);  // the suits whose pieces all stand in his house
void Look(Account& me);          // works charm and charm level out anew, and tells him when they have changed
}  // namespace server::Charm
