#pragma once
#include <string>

#include "engine/Rec.h"

struct Player;

// The logged-in player's own values, as the screens read them. A login makes them, each push of the player renews them.
struct UserData : Counted {
  UserData() = default;
  explicit UserData(const Rec<Player>& player);  // at login
  void Renew(const Rec<Player>& player);         // by a push

  int64_t playerId = 0, id = 0;
  std::string name;
  int sex = 0;  // Player::SEX_WOMAN, SEX_MAN
  int head = 0, headPlus = 0, titlePlus = 0;
  int level = 0, exp = 0, levelMaxExp = 0;  // experience within the level, and what the level needs
  int vipLevel = 0;
  int energy = 0, engeryRecover = 0;  // seconds for one point
  int64_t nextRecoverEnegryTime = 0;  // milliseconds since 1970
  int diamond = 0, gold = 0;
  int arenaScore = 0, pvpMatchToken = 0, friendShip = 0;         // other currencies
  int face = 0, faceLevel = 0, levelFace = 0, levelMaxFace = 0;  // charm
  int itemLockState = 0;                                         // Player::ITEM_LOCK_STATE_ON: items are protected
  int maxFriendCount = 0;
  int power = 0;
  int64_t leagueId = 0;  // 0 without a league
  std::string leagueName;
  int title = 0;  // the position in the league
  int leagueContribution = 0, personContribution = 0;
  int64_t servertime = 0;
  Rec<Player> player;  // the record that all of this is from
};
