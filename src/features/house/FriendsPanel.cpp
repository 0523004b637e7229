/*
 * Fills the sliding panel with one of two lists: friends to visit, loaded page by page, or friends
 * to invite to a repair. For visits, Load asks for the first page and the scroll view calls Fill
 * for each row it shows; a row beyond the loaded friends hides and triggers AskMore, whose answer
 * fills the remembered rows again. Invitations come in one answer and are laid out at once. Both
 * lists use the same row type, and answers come back later through callbacks bound to the panel.
 */
#include "features/house/FriendsPanel.h"

#include "engine/Tween.h"
#include "features/activities/SortBy.h"
#include "features/house/SweepManager.h"
#include "requests/ReqDollHouse.h"
#include "requests/ReqDollHouseEvent.h"
#include "requests/ReqGuide.h"
#include "requests/ReqPlayerFriend.h"
#include "state/GameTool.h"
#include "state/GlobalManager.h"
#include "state/UserInstance.h"
#include "ui/FillGrid.h"
#include "ui/Replies.h"

namespace {
COMPONENT(FriendHouseInfo);
COMPONENT(FriendsPanel);

// The x positions of the panel; kOpen is also what IsOpen compares with, so a slide must end on it
// exactly.
constexpr float kOpen = -300, kShut = -660, kSlide = 0.5f;
constexpr int kPage = 6;

// Built here rather than loaded, so the server's friend count doesn't include this entry.
Rec<PlayerFriendInfo> GameMaster() {
  auto gm = New<PlayerFriendInfo>();
  gm->name = "GM姐姐", gm->playerId = FriendHouseInfo::GmId, gm->head = 19, gm->faceTotal = 3568, gm->faceLevel = 150;
  return gm;
}
}  // namespace

// --- One friend

void FriendHouseInfo::Init(const PlayerFriendInfo& info) {
  // Markup goes off before the text is set, so that brackets or codes in a player's name show as
  // plain text.
  label_name->SetMarkup(false), label_name->SetText(info.name);
  label_face->SetText(info.faceTotal);
  sprite_title->mainTextureLaterNoCache(GameTool::GetFaceTitle(info.sex, info.faceLevel));
  headItem->mainTextureLater(GameTool::GetShowUserHeadIcon(info.head, info.headPlus));
  headItem->Object().SetLocalScale({info.headPlus ? -1 : 1, 1, 1});  // those look the other way
}

void FriendHouseInfo::InitVisit(const PlayerFriendInfo& info) {
  Init(info);
  const int calls = info.playerId == GmId ? 0 : info.sosStatus;
  button_name->SetSprite(calls ? "button_rose_small" : "button_honey_small");
  button_name->SetText(calls == 0 ? "去他家" : calls == 1 ? "SOS" : "呼叫");
  const Ref<TweenScale> pulse = button_name->Get<TweenScale>();
  pulse->SetEnabled(calls > 1);
  // A row is reused for other friends, and a pulse stopped midway would leave its button at an odd
  // size.
  if (calls <= 1) button_name->Object().SetLocalScale(1);
}

// Status 0 means already invited: the button gives way to the sent mark. Invite calls this again
// after a success.
void FriendHouseInfo::InitInvite(const PlayerFriendInfo& info) {
  Init(info);
  button_name->Get<TweenScale>()->SetEnabled(false);
  button_name->SetSprite("button_rose_small");
  button_name->SetText("邀请");
  button_name->Object().SetActive(info.inviteStatus != 0);
  obj_hasSend->SetActive(info.inviteStatus == 0);
}

// --- The panel

bool FriendsPanel::IsOpen() const { return friendTrans->LocalPosition().x == kOpen; }
// Toggles by the present position. Midway x is not kOpen, so a call during a slide heads for open.
void FriendsPanel::Slide() {
  const bool opens = !IsOpen();
  Tween::KillOf(friendTrans.get());
  // A shut panel was switched off when its last slide ended, so it must be on before it moves.
  friendTrans->SetActive(true);
  Tween::MoveLocal(friendTrans.get(), {opens ? kOpen : kShut, friendTrans->LocalPosition().y, 0}, kSlide)
      ->OnDone(On(this, [this] { friendTrans->SetActive(IsOpen()); }));
  obj_mask->SetActive(opens);
  sprite_arrow->SetLocalScale({opens ? 1 : -1, 1, 1});
}
void FriendsPanel::OnClickFriendButton() {
  // Read before Slide begins to change the position. The list is loaded afresh at each opening.
  const bool opens = !IsOpen();
  Slide();
  if (opens) ShowMe(), Load();
}

void FriendsPanel::ShowMe() {
  const UserData& me = *UserInstance::UserData();
  PlayerFriendInfo info;
  info.name = me.name, info.sex = me.sex, info.head = me.head, info.headPlus = me.headPlus;
  info.faceTotal = me.face, info.faceLevel = me.faceLevel;
  item_my->Init(info);
}

// --- Friends: who calls for help comes first, then who has most charm. A row that is still to come waits for its page.

void FriendsPanel::Load() {
  scrollView_friend->SetActive(true), scrollView_invite->SetActive(false);
  pageInfo = New<PageInfo>();
  pageInfo->pageIndex = 1, pageInfo->pageSize = kPage;
  friendList = {GameMaster()}, rows_.clear(), asking_ = false;
  auto first = [this](const Rec<PageInfo>& page, const List<PlayerFriendInfo>& friends) {
    TakePage(page, friends);
    // One more row than the server counts, for the entry put in by hand: 14 friends make 15 rows.
    loopScrollView->Show<FriendHouseInfo>(loopPageItem, page->totalCount + 1,
                                          [this](FriendHouseInfo& row, int index) { Fill(row, index); });
  };
  ReqPlayerFriend(SimpleContext::GetDefault()).QueryFriendListByIndex(On(this, first), pageInfo);
}

void FriendsPanel::TakePage(const Rec<PageInfo>& page, const List<PlayerFriendInfo>& friends) {
  pageInfo = page;
  friendList.Add(friends);
  // Smaller keys come first, so the negated numbers sort downwards: status 2 gives -2 and stands
  // before 0. The whole list is sorted again, so a later page can move friends already shown.
  SortBy(friendList,
         [](auto& f) { return std::tuple(f->playerId != FriendHouseInfo::GmId, -f->sosStatus, -f->faceTotal); });
}

void FriendsPanel::AskMore() {
  // The list is complete once it exceeds the count by that one extra entry: with 14 friends, 7
  // entries ask for more and 15 don't. The flag keeps several empty rows from asking for the same
  // page.
  if (asking_ || friendList.size() > pageInfo->totalCount) return;
  asking_ = true;
  // A copy is advanced, so a refused request leaves pageInfo alone and the next try asks for the
  // same page.
  auto next = New<PageInfo>(*pageInfo);
  ++next->pageIndex;
  auto take = [this](const Rec<PageInfo>& page, const List<PlayerFriendInfo>& friends) {
    // Cleared before the rows are filled, because a row that is still empty calls AskMore again
    // for the following page.
    asking_ = false;
    TakePage(page, friends);
    // Over a copy, since Fill removes and adds entries in rows_.
    for (auto [row, index] : std::vector(rows_))
      if (row) Fill(*row, index);
  };
  auto refused = [this] { asking_ = false; };
  ReqPlayerFriend(WhenRefused(On(this, refused))).QueryFriendListByIndex(On(this, take), next);
}

void FriendsPanel::Fill(FriendHouseInfo& row, int index) {
  // Each row is kept once, with its latest index; the entry from its earlier use and rows that are
  // gone drop out.
  std::erase_if(rows_, [&](auto& r) { return !r.first || r.first.get() == &row; });
  rows_.emplace_back(&row, index);
  const bool there = index < friendList.size();
  row.Object().SetActive(there);
  if (!there) return AskMore();
  row.InitVisit(*friendList[index]);
  // Holds the friend and not the index, which may mean somebody else after the next sort.
  row.button_name->onClick.Set(On(this, [this, info = friendList[index]] { OnClickGoFriendsHome(info); }));
}

void FriendsPanel::OnClickGoFriendsHome(const Rec<PlayerFriendInfo>& info) {
  auto visit = [this, info](const List<DollHouse>& rooms, const List<PlayerRoleGarment>& garments) {
    Slide();
    GlobalManager::GoToDollHouse(rooms, garments, info, false);
  };
  if (info->playerId == FriendHouseInfo::GmId) ReqGuide(StrictContext::GetDefault()).QueryGmHouse(On(this, visit));
  else ReqDollHouse().QueryOthersHouses(On(this, visit), info->playerId);
}

// --- Who can be invited to a repair

void FriendsPanel::InitInviateFriendInfo(int64_t event) {
  // Kept for Invite, which needs it when a button is tapped later.
  tmpEventId = event;
  auto repaired = [] {  // somebody was there already
    if (const auto around = SweepManager::Ins()) around->Ask();
  };
  ReqDollHouseEvent(WhenRefused(On(this, repaired))).InviteList(On(this, &FriendsPanel::ShowInvitations), event);
}
void FriendsPanel::ShowInvitations(const List<PlayerFriendInfo>& list) {
  scrollView_friend->SetActive(false), scrollView_invite->SetActive(true);
  // Slide toggles, so calling it on an open panel would shut it.
  if (!IsOpen()) Slide();
  ShowMe();
  List<PlayerFriendInfo> sorted = list;
  // Those who can still be invited come first, those with status 0 last.
  SortBy(sorted, [](auto& f) { return -f->inviteStatus; });
  FillGrid<FriendHouseInfo>(
      grid_friend, item_friend, sorted,
      [this](FriendHouseInfo& row, const Rec<PlayerFriendInfo>& info) {
        row.InitInvite(*info);
        row.button_name->onClick.Set(On(this, [this, row = Ref(&row), info] { Invite(row, info); }));
      },
      noFriends);
}
void FriendsPanel::Invite(const Ref<FriendHouseInfo>& row, const Rec<PlayerFriendInfo>& info) {
  auto invited = [row, info](bool good) {
    if (good) info->inviteStatus = 0;
    // The row may be gone when the answer comes; the friend's status is updated all the same.
    if (good && row) row->InitInvite(*info);
  };
  ReqDollHouseEvent().Invite(On(this, invited), tmpEventId, info->playerId);
}
