/*
 * Runs the server inside the test program and talks to it through the client's own requests and
 * routes, mostly without a network and once over a real socket. The order is fixed: Start makes
 * the server, an account and its token, Connect opens the route, Enter logs in, and Play does all
 * of this. Answers and pushes arrive while the loop steps, so the tests step first and then read
 * what their callbacks noted. Two tests end the server and start another on the same folder.
 */
#include "server/game/LocalServer.h"

#include <fmt/format.h>

#include <filesystem>

#include "engine/Http.h"
#include "engine/Texts.h"
#include "net/InnerSender.h"
#include "net/MessageServerController.h"
#include "net/Route.h"
#include "requests/PushDefault.h"
#include "requests/ReqGuide.h"
#include "requests/ReqLogin.h"
#include "requests/ReqMall.h"
#include "server/game/Secrets.h"
#include "Stepped.h"

namespace server {
namespace {
// A client that logs in to a local server inside the program.
struct LocalServerTest : Stepped {
  std::unique_ptr<LocalServer> local;
  std::string token, heard;
  int64_t id = 0;

  void TearDown() override {
    local = nullptr;
    // The login function holds a pointer to this fixture, so it must not outlive the test.
    Route::login = nullptr;
    Stepped::TearDown();
  }
  // The account belongs to the server in local: the reference ends when that is replaced or reset.
  Account& Start(const std::string& as, const std::string& folder = "") {
    local = std::make_unique<LocalServer>(folder);
    Account& me = *local->world.Prepare(as);
    token = Secrets::NewToken(me);
    id = me.id;
    return me;
  }
  // Small steps: a real network needs its time.
  static void Until(const std::function<bool()>& done) {
    // Gives up after 20000 steps, ten seconds of loop time, without an error; the callers' own
    // checks have to notice.
    for (int i = 0; i < 20000 && !done(); ++i) Loop::Step(0.0005);
  }
  void Connect(const std::string& address = LocalServer::kInner) {
    // Reads id and token when it is called, so a test can change them between Start and Connect.
    Route::login = [this] { return GameLogin{id, token, "", "1", 1}; };
    Route::ReloadDefault(address)->Connect([](bool ok) { EXPECT_TRUE(ok); });
    Until([] { return Route::GetDefault()->IsInited(); });
  }
  Rec<Player> Enter(int expected = 0) {
    Rec<Player> player;
    bool answered = false;
    auto entered = [&](int status, int64_t, const Rec<Player>& p) {
      EXPECT_EQ(status, expected);
      player = p, answered = true;
    };
    ReqLogin().FastEnterGame(entered, 1, "1", id, token, "", "", "", "", "");
    Until([&] { return answered; });
    // Stays null when no answer came or the login was refused.
    return player;
  }
  void Play(const std::string& as) {
    Start(as);
    Connect();
    ReqLogin().ShowServerVersion([](int version) { Complex::sysVersion = version; }, 1, "1", "", "", "", "", "");
    Loop::Steps(5);
    EXPECT_TRUE(Enter());
  }
};

TEST_F(LocalServerTest, APlayerEntersAsThePreparedOnesDo) {
  Play("level60");
  ReqLogin().QueryPlayerExtra([this](const Rec<PlayerExtra>& extra, const Rec<LeagueDyamicInfo>& league) {
    EXPECT_TRUE(extra->lastingInfo->redPointInfo && extra->gameWorldConfig && extra->vip && extra->career && league);
    EXPECT_EQ(extra->playerDefaultRole->rIds.size(), 6);
    EXPECT_EQ(extra->playerGuide->bigStep, 40);
    EXPECT_EQ(extra->playerGuide->radar, -1);
    heard = "extra";
  });
  Loop::Steps(5);
  EXPECT_EQ(heard, "extra");
  // An unknown name gives null and creates no account.
  EXPECT_EQ(local->world.Prepare("nobody"), nullptr);
}

TEST_F(LocalServerTest, NobodyEntersWithoutHisToken) {
  Start("new");
  // Changed on the client's side alone. The connection still opens with it; the refusal comes when
  // he tries to enter.
  token = "wrong";
  Connect();
  Enter(401);
  PushDefault().PushSessionNotLogin([this](int) { heard += "not logged in"; });
  // No answer may come to this; the push above is what he gets instead.
  ReqLogin().HeartBeat([](bool) { ADD_FAILURE(); });
  Loop::Steps(5);
  EXPECT_EQ(heard, "not logged in");

  // Nor does he do anything else in the player's name.
  Account& me = *local->world.Find(id);
  // Each of these would show a call that got through: a player created, the kept answers emptied,
  // or the player logged out.
  me.player = nullptr, me.answers[5] = "bought", me.playing = true;
  const auto call = [](auto send) {
    ReqLogin request;
    send(request);
    Loop::Steps(5);
  };
  heard.clear();
  call([](auto& r) { r.CreatePlayer(nullptr, 1, "小偷", "", 1, "", "", "", ""); });
  call([](auto& r) { r.Logout(nullptr); });
  // One push for each of the two calls; the text has no space between them.
  EXPECT_EQ(heard, "not logged innot logged in");
  call([](auto& r) { r.ShowServerVersion(nullptr, 1, "1", "", "", "", "", ""); });
  EXPECT_FALSE(me.player);
  EXPECT_EQ(me.answers.size(), 1) << "or a repeated purchase would be done twice";
  EXPECT_TRUE(me.playing);

  // The last part of the path is made from the number alone, without the token, so the socket must
  // not open.
  auto unsigned_ = New<WebSocket>(fmt::format("ws://game:1/game/{}/1/5/{}", id, Texts::Md5("5")));
  Loop::Steps(5);
  EXPECT_FALSE(unsigned_->IsOpen());
}

// One function that buys, for the tests below.
const Feature shop([](Functions& f) {
  // Each run costs 100 diamonds and gives three of goods 9999, so both numbers tell how often it
  // ran.
  f.On(&ReqGuide::MagicShopBuy1, [](Account& me) {
    me.Take(Award::TYPE_DIAMOND, 0, 100);
    return me.GiveText("0,9999,3;3,0,500");
  });
});

TEST_F(LocalServerTest, AResentPurchaseIsMadeOnce) {
  Play("level60");
  PushDefault().PushPackUpdate([this](const List<Pack>& packs) {
    heard += fmt::format("{}x{} ", packs.back()->goodsId, packs.back()->goodsCount);
  });
  PushDefault().PushPlayerInfo([this](const Rec<Player>& p) { heard += fmt::format("{} ", p->diamond); });
  auto buy = [&] {
    ReqGuide().MagicShopBuy1([this](const List<Award>& awards) { heard += fmt::format("got{} ", awards.size()); });
  };
  buy();
  Loop::Steps(5);
  // The pushes with the new counts come before the answer itself.
  EXPECT_EQ(heard, "9999x3 29900 got2 ");

  heard.clear();
  // The purchase is made but its answer never arrives.
  local->game.Next("G:NewbieGuideHandler.magicShopBuy1", Instead::Never);
  buy();
  // Long enough for the client to give up waiting and put the call on its list of timeouts.
  Loop::StepFor(16);
  auto lost = MessageServerController::getInstance().timeoutMsgList.at(0);
  buy();
  Loop::Steps(5);
  EXPECT_TRUE(InnerSender::Get().Resend(lost));
  Loop::Steps(5);
  // The third purchase is heard first, with nine goods and 29700 diamonds. The resent call then
  // brings back its own old answer, six and 29800, without buying again. The present state follows
  // once more, or the client would be left with the old numbers.
  EXPECT_TRUE(heard.starts_with("9999x9 29700 got2 9999x6 29800 9999x9 29700 got2 "))
      << heard << ": the newest comes last";
  EXPECT_EQ(local->world.Find(id)->Count(Award::TYPE_DIAMOND), 29700);

  // One diamond less than the price.
  local->world.Find(id)->player->diamond = 99;
  buy();
  Loop::Steps(5);
  EXPECT_EQ(MessageServerController::getInstance().MoneyNotEnoughtCode, "10009");
}

TEST_F(LocalServerTest, AFeaturesGuideKeepsItsOwnPlace) {
  Play("new");
  ReqGuide().UpdateStep(nullptr, 2, 5);
  ReqGuide().UpdateStep(nullptr, PlayerGuide::BIG_RADAR, 10);
  Loop::Steps(5);
  const PlayerGuide& guide = *local->world.Find(id)->extra->playerGuide;
  // The radar's step goes to a field of its own and leaves the 2 and 5 of the main guide alone.
  EXPECT_EQ(fmt::format("{},{} {}", guide.bigStep, guide.smallStep, guide.radar), "2,5 10");
}

TEST_F(LocalServerTest, SecondDeviceEndsTheFirst) {
  Play("new");
  PushDefault().PushSessionKill([this](int) { heard += "killed "; });
  Rec<Route> first = Route::GetDefault();
  // A route of its own, not the default one, so the first connection stays open beside it.
  auto second = New<Route>(LocalServer::kInner);
  second->Connect([](bool) {});
  Loop::Steps(5);
  Message enter;
  // Written by hand because requests go out over the default route. The fields follow
  // FastEnterGame in order, with five empty texts at the end.
  enter.Send(int32_t{kRequest}), enter.Send(99), enter.Send("StartHandler.fastEnterGame");
  enter.Send(int64_t{1}), enter.Send("1"), enter.Send(id), enter.Send(token);
  for (int i = 0; i < 5; ++i) enter.Send("");
  second->Send(enter.Format());
  Loop::Steps(5);
  EXPECT_EQ(heard, "killed ");
}

TEST_F(LocalServerTest, PlayersAreKeptInFiles) {
  std::string folder = OwnFolder("server");
  std::filesystem::remove_all(folder);
  {
    // The block ends the life of this reference before the server it belongs to is destroyed.
    Account& me = Start("new", folder);
    me.GiveText("0,96,7;7,0,100000");
    me.kept.Get<List<Pack>>("shelf").push_back(New<Pack>());
    me.kept.Get<int32_t>("days") = 3;
    // The length is given because the text starts with a zero byte; neither byte may be lost in
    // the file.
    me.answers[5] = std::string("\0\xFF", 2);
  }
  // The first server has to be gone before another one opens the same folder.
  local = nullptr;
  LocalServer again(folder);
  Account& me = *again.world.Named("new");
  EXPECT_EQ(me.Count(Award::TYPE_ITEM, 96), 7);
  EXPECT_GT(me.player->level, 10);
  EXPECT_EQ(me.kept.Get<List<Pack>>("shelf").size(), 1);
  EXPECT_EQ(me.kept.Get<int32_t>("days"), 3);
  EXPECT_EQ(me.answers[5], std::string("\0\xFF", 2));
  // A token given out before the restart is still accepted.
  EXPECT_TRUE(Secrets::IsToken(me, token));
  std::filesystem::remove_all(folder);
}

TEST_F(LocalServerTest, AnOldPlayerIsTheFirstToEnterAfterARestart) {
  const std::string folder = OwnFolder("server");
  std::filesystem::remove_all(folder);
  Start("new", folder).GiveText("0,96,7");
  local = nullptr;
  Loop::Reset();  // a new process has read no tables
  local = std::make_unique<LocalServer>(folder);
  // Logs in with the id and token that Start left in the fixture.
  Connect();
  EXPECT_TRUE(Enter());
  std::filesystem::remove_all(folder);
}

TEST_F(LocalServerTest, AccountServiceRegistersAndLogsIn) {
  // Port 0 lets the system choose a free one, which Port() then tells.
  local = std::make_unique<LocalServer>("", 0);
  std::string base = fmt::format("http://127.0.0.1:{}/", local->Port());
  auto post = [&](Http::Fields fields) {
    auto request = Http::Post(base + "account.do", fields);
    for (int i = 0; i < 5000 && !request->Done(); ++i) Loop::Step(0.0001);
    return Json::parse(request->Reply().body);
  };
  Json guest = post({{"method", "guestRegister"}, {"username", "游客"}, {"password", "guest123"}});
  // He asked for a name of two letters and got one of twelve; the logins below have to use that
  // one.
  EXPECT_EQ(Texts::Length(guest["username"].get<std::string>()), 12u);
  auto login = [&](const std::string& password) {
    return post({{"method", "fullLogin"}, {"username", guest["username"]}, {"password", password}});
  };
  EXPECT_EQ(login("wrong")["errorInfo"], 403);
  Json entered = login("guest123");
  EXPECT_EQ(entered["status"], "1");
  const std::string address = post({{"method", "queryPartitionList"}})[0]["address"];
  EXPECT_EQ(address, fmt::format("127.0.0.1:{}", local->Port()));

  // Takes the place of what Start sets elsewhere, so Connect and Enter use the account from the
  // web service.
  id = entered["id"], token = entered["token"];
  Connect(address);  // over a real socket
  EXPECT_TRUE(Enter()) << "a new account has a player at once";
  // The name is taken, so another password doesn't help.
  EXPECT_EQ(post({{"method", "register"}, {"username", guest["username"]}, {"password", "x"}})["errorInfo"], 415);
}
}  // namespace
}  // namespace server
