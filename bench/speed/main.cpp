// How fast the client is, held against what it promises:
//   speed                  the whole table
//   speed start            from the program's start to the login's panel
//   speed hub              memory in the hub, with software drawing
//   speed screens [Name…]  each screen: its first opening, its longest frame later, its second opening, the memory
//   speed stages           what software drawing costs where most is drawn, at the lowest quality
//   speed pictures         what pictures of these cost
// Everything is processor time, so that other programs do not show in it.
#include <fmt/format.h>
#include <sys/resource.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>
#include <thread>

#include "bench/speed/Cost.h"
#include "engine/Background.h"
#include "engine/draw/Device.h"
#include "engine/Files.h"
#include "engine/Loop.h"
#include "engine/Scenes.h"
#include "engine/Settings.h"
#include "hub/MainGameController.h"
#include "program/Pictures.h"
#include "program/PlayAs.h"
#include "server/game/LocalServer.h"
#include "state/GameTool.h"
#include "ui/UILoading.h"
#include "ui/UIManager.h"

namespace {
constexpr double kFrame = 1 / 60.;
constexpr const char* kHeavy[] = {"home", "victory", "hub"};

void Promise(const std::string& what, const std::string& promised, const std::string& now) {
  fmt::print("| {} | {} | {} |\n", what, promised, now);
  std::fflush(stdout);
}

double Frame() {  // what it cost
  const double from = cost::Frame();
  Loop::Step(kFrame);
  const double spent = cost::Frame() - from;
  const cost::LeftOut driver;
  Device::Present();
  std::this_thread::sleep_for(std::chrono::milliseconds(1));  // other threads decode
  return spent;
}
void Frames(int count) {
  while (count-- > 0) Frame();
}
std::string OnTop() {
  const Rec<BaseController> top = UIManager::getCurrUIController();
  return top ? top->Name() : "";
}
void EnterHub() {
  EnterMain("level60");
  UIManager::NextMoudle(New<MainGameController>());
  Frames(240);
}

void Start() {
  const std::string home = std::filesystem::temp_directory_path() / fmt::format("speed{}", getpid());
  std::filesystem::create_directories(home);
  Files::SetPrivate(home);  // of somebody who has never played
  const double before = cost::Program();
  server::LocalServer local("", 0);
  const double server = cost::Program() - before;
  Settings::Set("accountService", local.accounts.webAddress + "/");
  Scenes::Load("BeginScence");
  bool film = false;
  for (double stands = 0; stands < 3;) {
    std::this_thread::sleep_for(std::chrono::duration<double>(kFrame));  // answers take real time
    Frame();
    if (OnTop() == "OPController" && !std::exchange(film, true)) TapSoon("film", 0.5f);
    if (OnTop() == "LoadingButtonController") stands += kFrame;
  }
  Promise("from the start to the login's panel", "1 s", fmt::format("{:.1f} s", (cost::Program() - server) / 1e3));
  std::filesystem::remove_all(home);
}

void Hub() {
  cost::drawing = true;
  Device::Capture();
  const double empty = cost::Megabytes();
  EnterHub();
  Promise("the hub with software drawing", "250 MB",
          fmt::format("{:.0f} MB, an empty window {:.0f}", cost::Megabytes(), empty));
}

// --- Screens

double Open(const Rec<BaseController>& screen) {
  const auto stands = [&] {
    auto* easy = dynamic_cast<IEasyBaseController*>(screen.get());
    return !UILoading::Showing() && (!easy || easy->CheckLoadViewFinish());
  };
  const double from = cost::Frame();
  UIManager::NextMoudle(screen);
  double spent = cost::Frame() - from;
  for (int i = 0; i < 400 && !stands(); ++i) spent += Frame();
  return spent + Frame();
}

bool BackToHub() {
  for (int i = 0; i < 12; ++i) {
    const Rec<BaseController> top = UIManager::getCurrUIController();
    const bool isMain = Scenes::Current() == "Main";
    if (isMain && top && top->Name() == "MainGameController") return true;
    if (isMain && top) UIManager::BackMoudle(top);
    else UIManager::BackUIMainGameView();
    Frames(60);
  }
  return false;
}

void Screens(std::vector<std::string> names) {
  if (names.empty())
    for (const ScreenType* type : ScreenType::All()) names.push_back(type->name);
  EnterHub();
  int slow = 0, jerky = 0;
  fmt::print("{:<34}{:>8}{:>8}{:>8}{:>8}{:>8}\n", "ms", "first", "later", "again", "stands", "MB");
  for (const std::string& name : names) {
    const double first = Open(ScreenType::Make(name));
    double longest = 0;
    for (int i = 0; i < 180; ++i) longest = std::max(longest, Frame());
    const size_t before = cost::Allocations();
    const double still = Frame();
    const size_t allocations = cost::Allocations() - before;
    slow += first > 100, jerky += longest > 16;
    const bool back = BackToHub();
    const double again = back ? Open(ScreenType::Make(name)) : 0;
    fmt::print("{:<34}{:>8.1f}{:>8.1f}{:>8.1f}{:>8.2f}{:>8.0f} with {} allocations\n", name, first, longest, again,
               still, cost::Megabytes(), allocations);
    std::fflush(stdout);
    if (!back || !BackToHub()) {  // one that nobody leaves so: the login again
      Loop::Reset();
      EnterHub();
    }
  }
  Promise("first opening of any screen", "100 ms", fmt::format("{} of {} miss", slow, names.size()));
  Promise("no later frame over 16 ms", "", fmt::format("{} of {} miss", jerky, names.size()));
}

// --- Drawing without a graphics card

void Stages() {
  for (const char* name : kHeavy) {
    cost::drawing = false;
    EnterMain(Pictures::Player(name));
    Pictures::Show(name);
    Frames(static_cast<int>(Pictures::After(name) / kFrame));
    cost::drawing = true;
    GameTool::LoadGraphicSetting(0);  // cameras forget what they remembered while nothing was drawn
    Frames(10);
    const int count = 30;
    const double from = cost::Program();
    for (int i = 0; i < count; ++i) Loop::Step(kFrame), Device::Present();
    Promise(fmt::format("a frame of {} drawn by the processor", name), "",
            fmt::format("{:.0f} ms", (cost::Program() - from) / count));
    Loop::Reset();
  }
}

double Children() {
  rusage used;
  getrusage(RUSAGE_CHILDREN, &used);
  const auto seconds = [](const timeval& t) {
    return static_cast<double>(t.tv_sec) + static_cast<double>(t.tv_usec) / 1e6;
  };
  return seconds(used.ru_utime) + seconds(used.ru_stime);
}

void PicturesOf(const std::string& folder) {
  for (const char* name : kHeavy) {
    const double before = Children();
    const std::string command =
        fmt::format("{}/ivralan --picture {} --shot {}/speed.png >/dev/null", folder, name, folder);
    if (std::system(command.c_str()) != 0) fmt::print("no picture of {}\n", name);
    Promise(fmt::format("a picture of {}", name), "2 s", fmt::format("{:.1f} s", Children() - before));
  }
}

// Each part in a program of its own: none finds what another has loaded.
void Everything(const std::string& self) {
  fmt::print("| what | promised | now |\n|---|---|---|\n");
  std::fflush(stdout);
  for (const char* part : {"start", "hub", "screens", "stages", "pictures"})
    if (std::system(fmt::format("{} {} | grep '^|'", self, part).c_str()) != 0) fmt::print("{} fails\n", part);
}
}  // namespace

int main(int argc, char** argv) {
  const std::string part = argc > 1 ? argv[1] : "", self = std::filesystem::read_symlink("/proc/self/exe");
  if (part.empty()) return Everything(self), 0;
  if (part == "pictures") return PicturesOf(std::filesystem::path(self).parent_path()), 0;
  if (!Device::Open(1280, 720)) return 1;
  background::framesGoOn = true;
  Device::DrawUnseen();
  if (part == "start") Start();
  else if (part == "hub") Hub();
  else if (part == "screens") Screens({argv + 2, argv + argc});
  else if (part == "stages") Stages();
  Loop::Reset();
  Device::Close();
  return 0;
}
