/*
 * Keeps a table of named pictures that PICTURE fills through Add before main starts. Player and
 * After tell how to prepare a picture, and Show runs it. TapSoon lets a picture press something on
 * a screen once it has come up.
 */
#include "program/Pictures.h"

#include <cstdio>
#include <map>

#include "engine/ui/Label.h"
#include "engine/ui/TapArea.h"
#include "state/PersistInstance.h"
#include "ui/UIManager.h"

namespace {
struct Entry {
  void (*show)();
  const char* player;
  double after;
};
std::map<std::string, Entry>& All() {
  // Other files add to this while their static variables are set up, in no fixed order between
  // files. A static inside the function is built at its first use, so it is there in time.
  static std::map<std::string, Entry> all;
  return all;
}
int shownOf = 0;
}  // namespace

bool Pictures::Add(const char* name, void (*show)(), const char* player, double after) {
  // Of two pictures with one name the first stays, and the second gets false.
  return All().emplace(name, Entry{show, player, after}).second;
}

std::string Pictures::Player(const std::string& name) {
  auto it = All().find(name);
  return it == All().end() ? "" : it->second.player;
}
double Pictures::After(const std::string& name) {
  auto it = All().find(name);
  return it == All().end() ? 1 : it->second.after;
}

int Pictures::Of(int otherwise) { return shownOf ? shownOf : otherwise; }
bool Pictures::Show(const std::string& name, int of) {
  // Set before the picture runs, because its code asks Of for it; 0 means that nobody was chosen.
  shownOf = of;
  auto it = All().find(name);
  if (it != All().end()) return it->second.show(), true;
  std::fprintf(stderr, "there is no picture %s; there are:\n", name.c_str());
  for (auto& [known, picture] : All()) std::fprintf(stderr, "  %s\n", known.c_str());
  return false;
}

void TapSoon(const std::string& what, float seconds) {
  // The text is copied into the lambda, since the caller's string may be gone when it runs.
  PersistInstance::DelayExecute(seconds, [what] {
    auto areas = UIManager::getGameObject()->GetAllInChildren<TapArea>();
    // Goes from the last area to the first and taps only the first match. Testing before the
    // decrement lets the unsigned i end at 0 and copes with an empty list.
    for (size_t i = areas.size(); i-- > 0;) {
      auto label = areas[i]->Object().GetInChildren<Label>();
      if (areas[i]->Object().name != what && !(label && label->Text() == what)) continue;
      return areas[i]->Clicked({});
    }
  });
}
