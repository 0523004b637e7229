#pragma once
#include "entities/PlayerPermit.h"
#include "server/game/Account.h"

// The season pass. Its levels come from experience, and pay on two tracks: everybody's, and the magic one that is bought.
namespace server::Pass {
constexpr int kExpOfLevel = 100;
enum Code {
  NotYet = 19002,
  Taken = 19003,
  NoMagicTrack = 19004,
  TooFewPetals = 19010,
  Full = 19011,
  NoSuchOffer = 7001,
  OverLimit = 7003
};

PlayerPermit& Of(Account& me);  // where he stands in the running season
void Gain(Account& me, int64_t exp);
int NeedRoom(Account& me);     // for experience; refuses who has reached the highest level: more would be lost
void BeginTasks(Account& me);  // of a new season
Rec<Mall> MagicTrack();        // the offer that sells it
}  // namespace server::Pass
