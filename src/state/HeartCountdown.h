#pragma once
#include "engine/Component.h"

// Lets the server settle the energy that has come back while the player was away. It stands beside the network root.
class HeartCountdown : public Component {
 public:
  void Awake() override;
  void OnApplicationFocus(bool back);
};
