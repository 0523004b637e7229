#pragma once
#include "engine/Ease.h"
#include "engine/SceneObject.h"

// Something whose alpha a tween can change: widgets and panels.
class Fading : public Component {
 public:
  virtual float Alpha() const = 0;
  virtual void SetAlpha(float alpha) = 0;
};

// Tweens that templates carry, for the interface: they follow real time. An enabled one starts by itself, once, in its
// first shown frame. Finish actions run at either end, also in reverse. End values are exact.
class WidgetTween : public Component {
 public:
  enum Style { Once, Loop, PingPong };
  float delay = 0, duration = 1;
  Style style = Once;
  Ease ease = Ease::Linear;
  std::vector<glm::vec2> keys;  // (time, value) from (0, 0) to (1, 1); in place of the ease when there are any
  Event<> onFinished;

  void Play(bool forward = true);  // goes on from where it stands
  void PlayForward() { Play(true); }
  void PlayReverse() { Play(false); }
  void ResetToBeginning();  // back to the start of its direction; one that was playing goes on from there
  void JumpToEnd();
  void Stop();
  bool Forward() const { return forward_; }
  void SetKeys(std::string_view text);  // "0:0 0.7:1.1 1:1"

  void Update() override;

 protected:
  virtual void Apply(float factor) = 0;

 private:
  float Curve(float t) const;
  void Sample();
  float factor_ = 0, waited_ = 0;
  bool forward_ = true, playing_ = true;
};
bool FromText(std::string_view text, WidgetTween::Style& style);

// From and to of one kind of value.
template <class T>
class TweenOf : public WidgetTween {
 public:
  T from{}, to{};
  void SetFrom(T v) { from = v; }
  void SetTo(T v) { to = v; }

 protected:
  T At(float f) const { return from * (1 - f) + to * f; }  // exact at 0 and 1
};

class TweenPosition : public TweenOf<glm::vec3> {
  void Apply(float f) override { Object().SetLocalPosition(At(f)); }
};
class TweenScale : public TweenOf<glm::vec3> {
 public:
  TweenScale() { from = to = glm::vec3(1); }

 private:
  void Apply(float f) override { Object().SetLocalScale(At(f)); }
};
class TweenRotation : public TweenOf<glm::vec3> {  // by angle values: 0 to 360 is a full turn
  void Apply(float f) override { Object().SetLocalAngles(At(f)); }
};
class TweenAlpha : public TweenOf<float> {
 public:
  TweenAlpha() { from = to = 1; }

 private:
  void Apply(float f) override {
    if (auto w = Get<Fading>()) w->SetAlpha(At(f));
  }
};
