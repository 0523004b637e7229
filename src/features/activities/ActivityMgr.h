#pragma once
#include "engine/PerRun.h"
#include "entities/CountDownTimes.h"
#include "net/List.h"

// The limited packages that run out. The server tells of new ones; the next screen that celebrates a character offers them:
//   if (std::exchange(ActivityMgr->isTriggeerLimit, false)) Open<LimitTimeActivityTipsController>(…)
struct ActivityMgrState {
  List<CountDownTimes> countDownTimes;
  bool isTriggeerLimit = false;  // new ones came, and no screen has offered them yet

  void refreshCountDownTimes(const List<CountDownTimes>& list);  // the hub counts down to the latest end
};
inline PerLogin<ActivityMgrState> ActivityMgr;
