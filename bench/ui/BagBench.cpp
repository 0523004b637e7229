/*
 * Times filling a scrolling grid with 500 items together with the frame that follows. The page is
 * built once, and its single item serves FillGrid as the pattern for the rows. Later iterations
 * fill the same grid with the same packs again.
 */
#include <benchmark/benchmark.h>

#include "engine/Loop.h"
#include "engine/ui/Arrangement.h"
#include "engine/ui/UIRoot.h"
#include "entities/Pack.h"
#include "ui/FillGrid.h"
#include "ui/PropItem.h"

namespace {
// A bag of 500 stacks: filled, then drawn for the first time.
void FillBag(benchmark::State& state) {
  Loop::Reset();
  auto page = Template::Parse(R"(<uIRoot><scrollView size="420,420"><object name="grid">
    <Grid cell="103,105" perLine="4"/><propItem name="goItem" size="90"/></object></scrollView></uIRoot>)",
                              "bag")
                  ->Clone(nullptr);
  auto grid = page->GetInChildren<Grid>();
  auto row = page->Find("goItem");
  List<Pack> packs;
  for (int i = 0; i < 500; ++i) {
    auto pack = New<Pack>();
    // The ids go round from 10 to 99: i = 95 gives id 15 with a count of 96.
    pack->goodsId = 10 + i % 90, pack->goodsCount = i + 1;
    packs.push_back(pack);
  }
  for (auto _ : state) {
    FillGrid<PropItem>(grid, row, packs, [](PropItem& item, const Rec<Pack>& pack) { item.Show(pack); });
    Loop::Step(1 / 60.);
  }
}
BENCHMARK(FillBag)->Unit(benchmark::kMillisecond);
}  // namespace
