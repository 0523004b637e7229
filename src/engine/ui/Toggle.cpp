/*
 * Keeps an on/off state and makes looks, linked objects and listeners follow it. Taps and both
 * setters end in Change, which switches off the rest of the group first, then shows the new state,
 * and tells listeners last.
 */
#include "engine/ui/Toggle.h"

#include "engine/Texts.h"
#include "engine/ui/Bounds.h"
#include "engine/ui/UIRoot.h"
#include "engine/ui/Widget.h"

namespace {
COMPONENT(Toggle, Button::DescribeButton(a);
          a("on", &Toggle::SetQuietly), a("group", &Toggle::group), a("canAllBeOff", &Toggle::canAllBeOff),
          a("change", &Toggle::change), a("shows", &Toggle::shows), a("lift", &Toggle::lift), a("grow", &Toggle::grow),
          a("sprite", &Toggle::SetPlainSprite), a("onSprite", &Toggle::SetOnSprite));
}  // namespace

void Toggle::Awake() {
  Button::Awake();
  shown_.clear();
  for (const std::string& name : Texts::Words(shows, ", ")) ShowWhileOn(Nearby(Object(), name));
}
void Toggle::OnEnable() {
  Button::OnEnable();
  ShowState();
}

void Toggle::ShowWhileOn(SceneObject* object) {
  if (!object) return;
  shown_.emplace_back(object);
  object->SetActive(on_);
}

// A group ends with its screen: the child of the interface's root that holds it.
std::vector<Ref<Toggle>> Toggle::Others() const {
  if (group.empty()) return {};
  SceneObject* screen = &Object();
  while (screen->Parent() && !screen->Parent()->Get<UIRoot>()) screen = screen->Parent();
  // Toggles on hidden parts of the screen count too, so none of them is still on when its part is
  // shown.
  auto others = screen->GetAllInChildren<Toggle>(Hidden::Include);
  std::erase_if(others, [&](const auto& t) { return t == this || t->group != group; });
  return others;
}

void Toggle::Set(bool on) { Change(on, true); }
void Toggle::SetQuietly(bool on) { Change(on, false); }

void Toggle::Change(bool on, bool tell) {
  if (on == on_) return;
  // Set before the others are told, so their listeners already see this one on, and setting it on
  // again from there returns at once.
  on_ = on;
  if (on)
    for (const auto& other : Others())
      if (other) other->Change(false, tell);
  if (Gone() || on_ != on) return;  // somebody who heard of it decided otherwise
  ShowState();
  for (const auto& object : shown_)
    if (object) object->SetActive(on);
  if (!tell) return;
  onChange(*this);
  if (!Gone()) CallView(change, on);
}

void Toggle::ShowState() {
  Lift();
  // Without a sprite for "on" the plain one stays.
  const std::string& face = on_ && !onSprite_.empty() ? onSprite_ : plain_;
  if (!face.empty()) SetSprite(face);
}

void Toggle::Lift() {
  // lifted_ is the state that position and size show now, so each change is applied once: with a
  // lift of (0, 8), y goes from 20 to 28 and back to 20, however often ShowState runs. An inactive
  // object catches up in OnEnable.
  if (lifted_ == on_ || !Object().Active()) return;
  lifted_ = on_;
  if (auto box = Get<Widget>(); box && grow != glm::vec2(0)) box->SetSize(box->Size() + (on_ ? grow : -grow));
  if (lift == glm::vec2(0)) return;
  Object().SetLocalPosition(Object().LocalPosition() + glm::vec3(on_ ? lift : -lift, 0));
}

void Toggle::Clicked(const Pointer& pointer) {
  // In a group, tapping the one that is on leaves the state alone, but the click is still passed
  // on below.
  if (!on_ || group.empty() || canAllBeOff) Set(!on_);
  if (!Gone()) Button::Clicked(pointer);
}
