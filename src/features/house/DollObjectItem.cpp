/*
 * Gives a piece of furniture its edit: it finds the anchors among the object's children, draws
 * quads and a frame on the floor, moves and turns the piece, and makes the record that is saved.
 * FindAllPoint has to run first, because the aids, the room test and the record all read its
 * points. Init starts an edit and UnInit ends it; while isLoading is set, both leave the screen
 * alone. Moves are tried on the object itself and taken back if the grid refuses them.
 */
#include "features/house/DollObjectItem.h"

#include "assets/TemplateLoaders.h"
#include "config/XmlSysConfig.h"
#include "engine/draw3d/Camera.h"
#include "engine/draw3d/Collider.h"
#include "engine/Input.h"
#include "engine/Texts.h"
#include "entities/HouseItem.h"
#include "features/house/DollHouseFloor.h"
#include "features/house/DollHouseView.h"
#include "features/house/MangeDollHouse.h"

namespace {
constexpr float kOverFloor = 0.02f;    // where quads and lines lie: above the floor's picture
constexpr float kFrameBeyond = 0.15f;  // of the outermost points
constexpr glm::vec4 kGood{0, 1, 0, 1}, kBad{1, 0, 0, 1};
glm::vec4 Pale(const glm::vec4& colour) { return {glm::vec3(colour), 0.45f}; }
}  // namespace

// --- What it is

int DollObjectItem::Id() const { return Texts::Parse<int>(Object().name).value_or(0); }
// The number in the object's name decides the row, so renaming the object changes what the piece
// is. A name that cannot be parsed gives id 0.
Rec<HouseItem> DollObjectItem::Row() const { return XmlSysConfig::FindHouseItemById(Id()); }
int DollObjectItem::Category() const {
  const Rec<HouseItem> row = Row();
  return row ? row->category : -1;
}
// A piece without a row passes for whatever type is asked.
bool DollObjectItem::IsOfType(const char* typeDesc) const {
  const Rec<HouseItem> row = Row();
  return !row || row->typeDesc == typeDesc;
}
DollGrid& DollObjectItem::Grid() const { return *belongFloor->grid; }

// --- Its anchors

void DollObjectItem::FindAllPoint() {
  grids.clear(), arrowPosList_.clear();
  pivotPoints = nullptr;
  for (const Rec<SceneObject>& child : Object().Children()) {
    const std::string& name = child->name;
    if (name.starts_with("Point")) grids.emplace_back(child.get());
    if (name == "Point000") pivotPoints = child.get();
    if (name == "b" || name == "r" || name == "f" || name == "l") arrowPosList_.emplace_back(child.get());
  }
  // A model without points is treated as one point at its own origin, so grids is never empty
  // after this.
  if (grids.empty()) grids.emplace_back(&Object());
  if (!Get<BoxCollider>()) Add<BoxCollider>()->Fit();  // once: later it would grow around who sits there
  // The floor recognises furniture under a press by this tag.
  Object().tag = "fitment";
}

void DollObjectItem::SetStartPos() { startPos = Object().Position(), startQuat = Object().Rotation(); }

// --- Its edit

void DollObjectItem::Init(bool isNew) {
  isInit = isNew;
  if (isNew) FindAllPoint();
  SetStartPos();
  // A piece that is loading already has its points and start place by now, but gets no quads or
  // frame, and the store stays as it is.
  if (isLoading) return;
  CreateQuad();
  CreateFourLinet();
  DollHouseView::SetUIVisibleState(false);
}

void DollObjectItem::UnInit() {
  selected = false;
  ClearQuad();
  DeleteFourLine();
  if (isLoading) return;
  DollHouseView::DelletedControlFromItem();
  DollHouseView::SetUIVisibleState(true);
}

void DollObjectItem::Discard() {
  isWrong = true;
  RemoveModel();
}

// The quads and lines were cloned under the grid's object, not under this one, so they are removed
// separately. Forget comes before the recount, because the count goes through itemList.
void DollObjectItem::RemoveModel() {
  FreeCells();
  ClearQuad();
  DeleteFourLine();
  belongFloor->Forget(*this);
  Object().Destroy();
  if (!isLoading) DollHouseView::UpdatePlaceUpFurnitueCount();
}

// --- The aids around it

void DollObjectItem::CreateQuad() {
  ClearQuad();
  DollHouseInfo& house = *belongFloor->dollHouseInfo;
  for (size_t i = 0; i < grids.size(); ++i)
    quads_.push_back(house.colorQuad->Clone(&Grid().Object())->Get<PictureRenderer>());
  PlaceQuads();
  for (auto& anchor : arrowPosList_) {
    const Ref<SceneObject> arrow = house.arrowQuad->Clone(&Object());
    arrow->SetPosition({anchor->Position().x, Grid().Object().Position().y + kOverFloor, anchor->Position().z});
    const float turn = anchor->name == "b" ? 90 : anchor->name == "r" ? 180 : anchor->name == "f" ? -90 : 0;
    // Arrows belong to the piece and turn with it, so their angles are local, while their height
    // is that of the floor.
    arrow->SetLocalAngles(IsIvra() ? anchor->LocalAngles() : glm::vec3(-90, 0, turn));
    arrows_.push_back(arrow);
  }
}

void DollObjectItem::ClearQuad() {
  for (auto& quad : quads_)
    if (quad) quad->Object().Destroy();
  for (auto& arrow : arrows_)
    if (arrow) arrow->Destroy();
  quads_.clear(), arrows_.clear();
}

void DollObjectItem::PlaceQuads() {
  for (size_t i = 0; i < quads_.size(); ++i) {
    // Nearest also answers beyond the cells, so a quad stays on the grid even when its point has
    // left it.
    const glm::vec3 cell = Grid().WorldOf(Grid().Nearest(grids[i]->Position()));
    quads_[i]->Object().SetPosition(cell + glm::vec3(0, kOverFloor, 0));
  }
}
void DollObjectItem::ColourQuad(size_t index, bool good) {
  // Outside an edit there are no quads, and the call does nothing.
  if (index < quads_.size()) quads_[index]->tint = Pale(good ? kGood : kBad);
}
void DollObjectItem::ColourQuads(bool good) {
  for (size_t i = 0; i < quads_.size(); ++i) ColourQuad(i, good);
}

void DollObjectItem::CreateFourLinet() {
  DeleteFourLine();
  const Rec<SceneObject> line = GameTool::LoadPrefabByPath("UIPrefab/DollHouse/Prfab_line");
  for (int i = 0; i < 4; ++i) lines_.push_back(line->Clone(&Grid().Object())->Get<LineRenderer>());
  UpdateLinePos(true);
}
void DollObjectItem::DeleteFourLine() {
  for (auto& line : lines_)
    if (line) line->Object().Destroy();
  lines_.clear();
}

void DollObjectItem::UpdateLinePos(bool good) {
  // The verdict is kept even when no lines exist to show it.
  colorFlag_ = good;
  if (lines_.empty()) return;
  glm::vec2 low(1e9f), high(-1e9f);
  for (auto& point : grids) {
    const glm::vec2 at(point->Position().x, point->Position().z);
    low = glm::min(low, at), high = glm::max(high, at);
  }
  // Points at x 1 and x 2 give a frame from 0.85 to 2.15. A single point still gets a frame 0.3
  // wide.
  low -= kFrameBeyond, high += kFrameBeyond;
  const float y = Grid().Object().Position().y + kOverFloor;
  const glm::vec3 corners[] = {{low.x, y, low.y}, {high.x, y, low.y}, {high.x, y, high.y}, {low.x, y, high.y}};
  for (size_t i = 0; i < 4; ++i) {
    // The remainder closes the frame: the last line runs from corner 3 back to corner 0.
    lines_[i]->SetPoint(0, corners[i]), lines_[i]->SetPoint(1, corners[(i + 1) % 4]);
    lines_[i]->tint = good ? kGood : kBad;
  }
}

void DollObjectItem::ShowSpot(bool good) {
  UpdateLinePos(good);
  if (!isLoading) DollHouseView::UpDateButtonColorAndEnable(good);
}

// --- Moving and turning

glm::quat DollObjectItem::DirToQuat(GridDir direction) {
  const float yaw = direction == GridDir::RIGHT    ? -90
                    : direction == GridDir::BEHIND ? 180
                    : direction == GridDir::LEFT   ? 90
                                                   : 0;
  return QuatOfAngles({0, yaw, 0});
}

// The inverse of DirToQuat. -90 is first brought to 270, which is near none of the three tested
// turns and so gives RIGHT; 87 lies within 5 of 90 and gives LEFT. 359.998 becomes -0.002 and
// gives FRONT, where it would otherwise have fallen through to RIGHT.
GridDir DirectionOfAngle(float degrees) {
  constexpr float kSlack = 5, kHair = 0.006f;  // a hair below a whole turn is none
  float angle = std::fmod(std::fmod(degrees, 360.f) + 360, 360.f);
  if (angle > 360 - kHair) angle -= 360;
  auto near = [&](float turn) { return std::abs(angle - turn) <= kSlack; };
  return near(0) ? GridDir::FRONT : near(90) ? GridDir::LEFT : near(180) ? GridDir::BEHIND : GridDir::RIGHT;
}
GridDir DollObjectItem::GetCurrDir() const { return DirectionOfAngle(Object().Angles().y); }

void DollObjectItem::TurnAroundPivot(float degrees) {
  const glm::vec3 pivot = pivotPoints ? pivotPoints->Position() : Object().Position();
  Object().RotateAround(pivot, {0, 1, 0}, degrees);
}

// One that sits on something looks where that looks.
void DollObjectItem::JudegeFurnitureIsRotate() {
  // Without a pivot the button stays as the control set it. With one, the piece is really turned
  // for the test, because the grid looks at where its points are; the pivot does not move in a
  // turn, so turning back restores the place.
  if (!pivotPoints) return;
  TurnAroundPivot(90);
  const bool fits = Grid().Check(*this);
  TurnAroundPivot(-90);
  DollHouseView::SetEnabledRotateButton(fits && !placeUp);
}

void DollObjectItem::StepTo(const glm::vec3& cell) {
  // The step is made first and tested afterwards, since Check reads the points of the moved
  // object. If one of them is off the floor, the whole step is undone.
  beforePos = Object().Position();
  Object().SetPosition(cell);
  if (Grid().CheckBounds(*this)) Object().SetPosition(beforePos);
}

void DollObjectItem::SnapToCell() {
  const glm::vec3 at = Object().Position();
  if (const auto cell = Grid().GetGridPos(at)) {
    const glm::vec3 middle = Grid().WorldOf(*cell);
    // Only x and z snap; the height is kept. Beside the floor nothing changes.
    Object().SetPosition({middle.x, at.y, middle.z});
  }
}

glm::vec3 DollObjectItem::PointerInWorld() const {
  const Ref<Camera> camera = Camera::Main();
  // A screen point has no depth of its own, so it borrows the piece's: the result lies as deep in
  // the view as the piece.
  return camera->ScreenToWorld({Input::Position(), camera->WorldToScreen(Object().Position()).z});
}

void DollObjectItem::FollowLater(const glm::vec3& world) {
  if (DollHouseView::DragsItem()) StartRoutine(DelayCallMoveToNewPosMethod(world));
}
Routine DollObjectItem::DelayCallMoveToNewPosMethod(glm::vec3 to) {
  co_await Seconds(0.01);
  // Asked again after the wait, as the finger may have been lifted or the edit ended in between.
  if (selected && DollHouseView::DragsItem()) MoveToNewPos(to);
}

bool DollObjectItem::IsPalceSingleRoom() const {
  if (Grid().addressId == 1) return true;
  const int room = Grid().GetRoomNumByPos(grids.front()->Position());
  // Each point must be in the room of the first one, so a piece across an inner wall fails. The
  // first house counts as a single room.
  return std::ranges::all_of(grids, [&](auto& point) { return Grid().GetRoomNumByPos(point->Position()) == room; });
}

// --- Its record

glm::vec3 DollObjectItem::GetModelMinPosToSave() const {
  // Takes the greatest x and the least z in the piece's own space, so the corner turns with the
  // piece. The two may come from different points: (1, 0, 0) and (0, 0, -1) give (1, 0, -1), where
  // no point lies.
  glm::vec3 corner(-1e9f, 0, 1e9f);
  for (auto& point : grids) {
    // The object as its own point counts as 0, because its local position would be relative to its
    // parent.
    const glm::vec3 at = point == &Object() ? glm::vec3(0) : point->LocalPosition();
    if (at.x > corner.x) corner.x = at.x, corner.y = at.y;
    corner.z = std::min(corner.z, at.z);
  }
  return Object().ToWorld(corner);
}

Rec<DollHouseItem> DollObjectItem::GetHouseItem() {
  const glm::vec3 corner = GetModelMinPosToSave();
  // No record is made when the corner lies beside the floor, so callers must expect null.
  if (!Grid().GetGridPos(corner)) return nullptr;
  // A record that is already there is filled in again, and the caller gets that same object, not a
  // copy.
  if (!itemData) itemData = New<DollHouseItem>();
  const glm::ivec3 place = Grid().GetGridXAndY(corner);
  itemData->itemId = static_cast<int16_t>(Id());
  // These are numbers within the room, from 1, and a byte holds them up to 255.
  itemData->x = static_cast<uint8_t>(place.x), itemData->y = static_cast<uint8_t>(place.y);
  itemData->z = static_cast<uint8_t>(place.z);
  // The direction is stored as the enum's number, FRONT as 1 to LEFT as 4, so the order of GridDir
  // must not change.
  itemData->direction = static_cast<uint8_t>(GetCurrDir());
  return itemData;
}
