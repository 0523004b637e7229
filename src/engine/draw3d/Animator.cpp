/*
 * Plays the clips of a controller's states on the bones below an object. StepAll runs once in each
 * animators' phase; Step moves the time on, fires the events passed, loops or goes over to the
 * next state, and Show then writes the pose. Enter is the one way into a state. As event handlers
 * may play, swap or destroy things, the state is checked again after each event.
 */
#include "engine/draw3d/Animator.h"

#include "engine/Clock.h"
#include "engine/Loop.h"
#include "engine/Report.h"
#include "engine/Template.h"

namespace {
std::vector<Animator*> on;
const bool stepping = (Loop::AddToPhase(Loop::Animators, [] { Animator::StepAll(Clock::Delta()); }), true);
}  // namespace

void Animator::OnEnable() {
  on.push_back(this);
  fadeLength_ = 0;
  if (controller_) Enter(controller_->start, 0), Show();
}
void Animator::OnDisable() { std::erase(on, this); }

void Animator::StepAll(float seconds) {
  // Handlers may enable, disable or destroy animators while this runs, so it walks a copy of weak
  // references instead of the live list.
  std::vector<Ref<Animator>> now(on.begin(), on.end());
  for (const auto& a : now)
    if (a && a->ActiveAndEnabled()) a->Step(seconds * a->speed);
}

void Animator::SetController(Rec<AnimatorController> controller) {
  controller_ = std::move(controller);
  // A step that is just firing events must notice the change even if the new controller has no
  // state to enter.
  ++entered_;
  state_ = nullptr;
  current_.clear();
  if (controller_ && ActiveAndEnabled()) Enter(controller_->start, 0), Show();
}

void Animator::Play(std::string_view state) {
  if (current_ != state) Play(state, 0);
}

void Animator::Play(std::string_view state, float from) {
  if (!ActiveAndEnabled() || !controller_) return;
  if (!Has(state)) return Report(fmt::format("animator {}: no state {}", controller_->name, state));
  fadeLength_ = 0;
  Enter(std::string(state), from);
}

void Animator::CrossFade(std::string_view state, float seconds) {
  if (!ActiveAndEnabled() || !controller_ || !Has(state)) return Play(state, 0);
  Bind();
  std::vector<Clip::Place> before;
  // The places are read from the bones themselves, not from the old clip, so a fade that begins
  // during another one starts from what is seen. This has to come before Enter, which changes the
  // state that Bind goes by.
  for (const auto& bone : bones_)
    before.push_back(bone ? Clip::Place{bone->LocalPosition(), bone->LocalScale(), bone->LocalRotation()}
                          : Clip::Place{});
  Enter(std::string(state), 0);
  before_ = std::move(before);
  fade_ = 0, fadeLength_ = seconds;
}

void Animator::Enter(const std::string& name, float from) {
  auto state = controller_->states.find(name);
  if (state == controller_->states.end() || !state->second.clip) return;
  state_ = &state->second;
  current_ = name;
  time_ = std::clamp(from, 0.f, 1.f) * state_->clip->length;
  const auto& events = state_->clip->events;
  // Starting part way skips the events before that point: from 0.5 of a 2 second clip, one at 0.4
  // is skipped and one at 1 still fires. From 0 nothing is skipped.
  nextEvent_ = 0;
  while (from > 0 && nextEvent_ < events.size() && events[nextEvent_].at < time_) ++nextEvent_;
  ++entered_;
  boundTo_ = nullptr;  // the model may have come since
}

float Animator::CurrentLength() const { return state_ ? state_->clip->length : 0; }
float Animator::Progress() const { return CurrentLength() > 0 ? time_ / CurrentLength() : 0; }

void Animator::Advance(float seconds) {
  if (!state_ || !ActiveAndEnabled()) return;
  time_ = std::min(time_ + std::max(seconds, 0.f), state_->clip->length);
  Show();
}

bool Animator::FireUpTo(float seconds) {
  const uint32_t entered = entered_;
  const Rec<AnimatorController> held = controller_;  // a handler may put another one in its place
  const auto& events = state_->clip->events;
  while (nextEvent_ < events.size() && events[nextEvent_].at <= seconds + 1e-5f) {
    // Counted before the handlers run, because one that plays a state sets nextEvent_ anew and
    // that must stand.
    const Clip::Event& event = events[nextEvent_++];
    const std::vector<Rec<Component>> components = Object().Components();
    for (const auto& c : components)
      if (!c->Gone()) Guarded("animation event", [&] { c->CallHandler(event.call, {.source = &Object()}); });
    if (Gone() || !ActiveAndEnabled() || entered != entered_) return false;
  }
  return true;
}

void Animator::Step(float seconds) {
  if (!state_ || seconds <= 0) return;
  fade_ += seconds;
  // A clip of 1 second that loops, at 0.9 with 0.3 to go, fires its events up to 1, returns to 0
  // and spends the remaining 0.2 there. When nothing remains the loop still runs once more, so
  // that events at time 0 fire.
  for (float left = seconds; left >= 0;) {
    const Clip& clip = *state_->clip;
    const float to = time_ + left;
    if (!FireUpTo(std::min(to, clip.length))) break;  // what a handler played begins with the next step
    if (to < clip.length) {
      time_ = to;
      break;
    }
    left = to - clip.length;
    if (clip.loops && clip.length > 0) {
      time_ = 0, nextEvent_ = 0;
      if (left > clip.length * 100) left = std::fmod(left, clip.length);  // the machine slept
    } else if (!state_->next.empty()) {
      CrossFade(state_->next, 0.1f);
    } else {
      time_ = clip.length;
      break;
    }
  }
  if (!Gone() && state_ && ActiveAndEnabled()) Show();
}

void Animator::Bind() {
  // Looking bones up by name is done once for each state entered, as Enter clears boundTo_.
  if (!state_ || boundTo_ == state_->clip.get()) return;
  boundTo_ = state_->clip.get();
  bones_.clear();
  for (const Clip::Bone& bone : boundTo_->bones) bones_.push_back(Object().Find(bone.name));
}

void Animator::Show() {
  Bind();
  const Clip& clip = *state_->clip;
  clip.Sample(time_, places_);
  // The old places are matched to the new ones by index, so without equal counts the new pose is
  // shown at once.
  const bool fading = fade_ < fadeLength_ && before_.size() == places_.size();
  const float way = fading ? Eased(Ease::OutSine, fade_ / fadeLength_) : 1;
  for (size_t i = 0; i < bones_.size(); ++i) {
    if (!bones_[i]) continue;
    const Clip::Place& p = places_[i];
    const Clip::Place& q = fading ? before_[i] : p;
    // Only what the clip animates is written; the rest of a bone's place stays as others have set
    // it.
    if (clip.bones[i].moves) bones_[i]->SetLocalPosition(glm::mix(q.at, p.at, way));
    if (clip.bones[i].turns) bones_[i]->SetLocalRotation(glm::slerp(q.turn, p.turn, way));
    if (clip.bones[i].sizes) bones_[i]->SetLocalScale(glm::mix(q.size, p.size, way));
  }
}

COMPONENT(Animator, a("speed", &Animator::speed));
