#pragma once
#include "entities/QuestDetail.h"
#include "server/game/Account.h"

// Where a player stands with the tasks of the day and with his achievements. Each is brought up to date when it is asked for.
namespace server::Quests {
enum Code { NotYet = 14002, Taken = 14003, NotReached = 14004 };

QuestDetail& Daily(Account& me);
QuestDetail& Achievements(Account& me);

List<Award> Missed(Account& me);  // what yesterday's tasks would have paid, had he claimed them
}  // namespace server::Quests
