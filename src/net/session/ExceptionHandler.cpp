/*
 * Turns a failure's code into a toast, a dialog or an offer to buy. HandleMoreException picks the
 * reaction, and helpers that need an id read it from the front of the failure's info. A helper
 * that cannot react returns false before it has shown anything, and this result goes back to the
 * caller, who then shows the plain text.
 */
#include "net/session/ExceptionHandler.h"

#include <fmt/format.h>

#include "config/XmlSysConfig.h"
#include "engine/Texts.h"
#include "entities/BizException.h"
#include "entities/DailyInfo.h"
#include "entities/HouseItem.h"
#include "entities/ItemBase.h"
#include "entities/VipConst.h"
#include "net/Log.h"
#include "net/ManagedException.h"
#include "net/session/ServerObjectView.h"
#include "net/session/SessionHooks.h"
#include "state/Global.h"
#include "state/UserInstance.h"
#include "ui/MessageController.h"
#include "ui/MsgToastController.h"
#include "ui/ScreenHooks.h"

namespace {
// The server names what a failure is about at the beginning of its info.
std::optional<int> FirstNumber(const BizException& failure) {
  // "12,3" gives 12; without a field there is no number.
  auto fields = Texts::Split(failure.info, ",");
  return fields.empty() ? std::nullopt : Texts::Parse<int>(fields[0]);
}

bool SayItem(const BizException& failure, std::string_view after) {
  auto id = FirstNumber(failure);
  if (!id) return false;
  Rec<ItemBase> item = Global->GetItemBaseById(*id);
  // An id that finds no item still counts as handled: the toast then carries the text without a
  // name.
  Toast((item ? item->name : "") + std::string(after));
  return true;
}

bool SayFurniture(const BizException& failure, std::string_view before, std::string_view after) {
  auto id = FirstNumber(failure);
  if (!id) return false;
  Rec<HouseItem> item = Global->GetHouseItem(*id);
  Toast(std::string(before) + (item ? item->name : "") + std::string(after));
  return true;
}

void OfferVip(const std::string& level) {
  std::string text = "VIP等级达到" + level + "级开放";
  auto open = [] { SessionHooks::OpenCharge(SessionHooks::CHARGE); };
  if (SessionHooks::SweepWantsAd()) Dialog().ShowADSweep("", text, open, {}, true);
  else Dialog().Show("", text, "查看VIP", "取消", open, {});
}

bool OfferGateReset(const BizException& failure) {
  auto gate = FirstNumber(failure);
  // Both tests come before the dialog, so a false result means that the player has seen nothing
  // yet.
  if (!gate || !SessionHooks::GatesAreCurrent()) return false;
  Dialog().Show("次数不足", "挑战次数已达今日上限，\n花费钻石重置", "重置", "取消",
                [gate] { SessionHooks::ResetEliteTime(*gate); }, {});
  return true;
}
}  // namespace

void ExceptionHandler::OfferEnergy(const std::string& question, const std::string& button) {
  const Rec<DailyInfo> today = UserInstance::DailyInfo();
  const Rec<VipConst> vip = today ? XmlSysConfig::FindVipByLevel(UserInstance::UserData()->vipLevel) : nullptr;
  // Without today's record or a VIP row no limit is known, and the purchase is offered. With
  // buyEnergy 3, a player who has bought twice is asked; after the third time he is sent to the
  // VIP screen.
  if (!vip || today->buyEnergyTimes < vip->buyEnergy)
    return Dialog().Show("", question, button, "取消", [] { ScreenHooks::buyEnergy(); }, {});
  const std::string usedUp = "今日购买体力次数已耗尽";
  Dialog().OfferCharge(usedUp, "体力不足", usedUp + "，提升VIP获得更多购买次数", "查看VIP",
                       [] { SessionHooks::OpenCharge(SessionHooks::VIP); });
}

bool ExceptionHandler::HandleMoreException(const BizException& failure) {
  switch (failure.code) {
    case ExceptionInfo::LocalBizException:
    case 99888:  // the server chose the text
      Toast(failure.info);
      return true;
    case 10019:
      SessionHooks::StopAutoBattle();
      OfferEnergy();
      return true;
    // Here info is the level itself: "5" gives "VIP等级达到5级开放".
    case 10035: OfferVip(failure.info); return true;
    case 31007: return OfferGateReset(failure);
    case 10500:
      Dialog().Show("提示", "与服务器网络已断开，点击确定重新连接", [] { ServerObjectView::DoReconnectServer(); }, {});
      return true;
    case 20003: return SayItem(failure, "数量不足");
    case 120005: return SayFurniture(failure, "", "位置冲突，请放入仓库后从新放入试试");
    case 120009: return SayFurniture(failure, "悬挂物", "位置错误，请放入仓库后从新放入试试");
    case 201956:
      if (SessionHooks::MineWarOpen())
        Dialog().Show("战斗胜利", "守护BOSS已被击败，是否前往下一阶段", "前往", "取消",
                      [] { SessionHooks::GotoNextPhase(); }, {});
      // True even while the mine war is closed: then nothing is shown at all, not even the plain
      // text.
      return true;
    default: Log::b(fmt::format("{} {}", failure.code, failure.info)); return false;
  }
}
