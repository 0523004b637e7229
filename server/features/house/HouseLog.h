#pragma once
#include "entities/LogDollHouseEventInfo.h"
#include "server/game/Account.h"

// What a doll house's mailbox tells: who helped here, and what the player did for others.
namespace server::HouseLog {
enum Kind { Cleaned = 1, Repaired, Watered, TreeGrew };
enum List { OfHelpers = 1, Own };  // as the client asks for them

struct Entry {
  Kind kind;
  Rec<Award> helped = {}, owner = {};  // what both got for it
  int treeLevel = 0;
};
void Note(Account& helper, Account& owner, const Entry& entry);
bool HasNews(const Account& owner);
}  // namespace server::HouseLog
