/*
 * Works out which upgrade materials are missing between a piece's present level and a chosen one,
 * prices them and buys them. Open sets the range, the add and reduce buttons move the target
 * within it, and each change goes through refreshPanel, which rebuilds list and total. The offers
 * are fetched once and kept for later openings.
 */
#include "features/characters/EquipBuyPanel.h"

#include "config/XmlSysConfig.h"
#include "engine/Template.h"
#include "entities/Award.h"
#include "entities/Mall.h"
#include "entities/RoleEquipConf.h"
#include "requests/ReqMall.h"
#include "requests/ReqRoleEquip.h"
#include "state/DataHelper.h"
#include "state/GameTool.h"
#include "state/UserInstance.h"
#include "ui/Awards.h"
#include "ui/FillGrid.h"
#include "ui/MsgToastController.h"
#include "ui/PropItem.h"

namespace {
COMPONENT(EquipBuyPanel);

class MissingItem : public Component {
 public:
  FIELD(PropItem, item);
  FIELD(Label, price);
};
}  // namespace

void EquipBuyPanel::Open(int roleId, int type, int level, int most) {
  roleId_ = roleId, type_ = type, level_ = level, most_ = most, buyLevel_ = level + 1;
  Object().SetActive(true);
  refreshPanel();
  // The panel is already drawn without prices at this point; it is drawn again when the offers
  // arrive.
  if (isGetMall_) return;
  ReqMall().QueryMatirials(On(this, [this](const List<Mall>& offers) {
    malls_ = offers, isGetMall_ = true;
    refreshPanel();
  }));
}
void EquipBuyPanel::OnClickCancel() { Object().SetActive(false); }

void EquipBuyPanel::OnClcikAdd() { Add(1); }
void EquipBuyPanel::OnClcikAdd10() { Add(10); }
void EquipBuyPanel::Add(int levels) {
  if (buyLevel_ >= most_) return Toast("已到达最大等级！");
  // The last stretch is cut short: from 11 with a limit of 12, adding 10 gives 12.
  buyLevel_ = std::min(buyLevel_ + levels, most_);
  refreshPanel();
}
void EquipBuyPanel::OnClickReduce() {
  if (buyLevel_ <= level_) return Toast("已是该装备的等级！");
  --buyLevel_;
  refreshPanel();
}

// All that the levels take, less what the player has.
List<Award> EquipBuyPanel::Missing() const {
  List<Award> needed, missing;
  // A row holds what leads from its level to the next, so the target's own row is left out. From
  // 10 to 13 the rows 10, 11 and 12 are added up.
  for (int level = level_; level < buyLevel_; ++level)
    if (auto row = XmlSysConfig::RoleEquip(type_, level)) needed.Add(row->upgrade);
  // Merged before the pack is subtracted, otherwise the same stock would be counted against each
  // level. Needing 30 in all and having 12 leaves 18.
  for (const Rec<Award>& need : DataHelper::MergeAward(needed)) {
    auto rest = New<Award>(*need);
    rest->num -= GameTool::GetBagPropNumById(need->itemId);
    if (rest->num > 0) missing.push_back(rest);
  }
  return missing;
}

int EquipBuyPanel::CostOf(const Award& item) const {
  auto offer = malls_.Find([&](auto& mall) { return mall->goodsId == item.itemId; });
  // An item without an offer counts as 0, and so does everything until the offers are there.
  return offer ? offer->cost * item.num : 0;
}

void EquipBuyPanel::refreshPanel() {
  items_ = Missing();
  // The row callback adds up the total while the grid is filled, so it has to start from zero on
  // each refresh.
  cost_ = 0;
  FillGrid<MissingItem>(itemGrid, itemTemplate, items_, [this](MissingItem& row, const Rec<Award>& need) {
    row.item->Show(need);
    row.price->SetText(CostOf(*need));
    cost_ += CostOf(*need);
  });
  levelLabel->SetText(buyLevel_);
  costLabel->SetText(cost_);
}

void EquipBuyPanel::OnClickConfirm() {
  if (!isGetMall_) return;  // prices are still on their way
  if (UserInstance::UserData()->diamond < cost_) return Toast("所需钻石不足！");
  // The request names the level to be reached, not the items or the price.
  ReqRoleEquip().BuyRoleSinglEquip(On(this,
                                      [this](const List<Award>& received) {
                                        OnClickCancel();
                                        if (!received.empty()) ShowAwards(received);
                                      }),
                                   roleId_, type_, buyLevel_);
}
