#pragma once
#include "features/formation/LineUpStage.h"

// The pets' stage: below each of them lies the base of its element.
class PetPreFight3D : public LineUpStage {
 public:
  FIELDS(SceneObject, goChoiceEffect);  // the one that was chosen last

  void AddRoleEffect(int index);  // it joins in a burst of light
  void AddElementEffect(int index, int element);
  void DelectElementEffect(int index);
  void ShowChoice(int index);  // -1: none
};
