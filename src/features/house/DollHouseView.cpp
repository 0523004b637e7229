/*
 * Runs the decorate screen: it opens on a loaded house, counts what stands there, works the camera
 * and serves the guide. LateUpdate sorts a press into moving the view or moving a piece. The house
 * and its pieces learn the result through the static queries, which look up the one instance; the
 * floor's delayed taps ask only after their wait, when the sorting is done. The guide drives the
 * same functions as the player does, by named operations.
 */
#include "features/house/DollHouseView.h"

#include "config/XmlSysConfig.h"
#include "engine/Clock.h"
#include "engine/Gestures.h"
#include "engine/Input.h"
#include "engine/Scenes.h"
#include "engine/ui/UIPointers.h"
#include "entities/HouseAddressConfig.h"
#include "entities/HouseItem.h"
#include "features/house/DollObjectItem.h"
#include "features/house/Furniture.h"
#include "features/house/MainDollHouseView.h"
#include "state/UserInstance.h"
#include "ui/MessageController.h"
#include "ui/MsgToastController.h"
#include "ui/NewbieGuideView.h"

namespace {
SCREEN(DollHouseController, DollHouseView, PrefabAttr("DollHouse/Prefab_DollHouse", REMOTE), NoStaticTop);
PerRun<Ref<DollHouseView>> instance;
constexpr glm::vec4 kBlack{0, 0, 0, 1}, kRed{1, 0, 0, 1};
}  // namespace

void DollHouseController::DoShow(Rec<BaseController> subMoudle, Rec<Counted> obj) {
  EasyBaseController::DoShow(subMoudle, obj);
  isBack = true;
  // Without a view there is nothing to query for yet; InitView makes its own query when the view
  // opens.
  if (view) view->QueryItems();
}

// --- For the house and its things

Ref<DollHouseView> DollHouseView::Instance() { return *instance; }
bool DollHouseView::OnTop() {
  const Rec<BaseController> top = UIManager::getCurrUIController();
  return Instance() && top == Instance()->controller;
}
bool DollHouseView::MovesItems() { return Instance() && Instance()->isMoveHouse_ == MoveType::MoveItem; }
// isMove_ is set when the press began a pan. It is tested as well because a pan whose finger has
// not moved yet also has the type MoveItem.
bool DollHouseView::DragsItem() { return MovesItems() && !Instance()->isMove_ && Instance()->drags_; }
bool DollHouseView::IsGuided() { return Instance() && Instance()->isGuider; }

void DollHouseView::AddControlToItem(DollObjectItem& item) {
  const Ref<DollHouseView> view = Instance();
  if (!view) return;
  // The word class is needed here: inside this view the plain name means the static function,
  // which hides the type.
  class AddControlToItem& control = *view->itemControl;
  control.currHouseFloor = view->currHouseFloor;
  control.Object().SetActive(true);
  control.Over(item.Object().Position());
  // A hanging's side follows from its place on the wall, so it cannot be turned by hand.
  control.SetEnabledRotateButton(item.Category() != DollHouseItem::HANGING);
  view->isChange_ = true;
  if (view->AfterControlShow) view->AfterControlShow(control);
}
void DollHouseView::DelletedControlFromItem() {
  if (auto view = Instance()) view->itemControl->Object().SetActive(false);
}
void DollHouseView::UpdataControlPosition(const glm::vec3& world) {
  if (auto view = Instance()) view->itemControl->Over(world);
}
void DollHouseView::UpDateButtonColorAndEnable(bool on) {
  if (auto view = Instance()) view->itemControl->ChangeButtonColorByType(on);
}
void DollHouseView::SetEnabledRotateButton(bool on) {
  if (auto view = Instance()) view->itemControl->SetEnabledRotateButton(on);
}
void DollHouseView::SetUIVisibleState(bool store) {
  const Ref<DollHouseView> view = Instance();
  if (!view) return;
  if (store) view->Refresh();
  view->moveAlllButton->SetActive(store);
  view->MoveScrollPanel(store);
}
void DollHouseView::UpdatePlaceUpFurnitueCount() {
  if (auto view = Instance()) view->Refresh();
}

// --- Opening

void DollHouseView::InitView() {
  *instance = this;
  // The floor must be set before the calls below, since counting the pieces and showing the walls
  // both go through it.
  currHouseFloor = GetController()->dollHouseInfo->floor;
  SetCameraParame();
  Guider();
  QueryItems();
  CountPieces();
  currHouseFloor->ShowWalls();
  MangeDollHouse::Instance()->SetMiddleObjetVisibleState(true);
  for (SceneObject* button : {btn_copy.get(), btn_paste.get()}) button->SetActive(Scenes::Current() == "DollHouse3");
  StartRoutine(NeedSaveDollHouse());
}

// --- How much stands there, and how much may

int DollHouseView::GetUsedCount(bool isRole) const {
  // A piece without a row counts neither as a doll nor as furniture.
  return static_cast<int>(std::ranges::count_if(currHouseFloor->itemList, [isRole](auto& item) {
    return item && item->Row() && Furniture::IsDoll(*item->Row()) == isRole;
  }));
}

void DollHouseView::CountPieces() {
  used_.clear();
  for (auto& item : currHouseFloor->itemList)
    if (item) ++used_[item->Id()];

  const int address = MangeDollHouse::AddressId();
  houseConfi_ = XmlSysConfig::houseAddressConfig().Find([&](auto& row) { return row->addressId == address; });
  if (!houseConfi_) return;
  auto show = [](Label& label, int count, int most) {
    label.SetText(std::to_string(count) + "/" + std::to_string(most));
    label.SetColour(count >= most ? kRed : kBlack);
  };
  // In the label each room adds a wall and a floor covering to the furniture: 3 rooms with 10
  // pieces show as 16.
  const int coverings = 2 * static_cast<int>(HousePlan::Of(address).rooms.size());
  show(*label_ivraCnt, GetUsedCount(true), houseConfi_->roleNumber);
  show(*label_furnitureCnt, GetUsedCount(false) + coverings, houseConfi_->itemNumber);
}

int DollHouseView::Limit(bool isRole) const {
  return !houseConfi_ ? 0 : isRole ? houseConfi_->roleNumber : houseConfi_->itemNumber;
}
bool DollHouseView::canAdd(const HouseItem& row) const {
  // The comma shows the dialog first and then makes the whole expression false.
  if (!houseConfi_) return Dialog().Show("houseConfi is null: dollhoweview can add"), false;
  const bool isRole = Furniture::IsDoll(row);
  if (GetUsedCount(isRole) < Limit(isRole)) return true;
  const std::string full = std::string("可摆放") + (isRole ? "娃娃" : "家私") + "达到上限";
  // Only the house numbers below 3 get the hint that an upgrade raises the limit; the others get a
  // short toast.
  if (MangeDollHouse::AddressId() < 3) Dialog().Show(full + "，可通过升级房子来提升上限!!!");
  else Toast(full + "!!!");
  return false;
}

// --- The view from above

void DollHouseView::SetCameraParame() {
  const Ref<CameraTouchMove> camera = CameraTouchMove::Instance();
  camera->distance = camera->maxDistance = MangeDollHouse::AddressId() == 1 ? 18 : 22;
  camera->minDistance = 5;
  camera->x = -180, camera->y = 90;
  constexpr float kBesideStore = 130;
  camera->SetField(60, kBesideStore);
  camera->target->SetPosition({-1.035162f, 1.02f, -1.31058f});
}

// Decides at the press what a drag will move. Default stands for neither, and it stays so over a
// widget or when the ray hits nothing, until the release sets MoveItem again.
void DollHouseView::BeginPan() {
  if (isGuider) return;
  isMoveHouse_ = MoveType::Default;
  if (Input::OverWidget()) return;
  const auto hit = CastRay(Camera::Main()->ScreenRay(Input::Position()), 99999);
  if (!hit) return;
  const Ref<DollObjectItem> item = hit->object->Get<DollObjectItem>(), selected = currHouseFloor->currSelect;
  // With a piece selected, a press on it or on any other piece but a carpet is for pieces. A press
  // on the bare floor, or on anything while nothing is selected, starts a pan. The selected piece
  // may itself be a carpet and still counts as a piece.
  if (item && selected && (item == selected || item->Category() != DollHouseItem::CARPET)) {  // these are as the floor
    isMoveHouse_ = MoveType::MoveItem;
    return;
  }
  isMove_ = true;
  mousePos_ = Input::Position();
  cameraPos_ = CameraTouchMove::Instance()->target->LocalPosition();
}

void DollHouseView::LateUpdate() {
  const Ref<CameraTouchMove> camera = CameraTouchMove::Instance();
  // The flag is cleared before the fingers are measured below, so that an earlier drag does not
  // count for this press.
  if (Input::Pressed()) drags_ = false, BeginPan();
  // Once a finger has gone far enough, this stays a drag, even if the finger returns to where it
  // began.
  for (const Pointer& finger : UIPointers::All())
    drags_ |= glm::distance(finger.at, finger.begin) >= UIPointers::kDragBegins;
  // A quick tap is over before the floor's 0.3 or 0.4 s wait ends. Setting MoveItem here is what
  // lets that delayed tap pass MovesItems.
  if (Input::Released()) isMove_ = false, isMoveHouse_ = MoveType::MoveItem;
  if (Input::TouchCount() > 1) isMove_ = false, currHouseFloor->ForgetTap();  // until the next press
  if (isMove_ && Input::Held()) {
    if (drags_) currHouseFloor->ForgetTap();
    // The shift is measured from the press and added to the target's place at that time, so
    // rounding does not build up from frame to frame. A finger 100 pixels to the right asks for an
    // x that is 2 greater than at the start.
    const glm::vec2 moved = Input::Position() - mousePos_;
    constexpr float kStep = 0.02f;
    // A finger that rests on the floor is no pan yet, so a long press can still act as a tap.
    if (glm::length(moved) < 1e-5f) isMoveHouse_ = MoveType::MoveItem;
    else
      isMoveHouse_ = MoveType::MoveHouse,
      camera->MoveTarget(cameraPos_.x + kStep * moved.x, cameraPos_.z + kStep * moved.y);
  }
  if (zoomTo_ > 0) {
    // The step shrinks with the distance, and the added 0.3 keeps it from becoming tiny. At
    // distance 22 and 0.02 s a frame it is 0.74. When no more than one step is left, the clamp
    // lets the camera land exactly on the goal and the zoom ends.
    const float step = camera->distance * Clock::Delta() + 0.3f, left = zoomTo_ - camera->distance;
    camera->distance += std::clamp(left, -step, step);
    if (std::abs(left) <= step) zoomTo_ = 0, UpdateScaleButton();
  }
  if (decorateControl->ActiveSelf()) PlaceDecorateControl();
}

void DollHouseView::OnClickZoomInOrOutButton() {
  const CameraTouchMove& camera = *CameraTouchMove::Instance();
  // From the nearest distance it goes out to the farthest. From anywhere else it goes in, so at 12
  // between 5 and 22 the goal is 5.
  zoomTo_ = camera.distance <= camera.minDistance ? camera.maxDistance : camera.minDistance;
}
void DollHouseView::UpdateScaleButton() {
  const CameraTouchMove& camera = *CameraTouchMove::Instance();
  sprite_scale->SetSprite(camera.distance >= camera.maxDistance ? "house_magnify" : "house_narrow");
}

// It shows the toast itself, so a caller only has to stop when this is true.
bool DollHouseView::Busy() const {
  if (MangeDollHouse::Instance()->isEditorWall && !itemControl->Object().ActiveSelf()) return false;
  Toast("家私尚未操作结束");
  return true;
}

// --- The guide

void DollHouseView::Guider() {
  if (!UserInstance::Guider().IsBigStep(10)) UserInstance::CheckSubGuide(10);  // the house's own lesson goes on here
  isGuider = NewbieGuideView::Open();
  GuiderBoxlider->SetActive(isGuider);
  if (!isGuider) return;
  using Operation = NewbieGuideView::Operation<DollHouseView>;
  NewbieGuideView::Join<DollHouseView>("dollHouseView", this,
                                       {Operation("ListSofas", [](DollHouseView* v) { v->InitSmallTypeByKey("sofa"); }),
                                        Operation("ListDolls", [](DollHouseView* v) { v->InitSmallTypeByKey("doll"); }),
                                        Operation("InitBigType", &DollHouseView::InitBigType),
                                        Operation("GuiderCallBackClickItem", &DollHouseView::GuiderCallBackClickItem),
                                        Operation("GuiderCallBackOnOk", &DollHouseView::GuiderCallBackOnOk),
                                        Operation("LeaveOnlyMoving",
                                                  [](DollHouseView* v) {
                                                    // The step takes effect when a control next appears
                                                    // over a piece, not at once.
                                                    v->AfterControlShow = On(v, &DollHouseView::SetControlButtonState);
                                                    v->GuiderBoxlider->SetActive(true);  // the control lies over it
                                                  }),
                                        Operation("SaveDollHouse", &DollHouseView::SaveDollHouse)});
}

// The first of the list. Where it stands already, it comes from there.
void DollHouseView::GuiderCallBackClickItem() {
  const auto first = grid->GetInChildren<DollItem>();
  if (!first) return;
  const int id = first->id;
  const auto& all = currHouseFloor->itemList;
  const auto there = std::ranges::find_if(all, [id](auto& item) { return item && item->Id() == id; });
  // With no free copy left, one is taken out of the house so that there is one to place. The Ref
  // is a copy of the list's entry, because RemoveModel erases that entry from itemList while it is
  // still working on the piece.
  if (Free(id) < 1 && there != all.end()) Ref(*there)->RemoveModel();
  // The counts are taken anew so that the removed copy is free again when PutIntoHouse runs.
  CountPieces();
  PutIntoHouse(id);
}
void DollHouseView::GuiderCallBackOnOk() {
  if (itemControl->Object().ActiveSelf()) itemControl->PutDown();
}
// Leaves moving as the only thing to do: cancel, confirm and rotate are switched off, and the
// guide confirms through GuiderCallBackOnOk.
void DollHouseView::SetControlButtonState(class AddControlToItem& control) {
  control.isGuiderMove = true;
  for (Button* button : {control.obj_cance.get(), control.obj_confirm.get(), control.obj_rotate.get()})
    button->SetEnabled(false);
  control.GuiderFinger->SetActive(true);
  // Cleared so that this happens for one control only.
  AfterControlShow = nullptr;
}
