/*
 * Makes one purchase for each row of a table and compares what the account lost by it with the
 * text in that row. Things lists what the account holds, once before and once after the call, and
 * the test writes out whatever became less. A price that changes, is taken twice or is paid in
 * another kind therefore gives a different text. Rewards takes over the same set-up for the
 * opposite case, where an award must arrive once and a second request must bring nothing.
 */
#include "config/ItemIds.h"
#include "entities/MagicShopNew.h"
#include "entities/PlayerCareer.h"
#include "requests/ReqBattle.h"
#include "requests/ReqDollHouse.h"
#include "requests/ReqLeague.h"
#include "requests/ReqLeagueMonster.h"
#include "requests/ReqMagicShop.h"
#include "requests/ReqMail.h"
#include "requests/ReqMall.h"
#include "requests/ReqPack.h"
#include "requests/ReqPlayerFriend.h"
#include "requests/ReqPlayerPermit.h"
#include "requests/ReqRole.h"
#include "requests/ReqRoleEquip.h"
#include "requests/ReqRoleRing.h"
#include "server/Calls.h"
#include "server/features/pass/Pass.h"
#include "server/game/Growth.h"
#include "server/game/LocalServer.h"
#include "server/game/Mails.h"
#include "SetTables.h"
#include "Stepped.h"

// What things cost: the screens show the same numbers. And what is given once is given once.
namespace server {
namespace {
struct Price {
  const char* name;
  // Returns the server's answer code. It gets the fixture as Calls, because the table is built
  // outside any test and has no fixture of its own to call through.
  std::function<int(Calls&, Account&)> buy;
  std::string taken;  // "kind,id,count;…"
};
// GoogleTest finds this by its name and prints the row's name in messages instead of the raw bytes
// of the struct.
void PrintTo(const Price& price, std::ostream* out) { *out << price.name; }

struct Prices : Stepped, Calls, testing::WithParamInterface<Price> {
  void SetUp() override {
    Stepped::SetUp();
    UseShippedTables();
  }
  // Keys are kind and id. Kinds from 1 on are counted with id 0, while items are taken from the
  // pack one by one, each under its own id. A kind of which there is nothing gets no entry, so a
  // missing key means zero.
  static std::map<std::pair<int, int>, int64_t> Things(const Account& me) {
    std::map<std::pair<int, int>, int64_t> all;
    for (int type = 1; type < 60; ++type)
      if (int64_t count = me.Count(type, 0)) all[{type, 0}] = count;
    for (const Rec<Pack>& pack : me.extra->packList) all[{Award::TYPE_ITEM, pack->goodsId}] = pack->goodsCount;
    return all;
  }
};
}  // namespace

TEST_P(Prices, AreTakenOnce) {
  LocalServer local;
  Account& me = *local.world.Prepare("league");
  // Gives enough of what the upgrades need, so that no purchase is refused for want of it. The
  // last id depends on the character's starType: 12, for example, gives 6990 + 120 = 7110. This
  // must come before the first snapshot, or it would hide what is taken.
  for (int thing : {ItemIds::kGradeStone, ItemIds::CardOfRole(1), 6990 + 10 * Growth::RoleOf(me, 1)->starType})
    me.Give(Award::TYPE_ITEM, thing, 500);
  const auto before = Things(me);
  // A refused purchase ends the test here, as the comparison would say nothing.
  ASSERT_EQ(GetParam().buy(*this, me), Done);
  const auto after = Things(me);
  std::string taken;
  // Only losses are written; what the purchase brings is left out, and something both paid and
  // received shows its net loss. A thing used up completely is missing afterwards and counts as 0.
  // With 1000 of kind 2 before and 200 after, the text is "2,0,800;". The map is sorted, so the
  // expected texts must be in order of kind and then id.
  for (auto& [thing, count] : before)
    if (const auto now = after.find(thing); now == after.end() || now->second < count)
      taken += fmt::format("{},{},{};", thing.first, thing.second, count - (now == after.end() ? 0 : now->second));
  EXPECT_EQ(taken, GetParam().taken);
}
// The first argument is empty, so the tests have no prefix, and the lambda at the end takes each
// row's name as the suffix. GoogleTest wants these names unique and made of letters, digits and
// underscores. Some rows can be checked against each other: one sweep takes 6 of kind 4, five
// sweeps take 30.
INSTANTIATE_TEST_SUITE_P(
    , Prices,
    testing::Values(
        Price{"TenDraws",
              [](Calls& c, Account& me) { return c.Call(me, &ReqMagicShop::BuyNew, MagicShopNew::NORMAL_BUY, 1, 10); },
              "2,0,800;"},
        Price{
            "TenDrawsForTickets",
            [](Calls& c, Account& me) { return c.Call(me, &ReqMagicShop::BuyNew, MagicShopNew::EXCHANGE_BUY, 1, 10); },
            "0,17,10;"},
        Price{"OneSweep",
              [](Calls& c, Account& me) { return c.Call(me, &ReqBattle::Wipe, 5, PlayerCareer::MODE_NORMAL); },
              "4,0,6;"},
        Price{
            "FiveSweeps",
            [](Calls& c, Account& me) { return c.Call(me, &ReqBattle::MultiWipe, 5, PlayerCareer::MODE_NORMAL, 5, 0); },
            "4,0,30;"},
        Price{"ALevel", [](Calls& c, Account& me) { return c.Call(me, &ReqRole::LevelUpBy, 11, 1); },
              "0,12,48;0,13,50;0,14,10;"},
        Price{"AGrade", [](Calls& c, Account& me) { return c.Call(me, &ReqRole::Rebirth, 1); },
              "0,89,60;0,3010,3;0,7110,7;3,0,110000;"},
        Price{"ASkill",
              [](Calls& c, Account& me) {
                // The skill's id is asked of the character in the account when the row runs,
                // because the table is built before there is an account.
                return c.Call(me, &ReqRole::UpSkillLevel, 1, Growth::SkillId(*Growth::RoleOf(me, 1), 0), 1);
              },
              "3,0,48000;"},
        Price{"APieceOfEquipment", [](Calls& c, Account& me) { return c.Call(me, &ReqRoleEquip::UpLevel, 1, 1, 0); },
              "0,41,5;0,42,4;3,0,31000;"},
        Price{"NewRings", [](Calls& c, Account& me) { return c.Call(me, &ReqRoleRing::RandomFresh, 1); }, "3,0,6800;"},
        Price{"Energy", [](Calls& c, Account& me) { return c.Call(me, &ReqMall::BuyEnergy, 1); }, "2,0,30;"},
        Price{"ThreeOffers", [](Calls& c, Account& me) { return c.Call(me, &ReqMall::BuyMallGood, 1001, 3); },
              "2,0,60;"},
        Price{"FriendsPlaces", [](Calls& c, Account& me) { return c.Call(me, &ReqPlayerFriend::AddFriendCeiling); },
              "2,0,10;"},
        Price{"Donation",
              [](Calls& c, Account& me) { return c.Call(me, &ReqLeague::UpgradeLeagueLevel, me.player->leagueId, 50); },
              "2,0,50;"},
        Price{"AGarment", [](Calls& c, Account& me) { return c.Call(me, &ReqRole::BuyRoleGarment, 2, 1); }, "2,0,500;"},
        Price{"TheGuardiansName",
              [](Calls& c, Account& me) { return c.Call(me, &ReqLeagueMonster::ChangeName, "棉花糖"); }, "2,0,300;"},
        Price{"AFurnitureLevel",
              [](Calls& c, Account& me) { return c.Call(me, &ReqDollHouse::UpLevel, 11163, List<int>{11163, 11163}); },
              "0,11163,2;3,0,8000;"},
        Price{"SoldThings", [](Calls& c, Account& me) { return c.Call(me, &ReqPack::Sold, 12, 2); }, "0,12,2;"}),
    [](auto& info) { return info.param.name; });

// Run with TEST_F, so there is no row here and GetParam must not be called.
struct Rewards : Prices {};
TEST_F(Rewards, AreGivenOnceAndNotThrownAway) {
  LocalServer local;
  Account& me = *local.world.Prepare("level60");
  EXPECT_EQ(Call(me, &ReqPlayerPermit::ReceiveAward, 21, 0), Done);
  EXPECT_EQ(Call(me, &ReqPlayerPermit::ReceiveAward, 21, 0), Pass::Taken);
  Mails::Send(me, {.title = "a", .text = "b", .awards = "2,0,50"});
  // Noted after the pass has paid out, so the difference at the end comes from the letter alone.
  const int64_t letter = Mails::Of(me).back()->id, diamonds = me.player->diamond;
  // A letter whose award has not been fetched cannot be deleted, or the award would be lost with
  // it.
  EXPECT_EQ(Call(me, &ReqMail::Delete, letter), No);
  EXPECT_EQ(Call(me, &ReqMail::Receive, letter), Done);
  EXPECT_EQ(Call(me, &ReqMail::Receive, letter), No);
  // Exactly one award of 50: neither the refused deletion nor the second Receive added anything.
  EXPECT_EQ(me.player->diamond, diamonds + 50);
}
}  // namespace server
