#pragma once
#include <string>
#include <vector>

#include "engine/Component.h"
#include "net/OutMessage.h"

class RemoteContext;
class Route;
struct Player;

// The network root: keeps the player connected to the game server that he chose, through every scene, until he chooses
// again or returns to the login. It looks every 5 seconds whether the connection stands, opens it anew, logs in again on
// each new socket, and then sends again what was lost with the old one, and what the player wanted to be tried again.
//
//   ServerObjectView::Start("host:port");    // the server choice; then wait for Route::GetDefault()->IsInited()
//   ServerObjectView::LoginCompleted();      // the first login is through: from here the root logs in by itself
class ServerObjectView : public Component {
 public:
  static Ref<ServerObjectView> instance();                 // none outside a session
  static bool isExit() { return bool(instance()); }        // a session lives
  static Ref<ServerObjectView> Start(std::string server);  // ends an older session
  static void LoginCompleted();
  static void LogOut();

  // Opens the connection anew without asking; nothing while that is under way.
  static void DoReconnectServer();
  // The player wants it tried again: with a new connection, and then these calls.
  static void Retry(const std::vector<Rec<OutMessage>>& calls);
  // Sends a call again as soon as the connection stands and the player is logged in.
  static void Resend(const Rec<OutMessage>& call);
  // Whether the player waits behind the mask: for an answer, or for a login that lets his calls go out again.
  static bool NeedsMask();
  // Logs in again over the connection that stands.
  static void Relogin();
  // Another device plays, or the login was refused: two devices must not throw each other out for ever.
  static void StopReconnecting();
  // Nothing is shown any more, until the next session.
  static void StopListening();

  void OnDestroy() override;

 private:
  enum Why { First, Silent, Retried };
  void Connect(Why why);
  void Connected(Why why, bool ok);
  Routine DisconnectCheck();
  void Login(Why why);
  void LoginRet(Why why, int status, const Rec<Player>& player);
  void Refuse();
  void SendStored();
  void OfferStored();

  Rec<Route> route_;
  std::vector<Rec<OutMessage>> afterRelogin_;  // to be sent once the player is logged in again
  Rec<RemoteContext> login_;                   // of the newest login: it ends with its connection
  bool loginCompleted_ = false, loggedIn_ = false;
  bool ended_ = false;  // nothing reconnects by itself any more
};
