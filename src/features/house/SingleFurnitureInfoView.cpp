/*
 * Shows one piece of furniture in a window: level and looks on the left, the suits containing it
 * on the right, and a button for each place where it can be got. InitView stores the item's id and
 * chooses the buttons once; InitData fills both sides and can run again, which is how a new level
 * appears after an upgrade. The button handlers only lead on to other screens, some with the
 * item's id so that they open at this piece.
 */
#include "config/XmlSysConfig.h"
#include "engine/Texts.h"
#include "entities/Combine.h"
#include "entities/HouseItem.h"
#include "entities/Player.h"
#include "features/collection/CompoundController.h"
#include "features/house/FurnitureItem.h"
#include "features/house/SingleFurnitureInfoController.h"
#include "features/house/UpgradeFurnitureController.h"
#include "features/pvp/arena/ArenaController.h"
#include "features/shop/ShopMallController.h"
#include "state/Global.h"
#include "ui/GotoHelper.h"
#include "ui/View.h"

class SingleFurnitureInfoView : public EasyBaseView<SingleFurnitureInfoController> {
 public:
  FIELD(Label, label_lv);
  FIELD(Label, label_name);
  FIELD(Label, label_info);
  FIELD(Label, label_face);
  FIELD(UITexture, furniture);
  FIELD(Sprite, back);
  FIELD(Sprite, frame);
  FIELD(SceneObject, upgradeBtn);
  FIELD(Grid, sources);
  FIELDS(SceneObject, buttonList);  // where it can be got, as kSources
  FIELD(Grid, grid);
  FIELD(FurnitureFaceItem, item_suit);
  FIELD(SceneObject, noSuit);

  HANDLER(OnClickCombine);
  HANDLER(OnClickMagicShop);
  HANDLER(OnClickShop);
  HANDLER(OnClickFriendShop);
  HANDLER(OnClickArena);
  HANDLER(OnClickUpgrade);
  void InitView() override;
  void InitData() override { InitLeftData(), InitRightData(); }  // also when its upgrade has closed

 private:
  void InitLeftData();
  void InitRightData();
  void InitButtons();
  // Set in InitView from the controller's row and read by the rest of the class. It stays 0 if no
  // row was given.
  int itemId = 0;
};

namespace {
SCREEN(SingleFurnitureInfoController, SingleFurnitureInfoView, Window,
       PrefabAttr("DollHouse/SingleFurnitureInfo/Prefab_SingleFurnitureInfo", REMOTE), AppearEffect(SHRINK));

constexpr const char* kFriendShop = "友情店";  // "SHOP" as well, told apart by its name
// The position here is the position in buttonList: "ARENA" has index 3 and needs the fourth
// button. A new source needs its button at the same index.
constexpr const char* kSources[] = {"COMBINE", "MAGICSHOP", "SHOP", "ARENA", kFriendShop};
constexpr int kArenaLevel = 11;
}  // namespace

void SingleFurnitureInfoView::InitView() {
  upgradeBtn->SetActive(GetController()->isShowUpgrade);
  if (GetController()->itemBase) itemId = GetController()->itemBase->id;
  InitButtons();
}

void SingleFurnitureInfoView::InitLeftData() {
  const Rec<ItemBase>& row = GetController()->itemBase;
  if (!row) return;
  // A reference, so an owned piece's level is written back into the controller. With isShowUpgrade
  // off, the level that the opener set is kept, as the card may show somebody else's piece.
  int& level = GetController()->level;
  if (const Rec<DollHouseItem> own = Global->GetHouseItemBaseById(itemId); own && GetController()->isShowUpgrade)
    level = own->level;
  label_lv->SetText("Lv" + std::to_string(level));
  label_name->SetText(row->name);
  label_info->SetText(row->info);
  label_face->SetText(GameTool::GetFurnitureFace(itemId, level));
  furniture->mainTextureLater(GameTool::GetTextureByItemId(itemId));
  // Padded to two digits, as in the sprite names: quality 3 gives "headframe_bg_03" and
  // "headframe_03".
  const std::string quality = Texts::Format("{0:00}", row->quality);
  back->SetName("headframe_bg_" + quality), frame->SetName("headframe_" + quality);
}

// Goes through the piece list of each suit and keeps those that contain this item. The rows get
// the controller's dollhouseList instead of the player's store, so the suits are measured by what
// the card's owner has.
void SingleFurnitureInfoView::InitRightData() {
  List<SuitConf> with;
  for (const auto& [id, pieces] : XmlSysConfig::suitConfiIdList())
    if (pieces.Contains(itemId)) with.push_back(XmlSysConfig::suitConfig().Find([&](auto& s) { return s->id == id; }));
  FillGrid<FurnitureFaceItem>(
      grid, item_suit, with,
      [this](FurnitureFaceItem& row, const Rec<SuitConf>& suit) { row.Init(suit, GetController()->dollhouseList); },
      noSuit);
}

// Needs itemId. An item that is not in the house table leaves the buttons as the prefab has them.
void SingleFurnitureInfoView::InitButtons() {
  const Rec<HouseItem> row = XmlSysConfig::FindHouseItemById(itemId);
  if (!row) return;
  for (auto& button : buttonList) button->SetActive(false);
  for (const auto& [source, name] : {std::pair(row->fromModule1, row->from1), std::pair(row->fromModule2, row->from2),
                                     std::pair(row->fromModule3, row->from3)}) {
    // The friend shop's name wins over its module: a "SHOP" source called 友情店 finds index 4,
    // another "SHOP" finds index 2.
    const auto known = std::ranges::find(kSources, name == kFriendShop ? name : source);
    // An unused or unknown source gets no button, and the other ones are still tried.
    if (known == std::end(kSources)) continue;
    const Ref<SceneObject>& button = buttonList[static_cast<size_t>(known - kSources)];
    // Moving each match to the end in turn gives the order of the row's own three sources: "ARENA"
    // before "SHOP" puts the arena first, although buttonList has them the other way round.
    button->MoveLast();  // they stand in the order of the table
    button->SetActive(true);
  }
  // Only after the loop, when it is settled which buttons show and in what order.
  sources->Reposition();
}

// The recipe screen is pointed at this item before it opens, so the player need not search for it.
void SingleFurnitureInfoView::OnClickCombine() {
  auto recipes = New<CompoundController>();
  recipes->At(Combine::CATEGORY_ORNAMENT, itemId);
  GotoHelper(this).OnClickCompound(recipes);
}
void SingleFurnitureInfoView::OnClickMagicShop() { GotoHelper(this).OnClickTenLucky(); }
void SingleFurnitureInfoView::OnClickShop() { GotoHelper(this).OnClickShop(ShopMallController::LOVE); }
void SingleFurnitureInfoView::OnClickFriendShop() { GotoHelper(this).OnClickShop(ShopMallController::FURNITURE); }
void SingleFurnitureInfoView::OnClickArena() {
  // Level 10 gets the notice, level 11 goes in.
  if (UserInstance::UserData()->level < kArenaLevel) return Toast("竞技场11级开启!!!");
  Open<ArenaController>([](auto& arena) { arena.goToShop = true; });
}
// Only the id is handed over. The new level comes back through InitData, which reads the owned
// piece afresh.
void SingleFurnitureInfoView::OnClickUpgrade() {
  auto upgrade = New<UpgradeFurnitureController>();
  upgrade->itemId = itemId;
  GotoHelper(this).OnClickHouseItem(upgrade);
}
