#include <cstdio>

#include "engine/draw/Device.h"
#include "engine/Loop.h"
#include "engine/Scenes.h"
#include "engine/Template.h"
#include "engine/ui/Placed.h"
#include "engine/Window.h"
#include "program/Options.h"
#include "program/Pictures.h"
#include "ui/UIManager.h"

namespace {
int Shoot(const Options& options) {
  Loop::StepFor(options.after);
  Loop::Step(1 / 60.);
  if (!Device::Capture().SavePng(options.shot)) {
    std::fprintf(stderr, "cannot write %s\n", options.shot.c_str());
    return 1;
  }
  std::printf("%s\n", options.shot.c_str());
  return 0;
}

// Widgets need the interface's root around them, and what they ask of a scene.
void EnterMain() {
  Scenes::Load("Main");
  Loop::Steps(3);
}

bool ShowTemplate(const std::string& path) {
  Rec<SceneObject> shown = Template::Load(path);
  if (!shown) return false;
  EnterMain();
  shown->Clone(shown->Get<Placed>() ? UIManager::getGameObject() : nullptr);
  return true;
}

bool OpenScreen(const std::string& name) {
  Rec<BaseController> screen = ScreenType::Make(name);
  if (!screen) {
    std::fprintf(stderr, "there is no screen %s; there are:\n", name.c_str());
    for (const ScreenType* type : ScreenType::All()) std::fprintf(stderr, "  %s\n", type->name.c_str());
    return false;
  }
  EnterMain();
  UIManager::NextMoudle(screen);
  return true;
}

bool ShowPicture(const std::string& name) {
  EnterMain();
  return Pictures::Show(name);
}

// What the command line wants to see; nothing in particular is the game itself.
bool Begin(const Options& options) {
  if (!options.templatePath.empty()) return ShowTemplate(options.templatePath);
  if (!options.screen.empty()) return OpenScreen(options.screen);
  if (!options.picture.empty()) return ShowPicture(options.picture);
  return true;
}
}  // namespace

int main(int argc, char** argv) {
  Options options = Options::Read(argc, argv);
  if (!Device::Open(options.width, options.height, "Ivralan")) return 1;
  if (!Begin(options)) return 1;
  int result = 0;
  if (!options.shot.empty()) result = Shoot(options);
  else Window::Run();
  Loop::Reset();
  Device::Close();
  return result;
}
