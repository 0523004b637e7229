#pragma once
#include "engine/Field.h"
#include "engine/ui/TapArea.h"

// An on/off switch with pictures of its own for being pressed:
//   <switch field="pasue" trueSprite="pause" falseSprite="play" size="44,44"/>
class UISwitch : public TapArea {
 public:
  VALUE(std::string, trueSprite, "switch_on");
  VALUE(std::string, truePressedSprite, "");  // none: the same as unpressed
  VALUE(std::string, falseSprite, "switch_off");
  VALUE(std::string, falsePressedSprite, "");

  bool Value() const { return value_; }
  void SetValue(bool value);  // only shows it
  void OnClick();             // flips it, tells onClick, and clicks audibly
  Event<> onClick;

  void SetSpriteSize(glm::vec2 size);
  void Awake() override { Show(false); }
  void Pressed(bool down, const Pointer& pointer) override;
  void Clicked(const Pointer& pointer) override;

 private:
  void Show(bool pressed);
  bool value_ = true;
};
