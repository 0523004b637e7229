/*
 * Runs an edit of one thing on the floor, from being picked up to being put down, and keeps the
 * tie between a host and what sits or stands in its slots. Init frees the cells or the slot, each
 * drag step goes through MoveToNewPos to UpdateGridColor, which leaves its verdict in isPutDown
 * and placeUp, and UnInit acts on that verdict. A guest is recorded three times, in its own
 * fiParent and in the host's fiList and nameIndex_; Occupy sets all three and LeaveHost clears
 * them. While it is dragged over a host it is merely shown there, and nothing is recorded yet.
 */
#include "features/house/FitmentItem.h"

#include "config/XmlSysConfig.h"
#include "engine/draw3d/Animator.h"
#include "engine/draw3d/Collider.h"
#include "engine/Input.h"
#include "entities/HouseItem.h"
#include "features/house/DollHouseFloor.h"
#include "features/house/DollHouseView.h"

namespace {
// Height above the host's origin, used both while dragging over a desk and when put down, so the
// thing doesn't jump at the end.
constexpr float kDeskTop = 0.64f;
constexpr float kIntoPose = 0.5f;  // seconds
// Compared with the item's type text, so it must match the data exactly.
constexpr const char* kBed = "床";
}  // namespace

void FitmentItem::FindAllPoint() {
  DollObjectItem::FindAllPoint();
  slotPosList_.clear();
  for (const Rec<SceneObject>& child : Object().Children())
    if (child->name.starts_with("slot")) slotPosList_.emplace_back(child.get());
  // The two lists share their index: nameIndex_[i] is the guest at slotPosList_[i], null when
  // free.
  nameIndex_.resize(slotPosList_.size());
  // Who sits or lies there shall be tapped, not the seat.
  if (Category() != DollHouseItem::CHAIR || slotPosList_.empty()) return;
  const Ref<BoxCollider> box = Get<BoxCollider>();
  const float low = box->centre.y - box->size.y / 2;
  // The box keeps its bottom and ends at most 0.1 above the first slot. With centre 0.5, size 1
  // and a slot at 0.3, low is 0 and top 0.4, so the centre becomes 0.2 and the size 0.4.
  const float top = std::min(box->centre.y + box->size.y / 2, slotPosList_.front()->LocalPosition().y + 0.1f);
  box->centre.y = (low + top) / 2, box->size.y = top - low;
}

// --- Its edit

void FitmentItem::Init(bool isNew) {
  // Host and slot must be noted before LeaveHost wipes them; UnInit needs them to put the thing
  // back.
  before_ = fiParent, slotBefore_ = -1;
  DollObjectItem::Init(isNew);
  if (fiParent) {
    for (size_t i = 0; i < fiParent->nameIndex_.size(); ++i)
      if (fiParent->nameIndex_[i] == this) slotBefore_ = static_cast<int>(i);
    LeaveHost();
  } else if (!isNew) {
    FreeCells();
  }
  if (IsIvra()) Pose(kStands);
  UpdateGridColor();
  // A new thing whose first spot is good counts as placed, so a later bad spot sends it back here
  // instead of discarding it.
  if (isNew && isPutDown) isInit = false, SetStartPos();
}

// On a good spot it stays; otherwise a new one goes back to the store, and one that had a place returns there.
void FitmentItem::UnInit() {
  // Judged once more at the place where it was let go, and copied before the base class ends the
  // edit.
  UpdateGridColor();
  const bool good = isPutDown;
  DollObjectItem::UnInit();
  if (!good && isInit) return Discard();
  if (good && placeUp) {
    const DollGrid::DollSubGrid* cell = Grid().Under(Object().Position());
    if (cell && cell->fi && Occupy(*cell->fi)) return;
  }
  // Back to its old slot, or to the nearest free one if that is taken. If the host is full, it
  // goes on to the start position below.
  if (!good && before_ && Occupy(*before_, slotBefore_)) return;
  Object().SetParentKeepPlace(&belongFloor->Object());
  if (good) {
    SnapToCell();
  } else {
    Object().SetPosition({startPos.x, Object().Position().y, startPos.z});
    Object().SetRotation(startQuat);
  }
  // Comes last, when position and rotation are final. Guests returned earlier and so mark no
  // cells.
  Grid().SetValue(*this, true);
}

void FitmentItem::FreeCells() { Grid().SetValue(*this, false); }

// --- Slots

void FitmentItem::LeaveHost() {
  if (!fiParent) return;
  std::erase(fiParent->fiList, Ref<FitmentItem>(this));
  for (auto& who : fiParent->nameIndex_)
    if (who == this) who = nullptr;
  fiParent = nullptr;
  Object().SetParentKeepPlace(&belongFloor->Object());
}

// Gives -1 when no slot is free within 1000 units. Of two equally near slots the lower index wins.
int FitmentItem::NearestFreeSlot(const glm::vec3& world) const {
  int nearest = -1;
  float best = 1000;
  for (int i = 0; i < Slots(); ++i) {
    const auto at = static_cast<size_t>(i);
    const float away = glm::distance(slotPosList_[at]->Position(), world);
    if (!nameIndex_[at] && away < best) nearest = i, best = away;
  }
  return nearest;
}

void FitmentItem::FaceAsHost(const FitmentItem& host) {
  const Ref<SceneObject> lookPoint = host.Object().Child("lookPoint");
  if (!lookPoint) return;
  const glm::vec3 ahead = lookPoint->Position() - host.Object().Position();
  // The angle about the vertical axis, with height ignored: a lookPoint straight along z gives 0
  // degrees, one along x gives 90.
  const glm::quat facing = QuatOfAngles({0, glm::degrees(std::atan2(ahead.x, ahead.z)), 0});
  Object().SetRotation(facing);
  // RotateModel turns the doll inside its object, so the doll must be set too or it would keep
  // that turn.
  if (const auto doll = Doll()) doll->SetRotation(facing);
}

// Any earlier host must have been left before this, since its entries are not cleared here. When
// it returns false, nothing has been changed.
bool FitmentItem::Occupy(FitmentItem& host, int slot) {
  if (slot < 0 || slot >= host.Slots() || host.nameIndex_[static_cast<size_t>(slot)])
    slot = host.NearestFreeSlot(Object().Position());
  if (slot < 0) return false;
  const glm::vec3 place = host.slotPosList_[static_cast<size_t>(slot)]->LocalPosition();
  host.nameIndex_[static_cast<size_t>(slot)] = this;
  host.fiList.emplace_back(this);
  fiParent = &host;
  Object().SetParentKeepPlace(&host.Object());
  // Set after the change of parent, because the place is local to the host. A doll takes the
  // slot's own height, other things the desk top's.
  Object().SetLocalPosition(IsIvra() ? place : glm::vec3(place.x, kDeskTop, place.z));
  if (!IsIvra()) return true;
  FaceAsHost(host);
  Pose(host.IsOfType(kBed) ? kLies : kSits);
  return true;
}

// --- Dolls

Ref<SceneObject> FitmentItem::Doll() const { return IsIvra() ? Object().Child(Object().name) : nullptr; }

// Does nothing for furniture, which has no doll. A pose already playing isn't started again, which
// matters because dragging calls this at each step.
void FitmentItem::Pose(std::string_view pose) {
  const Ref<SceneObject> doll = Doll();
  if (const Ref<SceneObject> hat = doll ? doll->Find("hat") : nullptr) hat->SetLocalScale(pose == kLies ? 0 : 1);
  if (const Ref<Animator> animator = doll ? doll->Get<Animator>() : nullptr; animator && !animator->Is(pose))
    animator->CrossFade(pose, kIntoPose);
}

GridDir FitmentItem::GetCurrDir() const {
  const Ref<SceneObject> doll = Doll();
  return doll ? DirectionOfAngle(doll->Angles().y) : DollObjectItem::GetCurrDir();
}

void FitmentItem::RotateModel() {
  // Furniture turns as a whole, so its points move to other cells; a doll turns on the spot within
  // its object. Either way the spot is judged again.
  if (!IsIvra()) TurnAroundPivot(90);
  else if (const auto doll = Doll()) doll->RotateAround(doll->Position(), {0, 1, 0}, 90);
  UpdateGridColor();
  JudegeFurnitureIsRotate();
}

// --- Is this a good spot?

void FitmentItem::Accept(size_t quad, bool onHost) {
  ColourQuad(quad, true);
  placeUp = onHost, isPutDown = true;
  ShowSpot(true);
}
void FitmentItem::RejectColor() {
  ColourQuads(false);
  placeUp = isPutDown = false;
  ShowSpot(false);
}

// The first point over taken ground decides.
void FitmentItem::UpdateGridColor() {
  PlaceQuads();
  // Check has to pass first, because the loop uses the cell under each point without testing it
  // for null.
  if (!Grid().Check(*this) || !IsPalceSingleRoom()) return RejectColor();
  for (size_t i = 0; i < grids.size(); ++i) {
    const Ref<FitmentItem> host = Grid().Under(grids[i]->Position())->fi;
    if (host && host != this) {
      if (!TryHost(i, *host)) RejectColor();
      return;
    }
    // This verdict is provisional: with three points and the third over a chair, two are accepted
    // here before TryHost or RejectColor settles it.
    StandAlone();
    Accept(i, false);
  }
}

bool FitmentItem::TryHost(size_t quad, FitmentItem& host) {
  const int mine = Category(), its = host.Category();
  const bool sits = mine == DollHouseItem::IVRA && its == DollHouseItem::CHAIR;
  const bool stands = mine == DollHouseItem::SMALL_STUFF && its == DollHouseItem::DESK;
  // Two pairings work: a doll on a chair and a small thing on a desk, each with a free slot. Beds
  // take dolls as chairs too, told apart later by their type text.
  if ((!sits && !stands) || host.NearestFreeSlot(Object().Position()) < 0) {
    if (!isLoading) StandAlone();
    return false;
  }
  sits ? LetIvraSitOrLie(host) : PutDownBonsai(host);
  Accept(quad, true);
  if (!isLoading) DeleteFourLine();  // the frame would lie under the host
  return true;
}

// As she will sit there, though the slot is hers only when she is put down.
void FitmentItem::LetIvraSitOrLie(FitmentItem& host) {
  // TryHost has made sure that there is a free slot, so -1 can't come back here.
  const int slot = host.NearestFreeSlot(Object().Position());
  Object().SetPosition(host.slotPosList_[static_cast<size_t>(slot)]->Position());
  FaceAsHost(host);
  Pose(host.IsOfType(kBed) ? kLies : kSits);
}
void FitmentItem::PutDownBonsai(FitmentItem& desk) {
  const glm::vec3 at = Object().Position();
  // Only the height changes, so it still follows the finger across the desk; Occupy moves it to a
  // slot's x and z at the end.
  Object().SetPosition({at.x, desk.Object().Position().y + kDeskTop, at.z});
}

void FitmentItem::StandAlone() {
  const glm::vec3 at = Object().Position();
  // Back to floor level, in case the last step had lifted it onto a seat or a desk.
  Object().SetPosition({at.x, Grid().Object().Position().y, at.z});
  if (isLoading) return;
  if (IsIvra()) Pose(kStands);
  ShowFrame();
}

// --- Moving

void FitmentItem::MoveToNewPos(const glm::vec3& world) {
  const auto cell = Grid().GetGridPos(world);
  if (!cell) return;
  StepTo(Grid().WorldOf(*cell));
  UpdateGridColor();
  // After the verdict, which may have moved the thing onto a seat, so that the control lands where
  // it really is.
  DollHouseView::UpdataControlPosition(Object().Position());
  JudegeFurnitureIsRotate();
}

void FitmentItem::LateUpdate() {
  if (!selected || DollHouseView::IsGuided()) return;
  if (Input::Pressed()) pressed_ = true;
  // Touches on the interface and gestures with several fingers don't drag.
  if (!pressed_ || !Input::Held() || DollHouseInfo::IsSelectUi() || Input::TouchCount() > 1) return;
  const glm::vec3 finger = PointerInWorld();
  FollowLater({finger.x, Object().Position().y, finger.z});
}

// --- Leaving the house, and being saved

void FitmentItem::RemoveModel() {
  LeaveHost();
  // Runs over a copy, so that fiList may change while guests are forgotten.
  for (auto& guest : std::vector(fiList))
    if (guest) belongFloor->Forget(*guest);  // they go with it
  fiList.clear();
  DollObjectItem::RemoveModel();
}

Rec<DollHouseItem> FitmentItem::GetHouseItem() {
  // A guest has no record of its own; its id goes into its host's slotInfo.
  if (fiParent) return nullptr;
  const Rec<DollHouseItem> record = DollObjectItem::GetHouseItem();
  if (!record) return nullptr;
  // Emptied first, or ids from an earlier save would pile up. The ids follow the order of fiList
  // and say nothing about which slot each one has.
  record->slotInfo.clear();
  for (auto& guest : fiList)
    if (guest) record->slotInfo.push_back(guest->Id());
  return record;
}
