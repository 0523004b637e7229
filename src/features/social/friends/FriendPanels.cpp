/*
 * Two panels: one sells places for friends up to the limit of the player's VIP level, the other
 * gives away items from the bag. Both take their counts from UserInstance when they are shown and
 * again after a successful request. Where no place is left to buy, a dialog about VIP levels takes
 * the place of the purchase. The gift panel fills a grid with one FriendSendItem for each
 * configured present, and each item sends its own request.
 */
#include "features/social/friends/FriendPanels.h"

#include "config/XmlSysConfig.h"
#include "engine/ui/Button.h"
#include "entities/DailyInfo.h"
#include "entities/FuncConfig.h"
#include "entities/ItemGiven.h"
#include "entities/Player.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerFriendConst.h"
#include "entities/VipConst.h"
#include "features/shop/ChargeAndVIPController.h"
#include "features/social/friends/FriendsView.h"
#include "requests/ReqPlayerFriend.h"
#include "state/GameTool.h"
#include "state/UserInstance.h"
#include "ui/FillGrid.h"
#include "ui/MessageController.h"
#include "ui/Open.h"
#include "ui/PropItem.h"

namespace {
COMPONENT(BuyFriendCeiling);
COMPONENT(FriendSend);

constexpr int kUpNumber = 1;  // places that one purchase brings
constexpr int kVipLimit = 6;
constexpr int kFirstPlaces = PlayerFriendConst::FRIEND_COUNT_MAX;

// How many places a VIP level allows.
int Most(int vipLevel) {
  // A level without a row in the configuration allows twice the first places.
  const Rec<VipConst> vip = XmlSysConfig::FindVipByLevel(vipLevel);
  return vip ? vip->friendMax : 2 * kFirstPlaces;
}
// May fall below zero if the player has more places than his level allows, so callers test for
// less than 1.
int PlacesLeft() {
  const Player& me = *UserInstance::UserData()->player;
  return Most(me.vipLevel) - me.friendCountMax;
}
void LookAtVip() { Open<ChargeAndVIPController>(); }

// One thing that may be given, so many times a day.
class FriendSendItem : public Component {
 public:
  FIELD(PropItem, IconPropItem);
  FIELD(Label, ItemName);
  FIELD(Label, ItemCount);
  FIELD(Label, SendedCount);
  FIELD(Button, SendBtn);

  void InitItem(int64_t friendId, const FuncConfig& row) {
    // In a row for a present, xkey is the item and xvalue how many may be given in a day.
    itemId = row.xkey, totalCanSendCount = row.xvalue;
    IconPropItem->Show(itemId, 0);
    ItemName->SetText(GameTool::GetNameByItemId(itemId));
    if (UserInstance::UserData()->vipLevel < kVipLimit) SendBtn->SetText(fmt::format("VIP{}赠送", kVipLimit));
    // The friend's id is kept in this handler alone, so the item has to be initialised again for
    // another friend.
    SendBtn->onClick.Set(On(this, [this, friendId] { OnClickSendBtn(friendId); }));
    UpdateItem();
  }

 private:
  void UpdateItem() {
    const Rec<ItemGiven> given = UserInstance::instance->playerExtra->dailyInfo->dailyPresentGiven.Find(
        [this](auto& g) { return g->itemId == itemId; });
    // No entry counts as none given: of 5 a day, 2 given leave 3, and no entry leaves 5.
    const int left = totalCanSendCount - (given ? given->givenToday : 0), held = UserInstance::GetCountInPack(itemId);
    ItemCount->SetText(held);
    SendedCount->SetText(fmt::format("({}/{})", left, totalCanSendCount));
    SendBtn->SetEnabled(left > 0 && held > 0);
  }
  void OnClickSendBtn(int64_t friendId) {
    // Checked at the click, because below this level the button only bears another label and is
    // still enabled by the counts.
    if (UserInstance::UserData()->vipLevel < kVipLimit)
      return Dialog().OfferCharge("现在还不能赠送道具", "", fmt::format("VIP{}开启赠送朋友道具", kVipLimit), "查看VIP",
                                  &LookAtVip);
    auto sent = [this](bool done) {
      if (done) UpdateItem();
    };
    ReqPlayerFriend().GiveItem(On(this, sent), friendId, itemId);
  }
  int itemId = 0, totalCanSendCount = 0;
};
}  // namespace

void BuyFriendCeiling::Show(FriendsView& view) {
  friendView = Ref<FriendsView>(&view);
  // With nothing to buy the panel is not opened; only the dialog appears.
  if (PlacesLeft() < 1) return NameVip();
  Object().SetActive(true);
  upNumberLabel->SetText(std::to_string(kUpNumber) + "个");
  UpdateCurBuyCountLabel();
}
void BuyFriendCeiling::UpdateCurBuyCountLabel() {
  const Player& me = *UserInstance::UserData()->player;
  // The number of the next purchase, counted from 1: with 5 places bought it is the sixth.
  const int purchase = (me.friendCountMax - kFirstPlaces) / kUpNumber + 1;
  // The price rises by 10 after every five purchases: the first to the fifth cost 10, the sixth to
  // the tenth 20.
  costLabel->SetText(10 * ((purchase + 4) / 5));
  // Both numbers leave out the first places, which are not bought.
  curBuyCountLabel->SetText(fmt::format("({}/{})", PlacesLeft(), Most(me.vipLevel) - kFirstPlaces));
}
// With nothing left to buy.
void BuyFriendCeiling::NameVip() {
  constexpr const char* kFull = "好友已满，不能再添加了";
  const Player& me = *UserInstance::UserData()->player;
  // The next level may allow no more than the player has, so the search goes on to the first that
  // does. If he has 60 places, and level 3 allows 60 and level 4 allows 80, level 4 is named. A
  // level missing from the configuration ends the search, and then nothing is offered.
  int vip = me.vipLevel + 1;
  while (XmlSysConfig::FindVipByLevel(vip) && Most(vip) <= me.friendCountMax) ++vip;
  if (!XmlSysConfig::FindVipByLevel(vip)) return Dialog().Show(kFull);
  Dialog().OfferCharge(kFull, "好友上限", fmt::format("好友已满，VIP{}可以增加好友上限", vip), "查看VIP", &LookAtVip);
}
void BuyFriendCeiling::OnClickBuy() {
  // Asked again, because the panel stays open after a purchase, and that may have been the last
  // place.
  if (PlacesLeft() < 1) return NameVip();
  auto bought = [this](bool done) {
    if (!done) return;
    UpdateCurBuyCountLabel();
    // The friends' view may be gone by the time the reply comes.
    if (friendView) friendView->CallBackAddFriendCeiling();
  };
  ReqPlayerFriend().AddFriendCeiling(On(this, bought));
}
void BuyFriendCeiling::OnClickClose() { Object().SetActive(false); }

void FriendSend::InitPanel(int64_t friendId) {
  Object().SetActive(true);
  List<FuncConfig> gifts;
  for (const Rec<FuncConfig>& row : XmlSysConfig::FuncConfigList())
    if (row->xtype == FuncConfig::TYPE_PRESENT) gifts.push_back(row);
  // Each row gets the same friend, to whom its button will give.
  FillGrid<FriendSendItem>(PrefabGrid, PrefabItem, gifts, [friendId](FriendSendItem& item, const Rec<FuncConfig>& row) {
    item.InitItem(friendId, *row);
  });
}
void FriendSend::ClosePanel() { Object().SetActive(false); }
