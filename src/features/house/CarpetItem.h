#pragma once
#include "features/house/DollObjectItem.h"

// Lies under all that stands, and over other carpets.
class CarpetItem : public DollObjectItem {
 public:
  int order = 0;   // its layer, from 1
  float yPos = 0;  // its height on the bare floor

  void Init(bool isNew) override;
  void UnInit() override;
  void MoveToNewPos(const glm::vec3& world) override;
  void RotateModel() override;
  void UpdateGridColor() override;
  void FreeCells() override;
  void LateUpdate() override;
  void SetOrderCurItme();  // a little above the highest one under it

 private:
  glm::vec3 offsetPos_{0};
};
