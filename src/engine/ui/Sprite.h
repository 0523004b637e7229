#pragma once
#include "engine/ui/Widget.h"

// Shows a picture of the atlas by its name; an unknown name draws nothing. A negative scale of its object mirrors it.
class Sprite : public Widget {
 public:
  const std::string& Name() const { return name_; }
  void SetName(std::string_view name);
  static bool Exists(std::string_view name);
  void SetGroup(std::string_view group) { group_ = group, Changed(); }  // "vip": a name is looked for as vip/name first

  float FillAmount() const { return amount_; }
  void SetFillAmount(float amount);
  void SetFill(Fill fill) { fill_ = fill, Changed(); }

  glm::vec2 Size() const override;  // the picture's own until a size was set
  void Paint(Painter& painter) override;

 private:
  const AtlasSprite* Picture() const;
  std::string name_, group_;
  Fill fill_ = Fill::Right;
  float amount_ = 1;
};
bool FromText(std::string_view text, Fill& fill);
