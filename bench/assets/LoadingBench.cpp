#include <benchmark/benchmark.h>

#include <chrono>

#include "assets/Catalog.h"
#include "assets/ContentStore.h"
#include "engine/Content.h"
#include "engine/Loop.h"
#include "engine/SceneObject.h"

static void ReadCatalog(benchmark::State& state) {
  const std::string text = Content::ReadShipped("catalog.json").value();
  for (auto _ : state) benchmark::DoNotOptimize(Catalog::Parse(text));
}
BENCHMARK(ReadCatalog)->Unit(benchmark::kMillisecond);

// What a battle loads: twelve fighters, and the effects that all battles need. longest: the longest frame, in ms.
static void LoadBattle(benchmark::State& state) {
  double longest = 0;
  for (auto _ : state) {
    Loop::Reset();
    Loop::Step(1 / 60.);  // the program's first frame reads the catalog
    std::vector<Rec<LoadHandle>> loads{ContentStore::LoadAll<SceneObject>("FxAllLoad")};
    for (int id = 1; id <= 12; ++id)
      loads.push_back(ContentStore::Load<SceneObject>("Assets/RoleModel/M" + std::to_string(id) + ".prefab"));
    while (!std::ranges::all_of(loads, [](auto& load) { return load->Done(); })) {
      auto before = std::chrono::steady_clock::now();
      Loop::Step(1 / 60.);
      longest = std::max(longest, std::chrono::duration<double>(std::chrono::steady_clock::now() - before).count());
    }
  }
  state.counters["longest"] = longest * 1000;
}
BENCHMARK(LoadBattle)->Unit(benchmark::kMillisecond);
