#pragma once
#include "engine/Field.h"
#include "engine/ui/Sprite.h"

// A button of two pictures, back and text, that each look different while it cannot be used.
class DoubleImgButton : public Component {
 public:
  VALUE(std::string, enablebg, "");
  VALUE(std::string, enableText, "");
  VALUE(std::string, disableBg, "");
  VALUE(std::string, disableText, "");
  OPTIONAL(Sprite, bg);
  OPTIONAL(Sprite, text);

  bool Showable() const { return showable_; }
  void SetShowable(bool showable);

 private:
  bool showable_ = false;
};
