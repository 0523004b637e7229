/*
 * Turns a held button into a series of steps that come faster and grow larger. Make puts this
 * component and a TapArea on the button; a press starts the timer in OnPress, and Update calls the
 * handler when next_ is reached and shortens the pause, down to kFastest.
 */
#include "ui/HoldToRepeat.h"

#include "engine/Clock.h"
#include "engine/ui/TapArea.h"

namespace {
constexpr float kFirst = 0.5f, kThen = 0.11f, kFaster = 0.005f, kFastest = 0.03f;
constexpr float kMoreSteps[] = {0.08f, 0.06f, 0.04f};  // one more at a time below each of these pauses
}  // namespace

Ref<HoldToRepeat> HoldToRepeat::Make(const ObjectOf& button, Callback<int> step, int mostSteps) {
  auto repeat = button->GetOrAdd<HoldToRepeat>();
  repeat->step_ = std::move(step), repeat->mostSteps_ = mostSteps;
  auto area = button->GetOrAdd<TapArea>();
  const auto press = On(repeat.get(), [r = repeat.get()](TapArea&, bool down) { r->OnPress(down); });
  area->onPress.Add(press);
  return repeat;
}
void HoldToRepeat::Bind(const ObjectOf& button, Callback<int> step, int mostSteps) {
  Make(button, std::move(step), mostSteps);
}
void HoldToRepeat::BindBesideClick(const ObjectOf& button, Callback<int> step, int mostSteps) {
  Make(button, std::move(step), mostSteps)->atOnce_ = false;
}

void HoldToRepeat::OnPress(bool down) {
  held_ = down;
  if (!down) return;
  pause_ = kFirst;
  next_ = Clock::Real() + kFirst;
  first_ = !atOnce_;
  if (atOnce_) step_(1);
}

void HoldToRepeat::Update() {
  if (auto button = Object().Get<TapArea>(); !button || !button->CanBePicked())
    held_ = false;  // switched off meanwhile
  if (!held_ || Clock::Real() < next_) return;
  // Counted before the pause changes, so it goes by the pause just waited: 0.05 is below 0.08 and
  // 0.06, which gives 1 + 2 = 3 steps, unless mostSteps_ is less.
  const auto more = std::ranges::count_if(kMoreSteps, [this](float below) { return pause_ < below; });
  if (first_) first_ = false;  // the second step takes as long again
  else pause_ = pause_ > kThen ? kThen : std::max(pause_ - kFaster, kFastest);
  // Measured from now, not from the old next_: a slow frame delays the steps and none are made up
  // for.
  next_ = Clock::Real() + pause_;
  step_(std::min(1 + static_cast<int>(more), mostSteps_));
}
