#pragma once
#include "engine/Field.h"
#include "engine/ui/TapArea.h"
#include "engine/ui/UITexture.h"
#include "engine/WidgetTween.h"

// A character in a window of the page: a tap brings her closer or back, a drag turns her.
//   <object class="TDShow"> <TweenPosition …/> <TweenRotation …/> <TweenScale …/> <stageView field="texture" …/> … </object>
//   show->chara = figure->Clone(show->texture->Get<StageView>()->Place());
class TDShow : public Component, public DragTaker {
 public:
  Ref<TweenPosition> twP;  // on the same object: where she is close by
  Ref<TweenRotation> twR;
  Ref<TweenScale> twS;
  FIELD(UITexture, texture);
  FIELD(SceneObject, mask);  // while she comes or goes
  Ref<SceneObject> chara;

  void Awake() override;
  void Start() override;
  void SetPos(const glm::vec3& world);  // there, and turned as in the beginning
  bool IsInTexture(const glm::vec3& world) const;

  bool TakeDrag(const Pointer&) override { return static_cast<bool>(chara); }
  void Drag(const Pointer& finger) override;
  void EndDrag(const Pointer&) override {}

 private:
  void OnClick();
  void Arrived(bool close);
  bool flag_ = false, isTween_ = false;  // she is close; she is on her way
  glm::quat quaterion_{1, 0, 0, 0};
  double pressedAt_ = 0;
};
