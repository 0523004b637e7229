/*
 * Puts loading screens between two screens or two scenes. To cross scenes, a first loading screen
 * starts a routine, which puts a second one on the stack, names it as the screen to reopen and
 * loads the scene. What both halves need travels in one shared object.
 */
#include "engine/Scenes.h"
#include "ui/LandLoadingController.h"
#include "ui/ScreenHooks.h"
#include "ui/UIManager.h"
#include "ui/UIMaskFlowScirpt.h"

// Scene changes, and the loading screens that stand between two screens or two scenes.

void UIManager::LoadLevel(const std::string& sceneName) { Scenes::Load(sceneName); }

Rec<BaseController> UIManager::NextModuleLoading(Rec<BaseController> next) {
  if (next) Push(next);
  if (auto top = getCurrUIController()) instance()->Object().Add<UIMaskFlowScirpt>()->InitView(top);
  if (Scenes::Current() != "Main" && Scenes::Current() != "BeginScence") ClearAsset(true);
  return next;
}

void UIManager::TurnNextMoudleWithLoading(Rec<BaseController> next, Rec<BaseModel> model, float subStart, float subEnd,
                                          Callback<> afterComplete) {
  // A loading screen is used as it is, with its own AfterComplete; any other screen becomes the
  // one that follows a new loading screen.
  auto loading = As<LandLoadingController>(next);
  if (!loading) {
    loading = New<LandLoadingController>();
    loading->nextModule = next;
    loading->AfterComplete = std::move(afterComplete);
  }
  loading->subStart = subStart, loading->subEnd = subEnd;
  TurnNextMoudle(loading, std::move(model));
}

namespace {
struct Crossing : Counted {
  std::function<void(LandLoadingController&)> prepare;
  std::string scene;
  float middle;
};

Routine Cross(Rec<Crossing> way, Ref<LandLoadingView> view) {
  Rec<BaseController> here = UIManager::getCurrUIController();
  co_await EndOfFrame();
  auto there = New<LandLoadingController>();  // goes on with the same bar in the new scene
  there->autoFinish = false;
  way->prepare(*there);
  // With a middle of 0.6 the first screen fills the bar to 0.6 and this one goes on from there to
  // 1.
  UIManager::TurnNextMoudleWithLoading(there, nullptr, way->middle, 1);
  Rec<SceneLoad> load = Scenes::Load(way->scene);
  co_await Until([load] { return load->Failed(); });  // the new scene ends this routine
  // After a failed load nothing may be reopened, so the empty name cancels it; then both loading
  // screens go, the upper one first.
  UIManager::TurnBackScene("", nullptr);
  UIManager::BackMoudle(there);
  UIManager::BackMoudle(here);
}
}  // namespace

void UIManager::CrossScenceLoading(std::function<void(LandLoadingController&)> prepare, const std::string& sceneName,
                                   float subMid) {
  auto way = New<Crossing>();
  way->prepare = std::move(prepare), way->scene = sceneName, way->middle = subMid;
  // Holds the shared object by value, so the hook may keep it and run it after this call has
  // returned.
  auto go = [way] {
    auto loading = New<LandLoadingController>();
    loading->subEnd = way->middle;
    loading->asyncLoadingStart = [way](Ref<LandLoadingView> view) { return Cross(way, view); };
    NextMoudle(loading);
  };
  if (!ScreenHooks::asksToSave(go)) go();
}

void UIManager::BackViewWithLoading(Rec<BaseController> controller) {
  const BaseController& wanted = *controller;
  // The bottom screen is never closed here, even if no class matches.
  while (UIList().size() > 1) {
    Rec<BaseController> top = UIList().back();
    if (const BaseController* c = top.get(); c && typeid(*c) == typeid(wanted)) return top->DoShow(nullptr, nullptr);
    Close(top);
  }
  auto loading = New<LandLoadingController>();
  loading->nextModule = controller;
  NextMoudle(loading);
}
