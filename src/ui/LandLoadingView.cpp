/*
 * Builds the loading screen and sets its owner's work going. InitView hands the view and its panel
 * to LoadingManager, then either runs asyncLoadingStart as a routine, which reports back by
 * LoadingAsyncFinish, or calls startLoading and asks for the next module at once.
 */
#include "ui/LandLoadingView.h"

#include "ui/LoadingManager.h"

SCREEN(LandLoadingController, LandLoadingView, PrefabAttr("Loading/Prefab_SceneLoading"), NoStaticTop,
       AppearEffect(NONE));

namespace {
constexpr float kInFrontOfEverything = -2000;
}

void LandLoadingView::InitView() {
  auto* c = GetController();
  auto panel =
      UIManager::ShowPanel(c->isVersion ? "Loading/Prefab_LoadingVersion" : "Loading/Prefab_LoadingPanel", &Object());
  if (panel) {
    panel->SetLocalPosition({0, 0, kInFrontOfEverything});
    loadingPanel = panel->Get<LoadingPanel>();
    LoadingManager::SetLoadingBg(loadingPanel->loadingBg);
  }
  // Has to come before LoadingManager::StartLoading, which runs the bar's slow advance as a
  // routine of the view set here.
  LoadingManager::SetLoadingView(this, loadingPanel);
  LoadingManager::StartLoading();
  if (c->asyncLoadingStart) StartRoutine(c->asyncLoadingStart(this));
  else StartLoading();
}

void LandLoadingView::StartLoading() {
  auto* c = GetController();
  c->startLoading();
  if (c->nextModule) UIManager::NextModuleLoading(c->nextModule);
}

void LandLoadingView::LoadingAsyncFinish() {
  auto* c = GetController();
  if (c->nextModule) UIManager::NextModuleLoading(c->nextModule);
  c->onComplete();
  // With autoFinish off the screen stays until someone calls one of LoadingManager's finishing
  // methods.
  if (c->autoFinish) StartRoutine(LoadingManager::FinishLoading(this));
}

Routine LandLoadingView::FinishLoadFile() {
  co_await EndOfFrame();
  GetController()->onComplete();
}
