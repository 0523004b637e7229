/*
 * Shows one mine in three panels, of which one is visible at a time. Name, picture and table row
 * come from the controller, which the map fills when it opens the screen; the panels themselves
 * read the mine's state from LeagueMineInfoMgr. The first panel is set up once with the screen,
 * the other two whenever their tab is chosen.
 */
#include "features/league/mines/LeagueMineGuardArmyView.h"
#include "features/league/mines/LeagueMineGuardMonsterView.h"
#include "features/league/mines/LeagueMineInfoMgrController.h"
#include "features/league/mines/LeagueMineInfoModuleView.h"
#include "ui/StaticModelController.h"
#include "ui/Tabs.h"
#include "ui/View.h"

class LeagueMineInfoMgrView : public EasyBaseView<LeagueMineInfoMgrController> {
 public:
  FIELD(Label, mineName);
  FIELDS(Toggle, tabs);  // what it yields, its guardian, its defenders
  FIELD(LeagueMineInfoModuleView, leagueMineInfoModuleView);
  FIELD(LeagueMineGuardMonsterView, leagueMineGuardMonsterView);
  FIELD(LeagueMineGuardArmyView, leagueMineGuardArmyView);
  HANDLER(onClickMineInfoBtn, const UiEvent& e);
  HANDLER(onClickGuardMonster, const UiEvent& e);
  HANDLER(onClickGuardArmyBtn, const UiEvent& e);
  void InitView() override;
  void InitData() override { StaticModelController::SetLabelState(StaticModelController::LEAGUECONTRI); }

 private:
  void switchPanel(const Component& shown);
};
SCREEN(LeagueMineInfoMgrController, LeagueMineInfoMgrView,
       PrefabAttr("LeagueMine/Prefab_LeagueMineInfoMgrView", REMOTE));

void LeagueMineInfoMgrView::InitView() {
  const LeagueMineInfoMgrController& opened = *GetController();
  mineName->SetText(opened.mineName);
  // Without a table row only the name is set: the panel's init() would read through the empty row.
  if (!opened.conf) return;
  // The own mine has neither guardian nor defenders to fight, so the tabs from index 1 on are
  // hidden and only the yield is left.
  if (opened.conf->type == LeagueMineInfoMgr::kOwn)
    for (size_t i = 1; i < tabs.size(); ++i) tabs[i]->Object().SetActive(false);
  switchPanel(*leagueMineInfoModuleView);
  leagueMineInfoModuleView->init(opened.conf);
  leagueMineInfoModuleView->iconSprite->SetPath(opened.spriteName);
}

void LeagueMineInfoMgrView::switchPanel(const Component& shown) {
  // Compares addresses, so the argument must be one of these three panels; another component would
  // hide them all.
  for (Component* panel : std::initializer_list<Component*>{
           leagueMineInfoModuleView.get(), leagueMineGuardMonsterView.get(), leagueMineGuardArmyView.get()})
    panel->Object().SetActive(panel == &shown);
}
void LeagueMineInfoMgrView::onClickMineInfoBtn(const UiEvent& e) {
  if (e.on) switchPanel(*leagueMineInfoModuleView);
}
void LeagueMineInfoMgrView::onClickGuardMonster(const UiEvent& e) {
  // A toggle also reports that it goes off. Without this test the tab being left would bring its
  // own panel back.
  if (!e.on) return;
  switchPanel(*leagueMineGuardMonsterView);
  leagueMineGuardMonsterView->init();
}
void LeagueMineInfoMgrView::onClickGuardArmyBtn(const UiEvent& e) {
  if (!e.on) return;
  switchPanel(*leagueMineGuardArmyView);
  leagueMineGuardArmyView->init();
}
