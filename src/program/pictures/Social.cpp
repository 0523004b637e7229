/*
 * Opens chat, friends, mail and player pages. Many entries push the hub first and lay the page or
 * card over it. To reach an inner panel, Page and Friends push their screen and start the shared
 * Press routine, which waits and then runs a given action on the screen's view. That action is
 * either a click handler passed as a member pointer or a lambda that works the view.
 */
#include "entities/Player.h"
#include "features/social/chat/ChatController.h"
#include "features/social/friends/FriendsView.h"
#include "features/social/mail/EmailController.h"
#include "features/social/OtherPlayerInfoController.h"
#include "features/social/profile/ArmyInformationView.h"
#include "features/social/profile/ShareController.h"
#include "hub/MainGameController.h"
#include "program/Pictures.h"
#include "state/PersistInstance.h"
#include "state/UserInstance.h"
#include "ui/HeadInfo.h"
#include "ui/UIManager.h"

// Chat, friends, mail, and players' pages.
namespace {
void Hub() { UIManager::NextMoudle(New<MainGameController>()); }

// A screen with one of its panels, as a tap on a button shows it.
template <class View>
Routine Press(Rec<EasyBaseController<View>> screen, std::function<void(View&)> open) {
  // The routine holds the screen and the action by value, so both live through this wait. The view
  // is dereferenced only afterwards, when the pushed screen has had time to build it.
  co_await Seconds(1.5);
  open(*screen->view);
}
// The member pointer converts to the std::function that Press expects, called with the view as its
// object. Any parameterless handler of the view can be passed.
void Page(void (ArmyInformationView::*open)()) {
  Hub();
  auto page = New<ArmyInformationController>();
  // The page is created here and kept by the routine, so Press works on the same screen that was
  // pushed, not on another found by searching.
  UIManager::NextMoudleForNewWin(page);
  PersistInstance::Instance().StartRoutine(Press<ArmyInformationView>(page, open));
}
void Friends(std::function<void(FriendsView&)> open) {
  auto friends = New<FriendsController>();
  UIManager::NextMoudle(friends);
  PersistInstance::Instance().StartRoutine(Press<FriendsView>(friends, open));
}
}  // namespace

PICTURE(player_card, "level60", 2) {
  Hub();
  GlobalManager::instance->otherPlyerInfoController->ShowOtherPlayerInfo(42);
}
// Clicks the first head icon whose object carries the team field name, then ends. Heads without a
// tap area are skipped, and if none fits nothing happens.
static Routine PressHead() {
  co_await Seconds(1.5);
  for (auto& head : UIManager::getGameObject()->GetAllInChildren<HeadInfo>())
    if (auto tap = head->Object().Get<TapArea>(); tap && tap->Object().field == "goTeamHeadIcon")
      co_return tap->Clicked({});
}
PICTURE(player_card_role, "level60", 4) {
  Hub();
  GlobalManager::instance->otherPlyerInfoController->ShowOtherPlayerInfo(42);
  // Started after the card is requested; the routine's own wait gives its heads time to appear.
  PersistInstance::Instance().StartRoutine(PressHead());
}
PICTURE(chat, "level60", 2) {
  // The hub goes first, as the chat is shown through its own instance and not pushed as a screen
  // here.
  Hub();
  ChatController::instance().ShowView(ChatController::World);
}
PICTURE(friends, "level60", 2) { UIManager::NextMoudle(New<FriendsController>()); }
PICTURE(friends_add, "level60", 3) {
  // Sets the toggle directly, which stands in for a tap on that tab.
  Friends([](FriendsView& view) { view.toggleList[FriendsView::AddFriend]->Set(true); });
}
PICTURE(friends_asking, "level60", 3) {
  Friends([](FriendsView& view) { view.toggleList[FriendsView::AccostFriend]->Set(true); });
}
PICTURE(friends_gifts, "level60", 3) {
  Friends([](FriendsView& view) { view.ShowGifts(2); });
}
PICTURE(friends_full, "level60", 3) {
  // The purchase panel is given the view itself, so it can reach back to the friends list.
  Friends([](FriendsView& view) { view.buyFriendCeiling->Show(view); });
}
PICTURE(invite, "level60", 2) { UIManager::NextMoudle(New<ShareController>()); }
PICTURE(mail, "level60", 2) { UIManager::NextMoudle(New<EmailController>()); }
PICTURE(chat_private, "level60", 3) {
  Hub();
  auto partner = New<ChatInfo>();
  // The chat partner is made up on the spot with the fields for a private talk: id, name, head and
  // type.
  partner->playerId = 42, partner->name = "星河睡不醒", partner->headId = 5,
  partner->type = ChatInfo::CHAT_TYPE_PRIVATE;
  ChatController::instance().ShowPartner(partner, {});
}
PICTURE(profile, "level60", 2) {
  Hub();
  UIManager::NextMoudleForNewWin(New<ArmyInformationController>());
}
PICTURE(profile_wide_name, "level60", 2) {  // the widest one that a player may have
  // The name is kept in two places, the user data and its player record, and both are changed
  // before any screen reads them.
  UserInstance::UserData()->player->name = UserInstance::UserData()->name = "WWWWWWWWWWWW";
  Hub();
  UIManager::NextMoudleForNewWin(New<ArmyInformationController>());
}
PICTURE(player_card_friend, "level60", 2) {
  Hub();
  GlobalManager::instance->otherPlyerInfoController->ShowOtherPlayerInfo(12);
}
PICTURE(profile_titles, "level60", 2) {
  Hub();
  auto page = New<ArmyInformationController>();
  // Chosen before the window opens, so the page starts on the titles without a simulated tap.
  page->defalutPanel = ArmyInformationController::kTitles;
  UIManager::NextMoudleForNewWin(page);
}
PICTURE(profile_charm, "level60", 2) {
  Hub();
  auto page = New<ArmyInformationController>();
  // Makes the page behave as if it had been opened from the pet panel, and must be set before the
  // push.
  page->IsFromPetPreFightPanel = true;
  UIManager::NextMoudleForNewWin(page);
}
PICTURE(profile_heads, "level60", 3) { Page(&ArmyInformationView::OnClickChangeImageButton); }
PICTURE(profile_frames, "level60", 3) { Page(&ArmyInformationView::OnClickChangeHeadBgButton); }
PICTURE(profile_backgrounds, "level60", 3) { Page(&ArmyInformationView::OnClickChangeBgButton); }
PICTURE(profile_settings, "level60", 3) { Page(&ArmyInformationView::OnClickSystemConfigButton); }
PICTURE(profile_code, "level60", 3) { Page(&ArmyInformationView::OnClickConvertCodeButton); }
PICTURE(profile_name, "level60", 3) { Page(&ArmyInformationView::OnClickModifyNickNameButton); }
PICTURE(profile_sex, "level60", 3) { Page(&ArmyInformationView::OnClickModifySexButton); }
