#pragma once
#include "engine/Field.h"
#include "engine/ui/Toggle.h"

// The battle settings: close-ups of bosses and of skills, and whether the characters still speak when a battle runs fast.
class BattleConfig : public Component {
 public:
  FIELD(Toggle, boss_closeup);
  FIELD(Toggle, skill_closeup);
  FIELD(Toggle, speed_roleVoice);
  Callback<> OnCloseCallback;
  void Init();
  HANDLER(OnClickBossCloseupButton);
  HANDLER(OnClickSkillCloseupButton);
  HANDLER(OnClickSpeedRoleVoiceButton);
  HANDLER(OnClickClose);
};
