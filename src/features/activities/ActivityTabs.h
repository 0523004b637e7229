#pragma once
#include "engine/ui/Arrangement.h"
#include "engine/ui/Toggle.h"
#include "features/activities/ActivityPanel.h"
#include "state/DayWatch.h"

// The bookmarks of the activities that run, at the left of both screens. Each shows its page.
class ActivityTabs : public Component {
 public:
  struct Kind {
    int id;
    const char* icon;
    std::vector<int RedPoint::*> flags = {};  // 1 in any of them: there is something to take
    bool dot = true;                          // and a red point says so
    int level = 0;                            // the player's, from which on it opens
  };
  FIELD(Grid, tabGrid);
  FIELD(SceneObject, tabItem);

  // In the order of the rows; those without a kind or a page get no tab.
  void Build(const List<ActivityControl>& rows, const std::vector<Kind>& kinds,
             const std::vector<Ref<ActivityPanel>>& panels);
  bool Choose(int id);  // as a tap does; false: there is no such tab
  void ChooseFirst();
  void ShowAgain();  // the page that was chosen last
  void LoadAnew();   // the same, with what the server says now
  static bool HasNews(const Kind& kind);

 private:
  struct Tab {
    const Kind* kind;
    Ref<Toggle> toggle;
    Ref<ActivityPanel> panel;
  };
  void Open(int id);
  void ShowRedPoints();
  void LookAgain();
  DayWatch today_;
  std::vector<Tab> tabs_;
  int current_ = -1;
};
