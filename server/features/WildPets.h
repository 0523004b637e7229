#pragma once
#include "server/game/Account.h"

// Wild pets wait at gates that the player has won, others every three hours.
namespace server::WildPets {
PetPlace& Places(Account& me);  // as they are now; told when others have come
void Come(Account& me);         // others, at once: he has searched for them
Rec<PlaceInfo> At(Account& me, int gateId);
void Wait(Account& me, int gateId, int petId);            // one more, whom somebody has sent there
Rec<PlaceInfo> Take(Account& me, int gateId, int petId);  // its place is free from now on; none: it isn't there
// The pet that waited there is his now. The better one of two of a kind stays, the other one becomes gold.
Rec<PetAward> Catch(Account& me, const PlaceInfo& place);
}  // namespace server::WildPets
