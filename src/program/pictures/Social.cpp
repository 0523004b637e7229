#include "features/social/chat/ChatController.h"
#include "features/social/friends/FriendsController.h"
#include "features/social/mail/EmailController.h"
#include "features/social/OtherPlayerInfoController.h"
#include "features/social/profile/ArmyInformationController.h"
#include "hub/MainGameController.h"
#include "program/Pictures.h"
#include "ui/UIManager.h"

// Chat, friends, mail, and players' pages.
namespace {
void Hub() { UIManager::NextMoudle(New<MainGameController>()); }
}  // namespace

PICTURE(player_card, "level60", 2) {
  Hub();
  GlobalManager::instance->otherPlyerInfoController->ShowOtherPlayerInfo(42);
}
PICTURE(chat, "level60", 2) {
  Hub();
  ChatController::instance().ShowView(ChatController::World);
}
PICTURE(friends, "level60", 2) { UIManager::NextMoudle(New<FriendsController>()); }
PICTURE(mail, "level60", 2) { UIManager::NextMoudle(New<EmailController>()); }
PICTURE(chat_private, "level60", 3) {
  Hub();
  auto partner = New<ChatInfo>();
  partner->playerId = 42, partner->name = "星河睡不醒", partner->headId = 5,
  partner->type = ChatInfo::CHAT_TYPE_PRIVATE;
  ChatController::instance().ShowPartner(partner, {});
}
PICTURE(profile, "level60", 2) {
  Hub();
  UIManager::NextMoudleForNewWin(New<ArmyInformationController>());
}
PICTURE(profile_titles, "level60", 2) {
  Hub();
  auto page = New<ArmyInformationController>();
  page->defalutPanel = ArmyInformationController::kTitles;
  UIManager::NextMoudleForNewWin(page);
}
PICTURE(profile_charm, "level60", 2) {
  Hub();
  auto page = New<ArmyInformationController>();
  page->IsFromPetPreFightPanel = true;
  UIManager::NextMoudleForNewWin(page);
}
