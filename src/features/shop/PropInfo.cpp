#include "features/shop/PropInfo.h"

#include "requests/ReqCareer.h"
#include "state/Global.h"
#include "ui/MessageController.h"
#include "ui/ScreenNamed.h"
#include "ui/UIManager.h"

namespace {
COMPONENT(PropInfo);
constexpr int kDefendingItems = 10;  // what the choice of a character is for
}  // namespace

void PropInfo::Init(const Rec<Pack>& pack) {
  item = pack, ib = Global->GetItemBaseById(pack->goodsId);
  const std::string picture = std::to_string(pack->goodsId);
  ico->SetName(Sprite::Exists(picture) ? picture : "1");
  const ItemBase row = ib ? *ib : ItemBase();
  const bool sells = row.canSell >= 1;
  name->SetText(row.name), info->SetText(row.info);
  getWay1->SetText(row.gotName1), getWay2->SetText(row.gotName2);
  conWay1->SetText(row.useName1), conWay2->SetText("出售");
  sell->SetText(sells ? fmt::format("出售价格：{}", row.sellGold) : "出售价格：无法出售");
  btnSell->SetEnabled(sells);
  useWay->SetText("道具用途：" + row.useName1);
}

void PropInfo::GetWay1() { Goto(ib ? ib->gotModule1 : ""); }
void PropInfo::GetWay2() { Goto(ib ? ib->gotModule2 : ""); }
void PropInfo::ConsumeWay1() { Goto(ib ? ib->useModule1 : ""); }
void PropInfo::ConsumeWay2() { Goto(ib ? "SHOP" : ""); }
void PropInfo::Hide() { Object().SetActive(false); }

void PropInfo::Goto(const std::string& way) {
  if (way == "ROLE") ScreenNamed("RoleController").Open();
  if (way == "PVPGEM") ScreenNamed("ChooseRoleController").With("executeType", kDefendingItems).Open();
  if (way == "PVE") ReqCareer().QueryGateLoot(On(this, &PropInfo::GetGate), item->goodsId);
  if (way != "PVP") return;
  ScreenNamed search("PVPSearchController");
  UIManager::ToNextMudelRemoveBefore(search.With("propId", item->goodsId).MakeAfterTap());
}
void PropInfo::GetGate(const List<GateSimple>& gates) {
  if (gates.empty()) return Dialog().Show("没有找到对应副本\n重新选择道具~~(+v+)!");
  ScreenNamed("GateLootController").With("gateList", gates).With("propId", item->goodsId).AsWindow().Open();
}
