/*
 * Ties a head in the list to one pet: the figure that is dragged takes its model and size from
 * petRole, so SetPetRoleInfo must run before Model or Scale is asked.
 */
#pragma once
#include "features/formation/DragItem.h"
#include "ui/PetHeadIcon.h"

// A free pet in the list of the pets' line-up.
class PetHeadIDrag : public DragItem {
 public:
  FIELD(PetHeadIcon, icon);
  FIELD(SceneObject, IsSelect);
  Rec<PetRoleData> petRole;

  void SetPetRoleInfo(const Rec<PetRoleData>& pet);
  HANDLER(OnClickItemHeadIcon);

 protected:
  int Model() const override { return petRole->modelId; }
  float Scale() const override { return petRole->petScale.x; }
  bool FarEnough(const Pointer& pointer) const override;
  void Dropped(int place) override;
};
