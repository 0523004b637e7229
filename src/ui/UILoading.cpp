/*
 * Keeps one mask for the run, with the highest level asked for. Show raises the level and brings
 * up the mask, making it from its template if there is none; Close compares its own level with
 * that maximum before Begin hides the mask and starts again from 0. The hidden object stays for
 * the next Show.
 */
#include "ui/UILoading.h"

#include <fmt/format.h>

#include "engine/PerRun.h"
#include "net/Log.h"
#include "ui/ScreenType.h"
#include "ui/UIManager.h"

POPUP(UIloadingView);

namespace {
struct State {
  Ref<UIloadingView> mask;
  int maxLevel = 0;
};
PerRun<State> state;

State& Current() {
  if (state->mask.WasSet() && !state->mask) *state = {};  // gone with its scene, and its level with it
  return *state;
}
}  // namespace

void UILoading::Show(int level) {
  State& s = Current();
  s.maxLevel = std::max(s.maxLevel, level);
  MaskBoxllider();
}

void UILoading::MaskBoxllider() {
  State& s = Current();
  if (!s.mask && UIManager::getGameObject()) {
    if (auto object = UIManager::ShowPanel("Common/Mask")) {
      object->SetLocalPosition({0, 0, UIManager::kMaskDepth});
      s.mask = object->Get<UIloadingView>();
    }
  }
  if (!s.mask) return;
  s.mask->Object().SetActive(true);
  s.mask->spMask->SetActive(true);
  s.mask->spLoading->SetActive(true);
}

void UILoading::Close(int level) {
  State& s = Current();
  // After Show(2), Close(1) ends here and Close(2) passes.
  if (level < s.maxLevel) return Log::i(fmt::format("---------Close level not enough{} <max {}", level, s.maxLevel));
  Begin();
}

void UILoading::Begin() {
  state->maxLevel = 0;
  if (state->mask) state->mask->Object().SetActive(false);
}
int UILoading::MaxLevel() { return Current().maxLevel; }
bool UILoading::Showing() { return state->mask && state->mask->Object().Active(); }
