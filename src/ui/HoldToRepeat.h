#pragma once
#include "ui/ObjectOf.h"

// Repeats what a button does while it is held: at once, again after half a second, then faster and faster, and at the
// end several steps at a time. The handler gets how many:
//   HoldToRepeat::Bind(addOneBtn, On(this, &ShopView::AddCount));
class HoldToRepeat : public Component {
 public:
  static void Bind(const ObjectOf& button, Callback<int> step, int mostSteps = 4);
  void Update() override;
  void OnDisable() override { held_ = false; }

 private:
  void OnPress(bool down);
  Callback<int> step_;
  int mostSteps_ = 4;
  bool held_ = false;
  double next_ = 0;
  float pause_ = 0;  // between two steps
};
