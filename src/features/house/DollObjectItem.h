#pragma once
#include <array>

#include "engine/draw3d/Renderer.h"
#include "entities/DollHouseItem.h"
#include "features/house/DollGrid.h"

class DollHouseFloor;
struct HouseItem;

// Whatever stands, lies or hangs in a doll house. Its object is named with the item's id, and its model says by its
// children which cells it covers (see Footprint). While it is selected its cells, a frame and arrows are drawn around it.
class DollObjectItem : public Component {
 public:
  bool selected = false;                 // follows drags
  std::vector<Ref<Transform>> grids;     // the points over its cells
  Ref<Transform> pivotPoints;            // what quarter turns go around
  std::vector<Ref<FitmentItem>> fiList;  // who sits or stands on it
  glm::vec3 startPos{0};                 // where it was when its edit began
  glm::quat startQuat{1, 0, 0, 0};
  glm::vec3 beforePos{0};  // before its last step
  bool isInit = false;     // new, and never yet put down on a good spot
  bool isPutDown = false;  // the spot is good
  bool placeUp = false;    // and it is somebody's slot
  bool isWrong = false;    // thrown away
  bool isLoading = false;  // comes from a record: no aids are drawn, and the screen hears nothing
  int roomId = -1;         // where it stood when it was last saved
  Ref<DollHouseFloor> belongFloor;
  Rec<DollHouseItem> itemData;  // its record

  int Id() const;
  Rec<HouseItem> Row() const;                 // none: no such item
  int Category() const;                       // DollHouseItem::CHAIR …; -1 without a row
  bool IsIvra() const { return Id() < 900; }  // a doll who lives there
  bool IsOfType(const char* typeDesc) const;
  DollGrid& Grid() const;

  virtual void Init(bool isNew);  // its edit begins
  virtual void UnInit();          // and ends; it may be gone after that
  virtual void FindAllPoint();
  virtual void MoveToNewPos(const glm::vec3& world) = 0;
  virtual void RotateModel() {}
  virtual void UpdateGridColor() = 0;  // is this a good spot?
  virtual void FreeCells() = 0;
  virtual void RemoveModel();  // out of the house, with all that is on it
  virtual GridDir GetCurrDir() const;
  virtual void JudegeFurnitureIsRotate();     // whether its control may turn it
  virtual Rec<DollHouseItem> GetHouseItem();  // as it is saved; none: others save it, or it stands nowhere

  void SetStartPos();
  void UpdateLinePos(bool good);  // colours the frame and lays it around the cells
  void UpdateLinePos() { UpdateLinePos(colorFlag_); }
  void DeleteFourLine();
  void ShowFrame() {
    if (lines_.empty()) CreateFourLinet();
  }

  static glm::quat DirToQuat(GridDir direction);

 protected:
  void CreateQuad();
  void CreateFourLinet();
  void ClearQuad();
  void PlaceQuads();  // each over the cell under its point
  void ColourQuads(bool good);
  void ColourQuad(size_t index, bool good);
  void ShowSpot(bool good);            // by the frame and the button that confirms
  void StepTo(const glm::vec3& cell);  // unless it would leave the floor
  bool IsPalceSingleRoom() const;      // nothing may straddle rooms
  glm::vec3 GetModelMinPosToSave() const;
  void TurnAroundPivot(float degrees);
  void SnapToCell();
  // The point under the finger, as far away as the object is; drags begin with a press and follow the finger 0.01 s later.
  glm::vec3 PointerInWorld() const;
  void FollowLater(const glm::vec3& world);
  void Discard();  // new, and never put down anywhere

 private:
  Routine DelayCallMoveToNewPosMethod(glm::vec3 to);  // as long as the screen moves things
  std::vector<Ref<Transform>> arrowPosList_;
  std::vector<Ref<PictureRenderer>> quads_;
  std::vector<Ref<SceneObject>> arrows_;
  std::vector<Ref<LineRenderer>> lines_;
  bool colorFlag_ = true;
};

// The quarter turn that an angle about the vertical axis comes next to: FRONT at 0, LEFT at 90, BEHIND at 180.
GridDir DirectionOfAngle(float degrees);
