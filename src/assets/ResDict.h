#pragma once
#include "engine/draw3d/Clip.h"
#include "engine/SceneObject.h"
#include "state/SafeDict.h"

// Loaded templates by content key, by object name or by label, and animator controllers by key. A key may be there
// without an object: it was looked for, and counts as present.
struct ResDict : Counted, SafeDict<std::string, Rec<SceneObject>> {
  SafeDict<std::string, Rec<AnimatorController>> animCache;
  bool HasKey(const std::string& key) const { return contains(key); }
  void CopyFrom(const ResDict& dict) {
    for (auto& [key, object] : dict) Set(key, object);
    for (auto& [key, controller] : dict.animCache) animCache.Set(key, controller);
  }
  std::string ToS() const {
    std::string text = std::to_string(size()) + "\n";
    for (auto& [key, object] : *this) text += key + "\n";
    return text;
  }
};
