#pragma once
#include "requests/PushDefault.h"

// A feature's own pushes: subscribed with each login to a game server, beside those that change the player's state.
//   static const PushedData mines([](PushDefault& pushes) { pushes.PushLeagueMine(&LeagueMineInfoMgr::refresLeagueMines); });
// A screen that listens only while it is open subscribes by itself: PushDefault().PushTalkMessage(On(this, …)).
class PushedData {
 public:
  using Subscribe = void (*)(PushDefault& pushes);
  explicit PushedData(Subscribe subscribe);
  static void SubscribeAll();

  // The player's record, pushed or brought by a new login: merges it, and celebrates a new level.
  static void PushPlayerInfo(const Rec<Player>& player);
};
