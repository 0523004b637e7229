/*
 * Runs the screen that sells limited packages: one tab for each kind still running, and below it
 * the packages of the chosen kind. Each refresh goes the same way: the times are fetched and
 * stored, the tabs are built from them, and setBtnClickView then asks for the packages of one tab,
 * which initPanelView sorts and shows. btnType keeps the chosen tab through refreshes.
 */
#include "features/shop/LimitTimePackageView.h"

#include "engine/Texts.h"
#include "entities/LastingInfo.h"
#include "entities/PlayerExtra.h"
#include "features/activities/ActivityMgr.h"
#include "features/shop/LimitPackageItem.h"
#include "net/session/SessionHooks.h"
#include "requests/ReqActivity.h"
#include "state/UserInstance.h"
#include "ui/FillGrid.h"
#include "ui/Replies.h"

SCREEN(LimitTimePackageController, LimitTimePackageView,
       PrefabAttr("LimitTimePackage/Prefab_LimitTimePackageView", REMOTE));

void LimitTimePackageView::InitView() {
  // After a charge the whole round starts again, so that a bought package shows as such.
  SessionHooks::RefreshChargeScreens.Add(On(this, &LimitTimePackageView::reqLimitTimesActivity));
  btnType = GetController()->tabType;
  reqLimitTimesActivity();
}

void LimitTimePackageView::reqLimitTimesActivity() {
  ReqActivity().QueryLimitTimesActivity(On(this, &LimitTimePackageView::ShowTimes));
}
void LimitTimePackageView::ShowTimes(const List<CountDownTimes>& times) {
  ActivityMgr->refreshCountDownTimes(times);
  initTabBtns();
  setBtnClickView(btnType);
}

// --- Tabs

void LimitTimePackageView::initTabBtns() {
  // Emptied first, so that no tab of an earlier round can be chosen when its kind has run out.
  tabBtnInfoDic.clear();
  std::vector<const PackageKind*> kinds;
  for (auto& time : ActivityMgr->countDownTimes) {
    const PackageKind* kind = PackageKind::Of(PackageKind::TabOf(time->type));
    // Several times may lead to one tab, as exclusive gifts have one each; types without a kind
    // get no tab.
    if (kind && !std::ranges::count(kinds, kind)) kinds.push_back(kind);
  }
  FillGrid<Toggle>(tabGrid, tabItem, kinds, [this](Toggle& tab, const PackageKind* kind) {
    tab.SetText(kind->tab);
    tab.Object().Child("Icon")->Get<Sprite>()->SetName(std::string("icon_") + kind->icon);
    tab.parameter = kind->type;
    tabBtnInfoDic[kind->type] = &tab;
  });
}

void LimitTimePackageView::onClickTabBtn(const UiEvent& e) {
  const int type = e.source->Get<Toggle>()->Parameter<int>();
  // Ignores the tab that goes off and a press on the one already shown, so one change asks the
  // server once.
  if (e.on && type != btnType) setBtnClickView(type);
}

void LimitTimePackageView::setBtnClickView(int type) {
  type = PackageKind::TabOf(type);
  // The wished tab may be missing, as with -1 or a kind that has run out; the tab of the first
  // time left then takes its place.
  if (!tabBtnInfoDic.contains(type)) {
    if (ActivityMgr->countDownTimes.empty()) return;
    type = PackageKind::TabOf(ActivityMgr->countDownTimes[0]->type);
  }
  btnType = type;
  tabBtnInfoDic[type]->SetQuietly(true);
  ReqActivity().QueryLimitTimesActivityByType(On(this, &LimitTimePackageView::initPanelView), type);
}

// --- Packages

void LimitTimePackageView::initPanelView(List<MallRmbConfig> packages, const List<GameITN>& purchases) {
  constexpr int kInSight = 4;
  std::ranges::sort(packages, {}, [&](auto& package) {
    // False sorts before true, so an unsold package with sort 5 stands above a bought one with
    // sort 1. The id settles equal sorts.
    return std::tuple(LimitPackageItem::IsBoughtOut(*package, purchases), package->sort, package->id);
  });
  FillGrid<LimitPackageItem>(packageGrid, packageItem, packages,
                             [&](LimitPackageItem& row, const Rec<MallRmbConfig>& p) { row.init(p, purchases); });
  // Up to four packages fit without scrolling.
  scrollView->SetEnabled(packages.size() > kInSight);
}

void LimitTimePackageView::refreshLimitTimePackageView(const Rec<CountDownTimes>& over) {
  List<CountDownTimes> left;
  for (auto& time : ActivityMgr->countDownTimes)
    if (time->endTime != over->endTime) left.push_back(time);
  ActivityMgr->refreshCountDownTimes(left);
  if (left.empty()) {
    // Nothing is left to sell, so the stored end of the last package is cleared before the screen
    // closes.
    UserInstance::instance->playerExtra->lastingInfo->limitTimes = 0;
    return ClickBack();
  }
  // The tabs come first, because the kind that ran out may have been the one shown.
  initTabBtns();
  setBtnClickView(btnType);
}
