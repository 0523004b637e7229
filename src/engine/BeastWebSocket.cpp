// The network side of WebSocket and LoopbackServer. Boost.Beast compiles slowly, so it is included here and nowhere else.
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/ssl.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <deque>
#include <optional>

#include "engine/LoopbackServer.h"
#include "engine/SocketLink.h"

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
namespace ws = beast::websocket;
using asio::ip::tcp;
using beast::error_code;

namespace {
constexpr auto kOpening = std::chrono::seconds(15);    // the longest time until a connection is open
constexpr auto kGoodbye = std::chrono::seconds(5);     // the longest wait for the other end's goodbye
constexpr auto kFrame = std::chrono::milliseconds(4);  // the longest time that a frame gives to the network
constexpr size_t kLargestBody = 64 << 20;

asio::io_context& Loop() {
  static auto* loop = new asio::io_context(1);  // never destroyed: sockets in other statics may close after it
  return *loop;
}

using Plain = ws::stream<beast::tcp_stream>;
using Secure = ws::stream<beast::ssl_stream<beast::tcp_stream>>;

// A connection to another program; the same for both of its ends.
template <class Stream>
class NetworkLink : public SocketLink {
 public:
  template <class... A>
  explicit NetworkLink(A&&... stream) : stream_(std::forward<A>(stream)...) {
    stream_.set_option(ws::stream_base::timeout{kOpening, ws::stream_base::none(), false});
  }

  void Connect(const std::string& host, const std::string& port, const std::string& path) {
    host_ = host, address_ = host + ":" + port, path_ = path;
    timer_.expires_after(kOpening);  // looking the name up has no limit of its own
    timer_.async_wait([self = Self()](error_code error) {
      if (!error && self->state_ == Connecting) self->Fail("no answer in time");
    });
    resolver_.async_resolve(host, port, [self = Self()](error_code error, tcp::resolver::results_type places) {
      if (self->Failed(error)) return;
      beast::get_lowest_layer(self->stream_).async_connect(places, [self](error_code error, const tcp::endpoint&) {
        if (!self->Failed(error)) self->Secured();
      });
    });
  }

  // The other end has asked for a WebSocket; `done` runs when it has been told that it got one.
  void Accept(http::request<http::string_body> request, std::function<void(std::shared_ptr<SocketLink>)> done) {
    auto kept = std::make_shared<http::request<http::string_body>>(std::move(request));
    stream_.async_accept(*kept, [self = Self(), kept, done](error_code error) {
      if (error) return;
      self->state_ = Open;
      self->Read();
      done(self);
    });
  }

  void Send(std::string bytes, bool binary) override {
    waiting_.push_back({std::move(bytes), binary});
    if (waiting_.size() == 1) Write();
  }

  void Close() override {
    if (state_ >= Closing) return;
    if (state_ == Connecting) return Cut();
    state_ = Closing;
    timer_.expires_after(kGoodbye);
    timer_.async_wait([self = Self()](error_code error) {
      if (!error) self->Fail("");  // also when something was still being sent
    });
    if (waiting_.empty()) SayGoodbye();
  }

  void Cut() override {
    if (state_ >= Closing) return;
    state_ = Closing;
    Shut();
    asio::post(Loop(), [self = Self()] { self->Ended(""); });
  }

 private:
  std::shared_ptr<NetworkLink> Self() { return std::static_pointer_cast<NetworkLink>(shared_from_this()); }

  void Secured() {
    if constexpr (std::is_same_v<Stream, Secure>) {
      auto& tls = stream_.next_layer();
      tls.set_verify_callback(asio::ssl::host_name_verification(host_));
      if (!SSL_set_tlsext_host_name(tls.native_handle(), host_.c_str())) return Fail("no host name");
      tls.async_handshake(asio::ssl::stream_base::client, [self = Self()](error_code error) {
        if (!self->Failed(error)) self->Handshake();
      });
    } else Handshake();
  }

  void Handshake() {
    stream_.async_handshake(address_, path_, [self = Self()](error_code error) {
      if (self->Failed(error)) return;
      self->timer_.cancel();
      beast::get_lowest_layer(self->stream_).socket().set_option(tcp::no_delay(true), error);
      self->Read();
      self->Opened();
    });
  }

  void Read() {
    stream_.async_read(buffer_, [self = Self()](error_code error, size_t) {
      if (self->Failed(error)) return;
      std::string bytes = beast::buffers_to_string(self->buffer_.data());
      bool binary = self->stream_.got_binary();
      self->buffer_.consume(self->buffer_.size());
      self->Read();  // first, so that a handler's exception does not end the reading
      self->Received(bytes, binary);
    });
  }

  void Write() {
    stream_.binary(waiting_.front().binary);
    stream_.async_write(asio::buffer(waiting_.front().bytes), [self = Self()](error_code error, size_t) {
      if (self->Failed(error)) return;
      self->waiting_.pop_front();
      if (!self->waiting_.empty()) self->Write();
      else if (self->state_ == Closing) self->SayGoodbye();
    });
  }

  void SayGoodbye() {
    stream_.async_close(ws::close_code::normal, [self = Self()](error_code) {
      self->timer_.cancel();
      self->Ended("");
    });
  }

  void Shut() {
    error_code ignored;
    resolver_.cancel();
    timer_.cancel();
    beast::get_lowest_layer(stream_).socket().close(ignored);
  }

  void Fail(const std::string& reason) {
    Shut();
    Ended(reason);
  }

  // Whether the step failed; the connection has then ended. While we say goodbye, that is what tells the end.
  bool Failed(error_code error) {
    if (!error && state_ != Closed) return false;
    bool goodbye = error == ws::error::closed;
    if (state_ == Open || state_ == Connecting) Fail(goodbye ? "" : error.message());
    else if (state_ == Closing && !goodbye && error != asio::error::operation_aborted) Fail("");
    return true;
  }

  struct Message {
    std::string bytes;
    bool binary;
  };
  Stream stream_;
  tcp::resolver resolver_{Loop()};
  asio::steady_timer timer_{Loop()};
  beast::flat_buffer buffer_;
  std::deque<Message> waiting_;  // the first one is being sent
  std::string host_, address_, path_;
};

asio::ssl::context Certificates() {
  asio::ssl::context context(asio::ssl::context::tls_client);
  context.set_default_verify_paths();
  context.set_verify_mode(asio::ssl::verify_peer);
  return context;
}
}  // namespace

std::shared_ptr<SocketLink> ConnectLink(bool secure, const std::string& host, const std::string& port,
                                        const std::string& path) {
  if (secure) {
    auto certificates = Certificates();  // the stream shares what it needs of them
    auto link = std::make_shared<NetworkLink<Secure>>(Loop(), certificates);
    link->Connect(host, port, path);
    return link;
  }
  auto link = std::make_shared<NetworkLink<Plain>>(Loop());
  link->Connect(host, port, path);
  return link;
}

void PollNetwork() {
  if (Loop().stopped()) Loop().restart();
  auto end = std::chrono::steady_clock::now() + kFrame;
  while (Loop().poll_one() && std::chrono::steady_clock::now() < end) {}
}

// The listening side, shared with the requests that are being answered.
struct Listener : std::enable_shared_from_this<Listener> {
  tcp::acceptor acceptor{Loop()};
  int port = 0;
  std::function<ServerReply(const ServerRequest&)> onRequest;
  WebSocket::Handler onSocket;

  void Listen(int wanted) {
    error_code error;
    tcp::endpoint place(asio::ip::address_v4::loopback(), static_cast<unsigned short>(wanted));
    acceptor.open(place.protocol(), error);
    acceptor.set_option(tcp::acceptor::reuse_address(true), error);
    if (acceptor.bind(place, error)) return;
    if (acceptor.listen(asio::socket_base::max_listen_connections, error)) return;
    port = acceptor.local_endpoint(error).port();
    Accept();
  }

  void Accept();
};

namespace {
// Whether a program of this machine asks, and no page of another site through its user's browser: such a page has an
// Origin, or comes under a name that was pointed to this machine.
bool IsFromHere(const http::request<http::string_body>& request) {
  const auto host = request[http::field::host], name = host.substr(0, host.find(':'));
  return !request.count(http::field::origin) && (name == "127.0.0.1" || name == "localhost");
}

// One connection of a web client: requests and their replies, until it becomes a WebSocket or ends.
class Visitor : public std::enable_shared_from_this<Visitor> {
 public:
  Visitor(tcp::socket socket, std::weak_ptr<Listener> listener)
      : stream_(std::move(socket)), listener_(std::move(listener)) {}

  void Read() {
    parser_.emplace();
    parser_->body_limit(kLargestBody);
    http::async_read(stream_, buffer_, *parser_, [self = shared_from_this()](error_code error, size_t) {
      if (auto listener = self->listener_.lock(); listener && !error) self->Answer(*listener);
    });
  }

 private:
  void Answer(const Listener& listener) {
    auto message = parser_->release();
    if (!IsFromHere(message)) return Write({403, "", "text/plain"}, false, true);
    std::string target(message.target());
    size_t question = std::min(target.find('?'), target.size());
    if (ws::is_upgrade(message) && listener.onSocket) {
      auto link = std::make_shared<NetworkLink<Plain>>(std::move(stream_));
      return link->Accept(std::move(message), [handler = listener.onSocket, target](std::shared_ptr<SocketLink> open) {
        handler(target, New<WebSocket>(open));
      });
    }
    ServerRequest request{std::string(message.method_string()),
                          target.substr(0, question),
                          target.substr(std::min(question + 1, target.size())),
                          {},
                          message.body()};
    for (const auto& header : message) {
      std::string name(header.name_string());
      for (char& c : name) c = c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c;
      request.headers[name] = std::string(header.value());
    }
    ServerReply reply{500, "", "text/plain"};  // stands when the handler fails
    try {
      reply = listener.onRequest ? listener.onRequest(request) : ServerReply{404, "", "text/plain"};
    } catch (const std::exception& e) { reply.body = e.what(); }
    Write(reply, message.keep_alive(), message.method() == http::verb::head);
  }

  void Write(const ServerReply& reply, bool keep, bool headOnly) {
    bool cut = reply.cutAfter < reply.body.size();
    out_ = "HTTP/1.1 " + std::to_string(reply.status) + " " +
           std::string(http::obsolete_reason(static_cast<http::status>(reply.status))) +
           "\r\nContent-Type: " + reply.type + "\r\nContent-Length: " + std::to_string(reply.body.size()) +
           (keep ? "" : "\r\nConnection: close") + "\r\n\r\n";
    if (!headOnly) out_.append(reply.body, 0, reply.cutAfter);
    asio::async_write(stream_, asio::buffer(out_),
                      [self = shared_from_this(), goOn = keep && !cut](error_code error, size_t) {
                        if (!error && goOn) return self->Read();
                        self->stream_.socket().shutdown(tcp::socket::shutdown_both, error);
                      });
  }

  beast::tcp_stream stream_;
  std::weak_ptr<Listener> listener_;
  beast::flat_buffer buffer_;
  std::optional<http::request_parser<http::string_body>> parser_;
  std::string out_;
};
}  // namespace

void Listener::Accept() {
  acceptor.async_accept([weak = weak_from_this()](error_code error, tcp::socket socket) {
    auto self = weak.lock();
    if (!self || error == asio::error::operation_aborted) return;
    error_code ignored;
    if (!error) {
      socket.set_option(tcp::no_delay(true), ignored);  // or short answers wait for each other
      std::make_shared<Visitor>(std::move(socket), self)->Read();
    }
    self->Accept();
  });
}

LoopbackServer::LoopbackServer(int port) : listener_(std::make_shared<Listener>()) { listener_->Listen(port); }
LoopbackServer::~LoopbackServer() {
  error_code ignored;
  listener_->acceptor.close(ignored);
}
int LoopbackServer::Port() const { return listener_->port; }
void LoopbackServer::OnRequest(std::function<ServerReply(const ServerRequest&)> handler) {
  listener_->onRequest = std::move(handler);
}
void LoopbackServer::OnSocket(WebSocket::Handler handler) { listener_->onSocket = std::move(handler); }
