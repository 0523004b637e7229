#pragma once
#include <string>

#include "net/List.h"

struct DollHouseItem;
struct HouseItem;

// What the screens about furniture share.
namespace Furniture {
constexpr int kFirst = 9000;           // item ids of furniture; the dolls have lower ones
bool IsDoll(const HouseItem& row);     // who lives there: they are counted by themselves
bool IsDefault(const HouseItem& row);  // a covering that every house has: it is no card, and does not grow

// The categories by which lists show it; the caption is the table's typeDesc.
struct Kind {
  std::string key, caption;
};
inline const Kind kKinds[] = {{"doll", "娃娃"},    {"wall", "墙纸"},    {"floor", "地板"}, {"windows", "窗户"},
                              {"carptet", "地毯"}, {"sofa", "座椅"},    {"desk", "桌子"},  {"cabinet", "柜子"},
                              {"bed", "床"},       {"hanging", "挂饰"}, {"plant", "植物"}, {"other", "其他"}};

// The card of one piece. The owner's furniture tells what he has of the suits.
struct Card {
  int itemId, level = 0;
  const List<DollHouseItem>& own;
  bool upgrade = false;  // offers the way to the upgrade
};
void Show(const Card& card);
void ShowCharm();  // where the player's charm comes from, as a window
}  // namespace Furniture
