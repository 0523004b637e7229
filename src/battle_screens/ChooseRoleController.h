#pragma once
#include "battle/BattleTypes.h"
#include "ui/BaseController.h"

struct PvpFightInfo;

// An older screen before battles, which several features still open with the kind of battle and its opponent. Whoever
// opens it says what its button starts; without that it can't be pressed.
//   Open<ChooseRoleController>([&](auto& team) { team.executeType = type, team.start = [] { … }; });
struct ChooseRoleController : EasyBaseController<class ChooseRoleView> {
  int gateId = 0;
  bool common = false;   // the gate's normal mode, else the elite one
  bool hanging = false;  // chooses the start button's text
  RoleExecuteType executeType = RoleExecuteType::NONE;
  Rec<PvpFightInfo> fighterInfo;
  int pvpRecordId = -1;  // of a revenge or a replay
  Callback<> start;

  void DoinitBack(Rec<BaseModel> back) override;
};
