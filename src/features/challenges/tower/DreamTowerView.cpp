/*
 * Loads the player's tower run and shows the one page that fits it: entry selection, doors or
 * monster. Requests made from here and from the pages are answered with a record and its challenge
 * info, which OnDreamPagodaData stores before it picks the page. The panels read the run from this
 * view, so the record has to be in place before they are filled. The line-up panel lies over the
 * current page and is switched separately.
 */
#include "features/challenges/tower/DreamTowerView.h"

#include "config/XmlSysConfig.h"
#include "entities/ChallengeDefine.h"
#include "entities/DreamPagoda.h"
#include "entities/ItemConst.h"
#include "features/pvp/ranks/RankListController.h"
#include "requests/ReqDreamPagoda.h"
#include "state/GameTool.h"
#include "ui/SoundPlayer.h"
#include "ui/View.h"

namespace {
SCREEN(DreamTowerController, DreamTowerView, PrefabAttr("DreamTower/Prefab_DreamTower", REMOTE));
}

void DreamTowerView::InitView() {
  Rec<ChallengeDefine>& define = GetController()->challengeDefine;
  // Looked up only when the controller doesn't have a definition yet; one that is already set is
  // kept.
  if (!define) define = XmlSysConfig::ChallengeDefineList().Find([](auto& row) { return row->module == "DreamTower"; });
  OnCurrentDreamTowerData();
}
void DreamTowerView::OnEnable() { SoundPlayer::PlayBGM("Tower_background"); }

void DreamTowerView::OnCurrentDreamTowerData() { ReqDreamPagoda().Query(On(this, &DreamTowerView::OnDreamPagodaData)); }
void DreamTowerView::Keep(const Rec<DreamPagoda>& record, const Rec<ChallengeInfo>& info) {
  dreamPagoda = record, ci = info;
}
void DreamTowerView::OnDreamPagodaData(const Rec<DreamPagoda>& record, const Rec<ChallengeInfo>& info) {
  Keep(record, info);
  // Without a record no page is chosen, and whatever is showing stays.
  if (!dreamPagoda) return;
  // No progress means that the run has not been entered, so this is tested before the phase. A
  // phase that matches neither of the others leaves the page unchanged.
  if (dreamPagoda->progress == 0) Show(*enterSelectPanel), enterSelectPanel->InitView(*this);
  else if (dreamPagoda->gatePhase == DreamPagoda::GATE_PHASE_选关中) Show(*portalPanel), portalPanel->Init(*this);
  else if (dreamPagoda->gatePhase == DreamPagoda::GATE_PHASE_挑战中) Show(*monsterPanel), monsterPanel->DoInit(*this);
}

void DreamTowerView::Show(const Component& panel) {
  waiting->SetActive(false);
  const Component* all[] = {enterSelectPanel.get(), portalPanel.get(), monsterPanel.get(), battleTeamPanel.get()};
  // The line-up is in the list too, so changing to any of the three pages also closes it.
  for (const Component* other : all) other->Object().SetActive(other == &panel);
}
void DreamTowerView::ToggleBattleTeamPanel(bool show) { battleTeamPanel->Object().SetActive(show); }

void DreamTowerView::OnSelectGate(int index) {
  ReqDreamPagoda().EnterNewGate(On(this, &DreamTowerView::OnDreamPagodaData), index);
}

// One step back: from the line-up to the floor, from the doors that were only looked at as well.
void DreamTowerView::ClickBack() {
  // The order matters: a busy line-up blocks going back altogether, an open one is closed first,
  // and only then does the page beneath count.
  if (battleTeamPanel->busy->Object().Active()) return;  // the fight is about to show
  if (battleTeamPanel->Object().Active()) return ToggleBattleTeamPanel(false);
  // With no door left to choose, the run is asked for again, and its phase selects the page
  // instead of the screen closing.
  if (portalPanel->Object().Active() && portalPanel->AllDecided()) return OnCurrentDreamTowerData();
  BaseView::ClickBack();
}

// --- Around it

void DreamTowerView::OnClickExchange() {
  using Shown = Callback<List<Mall>, List<int32_t>>;
  // The exchange panel gets its requests and its currency as callbacks and values, so the tower's
  // shop needs no panel of its own.
  exchangePanel->Open({.query = [](Shown done) { ReqDreamPagoda().QueryMallList(done); },
                       .buy = [](Callback<List<Award>> done, int id) { ReqDreamPagoda().BuyItem(done, id); },
                       .renew = [](Shown done) { ReqDreamPagoda().RefreshMall(done); },
                       .refreshCost = 2000,
                       .costType = ItemConst::ITEM_梦幻晶尘,
                       .coin = "梦幻晶尘",
                       .coins = [] { return UserInstance::GetCountInPack(ItemConst::ITEM_梦幻晶尘); },
                       .countsOne = false});
}
void DreamTowerView::OnClickRank() {
  Open<RankListController>([](auto& ranks) { ranks.tabIndex = ranks.DREAM; });
}
void DreamTowerView::OnClickRule() { rulePanel->SetActive(true); }
void DreamTowerView::CloseRulePanel() { rulePanel->SetActive(false); }
