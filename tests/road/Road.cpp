// road FOLDER: walks from the splash to the hub as a newcomer does, in real time and over real sockets, looks around as
// somebody who has played for a while, and writes a picture at each stop, and a sheet of them. It ends with an error when a
// stop is not reached, and says where the client is slow.
#include <cstdio>
#include <filesystem>

#include "boot/Person.h"
#include "engine/draw/Device.h"
#include "engine/draw/Screen.h"
#include "engine/Files.h"
#include "engine/Scenes.h"
#include "engine/Settings.h"
#include "server/game/LocalServer.h"
#include "state/UserInstance.h"
#include "ui/LoadingPanel.h"
#include "ui/UIManager.h"

namespace {
// Pictures side by side, each a third as wide and as high.
struct Sheet {
  static constexpr int kAcross = 4, kSmaller = 3;
  std::vector<Picture> pictures;

  bool Save(const std::string& path) const {
    const int width = pictures.front().width / kSmaller, height = pictures.front().height / kSmaller;
    const int rows = (static_cast<int>(pictures.size()) + kAcross - 1) / kAcross;
    Picture sheet(width * kAcross, height * rows);
    for (size_t i = 0; i < pictures.size(); ++i)
      for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
          for (int colour = 0; colour < 4; ++colour) {
            int sum = 0;
            for (int from = 0; from < kSmaller * kSmaller; ++from)
              sum += pictures[i].At(x * kSmaller + from % kSmaller, y * kSmaller + from / kSmaller)[colour];
            const int column = static_cast<int>(i) % kAcross, row = static_cast<int>(i) / kAcross;
            sheet.At(column * width + x, row * height + y)[colour] = static_cast<uint8_t>(sum / (kSmaller * kSmaller));
          }
    return sheet.SavePng(path);
  }
};

constexpr std::pair<const char*, const char*> kScreens[] = {  // buttons of the hub; the doll house is another scene
    {"角色", "characters"}, {"副本", "story"},  {"契约", "draw"},   {"挑战", "challenges"},
    {"商城", "shop"},       {"家族", "league"}, {"娃娃屋", "house"}};
constexpr std::string_view kLeftOut[] = {"film", "notice", "server", "ready", "loading", "again", "hub again"};

struct Walk {
  Person person;
  std::string folder;
  double since = 0;
  int failures = 0;
  Sheet sheet;

  void Stop(const char* name, bool reached, double longest) {
    const double took = Clock::Real() - since;
    std::printf("%-12s %5.2f s%s\n", name, took, !reached ? "  NOT REACHED" : took > longest ? "  TOO SLOW" : "");
    failures += !reached;
    person.Wait(1);  // what moves in has arrived
    const Picture seen = Device::Capture();
    if (!seen.SavePng(folder + "/" + name + ".png")) ++failures;
    if (!std::ranges::count(kLeftOut, std::string_view(name))) sheet.pictures.push_back(seen);
    std::fflush(stdout);
    since = Clock::Real();
  }
};

void RealFrame() {
  using Time = std::chrono::steady_clock;
  static Time::time_point last = Time::now();
  std::this_thread::sleep_until(last + std::chrono::microseconds(16667));
  const Time::time_point now = Time::now();
  Loop::Step(std::chrono::duration<double>(now - last).count());
  last = now;
}
const auto isLoading = [] { return static_cast<bool>(UIManager::getGameObject()->GetInChildren<LoadingPanel>()); };
const auto isMain = [] { return Scenes::Current() == "Main" && !isLoading(); };

// Somebody who has never played here starts the program and goes to the login's panel.
std::unique_ptr<server::LocalServer> Start(Walk& walk) {
  Loop::Reset();
  const std::string home = walk.folder + "/home";
  std::filesystem::remove_all(home), std::filesystem::create_directories(home);
  Files::SetPrivate(home);
  auto local = std::make_unique<server::LocalServer>("", 0);
  Settings::Set("accountService", local->accounts.webAddress + "/");
  Scenes::Load("BeginScence");
  walk.since = Clock::Real();
  return local;
}
void SkipFilm(Person& person) {
  person.WaitFor([] { return Scenes::Current() == "BeginGame"; });
  person.Wait(1);
  person.TapThing("film");
  person.Sees("游客登录");
  person.TapThing("checkPrivacy");
}

void Newcomer(Walk& walk) {
  Person& person = walk.person;
  const auto local = Start(walk);
  person.Wait(2);
  walk.Stop("splash", true, 3);
  const bool film = person.WaitFor([] { return Scenes::Current() == "BeginGame"; });
  person.Wait(1);
  walk.Stop("film", film, 4);
  person.TapThing("film");
  walk.Stop("login", person.Sees("游客登录"), 0.4);
  person.TapThing("checkPrivacy");
  person.Tap("游客登录");
  walk.Stop("notice", person.Sees("公告"), 1);
  person.TapThing("close");
  walk.Stop("server", person.Sees("开始游戏"), 1);
  walk.Stop("ready", person.WaitFor([] { return !Person::Find("正在"); }), 5);  // the tables are there
  person.Tap("开始游戏");
  walk.Stop("loading", person.WaitFor(isLoading), 2);
  walk.Stop("narration", person.Sees("很久很久以前"), 4);
  // Taps hurry the narration, and lead on in what is said during the first battle.
  const glm::vec2 lowerMiddle(Screen::Width() * 0.5f, Screen::Height() * 0.12f);
  const auto tapUntil = [&](std::function<bool()> test, double seconds) {
    for (const double end = Clock::Real() + seconds; !test() && Clock::Real() < end;)
      person.TapAt(lowerMiddle), person.Wait(0.4);
    return test();
  };
  walk.Stop("battle", tapUntil([] { return Person::Find("星星糖，现在") || Person::Find("帽子里的影子"); }, 25), 25);
  walk.Stop("hub", tapUntil(isMain, 180), 180);

  UIManager::BackMainMenu();
  person.Sees("账号登录");
  person.TapThing("checkPrivacy");
  person.Tap("登 录");
  person.Sees("花车巡游");
  person.TapThing("close");
  walk.Stop("again", person.Sees("开始游戏"), 4);
  person.Tap("开始游戏");
  walk.Stop("hub again", person.WaitFor(isMain), 2);
}

// The local server knows somebody who is further on, without a password.
void LookAround(Walk& walk) {
  Person& person = walk.person;
  const auto local = Start(walk);
  SkipFilm(person);
  for (const char* field : {"inputUserName", "inputPassword"}) person.TapThing(field), person.Type("league");
  person.Tap("登 录");
  person.Sees("公告"), person.Wait(1), person.TapThing("close");
  person.WaitFor([] { return !Person::Find("正在"); });
  person.Tap("开始游戏");
  person.WaitFor(isMain);
  UserInstance& me = *UserInstance::instance;  // nothing shall open by itself now
  me.isShowActivity = me.isShowActivityCenter = me.isShowPromotion = me.isShowReturnReward = true;
  person.Wait(2);
  walk.since = Clock::Real();
  for (auto [button, name] : kScreens) {
    const auto isOpen = [] { return UIManager::getCurrUIController()->Type().name != "MainGameController"; };
    UIManager::BackUIMainGameView();
    person.WaitFor([&] { return isMain() && !isOpen(); });
    person.Wait(1);
    person.Tap(button);
    const bool open = person.WaitFor(isOpen, 20);
    person.Wait(2), person.WaitFor([] { return !isLoading(); }), person.Wait(1);
    walk.Stop(name, open, 10);
  }
}
}  // namespace

int main(int argc, char** argv) {
  if (argc != 2 || !Device::Open(1280, 720, "Ivralan")) return 2;
  Device::DrawUnseen();  // it costs a player's time as well
  Walk walk{{&RealFrame}, argv[1]};
  Newcomer(walk);
  LookAround(walk);
  if (!walk.sheet.Save(walk.folder + "/sheet.png")) ++walk.failures;
  Loop::Reset();
  Device::Close();
  return walk.failures ? 1 : 0;
}
