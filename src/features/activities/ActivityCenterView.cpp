/*
 * Shows the active activities as tabs, with those first that were asked for or have something to
 * take. InitView filters and sorts the player's list, builds the tabs from it, writes the times on
 * the panels and then queries the full activity data; the first tab is chosen from a callback of
 * that query.
 */
#include "entities/PlayerExtra.h"
#include "features/activities/ActivityCenterController.h"
#include "features/activities/ActivityTabs.h"
#include "features/activities/SortBy.h"
#include "requests/ReqActivity.h"
#include "state/GameTool.h"
#include "state/Global.h"

class ActivityCenterView : public EasyBaseView<ActivityCenterController> {
 public:
  FIELD(ActivityTabs, tabs);
  FIELDS(ActivityPanel, panels);
  void InitView() override;
  void InitData() override { tabs->ShowAgain(); }  // what lay over it may have changed what it shows
  void ClickBack() override;

 private:
  List<ActivityControl> InOrder() const;
};
SCREEN(ActivityCenterController, ActivityCenterView, Window, PrefabAttr("ActivityCenter/Prefab_ActivityCenter", REMOTE),
       NoStaticTop, PARAM(id));

namespace {
using A = ActivityControl;
// Ties an activity's id to its icon and the red points that announce it. HasNews looks ids up
// here, so one without an entry has no news.
const std::vector<ActivityTabs::Kind> kKinds{
    {A::TYPE_开服基金, "fund_icon", {&RedPoint::hasFundAward}},
    {A::TYPE_充值有礼, "recharge2_icon", {&RedPoint::hasTotalChargeAward}},
    {A::TYPE_消费返利, "consume_icon", {&RedPoint::hasTotalCostAward}},
    {A::TYPE_充值福利, "recharge_icon"},
    {A::TYPE_VIP福利, "vip_icon", {&RedPoint::hasVipDaliyAward}},
    {A::TYPE_橙色角色, "role_icon", {&RedPoint::hasNewRoleAward}},
    {A::TYPE_掉落翻倍, "double_icon", {&RedPoint::newDropActivity}},
    {A::TYPE_节日活动, "exchange_icon", {&RedPoint::hasExchangeAward}},
    {A::TYPE_邀请奖励, "invitation", {&RedPoint::hasInvitationAward, &RedPoint::haseGraduationRedPoint}},
    {A::TYPE_充值回馈, "recharge2_icon", {&RedPoint::hasChargeGet}},
    {A::TYPE_充值登陆, "recharge2_icon", {&RedPoint::hasChargeSign}},
    {A::TYPE_仙境礼包, "recharge3_icon", {&RedPoint::hasFairlyBag}, false},
    {A::TYPE_人间礼包, "recharge3_icon", {&RedPoint::hasPeopleBag}, false},
    {A::TYPE_直冲礼包, "recharge3_icon"},
};
// InOrder leaves these out while charging is not to be shown. A new kind that is about paying has
// to be added here as well as above.
constexpr int kForCharging[] = {A::TYPE_充值有礼, A::TYPE_VIP福利,  A::TYPE_充值福利, A::TYPE_充值回馈,
                                A::TYPE_充值登陆, A::TYPE_人间礼包, A::TYPE_仙境礼包, A::TYPE_直冲礼包};

bool HasNews(int id) {
  const auto kind = std::ranges::find(kKinds, id, &ActivityTabs::Kind::id);
  return kind != kKinds.end() && ActivityTabs::HasNews(*kind);
}
}  // namespace

// Those with something to take come first, the last of them foremost; before all comes the one that was asked for.
List<ActivityControl> ActivityCenterView::InOrder() const {
  List<ActivityControl> rows = UserInstance::instance->playerExtra->activityList;
  rows.RemoveIf([](auto& row) {
    return !row || !row->isActive || row->vtype != 2 ||
           (!Global->ShowCharge() && std::ranges::count(kForCharging, row->id));
  });
  // Each sort builds on the one before, so SortBy has to keep the order of equal rows. Take A, B,
  // C, D by vorder, with news for B and D, and C asked for: the news sort gives B, D, A, C, the
  // reversal D, B, A, C, and the last sort C, D, B, A.
  SortBy(rows, [](auto& row) { return row->vorder; });
  SortBy(rows, [](auto& row) { return !HasNews(row->id); });
  // Reverses only the leading run of rows with news; the end of that run is the first row without
  // any.
  std::reverse(rows.begin(), std::ranges::find_if_not(rows, [](auto& row) { return HasNews(row->id); }));
  // If no row has the id that was asked for, all keys are equal and the order stands.
  SortBy(rows, [id = GetController()->id](auto& row) { return row->id != id; });
  return rows;
}

void ActivityCenterView::InitView() {
  tabs->Build(InOrder(), kKinds, panels);
  for (const Ref<ActivityPanel>& panel : panels)
    if (panel->activity)
      panel->time->SetText(GameTool::GetActivityDisplayTime(panel->activity->startTime, panel->activity->endTime));
  // An empty answer leaves the stored information as it was.
  auto keep = [](const Rec<FullActivityInfo>& info) {
    if (info) UserInstance::instance->playerExtra->fullActivityInfo = info;
  };
  ReqActivity().QueryFullActivity(On(this, keep, [this] { tabs->ChooseFirst(); }));
}

void ActivityCenterView::ClickBack() {
  // Copied first, because the base's ClickBack may close the screen and take the controller with
  // it. After that call only this local copy is used.
  const Callback<> left = GetController()->callback;
  EasyBaseView::ClickBack();
  left();
}
