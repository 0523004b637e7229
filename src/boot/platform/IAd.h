#pragma once
#include <functional>
#include <map>

#include "engine/PerRun.h"
#include "engine/Rec.h"

// Who shows advertisements. It reports to VqSDKController how that went: onCompleteSeeAd, onADError.
struct IAd : Counted {
  virtual void Init() {}
  virtual void PlayRewardAd() = 0;
};
// Nobody: the view counts at once.
struct NoAd : IAd {
  void PlayRewardAd() override;
};

// The advertisement that plays. Whoever starts one sets its kind and what it is for; the reward comes through
// VqSDKController.
struct AdInProgress {
  int type = 0;    // 0 and -1 are the two screens of advertisements themselves
  int giftId = 0;  // the item, level, fund, task or pack that it is for
  bool IsClickAD = false;
  Rec<IAd> adInstance = New<NoAd>();
};
inline PerRun<AdInProgress> Ad;

// What follows a watched advertisement, by its kind. Each feature adds its own, once, beside its code; a kind of nobody
// gets the server's general reward.
//   static const bool added = AdReward(4, [](int64_t recordId, int giftId) { … });
using AdRewards = std::map<int, std::function<void(int64_t recordId, int giftId)>>;
AdRewards& AllAdRewards();
inline bool AdReward(int type, std::function<void(int64_t recordId, int giftId)> claim) {
  return AllAdRewards().emplace(type, std::move(claim)).second;
}
