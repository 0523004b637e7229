/*
 * Shows one item with its sources, uses and selling price, and leads the player to the matching
 * screen. Init keeps the pack and its item row, which the button handlers read later, so it must
 * run before they do. The handlers pass a module code from the row to Goto, which opens a screen
 * directly or, for PVE, first asks the server for the gates and opens them in GetGate.
 */
#include "features/shop/PropInfo.h"

#include "battle_screens/ChooseRoleController.h"
#include "features/characters/RoleController.h"
#include "features/pve/GateLootController.h"
#include "features/pvp/robbing/PVPSearchController.h"
#include "requests/ReqCareer.h"
#include "state/Global.h"
#include "ui/MessageController.h"
#include "ui/Open.h"
#include "ui/UIManager.h"

namespace {
COMPONENT(PropInfo);
}  // namespace

void PropInfo::Init(const Rec<Pack>& pack) {
  item = pack, ib = Global->GetItemBaseById(pack->goodsId);
  const std::string picture = std::to_string(pack->goodsId);
  // Items without a picture of their own fall back to the sprite named 1.
  ico->SetName(Sprite::Exists(picture) ? picture : "1");
  // When the table has no row for the id, a default ItemBase stands in, so the labels need no null
  // checks. ib itself stays null, and the handlers then pass an empty code.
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

// An empty or unlisted code matches no branch, and the panel stays as it is.
void PropInfo::Goto(const std::string& way) {
  if (way == "ROLE") Open<RoleController>();
  if (way == "PVPGEM")
    Open<ChooseRoleController>([](auto& choose) { choose.executeType = RoleExecuteType::PVP_PROP_DEF; });
  if (way == "PVE") ReqCareer().QueryGateLoot(On(this, &PropInfo::GetGate), item->goodsId);
  if (way != "PVP") return;
  auto search = New<PVPSearchController>();
  search->propId = item->goodsId;
  UIManager::ToNextMudelRemoveBefore(search);
}
void PropInfo::GetGate(const List<GateSimple>& gates) {
  // Without gates the player gets a message and no screen opens.
  if (gates.empty()) return Dialog().Show("没有找到对应副本\n重新选择道具~~(+v+)!");
  Open<GateLootController>([&](auto& loot) { loot.gateList = gates, loot.propId = item->goodsId; });
}
