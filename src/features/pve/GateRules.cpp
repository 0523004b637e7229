/*
 * Takes other features to the map of gates and offers a way on when elite tries have run out.
 * GotoFB and GoToGates both find a gate's definition and copy its season, chapter and mode into a
 * new GateSlectController, with back leading to the caller's screen.
 */
#include "features/pve/GateRules.h"

#include "config/XmlSysConfig.h"
#include "entities/GateDefine.h"
#include "entities/PlayerCareer.h"
#include "entities/VipConst.h"
#include "features/pve/GateSlectController.h"
#include "features/shop/ChargeAndVIPController.h"
#include "state/GameTool.h"
#include "state/UserInstance.h"
#include "ui/MessageController.h"
#include "ui/MsgToastController.h"
#include "ui/Open.h"

namespace ChapterHelper {
bool GotoFB(int gateId, bool isElite) {
  const Rec<PlayerCareer> career = UserInstance::PlayerCareer();
  // The gate after the last one won is still allowed: with maxGateId 12, gate 13 passes and 14 is
  // refused. Without a career just gate 1 passes.
  if (gateId > (career ? career->maxGateId : 0) + 1) return Toast("该关卡尚未解锁"), false;
  if (const Rec<GateDefine> gate = GetSingleGateDefine(gateId))
    Open<GateSlectController>([&](auto& map) {
      // In a definition chapterId is the season and sectionId the chapter, hence the crossed
      // names.
      map.isElite = isElite, map.curSeason = gate->chapterId, map.ChapterId = gate->sectionId;
      map.gatteId = gateId, map.isGoto = map.canTurnBack = true;
    });
  return true;
}

void GoToGates(bool isElite) {
  Rec<GateDefine> gate = isElite ? LastEliteChapter() : NextGate();
  // Without an open elite chapter the player is told so and led to the next ordinary gate; the
  // mode must change with it.
  if (!gate) Toast("普通关卡未通关！"), gate = NextGate(), isElite = false;
  if (gate)
    Open<GateSlectController>([&](auto& map) {
      map.isElite = isElite, map.curSeason = gate->chapterId, map.ChapterId = gate->sectionId;
      map.canTurnBack = true;
    });
}

void ResetEliteTimesOrUpgradeVip(int gateId, Callback<> reset) {
  MessageController& box = Dialog();
  const Rec<VipConst> vip = XmlSysConfig::FindVipByLevel(UserInstance::UserData()->vipLevel);
  const int used = GetEliteCopyResetTimes(gateId), left = (vip ? vip->resetElitePve : 0) - used;
  if (left > 0) {
    // The price depends on how many resets were used. With 3 allowed and 1 used, 2 are left and
    // the key is "RESET_PVE-2".
    const int price = GameTool::GetFuncMallDataByKey("RESET_PVE-" + std::to_string(used + 1));
    box.Show("次数不足", fmt::format("挑战次数已达今日上限,是否花费{}钻重置,今日可重置{}次", price, left), "重置",
             "取消", std::move(reset), {});
  } else
    box.OfferCharge("今日重置次数不足", "次数不足", "今日重置次数不足，提升VIP获得更多重置次数", "vip",
                    [] { Open<ChargeAndVIPController>(); });
}
}  // namespace ChapterHelper
