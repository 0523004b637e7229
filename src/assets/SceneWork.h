#pragma once
#include "engine/Component.h"

// The host of loads that belong to the scene: the next scene ends them.
class SceneWork : public Component {
 public:
  static void Start(Routine routine);
};
