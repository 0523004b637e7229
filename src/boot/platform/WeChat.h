#pragma once
#include <map>
#include <string>

#include "boot/platform/Party.h"
#include "engine/Callback.h"

// The mini-game API of WeChat. Its handlers come some frames after the call.
struct WeChat : Party<WeChat> {
  using Query = std::map<std::string, std::string>;
  struct SafeArea {
    double top = 0, right = 0, bottom = 0, left = 0, width = 0, height = 0;
  };
  struct SystemInfo {
    double screenWidth = 0, screenHeight = 0;
    SafeArea safeArea;
    std::string platform, model;
  };
  struct ShareCard {
    std::string title, imageUrl, imageUrlId, query;
  };
  struct Conversation {
    std::string sessionFrom, title, path, image;  // the last three of the message card that it opens with
  };
  struct Returned {
    std::string path;
    Query query;
  };
  struct ClubButton {
    int left = 0, top = 0, width = 40, height = 40;
    std::string type = "image", icon = "light";
  };

  virtual Query LaunchQuery() const { return {}; }  // of the shared card that started the game
  // `complete` comes after either outcome, with the error's text.
  virtual void Login(Callback<std::string> success, Callback<std::string> complete) { complete("not available"); }
  virtual void GetSystemInfo(Callback<const SystemInfo&> success, Callback<> complete) { complete(); }
  // The card of the app's own share menu, and who gives a newer one when it is used.
  virtual void OnMenuShare(const ShareCard& card, Callback<Callback<const ShareCard&>> provider) {}
  virtual void Share(const ShareCard& card) {}
  virtual void OnShow(Callback<> resumed) {}  // when the player comes back to the game; none: no longer
  virtual void OpenCustomerService(const Conversation& options, Callback<const Returned&> success,
                                   Callback<> complete) {}
  virtual void SetClipboard(const std::string& text) {}
  virtual bool CreateClubButton(const ClubButton& button) { return false; }
  virtual void Exit() {}
};
