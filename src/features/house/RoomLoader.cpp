#include "assets/AnimatorLoaders.h"
#include "assets/FashionModels.h"
#include "config/XmlSysConfig.h"
#include "entities/HouseItem.h"
#include "entities/PlayerRoleGarment.h"
#include "features/house/CarpetItem.h"
#include "features/house/DollHouseFloor.h"
#include "features/house/FitmentItem.h"
#include "features/house/MangeDollHouse.h"
#include "features/house/WallItem.h"
#include "state/DataHelper.h"
#include "state/GameTool.h"

// Furniture from records. Each piece is built by a routine of its own, many side by side; who sits or stands on it comes
// with it.
namespace {
// Ids from here up load a model by the row's modelId; lower ones are dolls, dressed by
// GetFashionModel.
constexpr int kFirstFurniture = 900;

// A few pieces were once built with another pivot: columns and rows by direction.
struct Correction {
  Cell by[5];
};
// direction indexes the table unchecked, so it has to be 0 to 4; GetPosition caps it first. Item
// 9310 with direction 1 moves by (-1, 0), 9380 by (0, 1), and items not listed stay where they
// are.
Cell CorrectionOf(int id, int direction) {
  static constexpr Correction kOne{{{0, 0}, {-1, 0}, {0, -1}, {1, 0}, {0, 1}}};
  static constexpr Correction kOther{{{0, 0}, {0, 1}, {-1, 0}, {0, -1}, {1, 0}}};
  for (int one : {9310, 9530, 9280, 9040, 9030})
    if (id == one) return kOne.by[direction];
  return id == 9380 ? kOther.by[direction] : Cell(0);
}

// Codes 0 and 3 both give LEFT; a code above 4 counts as 4, BEHIND.
GridDir RealDirection(int direction) {  // of hangings, whose codes differ
  static constexpr GridDir kReal[] = {GridDir::LEFT, GridDir::RIGHT, GridDir::FRONT, GridDir::LEFT, GridDir::BEHIND};
  return kReal[std::clamp(direction, 0, 4)];
}

// A doll as she stands in the house: without her weapon, in a holder that covers one cell.
Rec<SceneObject> InHolder(const SceneObject& model, int id) {
  const Rec<SceneObject> holder = GameTool::LoadPrefabByPath("UIPrefab/DollHouse/RoleModle_Parent")->CloneAsPrototype();
  const Rec<SceneObject> doll = model.CloneAsPrototype();
  doll->name = std::to_string(id);
  doll->SetParent(holder.get());
  doll->SetLocalPosition({-0.1f, 0.02f, 0.097f});
  // This scale and the holder's multiply: 3 times 1.467028 is about 4.4.
  doll->SetLocalScale(3);
  holder->SetLocalScale(1.467028f);
  // Shrunk to nothing instead of removed, which leaves the skeleton whole. A model without such a
  // bone is left as it is.
  for (const char* held : {"weaponBone", "weaponBoneL"})
    if (auto bone = doll->Find(held)) bone->SetLocalScale(0);
  return holder;
}

// The garment she wears: at home the player's own choice, on a visit that of who lives there.
Routine GetFashionModel(int id, GameTool::TemplateAction AfterLoad) {
  const Rec<PlayerRoleGarment> worn = MangeDollHouse::Garments().Find([id](auto& g) { return g->roleId == id; });
  if (!worn) return FashionModels::GetFashionModelForDollHouse(id, AfterLoad);
  return GameTool::LoadRemoteAddressableAndReleaseImmdiately(
      GameTool::ResType::DOLLHOUSE, GameTool::GetRoleModelPath(DataHelper::GarmentModleName(id, worn->suit)),
      AfterLoad);
}

// Has nothing to wait for if the piece has no doll. The item may be gone when the wait is over, so
// callers test it before posing.
Routine WakeUp(Ref<FitmentItem> item) {
  const Ref<SceneObject> doll = item->Doll();
  if (doll) co_await GameTool::LoadRemoteAnimator(item->Id(), AnimatorType::DOLLHOUSE, doll->Get<Animator>(), {});
}
}  // namespace

// Coverings are painted onto surfaces by MangeDollHouse and don't become pieces: SetRooms picks up
// what AddItems leaves out.
bool DollHouseFloor::IsCovering(const HouseItem& row) {
  return row.category == DollHouseItem::WALLPAPER || row.category == DollHouseItem::FLOOR;
}

Routine DollHouseFloor::LoadFitment(int id, Callback<Rec<SceneObject>> AfterLoad) {
  const Rec<HouseItem> row = XmlSysConfig::FindHouseItemById(id);
  // An unknown id also reaches AfterLoad, with none, so callers need only test the model.
  if (!row) return AfterLoad(nullptr), Routine();
  if (id >= kFirstFurniture)
    return GameTool::LoadAddressableCachingAsync("Doll/Model/" + row->modelId + ".prefab", AfterLoad);
  return GetFashionModel(id, [id, AfterLoad](const Rec<SceneObject>& model) {
    AfterLoad(model ? InHolder(*model, id) : Rec<SceneObject>());
  });
}

Ref<DollObjectItem> DollHouseFloor::MakeItem(const Ref<SceneObject>& object, const HouseItem& row) {
  Ref<DollObjectItem> item;
  if (row.category == DollHouseItem::CARPET) item = object->Add<CarpetItem>();
  else if (row.category == DollHouseItem::HANGING) item = object->Add<WallItem>();
  else item = object->Add<FitmentItem>();
  item->belongFloor = this;
  // The carpet keeps the height it has at this moment, so the object must be placed before
  // MakeItem is called.
  if (const auto carpet = object->Get<CarpetItem>()) carpet->yPos = object->LocalPosition().y;
  return item;
}

void DollHouseFloor::AddItems(const List<DollHouseItem>& items, Callback<> built) {
  built_ = std::move(built);
  // Counting the call itself keeps the total above zero until all routines are started, even if a
  // piece finishes at once. With three pieces it rises from 1 to 4, the EndBuild below makes it 3,
  // and the last piece makes it 0. With none the report comes immediately.
  building_ = 1;  // this call
  for (auto& item : items) {
    const Rec<HouseItem> row = XmlSysConfig::FindHouseItemById(item->itemId);
    if (!row || IsCovering(*row)) continue;
    ++building_;
    StartRoutine(BuildOne(item));
  }
  EndBuild();
}
Routine DollHouseFloor::BuildOne(Rec<DollHouseItem> record) {
  // A piece that is given up returns early from here and is still counted down; otherwise the
  // report would never come.
  co_await ToDollObjectItem(record);
  EndBuild();
}
void DollHouseFloor::EndBuild() {
  // built_ is emptied before the call, so a callback that starts another AddItems doesn't lose the
  // new one.
  if (--building_ == 0) std::exchange(built_, {})();
}

// Records name the cell of a piece's corner; it stands by its pivot, so many cells away.
std::optional<Cell> DollHouseFloor::GetPosition(const DollHouseItem& record, const HouseItem& row,
                                                const SceneObject& model) const {
  const bool hangs = row.category == DollHouseItem::HANGING;
  glm::vec3 corner(0);
  for (auto& child : model.Children())
    if (child->name.starts_with("Point")) {
      corner.x = std::max(corner.x, child->LocalPosition().x);
      corner.z = std::min(corner.z, child->LocalPosition().z);
    }
  const int direction = std::min<int>(record.direction, 4);
  const GridDir turn = hangs ? RealDirection(direction) : static_cast<GridDir>(direction);
  const glm::vec3 away = DollObjectItem::DirToQuat(turn) * corner / Footprint::kCell;
  const Cell by = Cell(std::nearbyint(away.x), std::nearbyint(away.z)) + CorrectionOf(row.id, direction);
  // If the Points reach 2 cells in x and -1 in z, with no turn or correction, by is (2, -1): a
  // standing piece recorded at (3, 4) goes to (5, 5), a hanging one to (5, 3).
  return grid->CellOfRoom(record.z, {record.x + by.x, hangs ? record.y + by.y : record.y - by.y});
}

Routine DollHouseFloor::ToDollObjectItem(Rec<DollHouseItem> record) {
  // AddItems has already found this row, so it isn't tested here.
  const Rec<HouseItem> row = XmlSysConfig::FindHouseItemById(record->itemId);
  Rec<SceneObject> model;
  co_await LoadFitment(row->id, [&](const Rec<SceneObject>& loaded) { model = loaded; });
  const auto cell = model ? GetPosition(*record, *row, *model) : std::nullopt;
  if (!cell) co_return;
  const Ref<SceneObject> object = model->Clone(&Object());
  object->name = std::to_string(row->id);
  object->SetPosition(grid->WorldOf(*cell));
  object->SetRotation(DollObjectItem::DirToQuat(static_cast<GridDir>(record->direction)));
  const Ref<DollObjectItem> item = MakeItem(object, *row);
  item->itemData = New<DollHouseItem>(*record);
  item->itemData->level = 0, item->itemData->exp = 0;
  item->isLoading = true;
  item->Init(true);
  item->UnInit();
  if (!item) co_return;  // there is no room for it
  item->isLoading = false;
  itemList.push_back(item);
  const Ref<FitmentItem> host = object->Get<FitmentItem>();
  if (!host) co_return;
  if (host->IsIvra()) {
    co_await WakeUp(host);
    if (host) host->Pose(FitmentItem::kStands);
  }
  int slot = 0;
  // Copied, because the loop waits between guests and the record could change meanwhile. Zeros use
  // up no slot: {0, 5, 7} puts 5 in slot 0 and 7 in slot 1.
  for (int guest : List<int>(record->slotInfo))
    if (guest && host) co_await AddChild(host, guest, slot++);
}

Routine DollHouseFloor::AddChild(Ref<FitmentItem> host, int id, int slot) {
  Rec<SceneObject> model;
  co_await LoadFitment(id, [&](const Rec<SceneObject>& loaded) { model = loaded; });
  if (!model || !host) co_return;
  const Ref<SceneObject> object = model->Clone(&Object());
  object->name = std::to_string(id);
  const Ref<FitmentItem> guest = object->Add<FitmentItem>();
  guest->belongFloor = this;
  guest->FindAllPoint();
  // A guest who gets no place is destroyed before she enters itemList, so the list holds only
  // seated ones.
  if (!guest->Occupy(*host, slot)) {
    object->Destroy();
    co_return;
  }
  itemList.emplace_back(guest.get());
  co_await WakeUp(guest);
  // The guest or her seat can go while the animator loads. On a bed (床) she lies, on anything else
  // she sits.
  if (guest && guest->fiParent) guest->Pose(guest->fiParent->IsOfType("床") ? FitmentItem::kLies : FitmentItem::kSits);
}
