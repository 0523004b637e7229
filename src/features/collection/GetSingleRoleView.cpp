#include "features/collection/GetSingleRoleView.h"

#include "engine/Clock.h"
#include "engine/PerRun.h"
#include "engine/Tween.h"
#include "features/activities/ActivityMgr.h"
#include "features/shop/LimitTimeActivityTipsController.h"
#include "net/session/SessionHooks.h"
#include "state/Global.h"
#include "state/UserInstance.h"
#include "ui/NewbieGuideView.h"
#include "ui/Open.h"
#include "ui/UIManager.h"

namespace {
SCREEN(GetSingleRoleConroller, GetSingleRoleView, Repeats, PrefabAttr("GetSingleRole/Prefab_GetSingleRole", REMOTE),
       NoStaticTop, PARAM(type), PARAM(petAward));

constexpr double kClosesAnyway = 3.5;  // seconds after which a tap goes on, whatever has not come yet
constexpr int kRadarLesson = 16;       // its steps show the pet themselves

PerRun<Ref<GetSingleRoleView>> last;

const bool registered = SessionHooks::ShowNewRole.Set(
    [](int cardId) { OpenWindow<GetSingleRoleConroller>([cardId](auto& show) { show.RoleId = cardId; }); });
}  // namespace

Ref<GetSingleRoleView> GetSingleRoleView::Instance() { return *last; }

void GetSingleRoleView::InitView() {
  initViewTime = Clock::Game();
  *last = this;
  switch (GetController()->type) {
    case GetSingleType::FITMENT: return InitFitment();
    case GetSingleType::PET: return InitPet();
    case GetSingleType::Tree: return InitTree();
    default: return InitRole();
  }
}

// From now on a tap goes on, and so may the guide.
void GetSingleRoleView::ShowIsOver() {
  if (!isShowOver && !UserInstance::Guider().IsBigStep(kRadarLesson) && NewbieGuideView::Open())
    NewbieGuideView::Join("getSingleRoleView", this, {{"ClickBack", &GetSingleRoleView::ClickBack}});
  isShowOver = true;
}

void GetSingleRoleView::DoMaskCallBack() {
  if (!isShowOver) {
    if (Clock::Game() - initViewTime <= kClosesAnyway) return;
    ShowIsOver();
    if (NewbieGuideView::Shows()) return;  // it has a word to say, and closes the show itself
  }
  if (GetController()->type != GetSingleType::PET || infoPanel->ActiveSelf()) return ClickBack();
  if (!GoToPetLineUp()) ShowInfoPanel();
}

void GetSingleRoleView::ClickBack() {
  const GetSingleType type = GetController()->type;
  std::exchange(GetController()->callBack, {})();
  EasyBaseView::ClickBack();
  if (type != GetSingleType::PET && type != GetSingleType::FITMENT) OfferLimitedPackage();
}

// New limited packages are offered after a character, but not while the player goes on drawing: that screen offers them
// itself.
void GetSingleRoleView::OfferLimitedPackage() {
  const Rec<BaseController> top = UIManager::getCurrUIController();
  if (!top || top->Name() == "TenLuckyDrawController") return;
  if (std::exchange(ActivityMgr->isTriggeerLimit, false))
    Open<LimitTimeActivityTipsController>([](auto& tips) { tips.packageType = tips.ROLE_UPGRADE; });
}

void GetSingleRoleView::HideUntilPlayed(WidgetTween& tween) {
  tween.ResetToBeginning();
  tween.Stop();
}
RoutineWait GetSingleRoleView::Appearing(const WidgetTween& tween) { return Seconds(tween.delay + tween.duration); }

// She comes from the back of the stage to her place.
void GetSingleRoleView::StartMove(SceneObject& model) {
  constexpr glm::vec3 kBehind{0, 0, -9.6f};
  model.SetLocalPosition(kBehind);
  Tween::MoveLocal(&model, glm::vec3(0), 0.5f);
}
