#pragma once
#include <functional>
#include <string>

#include "engine/Callback.h"
#include "engine/SceneObject.h"

// Templates of the content catalog, by their key. One that is already loaded is handed over at once, another in a later
// frame, none when there is no such template.
struct RemoteTemplates {
  using Done = Callback<Rec<SceneObject>>;
  static void Load(const std::string& key, Done done);
  static void SetSource(std::function<void(const std::string& key, Done done)> source);  // for tests; none: the store
};
