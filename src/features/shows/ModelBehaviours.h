#pragma once
#include "engine/draw3d/Animator.h"
#include "engine/Field.h"
#include "engine/ui/Sprite.h"

// Small behaviours that templates and scenes put on models, effects and widgets.

// Shows what its child does, and again every four seconds: the hint of a gesture.
class RePlayAnimation : public Component {
 public:
  FIELD(SceneObject, child);
  void Play();  // each call begins rounds of its own

 private:
  Routine Round();
};

// Leaves out of a scene what a slower device should not draw: by the player's graphics setting, when it is made.
class GraphicAdapterControl : public Component {
 public:
  FIELDS(SceneObject, hideInSettingLow);
  FIELDS(SceneObject, hideInSettingMiddle);
  FIELDS(Animator, hideAnimInSettingLow);
  FIELDS(Animator, hideAnimInSettingMiddle);
  void Awake() override;
};

// Pictures one after another: the sprites "001" to "029" of an atlas.
class AutoAnimSprite : public Component {
 public:
  VALUE(float, speed, 0.07f);  // seconds for each
  VALUE(int, totalFrames, 29);
  void Update() override;

 private:
  int currentFrame_ = 0;
  float nextFrameTime_ = 0;
};

// Keeps a tree on its layer, whoever else moves it to another one.
class ResetLayersTools : public Component {
 public:
  VALUE(int, DEFAULT_LAYER, 0);
  void LateUpdate() override;
};

// A camera that circles a thing under the mouse: the right button turns, the wheel comes closer.
class MouseFollowRotation : public Component {
 public:
  Ref<SceneObject> target;  // nothing happens without one
  VALUE(float, xSpeed, 200);
  VALUE(float, ySpeed, 200);
  VALUE(float, mSpeed, 10);
  VALUE(float, yMinLimit, -50);
  VALUE(float, yMaxLimit, 50);
  VALUE(float, distance, 2);
  VALUE(float, minDistance, 2);
  VALUE(float, maxDistance, 30);
  VALUE(bool, needDamping, true);
  VALUE(float, damping, 5);
  void Start() override;
  void LateUpdate() override;
  static float ClampAngle(float angle, float min, float max);

 private:
  float x_ = 0, y_ = 0;
  glm::vec2 mouse_{0};
};

// When what one can see through is drawn: higher comes later.
class ModifyRendererOrder : public Component {
 public:
  VALUE(int, order, 200);
  void Start() override;
};

// For looking at a figure: F plays its small idle movement.
class PlayTinyIdleByF : public Component {
 public:
  Ref<Animator> mAnim;
  void Start() override;
  void Update() override;
};
