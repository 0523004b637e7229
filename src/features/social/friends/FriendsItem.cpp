/*
 * Fills one row of the friends' screen and carries out its clicks. InitView stores the player's
 * record and the view, and UpdateButtons derives what is shown from the states in that record and
 * the open tab. Replies about energy, applying and rejecting write the new state into the record
 * and then have the buttons set again. Accepting a player has the view reload instead, while
 * fights and visits lead away from the screen.
 */
#include "features/social/friends/FriendsItem.h"

#include "battle_screens/BattleStart.h"
#include "engine/WidgetTween.h"
#include "entities/BattlePosInfo.h"
#include "entities/DollHouse.h"
#include "entities/PlayerFriendConst.h"
#include "entities/PlayerRoleGarment.h"
#include "features/social/friends/FriendsView.h"
#include "features/social/OtherPlayerInfoController.h"
#include "requests/ReqDollHouse.h"
#include "requests/ReqPlayerFriend.h"
#include "state/GameTool.h"
#include "ui/MessageController.h"

namespace {
COMPONENT(FriendsItem);
using Is = PlayerFriendConst;
constexpr int kUrgent = 2;  // a call for help that beats like a heart
}  // namespace

// Has to come before the other methods, which use the record and the view without a test.
void FriendsItem::InitView(const Rec<PlayerFriendInfo>& player, FriendsView& view) {
  info = player, friendView = Ref<FriendsView>(&view);
  lbName->SetMarkup(false), lbName->SetText(info->name);
  lbLevel->SetText("Lv." + std::to_string(info->level));
  spIcon->mainTextureLater(GameTool::GetShowUserHeadIcon(info->head, info->headPlus));
  // From a headPlus of 1 the picture is a fifth larger and mirrored by the negative x. The other
  // case sets the scale back, as the row may have shown such a picture before.
  spIcon->Object().SetLocalScale(info->headPlus >= 1 ? glm::vec3(-1.2f, 1.2f, 1.2f) : glm::vec3(1));
  UpdateButtons();
}

void FriendsItem::UpdateButtons() {
  const PlayerFriendInfo& i = *info;
  const auto tab = friendView->clickType;
  const bool isFriend = tab == FriendsView::Friends;
  friendButtons->SetActive(isFriend);
  goSos->SetActive(isFriend && i.sosStatus != 0);
  // Other calls for help are shown without the beat.
  goSos->Get<TweenScale>()->SetEnabled(i.sosStatus == kUrgent);
  // Once the day's count has reached kEnergyADay, unclaimed energy has no button. A row notices
  // this only when its buttons are set again.
  const bool mayTake = friendView->curGetEnergyCount() < FriendsView::kEnergyADay;
  goBtnGetEnergy->SetActive(isFriend && i.receiveState == Is::EGS_UNCLAIMED && mayTake);
  goEnergyGeted->SetActive(isFriend && i.receiveState == Is::EGS_RECEIVE);
  goBtnGiveEnergy->SetActive(isFriend && i.giveState == Is::ERS_CAN);
  goEnergyGived->SetActive(isFriend && i.giveState == Is::ERS_ALREADY);
  // Button and mark take turns: STATE_APPLY hides the one and shows the other.
  goBtnAddFriend->SetActive(tab == FriendsView::AddFriend && i.state != Is::STATE_APPLY);
  goApplied->SetActive(tab == FriendsView::AddFriend && i.state == Is::STATE_APPLY);
  // Whatever the state, so that a player who was rejected can still be accepted.
  goBtnPass->SetActive(tab == FriendsView::AccostFriend);
  goBtnReject->SetActive(tab == FriendsView::AccostFriend && i.state == Is::STATE_PENDING);
  goRejected->SetActive(tab == FriendsView::AccostFriend && i.state == Is::STATE_REJECT);
}

void FriendsItem::OnClickIcon() {
  // Bound to the view and holding the id by value, so it removes the right player even if this row
  // shows another by then.
  auto left = On(friendView.get(), [view = friendView, id = info->playerId] { view->RemoveRow(id); });
  GlobalManager::instance->otherPlyerInfoController->ShowOtherPlayerInfo(info->playerId, left);
}
void FriendsItem::OnClickSendItem() { friendView->ShowGifts(info->playerId); }

void FriendsItem::OnClickPvp() {
  // The id is taken at the click, so the line-ups stay with the player who was challenged.
  auto begin = [id = info->playerId](const Rec<BattlePosInfo>& lineUps) {
    lineUps->progressId = id;  // by which its waves are asked for
    BattleStart::Enter({.type = RoleExecuteType::PVP_FREND_PK, .lineUps = lineUps});
  };
  ReqPlayerFriend().StartFight(On(this, begin), info->playerId);
}

void FriendsItem::OnClickDollHouse() {
  auto visit = [owner = info](const List<DollHouse>& houses, const List<PlayerRoleGarment>& garments) {
    // Without a house there is only a message, and the scene stays.
    if (houses.empty()) return Dialog().Show("对方没有娃娃屋！");
    GlobalManager::GoToDollHouse(houses, garments, owner, false);
  };
  ReqDollHouse().QueryOthersHouses(On(this, visit), info->playerId);
}

// --- What changes the row. A reply belongs to the player for whom it was asked, whoever the row shows by then.

void FriendsItem::OnClickGetEnergy() {
  // The record is changed and the view's count told before UpdateButtons runs, which reads both.
  // The view is tested, as it may have gone.
  auto took = [view = friendView, player = info](bool done) {
    if (!done) return;
    player->receiveState = Is::EGS_RECEIVE;
    if (view) view->SetGetEnergyCount(1);
  };
  // Energy, rejecting and accepting are asked for with the record's id, but applying, fights and
  // visits with playerId; keep the two apart.
  ReqPlayerFriend().GetEnergy(On(this, took, &FriendsItem::UpdateButtons), info->id);
}
void FriendsItem::OnClickGiveEnergy() {
  auto gave = [player = info](bool done) {
    if (done) player->giveState = Is::ERS_ALREADY;
  };
  ReqPlayerFriend().GiveEnergy(On(this, gave, &FriendsItem::UpdateButtons), info->id);
}
void FriendsItem::OnClickAddFriend() {
  // When the view says that it is full, nothing is sent and the row stays as it is.
  if (friendView->IsFull()) return;
  auto applied = [player = info](bool done) {
    if (done) player->state = Is::STATE_APPLY;
  };
  ReqPlayerFriend().Accost(On(this, applied, &FriendsItem::UpdateButtons), info->playerId);
}
void FriendsItem::OnClickReject() {
  auto rejected = [player = info](bool done) {
    if (done) player->state = Is::STATE_REJECT;
  };
  auto show = [this](bool done) {
    UpdateButtons();
    // Has to follow UpdateButtons, which shows this button for everyone on the tab; a later call
    // of it brings the button back.
    if (done) goBtnPass->SetActive(false);  // until the list is loaded again: who has changed his mind finds him there
  };
  ReqPlayerFriend().Reject(On(this, rejected, show), info->id);
}
void FriendsItem::OnClickPass() {
  if (friendView->IsFull()) return;
  auto accepted = [this](bool done) {
    // No state is written here: the reloaded list shows the outcome.
    if (done) friendView->Reload();
  };
  ReqPlayerFriend().Agree(On(this, accepted), info->id);
}
