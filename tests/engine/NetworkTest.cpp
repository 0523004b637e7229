/*
 * Exercises the HTTP client and WebSockets against servers that run beside the test: a
 * LoopbackServer in the same process and, for certificates, an openssl process. Nothing arrives by
 * itself; Until polls both clients until a condition holds, and callbacks run from those polls,
 * not from the calls that start a request. The HTTP tests read the finished reply; the socket
 * tests let a Diary write down the events and compare the text, which checks their order as well.
 * Those built on WebSocketTest run twice, over the network and with both ends joined inside the
 * program.
 */
#include <gtest/gtest.h>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <thread>

#include "engine/Http.h"
#include "engine/LoopbackServer.h"
#include "engine/TemporaryFolder.h"
#include "engine/Texts.h"
#include "engine/WebSocket.h"

namespace {
// Lets the network work until the test holds; false when it did not within so many steps.
template <class Test>
bool Until(Test test, int steps = 5000) {
  // Sleeps 200 µs between rounds, so 5000 steps give at least a second. The last look after the
  // loop counts what the final poll brought.
  for (; steps > 0 && !test(); --steps) {
    Http::Poll(), WebSocket::Poll();
    std::this_thread::sleep_for(std::chrono::microseconds(200));
  }
  return test();
}

struct HttpTest : TemporaryFolder {
  // Stands before address, which asks it for its port: members are made in this order.
  LoopbackServer server;
  std::string address = "http://127.0.0.1:" + std::to_string(server.Port());
  std::string big = std::string(3'000'000, 'b');

  HttpTest() {
    server.OnRequest([this](const ServerRequest& r) -> ServerReply {
      if (r.path == "/echo") return {200, r.method + " " + r.query + " " + r.headers.at("x-test") + " " + r.body};
      if (r.path == "/big") return {200, big};
      if (r.path == "/slow") return {200, std::string(50'000'000, 'b')};  // more than the system passes on at once
      if (r.path == "/cut") return {200, big, "text/plain", 1000};
      return {404, "nothing"};
    });
  }
  HttpReply Wait(Rec<HttpRequest> request) {
    EXPECT_TRUE(Until([&] { return request->Done(); }));
    return request->Reply();
  }
};

TEST_F(HttpTest, GetsAndPosts) {
  HttpOptions options;
  options.headers = {{"X-Test", "名"}};
  std::string heard;
  auto request = Http::Get(address + "/echo?a=1", [&](const HttpReply& r) { heard += r.body; }, options);
  EXPECT_EQ(heard, "");
  EXPECT_TRUE(Wait(request).Ok());
  EXPECT_EQ(heard, "GET a=1 名 ");
  // A space becomes %20, & becomes %26 and 名 its three UTF-8 bytes; the two blanks after POST
  // stand around the empty query.
  EXPECT_EQ(Wait(Http::Post(address + "/echo", {{"a", "1 &"}, {"b", "名"}}, {}, options)).body,
            "POST  名 a=1%20%26&b=%E5%90%8D");
  auto missing = Wait(Http::Get(address + "/other"));
  EXPECT_EQ(missing.status, 404);
  // A 404 is still a complete reply, so error stays empty while Ok is false.
  EXPECT_EQ(missing.error, "");
  EXPECT_FALSE(missing.Ok());
  EXPECT_EQ(missing.headers["content-length"], "7");
}

TEST_F(HttpTest, NoPageOfAnotherSiteIsAnswered) {
  struct {
    std::vector<std::pair<std::string, std::string>> headers;
    // 404 comes from HttpTest's handler, so the request was let through; 403 means it was stopped
    // before. 127.0.0.1.example shows that a host merely beginning like the local address is not
    // enough.
    int status;
  } const cases[] = {{{{"Host", "localhost:8600"}}, 404},
                     {{{"Host", "pointed-here.example"}}, 403},
                     {{{"Host", "127.0.0.1.example:8600"}}, 403},
                     {{{"Origin", "https://elsewhere.example"}}, 403},
                     {{{"Origin", "null"}}, 403},
                     {{{"Origin", "null"}, {"Upgrade", "websocket"}, {"Connection", "Upgrade"}}, 403}};
  for (auto& c : cases) {
    HttpOptions options;
    options.headers = c.headers;
    EXPECT_EQ(Wait(Http::Post(address + "/other", {}, {}, options)).status, c.status) << c.headers.back().second;
  }
}

TEST_F(HttpTest, FilesArriveWholeOrNotAtAll) {
  HttpOptions options;
  options.file = "Download/big";
  auto request = Http::Get(address + "/big", {}, options);
  EXPECT_TRUE(Wait(request).Ok());
  EXPECT_EQ(request->Received(), 3'000'000);
  EXPECT_EQ(request->Total(), 3'000'000);
  EXPECT_EQ(Files::Private().Read("Download/big"), big);
  // The same target file is used again: a reply that breaks off or fails must leave the former
  // contents in place.
  for (const char* path : {"/cut", "/other"}) {
    EXPECT_FALSE(Wait(Http::Get(address + path, {}, options)).Ok()) << path;
    EXPECT_EQ(Files::Private().Read("Download/big"), big) << path;
  }
  options.file = "../outside";
  EXPECT_NE(Wait(Http::Get(address + "/big", {}, options)).error, "");
}

TEST_F(HttpTest, FailuresAndCancelling) {
  struct Asker : Living {
    void Heard() { ADD_FAILURE(); }
  };
  for (std::string wrong : {"file:///etc/passwd", "ftp://127.0.0.1/x", "http://127.0.0.1:1/", "nonsense://"}) {
    auto reply = Wait(Http::Get(wrong));
    EXPECT_EQ(reply.status, 0) << wrong;
    EXPECT_NE(reply.error, "") << wrong;
  }
  auto request = Http::Get(address + "/slow", [](const HttpReply&) { ADD_FAILURE(); });
  // The reply to /slow is large enough to be still under way when its first bytes are in, so
  // Cancel meets a running request.
  Until([&] { return request->Received() > 0; });
  request->Cancel();
  auto asker = New<Asker>();
  auto second = Http::Get(address + "/big", On(asker.get(), &Asker::Heard));
  // Lets go of the only reference, so the callback's owner is gone when the whole reply arrives.
  asker = nullptr;
  Wait(second);

  LoopbackServer
      silent;  // takes the connection and never answers, as nobody polls for it: the request below polls only HTTP
  HttpOptions options;
  options.silenceSeconds = 0.1f;
  auto waiting = Http::Get("http://127.0.0.1:" + std::to_string(silent.Port()), {}, options);
  for (int i = 0; i < 5000 && !waiting->Done(); ++i)
    Http::Poll(), std::this_thread::sleep_for(std::chrono::milliseconds(1));
  EXPECT_EQ(waiting->Reply().error, "no progress");
}

// Writes down what a socket tells.
struct Diary {
  std::string text;
  // The handlers keep a bare pointer to this diary, so it must outlive the events of the socket.
  void Follow(WebSocket& socket) {
    socket.OnOpen().Add([this] { text += "open "; });
    socket.OnMessage().Add(
        [this](const std::string& bytes, bool binary) { text += (binary ? "" : "text:") + bytes + " "; });
    socket.OnError().Add([this](const std::string& error) { text += "error:" + error + " "; });
    socket.OnClose().Add([this] { text += "close "; });
  }
  bool Ended() const { return text.ends_with("close "); }
};

// The same behaviour over the network and inside the program.
struct WebSocketTest : testing::TestWithParam<bool> {
  LoopbackServer server;
  std::string host = "127.0.0.1:" + std::to_string(server.Port());
  Rec<WebSocket> there;
  std::string path;
  Diary here, other;

  WebSocketTest() {
    WebSocket::Handler take = [this](const std::string& asked, Rec<WebSocket> socket) {
      // Holding the socket in there keeps the far end alive after this handler returns. It is
      // followed only from here on, when it is already open, so other notes no "open".
      path = asked, there = socket;
      other.Follow(*socket);
    };
    if (GetParam()) server.OnSocket(take);
    else WebSocket::Answer(host, take);
  }
  // The registration would otherwise outlive the fixture that the handler points to.
  ~WebSocketTest() override { WebSocket::Answer(host, nullptr); }

  Rec<WebSocket> Connect() {
    auto socket = New<WebSocket>("ws://" + host + "/game/1?x");
    here.Follow(*socket);
    return socket;
  }
  Rec<WebSocket> Connected() {
    auto socket = Connect();
    EXPECT_TRUE(Until([&] { return socket->IsOpen() && there; }));
    return socket;
  }
};
INSTANTIATE_TEST_SUITE_P(Both, WebSocketTest, testing::Bool(),
                         [](const auto& info) { return info.param ? "Network" : "Inner"; });

TEST_P(WebSocketTest, MessagesArriveInOrderAndTheLastBeforeTheGoodbye) {
  auto socket = Connect();
  EXPECT_FALSE(socket->Send("too early"));
  EXPECT_EQ(here.text, "") << "no event from inside a call";
  EXPECT_TRUE(Until([&] { return socket->IsOpen() && there; }));
  EXPECT_EQ(path, "/game/1?x");
  std::string big(500'000, 'b');
  // No poll comes between these and Close, yet all four must arrive, in order, before the close is
  // told.
  socket->Send("1"), socket->SendText("2"), socket->Send(big), socket->Send("4");
  socket->Close();
  EXPECT_FALSE(socket->Send("too late"));
  EXPECT_TRUE(Until([&] { return here.Ended() && other.Ended(); }));
  EXPECT_EQ(here.text, "open close ");
  EXPECT_EQ(other.text, "1 text:2 " + big + " 4 close ");
}

TEST_P(WebSocketTest, MayEndInItsOwnHandler) {
  for (bool destroy : {false, true}) {
    here.text.clear();
    auto socket = Connected();
    // The diary was added first and so notes the message before this handler ends the socket.
    // Closing still tells "close", destroying tells nothing more; in both cases the waiting b is
    // not delivered.
    socket->OnMessage().Add([&] { destroy ? void(socket = nullptr) : socket->Close(); });
    there->Send("a"), there->Send("b");
    EXPECT_TRUE(Until([&] { return other.Ended(); }));
    // Twenty more rounds, in which a late event would show.
    Until([] { return false; }, 20);
    EXPECT_EQ(here.text, destroy ? "open a " : "open a close ");
    // What the first round left would otherwise satisfy the waits of the second at once.
    there = nullptr, other.text.clear();
  }
}

TEST_P(WebSocketTest, ALostConnectionIsAnErrorAndAClose) {
  auto socket = Connected();
  there->Cut();
  EXPECT_TRUE(Until([&] { return here.Ended(); }));
  EXPECT_TRUE(here.text.starts_with("open error:")) << here.text;
  EXPECT_EQ(other.text, "close ");
}

TEST(WebSocket, AFailedOpeningIsReportedOnce) {
  LoopbackServer noSockets;
  for (std::string address : {std::string("ws://127.0.0.1:1"), std::string("http://127.0.0.1"), std::string(""),
                              "ws://127.0.0.1:" + std::to_string(noSockets.Port())}) {
    // Made before the socket and so destroyed after it. It follows only once the constructor is
    // through, so a failure found there must be kept for a later poll.
    Diary diary;
    WebSocket socket(address);
    diary.Follow(socket);
    EXPECT_TRUE(Until([&] { return diary.Ended(); })) << address;
    EXPECT_EQ(diary.text, "error:Unable to connect to the remote server close ") << address;
  }
}

// A web server with a certificate of its own making, run by OpenSSL's command.
struct SecureServer : TemporaryFolder {
  // 0 means not started; kill with 0 would signal the test's own process group, hence the check in
  // TearDown.
  pid_t process = 0;
  std::string port;

  void SetUp() override {
    std::string make = "cd " + Path() +
                       " && openssl req -x509 -newkey rsa:2048 -nodes -keyout key.pem -out certificate.pem -days 2 "
                       "-subj /CN=localhost -addext subjectAltName=DNS:localhost 2>/dev/null";
    ASSERT_EQ(std::system(make.c_str()), 0);
    // With exec the shell is replaced, so process is openssl itself and TearDown ends the right
    // one. Port 0 lets the system choose a free port, which the log then tells.
    std::string run = "cd " + Path() +
                      " && exec openssl s_server -accept 127.0.0.1:0 -key key.pem -cert certificate.pem -www >log 2>&1";
    const char* arguments[] = {"sh", "-c", run.c_str(), nullptr};
    ASSERT_EQ(posix_spawnp(&process, "sh", nullptr, nullptr, const_cast<char**>(arguments), environ), 0);
    Until(
        [&] {
          std::string log = Files::Private().Read("log").value_or("");
          // The line must be complete, or a half-written port could be taken; 17 is the length of
          // the text searched for.
          if (size_t at = log.find("ACCEPT 127.0.0.1:"); at != log.npos && log.find('\n', at) != log.npos)
            port = Texts::Trim(log.substr(at + 17, log.find('\n', at) - at - 17));
          return !port.empty();
        },
        20000);
    ASSERT_NE(port, "");
  }
  void TearDown() override {
    if (process > 0) kill(process, SIGTERM), waitpid(process, nullptr, 0);
    unsetenv("SSL_CERT_FILE");
  }
  std::string SocketError() {
    std::string reason;
    WebSocket socket("wss://localhost:" + port);
    socket.OnError().Add([&](const std::string&, const std::string& why) { reason = why; });
    Until([&] { return !reason.empty(); });
    return reason;
  }
};

TEST_F(SecureServer, OnlyTrustedCertificatesAreAccepted) {
  auto get = [&](const char* host) {
    auto request = Http::Get("https://" + std::string(host) + ":" + port);
    Until([&] { return request->Done(); });
    return request->Reply();
  };
  EXPECT_EQ(get("localhost").status, 0);
  // Makes the test's own certificate a trusted one for the connections that follow.
  setenv("SSL_CERT_FILE", (Path() + "/certificate.pem").c_str(), 1);
  EXPECT_EQ(get("localhost").status, 200);
  EXPECT_EQ(get("127.0.0.1").status, 0) << "another name than the certificate's";
  EXPECT_NE(SocketError().find("declined"), std::string::npos) << "trusted, but no WebSocket server";
  unsetenv("SSL_CERT_FILE");
  EXPECT_NE(SocketError().find("certificate"), std::string::npos);
}
}  // namespace
