/*
 * Plays one scale tween forwards on press and backwards on release.
 */
#include "ui/ClickScaleComponent.h"

#include "engine/Template.h"
#include "engine/ui/TapArea.h"
#include "engine/WidgetTween.h"

namespace {
COMPONENT(ClickScaleComponent);
constexpr float kPressed = 0.8f;
}  // namespace

void ClickScaleComponent::Start() {
  auto tween = Add<TweenScale>();
  // Stopped so that nothing shrinks before the first press.
  tween->Stop();
  tween->to = glm::vec3(kPressed), tween->duration = duration;
  Object().GetOrAdd<TapArea>()->onPress.Add(On(this, [tween](TapArea&, bool down) { tween->Play(down); }));
}
