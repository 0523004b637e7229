/*
 * Times drawing the UI when nothing changes, when some labels change, when everything moves, when
 * the panel is switched off and on, and when a list scrolls. All of them start with Rows, which
 * builds the same widgets from a template text and draws them once, so that the loops measure
 * later draws rather than the first one. List steps whole frames of the loop; the others call
 * DrawAll directly.
 */
#include <benchmark/benchmark.h>

#include "engine/Loop.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/UIRoot.h"

// 1,500 widgets in 300 rows: two pictures, two Chinese labels and a button each; up to the finished draw list.
namespace {
// The two arguments wrap the rows in further elements, as List does with a scroll view and a grid;
// the opening tags in one must be closed by the other.
Ref<SceneObject> Rows(const char* before = "", const char* behind = "") {
  Loop::Reset();
  std::string rows;
  for (int i = 0; i < 300; ++i)
    rows += fmt::format(R"(<object at="0,{}"><sprite sprite="row" size="600,64"/><sprite sprite="金币" at="-250,0"/>
      <label text="初级经验瓶" at="-100,10"/><label text="限购{}" at="-100,-10"/>
      <button size="92,40" sprite="button_honey_small" text="领取"/></object>)",
                        i, i + 1000);
  auto root = Template::Parse(fmt::format("<uIRoot><panel>{}{}{}</panel></uIRoot>", before, rows, behind), "bench")
                  ->Clone(nullptr);
  UIRoot::DrawAll();
  return root;
}

void Still(benchmark::State& state) {
  auto root = Rows();
  for (auto _ : state) UIRoot::DrawAll();
}
BENCHMARK(Still)->Unit(benchmark::kMicrosecond);

void HundredLabelsChange(benchmark::State& state) {
  auto root = Rows();
  std::vector<Ref<Label>> labels;
  // Each row has one label with this beginning, so the first hundred of 300 are taken.
  for (auto& l : root->GetAllInChildren<Label>())
    if (l->Text().starts_with("限购") && labels.size() < 100) labels.push_back(l);
  int n = 0;
  for (auto _ : state) {
    ++n;
    // The two texts alternate, so every iteration really changes each label, while the length
    // stays the same.
    for (auto& l : labels) l->SetText(n % 2 ? "限购2345" : "限购6789");
    UIRoot::DrawAll();
  }
}
BENCHMARK(HundredLabelsChange)->Unit(benchmark::kMicrosecond);

void AllMove(benchmark::State& state) {
  auto root = Rows();
  float y = 0;
  for (auto _ : state) {
    // The height grows in each iteration, so that no position equals the one before.
    root->Child(0)->SetLocalPosition({0, y += 1, 0});
    UIRoot::DrawAll();
  }
}
BENCHMARK(AllMove)->Unit(benchmark::kMicrosecond);

void OpenAgain(benchmark::State& state) {
  auto root = Rows();
  for (auto _ : state) {
    root->Child(0)->SetActive(false);
    root->Child(0)->SetActive(true);
    UIRoot::DrawAll();
  }
}
BENCHMARK(OpenAgain)->Unit(benchmark::kMicrosecond);

// The same rows as a list that scrolls, in whole frames.
void List(benchmark::State& state, float speed) {
  // 300 cells of 72 make a content 21,600 high behind a window of 400.
  auto root =
      Rows(R"(<scrollView size="600,400" bar="scroll"><grid cell="600,72" perLine="1">)", "</grid></scrollView>");
  Loop::Steps(3);
  auto list = root->GetInChildren<ScrollView>();
  for (auto _ : state) {
    // At the end the list jumps back by 20,000, so that it can go on scrolling however many
    // iterations run. At 7 a frame that stretch lasts about 2,858 frames.
    list->MoveBy({0, list->AtEnd() ? -20000 : speed});
    Loop::Step(1 / 60.);
  }
}
BENCHMARK_CAPTURE(List, stands, 0.f)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(List, scrolls, 7.f)->Unit(benchmark::kMicrosecond);
}  // namespace
