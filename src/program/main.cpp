/*
 * Turns the command line into a running window or a saved picture. Begin puts up what was asked
 * for; then Window::Run takes over, or, with a file to write, Shoot moves the game on by set times
 * and saves what was drawn. The device is opened before Begin and closed after Loop::Reset.
 */
#include <cstdio>

#include "engine/draw/Device.h"
#include "engine/Loop.h"
#include "engine/Scenes.h"
#include "engine/Template.h"
#include "engine/ui/Placed.h"
#include "engine/Window.h"
#include "program/Missing.h"
#include "program/Options.h"
#include "program/Pictures.h"
#include "program/PlayAs.h"
#include "ui/UIManager.h"

namespace {
constexpr double kFrame = 1 / 60.;

// The game so many seconds later. The frame before is drawn as well: cameras remember from it what stands still.
Picture After(double seconds) {
  // After(2) steps 2 - 1/60 s, draws once and drops that picture, then steps the last 1/60 s, so
  // the total stays 2.
  Loop::StepFor(seconds - kFrame);
  Device::Capture();
  Loop::Step(kFrame);
  return Device::Capture();
}

// In rows from left to right: to see how something moves.
Picture Together(const std::vector<Picture>& moments, int columns) {
  // The size comes from the first picture, so there must be one, and the others must be as large.
  const int width = moments[0].width, height = moments[0].height, count = static_cast<int>(moments.size());
  // Rounds the rows up: 5 pictures in 4 columns need (5 + 3) / 4 = 2 rows, and picture 5 would
  // start at column 1 of row 1.
  Picture sheet(width * columns, height * ((count + columns - 1) / columns));
  for (int i = 0; i < count; ++i)
    for (int y = 0; y < height; ++y)
      std::copy_n(moments[static_cast<size_t>(i)].At(0, y), width * 4,
                  sheet.At(i % columns * width, i / columns * height + y));
  return sheet;
}

Picture Take(const Options& options) {
  // With a strip and no values, 4 columns of 4 rows make 16 moments; with values, each value gets
  // a row of 8. Without a strip there is one picture per value, one below the other.
  const int columns = options.strip <= 0 ? 1 : options.of.empty() ? 4 : 8;
  const int each = options.of.empty() ? columns * columns : columns;
  std::vector<Picture> moments;
  for (size_t i = 0; i < std::max<size_t>(options.of.size(), 1); ++i) {
    // Begin has already shown the first value, so the picture is put up again just for the later
    // ones.
    if (i > 0) Pictures::Show(options.picture, options.of[i]);
    // A negative wait means the picture's own. The extra frame keeps After's first stretch from
    // falling below zero when the wait is 0.
    moments.push_back(After((options.after < 0 ? Pictures::After(options.picture) : options.after) + kFrame));
    for (int k = 1; k < each; ++k) moments.push_back(After(options.strip));
  }
  return Together(moments, columns);
}

int Shoot(const Options& options) {
  const Picture shot = Take(options);
  if (!shot.SavePng(options.shot)) {
    std::fprintf(stderr, "cannot write %s\n", options.shot.c_str());
    return 1;
  }
  std::printf("%s\n", options.shot.c_str());
  return 0;
}

bool ShowTemplate(const std::string& path) {
  Rec<SceneObject> shown = Template::Load(path);
  if (!shown) return false;
  // What has a Placed goes under the interface's object; other things are cloned without a parent.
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
  return Pictures::Show(options.picture, options.of.empty() ? 0 : options.of[0]);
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
