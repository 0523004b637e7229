#pragma once
#include "engine/Component.h"
#include "engine/Field.h"
#include "engine/ui/Widget.h"

// The first thing that a player sees: the splash picture fades in while his settings are applied. Where the channel asks
// for it, he must accept the agreement before the game begins.
class BeginScenceInit : public Component {
 public:
  FIELD(Widget, texture);       // the splash picture
  FIELD(Transform, privacyGo);  // the consent screen

  void Start() override { StartRoutine(Boot()); }

 private:
  Routine Boot();
};
