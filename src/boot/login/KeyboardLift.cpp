/*
 * Works out the form's place anew in each frame from its resting place, so lifts never add up.
 */
#include "boot/login/KeyboardLift.h"

#include "engine/Template.h"
#include "engine/Texts.h"
#include "engine/ui/InputField.h"
#include "engine/Window.h"

COMPONENT(KeyboardLift, a("lifts", &KeyboardLift::lifts));

void KeyboardLift::Update() {
  float lift = 0;
  if (Window::KeyboardShown())
    for (const std::string& entry : Texts::Words(lifts, ",")) {
      const auto parts = Texts::Split(entry, ":");
      auto field = Object().Find(parts[0]);
      // With inputPassword:150 the form stands 150 above base while that field is typed into; an
      // unreadable number gives 0.
      if (parts.size() == 2 && field && field->Get<InputField>()->Typing()) lift = Texts::ParseOr<float>(parts[1], 0);
    }
  const glm::vec3 place = base + glm::vec3(0, lift, 0);
  if (Object().LocalPosition() != place) Object().SetLocalPosition(place);
}
