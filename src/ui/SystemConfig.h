#pragma once
#include "engine/Field.h"
#include "engine/ui/Toggle.h"

// The system settings of this device: music, sound effects, how fine the pictures are and how many come in a second.
class SystemConfig : public Component {
 public:
  FIELD(Toggle, sprite_music);
  FIELD(Toggle, sprite_musicEff);
  FIELDS(Toggle, graphic);  // of these and the next ones each stands for its parameter
  FIELDS(Toggle, frameRate);
  Callback<> OnCloseCallback;

  void Init();  // shows what is stored
  HANDLER(OnClickMusicButton);
  HANDLER(OnClickMusicEffectButton);
  HANDLER(OnClickGraphic, const UiEvent& e);
  HANDLER(OnClickFrameRate, const UiEvent& e);
  HANDLER(OnClickClose);
};
