#pragma once
#include "server/features/activities/Packs.h"
#include "server/game/Activities.h"

// What the parts of the activity centre share: the player's state of all activities, as his client reads it.
namespace server::Centre {
constexpr int kCentre = 2;  // the type of activities that show there
constexpr int kTaken = 20022, kNothingToTake = 20021, kNotThatLevel = 10011;

inline FullActivityInfo& Info(Account& me) { return *me.extra->fullActivityInfo; }
Rec<PlayerActivity> Mine(Account& me);  // the part that replies and pushes tell
int64_t BeganAt(const Account& me, int activity);

// What an order counts as, and all that he paid from one moment to another: ten diamonds for a yuan.
int DiamondsOf(const Order& order);
int Charged(const Account& me, int64_t from, int64_t to);
// Takes what a threshold pays; refuses one that is not reached or was taken.
List<Award> Receive(Account& me, int type, int threshold, int reached, List<int>& taken);
}  // namespace server::Centre
