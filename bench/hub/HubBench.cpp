#include <benchmark/benchmark.h>
#include <unistd.h>

#include <fstream>

#include "config/DbUtil.h"
#include "engine/Content.h"
#include "engine/draw/Device.h"
#include "engine/Loop.h"
#include "engine/Scenes.h"
#include "engine/Zip.h"
#include "entities/PlayerExtra.h"
#include "hub/MainGameController.h"
#include "server/game/LocalServer.h"
#include "state/UserInstance.h"
#include "ui/UIManager.h"

namespace {
double Megabytes() {  // that the program holds in memory
  long pages = 0, resident = 0;
  std::ifstream("/proc/self/statm") >> pages >> resident;
  return static_cast<double>(resident * getpagesize()) / (1 << 20);
}

// The hub of a player who has everything, with his data taken from the server without a connection.
void Open(server::LocalServer& local) {
  Loop::Reset();
  Zip zip(Content::Read("config.zip").value());
  DbUtil::Entries tables;
  for (int i = 0; i < zip.Count(); ++i) tables[zip.Name(i)] = zip.Read(i).value();
  DbUtil::SetArchive(std::move(tables));
  const server::Account& me = *local.world.Prepare("level60");
  UserInstance::SetUserData(New<UserData>(me.player));
  UserInstance::instance->playerExtra = me.extra;
  Scenes::Load("Main");
  Loop::Steps(3);
}
void ShowHub() {
  UIManager::NextMoudle(New<MainGameController>());
  Loop::StepFor(3);
  if (!SceneObject::FindInScene("M6")) throw std::runtime_error("the team isn't on the stage");
}

// A frame of the open hub without its drawing: to stay below 2 ms.
void Frame(benchmark::State& state) {
  server::LocalServer local;
  Open(local);
  ShowHub();
  for (auto _ : state) Loop::Step(1 / 60.);
  Loop::Reset();
}
BENCHMARK(Frame)->Unit(benchmark::kMicrosecond);

// What textures, templates and objects of the hub hold: to stay below 150 MB. The driver's own memory is counted as well.
void Memory(benchmark::State& state) {
  for (auto _ : state) {
    Device::Open(1280, 720, "");
    server::LocalServer local;
    Open(local);
    const double before = Megabytes();
    ShowHub();
    state.counters["MB"] = Megabytes() - before;
    Loop::Reset();
    Device::Close();
  }
}
BENCHMARK(Memory)->Iterations(1)->Unit(benchmark::kMillisecond);

// The same with drawing; by the processor, where there is no graphics card.
void Drawn(benchmark::State& state) {
  Device::Open(1280, 720, "");
  server::LocalServer local;
  Open(local);
  ShowHub();
  for (auto _ : state) Loop::Step(1 / 60.);
  Loop::Reset();
  Device::Close();
}
BENCHMARK(Drawn)->Unit(benchmark::kMillisecond);
}  // namespace
