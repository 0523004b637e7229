#include "ui/LoadingManager.h"

#include "assets/FxsLoader.h"
#include "engine/Clock.h"
#include "engine/PerRun.h"
#include "engine/Random.h"
#include "engine/ui/UITexture.h"
#include "state/PersistInstance.h"

namespace {
constexpr int totalPage = 12;        // pictures
constexpr double kOnePicture = 120;  // seconds that it is kept at least
constexpr int kStepsPerMove = 16;    // of the bar's own slow advance

struct State {
  Ref<LandLoadingView> view;
  Ref<LoadingPanel> panel;  // none: no bar is shown
  Rec<RoutineRun> moving;
  float subStart = 0, subEnd = 1;
  float to = 0;  // where the bar creeps to by itself
  int bgIndex = -1;
  Rec<Texture> bg;  // stays while one loading screen follows the other
  double lastReloadCacheTime = 0;
};
PerRun<State> state;

const bool shownWhileLoading =  // what a battle loads below the interface
    Hooks::MoveLoadingBar.Set(&LoadingManager::XMove) && Hooks::StopLoadingBar.Set(&LoadingManager::StopMove);
}  // namespace

// --- The bar

void LoadingManager::SetLoadingView(Ref<LandLoadingView> view, Ref<LoadingPanel> panel) {
  state->view = view, state->panel = panel;
  SubLoad(view->GetController()->subStart, view->GetController()->subEnd);
}
void LoadingManager::SubLoad(float start, float end) {
  state->subStart = start, state->subEnd = end;
  SetValue(start);
}
void LoadingManager::SetValue(float value) {
  if (state->panel) state->panel->SetValue(value);
}
void LoadingManager::XMove(float to) {
  SetValue(state->subStart + std::min(to, 1.f) * (state->subEnd - state->subStart));
}

void LoadingManager::EasyMove(float to) {
  const float target = state->subStart + (state->subEnd - state->subStart) * to;
  const float before = std::exchange(state->to, target);
  if (!state->panel) return;
  if (before < target && before > state->panel->BarValue()) SetValue(before);
  const float bar = state->panel->BarValue();
  SetValue(bar + (target - bar) / 30);
}

void LoadingManager::StartLoading() {
  StopMove();
  if (state->view) state->moving = state->view->StartRoutine(AutoMove());
}
void LoadingManager::StopMove() {
  if (auto moving = std::exchange(state->moving, nullptr)) moving->Stop();
}
Routine LoadingManager::AutoMove() {
  SetValue(state->subStart);
  for (;;) {
    for (int i = 0; i < kStepsPerMove; ++i) co_await FixedStep();
    const float bar = state->panel ? state->panel->BarValue() : 1;
    if (state->to > bar) SetValue(bar + (state->to - bar) / 50);
  }
}

// --- The end

namespace {
constexpr double kFull = 0.3, kGoes = 0.3;  // seconds: the full bar is seen, then the screen goes

Routine HideLoading(Ref<LandLoadingView> view, double seconds) {
  co_await Seconds(seconds);
  if (!view) co_return;
  if (state->view == view) state->view = nullptr, state->panel = nullptr, state->bg = nullptr;
  Rec<BaseController> loading = view->controller;
  UIManager::HideBeforeAll(loading);
  view->Object().Destroy();  // its controller stays on the stack, under the next screen
  As<LandLoadingController>(loading)->AfterComplete();
}
}  // namespace

// Whoever asks may be hidden in the next moment, as another screen opens: the scene's manager sees to the end.
void LoadingManager::EndAfter(double seconds) {
  StopMove();
  if (auto manager = UIManager::instance(); manager && state->panel)
    manager->StartRoutine(HideLoading(state->view, seconds));
}

Routine LoadingManager::FinishLoading(Ref<Component>) {
  if (!state->panel) co_return;
  SetValue(1);
  EndAfter(kFull + kGoes);
  co_await Seconds(kFull);
}
void LoadingManager::Finish(Component*) {
  SetValue(1);
  EndAfter(kGoes);
}
void LoadingManager::FinishNoSetValue(Component*) { EndAfter(kGoes); }

// --- The pictures

void LoadingManager::ChangeNextIndex() {
  if (state->bgIndex < 0) state->bgIndex = Random::Int(0, totalPage);
}
void LoadingManager::SetLoadingBg(UITexture* texture) {
  if (!texture) return;
  if (state->bg) return texture->SetMainTexture(state->bg);
  texture->SetPath("bundle/BigBackground/loading" + std::to_string(std::max(state->bgIndex, 0)));
  state->bg = texture->MainTexture();
}
void LoadingManager::ReloadCache() {
  if (Clock::Real() - state->lastReloadCacheTime <= kOnePicture) return;
  state->lastReloadCacheTime = Clock::Real();
  PersistInstance::Instance().StartRoutine(NextPicture());
}
Routine LoadingManager::NextPicture() {
  co_await Seconds(5);
  state->bgIndex = (state->bgIndex + 1) % totalPage;
}
