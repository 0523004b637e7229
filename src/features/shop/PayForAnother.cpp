/*
 * Lists the player's friends and sends the chosen one a request to pay for an offer. Init stores
 * the offer and its count, shows the panel and queries the friends; ShowFriends turns them into
 * rows. A tap on a row sends the stored offer with that friend's id, and Asked closes the panel on
 * success.
 */
#include "features/shop/PayForAnother.h"

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "requests/ReqMall.h"
#include "requests/ReqPlayerFriend.h"
#include "ui/FillGrid.h"
#include "ui/HeadIconItem.h"
#include "ui/MsgToastController.h"

namespace {
COMPONENT(PayForAnother);
constexpr int kMostFriends = 50;

class PayingFriend : public Component {
 public:
  FIELD(HeadIconItem, head);
  FIELD(Label, name);
  FIELD(Label, vip);
  FIELD(Button, ask);

  void Show(const PlayerFriendInfo& who) {
    head->SetTextureIcon(who.head, who.headPlus);
    name->SetText(who.name), vip->SetText(fmt::format("VIP{}", who.vipLevel));
    // The tapped row is known by this id alone. OnClickPayForAnother reads it back as int64_t, so
    // both types must agree.
    ask->parameter = who.playerId;
  }
};
}  // namespace

void PayForAnother::Init(int offer, int count) {
  mallId = offer, num = count;
  Object().SetActive(true);
  ReqPlayerFriend().QueryFriendList(On(this, &PayForAnother::ShowFriends));
}

void PayForAnother::ShowFriends(const List<PlayerFriendInfo>& friends) {
  // Each Init sends the query again, but the first answer alone fills the grid; exchange returns
  // the old flag and sets it in one step.
  if (std::exchange(isUpdateData, true)) return;
  // Trimmed in a copy because the list received is const. Of 60 friends the first 50 get a row.
  List<PlayerFriendInfo> shown = friends;
  if (shown.size() > kMostFriends) shown.resize(kMostFriends);
  FillGrid<PayingFriend>(grid, friendItem, shown,
                         [](PayingFriend& row, const Rec<PlayerFriendInfo>& who) { row.Show(*who); });
}

void PayForAnother::OnClickPayForAnother(const UiEvent& e) {
  ReqMall().RequestPay(On(this, &PayForAnother::Asked), e.source->Get<Button>()->Parameter<int64_t>(), mallId, num);
}
void PayForAnother::Asked(bool success) {
  // After a failure the panel stays open, so the player can try again or ask another friend.
  if (!success) return;
  Toast("请求邮件已经发送咯，好友代付后物品将通过邮件发送给您，耐心等待好友给您回复吧！");
  CloseWindow();
}
// Hiding keeps the rows and isUpdateData, so the next Init shows the same list for a new offer.
void PayForAnother::CloseWindow() { Object().SetActive(false); }
