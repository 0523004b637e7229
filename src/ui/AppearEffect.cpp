/*
 * Turns an effect's type and durations into alpha or scale tweens on a view's object. TurnIn and
 * TurnOut just start a tween, while the Easy pair also ends the tween before it, switches the
 * object on or off and removes the finished tween. Types without a tween make the change at once.
 */
#include "ui/AppearEffect.h"

#include "assets/CacheStrategy.h"
#include "ui/ScreenType.h"

namespace {
void (*playOpenSound)() = nullptr;

Ref<WidgetTween> Fade(SceneObject& o, float from, float to, float seconds) {
  auto tween = o.Add<TweenAlpha>();
  tween->from = from, tween->to = to, tween->duration = seconds;
  tween->PlayForward();
  return tween;
}
Ref<WidgetTween> Scale(SceneObject& o, float from, float to, float seconds, std::string_view keys = "") {
  auto tween = o.Add<TweenScale>();
  tween->from = glm::vec3(from), tween->to = glm::vec3(to), tween->duration = seconds;
  tween->SetKeys(keys);
  tween->PlayForward();
  return tween;
}
float Or(float seconds, float ownOfTheEffect) { return seconds > 0 ? seconds : ownOfTheEffect; }

void DestroyWhenFinished(Ref<WidgetTween> tween) { tween->onFinished.Add(On(tween.get(), &Component::Destroy)); }
void End(Ref<WidgetTween>& running) {
  // Destroying the tween also drops its finish callbacks, so a pop-up reopened while it is leaving
  // is not hidden afterwards.
  if (running) running->Destroy();
  running = nullptr;
}
}  // namespace

bool AppearEffect::HasTurnInEffect() { return CacheStrategy::Get().HasTurnInEffect(); }
void AppearEffect::SetSound(void (*play)()) { playOpenSound = play; }

AppearEffect AppearEffect::Find(const Component& view) {
  return HasTurnInEffect() ? FindForce(view) : AppearEffect(AppearType::NONE);
}
AppearEffect AppearEffect::FindForce(const Component& view) {
  return ViewType::Of(view).appear.value_or(AppearEffect(AppearType::FADE));
}

Ref<WidgetTween> AppearEffect::TurnIn(SceneObject& o) const {
  if (type != AppearType::FADE && type != AppearType::SHRINK) return {};
  // Comes after the type test, so a view that appears without a tween makes no sound.
  if (withSound && playOpenSound) playOpenSound();
  return type == AppearType::FADE ? Fade(o, 0.1f, 1, Or(inDuration, 0.7f))
                                  : Scale(o, 0.2f, 1, Or(inDuration, 0.35f), "0:0 0.4:0.25 0.85:1.2 1:1");
}

Ref<WidgetTween> AppearEffect::TurnOut(SceneObject& o) const {
  if (type == AppearType::FADE) return Fade(o, 1, 0.1f, Or(outDuration, 0.5f));
  if (type != AppearType::SHRINK) return {};
  // Reads inDuration, not outDuration; if that is 0, leaving takes 0.25 seconds although coming in
  // takes 0.35.
  const float seconds = Or(inDuration, 0.25f);                                         // the same time as for coming in
  // The mask is a child and shrinks with the view, so it grows against it: at the end 20 × 0.05
  // gives its original size.
  if (auto mask = o.Child("Mask")) DestroyWhenFinished(Scale(*mask, 1, 20, seconds));  // still covers all around
  return Scale(o, 1, 0.05f, seconds);
}

void AppearEffect::EasyTurnIn(SceneObject& o, Ref<WidgetTween>& running) const {
  End(running);
  o.SetActive(true);
  running = TurnIn(o);
  if (running) DestroyWhenFinished(running);
}

void AppearEffect::EasyTurnOut(SceneObject& o, Ref<WidgetTween>& running) const {
  End(running);
  auto leave = [destroy = autoDestroy, object = Ref<SceneObject>(&o)] {
    if (destroy) object->Destroy();
    else object->SetActive(false);
  };
  if (!o.Active()) return leave();  // nobody sees it go
  running = TurnOut(o);
  if (!running) return leave();
  // Added before the tween's destruction, because the tween owns this callback.
  running->onFinished.Add(On(running.get(), leave));
  DestroyWhenFinished(running);
}
