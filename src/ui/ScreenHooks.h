#pragma once
#include "state/EventController.h"
#include "state/Hooks.h"
#include "ui/BaseController.h"

struct Award;

// What the screens ask of things that stand above or beside them. Each sets its own, as with state/Hooks.h.
namespace ScreenHooks {
inline constinit Hook<void(const BaseController& screen)> checkHideTop;  // the top bar, for this screen
inline constinit Hook<void()> forgetTopBar;                              // the stack was emptied
inline constinit Hook<void(bool)> hubTweensIn;                           // how the hub comes in when it shows next
inline constinit Hook<Rec<BaseController>()> firstScreen;                // of the start scene
inline constinit Hook<Routine()> rollNotice, rollUserSpeak;              // the marquee, the loudspeaker

// Before a way out of the scene. True: something there isn't saved; the player is asked, and then it goes on.
inline constinit Hook<bool(const Callback<>& goOn)> asksToSave;

inline constinit Hook<bool()> connected;      // to the game server
inline constinit Hook<bool()> channelLogout;  // true: it will call QuickBackMainOK

inline constinit Hook<void()> buyGold, buyEnergy;  // the pop-ups that sell them
enum { kSweepAd = 8 };
inline constinit Hook<void(int kind)> playAd;  // an advertisement for a reward

inline HubEvent<> levelRaised;  // of the player: the channel is told
inline HubEvent<> sceneStarts;  // before the first screen of each scene
inline HubEvent<> loggingOut;   // while the player is still known
inline HubEvent<> loggedOut;
}  // namespace ScreenHooks
