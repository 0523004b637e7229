#include "features/house/UpgradeFurnitureView.h"

#include <span>

#include "assets/SoundLoaders.h"
#include "config/XmlSysConfig.h"
#include "engine/Texts.h"
#include "entities/FuncMall.h"
#include "entities/HouseItem.h"
#include "entities/ItemBase.h"
#include "entities/Pack.h"
#include "entities/Player.h"
#include "entities/PlayerExtra.h"
#include "features/activities/SortBy.h"
#include "features/collection/HandBookController.h"
#include "features/house/Furniture.h"
#include "features/shop/BuyGoldEnergyController.h"
#include "features/shop/ShopMallController.h"
#include "features/social/profile/FaceChangeController.h"
#include "requests/ReqDollHouse.h"
#include "requests/ReqGuide.h"
#include "ui/GotoHelper.h"
#include "ui/NewbieGuideView.h"
#include "ui/Open.h"
#include "ui/Replies.h"
#include "ui/StaticModelController.h"

namespace {
SCREEN(UpgradeFurnitureController, UpgradeFurnitureView,
       PrefabAttr("DollHouse/UpgradeFurniture/Prefab_UpgradeFurniture", REMOTE));
COMPONENT(FurnitureKind);

const std::span kKinds(std::begin(Furniture::kKinds) + 1, std::end(Furniture::kKinds));  // dolls do not grow so
constexpr int kSofas = 4;
constexpr int kFirstType = 900, kMostCards = 10, kPageOfCards = 18;
constexpr int kLesson = 14, kRaised = 10;  // the guide's, and its step after the upgrade
constexpr float kShown = 3;                // seconds of celebration

int KindOf(const HouseItem& row) {
  const auto kind = std::ranges::find(kKinds, row.typeDesc, &Furniture::Kind::caption);
  return kind == kKinds.end() ? -1 : static_cast<int>(kind - kKinds.begin());
}
int QualityOf(int itemId) {
  const Rec<ItemBase> row = Global->GetItemBaseById(itemId);
  return row ? row->quality : 0;
}
int PriceOf(const char* key, int number) { return GameTool::GetFuncMallDataByKey(key + std::to_string(number)); }

// The experience at which furniture reaches a level; none: there is no such level.
std::optional<int> ExpOf(int level) {
  const Rec<FuncMall> row = XmlSysConfig::ShowFuncMall(FuncMall::FURNITURE_EXP + std::to_string(level));
  return row ? std::optional(row->price) : std::nullopt;
}
int LevelWith(int exp, int level) {
  if (level >= DollHouseItem::MAX_LEVEL) return level;
  for (auto next = ExpOf(level + 1); next && exp >= *next; next = ExpOf(level + 1)) ++level;
  return level;
}
}  // namespace

void UpgradeFurnitureView::InitData() { StaticModelController::SetLabelState(StaticModelController::NONE); }

void UpgradeFurnitureView::InitView() {
  ShowOwn();
  if (!std::exchange(GetController()->isNormal, true)) {
    const Rec<HouseItem> row = XmlSysConfig::FindHouseItemById(GetController()->itemId);
    const int kind = row ? KindOf(*row) : -1;
    const List<DollHouseItem> none, &pieces = kind < 0 ? none : dollHouseItemList[static_cast<size_t>(kind)];
    for (int i = 0; i < pieces.size(); ++i)
      if (pieces[i]->itemId == row->id) InitDetailTypeData(kind, i);
  }
  Guider();
}

// What the lesson spends comes when it begins.
void UpgradeFurnitureView::Guider() {
  UserInstance::CheckSubGuide(kLesson);
  if (!UserInstance::Guider().IsStep(kLesson, 0)) return JoinGuide();
  auto begin = [this](bool) {
    if (UserInstance::Guider().IsStep(kLesson, 0)) ShowOwn(), JoinGuide();
  };
  ReqGuide().UpdateStep(On(this, begin), kLesson, 0);
}

void UpgradeFurnitureView::JoinGuide() {
  isGuider = NewbieGuideView::Open();
  if (isGuider)
    NewbieGuideView::Join(
        "upgradeView", this,
        {{"ShowSofas", [](UpgradeFurnitureView* v) { v->InitDetailTypeData(kSofas, 0); }},
         {"OnClickQuickPutCardsMiddleButton", &UpgradeFurnitureView::OnClickQuickPutCardsMiddleButton},
         {"OnFirstUpgradeFurniture", &UpgradeFurnitureView::OnFirstUpgradeFurniture},
         {"OnClickCheckButton", &UpgradeFurnitureView::OnClickCheckButton}});
}

// --- What the player has

void UpgradeFurnitureView::ShowOwn() {
  GetOwnFurnitrueData();
  GetOwnFurnitureCardData();
  ShowKinds();
  PackUpList();
  UpdateFurniture();
  ShowCharm();
}

void UpgradeFurnitureView::GetOwnFurnitrueData() {
  dollHouseItemList.assign(kKinds.size(), {});
  for (const Rec<DollHouseItem>& own : UserInstance::instance->playerExtra->houseItemList) {
    const Rec<HouseItem> row = XmlSysConfig::FindHouseItemById(own->itemId);
    if (!row || row->type < kFirstType || Furniture::IsDefault(*row)) continue;
    if (const int kind = KindOf(*row); kind >= 0) dollHouseItemList[static_cast<size_t>(kind)].push_back(own);
  }
}

// The best ones first; of one quality they keep the bag's order.
void UpgradeFurnitureView::GetOwnFurnitureCardData() {
  furnitureCards.clear();
  for (const Rec<Pack>& pack : UserInstance::instance->playerExtra->packList) {
    const Rec<HouseItem> row =
        pack && pack->goodsId >= Furniture::kFirst ? XmlSysConfig::FindHouseItemById(pack->goodsId) : nullptr;
    if (row && !Furniture::IsDefault(*row)) furnitureCards.insert(furnitureCards.end(), pack->goodsCount, row->id);
  }
  SortBy(furnitureCards, [](int id) { return -QualityOf(id); });
}

void UpgradeFurnitureView::ShowCharm() {
  const UserData& me = *UserInstance::UserData();
  label_totalFace->SetText(me.face);
  sprite_title->mainTextureLaterNoCache(GameTool::GetFaceTitle(me.sex, me.faceLevel));
}

Rec<DollHouseItem> UpgradeFurnitureView::Chosen() const {
  return UserInstance::instance->playerExtra->houseItemList.Find(
      [&](auto& own) { return own->itemId == selectItemId; });
}

// --- Categories and their pieces

void FurnitureKind::Unfold(int pieces) {
  constexpr float kWidth = 196, kBar = 48, kRow = 66, kBelow = 6;
  constexpr int kPerRow = 3;
  const int rows = (pieces + kPerRow - 1) / kPerRow;
  arrow->SetName(rows ? "icon_chevron-down" : "icon_chevron-right");
  bar->SetSprite(rows ? "kind_on" : "kind");
  bar->Object().Get<Sprite>()->SetSize({kWidth, rows ? kBar + kRow * static_cast<float>(rows) + kBelow : kBar});
  if (!rows) grid_furniture->Object().DestroyChildren();
}

void UpgradeFurnitureView::ShowKinds() {
  FillGrid<FurnitureKind>(kinds, item_kind, kKinds, [this](FurnitureKind& row, const Furniture::Kind& name, int kind) {
    row.bar->SetText(name.caption);
    row.label_cnt->SetText(fmt::format("( {} )", dollHouseItemList[static_cast<size_t>(kind)].size()));
    row.bar->onClick.Set(On(this, [this, kind] { OnClickTypeButton(kind); }));
    row.Unfold(0);
  });
}

void UpgradeFurnitureView::OnClickTypeButton(int kind) { kind == curType ? PackUpList() : InitDetailTypeData(kind, 0); }

void UpgradeFurnitureView::InitDetailTypeData(int kind, int index) {
  PackUpList();
  const List<DollHouseItem>& pieces = dollHouseItemList[static_cast<size_t>(kind)];
  if (pieces.empty()) return;
  curType = kind;
  FurnitureKind& row = *kinds->Shown()[static_cast<size_t>(kind)]->Get<FurnitureKind>();
  row.Unfold(pieces.size());
  FillGrid<FurnitureItem>(row.grid_furniture, row.item_furniture, pieces,
                          [this](FurnitureItem& tile, const Rec<DollHouseItem>& own, int place) {
                            tile.Show(own->itemId);
                            tile.label_lv->SetText("Lv" + std::to_string(own->level));
                            tile.OnTap(On(this, [this, place] { OnClickFurItem(place); }));
                          });
  kinds->Reposition();
  scrollview_furniture->ScrollTo(row.Object(), true);
  OnClickFurItem(index);
}

void UpgradeFurnitureView::PackUpList() {
  if (curType >= 0) kinds->Shown()[static_cast<size_t>(curType)]->Get<FurnitureKind>()->Unfold(0);
  curType = -1, curIndex = 0, selectItemId = 0;
  kinds->Reposition();
  DropCards();
}

void UpgradeFurnitureView::OnClickFurItem(int index) {
  const List<DollHouseItem>& pieces = dollHouseItemList[static_cast<size_t>(curType)];
  curIndex = std::clamp(index, 0, pieces.size() - 1);
  selectItemId = pieces[curIndex]->itemId;
  const Ref<Grid> tiles = kinds->Shown()[static_cast<size_t>(curType)]->Get<FurnitureKind>()->grid_furniture;
  int place = 0;
  for (const Ref<SceneObject>& tile : tiles->Shown()) tile->Get<FurnitureItem>()->icon->SetChosen(place++ == curIndex);
  DropCards();
}

// --- Cards

void UpgradeFurnitureView::UpdateFurniture() {
  const int count = static_cast<int>(furnitureCards.size());
  NoFurniture->SetActive(!count);
  loopScrollView->Object().SetActive(count);
  if (!count) return;
  loopScrollView->Show<FurnitureItem>(loopPageItem, count, [this](FurnitureItem& card, int position) {
    card.Show(furnitureCards[static_cast<size_t>(position)]);
    card.index = position;
    card.obj_mask->SetActive(selIdList.contains(position));
    card.OnTap(On(this, [this, position] { OnClickFurCardsItem(position); }));
  });
}

void UpgradeFurnitureView::OnClickFurCardsItem(int position) {
  if (selIdList.size() >= kMostCards && !selIdList.contains(position)) return Toast("可放置的家私卡数量已满");
  if (!selectItemId) return Toast("请先选择升级家私");
  if (!selIdList.erase(position)) selIdList[position] = furnitureCards[static_cast<size_t>(position)];
  ShowChosenCards();
}

void UpgradeFurnitureView::OnClickQuickPutCardsMiddleButton() {
  if (furnitureCards.empty()) return Toast("没有可放入的家私卡!!!");
  if (selIdList.size() >= kMostCards) return Toast("家私卡已满，无法放入!!!");
  if (!selectItemId) return Toast("请先选择升级家私");
  const int page = std::min(static_cast<int>(furnitureCards.size()), kPageOfCards);
  for (int position = 0; position < page && selIdList.size() < kMostCards; ++position)
    selIdList.emplace(position, furnitureCards[static_cast<size_t>(position)]);
  ShowChosenCards();
}

void UpgradeFurnitureView::DropCards() {
  selIdList.clear();
  ShowChosenCards();
}

void UpgradeFurnitureView::ShowChosenCards() {
  FillGrid<FurnitureItem>(grid_add, item_add, selIdList,
                          [](FurnitureItem& tile, const auto& chosen) { tile.Show(chosen.second); });
  for (const Ref<FurnitureItem>& card : loopScrollView->Object().GetAllInChildren<FurnitureItem>())
    card->obj_mask->SetActive(selIdList.contains(card->index));
  UpdateSelectIconToMidById();
}

// --- What would become of it

void UpgradeFurnitureView::UpdateSelectIconToMidById() {
  const Rec<DollHouseItem> own = Chosen();
  const Rec<ItemBase> row = Global->GetItemBaseById(selectItemId);
  obj_noFurniture->SetActive(!own || !row);
  obj_hasFurniture->SetActive(own && row);
  consGold = 0;
  if (!own || !row) return;
  const std::string quality = Texts::Format("{0:00}", row->quality);
  midBg->SetName("headframe_bg_" + quality), midFrame->SetName("headframe_" + quality);
  item_upgrade->mainTextureLater(GameTool::GetTextureByItemId(row->id));
  label_midName->SetText(row->name);

  int exp = own->exp;
  for (const auto& [position, card] : selIdList) {
    exp += PriceOf(FuncMall::RARE_EXP, QualityOf(card));
    consGold += PriceOf(FuncMall::RARE_COST, QualityOf(card));
  }
  const int level = LevelWith(exp, own->level);
  const bool more = exp < ExpOf(DollHouseItem::MAX_LEVEL).value_or(0);
  const int next = ExpOf(more ? level + 1 : level).value_or(0);
  label_lv->SetText("Lv" + std::to_string(own->level)), label_addLv->SetText("Lv" + std::to_string(level));
  label_face->SetText(GameTool::GetFurnitureFace(row->id, own->level));
  label_addFace->SetText(GameTool::GetFurnitureFace(row->id, level));
  label_exp->SetText(fmt::format("{}/{}", exp, next));
  progressBar->SetValue(next > 0 ? static_cast<float>(exp) / static_cast<float>(next) : 0);
  label_gold->SetText(consGold);
}

// --- Upgrading

bool UpgradeFurnitureView::JudgeUpgradeCondition() {
  const Rec<DollHouseItem> own = Chosen();
  if (own && own->level >= DollHouseItem::MAX_LEVEL && maxLevelWarning != selectItemId) {
    auto agreed = [this] { maxLevelWarning = selectItemId, OnClickUpgradeButton(); };
    Dialog().Show("提示", "家私已达到最大的等级，是否继续吞掉家私卡？", On(this, agreed), {});
    return false;
  }
  if (UserInstance::UserData()->gold < consGold) {
    auto buy = [] { GlobalManager::instance->buyGoldEnergyController->BuyGold(); };
    Dialog().Show("", "金币不足，是否前往购买金币？", "前往", "取消", buy, {});
    return false;
  }
  if (selIdList.empty()) return Toast("请选择家私卡片再升级!!!"), false;
  return true;
}

List<int> UpgradeFurnitureView::Consumed() {
  if (!panel_animation->ActiveSelf()) faceLevelBefore = UserInstance::UserData()->faceLevel;
  upgradeBtn->SetEnabled(false);  // a second tap would feed as many cards again
  List<int> cards;
  for (const auto& [position, card] : selIdList) cards.push_back(card);
  return cards;
}

void UpgradeFurnitureView::OnClickUpgradeButton() {
  if (!JudgeUpgradeCondition()) return;
  auto refused = [this] { upgradeBtn->SetEnabled(true); };
  ReqDollHouse(WhenRefused(On(this, refused)))
      .UpLevel(On(this, &UpgradeFurnitureView::UpgradeCallBack), selectItemId, Consumed());
}
void UpgradeFurnitureView::OnFirstUpgradeFurniture() {
  auto refused = [this] { upgradeBtn->SetEnabled(true); };
  ReqGuide(WhenRefused(On(this, refused)))
      .UpHouseItemLevel(On(this, &UpgradeFurnitureView::UpgradeCallBack), selectItemId, Consumed());
}

void UpgradeFurnitureView::UpgradeCallBack(const Rec<DollHouseItem>& dollHouseItem) {
  upgradeBtn->SetEnabled(true);
  if (!dollHouseItem) return;
  PlayerGuiderInstance& guide = UserInstance::Guider();
  if (isGuider && guide.IsBigStep(kLesson))
    guide.AfterNext(kRaised), guide.Next(kLesson, kRaised), NewbieGuideView::Open();
  GameTool::PlaySoundEffect("uiCommon/JsUp");
  for (Rec<DollHouseItem>& own : UserInstance::instance->playerExtra->houseItemList)
    if (own->itemId == dollHouseItem->itemId) own = dollHouseItem;
  GetOwnFurnitrueData();
  GetOwnFurnitureCardData();
  const int kind = curType, chosen = selectItemId;
  PackUpList();
  if (kind >= 0) {  // its place among them may be another one now
    const List<DollHouseItem>& pieces = dollHouseItemList[static_cast<size_t>(kind)];
    const auto at = std::ranges::find(pieces, chosen, [](auto& piece) { return piece->itemId; });
    InitDetailTypeData(kind, at == pieces.end() ? 0 : static_cast<int>(at - pieces.begin()));
  }
  UpdateFurniture();
  ShowCharm();
  panel_animation->SetActive(true);
  CancelInvoke(&UpgradeFurnitureView::ShowIsOver);
  Invoke(&UpgradeFurnitureView::ShowIsOver, kShown);
}

void UpgradeFurnitureView::ShowIsOver() {
  panel_animation->SetActive(false);
  ShowCharm();
  if (!isGuider && UserInstance::UserData()->faceLevel == faceLevelBefore) return Toast("升级成功!!!");
  Open<FaceChangeController>(
      [this](auto& risen) { risen.beforeLv = faceLevelBefore, risen.isGuider = std::exchange(isGuider, false); });
}

// --- Ways from here

void UpgradeFurnitureView::OnClickUpgradeIcon() {
  if (!dollHouseData.empty()) return ShowInfo(dollHouseData);
  ReqDollHouse().QueryOthersHouseItems(On(this, &UpgradeFurnitureView::ShowInfo), UserInstance::UserData()->playerId);
}
void UpgradeFurnitureView::ShowInfo(const List<DollHouseItem>& own) {
  dollHouseData = own;
  if (const Rec<DollHouseItem> piece = Chosen()) Furniture::Show({selectItemId, piece->level, own});
}
void UpgradeFurnitureView::OnClickCheckButton() { Furniture::ShowCharm(); }
void UpgradeFurnitureView::OnClickPhotoButton() {
  Open<HandBookController>([](auto& book) { book.type = book.Furniture; });
}
void UpgradeFurnitureView::OnClickCompoundButton() { GotoHelper(this).OnClickCompound(); }
void UpgradeFurnitureView::OnClickShopButton() { GotoHelper(this).OnClickShop(ShopMallController::PROP); }
void UpgradeFurnitureView::OnClickCardsButton() { GotoHelper(this).OnClickTenLucky(); }
