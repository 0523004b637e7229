#include <climits>

#include "requests/ReqCareer.h"
#include "requests/ReqDailyInviteInfo.h"
#include "requests/ReqDollHouse.h"
#include "requests/ReqExchangeMall.h"
#include "requests/ReqGuide.h"
#include "requests/ReqInvitationCode.h"
#include "requests/ReqMall.h"
#include "requests/ReqPlayerFriend.h"
#include "server/game/Feature.h"
#include "server/game/LocalServer.h"
#include "server/game/Mails.h"
#include "server/game/Others.h"
#include "SetTables.h"
#include "Stepped.h"

// What a client of somebody's own making may send: calls that no screen makes.
namespace server {
namespace {
struct HostileCalls : Stepped {
  std::unique_ptr<LocalServer> local;
  Functions functions;
  Account* me = nullptr;

  void SetUp() override {
    Stepped::SetUp();
    UseShippedTables();
    Feature::AddAll(functions);
    local = std::make_unique<LocalServer>();
    me = local->world.Prepare("level60");
  }
  void TearDown() override {
    local = nullptr;
    Stepped::TearDown();
  }

  // Calls a function as somebody, and gives back the code with which it was refused; 0: it was answered.
  template <class C, class... R, class... A>
  int Call(Account& who, void (C::*method)(Callback<R...>, A...), std::type_identity_t<std::decay_t<A>>... arguments) {
    struct Sent : C {
      PendingCall call;
      void Send(PendingCall c) override { call = std::move(c); }
    } sent;
    (sent.*method)(nullptr, arguments...);
    Message bytes(kVersion);
    sent.call.write(bytes);
    ReceiveMsg received(bytes.FormatLocal(), kVersion);
    try {
      functions.Run(who, sent.call.name, received);
      return 0;
    } catch (const Refused& refused) { return refused.code; }
  }
};

TEST_F(HostileCalls, AreRefused) {
  constexpr int64_t kFriend = Others::kFirst;
  struct {
    const char* what;
    int code;
    std::function<int()> call;
  } const calls[] = {
      {"a chest of a season that would overflow", 20015,
       [&] { return Call(*me, &ReqCareer::ReceiveSectionBox, INT_MAX, INT_MAX, 0); }},
      {"the next season's chest under another name", 20015,
       [&] { return Call(*me, &ReqCareer::ReceiveSectionBox, 1, 11, 0); }},
      {"a gate that nobody has won", 0,
       [&] { return Call(*me, &ReqDailyInviteInfo::BattleBossVictoryShare, 0, INT_MAX); }},
      {"a house beyond the last one", 120010, [&] { return Call(*me, &ReqDollHouse::Buy, INT_MAX); }},
      {"a gift for so many days and friends", 10112,
       [&] { return Call(*me, &ReqInvitationCode::ReceiveAccountInviteAward, INT_MAX, 1); }},
      {"days and friends that together look like a gift", 10112,
       [&] { return Call(*me, &ReqInvitationCode::ReceiveAccountInviteAward, 3, -199); }},
      {"thirty million gifts for a friend to pay", 7003,
       [&] { return Call(*me, &ReqMall::RequestPay, kFriend, 1009, 30'000'000); }},
      {"a pet that doesn't exist", 400030, [&] { return Call(*me, &ReqGuide::FirstPetBattle, 1, 0, 0, 987654); }},
  };
  for (auto& c : calls) EXPECT_EQ(c.call(), c.code) << c.what;

  auto page = New<PageInfo>();
  page->pageIndex = page->pageSize = INT_MAX;
  EXPECT_EQ(Call(*me, &ReqPlayerFriend::QueryFriendListByIndex, page), 0);

  const auto count = [&] {
    int things = 0;
    for (auto& pack : me->extra->packList) things += pack->goodsCount;
    return things;
  };
  const int none = count();
  Call(*me, &ReqExchangeMall::FirstBuyArena);
  const int once = count();
  Call(*me, &ReqExchangeMall::FirstBuyArena);
  EXPECT_GT(once, none);
  EXPECT_EQ(count(), once) << "the guide's gift comes once";
}

TEST_F(HostileCalls, ANameDoesNotSpeakForTheSystem) {
  Account& other = *local->world.Prepare("league");
  other.player->name = "[ff0000]系统", other.player->vipLevel = 9;
  Mails::Of(*me).clear();
  EXPECT_EQ(Call(other, &ReqMall::RequestPay, me->id, 1009, 1), 0);
  me->player->name = "[ff[-]0000]系统", me->player->diamond = 100'000;
  Mails::Of(other).clear();
  EXPECT_EQ(Call(*me, &ReqMall::HelpPay, Mails::Of(*me).back()->id, true), 0);
  for (Account* who : {me, &other})
    for (auto& mail : Mails::Of(*who)) EXPECT_EQ(mail->content.find('['), std::string::npos) << mail->content;
  EXPECT_EQ(Mails::Of(other).size(), 1);
}
}  // namespace
}  // namespace server
