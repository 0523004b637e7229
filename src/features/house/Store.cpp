#include "config/XmlSysConfig.h"
#include "engine/Tween.h"
#include "entities/HouseItem.h"
#include "entities/PlayerExtra.h"
#include "features/house/DollHouseView.h"
#include "features/house/DollObjectItem.h"
#include "features/house/Furniture.h"
#include "requests/ReqDollHouse.h"
#include "state/GameTool.h"
#include "state/Global.h"
#include "state/UserInstance.h"
#include "ui/FillGrid.h"
#include "ui/MessageController.h"
#include "ui/ScreenNamed.h"

// The store of the decorate mode: kinds of furniture, and the pieces of a kind. What is free follows from what the player
// owns and what the house has.
namespace {
COMPONENT(DollItem);

using Furniture::kKinds;
const Furniture::Kind* KindOf(const std::string& key) {
  const Furniture::Kind* kind = std::ranges::find(kKinds, key, &Furniture::Kind::key);
  return kind == std::end(kKinds) ? nullptr : kind;
}

constexpr int kGuidesDoll = 1, kGuidesSofa = 11030;

// New things stand where there is room: a row's cells are tried to both sides of column 8, then the rows next to row 8.
struct Search {
  int row = 8, turn = 1;
};
PerRun<Search> search;
int FanOut(int step) { return step % 2 ? 8 - step / 2 : 8 + step / 2; }

// Whether there is room for all of it, in one room. A doll covers one cell, but is wider than that.
bool FitsAt(const glm::vec3& place, SceneObject& object, DollGrid& grid, bool lies) {
  constexpr int kArms = 2;  // cells
  object.SetPosition(place);
  std::vector<glm::vec3> points;
  for (const Rec<SceneObject>& child : object.Children())
    if (child->name.starts_with("Point")) points.push_back(child->Position());
  if (points.size() < 2)
    for (int x = -kArms; x <= kArms; ++x)
      for (int z = -kArms; z <= kArms; ++z) points.push_back(place + glm::vec3(x * grid.w, 0, z * grid.h));
  const int room = grid.GetRoomNumByPos(place);
  return std::ranges::all_of(points, [&](const glm::vec3& point) {
    const auto* under = grid.Under(point);
    return under && (lies || !under->Taken()) && grid.GetRoomNumByPos(point) == room;
  });
}

// Where these rows are full, anywhere; in a full house the first free cell has to do.
glm::vec3 FreePlace(SceneObject& object, DollGrid& grid, bool lies) {
  constexpr int kColumns = 14;  // to both sides together
  const int address = grid.addressId;
  if (address > 1) search->row = address == 2 ? 20 : 35;
  int first = address == 1 ? 1 : address == 2 ? 20 : 25;
  const int last = kColumns + (address > 1 ? first : 0);
  std::optional<glm::vec3> free;
  for (int rows = 0; rows < 4 * grid.r; ++rows, first = 1) {
    for (int step = first; step <= last; ++step) {
      const Cell cell(FanOut(step), search->row);
      const glm::vec3 there = grid.WorldOf(cell);
      if (const auto* under = grid.Under(there); !under || under->Taken()) continue;
      if (FitsAt(there, object, grid, lies)) return there;
      if (!free) free = there;
    }
    if (++search->turn > 2 * grid.r) search->turn = 1;  // all rows were visited: begin again
    search->row = search->turn % 2 ? 8 + search->turn / 2 : 8 - search->turn / 2;
  }
  for (int row = 0; row < grid.r; ++row)
    for (int column = 0; column < grid.c; ++column)
      if (const glm::vec3 there = grid.WorldOf({column, row}); FitsAt(there, object, grid, lies)) return there;
  return free.value_or(glm::vec3(0));
}

glm::vec3 PlaceOf(int category, SceneObject& object, DollGrid& grid, bool guided) {
  if (category == DollHouseItem::HANGING)
    return grid.WorldOf(grid.addressId == 3 ? Cell(26, 25) : grid.addressId == 2 ? Cell(15, 0) : Cell(39, 8));
  if (!guided) return FreePlace(object, grid, category == DollHouseItem::CARPET);
  return grid.WorldOf(category == DollHouseItem::CHAIR ? Cell(20, 14) : Cell(16, 15));
}
}  // namespace

// --- What there is

void DollHouseView::QueryItems() { ReqDollHouse().QueryAllHouseItems(On(this, &DollHouseView::GetAlllHouseItems)); }
void DollHouseView::GetAlllHouseItems(const List<DollHouseItem>& owned) {
  houseItemList_ = owned;
  if (!GetController()->isBack) isChild_ = false;
  Refresh();
}
// The cards stay where the player has scrolled them to.
void DollHouseView::Refresh() {
  CountPieces();
  const float before = store->Object().LocalPosition().y;
  InitChildOrNot();
  store->MoveBy({0, before - store->Object().LocalPosition().y});
  store->MoveBy(store->PastEdges());
}

int DollHouseView::Free(int id) const {
  const Rec<DollHouseItem> owned = Owned(id);
  const auto used = used_.find(id);
  return (owned ? owned->num : 0) - (used == used_.end() ? 0 : used->second);
}

// Owned pieces stand before the others, the newest first; the first one of the table keeps its place between them.
std::vector<int> DollHouseView::Catalogue(const std::string& key) const {
  std::vector<int> ids;
  const Furniture::Kind* kind = KindOf(key);
  for (auto& row : XmlSysConfig::houseItem())
    if (kind && row->isShow && row->typeDesc == kind->caption)
      ids.insert(!ids.empty() && Owned(row->id) ? ids.begin() : ids.end(), row->id);
  return ids;
}

// --- The cards

void DollHouseView::InitChildOrNot() { isChild_ ? InitSmallTypeByKey(furnitureType_) : InitBigType(); }

void DollHouseView::InitBigType() {
  isChild_ = false;
  label_desc->SetText("家私仓库");
  FillGrid<DollItem>(grid, item_type, kKinds, [this](DollItem& card, const Furniture::Kind& kind) {
    card.Key = kind.key;
    card.label_name->SetText(kind.caption);
    card.sprite_icon->SetName("store/" + kind.key);
    const auto ids = Catalogue(kind.key);
    const auto free = std::ranges::count_if(ids, [this](int id) { return Free(id) > 0; });
    card.label_cnt->SetText("(" + std::to_string(free) + ")");
    card.Get<TapArea>()->onClick.Set(On(this, [this, key = kind.key] { InitSmallTypeByKey(key); }));
  });
  noFurniture->SetActive(false);
}

void DollHouseView::InitSmallTypeByKey(const std::string& key) {
  const Furniture::Kind* kind = KindOf(key);
  if (!kind) return;
  isChild_ = true, furnitureType_ = key;
  label_desc->SetText(kind->caption);
  std::vector<int> ids = Catalogue(key);
  int guided = 0;
  if (isGuider) {  // the guide's piece is there in any case, and comes first
    guided = key == "sofa" ? kGuidesSofa : kGuidesDoll;
    if (!Owned(guided)) {
      houseItemList_.push_back(New<DollHouseItem>());
      houseItemList_.back()->itemId = static_cast<int16_t>(guided), houseItemList_.back()->num = 1;
    }
    if (auto it = std::ranges::find(ids, guided); it != ids.end()) std::iter_swap(ids.begin(), it);
  }
  std::erase_if(ids, [&](int id) { return id != guided && Owned(id) && Free(id) < 1; });
  FillGrid<DollItem>(
      grid, item_furnitrue, ids,
      [&](DollItem& card, int id) {
        card.Key = key, card.id = id;
        card.label_name->SetText(XmlSysConfig::FindHouseItemById(id)->name);
        const bool doll = key == "doll";
        card.head->Object().SetActive(doll), card.texture_icon->Object().SetActive(!doll);
        if (doll) card.head->SetHeadIcon(id), card.head->TurnGray(!Owned(id));
        else card.texture_icon->mainTextureLater(GameTool::GetTextureByItemId(id));
        card.texture_icon->TurnGray(!Owned(id));
        card.shadowObj->SetActive(!Owned(id));
        card.Get<TapArea>()->onClick.Set(On(this, [this, id] { OnClickPiece(id); }));
      },
      noFurniture);
}

void DollHouseView::OnClickPiece(int id) {
  if (Owned(id)) return PutIntoHouse(id);
  if (id >= Furniture::kFirst) Furniture::Show({id, 0, UserInstance::instance->playerExtra->houseItemList});
}

// --- The panel

void DollHouseView::OnClickMoveButton() {
  if (!Busy()) MoveScrollPanel(scrollviewHouse->LocalPosition().x > kPanelShown + 1);
}
void DollHouseView::MoveScrollPanel(bool show) {
  const glm::vec3 at = scrollviewHouse->LocalPosition();
  Tween::KillOf(scrollviewHouse.get());
  Tween::MoveLocal(scrollviewHouse.get(), {show ? kPanelShown : kPanelHidden, at.y, at.z}, 0.5f);
  moveArrow->SetLocalScale({show ? 1 : -1, 1, 1});
  tipsLabel->SetText(show ? "隐藏" : "仓库");
}

// --- Into the house

void DollHouseView::PutIntoHouse(int id) {
  const Rec<HouseItem> row = XmlSysConfig::FindHouseItemById(id);
  if (!row || Free(id) < 1) return;
  if (!DollHouseFloor::IsCovering(*row) && !canAdd(*row)) return;
  currHouseFloor->UnSelect();
  if (DollHouseFloor::IsCovering(*row)) ChooseCovering(*row);
  else StartRoutine(LoadHouseItem(id));
}

// Runs on the screen, as the card that was tapped goes with the next refresh.
Routine DollHouseView::LoadHouseItem(int id) {
  Rec<SceneObject> model;
  co_await DollHouseFloor::LoadFitment(id, [&](const Rec<SceneObject>& loaded) { model = loaded; });
  DollHouseFloor& floor = *currHouseFloor;
  if (!model || floor.currSelect) co_return;  // something else was chosen meanwhile
  const Rec<HouseItem> row = XmlSysConfig::FindHouseItemById(id);
  const Ref<SceneObject> object = model->Clone(&floor.Object());
  object->name = std::to_string(id);
  object->SetPosition(PlaceOf(row->category, *object, *floor.grid, isGuider));
  const Ref<DollObjectItem> item = floor.MakeItem(object, *row);
  item->selected = true;
  floor.currSelect = item;
  floor.itemList.push_back(item), floor.newItemList.push_back(item);
  AddControlToItem(*item);
  item->Init(true);
  item->JudegeFurnitureIsRotate();
  CountPieces();
}

// --- All of it back into the store

void DollHouseView::RemoveAll() {
  Dialog().Show("移除家私", "放入娃娃屋中的家私将全部回到仓库中,请确认操作!!!", "确定", "取消",
                On(this, &DollHouseView::RemoveAllFurniture), {});
}
void DollHouseView::RemoveAllFurniture() {
  if (!currHouseFloor->itemList.empty()) isChange_ = true;
  currHouseFloor->RemoveAll();
  DelletedControlFromItem();
  Refresh();
}
