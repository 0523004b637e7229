#pragma once
#include <deque>
#include <string>

#include "engine/WebSocket.h"

// Who connects to the game server. The account code provides it.
struct GameLogin {
  int64_t accountId = 0;
  std::string token, username;
  std::string serverId;  // the server that the player chose
  int64_t logicServerId = 0;
};

// The connection to one game server ("host:port"): opens its socket under a signed address, opens it anew after a loss,
// and takes in one message a frame. It never reconnects by itself: that is the network root's work.
class Route : public Counted {
 public:
  explicit Route(std::string uri) : uri(std::move(uri)) {}

  // The route of the chosen server, over which all calls go.
  static Rec<Route> GetDefault();
  // Chooses another server; the old one's connection is closed.
  static Rec<Route> ReloadDefault(std::string uri);

  const std::string uri;

  // Opens a new socket in place of the old one and tells once how it went: true 0.2 s after it opened, false when it
  // could not be opened within 15 s.
  void Connect(Callback<bool> done);
  void Disconnect();
  bool IsConnecting() const { return socket_ && !ready_; }
  bool IsConnected() const { return socket_ && socket_->IsOpen(); }
  // Whether calls can go out: the connection is open and its owner has been told.
  bool IsInited() const { return IsConnected() && ready_; }
  bool Send(std::string frame);
  void Frame();  // for the frame loop: takes in one message and looks at the clock

  inline static std::function<GameLogin()> login;  // the account code sets it
  // A certificate was refused once: from then on only encrypted connections.
  inline static std::function<bool()> onlySecure;

 private:
  std::string Address() const;
  void Failed(const std::string& reason);

  Rec<WebSocket> socket_;
  Callback<bool> done_;
  bool ready_ = false;
  double startedAt_ = 0, openedAt_ = 0;
  std::deque<std::string> receiveList_;
};
