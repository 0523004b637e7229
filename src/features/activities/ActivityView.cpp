/*
 * Sets up the welfare screen. InitView takes the active activities from the player's data, sorts
 * them, lets ActivityTabs make the tabs by the kinds listed here, writes when each one runs and
 * picks the first page. Later calls of InitData load the page on show anew. JoinGuide names the
 * taps that the newbie guide can carry out here.
 */
#include "entities/PlayerExtra.h"
#include "entities/PlayerRebackAwards.h"
#include "features/activities/ActivityController.h"
#include "features/activities/ActivityTabs.h"
#include "features/activities/SortBy.h"
#include "state/GameTool.h"
#include "ui/NewbieGuideView.h"

class ActivityView : public EasyBaseView<ActivityController> {
 public:
  FIELD(ActivityTabs, tabs);
  FIELDS(ActivityPanel, panels);
  void InitView() override;
  void InitData() override {
    // The exchange returns the old value, so the first call only sets the flag and each later one
    // reloads.
    if (std::exchange(shown_, true)) tabs->LoadAnew();  // what lay over it may have been a payment
  }

 private:
  void JoinGuide();
  bool shown_ = false;
};
SCREEN(ActivityController, ActivityView, Window, PrefabAttr("Activity/Prefab_Activity", REMOTE), NoStaticTop,
       PARAM(isShowSevenDaysFirst));

namespace {
// It has to stay for as long as the tabs, which point into it. A kind without flags, such as the
// rank awards, never gets a red point.
const std::vector<ActivityTabs::Kind> kKinds{
    {ActivityControl::DAILY_SIGN_IN, "img_sign_in", {&RedPoint::hasSignIn}},
    {ActivityControl::LEVEL_AWARD, "img_level", {&RedPoint::hasLevelAward}},
    {ActivityControl::SEVEN_DAYS, "img_7days", {&RedPoint::hasSevenDaysAward}},
    {ActivityControl::HIGH_RANK_AWARDS, "img_rank"},
    {ActivityControl::FESTIVAL_GIFT, "img_holiday", {&RedPoint::hasFestivalAward}},
    {.id = ActivityControl::TYPE_回归奖励,
     .icon = "img_holiday",
     .flags = {&RedPoint::haseReturnBackRedPoint},
     .level = PlayerRebackAwards::OPEN_LEVEL},
};

std::string Time(int64_t serverMs) { return GameTool::GetNowTime(serverMs).Format("yyyy年MM月dd日 HH:mm"); }
}  // namespace

void ActivityView::InitView() {
  List<ActivityControl> rows = UserInstance::instance->playerExtra->activityList;
  // Empty entries go before the sort, which reads vorder from each row.
  rows.RemoveIf([](auto& row) { return !row || !row->isActive; });
  SortBy(rows, [](auto& row) { return row->vorder; });
  tabs->Build(rows, kKinds, panels);
  // Build sets the activity only on pages that got a tab; the others have none and are passed
  // over.
  for (const Ref<ActivityPanel>& panel : panels)
    if (const Rec<ActivityControl>& runs = panel->activity; runs && runs->startTime > 0 && runs->endTime > 0)
      panel->time->SetText(Time(runs->startTime) + "-" + Time(runs->endTime));
  // Choose returns false when the seven days have no tab, and then the screen falls back to the
  // usual first page.
  if (!GetController()->isShowSevenDaysFirst || !tabs->Choose(ActivityControl::SEVEN_DAYS)) tabs->ChooseFirst();
  JoinGuide();
}

void ActivityView::JoinGuide() {
  if (!UserInstance::Guider().IsStep(28, 0) || !NewbieGuideView::Open()) return;
  NewbieGuideView::Join(
      "activityView", this,
      {{"OnClickTabLevelAward", [](ActivityView* v) { v->tabs->Choose(ActivityControl::LEVEL_AWARD); }},
       {"OnClickCloseActivityPanel", &ActivityView::ClickBack}});
}
