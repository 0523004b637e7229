#pragma once
#include "features/house/DollObjectItem.h"

// Hangs on a wall, always turned into the room. Wherever it is dragged, it goes to the nearest wall that has room for it.
class WallItem : public DollObjectItem {
 public:
  int wallIndex = -1;  // which of the house's four sides it vanishes with

  void Init(bool isNew) override;
  void UnInit() override;
  void MoveToNewPos(const glm::vec3& world) override;
  void UpdateGridColor() override;
  void FreeCells() override;
  GridDir GetCurrDir() const override;
  void JudegeFurnitureIsRotate() override {}
  Rec<DollHouseItem> GetHouseItem() override;
  void LateUpdate() override;

  GridDir AutoRotate();  // to the side of the wall under it
  static float GetAngelByDir(GridDir side);
  // Where a point that was dragged lands: on the nearest wall, or a little beside it.
  std::optional<glm::vec3> GetGridPosByPos(const glm::vec3& world);

 private:
  std::vector<Cell> GetWallBound(Cell numbers) const;
  bool CanBeSaved();                                 // a save would bring it back here
  bool Fits(const glm::vec3& there, GridDir& side);  // tried, and put back
  glm::vec3 lastPos_{0}, offsetPos_{0};
};
