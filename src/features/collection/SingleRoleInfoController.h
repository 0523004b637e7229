#pragma once
#include "entities/PlayerRole.h"
#include "entities/RingPassiveSkill.h"
#include "entities/RoleEquip.h"
#include "net/List.h"
#include "ui/BaseController.h"

// In which team the card counts a character's figures.
enum class SingleRoleType {
  ATTACK,  // the player's attack line-up
  NORMAL,  // in none: as the server has sent them
  DEFENT,  // the defence line-up
  OTHER,   // the one given by rIds
};

// The card of one character: the player's own, or one of another player's team. A window over the screen that opens it.
struct SingleRoleInfoController : EasyBaseController<class SingleRoleInfoView> {
  static void ShowMine(int roleId, const List<int>& team = {});  // counted in this team, or in none
  int RoleId = 0;
  SingleRoleType roleType = SingleRoleType::NORMAL;
  List<int> rIds;
  List<PlayerRole> palyerRoleList;  // all characters of her player

  // --- Of another player's
  bool isOtherPlayer = false;
  int64_t PlayerId = 0, otherLeagueId = 0;
  int otherPlayerLevel = 0;  // 0: not known
  List<RoleEquip> roleEquipList;
  List<RingPassiveSkill> ringPassskillList;  // what it was opened with; the card asks for the newest
};
