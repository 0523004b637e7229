#include <cstdio>

#include "config/DbUtil.h"
#include "engine/Content.h"
#include "engine/draw/Device.h"
#include "engine/Loop.h"
#include "engine/Scenes.h"
#include "engine/Template.h"
#include "engine/ui/Placed.h"
#include "engine/Window.h"
#include "engine/Zip.h"
#include "program/Missing.h"
#include "program/Options.h"
#include "program/Pictures.h"
#include "program/PlayAs.h"
#include "ui/UIManager.h"

namespace {
// Four rows of four moments, from left to right: to see how something moves.
Picture Strip(double apart) {
  constexpr int kSide = 4;
  const Picture first = Device::Capture();
  Picture sheet(first.width * kSide, first.height * kSide);
  for (int i = 0; i < kSide * kSide; ++i) {
    const Picture moment = i == 0 ? first : (Loop::StepFor(apart), Device::Capture());
    for (int y = 0; y < moment.height; ++y)
      std::copy_n(moment.At(0, y), moment.width * 4, sheet.At(i % kSide * moment.width, i / kSide * moment.height + y));
  }
  return sheet;
}

int Shoot(const Options& options) {
  Loop::StepFor(options.after < 0 ? Pictures::After(options.picture) : options.after);
  Loop::Step(1 / 60.);
  const Picture shot = options.strip > 0 ? Strip(options.strip) : Device::Capture();
  if (!shot.SavePng(options.shot)) {
    std::fprintf(stderr, "cannot write %s\n", options.shot.c_str());
    return 1;
  }
  std::printf("%s\n", options.shot.c_str());
  return 0;
}

// Screens and widgets need a scene, the tables, and often a player.
void EnterMain(const std::string& player) {
  Zip zip(Content::Read("config.zip").value_or(""));
  DbUtil::Entries tables;
  for (int i = 0; i < zip.Count(); ++i) tables[zip.Name(i)] = zip.Read(i).value_or("");
  DbUtil::SetArchive(std::move(tables));
  Scenes::Load("Main");
  Loop::Steps(3);
  if (!player.empty() && !PlayAs(player)) std::fprintf(stderr, "cannot play as %s\n", player.c_str());
}

bool ShowTemplate(const std::string& path) {
  Rec<SceneObject> shown = Template::Load(path);
  if (!shown) return false;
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
  UIManager::NextMoudle(screen);
  return true;
}

// What the command line wants to see; nothing in particular is the game itself.
bool Begin(const Options& options) {
  if (options.templatePath.empty() && options.screen.empty() && options.picture.empty()) {
    Scenes::Load("BeginScence");
    return true;
  }
  EnterMain(options.as.empty() ? Pictures::Player(options.picture) : options.as);
  if (!options.templatePath.empty()) return ShowTemplate(options.templatePath);
  if (!options.screen.empty()) return OpenScreen(options.screen);
  return Pictures::Show(options.picture);
}
}  // namespace

int main(int argc, char** argv) {
  Options options = Options::Read(argc, argv);
  if (options.missing) return PrintMissing() ? 1 : 0;
  if (!Device::Open(options.width, options.height, "Ivralan")) return 1;
  if (!Begin(options)) return 1;
  int result = 0;
  if (!options.shot.empty()) result = Shoot(options);
  else Window::Run();
  Loop::Reset();
  Device::Close();
  return result;
}
