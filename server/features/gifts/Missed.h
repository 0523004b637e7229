#pragma once
#include "server/game/Account.h"

// What somebody missed is paid in two parts: most of it for nothing, the rest to who has the make-up card.
namespace server::Missed {
enum Part { Free, ForCard };  // as the calls name them

// The part of each thing, as award text. What cannot be parted is free.
std::string PartOf(const List<Award>& missed, Part part);
// Marks the part as taken; refuses one that was, or for which the card is missing.
void Take(const Account& me, int32_t& state, Part part);

int DaysOfCard(const Account& me);  // -1: he has none
Rec<Mall> Card();                   // as it is sold
}  // namespace server::Missed
