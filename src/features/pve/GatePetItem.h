#pragma once
#include "engine/Field.h"
#include "engine/ui/Label.h"
#include "engine/ui/UITexture.h"

struct PetConfig;

// A wild pet that stands at a gate, and how long it will stay.
class GatePetItem : public Component {
 public:
  FIELD(Label, timeLabel);
  OPTIONAL(UITexture, headIcon);
  OPTIONAL(SceneObject, isBoss);
  void Init(int64_t refreshTime, const Rec<PetConfig>& pet);  // 0: it waits for the guide
};
