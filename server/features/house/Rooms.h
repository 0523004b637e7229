#pragma once
#include "net/List.h"

struct DollHouse;
struct HouseItem;

// The rooms of doll houses as the server makes them: empty ones for who moves in, and furnished ones for players who have
// lived there for a while.
namespace server::Rooms {
List<DollHouse> Empty(int64_t owner, int address);  // with the coverings that every house has
List<DollHouse> Furnished(int64_t owner, int address, const List<int>& dolls);  // in which these live
bool IsDefaultCovering(const HouseItem& row);
}  // namespace server::Rooms
