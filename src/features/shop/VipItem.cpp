/*
 * Fills the row of one VIP level and buys its gift. Init stores the row before calling SetBought,
 * which compares the player's level with it. After a purchase the new Vip record is put into the
 * player's data, the button gives way to the bought mark, and the awards are shown.
 */
#include "features/shop/VipItem.h"

#include "engine/Texts.h"
#include "entities/PlayerExtra.h"
#include "entities/VipConst.h"
#include "requests/ReqOrder.h"
#include "state/UserInstance.h"
#include "ui/Awards.h"
#include "ui/FillGrid.h"

namespace {
COMPONENT(VipItem);

// A line of the privileges.
class VipPrivilege : public Component {
 public:
  FIELD(Label, text);
};
}  // namespace

void VipItem::Init(const Rec<VipConst>& row, bool isGet) {
  vipInfo = row;
  lbLeftTitle->SetText(fmt::format("VIP {} 特权", row->vipLevel));
  lbRightTitle->SetText(fmt::format("VIP {} 超值礼包", row->vipLevel));
  // Each part between semicolons becomes a line, so "a;b" gives two.
  FillGrid<VipPrivilege>(grid, line, Texts::Split(row->description, ";"),
                         [](VipPrivilege& l, const std::string& privilege) { l.text->SetText(privilege); });
  gift->Show(row->vipBonusInfo);
  for (auto& icon : costIcons) icon->SetName("-" + std::to_string(row->costType));
  oldPrice->SetText(row->originCost), curPrice->SetText(row->cost);
  lbCondition->SetText(fmt::format("VIP {} 可购买", row->vipLevel));
  SetBought(isGet);
}

void VipItem::SetBought(bool isGet) {
  btnBuy->Object().SetActive(!isGet), bought->SetActive(isGet);
  // Below the level the button stays visible but disabled: a player of level 3 cannot buy the gift
  // of level 5, one of level 5 can.
  btnBuy->SetEnabled(UserInstance::UserData()->vipLevel >= vipInfo->vipLevel);
}

void VipItem::OnClickBuy() {
  // Uses nothing of this row; it only replaces the player's Vip record.
  auto keep = [](const List<Award>&, const Rec<Vip>& vip) { UserInstance::instance->playerExtra->vip = vip; };
  ReqOrder().ReceiveVipBonus(On(this, keep, &VipItem::CallBackReceiveGift), vipInfo->vipLevel);
}
void VipItem::CallBackReceiveGift(const List<Award>& awards, const Rec<Vip>&) {
  SetBought(true);
  ShowAwards(awards);
}
