#pragma once
#include "engine/Component.h"

// Keeps a form in sight while a phone's keyboard covers the lower half of the screen: it rises as far as the field needs
// that is being typed into, and comes down with the keyboard.
//   <window class="KeyboardLift" lifts="inputUserName:55,inputPassword:150"> … </window>
class KeyboardLift : public Component {
 public:
  std::string lifts;  // by field; no VALUE, as that would hide the form's fields from the view
  void Start() override { base = Object().LocalPosition(); }
  void Update() override;

 private:
  glm::vec3 base{0};
};
