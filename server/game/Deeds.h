#pragma once
#include <cstdint>

namespace server {
class Account;

// What a player can have done. Every feature tells it where it happens, with how often and what:
//   me.Did(Deed::WonGate, 1, gateId);
// Tasks, the season pass, activities and the league's tasks listen:
//   static const Hears tasks([](Account& me, Deed deed, int64_t times, int what) { … });
enum class Deed {
  LoggedIn,  // once a day, also by staying past midnight; the server's day tells it by itself
  // Fights: of a gate, a sweep counts as a victory. What: the gate, or the difficulty
  WonGate,
  WonElite,
  FoughtGold,
  FoughtExp,
  TurnedStarCard,
  ClimbedTower,
  FoughtArena,
  WonArena,
  FoughtSuperArena,
  WonSuperArena,
  Robbed,
  FoughtFriend,
  WonFight,  // of any kind, where it is not replayed
  LostFight,
  // Characters. What: the character
  GotRole,  // a new one
  RaisedLevel,
  RaisedGrade,
  RaisedSkill,
  RaisedEquip,
  RefreshedRing,
  Strengthened,
  Shifted,
  GotGarment,
  Combined,
  // Pets
  SearchedPet,
  CaughtPet,
  // Draws and purchases. What: the pool, the offer
  Drew,
  Bought,
  BoughtGold,
  BoughtEnergy,
  Charged,
  SpentDiamonds,
  SpentGold,
  SpentEnergy,  // times is the sum; the account tells these by itself
  // Doll house
  VisitedHouse,
  Decorated,
  RaisedFurniture,
  HelpedFriend,
  WateredTree,
  Farmed,
  // People
  GaveEnergy,
  GaveThing,
  MadeFriend,
  Spoke,
  Shared,
  AnsweredQuiz,
  // League
  Donated,
  FoughtLeagueTask,
  FoughtLeagueBoss,
  FoughtMine,
  FoughtTrial,
  FedGuardian,
};

class Hears {
 public:
  using Told = void (*)(Account& me, Deed deed, int64_t times, int what);
  explicit Hears(Told told);
  static void Tell(Account& me, Deed deed, int64_t times, int what);
};
}  // namespace server
