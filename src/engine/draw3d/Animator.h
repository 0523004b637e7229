#pragma once
#include "engine/draw3d/Clip.h"
#include "engine/SceneObject.h"

// Moves the bones below its object through the states of a controller. Each time the object is shown it starts afresh,
// in the controller's first state; while hidden it ignores what it is told to play.
//
// A clip's events call the handler of their name on every component of this object: in the clip's order, all that a
// long frame has passed, and always in the animators' part of the frame. So what a handler plays, and what one
// subscribes to after a call of Play, hears its events from the first on, also those at time 0.
class Animator : public Component {
 public:
  Animator() = default;
  Animator(const Animator& o) : Component(o), speed(o.speed), controller_(o.controller_) {}

  float speed = 1;  // 0 freezes it
  void SetController(Rec<AnimatorController> controller);
  const Rec<AnimatorController>& Controller() const { return controller_; }

  void Play(std::string_view state);              // goes on when it is in that state already
  void Play(std::string_view state, float from);  // restarts in any case; from 0 to 1 of the clip
  // Glides over. From the call on the new state is the current one.
  void CrossFade(std::string_view state, float seconds);
  void CrossFadePart(std::string_view state, float part) { CrossFade(state, part * CurrentLength()); }
  void Advance(float seconds);  // at once, without events; by 0 it shows what was just played

  bool Has(std::string_view state) const { return controller_ && controller_->states.contains(state); }
  const std::string& Current() const { return current_; }  // the state's name; empty without a controller
  bool Is(std::string_view state) const { return current_ == state; }
  float CurrentLength() const;
  float Progress() const;  // 0 to 1

  void OnEnable() override;
  void OnDisable() override;
  static void StepAll(float seconds);

 private:
  void Enter(const std::string& state, float from);
  void Step(float seconds);
  bool FireUpTo(float seconds);  // false when a handler has changed the state or ended the animator
  void Show();
  void Bind();

  Rec<AnimatorController> controller_;
  const AnimatorController::State* state_ = nullptr;
  std::string current_;
  float time_ = 0, fade_ = 0, fadeLength_ = 0;
  size_t nextEvent_ = 0;
  uint32_t entered_ = 0;  // grows with each state, so that a step notices that a handler played something
  std::vector<Ref<SceneObject>> bones_;
  const Clip* boundTo_ = nullptr;
  std::vector<Clip::Place> places_, before_;
};
