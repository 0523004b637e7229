/*
 * Drives a client connection against a game server that the test itself plays, with the Loop
 * stepped by hand. A request made through ReqLogin lands in asked after a few steps; the test
 * takes its number from there and sends a response frame bearing that number through Answer,
 * Accept or Refuse. What follows is read from heard, which the callbacks append to, and from the
 * shared MessageServerController, which several tests reset with notes() = {} between cases. Steps
 * have to pass after a call and after an answer before either has any effect.
 */
#include <fmt/format.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include "engine/Clock.h"
#include "engine/Settings.h"
#include "engine/Texts.h"
#include "entities/AllRecords.h"
#include "net/InnerSender.h"
#include "net/MessageServerController.h"
#include "net/ReceiveMsg.h"
#include "net/RemoteContext.h"
#include "net/Route.h"
#include "requests/PushDefault.h"
#include "requests/ReqLogin.h"
#include "requests/ServerPushes.h"
#include "Stepped.h"

namespace {
// A game server whose answers the test writes by hand, and a client that is connected to it.
struct ConnectionTest : Stepped {
  Rec<WebSocket> there;
  std::string path;
  std::vector<std::pair<int, std::string>> asked;  // number and name of what arrived
  std::string heard;                               // by the client, in order
  MessageServerController& notes() { return MessageServerController::getInstance(); }

  void SetUp() override {
    Stepped::SetUp();
    // The handler has to be in place before Connect below, because it serves that opening and sets
    // there, without which Answer has no socket to write to.
    WebSocket::Answer("game:1", [this](const std::string& p, Rec<WebSocket> socket) {
      path = p, there = socket;
      socket->OnMessage().Add([this](const std::string& bytes) {
        // The reads follow the layout of a request: kind, number, name. Anything behind the name
        // is left unread.
        ReceiveMsg m = ReceiveMsg::OfFrame(bytes);
        EXPECT_EQ(m.ReceiveInt(), kRequest);
        int id = m.ReceiveInt();
        asked.emplace_back(id, m.ReceiveString());
      });
    });
    Route::login = [] { return GameLogin{42, "secret", "小明", "s1", 1}; };
    Route::ReloadDefault("game:1")->Connect([this](bool ok) { heard += ok ? "connected " : "failed "; });
    Loop::StepFor(0.5);
    EXPECT_EQ(heard, "connected ");
    heard.clear();
  }
  // The handler captures this fixture and currentView may hold a view of a finished test. Both are
  // kept outside the fixture, so they are dropped before the base class tears down the rest.
  void TearDown() override {
    there = nullptr;
    WebSocket::Answer("game:1", nullptr);
    Route::login = nullptr;
    InnerSender::currentView = nullptr;
    Stepped::TearDown();
  }

  // Writes a response in the order kind, number, success, name, pushes, and then whatever results
  // appends. The name is the same for every call, so it is the number that ties an answer to its
  // request.
  void Answer(int id, bool success, const std::function<void(Message&)>& results, List<PushContent> pushes = {}) {
    Message m;
    m.Send(int32_t{kResponse}), m.Send(id), m.Send(success), m.Send("name"), m.Send(pushes);
    results(m);
    there->Send(m.Format());
  }
  void Accept(int id) {
    Answer(id, true, [](Message& m) { m.Send(true); });
  }
  void Refuse(int id, int code, const std::string& info = "") {
    auto failure = New<BizException>();
    failure->code = code, failure->info = info;
    Message body;
    // The leading true stands where a record carries its presence byte, so code and info are read
    // as the fields of the exception that turns up in errInfo.
    Answer(id, false, [&](Message& m) { m.Send(true), m.Send(code), m.Send(info); });
  }
};

// An owner that sits on a scene object. The expectations below have its callback run in a later
// frame than the pushes of the same answer.
struct Screen : Component {
  std::string* heard = nullptr;
  void Hear(bool) { *heard += "screen "; }
};
// An owner that is no component; its callback runs in the same frame as the pushes.
struct Service : Living {
  std::string* heard = nullptr;
  void Hear(bool) { *heard += "service "; }
};

// Draws a line below what was heard in a frame before its end.
struct Line : Component {
  std::string* heard = nullptr;
  // Quiet frames add nothing, because a line is drawn only after new text. "push7 | screen | "
  // therefore says that the two came in different frames, not how many frames lay between.
  void LateUpdate() override {
    if (!heard->empty() && !heard->ends_with("| ")) *heard += "| ";
  }
};

TEST_F(ConnectionTest, SignsItsAddressAndNumbersItsCalls) {
  auto parts = Texts::Split(path, "/");  // /game/account/server/time/signature
  // The path starts with a slash, so the first part is empty and five names make six parts.
  ASSERT_EQ(parts.size(), 6u);
  EXPECT_EQ(parts[2] + parts[3], "42s1");
  // The digest covers account, first word, server, second word and time. The time is taken from
  // the path itself, so the check does not depend on a clock.
  EXPECT_EQ(parts[5],
            Texts::Md5("42" + Settings::Get("signatureWord1") + "s1" + Settings::Get("signatureWord2") + parts[4]));
  // The first two calls of the test go out as 1 and 2, and a null callback does not keep a request
  // from being sent.
  ReqLogin().HeartBeat(nullptr);
  ReqLogin().QueryInfo(nullptr);
  Loop::Steps(3);
  EXPECT_EQ(asked, (std::vector<std::pair<int, std::string>>{{1, "G:PlayerHandler.heartBeat"},
                                                             {2, "G:PlayerHandler.queryInfo"}}));
}

TEST_F(ConnectionTest, CallbacksRunByTheirOwner) {
  auto object = SceneObject::Create("screen");
  auto screen = object->Add<Screen>();
  auto service = New<Service>();
  auto view = SceneObject::Create("view");
  screen->heard = service->heard = &heard;
  SceneObject::Create("line")->Add<Line>()->heard = &heard;
  // A callback without an owner falls to the current view: "free " is heard while view lives and
  // no longer once it is destroyed below.
  InnerSender::currentView = [view] { return Ref<Living>(view); };
  PushDefault().PushNewMail([this](int n) { heard += fmt::format("push{} ", n); });
  ServerPushes pushes;
  auto note = [this](const char* what) { return [this, what](bool) { heard += what; }; };
  // Makes one call and answers it, returning what was heard with a line under each frame that
  // added something. A refusal goes out without the pushes, which is why the refused calls below
  // expect an empty string.
  auto call = [&](Callback<bool> done, bool success = true) {
    heard.clear();
    pushes.PushNewMail(7);
    ReqLogin().HeartBeat(std::move(done));
    Loop::Steps(2);
    int id = asked.back().first;
    if (success) Answer(id, true, [](Message& m) { m.Send(true); }, pushes.Take());
    else Refuse(id, 5);
    return Loop::Steps(3), heard;
  };
  object->SetActive(false);  // hidden: it still hears
  EXPECT_EQ(call(On(screen.get(), &Screen::Hear)), "push7 | screen | ");
  EXPECT_EQ(call(On(service.get(), &Service::Hear)), "push7 service | ");
  EXPECT_EQ(call(note("free ")), "push7 | free | ");
  // With three arguments the middle callback runs already in the frame of the pushes, ahead of the
  // owner's method.
  EXPECT_EQ(call(On(screen.get(), note("state "), &Screen::Hear)), "push7 state | screen | ");

  // The service goes first because nothing clears errInfo in between: its refusal must leave
  // errInfo empty, while the screen's refusal fills it.
  EXPECT_EQ(call(On(service.get(), &Service::Hear), false), "");
  EXPECT_FALSE(notes().errInfo);
  EXPECT_EQ(call(On(screen.get(), &Screen::Hear), false), "");
  EXPECT_EQ(notes().errInfo->code, 5);

  notes().isResponseReturn = false;
  auto gone = call([&](bool) {});
  ReqLogin().HeartBeat(On(screen.get(), note("state "), &Screen::Hear));
  ReqLogin().HeartBeat(note("free "));
  // Both owners go while their calls are under way. Of the callbacks only the state part may still
  // run when the answers come.
  object->Destroy(), view->Destroy();
  Loop::Steps(2), heard.clear();
  // The two calls were made in a row, so their numbers are neighbours: the last one asked is the
  // free call and the one before it the screen's.
  Accept(asked.back().first - 1), Accept(asked.back().first);
  Loop::Steps(4);
  EXPECT_EQ(heard, "state | ");
  EXPECT_TRUE(notes().isResponseReturn) << "the mask closes";
}

TEST_F(ConnectionTest, AWaitEndsAsItsContextSays) {
  struct Case {
    Rec<RemoteContext> context;
    double mask, timeout;  // seconds; 0 is never
    const char* then;
  };
  std::string own;
  // A null context behaves as the default wait, with the mask after 1 second and a retry after 15.
  // The two LiveRemoteContext rows differ only in what their function returns: 2 against the given
  // 3 ends in a retry, 3 against 3 ends without a sign.
  const Case cases[] = {
      {nullptr, 1, 15, "retry"},
      {LateContext::GetDefault(), 5, 15, "retry"},
      {SimpleContext::GetDefault(), 0, 15, "retry"},
      {StrictContext::GetDefault(), 0, 15, "login"},
      {EmptyContext::GetDefault(), 0, 1, ""},
      {New<IgnoreStateContext>([&] { own = "own"; }), 0, 3, "own"},
      {New<LiveRemoteContext>([] { return 2; }, 3), 0, 15, "retry"},
      {New<LiveRemoteContext>([] { return 3; }, 3), 0, 15, ""},
  };
  for (const Case& c : cases) {
    notes() = {}, own.clear();
    ReqLogin(c.context).HeartBeat([](bool) {});
    // Names the way the wait ended. An empty string means that neither list nor text was filled
    // and the context's own function did not run.
    auto came = [&] {
      return !notes().timeoutMsgList.empty() ? "retry" : !notes().LoginTimeOutInfo.empty() ? "login" : own;
    };
    if (c.mask) {
      Loop::StepFor(c.mask - 0.1);
      EXPECT_FALSE(notes().isShowWaiting) << &c - cases;
      Loop::StepFor(0.2);
    }
    EXPECT_EQ(notes().isShowWaiting, c.mask > 0) << &c - cases;
    // Goes on to a tenth of a second before the timeout, less the time already spent on the mask.
    // For 5 and 15 that is 15 - 5.1 - 0.1 = 9.8 seconds, which ends at 14.9; the next 0.2 crosses
    // the limit.
    Loop::StepFor(c.timeout - (c.mask ? c.mask + 0.1 : 0) - 0.1);
    EXPECT_EQ(came(), "") << &c - cases;
    Loop::StepFor(0.2);
    EXPECT_EQ(came(), c.then) << &c - cases;
  }
  notes() = {};
  ReqLogin().HeartBeat(nullptr);  // nobody asks for the answer, but the mask must not stay
  Loop::StepFor(14.9);
  EXPECT_FALSE(notes().isResponseReturn);
  Loop::StepFor(0.2);
  EXPECT_TRUE(notes().isResponseReturn);
}

TEST_F(ConnectionTest, ATimedOutCallIsOfferedUntilItIsAnswered) {
  auto ask = [this] { ReqLogin().HeartBeat([this](bool) { heard += "answer "; }); };
  ask(), ask();
  // Sixteen seconds outlast the wait of 15, so both calls are on offer for a retry.
  Loop::StepFor(16);
  ASSERT_EQ(notes().timeoutMsgList.size(), 2u);
  // Copies are kept because the list shrinks with the late answer and is cleared below.
  auto first = notes().timeoutMsgList[0], second = notes().timeoutMsgList[1];
  Accept(second->msgId);  // though late
  Loop::Steps(3);
  EXPECT_EQ(heard, "answer ");
  EXPECT_EQ(notes().timeoutMsgList.size(), 1u);

  // Each of the two further tries is left to run out as well. After them the player is asked to
  // log in again.
  for (int i = 0; i < 2; ++i) {
    notes().timeoutMsgList.clear();
    EXPECT_TRUE(InnerSender::Get().Resend(first));
    Loop::StepFor(16);
  }
  EXPECT_EQ(asked.back().first, first->msgId) << "sent under its old number";
  EXPECT_EQ(notes().LoginTimeOutInfo, "网络状态不佳，请重新登录");
  Accept(first->msgId), Accept(first->msgId);
  Loop::Steps(4);
  EXPECT_EQ(heard, "answer ") << "too late: nothing was on offer any more";

  ask();
  // The mark falls between two open calls, and both are still offered when they time out.
  InnerSender::MarkLogin();
  ask();  // of this login
  notes() = {};
  Loop::StepFor(16);
  EXPECT_EQ(notes().timeoutMsgList.size(), 2u);
  // After three more minutes without an answer the next timeout counts as a failed connection, and
  // the call is kept in failedCalls.
  Loop::StepFor(180);
  ask();
  Loop::StepFor(16);
  EXPECT_TRUE(notes().isConnectionFailed);
  EXPECT_EQ(notes().failedCalls.at(0)->msgId, asked.back().first);
}

TEST_F(ConnectionTest, RefusalsChooseTheirDialog) {
  // Returns a copy of the notes after one refused call. They are reset first, so a field can only
  // have been filled by this refusal.
  auto refuse = [this](int code, const std::string& info) {
    notes() = {};
    ReqLogin(SimpleContext::GetDefault()).HeartBeat([](bool) {});
    Loop::Steps(2);
    Refuse(asked.back().first, code, info);
    Loop::Steps(2);
    return notes();
  };
  // For 10001 the info decides the text: "-1" means a ban for good, anything else is appended as
  // the date on which it ends.
  EXPECT_EQ(refuse(10001, "-1").TerminationInfo, "你的账号已经永久封停");
  EXPECT_EQ(refuse(10001, "2031-01-02").TerminationInfo, "你的账号封停至:2031-01-02");
  EXPECT_EQ(refuse(10002, "").LoginTimeOutInfo, "登录状态已过期");
  EXPECT_EQ(refuse(30002, "").MoneyNotEnoughtCode, "30002");
  // A code without a dialog of its own ends in errInfo with its info untouched.
  EXPECT_EQ(refuse(20003, "96").errInfo->info, "96");
}

TEST_F(ConnectionTest, WhatCannotBeReadStopsNothing) {
  ReqLogin().QueryInfo([this](const Rec<Player>&) { heard += "wrong "; });
  ReqLogin().HeartBeat([this](bool) { heard += "right "; });
  Loop::Steps(2);
  // The second frame announces 255 bytes in its first four but has only five. The explicit length
  // keeps its zero bytes from ending the string.
  there->Send("x"), there->Send(std::string("\xFF\0\0\0\1", 5)), there->SendText("text");
  // Call 1 expects a Player and gets the presence byte with no fields behind it, which surfaces as
  // code 100; call 2 must still get its answer.
  Answer(1, true, [](Message& m) { m.Send(true); });
  Accept(2);
  SetReportSink([](const std::string&) {});
  Loop::Steps(8);
  SetReportSink(nullptr);
  EXPECT_EQ(heard, "right ");
  EXPECT_EQ(notes().errInfo->code, 100);
  EXPECT_EQ(ReportCount(), 3);
  ResetReports();
}

TEST_F(ConnectionTest, AnOpeningFailsOnceAndAnAbandonedSocketIsSilent) {
  auto report = [this](bool ok) { heard += ok ? "open " : "failed "; };
  // The next opening makes the handler overwrite there, so the first socket is kept here to be cut
  // after it was abandoned.
  Rec<WebSocket> old = there;
  Route::GetDefault()->Connect(report);
  old->Cut();
  Loop::StepFor(1);
  EXPECT_TRUE(Route::GetDefault()->IsInited());
  there->Cut();
  Loop::StepFor(1);
  EXPECT_FALSE(Route::GetDefault()->IsConnected());
  EXPECT_EQ(heard, "open ") << "a loss is for the network root to notice";

  heard.clear();
  Route::ReloadDefault("127.0.0.1:1")->Connect(report);
  // This attempt uses the real network, which needs real time, hence the sleep. The tiny steps add
  // up to at most 0.2 seconds of loop time, far from the opening's own time limit.
  for (int i = 0; i < 200 && heard.empty(); ++i) usleep(1000), Loop::Step(0.001);
  EXPECT_EQ(heard, "failed ");

  int silent = socket(AF_INET, SOCK_STREAM, 0);  // takes connections and never says a word
  sockaddr_in address{AF_INET, 0, {htonl(INADDR_LOOPBACK)}, {}};
  socklen_t size = sizeof address;
  // Port 0 lets the system choose, and getsockname tells the choice. A listening socket completes
  // the TCP connection without accept, so only the WebSocket reply is missing and the opening has
  // to run into its time limit.
  bind(silent, reinterpret_cast<sockaddr*>(&address), size), listen(silent, 1);
  getsockname(silent, reinterpret_cast<sockaddr*>(&address), &size);
  heard.clear();
  Route::ReloadDefault(fmt::format("127.0.0.1:{}", ntohs(address.sin_port)))->Connect(report);
  Loop::StepFor(14.9);
  EXPECT_EQ(heard, "");
  Loop::StepFor(1);
  EXPECT_EQ(heard, "failed ");
  close(silent);
}
}  // namespace
