/*
 * Offers the next doll house for diamonds or, with isUseCards, shows the one that the player has.
 * InitView keeps the matching row in houseConfi, without which the button does nothing. OnClickBuy
 * checks the diamonds, asks about the move and sends the request; BuyCallBack stores the new
 * houses and goes there.
 */
#include "config/XmlSysConfig.h"
#include "entities/DollHouse.h"
#include "entities/HouseAddressConfig.h"
#include "entities/PlayerExtra.h"
#include "features/house/BuyDollHouseController.h"
#include "requests/ReqDollHouse.h"
#include "ui/View.h"

class BuyDollHouseView : public EasyBaseView<BuyDollHouseController> {
 public:
  FIELD(Label, label_title);
  FIELD(Label, label_desc);
  FIELD(Label, label_price);
  FIELD(Label, label_role);
  FIELD(Label, label_item);
  FIELD(Button, button_buy);
  FIELD(UITexture, texture_bg);
  FIELD(SceneObject, price);
  FIELD(SceneObject, obj_getNewHouse);

  HANDLER(OnClickBuy);
  void InitView() override;

 private:
  void BuyCallBack(const List<DollHouse>& houses);
  int addressId = 1;
  Rec<HouseAddressConfig> houseConfi;  // the one that it shows
};

namespace {
SCREEN(BuyDollHouseController, BuyDollHouseView, PrefabAttr("DollHouse/Prefab_BuyDollHouse", REMOTE));

List<DollHouse>& Houses() { return UserInstance::instance->playerExtra->dollHouseList; }
void GoHome() { GlobalManager::GoToDollHouse(Houses(), {}, nullptr, true); }
}  // namespace

void BuyDollHouseView::InitView() {
  const bool card = GetController()->isUseCards;
  addressId = Houses().empty() ? 1 : Houses()[0]->addressId;
  // With house 1, a card shows 1 and an offer shows 2. A player without a house counts as having
  // 1.
  const int shown = card ? addressId : addressId + 1;
  houseConfi = XmlSysConfig::houseAddressConfig().Find([&](auto& row) { return row->addressId == shown; });
  if (!houseConfi) return Toast("娃娃屋" + std::to_string(addressId) + "配置为空");
  button_buy->SetText(card ? "去娃娃屋" : "升级");
  texture_bg->mainTextureLater(
      GameTool::GetBigBackground(shown == 2 ? "DollHouse/dollhouse_middle_bg" : "DollHouse/dollhouse_big_bg"));
  label_title->SetText(houseConfi->name), label_desc->SetText(houseConfi->description);
  label_price->SetText(houseConfi->price);
  label_role->SetText(houseConfi->roleNumber), label_item->SetText(houseConfi->itemNumber);
  price->SetActive(!card), obj_getNewHouse->SetActive(card);
}

void BuyDollHouseView::OnClickBuy() {
  if (!houseConfi) return;
  if (GetController()->isUseCards) return GoHome();
  // Exactly enough will do: 100 diamonds for a price of 100 go on to the question.
  if (UserInstance::UserData()->diamond < houseConfi->price)
    return Dialog().ShowChargeDialog("是否确定购买钻石升级娃娃屋 ?", 0, "确定", "钻石不足");
  // Sends the address that the player has now, not that of the house on offer.
  auto buy = [this] { ReqDollHouse().Buy(On(this, &BuyDollHouseView::BuyCallBack), addressId); };
  BuyDollHouseController::AskToMove(On(this, buy));
}
void BuyDollHouseController::AskToMove(Callback<> move) {
  Dialog().Show("娃娃屋升级", "升级娃娃屋会清空房间里的家私，需要重新摆放?", "确定", "取消", std::move(move), {});
}
void BuyDollHouseView::BuyCallBack(const List<DollHouse>& houses) {
  // An empty list means failure, and returning here leaves the player's old houses as they were.
  if (houses.empty()) return Toast("娃娃屋升级失败!!!");
  // Stored before GoHome, which reads the same list.
  Houses() = houses;
  GoHome();
}
