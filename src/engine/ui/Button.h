#pragma once
#include "engine/ui/TapArea.h"

class Label;
class Sprite;

// An area that looks as if it could be pressed: its object's sprite changes with its state, its content moves with it.
// Four ways of not being tappable stay distinct: no handler is set; the button is off (SetEnabled(false)); its collider
// is off; only its picture is grey. The second and third let the tap through to what lies behind.
class Button : public TapArea {
 public:
  Button() = default;
  Button(const Button& o);

  // The sprites of its states. Those for pressed and off follow from the normal one's name ("…_pressed", "…_off")
  // until they are set; without one the normal one stays, and turns grey while the button is off.
  void SetSprite(std::string_view normal);  // all states
  void SetPressedSprite(std::string_view name) { pressed_ = name, Show(); }
  void SetOffSprite(std::string_view name) { off_ = name, Show(); }
  const std::string& NormalSprite() const { return normal_; }

  // Its own label, made with the first text; a template may bring one by the name "Label", also further down. Unless it
  // is given another style, it has the one that is named after the button's sprite. A plain pictogram beside it, named
  // "Icon", takes its colour.
  Ref<Label> Caption() const;
  void SetText(std::string_view text);
  void SetStyle(std::string_view style);
  void SetCaptionField(std::string_view field);  // a view's field that the label fills

  std::string sound = "uiCommon/Click";  // empty: none
  static void SetSounds(void (*play)(const std::string& name)) { playSound_ = play; }

  // Of its object's sprite.
  void SetSize(glm::vec2 size);
  void SetDepth(int depth);
  void SetPivot(glm::vec2 pivot);
  void SetEdges(std::string_view edges);

  template <class T>
  static void DescribeButton(Attributes<T>& a) {
    DescribeArea(a);
    a("size", &T::SetSize), a("sprite", &T::SetSprite), a("pressedSprite", &T::SetPressedSprite);
    a("offSprite", &T::SetOffSprite), a("text", &T::SetText), a("style", &T::SetStyle), a("label", &T::SetCaptionField);
    a("depth", &T::SetDepth), a("edges", &T::SetEdges), a("pivot", &T::SetPivot);
    a("sound", &T::sound);
  }

  void Pressed(bool down, const Pointer& pointer) override;
  void Clicked(const Pointer& pointer) override;
  void Awake() override { Show(); }
  void OnEnable() override;
  void OnDisable() override;

 private:
  inline static void (*playSound_)(const std::string&) = nullptr;
  Ref<Label> MakeCaption();
  void Show();
  void Sink(bool down);
  std::string normal_, pressed_, off_;
  bool down_ = false, styled_ = false;
};
