#pragma once
#include "ui/ObjectOf.h"

// Repeats what a button does while it is held: at once, again after half a second, then faster and faster, and at the
// end several steps at a time. The handler gets how many:
//   HoldToRepeat::Bind(addOneBtn, On(this, &ShopView::AddCount));
// A button whose click has a task of its own repeats only: the first step comes after half a second.
//   HoldToRepeat::BindBesideClick(addTenBtn, On(this, &ShopView::AddCount));
class HoldToRepeat : public Component {
 public:
  static void Bind(const ObjectOf& button, Callback<int> step, int mostSteps = 4);
  static void BindBesideClick(const ObjectOf& button, Callback<int> step, int mostSteps = 4);
  void Update() override;
  void OnDisable() override { held_ = false; }

 private:
  static Ref<HoldToRepeat> Make(const ObjectOf& button, Callback<int> step, int mostSteps);
  void OnPress(bool down);
  Callback<int> step_;
  int mostSteps_ = 4;
  bool held_ = false, atOnce_ = true, first_ = false;
  double next_ = 0;
  float pause_ = 0;  // between two steps
};
