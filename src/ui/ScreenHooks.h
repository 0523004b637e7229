#pragma once
#include <functional>
#include <string>

#include "state/EventController.h"
#include "state/Hooks.h"
#include "ui/BaseController.h"

struct Award;

// What the screens ask of things that stand above or beside them. Each sets its own at start-up:
//   static const bool registered = (ScreenHooks::hubTweensIn = &MainGameView::SetTweenIn, true);
struct ScreenHooks {
  inline static std::function<void(const BaseController&)> checkHideTop = [](auto&) {};  // the top bar, for this screen
  inline static std::function<void()> forgetTopBar = [] {};                              // the stack was emptied
  inline static std::function<void(bool)> hubTweensIn = [](bool) {};  // how the hub comes in when it shows next
  inline static std::function<Rec<BaseController>()> firstScreen = [] { return nullptr; };  // of the start scene
  inline static std::function<Routine()> rollNotice, rollUserSpeak;  // the marquee, the loudspeaker

  inline static std::function<bool()> connected = [] { return false; };      // to the game server
  inline static std::function<bool()> channelLogout = [] { return false; };  // true: it will call QuickBackMainOK
  // The pop-up of things obtained, and what follows when it has closed.
  inline static std::function<void(const List<Award>&, Callback<>)> showAwards = [](auto&, auto then) { then(); };
  inline static std::function<void()> buyGold = [] { Hooks::Toast("敬请期待"); };  // the pop-ups that sell them
  inline static std::function<void()> buyEnergy = [] { Hooks::Toast("敬请期待"); };
  enum { kSweepAd = 8 };
  inline static std::function<void(int kind)> playAd = [](int) {};  // an advertisement for a reward
  inline static HubEvent<> levelRaised;                             // of the player: the channel is told
  inline static HubEvent<> sceneStarts;                             // before the first screen of each scene
  inline static HubEvent<> loggingOut;                              // while the player is still known
  inline static HubEvent<> loggedOut;
};
