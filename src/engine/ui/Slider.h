#pragma once
#include "engine/ui/ProgressBar.h"
#include "engine/ui/TapArea.h"

class Sprite;

// A progress bar that a finger sets: volume, a share. It stands wherever it is touched and follows the finger.
class Slider : public TapArea, public DragTaker {
 public:
  float Value() const { return Bar()->Value(); }
  void SetValue(float value);
  Ref<ProgressBar> Bar() const { return Object().GetOrAdd<ProgressBar>(); }
  Event<float> onChange;
  std::string change;  // name of a handler of the nearest view above; it takes (const UiEvent& e) with e.value

  void SetThumb(std::string_view sprite);
  void SetSize(glm::vec2 size) { Bar()->SetSize(size), PlaceThumb(); }
  void SetTrough(std::string_view sprite) { Bar()->SetTrough(sprite); }
  void SetFill(std::string_view sprite) { Bar()->SetFill(sprite); }

  Box Area() const override;
  void Pressed(bool down, const Pointer& pointer) override;
  bool TakeDrag(const Pointer& pointer) override { return Follow(pointer), true; }
  void Drag(const Pointer& pointer) override { Follow(pointer); }
  void EndDrag(const Pointer&) override {}
  void Awake() override { PlaceThumb(); }

 private:
  void Follow(const Pointer& pointer);
  void PlaceThumb();
};
