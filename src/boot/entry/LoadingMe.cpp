/*
 * Drives the bar from loadScene and the flip-book from Update, each independent of the other.
 */
#include "boot/entry/LoadingMe.h"

#include "engine/Clock.h"
#include "engine/Template.h"
#include "engine/Texts.h"

COMPONENT(LoadingMe);

static constexpr float kStep = 0.01f;  // of the bar, in a frame

Routine LoadingMe::loadScene() {
  Rec<SceneLoad> async = Scenes::Load(scene);
  async->hold = true;
  for (float shown = 0; shown < 1; co_await EndOfFrame()) {
    // Stays at 0.9 until the scene has loaded, so the loop cannot end early; then about ten more
    // frames fill the bar.
    const float target = async->Loaded() ? 1 : std::min(async->progress, 0.9f);
    if (shown < target) slider->SetValue(shown = std::min(shown + kStep, 1.f));
    if (async->Failed()) co_return;
  }
  async->hold = false;
}

void LoadingMe::Update() {
  time += Clock::Delta();
  // At 10 fps a picture stays for at least 0.1 seconds.
  if (animations.value.empty() || time < 1 / fps) return;
  time = 0;
  const auto frames = Texts::Split(animations.value, ",");
  nowFram = (nowFram + 1) % static_cast<int>(frames.size());
  picture->SetPath(frames[static_cast<size_t>(nowFram)]);
}
