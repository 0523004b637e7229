#pragma once
#include "engine/WidgetTween.h"

// What lies on the canvas: widgets and panels. Templates place things on a canvas of 960×540. On a wider or taller one
// a thing keeps to the edges that `edges` names: "left,top" moves with the corner, "left,right" grows with the width;
// all others stay where they are, seen from the middle. A thing inside another one that keeps to an edge names none.
class Placed : public Fading {
 public:
  enum Edge { Left = 1, Right = 2, Top = 4, Bottom = 8 };
  void SetEdges(std::string_view names);
  void FitToCanvas(glm::vec2 canvas);  // by the interface's root, when it is shown and when the canvas changes
  void OnEnable() override;
  void OnDisable() override;

 protected:
  virtual void Grow(glm::vec2 by) = 0;
  void Reorder();  // its depth has changed, or it came or went

 private:
  int edges_ = 0;
  glm::vec2 fitted_{960, 540};
};
