#pragma once
#include "engine/ui/Label.h"

struct PlayerRoleAttr;

// Tells for a moment what a character has gained by a step.
class RoleLevelUpPanel : public Component {
 public:
  FIELD(Label, lbTitle);
  FIELDS(Label, lbAttribute);  // attack, defence, speed, hit points; and hit, dodge, critical and its resistance
  HANDLER(OnClickClose);

  void InitPanel(int level, const PlayerRoleAttr& gains);
  void InitStrongPanel(int level, const PlayerRoleAttr& gains);
  void InitLionUpPanel(const PlayerRoleAttr& gains);

 private:
  void Open(const std::string& title, const PlayerRoleAttr& gains);
  Routine CloseSoon();
};
