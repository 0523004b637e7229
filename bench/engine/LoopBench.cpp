/*
 * Measures basic costs of the engine: a frame in which nothing is due, copying and destroying a
 * small object tree, and one call through an object handle. Objects and prototypes are created
 * before each timed loop.
 */
#include <benchmark/benchmark.h>

#include "engine/Loop.h"
#include "engine/SceneObject.h"
#include "engine/Template.h"

namespace {
struct Idle : Component {
  // Waits far longer than the benchmark's simulated time, so the routine stays suspended
  // throughout.
  Routine Sleep() { co_await Seconds(1e9); }
};
COMPONENT(Idle);

void IdleFrame(benchmark::State& state) {  // over 5,000 idle objects with 10,000 waiting routines
  Loop::Reset();
  for (int i = 0; i < 5000; ++i) {
    auto idle = SceneObject::Create("idle")->Add<Idle>();
    idle->StartRoutine(idle->Sleep());
    idle->StartRoutine(idle->Sleep());
  }
  // Lets the new components and routines settle before timing begins.
  Loop::Steps(3);
  for (auto _ : state) Loop::Step(1 / 60.);
}
BENCHMARK(IdleFrame);

void CloneRow(benchmark::State& state) {  // a row of ten objects, copied and removed
  Loop::Reset();
  std::string row = "<object name='row'>";
  for (int i = 0; i < 9; ++i) row += "<object><Idle/></object>";
  auto prototype = Template::Parse(row + "</object>", "row");
  for (auto _ : state) {
    prototype->Clone(nullptr)->Destroy();
    // A frame of zero length, so that the loop's work after the removal counts as well.
    Loop::Step(0);
  }
}
BENCHMARK(CloneRow);

void UseHandle(benchmark::State& state) {
  auto idle = SceneObject::Create("o");
  for (auto _ : state) benchmark::DoNotOptimize(idle->Layer());
}
BENCHMARK(UseHandle);
}  // namespace
