#pragma once
#include <functional>
#include <glm/glm.hpp>

#include "engine/Ease.h"
#include "engine/SceneObject.h"

// Movements of objects and values by code, in game time:
//   Tween::Move(model, there, 0.3)->With(Ease::Linear)->OnDone(On(this, &State::Arrived));
// One ends with its target, and with the component named by EndWith, without its finish action. End values are exact.
class Tween : public Counted {
 public:
  static Rec<Tween> Move(SceneObject* o, glm::vec3 to, float seconds);  // in the world
  static Rec<Tween> MoveLocal(SceneObject* o, glm::vec3 to, float seconds);
  static Rec<Tween> MoveLocalY(SceneObject* o, float to, float seconds);
  static Rec<Tween> RotateLocal(SceneObject* o, glm::vec3 angles, float seconds);
  static Rec<Tween> LookAt(SceneObject* o, glm::vec3 point, float seconds);
  static Rec<Tween> Shake(SceneObject* o, float seconds, glm::vec3 strength, int vibrations);  // ends where it began
  static Rec<Tween> Punch(SceneObject* o, glm::vec3 by, float seconds, int vibrations = 10, float elasticity = 1);
  static Rec<Tween> Value(float from, float to, float seconds, std::function<void(float)> set);

  Tween* With(Ease ease);
  Tween* BySpeed();                            // the time given is a speed: units, or degrees, per second
  Tween* After(float seconds);                 // begins later
  Tween* Loops(int times, bool yoyo = false);  // -1 is endless; yoyo goes back and forth
  Tween* OnUpdate(Callback<> call);
  Tween* OnDone(Callback<> call);
  Tween* EndWith(Component* component);
  Tween* For(Living* target);  // of a value: what Kill finds it by

  bool Running() const { return !ended_; }
  void Kill(bool complete = false);  // with `complete` it jumps to its end and its finish action runs
  static void KillOf(const Living* target, bool complete = false);

 private:
  friend struct Tweens;
  static Rec<Tween> Add(Living* target, float seconds);
  void Tick();
  void Begin();
  void Apply(float t);

  Ref<Living> target_;
  Ref<Component> with_;
  bool hasWith_ = false, begun_ = false, ended_ = false, yoyo_ = false, bySpeed_ = false;
  float seconds_ = 0;
  double start_ = 0;
  int loops_ = 1;
  Ease ease_ = Ease::Default;
  std::function<float()> begin_;      // notes where the movement starts; gives its length, for speeds
  std::function<void(float)> apply_;  // 0 to 1, eased
  Callback<> onUpdate_, onDone_;
};
