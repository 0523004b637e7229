#pragma once
#include "net/List.h"

struct LeagueDyamicInfo;
struct Player;
struct PlayerExtra;
struct RedPointInfo;

// What follows the login on the game server: the player's data is loaded, the tables are read behind the loading screen,
// and the hub opens, or for a newcomer the narration that begins the guide. Each step begins when the one before was
// answered; a logout ends them.
class BeginGame {
 public:
  // The answer of the login: a status above 99 is an error; no player means that he must be made first.
  static void AfterLoginAccount(int status, int64_t id, const Rec<Player>& player);

 private:
  static void CheckPlayerOnline(int birthday);
  static void PlayerExtraRequest();
  static void OnPlayerExtra(const Rec<PlayerExtra>& extra, const Rec<LeagueDyamicInfo>& league);
  static void PreCheckNewPlayer(const Rec<RedPointInfo>& info);
  static void getRedPointData(const Rec<RedPointInfo>& info);
  static void EnterHub();
};
