#pragma once
#include "engine/Field.h"
#include "engine/ui/Button.h"
#include "engine/ui/Sprite.h"

// A tab that a screen selects itself; for tabs with panels see Tabs.h. Text colours follow from the sprites' styles
// unless they are given.
class TabButton : public Button {
 public:
  VALUE(std::string, normalBgSprite, "tab_top");
  VALUE(std::string, selectedBgSprite, "tab_top_on");
  VALUE(glm::vec4, normalTextColor, glm::vec4(0));
  VALUE(glm::vec4, selectedTextColor, glm::vec4(0));
  OPTIONAL(Sprite, iconSprite);

  int index = 0;  // for the screen
  Callback<TabButton&> onClick;
  void SetSelected(bool isSelected);
  void Clicked(const Pointer& pointer) override;
};
