/*
 * Covers the same social features in smaller steps, partly by touch and partly by calling the
 * controllers, the message store and the server's functions directly. Social supplies the short
 * helpers, and each test begins with its own prepared player. Chat lines reach the screen by way
 * of ChatMsgMgr, so several tests put lines in there or count what it holds. Game time is moved on
 * by Loop::StepFor or person.Wait, which the delays, answers and reconnections need in order to
 * happen.
 */
#include "features/social/chat/BroadcastController.h"
#include "features/social/chat/ChatController.h"
#include "features/social/chat/ChatMsgMgr.h"
#include "features/social/chat/ChatRows.h"
#include "features/social/chat/UserSpeakController.h"
#include "features/social/profile/ProfilePanels.h"
#include "hub/Road.h"
#include "hub/UIMainGameTeam.h"
#include "hub/UIMainGameView.h"
#include "requests/ReqPlayerDecoration.h"
#include "requests/ReqZubChat.h"
#include "server/game/Days.h"
#include "server/game/Leagues.h"
#include "server/game/Mails.h"

// People: friends, mail, the chat and the player's own page, as he uses them.
namespace {
struct Social : Journey {
  // The result of the tap is not checked here; a text that was not there shows itself in the
  // expectations that follow.
  void Press(const std::string& text, double seconds = 1) {
    person.Tap(text);
    person.Wait(seconds);
  }
  // Looks once at the present screen, unlike person.Sees, which is given a time to wait; whatever
  // is expected must have been waited for already.
  static bool Sees(const std::string& text) { return static_cast<bool>(Person::Find(text)); }
};

TEST_F(Social, WhatLiesInAMailIsTakenOnce) {
  Begin("level60");
  const int64_t diamonds = me().player->diamond;
  Press("邮件", 2);
  EXPECT_TRUE(Sees("竞技场排名奖励")) << Texts();
  Press("全部领取");
  EXPECT_EQ(me().player->diamond, diamonds + 300);
  // The client's copy has to follow the account, or the screens would show the old sum.
  EXPECT_EQ(UserInstance::UserData()->diamond, diamonds + 300);
  Press("确定");
  // Emptied letters stay in the list until they are deleted, so the hint to open one is still
  // right here. Once none is left, the words for an empty box take its place.
  EXPECT_FALSE(Person::CanTap("全部领取"));
  EXPECT_TRUE(Sees("点开一封信看看吧")) << Texts();
  Press("全部删除");
  EXPECT_FALSE(Sees("竞技场排名奖励"));
  EXPECT_TRUE(Sees("这里空空的")) << Texts();
  EXPECT_FALSE(Sees("点开一封信看看吧")) << "there is none";
}

// A friend's wish is paid once, and the thing goes to him, not to the payer.
TEST_F(Social, WhoeverPaysForAFriendPaysOnce) {
  Begin("level60");
  const int64_t diamonds = me().player->diamond;
  Press("邮件", 2);
  Press("代付");
  Press("代付请求");
  Press("代付");
  EXPECT_EQ(me().player->diamond, diamonds - 60) << Texts();
  EXPECT_FALSE(Sees("代付请求")) << Texts();
  // The thanks go to the friend with id 10 and carry the thing itself, so the payer loses 60
  // diamonds and gets nothing.
  const Rec<Mail> thanks = server::Mails::Of(*local->world.Find(10)).back();
  EXPECT_EQ(thanks->mailType, Mail::TYPE_REQUEST_PAY_APPROVE);
  EXPECT_EQ(thanks->awardlist[0]->itemId, 13);
}

TEST_F(Social, AStrangerBecomesAFriendAndGivesEnergy) {
  Begin("level60");
  Press("好友", 2);
  EXPECT_TRUE(Sees("14/50")) << Texts();
  Press("添加");
  Press("加好友");
  EXPECT_TRUE(Sees("已申请"));
  // The stranger needs a few seconds to accept; then fourteen friends have become fifteen.
  person.Wait(6);
  TapAt(81, 105);  // the tab: the page is called 好友 as well
  person.Wait(1);
  EXPECT_TRUE(Sees("15/50")) << Texts();
  const int energy = me().player->energy;
  Press("全部领取");
  EXPECT_EQ(me().player->energy, energy + 15);
  EXPECT_TRUE(Sees("15/20")) << Texts();
  Press("全部赠送");
  EXPECT_TRUE(Sees("已赠送"));
}

// To all, also beyond what the list has loaded; and it is there for who begins his day later.
TEST_F(Social, EnergyReachesEveryFriend) {
  Play("level60");
  server::Account& late = local->world.Add("late");
  // He gets his own Player and PlayerExtra, copied from the prepared player's, and then his own id
  // and name, so that the two are told apart.
  late.player = New<Player>(*me().player), late.extra = New<PlayerExtra>(*me().extra);
  late.player->playerId = late.id, late.player->name = "晚来的";
  // Writes the relation on one side only, so a mutual friendship takes two calls. The returned
  // record is the one in the list, which lets the test watch it change.
  auto befriend = [](server::Account& who, int64_t id) {
    auto relation = New<PlayerFriendInfo>();
    relation->playerId = id, relation->id = static_cast<int32_t>(id);
    relation->state = PlayerFriendConst::STATE_FRIEND;
    relation->giveState = PlayerFriendConst::ERS_CAN;
    who.kept.Get<List<PlayerFriendInfo>>("friends").push_back(relation);
    return relation;
  };
  // The ids 11, 16 and so on up to 56 add ten relations.
  for (int64_t other = 11; other < 61; other += 5) befriend(me(), other);  // beyond the fourteen that he has
  befriend(me(), late.id);
  const Rec<PlayerFriendInfo> his = befriend(late, id);
  // His day is begun now and again after the gift. The second beginning sets up a new day and must
  // keep the energy that came before it, still unclaimed.
  server::Days::Begin(late);
  // One day later everybody can be given energy once more.
  Clock::SetDevice(Clock::DeviceMs() + server::Days::kDay, Clock::DeviceZone());
  OpenHub();
  Press("好友", 2);
  Press("全部赠送");
  for (auto& f : me().kept.Get<List<PlayerFriendInfo>>("friends"))
    if (f->state == PlayerFriendConst::STATE_FRIEND) EXPECT_EQ(f->giveState, PlayerFriendConst::ERS_ALREADY) << f->id;
  server::Days::Begin(late);
  EXPECT_EQ(his->receiveState, PlayerFriendConst::EGS_UNCLAIMED);
}

TEST_F(Social, AnsweredPrivatelyAndShielded) {
  Begin("level60");
  constexpr int64_t kWho = 42;
  auto partner = New<ChatInfo>();
  partner->playerId = kWho, partner->name = "谁", partner->type = ChatInfo::CHAT_TYPE_PRIVATE;
  ChatController::instance().ShowPartner(partner, {});
  Loop::StepFor(1);
  ReqZubChat().SendChatForPrivate(nullptr, kWho, ChatInfo::CHAT_CONTENT_TYPE_CONTENT, "你好[ff0000]");
  Loop::StepFor(1);
  EXPECT_TRUE(Sees("你好[ff0000]")) << "as it was written";
  Loop::StepFor(5);
  ChatMsgMgr& chats = *ChatMsgMgr::chatMsgMgr;
  // His own line and the partner's reply; shielding the partner then empties the whole talk.
  EXPECT_EQ(chats.GetPrivateChats(kWho).size(), 2) << "one answer";
  auto shielded = New<SuperPlayerInfo>();
  shielded->extral = std::to_string(kWho);
  chats.AddShieldPlayer(shielded);
  EXPECT_TRUE(chats.GetPrivateChats(kWho).empty());
}

TEST_F(Social, WhoHasSpokenWaitsAMoment) {
  Begin("league");
  ChatController::instance().ShowView(ChatController::League);
  Loop::StepFor(1);
  const auto feeling = UIManager::getGameObject()->GetAllInChildren<Emote>().back();
  // The same feeling is sent two times without a step between. The second is held back by the
  // waiting time, so the channel ends with two lines: one feeling and one answer.
  feeling->Get<TapArea>()->Clicked({});
  feeling->Get<TapArea>()->Clicked({});
  EXPECT_TRUE(Sees("3s后可继续发言")) << Texts();
  // Eight seconds outlast the three of the waiting time and leave room for the answer.
  Loop::StepFor(8);
  EXPECT_FALSE(Sees("后可继续发言")) << Texts();
  EXPECT_EQ(ChatMsgMgr::chatMsgMgr->leagueChatInfos.size(), 2) << "his, once, and an answer";
}

// What the server refuses, or never gets, is not lost: it stands in the field until it was said.
TEST_F(Social, ALineIsSaidOrStaysInTheField) {
  using server::Instead;
  Begin("level60");
  ChatController::instance().ShowView(ChatController::World);
  Loop::StepFor(1);
  auto field = UIManager::getGameObject()->GetAllInChildren<InputField>().back();
  auto said = [] { return ChatMsgMgr::chatMsgMgr->worldChatInfos.back()->content; };
  field->SetText("谁来帮我");
  // Next decides the fate of the coming call of this name. After a refusal the words stay in the
  // field, and no waiting time may start, since nothing was said.
  local->game.Next("G:ZubChatHandle.SendChatForWorld", Instead::Refuse, 10151);
  Press("发送");
  EXPECT_TRUE(Sees("谁来帮我") && !Sees("后可继续发言")) << Texts();
  local->game.Next("G:ZubChatHandle.SendChatForWorld", Instead::Never);
  // No answer ever comes, so the wait has to be long enough for the client to give up and offer a
  // retry.
  Press("发送", 20);
  ASSERT_TRUE(Sees("网络中断，是否重试")) << Texts();
  EXPECT_EQ(field->Text(), "谁来帮我");
  // Confirming sends the same line again, this time with success, and only now is the field
  // emptied.
  Press("确定", 2);
  EXPECT_EQ(field->Text(), "");
  EXPECT_EQ(said(), "谁来帮我");

  // While the connection is lost somebody speaks.
  local->game.CloseAll();
  // Copied from the newest line and made one unit later, so that it counts as newer. It goes
  // straight into the server's list while no connection is open, so the client can get it only by
  // catching up after it has reconnected.
  auto line = New<ChatInfo>(*ChatMsgMgr::chatMsgMgr->worldChatInfos.back());
  line->content = "有人吗", ++line->time;
  local->world.kept.Get<List<ChatInfo>>("chat.world").push_back(line);
  Loop::StepFor(12);
  EXPECT_EQ(said(), "有人吗");
  EXPECT_TRUE(Sees("有人吗")) << Texts();
}

TEST_F(Social, ChannelsKeepTheirLastLines) {
  Play("level60");
  ChatMsgMgr& chats = *ChatMsgMgr::chatMsgMgr;
  // Sixty lines of each type are more than a channel keeps. The two public lists checked below
  // stand at 51 afterwards, the private talk at 50.
  for (int i = 0; i < 60; ++i)
    for (int type : {0, 1, 2, 3, 4, 5}) {
      auto line = New<ChatInfo>();
      line->type = type, line->playerId = 7, line->extral = std::to_string(id), line->time = i;
      chats.SychronizedPushChat(line);
    }
  EXPECT_EQ(chats.worldChatInfos.size(), 51);
  EXPECT_EQ(chats.leagueChatInfos.size(), 51);
  EXPECT_EQ(chats.GetPrivateChats(7).size(), 50);
}

TEST_F(Social, AnotherLeagueHasItsOwnTalk) {
  Begin("league");
  auto open = [] { ChatController::instance().ShowView(ChatController::League), Loop::StepFor(1); };
  open();
  ChatMsgMgr& chats = *ChatMsgMgr::chatMsgMgr;
  // Runs once more than MIN_RECORDS, so the channel holds more lines than that number.
  for (int i = 0; i <= ChatMsgMgr::MIN_RECORDS; ++i) {
    auto line = New<ChatInfo>();
    line->type = ChatInfo::CHAT_TYPE_LEAGUE, line->playerId = 7, line->content = "只说给自己人听";
    chats.SychronizedPushChat(line);
  }
  open();
  // Seeing the line first gives its absence after the change of league a meaning.
  ASSERT_TRUE(Sees("只说给自己人听")) << Texts();
  server::Leagues::Leave(me());
  server::Leagues::Join(me(), *server::Leagues::All(local->world).front());
  Loop::StepFor(1);
  open();
  EXPECT_FALSE(Sees("只说给自己人听")) << Texts();
}

TEST_F(Social, DeedsRunThreeTimesAndNoticesComeFirst) {
  Play("level60");
  BroadcastController::InitEventNoticeData("甲");
  BroadcastController::InitEventNoticeData("乙");
  // Each notice is played and handed back until none is left. The order shows that they alternate,
  // and that each of the two comes three times.
  std::string shown;
  while (auto next = BroadcastController::FindCurShowEventNotice()) shown += next->Content, next->PlayOver();
  EXPECT_EQ(shown, "甲乙甲乙甲乙");
  auto notice = New<Notice>();
  notice->xtype = Notice::XTYPE_IMMEDIATELY, notice->delaySecond = 60;
  // Times are in milliseconds: the notice begins in 5 seconds and lasts for 100. It is not due at
  // once, but is after 6 seconds; once played, its delay of 60 seconds holds it back.
  notice->startTime = UserInstance::GetServerTime() + 5000, notice->endTime = notice->startTime + 100'000;
  BroadcastController::InitSystemNoticeData({notice});
  EXPECT_FALSE(BroadcastController::FindMostShowNotice());
  Loop::StepFor(6);
  auto due = BroadcastController::FindMostShowNotice();
  ASSERT_TRUE(due);
  due->PlayOver();
  EXPECT_FALSE(BroadcastController::FindMostShowNotice()) << "it waits for its next time";
}

// The bar is there only while its words are, and one runs after the other.
TEST_F(Social, WhatRunsOverTheScreensTakesTurns) {
  Play("level60");
  TalkMessage spoken;
  spoken.playerTalkInfo = New<PlayerTalkInfo>();
  // The name's brackets are looked for on the screen as they were typed, while the message is
  // looked for without its colour.
  spoken.playerTalkInfo->name = "[b]小鹿", spoken.msg = "[ea5d80]大家好";
  UserSpeakController::InitUserSpeakData(spoken);
  BroadcastController::InitEventNoticeData("恭喜");
  OpenHub();
  // Gathers one letter per change, s for speech, d for the deed and a blank for neither; both must
  // turn up within 28 seconds, and never in the same look.
  std::string seen;
  for (int i = 0; i < 28; ++i) {
    const bool speaks = Sees("[b]小鹿 :") && Sees("大家好"), deed = Sees("恭喜");
    EXPECT_FALSE(speaks && deed) << Texts();
    const char now = speaks ? 's' : deed ? 'd' : ' ';
    if (seen.empty() || seen.back() != now) seen += now;
    Loop::StepFor(1);
  }
  EXPECT_NE(seen.find('s'), seen.npos) << seen;
  EXPECT_NE(seen.find('d'), seen.npos) << seen;
}

TEST_F(Social, AnotherBackgroundIsAnotherStage) {
  Begin("level60");
  const auto hub = UIMainGameView::Instance();
  // Kept from before the change, to prove that the hub has built another stage and not repainted
  // the old one.
  const Ref<SceneObject> stage = hub->MangerTeam;
  hub->OnClickArmyInformation();
  Loop::StepFor(1);
  Press("背景");
  Press("樱花车站");
  Press("确定", 3);
  EXPECT_EQ(me().player->bg, 2);
  // The prepared player starts with 30000 diamonds, and this background costs 300.
  EXPECT_EQ(me().player->diamond, 30000 - 300);
  EXPECT_NE(hub->MangerTeam, stage);
  // The new stage must not stand empty: at least one place has to hold somebody.
  EXPECT_TRUE(std::ranges::any_of(hub->teamObj->teamPosList, [](auto& place) { return place->ChildCount() > 0; }));
  // Latin letters count one and Chinese characters two, so the second name makes 2 + 2 + 1 + 1 =
  // 6. The underscore counts two as well.
  int kinds[] = {ModifyNickName::LengthOf("abcdefghijkl"), ModifyNickName::LengthOf("小桃ab"),
                 ModifyNickName::LengthOf("_")};
  EXPECT_EQ(kinds[0], 12);
  EXPECT_EQ(kinds[1], 6);
  EXPECT_EQ(kinds[2], 2);
}
}  // namespace
