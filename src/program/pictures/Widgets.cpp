#include "engine/Input.h"
#include "engine/Loop.h"
#include "engine/Template.h"
#include "engine/ui/UIRoot.h"
#include "program/Pictures.h"
#include "ui/UIManager.h"

namespace {
void Finger(std::vector<glm::vec2> canvas) {
  auto pixel = [](glm::vec2 at) { return UIRoot::Current()->ToPixel(at); };
  Input::Down(0, pixel(canvas.front()));
  for (glm::vec2 at : canvas) Input::Move(0, pixel(at)), Loop::Step(1 / 60.);
  Input::Up(0, pixel(canvas.back()));
  Loop::Steps(2);
}
}  // namespace

// The page with one of everything after a few touches: a scrolled list, a moved slider, another choice, typed text.
PICTURE(widgets_touched) {
  Template::Load("reference/widgets")->Clone(UIManager::getGameObject());
  Loop::Steps(3);
  Finger({{270, -100}, {270, -40}, {270, 0}, {270, 20}});
  Finger({{-250, -14}, {-200, -14}, {-140, -14}});
  Finger({{-16, 150}});
  Finger({{-210, 38}});
  Finger({{-210, -103}});  // the third of the list
  Finger({{-210, 150}});
  Input::Type("小桃与星星");
  Loop::Steps(2);
  Input::Compose("xing");
}
