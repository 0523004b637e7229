#pragma once
#include "engine/Component.h"
#include "engine/Field.h"

// A doll that stands there in a pose.
class PosedDoll : public Component {
 public:
  VALUE(int, figure, 1);
  VALUE(std::string, pose, "f_Idle");
  VALUE(std::string, look, "");  // what differs from her usual look: "hair=#f7c75a;holdR="

  void Awake() override;
};
