/*
 * Taps the hub's active buttons twice in quick succession while answers are slow, and expects no
 * screen to be open twice. TapAll gathers the names of the screens it saw and returns to the hub
 * after each button.
 */
#include <set>

#include "engine/ui/Button.h"
#include "hub/Road.h"
#include "net/RemoteContext.h"

// An impatient player and a slow server.
namespace {
struct DoubleTap : Journey {
  static constexpr double kSlow = 0.4;  // seconds for each answer
  static Ref<SceneObject> Hub() { return &UIManager::getCurrUIController()->GetView()->Object(); }
  void BackToHub() {
    UIManager::BackUIMainGameView();
    ASSERT_TRUE(person.WaitFor(Open("MainGameController"), 20)) << Texts();
    person.Wait(1);
  }
  static std::multiset<std::string> Screens() {
    std::multiset<std::string> names;
    for (auto& screen : UIManager::UIList())
      if (screen) names.insert(screen->Name());
    return names;
  }
  // What opened after two taps on each button.
  std::set<std::string> TapAll() {
    std::set<std::string> all, buttons;
    for (auto& button : Hub()->GetAllInChildren<Button>()) buttons.insert(button->Object().name);
    for (const std::string& name : buttons) {
      // Buttons are kept by name and looked up again each round, so no reference has to outlive
      // the way to a screen and back.
      const Ref<SceneObject> button = Hub()->Find(name);
      if (!button || !button->Active()) continue;
      const glm::vec2 at = Person::Middle(*button, button->Get<Button>()->Area());
      // The answer to something else takes the wait mask away between the taps.
      ReqLogin(SimpleContext::GetDefault()).EnegryRecover([](bool) {});
      // 0.35 of the answer's 0.4 seconds pass first, so both taps fall just before the answer is
      // due.
      person.Wait(kSlow - 0.05);
      person.TapAt(at), person.TapAt(at);
      person.Wait(3);
      for (const std::string& screen : Screens()) {
        all.insert(screen);
        EXPECT_EQ(Screens().count(screen), 1u) << screen << " by " << name;
      }
      BackToHub();
    }
    return all;
  }
};

TEST_F(DoubleTap, OpensOneScreenFromEachButtonOfTheHub) {
  Begin("league");
  local->game.slow = kSlow;
  const std::set<std::string> opened = TapAll();
  EXPECT_GT(opened.size(), 12u);
  EXPECT_TRUE(opened.contains("LeagueTerritoryController"));
}
}  // namespace
