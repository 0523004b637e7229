#pragma once
#include "engine/SceneObject.h"

// A parameter that takes a scene object or any component on it, or none: a field of a view as it stands.
struct ObjectOf : Ref<SceneObject> {
  ObjectOf() = default;
  ObjectOf(std::nullptr_t) {}
  ObjectOf(SceneObject* o) : Ref(o) {}
  template <class T>
  ObjectOf(const Ref<T>& r) {
    if constexpr (std::is_same_v<T, SceneObject>) static_cast<Ref<SceneObject>&>(*this) = r;
    else if (r) static_cast<Ref<SceneObject>&>(*this) = &r->Object();
  }
  void Show(bool on) const {  // nothing for none
    if (*this) (*this)->SetActive(on);
  }
};
