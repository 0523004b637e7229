#pragma once
#include <map>

#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/UITexture.h"
#include "entities/DollHouseItem.h"
#include "entities/HouseDecorateInfo.h"
#include "features/house/AddControlToItem.h"
#include "features/house/CameraTouchMove.h"
#include "features/house/DollHouseController.h"
#include "features/house/MangeDollHouse.h"
#include "ui/HeadIconItem.h"

struct HouseAddressConfig;

// One card of the store: a kind of furniture, or a piece.
class DollItem : public Component {
 public:
  FIELD(Label, label_name);
  FIELD(Label, label_cnt);
  FIELD(UITexture, texture_icon);
  OPTIONAL(HeadIconItem, head);  // of a doll
  FIELD(Sprite, sprite_icon);
  FIELD(SceneObject, shadowObj);
  std::string Key;
  int id = 0;
};

// The decorate mode: the store at the right, the house seen from above, and a control over what is selected. The static
// operations are for the house and its things, which also live while this screen is closed: they do nothing then.
class DollHouseView : public EasyBaseView<DollHouseController> {
 public:
  FIELD(Label, label_ivraCnt);
  FIELD(Label, label_furnitureCnt);
  FIELD(Button, sprite_scale);
  FIELD(SceneObject, moveAlllButton);
  FIELD(SceneObject, btn_copy);
  FIELD(SceneObject, btn_paste);
  FIELD(SceneObject, scrollviewHouse);
  FIELD(SceneObject, moveArrow);
  FIELD(Label, tipsLabel);
  FIELD(Label, label_desc);
  FIELD(ScrollView, store);
  FIELD(SceneObject, grid);
  FIELD(SceneObject, noFurniture);
  FIELD(SceneObject, item_type);
  FIELD(SceneObject, item_furnitrue);
  FIELD(AddControlToItem, itemControl);
  FIELD(SceneObject, decorateControl);
  FIELD(SceneObject, pastePanel);
  FIELD(InputField, pasteInput);
  FIELD(SceneObject, GuiderBoxlider);

  static Ref<DollHouseView> Instance();
  static bool OnTop();
  static bool MovesItems();  // and not the view
  static bool DragsItem();   // the finger went down on one, not on the floor, and has moved
  static bool IsGuided();
  static void AddControlToItem(DollObjectItem& item);
  static void DelletedControlFromItem();
  static void UpdataControlPosition(const glm::vec3& world);
  static void UpDateButtonColorAndEnable(bool on);
  static void SetEnabledRotateButton(bool on);
  static void SetUIVisibleState(bool store);
  static void UpdatePlaceUpFurnitueCount();  // works out anew what is free and how much stands there

  Ref<DollHouseFloor> currHouseFloor;
  bool isGuider = false;
  bool isModifyDecroate = false;  // a room is chosen for a covering
  Callback<class AddControlToItem&> AfterControlShow;

  void InitView() override;
  void InitData() override {}
  void LateUpdate() override;
  void ClickBack() override;

  // --- The store (Store.cpp)
  void QueryItems();
  void InitBigType();
  void InitSmallTypeByKey(const std::string& key);
  HANDLER(RemoveAll);
  HANDLER(OnClickMoveButton);
  void PutIntoHouse(int id);  // as a tap on its card does

  // --- Coverings (Coverings.cpp)
  void ChooseCovering(const HouseItem& row);
  void UpdateWallOrFloorTexture(int room);
  HANDLER(OnClickDecroateConfirm);
  HANDLER(OnClickDecorateDelete);

  // --- Saving (Saving.cpp)
  void SaveDollHouse();
  // Whatever leads out of an unsaved house goes on after that. False: there is nothing to save.
  bool AsksToSave(const Callback<>& goOn);

  // --- The layout as text (LayoutText.cpp)
  HANDLER(OnClickCopy);
  HANDLER(OnClickPaste);
  HANDLER(OnClickPasteCancel);
  HANDLER(OnClickPasteConfirm);
  // Of a pasted layout, what this house has room for and the player owns.
  static List<HouseDecorateInfo> Sound(const List<HouseDecorateInfo>& pasted);
  List<DollHouseItem> FilterPasteItemsByOwnership(const List<HouseDecorateInfo>& rooms) const;

  HANDLER(OnClickZoomInOrOutButton);
  void UpdateScaleButton();

  // --- For the guide
  void Guider();
  void GuiderCallBackClickItem();
  void GuiderCallBackOnOk();
  void SetControlButtonState(class AddControlToItem& control);

 private:
  static constexpr float kPanelShown = 317, kPanelHidden = 648;
  void SetCameraParame();
  void BeginPan();
  void Refresh();
  void CountPieces();
  int GetUsedCount(bool isRole) const;
  int Limit(bool isRole) const;
  bool canAdd(const HouseItem& row) const;
  void MoveScrollPanel(bool show);
  bool Busy() const;  // something is selected, or a room is being chosen

  void GetAlllHouseItems(const List<DollHouseItem>& owned);
  void InitChildOrNot();
  int Free(int id) const;
  Rec<DollHouseItem> Owned(int id) const {
    return houseItemList_.Find([id](auto& o) { return o->itemId == id; });
  }
  std::vector<int> Catalogue(const std::string& key) const;
  void OnClickPiece(int id);
  void RemoveAllFurniture();
  Routine LoadHouseItem(int id);

  void Preview();
  void EndChoice();
  void PlaceDecorateControl();

  static List<DollHouse> RoomsOf(const List<HouseDecorateInfo>& saved);
  bool Ask(Callback<> save, Callback<> dont);
  void Save(Callback<> then);
  void Took(const List<DollHouse>& rooms);  // the server's are the player's now
  void NothingIsNew();
  void GiveUpChanges();
  void LeaveWithoutSaving();
  void Leave();
  Routine NeedSaveDollHouse();
  void SaveOnTheWay();
  void OnPasteConfirm();
  void ApplyPasteToEditingState(const List<HouseDecorateInfo>& rooms);

  List<DollHouseItem> houseItemList_;  // what the player owns
  std::map<int, int> used_;            // how many of each piece stand in the house; a covering is enough for all rooms
  std::string furnitureType_ = "doll";
  bool isChild_ = false;  // the cards are pieces of that type
  bool isChange_ = false;
  Rec<HouseAddressConfig> houseConfi_;

  int replaeItemId_ = 0, replaceRoomId_ = 1;  // the covering that is being tried on
  bool replaceWall_ = false;
  std::string wallOrFloorTexture_;

  std::optional<List<DollHouse>> beforePaste_;

  enum class MoveType { Default, MoveItem, MoveHouse };
  MoveType isMoveHouse_ = MoveType::Default;
  bool isMove_ = false, drags_ = false;
  glm::vec2 mousePos_{0};
  glm::vec3 cameraPos_{0};
  float zoomTo_ = 0;  // the distance that the zoom button asked for; 0: none
};
