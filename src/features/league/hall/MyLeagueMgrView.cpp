/*
 * Runs the hall as a set of tabs that depends on the player's office. InitView publishes the view
 * through ins() and asks the server for the league; the answer goes to the info panel, then Assign
 * deals the permitted tabs out to the buttons and opens the first. From there Choose switches
 * panels and lets them load when first needed. The red point on the applications tab follows a
 * flag in UserInstance, which the check panel clears.
 */
#include "features/league/hall/MyLeagueMgrView.h"

#include "features/league/LeagueInfoMgr.h"
#include "requests/ReqLeague.h"
#include "state/DisplayHelper.h"
#include "ui/StaticModelController.h"
#include "ui/View.h"

SCREEN(MyLeagueMgrController, MyLeagueMgrView, PrefabAttr("League/Prefab_MyLeagueMgr", REMOTE));

namespace {
PerRun<Ref<MyLeagueMgrView>> open;

struct Look {
  const char *name, *icon;
};
// Indexed by Tab, which starts at 1, hence the blank first entry.
constexpr Look kTabs[] = {{"", ""},
                          {"信息", "bank"},
                          {"管理", "account-multiple"},
                          {"邀请", "account-plus"},
                          {"审核", "account-check"},
                          {"说明", "book-open-variant"},
                          {"福利", "gift"}};

// Which tabs an office opens.
std::vector<int> TabsOf(int office) {
  using Tab = MyLeagueMgrView;
  switch (office) {
    case LeaguePlayer::LEAGUE_MASTER:
    case LeaguePlayer::LEAGUE_DEPUTY_OWNER:
    case LeaguePlayer::LEAGUE_PRESBYTER:
      return {Tab::Info, Tab::Members, Tab::Invite, Tab::Check, Tab::Rules, Tab::Welfare};
    case LeaguePlayer::LEAGUE_OWNER: return {Tab::Info, Tab::Members, Tab::Invite, Tab::Rules, Tab::Welfare};
    case LeaguePlayer::LEAGUE_MEMBER: return {Tab::Info, Tab::Members, Tab::Rules, Tab::Welfare};
    // An office not listed above gets just the two common tabs.
    default: return {Tab::Info, Tab::Members};
  }
}
}  // namespace

Ref<MyLeagueMgrView> MyLeagueMgrView::ins() { return *open; }

void MyLeagueMgrView::InitView() {
  *open = this;
  initLeagueInfo();
}
void MyLeagueMgrView::InitData() { StaticModelController::SetLabelState(StaticModelController::LEAGUECONTRI); }

void MyLeagueMgrView::initLeagueInfo() {
  auto take = [this](int office, int64_t week, const Rec<League>& league, const List<LeagueEvent>& news) {
    if (!league) return;  // no member any more
    infoPanel->requesCallBack(office, week, league, news);
    Assign(office);
  };
  ReqLeague().QueryLeagueForSelf(On(this, take));
}

// Buttons have no fixed meaning: for an ordinary member the first four become info, members, rules
// and welfare, and the rest are hidden.
void MyLeagueMgrView::Assign(int office) {
  const std::vector<int> tabs = TabsOf(office);
  for (size_t i = 0; i < tabButtons.size(); ++i) {
    SceneObject& button = tabButtons[i]->Object();
    button.SetActive(i < tabs.size());
    if (i >= tabs.size()) continue;
    const int tab = tabs[i];
    button.Child("Label")->Get<Label>()->SetText(kTabs[tab].name);
    button.Child("Icon")->Get<Sprite>()->SetName(std::string("icon_") + kTabs[tab].icon);
    // Cleared first, because the same button may have stood for another tab; the line below sets
    // it again for applications.
    DisplayHelper::ShowRedPoint(&button, false);
    if (tab == Check) checkButton_ = &button, ShowApplications();
    tabButtons[i]->onChange.Set(On(this, [this, tab](Toggle& button) {
      if (button.IsOn()) Choose(tab);
    }));
  }
  // The toggle is set quietly and the tab chosen by hand, so the panel opens even if the first
  // toggle was already on.
  tabButtons[0]->SetQuietly(true);
  Choose(Info);
}

void MyLeagueMgrView::ShowApplications() {
  DisplayHelper::ShowRedPoint(checkButton_, UserInstance::instance->RedPoint.hasLeagueMemberCheck == 1);
}

void MyLeagueMgrView::Choose(int tab) {
  // The order must follow Tab: panel i belongs to tab i + 1, so Invite, which is 3, shows
  // panels[2].
  SceneObject* panels[] = {&infoPanel->Object(),  &memberPanel->Object(), &invitePanel->Object(),
                           &checkPanel->Object(), rulesPanel.get(),       &welfarePanel->Object()};
  for (int i = 0; i < static_cast<int>(std::size(panels)); ++i) panels[i]->SetActive(i + 1 == tab);
  // Leaves before loaded_ is consulted: applications are asked for at each visit, the other panels
  // once.
  if (tab == Check) return checkPanel->requestInfo();
  if (!loaded_.insert(tab).second) return;
  if (tab == Members) memberPanel->requestInfo();
  if (tab == Invite) invitePanel->requestInfo();
  if (tab == Welfare) welfarePanel->requestInfo();
}
