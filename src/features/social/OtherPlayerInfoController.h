#pragma once
#include "engine/PerRun.h"
#include "net/List.h"
#include "state/GlobalManager.h"
#include "ui/EasySmallController.h"

class OtherPlayerInfoView;
struct TinyPlayerRole;

// The card of any player, over any screen: who he is, whom he fights with, and what one may do with him.
//   GlobalManager::instance->otherPlyerInfoController->ShowOtherPlayerInfo(playerId);
class OtherPlayerInfoController : public EasySmallController<OtherPlayerInfoView> {
 public:
  // left: he was made or unmade a friend there, and the row that the card was opened from is out of date.
  void ShowOtherPlayerInfo(int64_t id, Callback<> left = {});
  // The card of one of another player's characters, among those of her team.
  struct OtherRole {
    int64_t playerId;
    int roleId;
    List<TinyPlayerRole> team;
    int level = 0;
    int64_t leagueId = 0;
  };
  static void ShowRole(const OtherRole& of);

  Event<int64_t> onInvited;  // into the player's league, when the card has closed
};
