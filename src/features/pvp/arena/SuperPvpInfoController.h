#pragma once
#include "state/GlobalManager.h"
#include "ui/EasySmallController.h"

class SuperPvpInfoView;

// An opponent's three line-ups, in no particular order.
//   GlobalManager::instance->superPvpInfoController->showOtherPlayer(playerId);
class SuperPvpInfoController : public EasySmallController<SuperPvpInfoView> {
 public:
  void showOtherPlayer(int64_t playerId);        // of the super arena; below 0: a team that nobody plays
  void showLeagueOtherPlayer(int64_t playerId);  // of the league's trial
};
