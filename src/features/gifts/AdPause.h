#pragma once
#include "engine/Clock.h"
#include "engine/PerRun.h"
#include "entities/PlayerExtra.h"
#include "state/UserInstance.h"
#include "ui/MsgToastController.h"

// Two advertisements of one kind stand some seconds apart, also when their screen was closed meanwhile:
//   static PerRun<AdPause> dailyTime;
//   if (dailyTime->Pass()) ADPlayHelper::CallPlayAD(…);
struct AdPause {
  bool Pass() {  // false: too early, which the player was told
    const int left = static_cast<int>(until_ - Clock::Real());
    if (left >= 1) return Toast("您看的太快了，请等候" + std::to_string(left) + "秒再继续观看"), false;
    until_ = Clock::Real() + UserInstance::instance->playerExtra->adWatchInterval;
    return true;
  }

 private:
  double until_ = 0;
};
