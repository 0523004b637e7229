/*
 * Drives one scrolling list for three tabs: friends, who load page by page, and recommended
 * players and applications, which arrive whole. UpdateData sets up a tab and sends its query; the
 * reply fills shown, and Show then has Fill draw the rows. A row beyond the end of shown calls
 * AskMore, whose reply passes through TakePage and FillAgain. Counters and red points live in the
 * shared user state, so changes made here are changes to that state.
 */
#include "features/social/friends/FriendsView.h"

#include "engine/Texts.h"
#include "entities/DailyInfo.h"
#include "entities/Player.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerFriendConst.h"
#include "features/activities/SortBy.h"
#include "features/social/friends/FriendsItem.h"
#include "requests/ReqPlayerFriend.h"
#include "state/DisplayHelper.h"
#include "state/EventController.h"
#include "state/GlobalManager.h"
#include "state/TimeConfig.h"
#include "state/UserInstance.h"
#include "ui/MsgToastController.h"

SCREEN(FriendsController, FriendsView, PrefabAttr("Friends/Prefab_Friends", REMOTE, NEW));

namespace {
constexpr int kPage = 8, kMostApplications = 50;
constexpr float kLook = 2;  // seconds between two looks at the red points

DailyInfo& Today() { return *UserInstance::instance->playerExtra->dailyInfo; }
RedPoint& Dots() { return UserInstance::instance->RedPoint; }
}  // namespace

void FriendsView::InitView() {
  Dots().hasSOSFriend = 0;
  UpdateData(Friends);
  Invoke(&FriendsView::UpdateRedPointInfo, 0, kLook);
  day = TimeConfig::GetServerTime().Date();
  GlobalManager::instance->eventController->PushDailyInfoEvent.Add(On(this, [this] {
    const DateTime today = TimeConfig::GetServerTime().Date();
    // exchange stores the new day at each event but hands back the old one, so one change of date
    // gives one reload. The other tabs need none, as going back to the friends asks anew.
    if (std::exchange(day, today) != today && clickType == Friends) Reload();  // energy can be given and taken anew
  }));
}
void FriendsView::UpdateRedPointInfo() {
  if (Dots().hasFriendEnergy == 1) goBtnGetEnergyAll->SetEnabled(true);
  DisplayHelper::ShowRedPoint(&goBtnGetEnergyAll->Object(), Dots().hasFriendEnergy == 1);
  DisplayHelper::ShowRedPoint(&toggleList.back()->Object(), Dots().hasFriendApplied == 1);
}

// --- Tabs

void FriendsView::OnClickToggle(const UiEvent& e) {
  if (!e.on) return;
  const auto type = static_cast<OnClickType>(Texts::ToInt(e.text));
  // Opening the applications counts as having seen them. The dot is redrawn at once and not at the
  // next two-second look.
  if (type == AccostFriend) Dots().hasFriendApplied = 0, UpdateRedPointInfo();
  UpdateData(type);
}

void FriendsView::UpdateData(OnClickType type) {
  clickType = type, asking = false;
  toggleList[type]->SetQuietly(true);
  goBottomInfoPanel->SetActive(type == Friends), goSearchBox->SetActive(type == AddFriend);
  goNoSearchResult->SetActive(false), nofeiendLabel->Object().SetActive(false);
  auto take = [this, type](const List<PlayerFriendInfo>& players) { TakeAll(type, players); };
  if (type == AddFriend) return ReqPlayerFriend().QueryRecommendList(newest(On(this, take)));
  if (type == AccostFriend) return ReqPlayerFriend().QueryAccostList(newest(On(this, take)));
  pageInfo = New<PageInfo>();
  pageInfo->pageIndex = 1, pageInfo->pageSize = kPage;
  auto first = [this](const Rec<PageInfo>& page, const List<PlayerFriendInfo>& friends) {
    shown = {};
    TakePage(page, friends);
    nofeiendLabel->SetText("还没有好友喔~！快快去添加吧~！");
    nofeiendLabel->Object().SetActive(page->totalCount < 1);
    // Makes places for the whole count, not just for the first page: with 20 friends, 8 can be
    // filled and places 8 to 19 wait.
    Show(page->totalCount);
  };
  ReqPlayerFriend().QueryFriendListByIndex(newest(On(this, first)), pageInfo);
}

void FriendsView::TakeAll(OnClickType type, List<PlayerFriendInfo> players) {
  SortBy(players, [](auto& p) { return -p->level; });
  // Cut after the sort by falling level, so of 60 applications the 50 of highest level stay.
  if (type == AccostFriend && players.size() > kMostApplications) players.resize(kMostApplications);
  shown = players;
  goNoSearchResult->SetActive(type == AddFriend && players.empty());
  nofeiendLabel->SetText("没有好友申请！");
  nofeiendLabel->Object().SetActive(type == AccostFriend && players.empty());
  Show(players.size());
}
void FriendsView::OnClickSearch() {
  auto take = [this](const List<PlayerFriendInfo>& players) { TakeAll(AddFriend, players); };
  ReqPlayerFriend().Search(newest(On(this, take)), inputFeild->Text());
  inputFeild->SetText("");
}

// On the tab for adding friends a reload would put the recommended players in place of a search
// result, so there the row is just taken out.
void FriendsView::RemoveRow(int64_t playerId) {
  if (clickType != AddFriend) return Reload();  // whom the server counts
  shown.RemoveIf([playerId](auto& p) { return p->playerId == playerId; });
  Show(shown.size());
}

// --- The list. Friends come page by page: a row that is still to come waits for its page.

void FriendsView::Show(int count) {
  rows.clear();
  loopScrollView->Show<FriendsItem>(loopPageItem, count, [this](FriendsItem& row, int index) { Fill(row, index); });
}
void FriendsView::Fill(FriendsItem& row, int index) {
  // Rows are used again for other places, so the row's former pair goes first, with the pairs
  // whose row is gone. Otherwise FillAgain would draw a row for a stale place.
  std::erase_if(rows, [&](auto& r) { return !r.first || r.first.get() == &row; });
  rows.emplace_back(&row, index);
  const bool there = index < shown.size();
  row.Object().SetActive(there);
  if (there) row.InitView(shown[index], *this);
  else AskMore();
}
void FriendsView::FillAgain() {
  // Goes over a copy, because Fill erases from rows and adds to it, which would break a loop over
  // rows itself.
  for (auto [row, index] : std::vector(rows))
    if (row) Fill(*row, index);
}
// Several waiting rows may call this in a burst; asking lets one query out. With 20 friends shown
// grows from 8 to 16 to 20, and then the count ends it.
void FriendsView::AskMore() {
  if (clickType != Friends || asking || shown.size() >= pageInfo->totalCount) return;
  asking = true;
  // A copy, so pageInfo stays at the last page received and a refused query is followed by one for
  // the same page.
  auto next = New<PageInfo>(*pageInfo);
  ++next->pageIndex;
  auto take = [this](const Rec<PageInfo>& page, const List<PlayerFriendInfo>& friends) {
    // Must be reset before FillAgain, whose rows may still lie beyond shown and ask for the page
    // after.
    asking = false;
    // No redraw here: it would ask for the same page again at once.
    if (friends.empty()) return;
    TakePage(page, friends);
    FillAgain();
  };
  ReqPlayerFriend(WhenRefused(On(this, [this] {
    asking = false;
  }))).QueryFriendListByIndex(newest(On(this, take)), next);
}
void FriendsView::TakePage(const Rec<PageInfo>& page, const List<PlayerFriendInfo>& friends) {
  pageInfo = page;
  shown.Add(friends);
  // Sorts old and new together, so a late friend who calls for help can shift rows already drawn.
  // That is why AskMore fills them all again.
  SortBy(shown, [](auto& f) { return -f->sosStatus; });
  ShowCounts();
}

// --- Counts and energy

int FriendsView::curGetEnergyCount() const { return Today().friendEnergyCount; }
void FriendsView::ShowCounts() {
  lbFriendCount->SetText(fmt::format("{}/{}", pageInfo->totalCount, UserInstance::UserData()->player->friendCountMax));
  lbGetEnergyCount->SetText(fmt::format("{}/{}", curGetEnergyCount(), kEnergyADay));
  const bool waits = SomeoneGives(), more = shown.size() < pageInfo->totalCount;
  const bool canGive = !!shown.Find([](auto& f) { return f->giveState == PlayerFriendConst::ERS_CAN; });
  // The button first follows the loaded friends; UpdateRedPointInfo, which can only switch it on,
  // may then do so for the dot. With 8 of 20 loaded and no giver among them the dot is left alone;
  // with all 20 loaded it is cleared and the button stays off.
  goBtnGetEnergyAll->SetEnabled(waits);
  btnSendEnergyAll->SetEnabled(canGive || more);
  if (!waits && !more) Dots().hasFriendEnergy = 0;  // of those that are still to come the server knows
  UpdateRedPointInfo();
}
bool FriendsView::SomeoneGives() const {
  return !!shown.Find([](auto& f) { return f->receiveState == PlayerFriendConst::EGS_UNCLAIMED; });
}
void FriendsView::SetGetEnergyCount(int more) {
  Today().friendEnergyCount += more;
  if (clickType != Friends) return;
  if (!SomeoneGives()) return Reload();
  ShowCounts();
  FillAgain();  // beyond the day's last point nobody offers any more
}
void FriendsView::OnClickGetEnergyAll() {
  auto count = [](const List<int32_t>& from) {
    Today().friendEnergyCount += from.size();
    Dots().hasFriendEnergy = 0;
  };
  ReqPlayerFriend().GetAllEnergy(On(this, count, &FriendsView::Reload));
}
void FriendsView::OnClickMutliEngry() {
  auto give = [this](const List<PlayerFriendInfo>& all) {  // also those whose page has not come yet
    List<int64_t> ids;
    for (const Rec<PlayerFriendInfo>& f : all)
      if (f->giveState == PlayerFriendConst::ERS_CAN) ids.push_back(f->playerId);
    if (ids.empty()) return btnSendEnergyAll->SetEnabled(false), Toast("今天已经给所有好友送过体力了");
    ReqPlayerFriend().SendEnergy(On(this, &FriendsView::Reload), ids);
  };
  ReqPlayerFriend().QueryFriendList(On(this, give));
}

bool FriendsView::IsFull() {
  const int most = UserInstance::UserData()->player->friendCountMax;
  // Without a page record the answer is no. With a cap of 50, 49 friends pass and 50 bring up the
  // panel.
  if (!pageInfo || pageInfo->totalCount < most) return false;
  buyFriendCeiling->Show(*this);
  return true;
}
void FriendsView::CallBackAddFriendCeiling() {
  if (clickType == Friends) ShowCounts();
}
