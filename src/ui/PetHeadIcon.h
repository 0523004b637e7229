#pragma once
#include "engine/Field.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/UITexture.h"
#include "state/PetRoleData.h"

// The head of a pet: picture, element, growth, and a frame by its quality. The shared one is 76 wide:
//   <include template="UIPrefab/Common/PetHead" field="pet" at="0,20"/>          pet->SetHeadItem(petId);
// A template with widgets of its own names class="PetHeadIcon" and brings only what it wants to show.
class PetHeadIcon : public Component {
 public:
  OPTIONAL(Label, name);
  OPTIONAL(Sprite, frame);    // the small frame
  OPTIONAL(Sprite, bgframe);  // the large one
  OPTIONAL(Sprite, bg);
  OPTIONAL(Sprite, type);  // its element
  OPTIONAL(SceneObject, isBoss);
  OPTIONAL(SceneObject, isNew);
  OPTIONAL(Sprite, levelBg);
  OPTIONAL(Label, levelLabel);  // its growth
  OPTIONAL(UITexture, headIcon);
  OPTIONAL(SceneObject, mask);   // over a pet that the player doesn't own …
  VALUE(bool, haveMask, false);  // … where that is told at all

  void SetHeadItem(const Rec<PetRoleData>& petRole);
  void SetHeadItem(int petId) { SetHeadItem(New<PetRoleData>(petId)); }
  void SetHeadIcon(int modelId);
  void SetFrameAndBg(int quality);

  static constexpr int kBestQuality = 7;
  static const char* GetBgColorName(int quality);  // the plate behind the growth: "green"
  static const std::array<int, kBestQuality + 1> levelBgColor;
  static glm::vec4 GetColorByValue(int value);  // 0xRRGGBB
  static glm::vec4 ColourOf(int quality);       // of its name and its plate
};
