// road FOLDER: walks from the splash to the hub as a newcomer does, in real time and over real sockets, and writes a
// picture at each stop. It ends with an error when a stop is not reached, and says where the client is slow.
#include <cstdio>
#include <filesystem>

#include "boot/Person.h"
#include "engine/draw/Device.h"
#include "engine/draw/Screen.h"
#include "engine/Files.h"
#include "engine/Scenes.h"
#include "engine/Settings.h"
#include "server/game/LocalServer.h"
#include "ui/LoadingPanel.h"
#include "ui/UIManager.h"

namespace {
struct Walk {
  Person person;
  std::string folder;
  double since = 0;
  int failures = 0;

  void Stop(const char* name, bool reached, double longest) {
    const double took = Clock::Real() - since;
    std::printf("%-12s %5.2f s%s\n", name, took, !reached ? "  NOT REACHED" : took > longest ? "  TOO SLOW" : "");
    failures += !reached;
    person.Wait(1);  // what moves in has arrived
    if (!Device::Capture().SavePng(folder + "/" + name + ".png")) ++failures;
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
}  // namespace

int main(int argc, char** argv) {
  if (argc != 2 || !Device::Open(1280, 720, "Ivralan")) return 2;
  Device::DrawUnseen();                                     // it costs a player's time as well
  const std::string home = std::string(argv[1]) + "/home";  // of somebody who has never played
  std::filesystem::remove_all(home), std::filesystem::create_directories(home);
  Files::SetPrivate(home);
  server::LocalServer local("", 0);
  Settings::Set("accountService", local.accounts.webAddress + "/");
  Walk walk{{&RealFrame}, argv[1]};
  Person& person = walk.person;

  Scenes::Load("BeginScence");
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
  walk.Stop("loading", person.WaitFor([] { return UIManager::getGameObject()->GetInChildren<LoadingPanel>(); }), 2);
  walk.Stop("narration", person.Sees("很久很久以前"), 4);
  const auto isMain = [] {
    return Scenes::Current() == "Main" && !UIManager::getGameObject()->GetInChildren<LoadingPanel>();
  };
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
  Loop::Reset();
  Device::Close();
  return walk.failures ? 1 : 0;
}
