/*
 * Shows the announcement of limited packages and leads on to the screen that sells them. InitView
 * picks the panel by packageType: after a battle it shows only a text and a countdown, while the
 * other two types end in ShowPackage, with a package handed over or asked from the server.
 * ShowPackage then fetches the current times to count down to that package's own end.
 */
#include "engine/Texts.h"
#include "engine/ui/Label.h"
#include "entities/LastingInfo.h"
#include "entities/PlayerExtra.h"
#include "features/activities/ActivityMgr.h"
#include "features/shop/LimitPackageItem.h"
#include "features/shop/LimitTimeActivityTipsController.h"
#include "features/shop/LimitTimePackageController.h"
#include "net/session/PushedData.h"
#include "requests/ReqActivity.h"
#include "state/UserInstance.h"
#include "ui/Countdown.h"
#include "ui/Open.h"
#include "ui/UIManager.h"

class LimitTimeActivityTipsView : public EasyBaseView<LimitTimeActivityTipsController> {
 public:
  FIELD(SceneObject, limitPanel);
  FIELD(SceneObject, pushPanel);
  FIELD(Label, packageName);
  FIELD(Label, price);
  FIELD(AwardStrip, packageAwards);
  FIELD(Label, countDown);
  FIELD(Label, description);

  void InitView() override;
  HANDLER(onClickGoToLimitTimesView);

 private:
  void ShowPackage(const Rec<MallRmbConfig>& package);
};
SCREEN(LimitTimeActivityTipsController, LimitTimeActivityTipsView, Window, Repeats,
       PrefabAttr("LimitTimePackage/Prefab_LimitTimeActivityTipsView", REMOTE), NoStaticTop, PARAM(packageType));

namespace {
using Tips = LimitTimeActivityTipsController;
constexpr const char* winTips = "你真棒，打败了对手，恭喜你获得Quenna姐姐的胜利祝福，快去获得金币，体力祝福宝箱吧";
constexpr const char* failTips = "失败了，不要害怕，Quenna姐姐给与你祝福，快去获取战力，角色，星座祝福宝箱";
constexpr const char* roleTips = "恭喜获得全新角色，Quenna赠送你超值升级礼包！只会出现1次，关闭后可以在限时礼包中查看";

void OpenPushed(const Rec<MallRmbConfig>& package) {
  Open<Tips>([&](auto& tips) { tips.packageType = Tips::GAME_PUSH, tips.mallRmbConfig = package; });
}
// Made at program start, so that a package pushed by the server opens this screen through
// OpenPushed.
const PushedData gifts([](PushDefault& pushes) { pushes.PushGmLimitGift(&OpenPushed); });
}  // namespace

void LimitTimeActivityTipsView::InitView() {
  const Tips& opened = *GetController();
  const auto& lasting = UserInstance::instance->playerExtra->lastingInfo;
  // The pushed package counts as announced once this screen opens, whichever type it was opened
  // for.
  if (lasting) lasting->hasGmLimitPush = false;
  const bool isLimit = opened.packageType == Tips::LIMIT_TIME;
  if (lasting) Countdown::Until(countDown, lasting->limitTimes);  // to the end of the last package
  limitPanel->SetActive(isLimit), pushPanel->SetActive(!isLimit);
  const auto show = On(this, &LimitTimeActivityTipsView::ShowPackage);
  if (isLimit) description->SetText(opened.isWin ? winTips : failTips);
  else if (opened.packageType == Tips::ROLE_UPGRADE) ReqActivity().QueryRoleUpgradeLimitPackage(show);
  else if (opened.mallRmbConfig) ShowPackage(opened.mallRmbConfig);
  else ReqActivity().QueryGmPushLimitPackage(show);
}

void LimitTimeActivityTipsView::ShowPackage(const Rec<MallRmbConfig>& package) {
  // The server may have no package to offer; the panel then stays as it is.
  if (!package) return;
  // An exclusive gift brings its own text; every other package gets the one about a new character.
  description->SetText(package->type == MallRmbConfig::TYPE_EXCLUSIVE_GIFT ? package->extral : roleTips);
  packageName->SetText(NameOf(*package));
  price->SetText(fmt::format("￥{}", package->price));
  packageAwards->Show(package->award);
  auto count = [this, package](const List<CountDownTimes>& times) {
    // Must come before CountDownOf, which searches the times stored here. If the package has no
    // entry among them, the countdown begun in InitView runs on.
    ActivityMgr->refreshCountDownTimes(times);
    if (const Rec<CountDownTimes> own = CountDownOf(*package))
      Countdown::Until(countDown, Texts::ParseOr<int64_t>(own->endTime, 0));
  };
  ReqActivity().QueryLimitTimesActivity(On(this, count));
}

void LimitTimeActivityTipsView::onClickGoToLimitTimesView() {
  auto packages = New<LimitTimePackageController>();
  // Packages of new characters and pushed ones lie under this tab, which exclusive gifts share.
  // After a battle tabType stays -1, and the shop picks the first tab it has.
  if (GetController()->packageType != Tips::LIMIT_TIME) packages->tabType = MallRmbConfig::TYPE_UPGRADE_ROLE;
  UIManager::ToNextMudelRemoveBefore(packages);
}
