#pragma once
#include "engine/ui/TapArea.h"

// A thing that is carried from place to place: a head into a team's slot, furniture into a room. Derive from it and
// override what you need; always call the base, unless the press is refused.
class DragDropItem : public Component, public DragTaker {
 public:
  enum Restriction { None, Horizontal, Vertical, PressAndHold };
  Restriction restriction = None;  // Horizontal: a drag begins only sideways, so that up and down scrolls the list
  float holdFor = 1;               // seconds that PressAndHold asks for
  bool cloneOnDrag = false;        // a copy is carried, the thing itself stays

  // A finger lies on it or leaves it. Whoever does not call the base while it is pressed refuses the drag.
  virtual void OnPress(bool pressed) { pressed_ = pressed; }
  // It was lifted: out of its parent into a layer above everything, its own tap area off.
  virtual void OnDragDropStart() {}
  virtual void OnDragDropMove(glm::vec2 by);
  // It was let go over something that can be tapped, or over nothing. The base puts it under `parent` where it was let
  // go, if the override has set another one; else it goes back to its place, and a copy goes away. Grids on both sides
  // lay out again.
  virtual void OnDragDropRelease(Ref<SceneObject> surface);

  Ref<SceneObject> parent;  // while it is carried: where it goes in the end
  bool Carried() const { return carried_; }

  template <class T>
  static void DescribeDrag(Attributes<T>& a) {
    a("restriction", &T::restriction), a("holdFor", &T::holdFor), a("clone", &T::cloneOnDrag);
  }

  bool TakeDrag(const Pointer& pointer) override;
  void Drag(const Pointer& pointer) override;
  void EndDrag(const Pointer& pointer) override;
  void PressedBelow(bool down) override;

 private:
  void Lift();
  void SwitchTaps(bool on);
  Ref<DragDropItem> copy_;  // what is carried in place of this
  double pressedAt_ = 0;
  Ref<SceneObject> from_;  // its parent before
  glm::vec3 at_{0};        // its place there
  int place_ = 0;          // and among the children
  bool pressed_ = false, carried_ = false, isCopy_ = false;
};
bool FromText(std::string_view text, DragDropItem::Restriction& restriction);
