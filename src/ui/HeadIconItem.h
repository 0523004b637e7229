#pragma once
#include "net/List.h"
#include "ui/FramedIcon.h"

struct PlayerRole;

// The head of a character, an NPC or a monster; its frame's colours tell the grade. With a tap area on it, tapping it
// shows her tips:
//   <headIconItem field="head" size="68" marks="true"><TapArea/></headIconItem>       head->SetHeadIcon(role->roleId);
class HeadIconItem : public FramedIcon {
 public:
  HeadIconItem() { frameName = "sheadframe_"; }

  void SetHeadIcon(int roleId);             // by the player's own character, or by the table
  void SetHeadIcon(int roleId, int phase);  // of that grade
  void SetNpcHeadIcon(int roleId);
  void setMonsterHeadIcon(int monsterId, int phase);  // of the league
  void SetHeadPlusIcon(int roleId, int headPlus) { SetTextureIcon(roleId, headPlus); }
  void SetTextureIcon(int roleId, int headPlus);  // the picture alone; headPlus is a special one
  // Members of bonds: without colours when they aren't in the team, or haven't grown enough for that bond; false then.
  void SetHeadIcon(int roleId, int phase, bool isInTeam);
  bool SetRelationShipHeadIcon(int relationId, int roleId, bool isInTeam);
  bool SetHeadIconForRelationShip(int relationId, int roleId, const List<PlayerRole>& playerRoleList, bool isInTeam);

  static int GetIndexByPhase(int roleId, int phase);  // the colours of a grade: 1 to 8, 0 beyond the last

 private:
  void ResetOnPress(int roleId);
};
