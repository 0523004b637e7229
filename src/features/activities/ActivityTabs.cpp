/*
 * Makes a tab for each activity that has both a kind and a page, and shows one page at a time.
 * Build comes first, as it fills the tabs that the other methods walk through; then Choose or
 * ChooseFirst opens a page. Open notes the page in current_, which later reloads go by. A timer
 * renews the red points and, on a new day, the data.
 */
#include "features/activities/ActivityTabs.h"

#include "engine/ui/Sprite.h"
#include "entities/AwardConfig.h"
#include "entities/PlayerExtra.h"
#include "state/DisplayHelper.h"
#include "ui/MsgToastController.h"

COMPONENT(ActivityTabs);

List<AwardConfig> ActivityPanel::Rows(int type) {
  List<AwardConfig> rows;
  for (const Rec<AwardConfig>& row : Info().list)
    if (row && row->type == type) rows.push_back(row);
  return rows;
}

bool ActivityTabs::HasNews(const Kind& kind) {
  return std::ranges::any_of(kind.flags, [](auto flag) { return UserInstance::instance->RedPoint.*flag == 1; });
}

void ActivityTabs::Build(const List<ActivityControl>& rows, const std::vector<Kind>& kinds,
                         const std::vector<Ref<ActivityPanel>>& panels) {
  for (const Rec<ActivityControl>& row : rows) {
    const auto kind = std::ranges::find(kinds, row->id, &Kind::id);
    const auto panel = std::ranges::find_if(panels, [&](auto& p) { return p->id == row->id; });
    if (kind == kinds.end() || panel == panels.end()) continue;
    (*panel)->activity = row;
    auto tab = tabGrid->AddRow(*tabItem);
    tab->SetActive(true);
    auto toggle = tab->GetInChildren<Toggle>();
    toggle->SetText(row->name);
    toggle->Object().Child("Icon")->Get<Sprite>()->SetName(kind->icon);
    toggle->onClick.Add(On(this, [this, id = row->id, level = kind->level] {
      if (UserInstance::UserData()->level >= level) return Open(id);
      Toast("等级不足，需要" + std::to_string(level) + "级开启");
      // The tab that was open before is chosen again. While current_ is still -1 there is none,
      // and nothing happens.
      Choose(current_);
    }));
    // The tab keeps a pointer into kinds, so the list given to Build must outlive the tabs.
    tabs_.push_back({&*kind, toggle, *panel});
  }
  constexpr float kEach = 2;  // seconds
  LookAgain();
  Invoke(&ActivityTabs::LookAgain, kEach, kEach);
}

// With a new day all pages ask the server anew.
void ActivityTabs::LookAgain() {
  if (today_.HasBegun()) LoadAnew();
  ShowRedPoints();
}
void ActivityTabs::LoadAnew() {
  // Every page forgets, but only the one on show is opened again at once; the others get their
  // turn when they are chosen.
  for (const Tab& tab : tabs_) tab.panel->Forget();
  ShowAgain();
}

bool ActivityTabs::Choose(int id) {
  const auto tab = std::ranges::find(tabs_, id, [](const Tab& t) { return t.kind->id; });
  if (tab == tabs_.end()) return false;
  tab->toggle->Set(true);
  Open(id);
  return true;
}
// The player may have been faster than the server, whose answer comes now: then his page is shown with it.
void ActivityTabs::ChooseFirst() {
  if (current_ != -1) return ShowAgain();
  const int level = UserInstance::UserData()->level;
  // The tabs stand in the order of the rows, so this is the topmost one whose level the player has
  // reached. If there is none, no page opens.
  const auto first = std::ranges::find_if(tabs_, [&](const Tab& tab) { return level >= tab.kind->level; });
  if (first != tabs_.end()) Choose(first->kind->id);
}
void ActivityTabs::ShowAgain() {
  if (current_ != -1) Open(current_);
}

void ActivityTabs::Open(int id) {
  current_ = id;
  // The page is made active before its Open runs.
  for (const Tab& tab : tabs_) tab.panel->Object().SetActive(tab.kind->id == id);
  for (const Tab& tab : tabs_)
    if (tab.kind->id == id) tab.panel->Open();
  ShowRedPoints();
}

void ActivityTabs::ShowRedPoints() {
  for (const Tab& tab : tabs_) DisplayHelper::ShowRedPoint(&tab.toggle->Object(), tab.kind->dot && HasNews(*tab.kind));
}
