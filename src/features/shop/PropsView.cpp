/*
 * Fills the bag screen: tabs by kind of item, the list of the current tab and the details of the
 * chosen thing. ClassfiyPropDataSingleType sorts the player's packs into bagData,
 * InitCurBagTypeData shows one tab from it, and UpdateItemDetailInfoById sets curPack and
 * curItemBase, on which the button actions work. After a change UpdateUIData rebuilds bagData and
 * redraws the whole list or just the counts. currType and curIndex must match bagData, so the
 * sorting comes first.
 */
#include "features/shop/PropsView.h"

#include "engine/Texts.h"
#include "entities/PlayerExtra.h"
#include "features/shop/NameOnPaper.h"
#include "features/shop/PropsActions.h"
#include "state/Global.h"
#include "state/UserInstance.h"

SCREEN(PropsController, PropsView, PrefabAttr("Props/Prefab_Props", REMOTE), NoStaticTop);

namespace {
constexpr int kFirstTab = ItemBase::ITEM_TYPE_CONSUME;
constexpr const char* kButtons[] = {"button_honey_small", "button_mint_small", "button_rose_small"};

const char* NameOfTab(int type) {
  switch (type) {
    case ItemBase::ITEM_TYPE_CONSUME: return "道具";
    case ItemBase::ITEM_TYPE_STUFF: return "材料";
    case ItemBase::ITEM_TYPE_CHEST: return "礼包";
    default: return "";
  }
}
// Packs with a count of 0 may remain in the player's data and are left out here, as are the kinds
// of goods not in the list.
bool IsListed(const Pack& pack) {
  constexpr int kListed[] = {0, 1, 3, 5};
  return pack.goodsCount > 0 && std::ranges::count(kListed, pack.goodsType);
}
// Needs an item row. It is called for packs already in a tab, and those were admitted because they
// have one.
int QualityOf(const Pack& pack) { return Global->GetItemBaseById(pack.goodsId)->quality; }
}  // namespace

void PropsView::InitView() {
  ClassfiyPropDataSingleType();
  InitCurBagTypeData(kFirstTab);
}

void PropsView::OnClickTab(const UiEvent& e) {
  const int type = Texts::ToInt(e.source->Get<Toggle>()->param);
  // A toggle can also report being switched off, and the tab already showing needs no rebuild.
  if (e.on && type != currType) InitCurBagTypeData(type);
}

// --- The list

void PropsView::ClassfiyPropDataSingleType() {
  bagData.clear();
  for (const Rec<Pack>& pack : UserInstance::instance->playerExtra->packList) {
    const auto item = IsListed(*pack) ? Global->GetItemBaseById(pack->goodsId) : nullptr;
    if (!item) continue;
    List<Pack>& tab = bagData[item->itemType];  // the rarest come first
    // The tab is kept sorted by falling quality, and equals keep the order of packList. With
    // qualities 5, 3, 3 in the tab, a 4 goes in at index 1 and another 3 at the end.
    const auto rarer = [&](auto& other) { return QualityOf(*other) >= item->quality; };
    tab.insert(std::ranges::partition_point(tab, rarer), pack);
  }
}

void PropsView::InitCurBagTypeData(int type) {
  currType = type;
  const List<Pack>& list = bagData[type];
  emptyPanel->SetActive(list.empty()), details->SetActive(!list.empty());
  emptyLabel->SetText(std::string("背包内没有任何") + NameOfTab(type) + "!");
  // The index carries over from the last list and returns to 0 when it lies beyond the end, such
  // as 7 in a tab of five.
  if (curIndex >= list.size()) curIndex = 0;
  chosen_ = {};
  // The cells look the pack up through bagData and currType whenever they are filled, not through
  // the local reference, which ends with this call.
  loopList->Show<PropItem>(page, list.size(), [this](PropItem& cell, int index) {
    const Rec<Pack>& pack = bagData[currType][index];
    cell.Show(pack);
    cell.index = index;
    cell.SetChosen(index == curIndex);
    if (index == curIndex) chosen_ = &cell;
    cell.OnTap(On(this, [this, index](PropItem& tapped) { Choose(tapped, index); }));
  });
  if (!list.empty()) UpdateItemDetailInfoById(list[curIndex], curIndex);
}

void PropsView::Choose(PropItem& cell, int index) {
  // The old mark is removed before the new one is set, so a second tap on the same cell leaves it
  // marked.
  if (chosen_) chosen_->SetChosen(false);
  cell.SetChosen(true);
  chosen_ = &cell;
  UpdateItemDetailInfoById(bagData[currType][index], index);
}

void PropsView::UpdateUIData() {
  const int id = curPack ? curPack->goodsId : 0;
  const std::vector<int> before = Things();
  ClassfiyPropDataSingleType();
  // Compared in order, so a thing that merely changed its place counts as a change too.
  const std::vector<int> now = Things();
  if (now != before) {  // something ran out or is new: the list is another one, but the same thing stays chosen
    // With ids 11, 12, 13 and 12 chosen, losing 11 moves the index from 1 to 0. If 12 itself ran
    // out, the index stays 1 and 13 is chosen instead.
    if (auto at = std::ranges::find(now, id); at != now.end()) curIndex = static_cast<int>(at - now.begin());
    return InitCurBagTypeData(currType);
  }
  // The same things in the same places: the cells stay, and their counts are rewritten from the
  // rebuilt list. The details follow, so that curPack is the current record.
  const List<Pack>& list = bagData[currType];
  for (auto& cell : loopList->Object().GetAllInChildren<PropItem>()) cell->SetCount(list[cell->index]->goodsCount);
  if (!list.empty()) UpdateItemDetailInfoById(list[curIndex], curIndex);
}

std::vector<int> PropsView::Things() {
  std::vector<int> ids;
  for (auto& pack : bagData[currType]) ids.push_back(pack->goodsId);
  return ids;
}

// --- The chosen thing

void PropsView::UpdateItemDetailInfoById(const Rec<Pack>& pack, int index) {
  curPack = pack, curIndex = index;
  curItemBase = Global->GetItemBaseById(pack->goodsId);
  if (!curItemBase) return;
  const ItemBase& item = *curItemBase;
  propItem->InitTexture(item.id);
  ShowNameOnPaper(*lbName, item);
  lbHave->SetText(pack->goodsCount);
  // Both the permission and a price above 0 are needed, otherwise the coin icon gives way to the
  // text for unsaleable things.
  const bool sells = item.canSell == 1 && item.sellGold > 0;
  priceIcon->SetActive(sells);
  lbPrice->SetText(sells ? std::to_string(item.sellGold) : "不可出售");
  lbInfo->SetText(item.info), lbGot->SetText(item.gotInfo);
  ShowActions();
}

// One button stands in the middle, two beside it; of three the second is the rose one.
void PropsView::ShowActions() {
  std::vector<std::string> codes;
  for (auto& code : {curItemBase->useModule1, curItemBase->useModule2})
    if (!PropsActions::CaptionOf(code).empty()) codes.push_back(code);
  if (curItemBase->canSell == 1) codes.push_back(PropsActions::kSell);
  constexpr float kApart = 104;
  // Centres the row on 0: one button stands at 0, two at -52 and 52, three at -104, 0 and 104.
  const float first = -kApart * static_cast<float>(codes.size() - 1) / 2;
  for (size_t i = 0; i < actions.size(); ++i) {
    actions[i]->Object().SetActive(i < codes.size());
    if (i >= codes.size()) continue;
    actions[i]->parameter = codes[i];
    actions[i]->SetText(PropsActions::CaptionOf(codes[i]));
    // With three buttons, 3 - i swaps the last two sprites: indexes 0, 1, 2 take honey, rose,
    // mint. With two they take honey and mint.
    actions[i]->SetSprite(kButtons[codes.size() > 2 && i ? 3 - i : i]);
    actions[i]->Object().SetLocalPosition({first + kApart * static_cast<float>(i), 0, 0});
  }
}
