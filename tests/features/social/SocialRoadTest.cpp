/*
 * Follows mail, chat, notices and battle reports from the hub, with the server restarted in the
 * middle of several tests. Touches go through person, while some events are started by a direct
 * request or on the server's side. Results are read from the account, from the client's own lists
 * and from the screen, since each of them can be wrong alone.
 */
#include "engine/Texts.h"
#include "features/social/chat/BroadcastController.h"
#include "features/social/chat/ChatMsgMgr.h"
#include "hub/Road.h"
#include "requests/ReqMall.h"
#include "requests/ReqZubChat.h"
#include "server/game/Luck.h"
#include "server/game/Mails.h"
#include "ui/ScreenNamed.h"

// People, on the road that a player takes, with a restart of the server.
namespace {
struct SocialRoad : Road {
  // The welcome letter is the sign that the mailbox has opened, so a test that calls this again
  // must not have deleted it.
  void OpenMail() {
    person.Tap("邮件");
    ASSERT_TRUE(person.Sees("欢迎来到糖果镇", 5)) << Texts();
    person.Wait(1);
  }
};

TEST_F(SocialRoad, WhatWasTakenFromALetterIsInTheBagAndTheLetterGone) {
  constexpr int kTicket = 17;
  OpenMail();
  person.Tap("竞技场排名奖励");
  ASSERT_TRUE(person.Sees("第128名", 5)) << Texts();
  person.Wait(1);
  const int64_t tickets = me().Count(Award::TYPE_ITEM, kTicket);
  // The letter holds two tickets. The second tap must not take them again, so the count rises by 2
  // and not by 4.
  person.Tap("领取", 2);  // twice, as fast as a finger can
  Confirm();
  EXPECT_EQ(me().Count(Award::TYPE_ITEM, kTicket), tickets + 2);
  EXPECT_FALSE(Person::Find("竞技场排名奖励")) << Texts();

  Restart();
  EXPECT_EQ(me().Count(Award::TYPE_ITEM, kTicket), tickets + 2);
  // The client's bag must agree with the account after it has been loaded anew.
  EXPECT_EQ(UserInstance::GetCountInPack(kTicket), tickets + 2);
  Back();
  OpenMail();
  EXPECT_FALSE(Person::Find("竞技场排名奖励")) << Texts();
}

// It waits while a screen's title stands in its place.
TEST_F(SocialRoad, NothingRunsOverWhatIsWritten) {
  BroadcastController::InitEventNoticeData("小鹿");
  ASSERT_TRUE(person.Sees("小鹿", 15)) << Texts();
  ScreenNamed("GateSlectController").Open();
  ASSERT_TRUE(person.WaitFor(Open("GateSlectController"), 5));
  person.Wait(1);
  // The full eight seconds have to pass without the name; after going back it must still come, so
  // the notice is held and not dropped.
  EXPECT_FALSE(person.Sees("小鹿", 8)) << Texts();
  Back();
  EXPECT_TRUE(person.Sees("小鹿", 5)) << Texts();
}

TEST_F(SocialRoad, APrivateTalkIsStillThereAfterARestart) {
  person.Tap("聊天");
  ASSERT_TRUE(person.Sees("说点什么吧", 5)) << Texts();
  person.Wait(1);
  // The writer of the newest line in the world channel becomes the partner of the private talk.
  const Rec<ChatInfo> last = ChatMsgMgr::chatMsgMgr->worldChatInfos.back();
  person.Tap(last->name);
  ASSERT_TRUE(person.Sees("私聊", 5)) << Texts();
  person.Wait(1);
  person.Tap("私聊");
  person.Wait(1);
  person.TapThing("textInput");
  person.Type("你好呀[ff0000]");
  person.Tap("发送");
  EXPECT_TRUE(person.Sees("你好呀[ff0000]", 5)) << "as it was written\n" << Texts();
  // Leaves time for the partner's reply; the talk then holds two lines, his own and that one.
  person.Wait(6);
  EXPECT_EQ(ChatMsgMgr::chatMsgMgr->GetPrivateChats(last->playerId).size(), 2) << "one answer";

  Restart();
  ChatMsgMgr::chatMsgMgr->chatMsgs.clear();  // as for who starts the game anew
  person.Tap("世界");
  person.Wait(1);
  person.Tap("私聊");
  EXPECT_TRUE(person.Sees("你好呀[ff0000]", 5)) << Texts();
}

TEST_F(SocialRoad, AFriendPaysForWhatHeIsAsked) {
  constexpr int kOffer = 1002, kDrink = 16, kFriend = 10;
  server::Account& other = *local->world.Find(kFriend);
  // One offer costs 50: the first request takes 60 down to 10, and the second finds too little and
  // is refused.
  other.player->diamond = 60;
  for (int i = 0; i < 2; ++i) {
    ReqMall().RequestPay(nullptr, kFriend, kOffer, 1);
    person.Wait(8);
  }
  EXPECT_EQ(other.player->diamond, 10) << "he has paid once, and had not enough for the other one";
  OpenMail();
  const int64_t drinks = me().Count(Award::TYPE_ITEM, kDrink);
  person.Tap("全部领取");
  Confirm();
  // One drink for two requests; the other one comes back as a letter of refusal.
  EXPECT_EQ(me().Count(Award::TYPE_ITEM, kDrink), drinks + 1);
  person.Tap("代付");
  EXPECT_TRUE(person.Sees("代付被拒绝", 2)) << Texts();
}

TEST_F(SocialRoad, TheMarqueeTellsOfRareCharactersOnly) {
  constexpr int kCommon = 3010, kRare = 3120;
  // Both cards are told in the same way, so the single entry in the notice list shows that the
  // common one was left out.
  for (int card : {kCommon, kRare}) server::Luck::Tell(*local->world.Find(10), "高级契约", card);
  EXPECT_TRUE(person.Sees("遇见了", 10)) << Texts();
  EXPECT_EQ(UserInstance::instance->EventNoticeList.size(), 1);
}

TEST_F(SocialRoad, WhoIsShieldedIsNotHeardAnyMore) {
  List<ChatInfo> lines;
  // Fills lines through a callback that holds it by reference; the wait lets the answer arrive
  // before lines is read.
  auto ask = [&] {
    ReqZubChat().QueryChatWordRecords([&](const List<ChatInfo>& all) { lines = all; });
    person.Wait(1);
  };
  ask();
  const int all = lines.size();
  ReqZubChat().ShieldPlayer(nullptr, lines[0]->playerId);
  ask();
  // One line fewer fits only while the shielded player has written a single line of the list.
  EXPECT_EQ(lines.size(), all - 1);
  Restart();
  ask();
  EXPECT_EQ(lines.size(), all - 1);
}

// Robbed of something, he sees the fight again, takes the thing back, and has his revenge once.
struct ReportRoad : Journey {
  ReportRoad() : Journey(Whole) {}
  void SetUp() override { Journey::SetUp(), Begin("level60"); }
  // Looked up anew on each call, so that after a restart the record comes from the account as it
  // was loaded again.
  Rec<PvpRecord> Report() {
    return server::Mails::Reports(me()).Find([](auto& r) { return r->type == PvpRecord::TYPE_DEFEND; });
  }
  void OpenReport() {
    ASSERT_TRUE(person.Sees("抢夺", 20)) << Texts();
    person.Tap("抢夺");
    person.Wait(1);
    person.Tap("战斗失败");
    ASSERT_TRUE(person.Sees("回放", 5)) << Texts();
    person.Wait(1);
  }
  void WatchBattle() {
    // Taps the top of the screen every half second, and on every tenth round the skip button if it
    // is there. It gives up after 400 rounds, about 200 seconds, without failing by itself.
    for (int taps = 0; taps < 400 && !Person::Find("返回"); ++taps) {
      if (taps % 10 == 9 && Person::Find("跳过")) person.Tap("跳过");
      else person.TapAt({480, 60});
      person.Wait(0.5);
    }
    person.Wait(5);
  }
};
TEST_F(ReportRoad, RevengeTakesBackWhatWasLost) {
  // Makes the revenge a victory. The replay still ends in defeat, because it shows the fight as it
  // was recorded.
  for (auto& role : me().extra->fighters) role->attr->attack *= 20, role->attr->maxhp *= 20, role->attr->defence *= 20;
  person.Tap("邮件");
  OpenReport();
  person.Tap("回放");
  WatchBattle();
  EXPECT_TRUE(Open("BattleFailController")()) << "he sees it from his side: " << Texts();
  person.Tap("返回");
  // The report keeps the id of the stolen thing as text; the count is taken before the revenge so
  // that the one piece won back can be seen.
  const int piece = ::Texts::ToInt(Report()->extra);
  const int64_t before = me().Count(Award::TYPE_ITEM, piece);
  OpenReport();
  person.Tap("战力+10%");
  WatchBattle();
  EXPECT_EQ(me().Count(Award::TYPE_ITEM, piece), before + 1);
  person.Tap("返回");
  EXPECT_TRUE(person.Sees("已复仇", 20)) << Texts();
  Restart();
  EXPECT_EQ(Report()->revenge, PvpRecord::ALEADY_REVENGE);
  EXPECT_EQ(me().Count(Award::TYPE_ITEM, piece), before + 1);
}
}  // namespace
