/*
 * Times opening a generated screen and leaving it again, in whole frames. The template source is
 * replaced before the loop is reset and the scene loaded, so that the screen's template comes from
 * Widgets while other paths still lead to the shipped content.
 */
#include <benchmark/benchmark.h>

#include "engine/Content.h"
#include "engine/Loop.h"
#include "engine/Scenes.h"
#include "ui/UIManager.h"

namespace {
struct ManyController : EasyBaseController<class ManyView> {};
struct ManyView : EasyBaseView<ManyController> {};
SCREEN(ManyController, ManyView);

// Every third widget from the first on is a button: 150 widgets are 50 buttons and 100 labels.
std::string Widgets(int count) {
  std::string xml = "<panel>";
  for (int i = 0; i < count; ++i)
    xml += i % 3 ? "<label text=\"商城\" at=\"0,0\" style=\"title\"/>"
                 : "<button sprite=\"button_honey\" text=\"购买\" size=\"160,52\"/>";
  return xml + "</panel>";
}

// The frame that creates a screen of 150 widgets, its template loaded before, and going back.
void OpenAndClose(benchmark::State& state) {
  Template::SetSource([](const std::string& path) {
    return path.ends_with("Prefab_Many") ? Widgets(150) : Content::Read("templates/" + path + ".xml");
  });
  Loop::Reset();
  Scenes::Load("Main");
  Loop::Steps(3);
  // Each iteration uses a new controller and goes back from it, so that screens do not pile up.
  for (auto _ : state) {
    auto screen = New<ManyController>();
    UIManager::NextMoudle(screen);
    Loop::Steps(3);
    UIManager::BackMoudle(screen);
    Loop::Steps(1);
  }
}
BENCHMARK(OpenAndClose)->Unit(benchmark::kMillisecond);
}  // namespace
