/*
 * Calls the server's functions directly with values that are forged, huge or out of range, and
 * checks the answer and what is left behind. Each test gets a fresh local server and a player of
 * level 60. A call gives the code of its refusal, No when the answer holds nothing but zeros, and
 * Done otherwise. Several tests also compare orders, mails, goods or saved data before and after,
 * because a refusal alone doesn't show that nothing was kept.
 */
#include <climits>

#include "entities/HouseDecorateInfo.h"
#include "requests/ReqBattle.h"
#include "requests/ReqCareer.h"
#include "requests/ReqDailyInviteInfo.h"
#include "requests/ReqDollHouse.h"
#include "requests/ReqExchangeMall.h"
#include "requests/ReqGuide.h"
#include "requests/ReqInvitationCode.h"
#include "requests/ReqLeagueInviteMgr.h"
#include "requests/ReqLogin.h"
#include "requests/ReqMall.h"
#include "requests/ReqOrder.h"
#include "requests/ReqPack.h"
#include "requests/ReqPet.h"
#include "requests/ReqPlayerFriend.h"
#include "requests/ReqRole.h"
#include "requests/ReqRoleRing.h"
#include "requests/ReqZubChat.h"
#include "server/Calls.h"
#include "server/game/LocalServer.h"
#include "server/game/Mails.h"
#include "server/game/Orders.h"
#include "server/game/Others.h"
#include "server/game/Tables.h"
#include "SetTables.h"
#include "Stepped.h"

// What a client of somebody's own making may send: calls that no screen makes.
namespace server {
namespace {
// 1 << 20 makes 1,048,576 letters.
const std::string kBook(1 << 20, 'a');
const List<int32_t> kTwoMillion = [] {
  List<int32_t> zeros;
  zeros.resize(2'000'000);
  return zeros;
}();

struct HostileCalls : Stepped, Calls {
  std::unique_ptr<LocalServer> local;
  // Points into the world of the local server, so it must not be used once that is gone.
  Account* me = nullptr;

  void SetUp() override {
    Stepped::SetUp();
    UseShippedTables();
    local = std::make_unique<LocalServer>();
    me = local->world.Prepare("level60");
  }
  void TearDown() override {
    // The reverse of SetUp: the server goes first, while what the base set up is still there.
    local = nullptr;
    Stepped::TearDown();
  }

  // His first room, over and over, and covered so often.
  List<HouseDecorateInfo> Rooms(int count, int wallpapers) const {
    const DollHouse& his = *me->extra->dollHouseList[0];
    auto room = New<HouseDecorateInfo>();
    // The ids are those of a house he owns, and the wallpaper is his too, so it is the number that
    // gets the request refused and not a thing he lacks.
    room->houseId = his.houseId, room->addressId = his.addressId;
    const Rec<DollHouseItem> wallpaper = his.items.Find(
        [](auto& item) { return XmlSysConfig::FindHouseItemById(item->itemId)->category == DollHouseItem::WALLPAPER; });
    for (int i = 0; i < wallpapers; ++i) room->items.push_back(wallpaper);
    List<HouseDecorateInfo> rooms;
    while (rooms.size() < count) rooms.push_back(room);
    return rooms;
  }
};

TEST_F(HostileCalls, AreRefused) {
  constexpr int64_t kFriend = Others::kFirst;
  constexpr int kChoicePack = 35001;
  struct {
    const char* what;
    int code;
    // Kept as functions so that they run in the loop below, after the pack has been given and the
    // orders counted.
    std::function<int()> call;
  } const calls[] = {
      {"a chest of a season that would overflow", 20015,
       [&] { return Call(*me, &ReqCareer::ReceiveSectionBox, INT_MAX, INT_MAX, 0); }},
      {"the next season's chest under another name", 20015,
       [&] { return Call(*me, &ReqCareer::ReceiveSectionBox, 1, 11, 0); }},
      {"a victory that was none", Done,
       [&] { return Call(*me, &ReqDailyInviteInfo::BattleBossVictoryShare, 0, INT_MAX); }},
      {"a house beyond the last one", 120010, [&] { return Call(*me, &ReqDollHouse::Buy, INT_MAX); }},
      {"a gift for so many days and friends", 10112,
       [&] { return Call(*me, &ReqInvitationCode::ReceiveAccountInviteAward, INT_MAX, 1); }},
      {"days and friends that together look like a gift", 10112,
       [&] { return Call(*me, &ReqInvitationCode::ReceiveAccountInviteAward, 3, -199); }},
      {"thirty million gifts for a friend to pay", 7003,
       [&] { return Call(*me, &ReqMall::RequestPay, kFriend, 1009, 30'000'000); }},
      {"a pet that doesn't exist", 400030, [&] { return Call(*me, &ReqGuide::FirstPetBattle, 1, 0, 0, 987654); }},
      {"an order with a book in it", 99001, [&] { return Call(*me, &ReqOrder::CreateOrder, 1, 3, "", kBook); }},
      {"a line-up with two million gems", No,
       [&] { return Call(*me, &ReqBattle::SaveBattleArray, me->extra->playerDefaultRole->rIds, kTwoMillion); }},
      {"and as many places for pets", No, [&] { return Call(*me, &ReqPet::SaveBattleArray, kTwoMillion); }},
      {"a house with a thousand rooms", No, [&] { return Call(*me, &ReqDollHouse::Decorate, Rooms(1000, 1)); }},
      {"a room with a thousand wallpapers", No, [&] { return Call(*me, &ReqDollHouse::Decorate, Rooms(1, 1000)); }},
      {"a book as a teacher's address", No, [&] { return Call(*me, &ReqInvitationCode::SetContactContent, kBook); }},
      {"a pack with a choice, opened for all of it", 99001, [&] { return Call(*me, &ReqPack::Use, kChoicePack, 1); }},
      {"the guide's robbery after its lesson", 99001, [&] { return Call(*me, &ReqGuide::RobView); }},
      {"and its fight", 99001, [&] { return Call(*me, &ReqGuide::RobFight); }},
      {"what nobody sells", 412,
       [&] {
         // The answer to the creation is dropped; what counts is the status of the last order in
         // his list, which is refused with 412.
         Call(*me, &ReqOrder::CreateOrder, 1, 987654, "", "");
         return Call(*me, &ReqOrder::QueryOrderStatus, Orders::Of(*me).back()->id);
       }},
  };
  // He must own the pack, or its refusal would say nothing about the choice.
  me->Give(Award::TYPE_ITEM, kChoicePack, 1);
  const int orders = Orders::Of(*me).size();
  for (auto& c : calls) EXPECT_EQ(c.call(), c.code) << c.what;
  // Neither the order with the book nor the one for unknown goods may stay in the list.
  EXPECT_EQ(Orders::Of(*me).size(), orders);

  auto page = New<PageInfo>();
  // The product of these two doesn't fit into an int, yet the call has to answer with something
  // other than zeros.
  page->pageIndex = page->pageSize = INT_MAX;
  EXPECT_EQ(Call(*me, &ReqPlayerFriend::QueryFriendListByIndex, page), Done);

  // Adds up the goods of all packs anew at each call, so a gift shows whatever pack it lands in.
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

// A name is checked in the same way for who comes and who changes his.
TEST_F(HostileCalls, NamesSayWhatTheirLettersSay) {
  // 10015 is for names that are empty, blank or too long, 10106 for those that pass for the system
  // or hide characters, 10014 for one that somebody else has. U+202E turns the reading direction,
  // so 统系 is shown as 系统; U+200B has no width, so the name looks like 星野. Brackets that are not a
  // colour code are allowed, as in the last one.
  struct {
    std::string name;
    int code;
  } const names[] = {{"", 10015},
                     {"  ", 10015},
                     {std::string(1 << 20, 'a'), 10015},
                     {"[ff0000]系统", 10106},
                     {"[-]系统", 10106},
                     {"系\n统", 10106},
                     {"系\t统", 10106},
                     {"\u202e统系", 10106},
                     {"星野\u200b", 10106},
                     {me->world.Find(Others::kFirst)->player->name, 10014},
                     {"[小]星😀", Done}};
  Account& newcomer = local->world.Add("newcomer");
  for (auto& [name, code] : names) {
    EXPECT_EQ(Call(*me, &ReqLogin::ChangeName, name), code) << name.substr(0, 20);
    // Gives the accepted name up again, since the newcomer asks for the same one next and a taken
    // name is refused.
    if (code == Done) me->player->name = "星野";
    Call(newcomer, &ReqLogin::CreatePlayer, 1, name, "", 1, "", "", "", "");
    // The newcomer has a player from the first accepted name on, so that name has to stay last in
    // the table.
    EXPECT_EQ(!newcomer.player, code != Done) << name.substr(0, 20);
  }
}

TEST_F(HostileCalls, WhoAsksForWhatIsNotThereLeavesNothingBehind) {
  Account& other = *local->world.Find(Others::kFirst);
  // The size of everything saved for both accounts and the world: a stray entry in any of them
  // makes it grow.
  const auto kept = [&] { return other.kept.Save().size() + me->kept.Save().size() + local->world.kept.Save().size(); };
  const auto ask = [&](int invented) {
    Call(*me, &ReqRole::QueryOneRole, other.id, invented);
    Call(*me, &ReqRoleRing::ViewOneRole, other.id, invented);
    Call(*me, &ReqRoleRing::Confirm, invented);
    Call(*me, &ReqZubChat::QueryChatPrivateRecord, invented);
  };
  // The first round may set up lists that are kept from then on, so measuring starts after it. The
  // nine ids that follow have four digits as well and must add nothing.
  ask(5000);
  const size_t before = kept();
  for (int i = 5001; i < 5010; ++i) ask(i);
  EXPECT_EQ(kept(), before);
}

// Whoever has robbed everybody still finds somebody to learn it with.
TEST_F(HostileCalls, TheGuidesRobberyIsThereUntilItsLessonEnds) {
  // At this step of the guide both calls are answered; in AreRefused the same calls end with
  // 99001.
  me->extra->playerGuide->combine = 5;
  // Marks every other player as robbed already, which leaves no ordinary victim.
  for (int64_t id : Others::All()) me->kept.Get<List<int64_t>>("rob.done").push_back(id);
  // Repeated, since neither looking nor fighting may end the lesson.
  for (int i = 0; i < 3; ++i) {
    EXPECT_EQ(Call(*me, &ReqGuide::RobView), Done);
    EXPECT_EQ(Call(*me, &ReqGuide::RobFight), Done);
  }
}

TEST_F(HostileCalls, NobodyFillsTheMailsOfAnother) {
  Account& other = *local->world.Prepare("new");
  int refused = 0;
  // The comparison adds 1 for each refusal: of 15 requests ten go through and five are refused.
  for (int i = 0; i < 15; ++i) refused += Call(*me, &ReqMall::RequestPay, other.id, 1009, 1) == 7003;
  EXPECT_EQ(refused, 5);
  Account& chief = *local->world.Prepare("league");
  other.player->level = 60;
  // Counted after the requests for payment, so that just the invitations show in the difference.
  const int before = Mails::Of(other).size();
  // All three invitations are answered as done, but the other player gets a single mail.
  for (int i = 0; i < 3; ++i) EXPECT_EQ(Call(chief, &ReqLeagueInviteMgr::InviteJoinLeague, other.id), Done);
  EXPECT_EQ(Mails::Of(other).size(), before + 1);
}

TEST_F(HostileCalls, ANameDoesNotSpeakForTheSystem) {
  Account& other = *local->world.Prepare("league");
  other.player->name = "[ff0000]系统", other.player->vipLevel = 9;
  // Emptied so that the last mail is the request for payment, whose id is needed below.
  Mails::Of(*me).clear();
  EXPECT_EQ(Call(other, &ReqMall::RequestPay, me->id, 1009, 1), Done);
  // A code within a code: taking [-] out once leaves [ff0000], so one pass over the name is not
  // enough. The diamonds are there to pay with.
  me->player->name = "[ff[-]0000]系统", me->player->diamond = 100'000;
  Mails::Of(other).clear();
  EXPECT_EQ(Call(*me, &ReqMall::HelpPay, Mails::Of(*me).back()->id, true), Done);
  for (Account* who : {me, &other})
    for (auto& mail : Mails::Of(*who)) EXPECT_EQ(mail->content.find('['), std::string::npos) << mail->content;
  // His mails were emptied before the payment, so this one comes from it.
  EXPECT_EQ(Mails::Of(other).size(), 1);
}
}  // namespace
}  // namespace server
