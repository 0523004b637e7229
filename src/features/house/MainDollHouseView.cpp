/*
 * Runs the screen on which a doll house is looked at, from the way into its scene to the taps and
 * drags on it. Visit hands a controller to the loading screen; InitView starts ShowHouse, which
 * loads and fills the house while InitData may already run. Rooms hides whether the data come from
 * the player's state or the visited friend, and most of the screen asks isMyself for what it
 * offers. LateUpdate turns presses into taps or panning, and during the guide the same touches
 * decide when a lesson is done.
 */
#include "features/house/MainDollHouseView.h"

#include "assets/TemplateLoaders.h"
#include "config/XmlSysConfig.h"
#include "engine/Clock.h"
#include "engine/draw3d/Animator.h"
#include "engine/Input.h"
#include "engine/Layers.h"
#include "engine/Random.h"
#include "entities/DollHouse.h"
#include "entities/DollHouseItem.h"
#include "entities/HouseAddressConfig.h"
#include "entities/HouseItem.h"
#include "entities/HouseSet.h"
#include "entities/LastingInfo.h"
#include "entities/Player.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerFriendInfo.h"
#include "entities/PlayerRoleGarment.h"
#include "features/house/BuyDollHouseController.h"
#include "features/house/CameraTouchMove.h"
#include "features/house/CollFurnCardsController.h"
#include "features/house/DollHouseController.h"
#include "features/house/FitmentItem.h"
#include "features/house/Furniture.h"
#include "features/house/FurnitureFaceController.h"
#include "features/house/IvraPoses.h"
#include "features/house/MangeDollHouse.h"
#include "features/house/SweepLogController.h"
#include "features/house/SweepManager.h"
#include "features/shop/ShopMallController.h"
#include "features/social/chat/ChatController.h"
#include "net/RemoteContext.h"
#include "requests/ReqDollHouse.h"
#include "requests/ReqDollHouseEvent.h"
#include "requests/ReqLogin.h"
#include "state/DisplayHelper.h"
#include "state/GlobalManager.h"
#include "state/Hooks.h"
#include "state/UserInstance.h"
#include "ui/ClickEffect.h"
#include "ui/EasySmallController.h"
#include "ui/GotoHelper.h"
#include "ui/LandLoadingController.h"
#include "ui/LoadingManager.h"
#include "ui/MessageController.h"
#include "ui/MsgToastController.h"
#include "ui/NewbieGuideView.h"
#include "ui/Open.h"
#include "ui/UILoading.h"

namespace {
SCREEN(MainDollHouseController, MainDollHouseView, PrefabAttr("DollHouse/Prefab_MainDollHouse", REMOTE), NoStaticTop);

struct Shown {
  Ref<MainDollHouseView> view;
  MainDollHouseView::Gestures gates;
};
// Reached through Instance and Gates by code that has no view at hand, such as the static checks
// below.
PerRun<Shown> shown;

// Where the camera looks at and from how far, by address.
struct View {
  glm::vec3 target;
  float distance;
};
// Indexed by address - 1, so there is one entry for each of the addresses 1 to 3.
constexpr View kViews[] = {
    {{-0.6567575f, 0, -1.118214f}, 45}, {{-2.057907f, 0, -1.50637f}, 65}, {{-2.642407f, 0, -1.253179f}, 65}};

// --- The way to a house

void Visit(const List<DollHouse>& houses, const List<PlayerRoleGarment>& garments, const Rec<PlayerFriendInfo>& friend_,
           bool isMyself) {
  // The first room's address names the scene, so without rooms there is nowhere to go. Address 2
  // leads to DollHouse2.
  if (houses.empty()) return;
  auto house = New<MainDollHouseController>();
  house->isMyself = isMyself;
  house->friend_ = friend_;
  if (!isMyself) house->dollhouseList = houses, house->playerRoleGarment = garments;
  if (friend_) house->playerId = friend_->playerId;
  auto prepare = [house](LandLoadingController& loading) {
    loading.nextModule = house;
    loading.autoFinish = false;  // the house does that when it stands
  };
  UIManager::CrossScenceLoading(prepare, "DollHouse" + std::to_string(houses[0]->addressId), 0.4f);
}
// Set while the program starts, so that other screens can go visiting through the hook.
[[maybe_unused]] const bool registered = Hooks::VisitDollHouse.Set(&Visit);

void GoHome() { Visit(UserInstance::instance->playerExtra->dollHouseList, {}, nullptr, true); }

// The screen from which one went visiting, also through several houses.
Rec<BaseController> Before(const BaseController& house) {
  const auto& list = UIManager::UIList();
  for (auto at = std::ranges::find_if(list, [&](auto& screen) { return screen == &house; }); at != list.begin();) {
    BaseController* screen = (--at)->get();
    const auto* other = dynamic_cast<MainDollHouseController*>(screen);
    if (screen && !dynamic_cast<LandLoadingController*>(screen) && (!other || other->isMyself)) return *at;
  }
  return {};
}
}  // namespace

bool MainDollHouseController::CheckModuleEnable() {
  // Without the scene's MangeDollHouse there is nothing to show the house in, so the crossing is
  // started and this opening refused.
  if (MangeDollHouse::Instance()) return true;
  GoHome();
  return false;
}

Ref<MainDollHouseView> MainDollHouseView::Instance() { return shown->view; }
MainDollHouseView::Gestures& MainDollHouseView::Gates() { return shown->gates; }
bool MainDollHouseView::PointsAtWidget() {
  // While a drag or pinch lesson is on, widgets do not hold the touch back, otherwise the gesture
  // could not reach the house. OnTop is asked first because it makes sure that there is a view.
  const bool lesson = OnTop() && Instance()->isGuider && (Gates().move || Gates().scale);
  return Input::OverWidget() && !lesson;
}
bool MainDollHouseView::OnTop() {
  const Rec<BaseController> top = UIManager::getCurrUIController();
  return Instance() && top == Instance()->controller;
}

// --- Opening

const List<DollHouse>& MainDollHouseView::Rooms() const {
  return GetController()->isMyself ? UserInstance::instance->playerExtra->dollHouseList
                                   : GetController()->dollhouseList;
}

void MainDollHouseView::InitView() {
  MainDollHouseController& house = *GetController();
  // Comes first, since Instance and OnTop depend on it.
  shown->view = this;
  openedAt_ = Clock::Game();
  ClickEffect::effectEnable() = false;
  // Visit leaves the id at 0 for the own house. It has to be set before OnClickFace sends it.
  if (house.isMyself) house.playerId = UserInstance::UserData()->playerId;
  MangeDollHouse::SetGarments(house.playerRoleGarment);
  label_edit->SetText(house.isMyself ? "布置" : "回家");
  sprite_edit->SetName(house.isMyself ? "家私" : "回家");
  harvestBtn->SetActive(house.isMyself);
  if (house.friend_) label_title->SetText(house.friend_->name + "的娃娃屋");
  // Grouped by set number for CheckCollection, which looks up the next one.
  for (auto& row : XmlSysConfig::HouseSet()) tHouseSet[row->groupId].push_back(row);
  StartRoutine(ShowHouse());
  if (house.isIntoSuit) OnClickFace();
}

// What happens around it, unless the guide speaks here: friends may come and help while one looks on. The example's house
// has nothing of it.
Routine MainDollHouseView::AskAround() {
  constexpr double kNextLook = 30;
  // Everything below is checked a step after the start.
  co_await FixedStep();
  const Ref<SweepManager> around = SweepManager::Ins();
  if (isGuider || GetController()->playerId == FriendHouseInfo::GmId || !around) co_return;
  helpObj->SetActive(!GetController()->isMyself);
  // Has no end of its own; InitData stops the old routine before it starts another, so that two do
  // not ask at once.
  for (;; co_await Seconds(kNextLook)) around->Ask();
}

void MainDollHouseView::InitData() {
  const int address = Rooms().empty() ? 1 : Rooms()[0]->addressId;
  // The third address is the largest, so the button is offered for 1 and 2 only.
  upgradeBtn->SetActive(GetController()->isMyself && address < 3);
  SetPlaceUpFurnitueCount();
  CheckCollection();
  DisplayHelper::ShowRedPoint(friendBtn, GetController()->isMyself && UserInstance::instance->RedPoint.hasSOSFriend);
  // On the first run the house may still be loading; ShowHouse then sets the camera itself.
  if (GetController()->dollHouseInfo) SetCamera();
  // Must come before AskAround starts, which gives up when isGuider is set.
  Guider();
  if (looking_) looking_->Stop();
  looking_ = StartRoutine(AskAround());
}

// Loads the parent object, adds the house to it and fills the rooms, moving the loading bar along.
// The steps wait for one another because Rebuild needs the floor that AddDollHouse brings.
Routine MainDollHouseView::ShowHouse() {
  MainDollHouseController& house = *GetController();
  MangeDollHouse& scene = *MangeDollHouse::Instance();
  LoadingManager::XMove(0.5f);
  scene.SetRooms(Rooms());
  if (const Ref<SweepManager> around = SweepManager::Ins()) around->PlaceAround();
  Rec<SceneObject> root;
  co_await GameTool::LoadRemoteAddressable("Doll/DollHouseParent.prefab",
                                           GameTool::TemplateAction([&](const Rec<SceneObject>& o) { root = o; }));
  LoadingManager::XMove(0.75f);
  if (root) {
    house.dollHouseInfo = root->Clone(nullptr)->Get<DollHouseInfo>();
    SetCamera();
    co_await scene.AddDollHouse(house.dollHouseInfo);
  }
  // If the house could not be loaded, HouseStands is called directly. The loading screen was told
  // not to finish by itself and would otherwise stay.
  if (house.dollHouseInfo && house.dollHouseInfo->floor)
    scene.Rebuild(Rooms(), On(this, &MainDollHouseView::HouseStands));
  else HouseStands();
}
void MainDollHouseView::HouseStands() { StartRoutine(LoadingManager::FinishLoading(this)); }

// Undoes the switch in InitView, which holds for the whole game and not just for this screen.
void MainDollHouseView::OnDestroy() { ClickEffect::effectEnable() = true; }

void MainDollHouseView::SetCamera() {
  const View& view = kViews[MangeDollHouse::AddressId() - 1];
  const Ref<CameraTouchMove> camera = CameraTouchMove::Instance();
  camera->target->SetLocalPosition(view.target);
  camera->ReSet();
  // Opens at the farthest distance allowed. At address 2 that is 65, and one can come as near as
  // 15.
  camera->distance = camera->maxDistance = view.distance;
  camera->minDistance = 15;
  camera->x = -227, camera->y = 35;
  camera->SetField(27);
  // Kept as a world position; OnRelease measures from it how far the view was dragged.
  GetController()->targerPos = camera->target->Position();
}

// --- What it tells

std::pair<int, int> MainDollHouseView::CountRooms(const List<DollHouse>& rooms) {
  int dolls = 0, furniture = 0;
  auto count = [&](int id) {
    const Rec<HouseItem> row = XmlSysConfig::FindHouseItemById(id);
    ++(row && Furniture::IsDoll(*row) ? dolls : furniture);
  };
  for (auto& room : rooms)
    for (auto& item : room->items) {
      if (!item || !XmlSysConfig::FindHouseItemById(item->itemId)) continue;
      count(item->itemId);
      for (int guest : item->slotInfo)
        if (guest) count(guest);
    }
  return {dolls, furniture};
}

void MainDollHouseView::SetPlaceUpFurnitueCount() {
  const auto [dolls, furniture] = CountRooms(Rooms());
  const int address = Rooms().empty() ? 1 : Rooms()[0]->addressId;
  const auto limits = XmlSysConfig::houseAddressConfig().Find([&](auto& row) { return row->addressId == address; });
  // Without a row for the address both labels keep their old text.
  if (!limits) return;
  auto show = [](Label& label, int count, int most) {
    label.SetText(std::to_string(count) + "/" + std::to_string(most));
    // Red already when the limit is reached: 20/20 is red, 19/20 black.
    label.SetColour(count >= most ? glm::vec4(1, 0, 0, 1) : glm::vec4(0, 0, 0, 1));
  };
  show(*label_ivraCnt, dolls, limits->roleNumber);
  show(*label_furnitureCnt, furniture, limits->itemNumber);
}

// The next set can be claimed when the player owns all its cards.
void MainDollHouseView::CheckCollection() {
  const PlayerExtra& extra = *UserInstance::instance->playerExtra;
  // Counts from 0 when there is no lastingInfo, so the first set looked for is 1. After the last
  // set nothing is found and the dot goes out.
  const auto next = tHouseSet.find((extra.lastingInfo ? extra.lastingInfo->houseCollectReceive : 0) + 1);
  const bool whole = next != tHouseSet.end() && std::ranges::all_of(next->second, [&](auto& piece) {
                       return extra.houseItemList.Find([&](auto& own) { return own->itemId == piece->id; }) != nullptr;
                     });
  DisplayHelper::ShowRedPoint(collectBtn, whole);
}

void MainDollHouseView::SetAllRedPointState() {
  const Ref<SweepManager> around = SweepManager::Ins();
  // Until the information about the dots has arrived, they stay as InitData set them.
  if (!around || !around->drp) return;
  const DollHouseRedPointInfo& dots = *around->drp;
  around->emailEffect->SetActive(GetController()->isMyself && (dots.log || dots.log1));
  DisplayHelper::ShowRedPoint(friendBtn, GetController()->isMyself && dots.friend_);
}

// --- Buttons

void MainDollHouseView::OnClicEiditButton() {
  // On a visit the same button carries the caption for going home.
  if (!GetController()->isMyself) return GoHome();
  auto open = [this] {
    Open<DollHouseController>([this](auto& decorate) { decorate.dollHouseInfo = GetController()->dollHouseInfo; });
  };
  // The editor opens in the answer to this request, not at the tap.
  ReqLogin(SimpleContext::GetDefault()).EnegryRecover(On(this, open));
}
void MainDollHouseView::OnClickUpgrade() { Open<BuyDollHouseController>(); }
void MainDollHouseView::OnClickFace() {
  // The own furniture is asked for in the same way, by the id that InitView filled in.
  ReqDollHouse(SimpleContext::GetDefault())
      .QueryOthersHouseItems(On(this, &MainDollHouseView::FaceCallBack), GetController()->playerId);
}
void MainDollHouseView::FaceCallBack(const List<DollHouseItem>& list) {
  Open<FurnitureFaceController>([&](auto& charm) {
    charm.playerId = GetController()->playerId, charm.friend_ = GetController()->friend_;
    charm.dollhouseList = Rooms(), charm.houseList = list;
    // Used up at the first opening: after that the window begins with the furniture again.
    charm.selectType = std::exchange(GetController()->isIntoSuit, false) ? 1 : 0;
  });
}
void MainDollHouseView::OnClickShop() { GotoHelper(this).OnClickShop(ShopMallController::LOVE); }
void MainDollHouseView::OnClickFriendShop() { GotoHelper(this).OnClickShop(ShopMallController::FURNITURE); }
void MainDollHouseView::OnClickCollection() { Open<CollFurnCardsController>(); }
void MainDollHouseView::OnClickFriendButton() { friendsPanel->OnClickFriendButton(); }

// --- The tree's gold at once, for diamonds

void MainDollHouseView::OnClickHarvest() {
  const Ref<SweepManager> around = SweepManager::Ins();
  if (!around || !around->dhTreeInfo) return;
  if (!around->ripeAt) return around->GoToTreeView();  // there the gold is taken, or the tree started
  ReqDollHouseEvent().GetStopFarmDiamondNum(On(this, &MainDollHouseView::Harvest));
}
void MainDollHouseView::Harvest(int diamonds) {
  // Having exactly the price is enough: 30 diamonds pay for 30.
  if (UserInstance::UserData()->diamond < diamonds)
    return Dialog().ShowChargeDialog("你的钻石不足，去充点小钱吧?", 0, "确定", "钻石不足");
  auto stopped = [](const Rec<DollHouseTreeInfo>& tree) {
    // Fetched again, because the scene may have changed between the request and its answer.
    const Ref<SweepManager> around = SweepManager::Ins();
    if (!tree || !around) return;
    around->SetTree(tree);
    around->UpdateTreeState();
    Toast("减免CD时间成功,可以收获摇钱树!!!");
  };
  // Sends the price that the player agreed to along with the request.
  auto agreed = [this, diamonds, stopped] { ReqDollHouseEvent().StopFarm(On(this, stopped), diamonds); };
  Dialog().Show("减免时间", "是否花费" + std::to_string(diamonds) + "钻石,立即领取金币?", "确定", "取消",
                On(this, agreed), {});
}

void MainDollHouseView::OnClickChat() {
  // Taps within the first second after opening are ignored.
  if (Clock::Game() - openedAt_ > 1) ChatController::instance().ShowView(ChatController::World);
}

// From a visit back to the list or ranking in which its owner was found; who came from home goes home.
void MainDollHouseView::ClickBack() {
  if (GetController()->isMyself) return ClickHome();
  const Rec<BaseController> before = Before(*GetController());
  // No earlier screen, or the player's own house, both lead home. Any other screen is named for
  // the return before the Main scene is loaded.
  if (!before || dynamic_cast<MainDollHouseController*>(before.get())) return GoHome();
  MangeDollHouse::ClearCache();
  UILoading::Show(UILoading::REQUESTING);
  UIManager::TurnBackScene(before->Name(), nullptr);
  UIManager::LoadLevel("Main");
}
void MainDollHouseView::ClickHome() {
  MangeDollHouse::ClearCache();
  Hooks::EnterHub();
}

// --- The rules

namespace {
class DollhouseRuleView : public EasySmallView {
 public:
  HANDLER(OnClickClose);
};
POPUP(DollhouseRuleView);
void DollhouseRuleView::OnClickClose() { CloseWindow(); }
}  // namespace
class DollhouseRuleController : public EasySmallController<DollhouseRuleView> {
 public:
  void Show() {
    // The prefab is made asynchronously, so the window can be shown only in the callback.
    CreateViewAysc("DollHouse/Prefab_Rule", On(this, [this] { ShowWindow(); }));
  }
  void ForgetPlayer() {}
};
void MainDollHouseView::OnClickRule() { GlobalManager::instance->DollHouseRule->Show(); }

// --- Taps and drags on the house

void MainDollHouseView::LateUpdate() {
  if (!OnTop()) return;
  if (Input::Pressed()) OnPress();
  if (Input::Released()) OnRelease();
  // A second finger ends the pan, and lifting it does not resume it; that takes a new press.
  if (Input::TouchCount() > 1) pans_ = false;
  if (pans_ && Input::Held() && Gates().move) Pan();
  // Done in every frame on top, since the walls in the way change as the view turns.
  if (const auto& house = GetController()->dollHouseInfo; house && house->floor) house->floor->HideWall();
}

void MainDollHouseView::OnPress() {
  pans_ = false;
  // The first press of the guide leaves the hints alone; later ones hide the hint of each gesture
  // that is open.
  if (isGuider && !std::exchange(firstTouchFlag_, false)) {
    const bool open[] = {Gates().move, Gates().scale, Gates().rotate};
    for (int hint = 0; hint < 3; ++hint)
      if (open[hint]) SetGetstrueByType(hint, false);
  }
  if (PointsAtWidget() || !Camera::Main()) return;
  const Ray ray = Camera::Main()->ScreenRay(Input::Position());
  auto hit = CastRay(ray, 99999, 1u << Layers::fx);  // bubbles show over everything
  // The second ray meets anything, and only runs if no bubble was hit.
  if (!hit) hit = CastRay(ray, 99999);
  // A press beside everything hits nothing and does not pan.
  if (hit && !Tapped(*hit)) BeginPan();
}

// False: it is a thing that one only moves the view by.
bool MainDollHouseView::Tapped(const RayHit& hit) {
  const Ref<DollObjectItem> item = hit.object->Get<DollObjectItem>();
  if (item && item->IsIvra()) return IvraPoses::Change(*hit.object), true;
  const Ref<SweepManager> around = SweepManager::Ins();
  if (!around) return false;
  const bool mine = GetController()->isMyself;
  // Cleaning and watering work in a friend's house too, mail and tree only in the own one and not
  // while cleaning. A tag that is refused falls through to false, so one can still drag by it.
  if (hit.tag == "Sweep") around->OnClickCleanLJ(*hit.object->GetInParents<SweepGameObject>());
  else if (hit.tag == "Water") around->RequestWatering();
  else if (hit.tag == "Email" && mine && !around->isCleaning) GlobalManager::instance->SweepLogControler->Show();
  else if (hit.tag == "Tree" && mine && !around->isCleaning) around->GoToTreeView();
  else return false;
  return true;
}

void MainDollHouseView::BeginPan() {
  pans_ = true;
  pressedAt_ = Input::Position();
  // Pan reckons from this start and not from frame to frame, so small errors do not add up.
  targetAt_ = CameraTouchMove::Instance()->target->LocalPosition();
}

// What was pressed stays under the finger, however the house is turned.
void MainDollHouseView::Pan() {
  CameraTouchMove& camera = *CameraTouchMove::Instance();
  // Both points are taken with the present camera. If the press lies at x = 2 and the finger now
  // at 5, the target moves by -3 from where it was.
  const glm::vec3 to = targetAt_ + camera.GroundUnder(pressedAt_) - camera.GroundUnder(Input::Position());
  camera.MoveTarget(to.x, to.z);
}

// --- The guide

void MainDollHouseView::Guider() {
  if (!GetController()->isMyself) return;
  UserInstance::CheckSubGuide(10);
  if (!NewbieGuideView::Open()) return;
  // InitData calls this again whenever it runs, so the earlier registration is taken off before
  // joining anew.
  NewbieGuideView::LeaveAll();
  using Operation = NewbieGuideView::Operation<MainDollHouseView>;
  // The guide calls these operations by name, so the strings have to stay in step with its steps.
  NewbieGuideView::Join<MainDollHouseView>(
      "mainDollHouseView", this,
      {Operation("Guider", &MainDollHouseView::Guider),
       Operation("AllowGestures",  // drag, pinch and twist as the bits 1, 2 and 4
                 [](MainDollHouseView*, int which) {
                   // A value of 3 opens drag and pinch and closes twist.
                   Gates().move = which & 1, Gates().scale = which & 2, Gates().rotate = which & 4;
                 }),
       Operation("SetGetstrueByType",
                 [](MainDollHouseView* v, int hint, int on) { v->SetGetstrueByType(hint, on != 0); }),
       Operation("OnClicEiditButton", &MainDollHouseView::OnClicEiditButton),
       Operation("OnClickFriendButton", &MainDollHouseView::OnClickFriendButton),
       Operation("GetGMHouseDataCallback", &MainDollHouseView::GetGMHouseDataCallback),
       Operation("GuiderOver", &MainDollHouseView::GuiderOver),
       Operation("GuiderComplete", &MainDollHouseView::GuiderComplete)});
  isGuider = true;
  guideBlocker->SetActive(true);
}

void MainDollHouseView::SetGetstrueByType(int hint, bool on) {
  // Numbers outside 0 to 2 are drawn to the nearest hint.
  RePlayAnimation& gesture = *gestureList[static_cast<size_t>(std::clamp(hint, 0, 2))];
  gesture.Object().SetActive(false);  // its movement begins anew
  gesture.Object().SetActive(on);
  if (on) gesture.Play();
}

// A lesson ends when its movement was made; whoever cannot make it is let on at the second try.
void MainDollHouseView::OnRelease() {
  // The first release under the guide does not count, like the first press in OnPress.
  if (!isGuider || std::exchange(firstTouchUp_, false) || !NewbieGuideView::Shows()) return;
  // A finished lesson hides its hint and moves the guide on; an unfinished one starts the hint
  // again. If several gates are open, only the first of drag, pinch and twist is judged.
  auto lesson = [this](int hint, bool made) {
    SetGetstrueByType(hint, !made);
    if (made) NewbieGuideView::ExecuteNext();
  };
  if (Gates().move) {
    constexpr float kFarEnough = 0.3f;
    // Measured from the position that SetCamera stored. A drag that ends 0.2 away is not enough,
    // one of 0.3 is.
    lesson(0, glm::distance(CameraTouchMove::Instance()->target->Position(), GetController()->targerPos) >= kFarEnough);
  } else if (Gates().scale) {
    // The countdown runs only while the gesture has not been made. The result is stored, so a
    // lesson passed by trying counts as made.
    lesson(1, Gates().scaled = Gates().scaled || --scaleSkips_ == 0);
  } else if (Gates().rotate) {
    lesson(2, Gates().rotated = Gates().rotated || --rotateSkips_ == 0);
  }
}

// Somebody's handsome house, as a picture over the own one.
void MainDollHouseView::GetGMHouseDataCallback() {
  OnClickFriendButton();  // the panel closes again
  label_edit->SetText("回家");
  counters->SetActive(false);
  MangeDollHouse::LoadDollHouseTexture2D(std::string(MangeDollHouse::path) + "DollHouse_Model",
                                         On(this, [this](const Rec<Texture>& picture) {
                                           guidePicture->SetMainTexture(picture);
                                           // A picture that could not be loaded stays hidden
                                           // instead of covering the house with an empty one.
                                           guidePicture->Object().SetActive(static_cast<bool>(picture));
                                         }));
}
// Takes the picture and the caption back; the counters return only in GuiderComplete.
void MainDollHouseView::GuiderOver() {
  label_edit->SetText("布置");
  guidePicture->Object().SetActive(false);
}
void MainDollHouseView::GuiderComplete() {
  // Puts the gates back to their initial values, which also forgets the gestures made in the
  // lessons.
  Gates() = {};
  isGuider = false;
  guideBlocker->SetActive(false);
  counters->SetActive(true);
}
