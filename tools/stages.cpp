// stages OUT: draws stages as pictures, for screens that only show them: OUT/bundle/BigBackground/TenBg.png, the stage of
// what is obtained, and booth.png, where things are put together; OUT/MainBg/1.png and so on, the hub's stages.
#include <cstdio>
#include <filesystem>

#include "engine/draw/Device.h"
#include "engine/draw/Target.h"
#include "engine/draw3d/Camera.h"
#include "engine/Template.h"
#include "tools/RoundCorners.h"

namespace {
struct Shot {
  const char *stage, *name;
  int width, height;
  float round;  // its corners, in pixels
};
constexpr Shot kShots[] = {{"reveal", "bundle/BigBackground/TenBg", 1280, 720, 0},
                           {"compound", "bundle/BigBackground/booth", 1040, 872, 28},
                           {"hub", "MainBg/1", 500, 280, 0},
                           {"hub2", "MainBg/2", 500, 280, 0},
                           {"hub3", "MainBg/3", 500, 280, 0},
                           {"hub4", "MainBg/4", 500, 280, 0}};
}  // namespace

int main(int argc, char** argv) {
  if (argc != 2) return std::fputs("usage: stages OUT\n", stderr), 2;
  const std::filesystem::path folder = argv[1];
  for (const char* part : {"bundle/BigBackground", "MainBg"}) std::filesystem::create_directories(folder / part);
  if (!Device::Open(kShots[0].width, kShots[0].height)) return 1;
  for (const Shot& shot : kShots) {
    Device::SetSize(shot.width, shot.height);
    const Ref<SceneObject> stage = Template::Load(std::string("stages/") + shot.stage)->Clone(nullptr);
    Device::Frame().Clear();
    Camera::Draw();
    Picture picture = Device::Capture();
    stage->DestroyNow();
    RoundCorners(picture, shot.round);
    if (!picture.SavePng(folder / (std::string(shot.name) + ".png")))
      return std::fputs("cannot write the stages\n", stderr), 1;
  }
  Device::Close();
  return 0;
}
