/*
 * Times a whole battle of sixty lines, from resetting the loop to the round index reaching 60. The
 * config tables are unpacked once; each iteration hands them over again, sketches the battle,
 * loads its scene and steps frames. That preparation lies inside the measured time, but the frame
 * counters count only the frames after the onlooker has joined.
 */
#include <benchmark/benchmark.h>

#include "battle/BattleHud.h"
#include "battle/BattleInstance.h"
#include "battle/BattleSketch.h"
#include "battle/ScenceInit.h"
#include "config/DbUtil.h"
#include "engine/Content.h"
#include "engine/Loop.h"
#include "engine/Scenes.h"
#include "engine/Zip.h"

namespace {
struct Onlooker : BaseView, BattleHud {
  void Awake() override { Register(this, this); }
  void OpenSummon(Callback<int> choose) override { choose(0); }
};

// A battle of 60 lines between twelve units, half of them skills, in frames of a 60th second, without drawing.
void SixtyLines(benchmark::State& state) {
  Zip zip(Content::Read("config.zip").value_or(""));
  DbUtil::Entries tables;
  for (int i = 0; i < zip.Count(); ++i) tables[zip.Name(i)] = zip.Read(i).value();
  int64_t frames = 0;
  for (auto _ : state) {
    Loop::Reset();
    DbUtil::SetArchive(tables);
    BattleSketch battle;
    for (int id = 1; id <= 6; ++id) battle.Left(id, 1e6), battle.Right(1000 + id, 1e6);
    for (int i = 0; i < 60; ++i) {
      // With i = 0, 1001 acts on 1; with i = 1, 2 acts on 1001 to 1003. Since i % 2 and i % 6 go
      // together, only 2, 4 and 6 act on the left, and 1001, 1003 and 1005 on the right.
      const int who = i % 6 + 1;
      if (i % 2) battle.Act(who, 100 + who, {1001, 1002, 1003}, -100);
      else battle.Act(1000 + who, 1, {who}, -100);
    }
    battle.Start(static_cast<int>(RoleExecuteType::TEST));
    Scenes::Load("Fight_1");
    while (!ScenceInit::instance() || !ScenceInit::instance()->l) Loop::Step(1 / 60.);
    SceneObject::Create("onlooker")->Add<Onlooker>();
    const Ref<Live> live = ScenceInit::instance()->l;
    while (live->roundIndex < 60) Loop::Step(1 / 60.), ++frames;
  }
  state.counters["frames"] = static_cast<double>(frames) / static_cast<double>(state.iterations());
  // The inverted rate is time divided by millions of frames, hence microseconds: 2 s for 1,000
  // frames give 2000. Scene loading is part of that time.
  state.counters["us per frame"] =
      benchmark::Counter(static_cast<double>(frames) / 1e6, benchmark::Counter::kIsRate | benchmark::Counter::kInvert);
}
BENCHMARK(SixtyLines)->Unit(benchmark::kMillisecond);
}  // namespace
