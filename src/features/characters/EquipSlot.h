#pragma once
#include "engine/Template.h"
#include "ui/FramedIcon.h"

struct RoleConfig;
struct RoleEquipConf;

// One of the six pieces that a character wears. Its frame's colours tell its level.
//   <equipSlot field="equpment" size="72" param="1"><label field="lvLabel" at="0,-36" style="caption"/></equipSlot>
class EquipSlot : public FramedIcon {
 public:
  OPTIONAL(Label, lvLabel);
  EquipSlot() { frameName = "headframe_"; }

  void Show(const RoleConfig& role, int type, int level);  // level 0: nobody wears it
  void Show(int type, int level);                          // of the league's guardian, kinds 7 to 10
  static int LevelOf(int roleId, int type);                // of the player's character; 0: she has none
  static Rec<RoleEquipConf> RowOf(int roleId, int type);   // what it gives, and what its next level takes

 private:
  void Show(const std::string& picture, int level);
};
