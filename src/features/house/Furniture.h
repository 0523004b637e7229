#pragma once
#include "entities/Records.h"
#include "net/List.h"

// What the screens about furniture share.
namespace Furniture {
constexpr int kFirst = 9000;           // item ids of furniture; the dolls have lower ones
bool IsDefault(const HouseItem& row);  // a covering that every house has: it is no card, and does not grow

// The card of one piece. The owner's furniture tells what he has of the suits.
struct Card {
  int itemId, level = 0;
  const List<DollHouseItem>& own;
  bool upgrade = false;  // offers the way to the upgrade
};
void Show(const Card& card);
void ShowCharm();  // where the player's charm comes from, as a window
}  // namespace Furniture
