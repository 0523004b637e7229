#include <cstdio>

#include "engine/draw/Device.h"
#include "engine/Loop.h"
#include "engine/Template.h"
#include "engine/Window.h"
#include "program/Options.h"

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
}  // namespace

int main(int argc, char** argv) {
  Options options = Options::Read(argc, argv);
  if (!Device::Open(options.width, options.height, "Ivralan")) return 1;
  if (!options.templatePath.empty()) {
    auto shown = Template::Load(options.templatePath);
    if (!shown) return 1;
    shown->Clone(nullptr);
  }
  int result = 0;
  if (!options.shot.empty()) result = Shoot(options);
  else Window::Run();
  Loop::Reset();
  Device::Close();
  return result;
}
