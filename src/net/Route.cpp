/*
 * Keeps the game server's connection and the one current Route. Connect opens a socket whose
 * events only note the opening, queue messages or report the loss; Frame, run by the loop, hands
 * on the messages and decides when the connection is ready or has taken too long. The done
 * callback is given up before it is called, so it hears one outcome.
 */
#include "net/Route.h"

#include <fmt/format.h>

#include "engine/Clock.h"
#include "engine/Loop.h"
#include "engine/PerRun.h"
#include "engine/Report.h"
#include "engine/Settings.h"
#include "engine/Texts.h"
#include "net/InnerSender.h"
#include "net/Log.h"
#include "net/MessageServerController.h"

namespace {
constexpr double kLongestOpening = 15;  // seconds of real time
constexpr double kSettling = 0.2;       // between the opening and the first call

PerRun<Rec<Route>> game;
const bool working = (Loop::AddToPhase(Loop::Network, [] { Route::GetDefault()->Frame(); }, 10), true);
}  // namespace

Rec<Route> Route::GetDefault() {
  if (!*game) *game = New<Route>(Settings::Get("gameServer"));
  return *game;
}

// The new route is not connected yet; that takes a call to Connect.
Rec<Route> Route::ReloadDefault(std::string uri) {
  if (*game) (*game)->Disconnect();
  return *game = New<Route>(std::move(uri));
}

std::string Route::Address() const {
  GameLogin who = login ? login() : GameLogin();
  // The same seconds go into the signature and the address, so they must be read once.
  int64_t time = Clock::DeviceMs() / 1000;
  std::string signature = Texts::Md5(fmt::format("{}{}{}{}{}", who.accountId, Settings::Get("signatureWord1"),
                                                 who.serverId, Settings::Get("signatureWord2"), time));
  // "host:8080" has a colon and gets ws, unless onlySecure demands wss.
  bool plain = uri.find(':') != uri.npos || uri.starts_with(Settings::Get("plainHostPrefix"));
  if (onlySecure && onlySecure()) plain = false;
  return fmt::format("{}://{}/game/{}/{}/{}/{}", plain ? "ws" : "wss", uri, who.accountId, who.serverId, time,
                     signature);
}

// An earlier attempt still under way is dropped without its callback being told. When no socket
// can be made, done hears false before Connect returns.
void Route::Connect(Callback<bool> done) {
  Disconnect();
  done_ = std::move(done);
  startedAt_ = Clock::Real();
  Guarded("opening the game connection", [&] { socket_ = New<WebSocket>(Address()); });
  if (!socket_) return Failed("no address");
  socket_->OnOpen().Add([this] {
    openedAt_ = Clock::Real();
    MessageServerController::getInstance().ResetFlags();
  });
  socket_->OnMessage().Add([this](const std::string& bytes, bool binary) {
    if (binary) receiveList_.push_back(bytes);
  });
  socket_->OnClose().Add([this] { Failed("the connection closed"); });
}

void Route::Disconnect() {
  if (socket_) socket_->Close();
  socket_ = nullptr;  // its events end with it
  ready_ = false, openedAt_ = 0;
  done_ = nullptr;
}

// All state is reset before the callback runs, so the callback can call Connect again without its
// new attempt being wiped.
void Route::Failed(const std::string& reason) {
  auto done = std::exchange(done_, nullptr);  // none: the socket had been in use
  socket_ = nullptr;
  ready_ = false, openedAt_ = 0;
  Log::e(fmt::format("{}: {}", uri, reason));
  done(false);
}

// Goes by the socket alone; IsInited also waits for ready_.
bool Route::Send(std::string frame) { return IsConnected() && socket_->Send(std::move(frame)); }

void Route::Frame() {
  if (!receiveList_.empty()) {
    std::string frame = std::move(receiveList_.front());
    receiveList_.pop_front();
    Guarded("a message of the game server", [&] { InnerSender::Get().HandleMsg(std::move(frame)); });
  }
  if (!IsConnecting()) return;
  if (!openedAt_ && Clock::Real() - startedAt_ > kLongestOpening) return Failed("no answer");
  // Opened at 100.0, a frame at 100.1 still waits and one at 100.3 goes on. An openedAt_ of 0
  // means not open yet.
  if (!openedAt_ || Clock::Real() - openedAt_ < kSettling) return;
  // Set before the callback, which can then find IsInited true and send.
  ready_ = true;
  std::exchange(done_, nullptr)(true);
}
