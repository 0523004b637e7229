#pragma once
#include "engine/ui/Label.h"

// Shows on its object's label how many frames a second the game makes, measured twice a second.
class ShowFPS : public Component {
 public:
  void Update() override;

 private:
  int frames_ = 0;
  double since_ = 0;
};
