#pragma once
#include "engine/ui/ScrollView.h"

// Lets a scroll view always stand with one of this object's children in its middle: chapters, cards to choose from.
// After a drag it glides to the nearest one, or to the next when the finger flicked.
class CenterOnChild : public Component {
 public:
  void CenterOn(SceneObject* child, bool smoothly = true);
  void Recenter();               // on the child that is nearest now
  Event<SceneObject&> onCenter;  // another child is the one
  void Start() override;

 private:
  void LetGo();
  void MakeRoom();
  SceneObject* Nearest(glm::vec2 ahead) const;
  glm::vec2 FromMiddle(const SceneObject& child) const;  // in the scroll view's space
  Ref<ScrollView> view_;
  Ref<SceneObject> centered_;
  glm::vec2 start_{0};  // where the scroll view stood when the drag began
};
