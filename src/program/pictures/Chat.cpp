/*
 * Puts chat, mail and announcement screens in place with made-up content. A picture opens its
 * screen first and then queues taps by caption, since a tab or letter can be pressed only once the
 * screen has been built. The speaking pictures go the other way: they hand over their messages
 * before opening what these run across.
 */
#include "battle_screens/BattleStart.h"
#include "engine/Template.h"
#include "entities/Award.h"
#include "entities/PlayerTalkInfo.h"
#include "entities/TalkMessage.h"
#include "features/social/chat/BroadcastController.h"
#include "features/social/chat/ChatController.h"
#include "features/social/chat/UserSpeakController.h"
#include "features/social/mail/EmailController.h"
#include "features/social/mail/MailPanels.h"
#include "hub/MainGameController.h"
#include "program/Pictures.h"
#include "ui/ScreenNamed.h"
#include "ui/UIManager.h"

// What stands in the chat's and the mail box's tabs, and what runs over all screens.
namespace {
void Hub() { UIManager::NextMoudle(New<MainGameController>()); }
void OpenMail(const char* letter = nullptr, const char* tab = nullptr) {
  UIManager::NextMoudle(New<EmailController>());
  // The tab is tapped after TapSoon's own delay and the letter at 2.2, so that the tab's list can
  // be there when the letter is looked for.
  if (tab) TapSoon(tab);
  if (letter) TapSoon(letter, 2.2f);
}
// The marquee, and what somebody says by loudspeaker
void Speak() {
  auto said = New<TalkMessage>();
  said->playerTalkInfo = New<PlayerTalkInfo>();
  // Six hex digits in brackets colour the text after them and [-] ends the colour.
  said->playerTalkInfo->name = "星糖果", said->msg = "[ea5d80]糖果星球家族招新，每天一起打矿场！";
  UserSpeakController::InitUserSpeakData(*said);
  BroadcastController::InitEventNoticeData("恭喜 [ffd978]奶油泡芙[-] 在高级契约中遇见了 [ffa126]月夜魔女[-]！");
}
}  // namespace

PICTURE(chat_league, "league", 3) {
  Hub();
  ChatController::instance().ShowView(ChatController::League);
}
PICTURE(chat_support, "level60", 4) {
  Hub();
  ChatController::instance().ShowView(ChatController::World);
  TapSoon("客服");
}
PICTURE(chat_loudspeaker, "level60", 4) {
  Hub();
  ChatController::instance().ShowView(ChatController::World);
  TapSoon("小喇叭");
}
// The comma runs Speak before Hub, so the messages are already set when the hub goes up.
PICTURE(speaking, "level60", 5) { Speak(), Hub(); }
PICTURE(speaking_sheet, "level60", 5) { Speak(), Hub(), ScreenNamed("ArenaController").Open(); }
PICTURE(speaking_fight, "level60", 12) { Speak(), BattleStart::Gate({.gateId = 10}); }
PICTURE(mail_letter, "level60", 4) { OpenMail("竞技场排名奖励"); }
PICTURE(mail_support, "level60", 4) { OpenMail("Quenna的问候"); }
PICTURE(mail_report, "level60", 4) { OpenMail("战斗失败", "抢夺"); }
PICTURE(mail_pay, "level60", 4) { OpenMail("代付请求", "代付"); }
PICTURE(mail_report_row, "level60", 2) {
  // The row is shown on its own, outside the mail screen, so its record is filled by hand: a
  // defence that can be revenged, with one award.
  auto report = New<PvpRecord>();
  report->type = PvpRecord::TYPE_DEFEND, report->revenge = PvpRecord::CAN_REVENGE, report->name = "星糖果";
  auto piece = New<Award>();
  piece->itemId = 3011, piece->num = 1;
  report->awardlist = {piece};
  Template::Load("UIPrefab/Email/EmailPublicItem")
      ->Clone(UIManager::getGameObject())
      ->Get<EmailPublicItem>()
      ->Show(*report);
}
