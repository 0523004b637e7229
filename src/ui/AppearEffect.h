#pragma once
#include "engine/WidgetTween.h"

enum class AppearType { NONE, FADE, MOVE, SHRINK };

// How a view comes in and goes out. A view class names its effect where it is registered:
//   SCREEN(ArenaController, ArenaView, AppearEffect(SHRINK));
// Full screens follow a switch of the platform, pop-ups always have an effect: a fade if their class names none.
class AppearEffect {
 public:
  constexpr AppearEffect(AppearType type = AppearType::FADE, bool autoDestroy = false)
      : AppearEffect(type, 0, 0, autoDestroy) {}
  constexpr AppearEffect(AppearType type, float in, float out, bool autoDestroy = false, bool withSound = false)
      : type(type), inDuration(in), outDuration(out), autoDestroy(autoDestroy), withSound(withSound) {}

  AppearType type;
  float inDuration, outDuration;  // seconds; 0 is the effect's own
  bool autoDestroy;               // a pop-up that has gone is destroyed, not only hidden
  bool withSound;

  static AppearEffect Find(const Component& view);       // of a full screen
  static AppearEffect FindForce(const Component& view);  // of a pop-up

  static bool HasTurnInEffect();         // whether full screens have effects on this platform
  static void SetSound(void (*play)());  // what plays the sound of an opening panel

  // Start the tween and return it; none when the type has none.
  Ref<WidgetTween> TurnIn(SceneObject& o) const;
  Ref<WidgetTween> TurnOut(SceneObject& o) const;

  // For pop-ups: `running` holds the tween of the effect before, which ends here together with what it would have done.
  void EasyTurnIn(SceneObject& o, Ref<WidgetTween>& running) const;
  void EasyTurnOut(SceneObject& o, Ref<WidgetTween>& running) const;
};
