/*
 * Plays the friends list and the player's own page by touch, then compares what the screen says
 * with the account that the server holds. Most steps press a text or a fixed spot, wait for the
 * answer and give the screen a moment to settle before the next touch. Restart comes between a
 * change and its second check, so that what is read afterwards has outlived the server.
 */
#include "boot/platform/LoginStrategy.h"
#include "engine/Sound.h"
#include "hub/Road.h"
#include "hub/UIMainGameTeam.h"
#include "hub/UIMainGameView.h"
#include "server/game/Days.h"
#include "server/game/Mails.h"
#include "ui/ScreenNamed.h"

// Friends and the player's own page: pressed from the hub, and still there when the server has started anew.
namespace {
using FriendsRoad = Road;

TEST_F(FriendsRoad, WhoeverAskedIsAFriendWithEnergyOnceADay) {
  person.TapThing("FRIENDS");
  ASSERT_TRUE(person.Sees("14/50", 5)) << Texts();
  person.Wait(1);
  person.Tap("申请");
  ASSERT_TRUE(person.Sees("同意", 5)) << Texts();
  person.Wait(1);
  // The request is refused first and accepted afterwards; the refusal must leave the accept button
  // working, and the count goes from 14 to 15.
  person.Tap("拒绝");
  EXPECT_TRUE(person.Sees("已拒绝", 5)) << Texts();
  person.Tap("同意");
  person.Wait(1);
  EXPECT_TRUE(Person::Find("已拒绝")) << "he may change his mind: " << Texts();
  TapAt(70, 112);  // 好友
  ASSERT_TRUE(person.Sees("15/50", 5)) << Texts();
  person.Wait(1);
  const int energy = me().player->energy;
  person.Tap("全部领取");
  ASSERT_TRUE(person.Sees("15/20", 5)) << Texts();
  person.Wait(1);
  // Fifteen friends give one energy each, which is also the 15 of the 20 that may be taken in a
  // day.
  EXPECT_EQ(me().player->energy, energy + 15);
  person.Tap("全部赠送");
  ASSERT_TRUE(person.Sees("已赠送", 5)) << Texts();
  Restart();
  Back();
  person.TapThing("FRIENDS");
  ASSERT_TRUE(person.Sees("15/50", 5)) << Texts();
  EXPECT_TRUE(person.Sees("15/20", 5)) << Texts();
  EXPECT_TRUE(person.Sees("已赠送", 5)) << Texts();
  EXPECT_FALSE(Person::CanTap("全部领取"));
  // The device clock jumps one day ahead while the list is open, so the counter and the marks for
  // given energy have to reset without the page being opened again.
  Clock::SetDevice(server::World::Now() + server::Days::kDay, 0);
  EXPECT_TRUE(person.Sees("0/20", 5)) << "the list has stayed open until the next day: " << Texts();
  EXPECT_FALSE(Person::Find("已赠送"));
}

struct PeopleRoad : Journey {
  PeopleRoad() : Journey(Whole) {}
  void SetUp() override {
    Journey::SetUp(), Begin("level60");
    LoginStrategy::Current().Init();  // pays
    person.Wait(1);
  }
  void OpenPage() {
    TapAt(42, 40);  // his head
    ASSERT_TRUE(person.Sees("个人信息", 5)) << Texts();
    person.Wait(1);
  }
  void Scroll() {
    // Takes spots measured from the top left of a 960 by 540 screen and turns them into centred
    // ones with y upwards: (600, 450) becomes (120, -180) and (600, 150) becomes (120, 120). The
    // finger thus moves up by 300 and the list shows its lower entries.
    auto pixel = [](int x, int y) { return UIRoot::Current()->ToPixel({x - 480, 270 - y}); };
    person.Drag(pixel(600, 450), pixel(600, 150));
    person.Wait(1);
  }
  void Press(const std::string& text) {
    // A failed ASSERT leaves only this helper, not the test that called it, so the steps after it
    // still run.
    ASSERT_TRUE(person.Tap(text)) << text << " among " << Texts();
    person.Wait(1);
  }
};

TEST_F(PeopleRoad, NameHeadFrameAndStageLast) {
  OpenPage();
  Press("背景");
  Press("樱花车站");
  Press("确定");
  ASSERT_TRUE(person.Sees("背景更换成功", 5)) << Texts();
  person.Wait(2);

  Press("头像框");
  Scroll();
  // This frame is bought with money, which needs the LoginStrategy set up in SetUp; the long wait
  // covers the payment.
  Press("￥30");
  ASSERT_TRUE(person.Sees("充值成功", 20)) << Texts();
  Press("确定");
  Press("玫瑰之约");
  EXPECT_EQ(me().player->headFrame, 1005) << Texts();
  person.Wait(2);

  TapAt(138, 432);  // 头像
  person.Wait(1);
  Press("特别头像");
  TapAt(290, 172);  // the second one
  person.Wait(2);
  EXPECT_EQ(me().player->headPlus, 3) << Texts();

  TapAt(276, 354);  // the pencil behind the name
  person.Wait(1);
  TapAt(430, 236);
  person.Type("小桃");
  TapAt(480, 348);
  person.Wait(1);
  Press("确定");
  EXPECT_EQ(me().player->name, "小桃") << Texts();

  // All four choices are read again from the restarted server; the background is checked on the
  // account only here.
  Restart();
  EXPECT_EQ(me().player->name, "小桃");
  EXPECT_EQ(me().player->headPlus, 3);
  EXPECT_EQ(me().player->headFrame, 1005);
  EXPECT_EQ(me().player->bg, 2);
}

// What only festivals give comes as a thing, and is worn once it has been used.
TEST_F(PeopleRoad, AFestivalBringsItsFrame) {
  // Begun six days ago, the festival is on its seventh day today, counting the first.
  me().kept.Get<int64_t>("festival.began") = server::Days::Today() - 6;
  Press("签到");
  Scroll();
  Press("领取");
  ASSERT_TRUE(person.Sees("初雪头像框", 8)) << Texts();
  Press("确定");
  TapAt(850, 54);  // closes
  person.Wait(1);
  constexpr int kFrame = 1006;
  // Leaves just the frame in the client's bag, so that the use button below can belong to nothing
  // else. The server's bag is not touched by this.
  UserInstance::instance->playerExtra->packList.RemoveIf([](auto& pack) { return pack->goodsId != kFrame; });
  Press("背包");
  Press("使用");
  Press("确定");
  EXPECT_TRUE(person.Sees("初雪头像框", 8)) << Texts();
  Restart();
  // Using the frame moves it: none is left among the things, and it is listed among the
  // decorations.
  EXPECT_EQ(me().Count(Award::TYPE_ITEM, kFrame), 0);
  EXPECT_TRUE(me().extra->playerDecorationList.Find([](auto& own) { return own->decorationId == kFrame; }));
}

TEST_F(PeopleRoad, ACodeBringsItsThingsOnce) {
  // Both rounds expect this number plus one: the first use sends a letter, the second must not
  // send another.
  const int mails = server::Mails::Of(me()).size();
  for (const char* answer : {"兑换码兑换成功", "兑换码已被使用"}) {
    OpenPage();
    Press("兑换码");
    TapAt(480, 248);
    // The space at the end is typed on purpose; the code has to be accepted with it.
    person.Type("Welcome2026 ");
    Press("兑换");
    EXPECT_TRUE(person.Sees(answer, 5)) << Texts();
    EXPECT_EQ(server::Mails::Of(me()).size(), mails + 1);
    Restart();
    // OpenPage taps a fixed spot on the main screen, so whatever the restart left open is closed
    // first.
    while (UIManager::getCurrUIController()->Name() != "MainGameController")
      UIManager::getCurrUIController()->GetView()->ClickBack(), person.Wait(1);
  }
}

TEST_F(PeopleRoad, InvitedFriendsPayFromTheLowestOn) {
  ScreenNamed("ShareController").Open();  // its button shows where one can share
  ASSERT_TRUE(person.Sees("可领取", 5)) << Texts();
  person.Wait(1);
  Press("可领取");  // the highest one
  // Several rewards are ready, but a higher one is refused while a lower one is still open. The
  // lowest then pays 30 diamonds and is kept as 101.
  EXPECT_TRUE(person.Sees("请先领取低等级的奖励", 5)) << Texts();
  Press("确定");
  const int diamonds = me().player->diamond;
  TapAt(844, 126);
  ASSERT_TRUE(person.Sees("恭喜获得", 5)) << Texts();
  person.Wait(1);
  Press("确定");
  EXPECT_EQ(me().player->diamond, diamonds + 30);
  Restart();
  EXPECT_EQ(me().kept.Get<List<int32_t>>("invited.taken"), List<int32_t>{101});
}

TEST_F(PeopleRoad, AFriendIsLookedAtFoughtAndLeft) {
  // Twentyfold attack and health make the victory that the loop below waits for a sure thing.
  for (auto& role : me().extra->fighters) role->attr->attack *= 20, role->attr->maxhp *= 20;
  person.TapThing("FRIENDS");
  ASSERT_TRUE(person.Sees("14/50", 5)) << Texts();
  person.Wait(1);
  TapAt(776, 124);  // the first one's sword
  // The first victory screen leads to the replay, which ends in a victory screen too; from there
  // the way goes back to the friends. Each fight gets up to 200 rounds of half a second, 100
  // seconds in all.
  for (const char* next : {"回放", "返回"}) {
    const auto won = Open("BattleVictoryController");
    for (int taps = 0; taps < 200 && !won(); ++taps) {
      if (Person::Find("跳过")) person.Tap("跳过");
      person.Wait(0.5);
    }
    ASSERT_TRUE(won()) << Texts();
    person.Wait(5);
    Press(next);
  }
  ASSERT_TRUE(person.WaitFor(Open("FriendsController"), 30)) << Texts();
  ASSERT_TRUE(person.Sees("14/50", 5)) << Texts();
  person.Wait(3);
  EXPECT_TRUE(person.WaitFor([] { return Sound::Level() > 0.001f; }, 2)) << "the town's music plays";

  TapAt(240, 112);  // his name
  ASSERT_TRUE(person.Sees("总战力", 5)) << Texts();
  person.Wait(1);
  TapAt(418, 207);  // the first of his team
  ASSERT_TRUE(person.Sees("角色信息", 5)) << Texts();
  person.Wait(1);
  // The friend's card has to step aside for the role's page and come back when that page is
  // closed.
  EXPECT_FALSE(Person::Find("总战力")) << "the card would hide her";
  TapAt(891, 27);
  ASSERT_TRUE(person.Sees("总战力", 5)) << Texts();
  person.Wait(1);
  Press("绝交");
  Press("确定");
  EXPECT_TRUE(person.Sees("13/50", 5)) << Texts();
}
}  // namespace
