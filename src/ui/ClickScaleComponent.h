#pragma once
#include "engine/Field.h"

// Makes what it stands on a little smaller while it is pressed.
class ClickScaleComponent : public Component {
 public:
  VALUE(float, duration, 0.08f);
  void Start() override;
};
