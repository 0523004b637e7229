/*
 * Handles robbing on the compound screen: the robberies left today, the lock that protects the
 * player's pieces, and the search for opponents. A click on the lock first asks in a dialog; the
 * request follows on consent, and ShowLock redraws from the user data after the answer. Both the
 * ordinary search and the guided one end in OpenRobScreen.
 */
#include "config/XmlSysConfig.h"
#include "entities/DailyInfo.h"
#include "entities/ItemBase.h"
#include "entities/Mall.h"
#include "entities/PlayerExtra.h"
#include "entities/PvpFightInfo.h"
#include "entities/PvpSearch.h"
#include "entities/TinyPlayerRole.h"
#include "entities/VipConst.h"
#include "features/collection/CompoundView.h"
#include "features/pvp/robbing/RobPlayerController.h"
#include "features/shop/GoodsAttributeController.h"
#include "requests/ReqGuide.h"
#include "requests/ReqPack.h"
#include "requests/ReqPvpSearch.h"
#include "state/UserInstance.h"
#include "ui/MessageController.h"
#include "ui/MsgToastController.h"
#include "ui/Open.h"

// Pieces can be robbed. A lock protects the player's own: each robbery that succeeds costs him one instead of a piece.

namespace {
constexpr int kGuidedPiece = 3201;

// The daily maximum, plus those bought and those the VIP level adds, less those used. If the
// maximum were 10, then 2 bought, 3 from VIP and 12 used would leave 3. A level without a row adds
// nothing.
int RobsLeft() {
  const DailyInfo& today = *UserInstance::instance->playerExtra->dailyInfo;
  const Rec<VipConst> vip = XmlSysConfig::FindVipByLevel(UserInstance::UserData()->vipLevel);
  return DailyInfo::ROB_COUNT_MAX + today.robBuyCount + (vip ? vip->pvpRevenge : 0) - today.robCount;
}
}  // namespace

void CompoundView::ShowRobCount() {
  // Zero and less look the same: a grey icon and no text.
  const int left = RobsLeft();
  robIcon->SetName(left > 0 ? "rob" : "rob_gray");
  label_Rob->SetText(left > 0 ? "可抢次数:[FF0000]" + std::to_string(left) : "");
}

// --- The lock

void CompoundView::ShowLock() {
  lockButton->SetSprite(UserInstance::UserData()->itemLockState ? "open the protection" : "shut down the protection");
  label_Lock->SetText(UserInstance::GetCountInPack(ItemBase::LOCK_ITEM_ID));
}

void CompoundView::OnClickOpenProtectedButton() {
  // The open state is asked first, so that a player who has run out of locks can still close the
  // protection. Only then does the number of locks decide between buying and opening.
  if (UserInstance::UserData()->itemLockState)
    Dialog().Show("确认关闭", "关闭保护后，当别人抢夺胜利后不会消耗你的锁来保护!", "确认", "取消",
                  On(this, &CompoundView::CloseItemLock), {});
  else if (!UserInstance::GetCountInPack(ItemBase::LOCK_ITEM_ID))
    Dialog().Show("确认开启", "你的锁已经消耗完了，快去购买一些吧! 不然无法开启保护盾!", "购买锁", "知道了",
                  On(this, &CompoundView::BuyLocks), {});
  else
    Dialog().Show("确认开启", "开启保护盾,当别人抢夺胜利后将会消耗一个锁,保护你的物品", "确认", "取消",
                  On(this, &CompoundView::OpenItemLock), {});
}

void CompoundView::CloseItemLock() {
  // The lock is redrawn after a failure as well, since ShowLock reads the state and does not rely
  // on the answer.
  ReqPack().CloseItemLock(On(this, [this](bool closed) {
    Toast(closed ? "关闭保护锁成功！！" : "关闭保护锁失败！！");
    ShowLock();
  }));
}
void CompoundView::OpenItemLock() {
  ReqPack().OpenItemLock(On(this, [this](bool opened) {
    Toast(opened ? "恭喜你开启保护锁成功！！" : "开启保护锁失败！！");
    ShowLock();
  }));
}
void CompoundView::BuyLocks() {
  // Locks are sold only while the mall has an offer for them; otherwise the player is told so.
  const Rec<Mall> locks = UserInstance::instance->playerExtra->mallInfo.Find(
      [](auto& offer) { return offer->goodsId == ItemBase::LOCK_ITEM_ID; });
  if (!locks) return Dialog().Show("该商品已下架");
  GlobalManager::instance->goodsAttributeController->Show(locks, GoodsAttributeController::LOCKS,
                                                          On(this, &CompoundView::ShowLock));
}

// --- Robbing

void CompoundView::GoToRobplayerUI(int goodsId) {
  // The callback carries goodsId along, because the rob screen needs it together with the answer.
  ReqPvpSearch().Search(
      On(this, [this, goodsId](bool isOpen, const Rec<PvpSearch>& found) { OpenRobScreen(isOpen, found, goodsId); }),
      goodsId);
}

void CompoundView::OpenRobScreen(bool isOpen, const Rec<PvpSearch>& found, int goodsId) {
  // Without a result the player stays on this screen.
  if (!found) return;
  Open<RobPlayerController>([&](auto& rob) {
    rob.playerList = found->fightInfo, rob.isOpen = isOpen, rob.goodsId = goodsId;
    rob.type = buttonCateg, rob.index = curIndex;
  });
}

// The guide's victim is a weak one.
void CompoundView::GuiderClickRob() {
  ReqGuide().RobView(On(this, [this](bool isOpen, const Rec<PvpSearch>& found) {
    // Only the first opponent is rewritten, the others stay as found. An empty list has no first
    // one to touch.
    if (found && !found->fightInfo.empty()) {
      PvpFightInfo& victim = *found->fightInfo[0];
      victim.level = 5, victim.fighting = 1054, victim.list.clear();
      for (int id : {1, 5, 10}) {
        auto role = New<TinyPlayerRole>();
        // Each of the three gets a third of 1054 in whole numbers, 351.
        role->roleId = static_cast<int16_t>(id), role->level = 5, role->fighting = victim.fighting / 3;
        victim.list.push_back(role);
      }
    }
    OpenRobScreen(isOpen, found, kGuidedPiece);
  }));
}
