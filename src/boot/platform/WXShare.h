#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/Callback.h"
#include "engine/PerRun.h"

struct DailyInviteInfo;

// Sharing the game for a reward, in the WeChat mini-game. The screen that asked claims the reward itself, once the player
// is back and connected again, and then clears isShare:
//   if (WXShare->areanCounts["arenaCount"] > 0) WXShare->DoShare(On(this, &ArenaView::Shared));
struct WXShareState {
  bool isShare = false;      // under way: another one is ignored
  bool isConnected = false;  // logged in again after the game was in the background

  // How often a reward can still be had today
  int spiritPetShareCount = 0;
  std::map<std::string, int> areanCounts, contractCounts, currencyShareCounts;
  std::vector<std::string> eliteDungeonInfo, ordinaryDungeonInfo;  // gates whose bonus was taken

  void DoShare(Callback<> onShareCallback);
  void OnClickShareNew();  // the daily task: shares a card that leads back to this player
  void GetDailyInviteInfo();
  void GetDaily(const DailyInviteInfo& info);

 private:
  void OnShowCallBack();
  Callback<> tmpCallback;
  double lastTime = 0;
};
inline PerRun<WXShareState> WXShare;
