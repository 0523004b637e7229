/*
 * Shows a daily gift for the player's VIP level above a preview of the next level's. Open works
 * out the status from Info().vipInfo and draws both rows. A claim goes straight to the server, or
 * through a dialog when advertisements are open, and each path ends in Receive. That stores the
 * new vipInfo before Open draws again, or the gift would still look ready.
 */
#include "config/XmlSysConfig.h"
#include "entities/Vip.h"
#include "entities/VipConst.h"
#include "features/activities/ActivityItem.h"
#include "features/activities/ActivityPanel.h"
#include "requests/ReqActivity.h"
#include "state/GameTool.h"
#include "state/GlobalManager.h"
#include "state/TimeConfig.h"
#include "ui/Awards.h"
#include "ui/MessageItemController.h"

namespace {
// The day's gift for the player's VIP level, and what the next level would give.
class VipGift : public ActivityPanel {
 public:
  FIELD(ActivityItem, vipItemTop);
  FIELD(ActivityItem, vipItemBottom);
  void Open() override;

 private:
  void OnClickTopVipAwardItem();
  void Receive(int64_t recordId, bool show);
  static void ShowGift(ActivityItem& row, const VipConst& level, int status, Callback<int> claim);
};
COMPONENT(VipGift);

// The gift counts as taken only if both the day and the level agree. Who took it today at level 2
// and then rose to 3 can take the gift of level 3 as well.
int StatusOf(const Vip& vip, int level) {
  if (UserInstance::UserData()->vipLevel == 0) return Award::CANNOT_GET;
  const bool today = GameTool::GetNowTime(vip.receiveDailyVipTime).Date() == TimeConfig::GetServerTime().Date();
  return today && vip.receiveDailyVipLevel == level ? Award::ALEADY_GET : Award::CAN_GET;
}

void VipGift::ShowGift(ActivityItem& row, const VipConst& level, int status, Callback<int> claim) {
  auto pack = New<AwardPack>();
  pack->id = level.vipLevel, pack->status = status;
  pack->awards = AwardText::stringToAwardList(level.vipDailyBonusInfo);
  row.InitItem("VIP" + std::to_string(level.vipLevel) + "专属", "立即领取", "", pack, claim);
}

void VipGift::Open() {
  // At level 0 the gift of level 1 is shown. StatusOf looks at the real level, so it cannot be
  // taken and the row leads to charging.
  const int level = std::max(1, UserInstance::UserData()->vipLevel);
  const Rec<VipConst> current = XmlSysConfig::FindVipByLevel(level), next = XmlSysConfig::FindVipByLevel(level + 1);
  if (!current) return;
  const int status = StatusOf(Info().vipInfo ? *Info().vipInfo : Vip(), level);
  auto charge = [] { GlobalManager::GoToCharget(); };
  ShowGift(*vipItemTop, *current, status, On(this, &VipGift::OnClickTopVipAwardItem));
  if (status == Award::CANNOT_GET) vipItemTop->ShowWay("充值", charge);
  Points().hasVipDaliyAward = status == Award::CAN_GET;
  // After the last level there is no next one, and the lower row is hidden.
  vipItemBottom->Object().SetActive(!!next);
  if (!next) return;
  // A preview only: it has no claim, and its button leads to charging.
  ShowGift(*vipItemBottom, *next, Award::CANNOT_GET, {});
  vipItemBottom->ShowWay("充值", charge);
}

void VipGift::OnClickTopVipAwardItem() {
  if (!ADPlayHelper::IsOpen()) return Receive(0, true);
  const Rec<VipConst> level = XmlSysConfig::FindVipByLevel(UserInstance::UserData()->vipLevel);
  // The first callback takes the gift plainly, with 0 for the record. The second plays an
  // advertisement and passes on the record it yields.
  GlobalManager::instance->messageItemController->ShowDoubleAward(
      AwardText::stringToAwardList(level->vipDailyBonusInfo), On(this, [this] { Receive(0, false); }), On(this, [this] {
        ADPlayHelper::CallPlayAD(AdConfig::TYPE_VIP_DOUBLE_AD,
                                 On(this, [this](int64_t record) { Receive(record, true); }));
      }));
}

void VipGift::Receive(int64_t recordId, bool show) {
  auto keep = [](const Rec<Vip>& vip) { Info().vipInfo = vip; };
  ReqActivity().ReceiveDailyVip(On(this, keep,
                                   [this, show](const Rec<Vip>&, const List<Award>& awards) {
                                     Open();
                                     // After the plain choice in the dialog the awards are not
                                     // shown again, since the dialog was already given them.
                                     if (show) ShowAwards(awards);
                                   }),
                                recordId);
}
}  // namespace
