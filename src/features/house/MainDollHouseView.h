#pragma once
#include "engine/draw3d/Collider.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/UITexture.h"
#include "features/house/FriendsPanel.h"
#include "features/house/MainDollHouseController.h"
#include "features/shows/ModelBehaviours.h"

struct DollHouse;
struct DollHouseItem;
struct HouseSet;

class MainDollHouseView : public EasyBaseView<MainDollHouseController> {
 public:
  FIELD(Label, label_edit);
  FIELD(Label, label_ivraCnt);
  FIELD(Label, label_furnitureCnt);
  FIELD(Label, label_title);
  FIELD(SceneObject, counters);
  FIELD(SceneObject, upgradeBtn);
  FIELD(SceneObject, collectBtn);
  FIELD(SceneObject, friendBtn);
  FIELD(SceneObject, harvestBtn);
  FIELD(SceneObject, helpObj);  // on a visit: how often one can still help, once that is known
  FIELD(Label, label_helpCnt);
  FIELD(Sprite, sprite_edit);
  FIELD(FriendsPanel, friendsPanel);
  FIELDS(RePlayAnimation, gestureList);  // hints of the guide: drag, pinch, twist
  FIELD(SceneObject, guideBlocker);
  FIELD(UITexture, guidePicture);

  static Ref<MainDollHouseView> Instance();
  static bool OnTop();  // it is the screen that the player sees

  // Which movements of the view are allowed: the guide teaches them one by one, and waits until they were made.
  struct Gestures {
    bool move = true, scale = true, rotate = true;
    bool scaled = false, rotated = false;
  };
  static Gestures& Gates();
  // Not at the house. The guide lays a blocker over the page, and asks for movements of the house.
  static bool PointsAtWidget();

  void InitView() override;
  void InitData() override;
  void LateUpdate() override;
  void OnDestroy() override;
  void ClickBack() override;
  void ClickHome() override;

  // --- For the decorate mode
  void InitDollHouseListData();  // reads the rooms anew
  void SetPlaceUpFurnitueCount();
  void SetCamera();
  static std::pair<int, int> CountRooms(const List<DollHouse>& rooms);  // dolls and furniture

  HANDLER(OnClicEiditButton);
  HANDLER(OnClickUpgrade);
  HANDLER(OnClickFace);
  HANDLER(OnClickShop);
  HANDLER(OnClickFriendShop);
  HANDLER(OnClickCollection);
  HANDLER(OnClickRule);
  HANDLER(OnClickChat);
  HANDLER(OnClickFriendButton);
  HANDLER(OnClickHarvest);

  // --- For what happens around the house
  void SetAllRedPointState();
  void InitInviateFriendInfo(int64_t event) { friendsPanel->InitInviateFriendInfo(event); }

  // --- For the guide
  void Guider();
  void SetGetstrueByType(int hint, bool on);
  void GetGMHouseDataCallback();
  void GuiderOver();
  void GuiderComplete();
  std::map<int, List<HouseSet>> tHouseSet;  // the collection's sets by their group
  bool isGuider = false;

 private:
  const List<DollHouse>& Rooms() const;
  Routine ShowHouse();
  void HouseStands();
  Routine AskAround();
  void Harvest(int diamonds);
  void FaceCallBack(const List<DollHouseItem>& list);
  void CheckCollection();
  void OnPress();
  void OnRelease();
  bool Tapped(const RayHit& hit);
  void Pan();
  void BeginPan();

  Rec<RoutineRun> looking_;  // AskAround
  double openedAt_ = 0;
  bool pans_ = false;
  glm::vec2 pressedAt_{0};
  glm::vec3 targetAt_{0};
  bool firstTouchFlag_ = true, firstTouchUp_ = true;
  int scaleSkips_ = 2, rotateSkips_ = 2;
};
