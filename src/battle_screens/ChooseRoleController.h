#pragma once
#include "battle/BattleTypes.h"
#include "entities/Records.h"
#include "ui/BaseController.h"

// An older screen before battles, which several features still open with the kind of battle and its opponent.
struct ChooseRoleController : EasyBaseController<class ChooseRoleView> {
  int gateId = 0;
  bool common = false;   // the gate's normal mode, else the elite one
  bool hanging = false;  // chooses the start button's text
  RoleExecuteType executeType = RoleExecuteType::NONE;
  Rec<PvpFightInfo> fighterInfo;
  int pvpRecordId = -1;  // of a revenge or a replay

  void DoinitBack(Rec<BaseModel> back) override;
};
