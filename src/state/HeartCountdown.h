#pragma once
#include "engine/Component.h"

// Lets the server settle the energy that has come back while the player was away. A template carries it.
class HeartCountdown : public Component {
 public:
  void Awake() override;
  void OnApplicationFocus(bool back);
};
