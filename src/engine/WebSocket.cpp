/*
 * Offers WebSocket two kinds of connection behind one SocketLink: pairs of InnerLink for hosts
 * registered with Answer, and ConnectLink for other addresses. Whatever an inner link has to do
 * goes into one queue that Poll works off, so its events never start inside Send, Close or Cut.
 * SocketLink::Ended is where a link becomes Closed and where its error and close events are sent.
 * WebSocket itself holds a link and passes its calls on.
 */
#include "engine/WebSocket.h"

#include <deque>
#include <map>

#include "engine/Loop.h"
#include "engine/PerRun.h"
#include "engine/SocketLink.h"

namespace {
// What happens at the next Poll, in order.
PerRun<std::deque<std::function<void()>>> due;
PerRun<std::map<std::string, WebSocket::Handler>> answers;
const bool polled = (Loop::AddToPhase(Loop::Network, WebSocket::Poll), true);

// One end of a connection inside the program.
class InnerLink : public SocketLink {
 public:
  static void Connect(const std::shared_ptr<InnerLink>& link, const std::string& host, const std::string& path) {
    // The host is looked up when Poll runs this, so an answer may still be added or removed after
    // the call. If the socket was closed meanwhile, its state is Closing and Ended sends the close
    // event without the error.
    due->push_back([link, host, path] {
      auto answer = answers->find(host);
      if (link->state_ != Connecting || answer == answers->end()) return link->Ended("nobody answers");
      auto other = std::make_shared<InnerLink>();
      // The ends know each other weakly, so a pair does not keep itself alive.
      link->other_ = other, other->other_ = link;
      // Open before the handler gets it, so the handler can send at once. Those messages queue
      // behind this work and arrive after Opened.
      other->state_ = Open;
      // A copy, because the handler may call Answer and replace or erase its own entry.
      auto handler = answer->second;
      handler(path, New<WebSocket>(other));
      link->Opened();
    });
  }

  void Send(std::string bytes, bool binary) override {
    ToOther([bytes = std::move(bytes), binary](InnerLink& other) { other.Received(bytes, binary); });
  }
  void Close() override {
    if (state_ >= Closing) return;
    // Set at once, so a second Close or Cut does nothing. Messages sent earlier stand before the
    // end in the queue and still reach the other side.
    state_ = Closing;
    ToOther([](InnerLink& other) { other.Ended(""); });
    due->push_back([self = shared_from_this(), this] { Ended(""); });
  }
  void Cut() override {
    if (state_ >= Closing) return;
    state_ = Closing;
    // Unlike the empty reason in Close, this one makes an open other end report an error before
    // its close event.
    ToOther([](InnerLink& other) { other.Ended("connection lost"); });
    due->push_back([self = shared_from_this(), this] { Ended(""); });
  }

 private:
  void ToOther(std::function<void(InnerLink&)> work) {
    // The other end is locked only when the work runs; work for an end that is gone by then is
    // dropped.
    due->push_back([other = other_, work = std::move(work)] {
      if (auto link = other.lock()) work(*link);
    });
  }
  std::weak_ptr<InnerLink> other_;
};

// A link that could not even be tried.
class BrokenLink : public InnerLink {
 public:
  static std::shared_ptr<SocketLink> Make(std::string reason) {
    auto link = std::make_shared<BrokenLink>();
    // Queued, so that handlers added after the constructor still hear the error.
    due->push_back([link, reason] { link->Ended(reason); });
    return link;
  }
};

std::shared_ptr<SocketLink> Connect(const std::string& address) {
  bool secure = address.starts_with("wss://");
  if (!secure && !address.starts_with("ws://")) return BrokenLink::Make("no WebSocket address");
  size_t begin = address.find("//") + 2, end = std::min(address.find_first_of("/?#", begin), address.size());
  std::string host = address.substr(begin, end - begin), path = address.substr(end);
  if (!path.starts_with('/')) path.insert(0, "/");
  if (answers->contains(host)) {
    auto link = std::make_shared<InnerLink>();
    InnerLink::Connect(link, host, path);
    return link;
  }
  // The colon is sought behind a "]", past those inside an IPv6 address: "[::1]:81" gives "[::1]"
  // and "81".
  size_t colon = host.find(':', host.find(']') == host.npos ? 0 : host.find(']'));
  std::string port = colon == host.npos ? secure ? "443" : "80" : host.substr(colon + 1);
  return ConnectLink(secure, host.substr(0, colon), port, path);
}
}  // namespace

void SocketLink::Ended(const std::string& reason) {
  State before = state_;
  if (before == Closed) return;
  state_ = Closed;
  // A handler may destroy the socket that owns this link, so the link holds itself until both
  // events are sent.
  auto self = shared_from_this();
  if (before == Connecting) onError(WebSocket::kUnreachable, reason);
  else if (before == Open && !reason.empty()) onError(reason, reason);
  onClose();
}

WebSocket::WebSocket(const std::string& address) : link_(Connect(address)) {}
WebSocket::WebSocket(std::shared_ptr<SocketLink> link) : link_(std::move(link)) {}
WebSocket::~WebSocket() {
  link_->Abandon();
  link_->Close();
}

bool WebSocket::Send(std::string bytes) {
  if (IsOpen()) link_->Send(std::move(bytes), true);
  return IsOpen();
}
bool WebSocket::SendText(std::string text) {
  if (IsOpen()) link_->Send(std::move(text), false);
  return IsOpen();
}
void WebSocket::Close() { link_->Close(); }
void WebSocket::Cut() { link_->Cut(); }
bool WebSocket::IsOpen() const { return link_->IsOpen(); }
Event<>& WebSocket::OnOpen() { return link_->onOpen; }
Event<const std::string&, bool>& WebSocket::OnMessage() { return link_->onMessage; }
Event<const std::string&, const std::string&>& WebSocket::OnError() { return link_->onError; }
Event<>& WebSocket::OnClose() { return link_->onClose; }

void WebSocket::Answer(const std::string& host, Handler handler) {
  if (handler) (*answers)[host] = std::move(handler);
  else answers->erase(host);
}

void WebSocket::Poll() {
  // Only work that waits now is done; what handlers add comes at the next Poll, so two ends that
  // keep answering each other cannot hold up the frame. The check for empty matters when a handler
  // calls Poll itself.
  for (size_t left = due->size(); left > 0 && !due->empty(); --left) {
    auto work = std::move(due->front());
    due->pop_front();
    work();
  }
  PollNetwork();
}
