#pragma once
#include <array>

#include "engine/draw3d/Collider.h"
#include "engine/draw3d/Renderer.h"
#include "engine/Field.h"
#include "features/house/DollGrid.h"
#include "net/List.h"

class DollHouseInfo;
struct DollHouseItem;
struct HouseDecorateInfo;
struct HouseItem;

// A house: its walls, rooms and pillars, its grid, and all that stands in it. What the player selects and moves there, how
// rooms become records and records become furniture, and which walls are in the way of the view.
class DollHouseFloor : public Component {
 public:
  VALUE(int, address, 1);
  Ref<DollHouseInfo> dollHouseInfo;
  Ref<DollGrid> grid;

  // --- The building (HouseModel.cpp)
  using Surfaces = std::vector<Ref<PictureRenderer>>;
  std::vector<Surfaces> roomWalls;           // of each room
  Surfaces RoomFloorsList;                   // likewise
  std::array<Ref<SceneObject>, 4> wallList;  // the sides +z, -z, -x, +x, with the inner walls that look the same way
  std::vector<Ref<SceneObject>> cylinder;    // pillars at the corners
  std::vector<Ref<SceneObject>> cylinderMHouse;  // and where inner walls begin; none where there is no such wall
  std::vector<Ref<SceneObject>> hideObject;      // shown while decorating
  void Awake() override;
  glm::vec3 MiddleOfRoom(int room) const;

  // --- What stands there
  std::vector<Ref<DollObjectItem>> itemList;     // also what is on something else
  std::vector<Ref<DollObjectItem>> newItemList;  // added since the last save
  void Forget(DollObjectItem& item);             // it is leaving
  void RemoveAll();                              // ends builds too; all cells are free
  bool IsBuilding() const { return building_ > 0; }

  // --- Selecting (DollHouseFloor.cpp)
  Ref<DollObjectItem> currSelect;
  bool Selected() const;  // the decorate mode edits this house
  void Select(DollObjectItem& item);
  void UnSelect();
  void MoveToNewPos(const glm::vec3& world);
  void ForgetTap() { ++forgotten_; }  // what was pressed is no tap: it has moved the view
  void Update() override;

  // --- Records of rooms (RoomRecords.cpp)
  List<HouseDecorateInfo> ClassfiySingleRoomData();

  // --- Furniture from records (RoomLoader.cpp)
  // Builds all of them side by side; reports once, when each has ended.
  void AddItems(const List<DollHouseItem>& items, Callback<> built);
  static Routine LoadFitment(int id, Callback<Rec<SceneObject>> AfterLoad);  // none: no such item, or no model
  static bool IsCovering(const HouseItem& row);                              // wallpapers and floors
  // The cell on which a record's piece stands; none: nothing is built from it.
  std::optional<Cell> GetPosition(const DollHouseItem& record, const HouseItem& row, const SceneObject& model) const;
  // Gives an object its component, by its category.
  Ref<DollObjectItem> MakeItem(const Ref<SceneObject>& object, const HouseItem& row);

  // --- Walls in the way (WallVisibility.cpp)
  void HideWall();
  void ShowWalls(int hiddenA = -1, int hiddenB = -1);  // all but these sides, with what hangs on them

 private:
  void Build(const HousePlan& plan);
  void Grab(DollObjectItem& item);
  void MoveToItemOrHouse(DollObjectItem& hit);
  bool GetCurSelectItemIsPlaced(const DollObjectItem& target) const;
  Routine IsMoveItemOrHouseInvokeMethod();
  Routine StartCallMoveToPosMethod(float after);
  Routine BuildOne(Rec<DollHouseItem> record);
  void EndBuild();
  Routine ToDollObjectItem(Rec<DollHouseItem> record);
  Routine AddChild(Ref<FitmentItem> host, int id, int slot);
  glm::vec3 hitPos_{0};
  Ref<DollObjectItem> hitItem_;
  int forgotten_ = 0;
  int building_ = 0;
  Callback<> built_;
};
