#pragma once
#include "engine/SceneObject.h"

namespace DisplayHelper {
// Shows or hides the red dot of a widget: its child "RedPoint", if it has one.
inline void ShowRedPoint(const Ref<SceneObject>& widget, bool isShow) {
  if (!widget) return;
  if (Ref<SceneObject> dot = widget->Child("RedPoint"); dot && dot->ActiveSelf() != isShow) dot->SetActive(isShow);
}
}  // namespace DisplayHelper
