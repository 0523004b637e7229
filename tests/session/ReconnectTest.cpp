/*
 * Plays a client against a server inside the same program, breaks the connection between them in
 * many ways, and checks what the player reads, what he pays and what he gets. A test logs in, sets
 * a fault on local->game, sends purchases with Buy, lets the loop run and answers questions with
 * Tap. The client's count of answers is then held against the server's diamonds, which fall by 100
 * with each purchase carried out. The loading cover and the texts on the screen show whether he
 * could go on playing.
 */
#include <fmt/format.h>

#include <filesystem>
#include <random>

#include "engine/Clock.h"
#include "net/RemoteContext.h"
#include "requests/ReqGuide.h"
#include "session/Session.h"
#include "SetTables.h"
#include "state/GuideEnd.h"
#include "ui/MessageController.h"

namespace {
using server::Instead;

// Each call that is carried out costs 100 diamonds, so a purchase made twice shows in the balance
// even when the client hears of it once.
const server::Feature shop([](server::Functions& f) {
  f.On(&ReqGuide::MagicShopBuy1, [](server::Account& me) {
    me.Take(Award::TYPE_DIAMOND, 0, 100);
    return me.GiveText("0,9999,3");
  });
});

struct ReconnectTest : Session {
  // Counts answers that reached the client, not purchases the server made. Loop::Reset does not
  // touch it, so a test that plays several rounds sets it back itself.
  int bought = 0;
  void Buy() {
    ReqGuide().MagicShopBuy1([this](const List<Award>&) { ++bought; });
  }
  // All texts that showed meanwhile: toasts go by.
  static std::string Watch(double seconds) {
    std::string seen;
    // A text is sampled before each step of 0.3 seconds, and once more after the last one.
    for (double end = Clock::Real() + seconds; Clock::Real() < end; Loop::StepFor(0.3)) seen += Texts() + "\n";
    return seen + Texts();
  }
  // Takes the full time even if the text shows at once, so what follows in a test starts after
  // that span. On failure it prints all that was seen.
  static bool Saw(double seconds, const std::string& text) {
    std::string seen = Watch(seconds);
    return seen.find(text) != seen.npos || (std::cerr << seen << "\n", false);
  }
  // Looks at this moment only. For a toast that may have gone by, use Saw.
  bool Asks(const std::string& text) { return Texts().find(text) != std::string::npos; }
  // Lets time go by as a player who wants to go on: he confirms every question about the connection.
  void GoOn(double seconds, const std::function<bool()>& done) {
    // Running out of time is no failure here, so callers check the outcome themselves. The 3
    // seconds after the loop pass in either case and leave room for a second answer or a late
    // question to show up.
    for (double end = Clock::Real() + seconds; Clock::Real() < end && !done();) {
      Loop::StepFor(0.5);
      if (Asks("是否重试")) Tap("确定");
    }
    Loop::StepFor(3);
  }
};

TEST_F(ReconnectTest, NothingIsLostDoubledOrStuckWhereverTheConnectionBreaks) {
  for (const char* function : {"StartHandler.showServerVersion", "StartHandler.fastEnterGame",
                               "G:PlayerHandler.queryPlayerExtra", "G:NewbieGuideHandler.magicShopBuy1"})
    for (Instead what : {Instead::CloseFirst, Instead::Close, Instead::Never}) {
      SCOPED_TRACE(fmt::format("{} {}", function, int(what)));
      // SetUp prepared only the first of the 12 rounds; the others need a new run and scene of
      // their own.
      Loop::Reset(), Enter("Main");
      bought = 0;
      Prepare("level60");
      Loop::StepFor(0.5);
      // Set before Login, so that the version and login calls can be hit too. The fault for the
      // purchase lies ready until Buy.
      local->game.Next(function, what);
      Login();
      GoOn(60, [] { return bool(UserInstance::instance->playerExtra); });
      ASSERT_TRUE(UserInstance::instance->playerExtra);
      Buy();
      GoOn(60, [this] { return bought > 0; });
      EXPECT_EQ(bought, 1);
      // One payment from 30000 leaves 29900. Server and client must agree on it, whichever side of
      // the purchase the break fell on.
      EXPECT_EQ(me().player->diamond, 29900);
      EXPECT_EQ(UserInstance::UserData()->diamond, 29900);
      EXPECT_EQ(UserInstance::GetCountInPack(9999), 3);
      EXPECT_FALSE(UILoading::Showing());
      EXPECT_FALSE(Asks("是否重试"));
    }
}

TEST_F(ReconnectTest, TenMinutesOfSilence) {
  Play("level60");
  local->game.silent = true;
  Loop::StepFor(600, 0.1);
  // With no call waiting for an answer, silence alone must not bother the player.
  EXPECT_EQ(Texts(), "");
  Buy();
  Loop::StepFor(0.5);
  Buy();
  Loop::StepFor(16);
  EXPECT_TRUE(Asks("连接服务器错误，是否重试")) << Texts();
  local->game.silent = false;
  // One confirmation has to bring both purchases through: 30000 - 2 * 100 = 29800.
  Tap("确定");
  Loop::StepFor(5);
  EXPECT_EQ(bought, 2);
  EXPECT_EQ(me().player->diamond, 29800);
  EXPECT_FALSE(Asks("是否重试"));
  EXPECT_FALSE(UILoading::Showing());
}

TEST_F(ReconnectTest, AServerThatStartsAgainFindsThePlayer) {
  // Hides the fixture's member of the same name, which stays empty. TearDown therefore does not
  // remove this folder, and the test does so at its end.
  std::string folder = OwnFolder("server");
  std::filesystem::remove_all(folder);
  local = std::make_unique<server::LocalServer>(folder);
  server::Account& account = local->world.Add("somebody");
  id = account.id, token = server::Secrets::NewToken(account);
  // Reads id and token when a login is made, so a later change of these members reaches the next
  // login.
  Route::login = [this] { return GameLogin{id, token, "", "1", 1}; };
  ServerObjectView::Start(server::LocalServer::kInner);
  Loop::StepFor(0.5);
  Login();
  Loop::Steps(20);
  Buy();
  Loop::Steps(5);
  local->game.CloseAll();
  // Until a new server stands here, me() must not be called, as it goes through this pointer.
  local = nullptr;
  Loop::StepFor(20);
  EXPECT_FALSE(UILoading::Showing());
  local = std::make_unique<server::LocalServer>(folder);
  EXPECT_TRUE(Saw(20, "重新连接服务器成功"));
  // The first purchase took all the account had, and the restarted server must still know that.
  // The second is refused, so bought stays at 1.
  EXPECT_EQ(me().player->diamond, 0);
  Buy();
  EXPECT_TRUE(Saw(1, "钻石不足"));
  EXPECT_EQ(bought, 1);
  std::filesystem::remove_all(folder);
}

TEST_F(ReconnectTest, ALoginThatTheServerCannotAnswerIsTriedAgain) {
  Play("level60");
  local->game.Next("StartHandler.fastEnterGame", Instead::Refuse, 99999);  // maintenance
  local->game.CloseAll();
  // Each Saw lasts its full 7 seconds, so the success has to be visible in the second span.
  EXPECT_TRUE(Saw(7, "服务器维护中，请稍后再试"));
  EXPECT_TRUE(Saw(7, "重新连接服务器成功"));
  Buy();
  Loop::StepFor(1);
  EXPECT_EQ(bought, 1);
}

TEST_F(ReconnectTest, ARefusedLoginAndAnotherDeviceEndIt) {
  for (bool refused : {true, false}) {
    Loop::Reset(), Enter("Main");
    Play("level60");
    if (refused) {
      // The member token keeps the old value on purpose: the login after the break then offers one
      // that has been replaced.
      server::Secrets::NewToken(me());
      local->game.CloseAll();
    } else {
      me().pushes.PushSessionKill(0);
    }
    EXPECT_TRUE(Saw(7, refused ? "您的登录信息已过期，请重新登录" : "登录状态已过期"));
    // Closed by hand, then left alone for 20 seconds: once the session has ended, the client must
    // wait for the player.
    Route::GetDefault()->Disconnect();
    Loop::StepFor(20);
    EXPECT_FALSE(Route::GetDefault()->IsConnected()) << "nothing reconnects by itself";
    Tap("确定");
    Loop::StepFor(3);
    EXPECT_FALSE(ServerObjectView::isExit());
  }
}

TEST_F(ReconnectTest, ALostSessionLogsInOnceOnTheSameSocket) {
  Play("level60");
  // No step of the loop lies between the two, so the client cannot have logged in again before the
  // second is sent.
  me().pushes.PushSessionNotLogin(0), me().pushes.PushSessionNotLogin(0);
  std::string seen = Watch(1);
  EXPECT_NE(seen.find("重新连接服务器成功！"), seen.npos) << seen;
  Buy();
  Loop::StepFor(1);
  EXPECT_EQ(bought, 1);
}

TEST_F(ReconnectTest, TheFirstConnectionFails) {
  // Prepare was not called, so local is empty and no server of this test answers.
  ServerObjectView::Start(server::LocalServer::kInner);
  EXPECT_TRUE(Saw(20, "连接服务器失败，请检查网络"));
  Loop::StepFor(10);
  EXPECT_FALSE(Route::GetDefault()->IsConnecting());
}

TEST_F(ReconnectTest, OneAnswerSendsAllLostCallsAgain) {
  Play("level60");
  local->game.silent = true;
  Buy(), Buy();
  Loop::StepFor(16);
  // The server speaks again before the tap, so the calls sent by that one confirmation find an
  // answer.
  local->game.silent = false;
  ASSERT_TRUE(Asks("网络中断，是否重试")) << Texts();
  Tap("确定");
  Loop::StepFor(1);
  EXPECT_EQ(bought, 2);
  EXPECT_EQ(Texts(), "");
  EXPECT_FALSE(UILoading::Showing());
}

TEST_F(ReconnectTest, OneOutageAsksOnce) {
  Play("level60");
  local->game.silent = true;
  Buy();
  Loop::StepFor(8);
  // When the question is checked, the first call is 16 seconds old and this one 8. It must arrive
  // without a question of its own.
  Buy();
  Loop::StepFor(8);
  ASSERT_TRUE(Asks("网络中断，是否重试"));
  Tap("确定");
  local->game.silent = false;
  Loop::StepFor(10);
  EXPECT_EQ(bought, 2) << "the second one was on its way when he agreed";
  EXPECT_EQ(Texts(), "");
}

TEST_F(ReconnectTest, AnAnswerThatComesAfterAllTakesTheQuestionAway) {
  Play("level60");
  // The answer is due after 20 seconds: at 16 the question stands, at 16 + 6 = 22 it must have
  // gone without a tap.
  local->game.Next("G:NewbieGuideHandler.magicShopBuy1", Instead::Late, 20);
  Buy();
  Loop::StepFor(16);
  ASSERT_TRUE(Asks("网络中断，是否重试"));
  Loop::StepFor(6);
  EXPECT_EQ(bought, 1);
  EXPECT_EQ(Texts(), "");
}

TEST_F(ReconnectTest, AnotherMessageDoesNotMakeTheQuestionForgotten) {
  Play("level60");
  local->game.silent = true;
  Buy();
  Loop::StepFor(16);
  local->game.silent = false;
  ASSERT_TRUE(Asks("网络中断，是否重试"));
  Dialog().Show("news");
  Loop::StepFor(1);
  // The news covers the question. The first tap below closes the news, and only the second one
  // agrees to the retry.
  EXPECT_FALSE(Asks("网络中断，是否重试"));
  Tap("确定");
  Loop::StepFor(1);
  ASSERT_TRUE(Asks("网络中断，是否重试"));
  Tap("确定");
  Loop::StepFor(1);
  EXPECT_EQ(bought, 1);
  EXPECT_EQ(Texts(), "");
}

TEST_F(ReconnectTest, AServerThatHearsNothingLeavesTheChoiceToThePlayer) {
  Play("level60");
  local->game.silent = true;
  Buy();
  Loop::StepFor(20);
  EXPECT_TRUE(Asks("网络中断，是否重试"));
  // The new connection meets the same silence, so the login comes to ask as well. Its question has
  // to be settled first; the purchase's own question follows.
  local->game.CloseAll();
  Loop::StepFor(25);
  EXPECT_TRUE(Asks("连接服务器错误，是否重试")) << "the login is not answered either";
  local->game.silent = false;
  Tap("确定");
  Loop::StepFor(3);
  EXPECT_TRUE(Asks("网络中断，是否重试")) << "the call is still on offer";
  Tap("确定");
  Loop::StepFor(3);
  EXPECT_EQ(bought, 1);
}

TEST_F(ReconnectTest, ANewLoginDoesNotBringBackWhatWasSpentSince) {
  Play("level60");
  local->game.CloseAll();
  // Looks every 0.05 seconds, for 10 seconds at most, to buy as soon as the login is reported. A
  // balance from that login applied after the purchase would show 30000 instead of 29900.
  for (int i = 0; i < 200 && !Asks("重新连接服务器成功"); ++i) Loop::Step(0.05);
  Buy();
  Loop::StepFor(2);
  EXPECT_EQ(bought, 1);
  EXPECT_EQ(UserInstance::UserData()->diamond, 29900);
}

TEST_F(ReconnectTest, WhatALoginWaitsForIsAskedForAgain) {
  Play("level60");
  local->game.Next("G:NewbieGuideHandler.magicShopBuy1", Instead::Never);
  // Not Buy, because the callback here is bound through On to what UserInstance::Login returns. A
  // retry has to serve such a call too.
  ReqGuide().MagicShopBuy1(On(UserInstance::Login(), [this](const List<Award>&) { ++bought; }));
  Loop::StepFor(16);
  ASSERT_TRUE(Asks("网络中断，是否重试"));
  Tap("确定");
  Loop::StepFor(1);
  EXPECT_EQ(bought, 1);
}

TEST_F(ReconnectTest, ARetryWhileTheServerStaysAwayDoesNotWaitForEver) {
  Play("level60");
  local = nullptr;
  Loop::StepFor(1);
  Buy();
  // Each tap sends the call into the void again. Within 20 seconds the question must be back and
  // the loading cover gone, or the player would be stuck.
  for (int i = 0; i < 3; ++i) {
    Loop::StepFor(20);
    ASSERT_TRUE(Asks("网络中断，是否重试")) << i << Texts();
    EXPECT_FALSE(UILoading::Showing());
    Tap("确定");
  }
}

TEST_F(ReconnectTest, ACallLeftOverFromARefusedLoginLeadsToTheLogin) {
  Play("level60");
  local->game.Next("G:NewbieGuideHandler.magicShopBuy1", Instead::Never);
  Buy();
  Loop::Steps(5);
  // Must come before CloseAll, so that the login that follows the break is the one to be refused.
  server::Secrets::NewToken(me());
  local->game.CloseAll();
  Loop::StepFor(20);
  // The question about the purchase may or may not be standing by now. Both ways have to end at
  // the request for a new login.
  if (Asks("网络中断，是否重试")) Tap("确定");
  Loop::StepFor(2);
  EXPECT_TRUE(Asks("您的登录信息已过期，请重新登录")) << Texts();
  EXPECT_FALSE(UILoading::Showing());
}

// A server may be killed at any moment of a newcomer's first minutes: what he has done stays done, and is not asked for
// again by the answers of an earlier run.
TEST_F(ReconnectTest, AKilledServerSendsNobodyBackToTheBeginning) {
  namespace fs = std::filesystem;
  const fs::path folder = OwnFolder("killed"), disk = OwnFolder("disk");
  const auto kill = [&] {  // what is on the disk now is all that remains
    // Copied while the server still runs, so whatever it might write on its way out does not
    // count. The rename then uses up the copy, which leaves the place free for the next kill.
    fs::copy(folder, disk, fs::copy_options::recursive);
    local = nullptr;
    fs::remove_all(folder), fs::rename(disk, folder);
    local = std::make_unique<server::LocalServer>(folder);
  };
  // A fixed seed, so that the moments of the kills repeat from run to run.
  std::mt19937 chance(7);
  const auto moment = [&](double most) { return std::uniform_real_distribution(0., most)(chance); };
  for (int game = 0; game < 12; ++game) {
    SCOPED_TRACE(game);
    local = nullptr;
    fs::remove_all(folder);
    // The same player twice: first he ends the guide and the server is killed up to 2 seconds
    // later, then he returns and it is killed up to half a second into his login.
    for (bool newcomer : {true, false}) {
      Loop::Reset(), UseShippedTables(), Enter("Main");  // both have begun anew
      local = nullptr, local = std::make_unique<server::LocalServer>(folder);
      server::Account* account = local->world.Named("ann");
      // The id has to be set first, as me() looks the account up by it.
      id = (account ? account : &local->world.Add("ann"))->id, token = server::Secrets::NewToken(me());
      // Saved at once, so that a kill at the earliest moment still finds the player and his token
      // on the disk.
      local->world.Changed(me()), local->world.Save();
      Route::login = [this] { return GameLogin{id, token, "", "1", 1}; };
      ServerObjectView::Start(server::LocalServer::kInner);
      Loop::StepFor(0.5);
      Login();
      if (!newcomer) Loop::StepFor(moment(0.5)), kill();
      GoOn(90, [] { return static_cast<bool>(UserInstance::instance->playerExtra); });
      ASSERT_TRUE(UserInstance::instance->playerExtra) << Texts();
      // The second pass stands for what the kill must not undo: the guide he finished in the
      // first.
      EXPECT_EQ(UserInstance::Guider().IsNotInGuide(), !newcomer);
      if (newcomer) GuideEnd::Tell(), Loop::StepFor(moment(2)), kill();
    }
  }
}

// Whatever happens to the connection, in whatever order: in the end the player plays on, and has paid for what he got.
TEST_F(ReconnectTest, AnyMixtureOfFaultsEndsWell) {
  for (unsigned seed : {32, 40, 53, 95, 112, 116, 196, 233}) {  // each has found a fault once, or could have
    std::mt19937 random(seed);
    // Every pick moves the generator on. A pick added, removed or put elsewhere gives the chosen
    // seeds another course. The choices must share one type, as they become an array.
    auto one = [&](auto... of) { return std::array{of...}[random() % sizeof...(of)]; };
    Loop::Reset(), Enter("Main");
    bought = 0;
    Play("level60");
    int asked = 0;
    const auto buy = [&] { Buy(), ++asked; };
    // A demand for a new login is a proper end too, after which the round is left without
    // comparing balances.
    const auto atLogin = [&] { return Asks("重新登录"); };
    const auto confirm = [&] {
      if (Asks("是否重试")) Tap("确定");
    };
    for (int i = 0; i < 25 && !atLogin(); ++i) {
      // Of seven equal chances two are purchases, four are faults and one is a tap on a question
      // that stands.
      switch (random() % 7) {
        case 0:
        case 1: buy(); break;
        case 2: local->game.CloseAll(); break;
        case 3: local->game.silent = !local->game.silent; break;
        case 4: me().pushes.PushSessionNotLogin(0); break;
        case 5:
          local->game.Next(
              one("G:NewbieGuideHandler.magicShopBuy1", "StartHandler.fastEnterGame", "StartHandler.reconnect"),
              one(Instead::Late, Instead::Never, Instead::Twice, Instead::Close, Instead::CloseFirst), 16);
          break;
        default: confirm();
      }
      // From a blink to 200 seconds: shorter and longer than the roughly 16 seconds after which a
      // lost call is asked about.
      Loop::StepFor(one(0.05, 0.3, 2., 6., 17., 200.), 0.05);
    }
    local->game.silent = false;
    // Up to 100 seconds of agreeing to whatever is asked, now that the server speaks again.
    for (int i = 0; i < 200 && !atLogin(); ++i) Loop::StepFor(0.5, 0.05), confirm();
    if (atLogin()) continue;
    const int before = bought;
    buy();
    for (int i = 0; i < 200 && bought == before; ++i) Loop::StepFor(0.5, 0.05), confirm();
    // Time for a doubled answer to arrive before the counts are compared.
    Loop::StepFor(8, 0.05);
    if (atLogin()) continue;
    SCOPED_TRACE(seed);
    // A balance of 29700 means 3 paid. With 4 asked and 2 answered that is in order: a request may
    // be lost before it is carried out, an answer after it. More paid than asked would be a double
    // purchase.
    const int paid = (30000 - me().player->diamond) / 100;
    EXPECT_EQ(bought, before + 1);
    EXPECT_LE(bought, paid);
    EXPECT_LE(paid, asked) << "nothing twice";
    EXPECT_EQ(UserInstance::UserData()->diamond, me().player->diamond);
    EXPECT_EQ(Texts(), "");
    EXPECT_FALSE(UILoading::Showing());
  }
}

TEST_F(ReconnectTest, ARetryThatFailsAsksAgainAndInTheEndForALogin) {
  Play("level60");
  local = nullptr;
  MessageServerController::getInstance().SendConnectionFailed(nullptr);
  Loop::Steps(3);
  // Four failed retries in a row, each begun by a tap. After the fourth, the client stops offering
  // another and asks for a login.
  for (int i = 0; i < 4; ++i) {
    ASSERT_TRUE(Asks("连接服务器错误，是否重试")) << i << Texts();
    Tap("确定");
    Loop::StepFor(20);
  }
  EXPECT_TRUE(Asks("网络状态不佳，请重新登录")) << Texts();
  EXPECT_FALSE(UILoading::Showing());
}

// However other calls end meanwhile: a tap on the button below would pay once more.
TEST_F(ReconnectTest, APurchaseStaysCoveredUntilItIsAnswered) {
  Play("level60");
  local->game.slow = 17;
  ReqLogin(SimpleContext::GetDefault()).EnegryRecover([](bool) {});  // lost first, and its question is taken back
  // Makes the first call 10 seconds older than the purchase, so that it times out and is settled
  // while the purchase still waits.
  Loop::StepFor(10);
  Buy();
  for (int i = 0; i < 80 && !bought; ++i) {
    Loop::StepFor(0.25);
    // Checked every quarter of a second: until the answer is there, either the loading cover or a
    // question must keep him from the button.
    ASSERT_TRUE(bought || UILoading::Showing() || Asks("是否重试")) << i;
  }
  Loop::StepFor(1);
  EXPECT_EQ(bought, 1);
  EXPECT_FALSE(UILoading::Showing());
}

TEST_F(ReconnectTest, ALoginThatIsLostWithItsConnectionHoldsNobody) {
  Play("level60");
  local->game.Next("StartHandler.fastEnterGame", Instead::Never);
  local->game.CloseAll();
  // Waits up to 5 seconds for the cover that goes with the new login, so that the server vanishes
  // while that login is pending.
  for (int i = 0; i < 100 && !UILoading::Showing(); ++i) Loop::StepFor(0.05);
  Loop::StepFor(0.3);
  local = nullptr;
  Loop::StepFor(20);
  EXPECT_FALSE(UILoading::Showing());
}
}  // namespace
