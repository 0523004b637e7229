/*
 * Moves everything the login delivered into the shared player state, then resets what is kept per
 * player and rebuilds the hub's button list. The user data must be set beforehand, because that
 * list compares the player's level with each row. The extra data and its lasting info must be
 * present, as both are read without a test.
 */
#include "state/PlayerArrives.h"

#include "config/XmlSysConfig.h"
#include "entities/GameWorldConfig.h"
#include "entities/LastingInfo.h"
#include "entities/LeagueDyamicInfo.h"
#include "entities/OpenLevelDefine.h"
#include "entities/PlayerCareer.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerGuide.h"
#include "state/Global.h"
#include "state/UserInstance.h"

namespace {
constexpr int kLeague = 220;

// The hub's buttons that open while a newcomer plays, and the league's, whenever that opens.
void InitOpenFunction() {
  auto& buttons = UserInstance::instance->funcBtnList;
  // Emptied first, so that a repeated call does not list the buttons twice.
  buttons.clear();
  auto add = [&](const OpenLevelDefine& row) {
    // For a row of level 12 and a player of level 9 the entry is 12, false and the row's ico:
    // closed buttons are listed too.
    buttons.push_back({row.level, UserInstance::UserData()->level >= row.level, row.ico});
  };
  for (auto& row : XmlSysConfig::OpenLevelDefineList())
    if (row->level >= 1 && row->level <= 20) add(*row);
  if (auto league = XmlSysConfig::ShowOpenLeavelDefineById(kLeague)) add(*league);
}
}  // namespace

void PlayerArrives(const Rec<PlayerExtra>& extra, const Rec<LeagueDyamicInfo>& league) {
  UserInstance& me = *UserInstance::instance;
  me.playerExtra = extra, me.leagueDyamicInfo = league;
  UserInstance::SetPlayerCareer(extra->career);
  UserInstance::SetPlayerGuide(extra->playerGuide);
  Global->gameWorldConfig = extra->gameWorldConfig;
  me.packCache.clear();
  me.isFirstGetFighting = true;
  UserInstance::SetFightingText();
  RedPoint::ResetRedPointData();
  RedPoint::SetRedPointData(extra->lastingInfo->redPointInfo);
  me.isShowActivity = me.isShowActivityCenter = false;
  InitOpenFunction();
}
