/*
 * Supplies the ordinary arena's requests, shop and numbers to ArenaPage. Most of the Ask methods
 * hand the page's own callback straight to a request, so the answer goes back without passing
 * through here; a fight is different, as its answer comes to GetBattleField, which enters the
 * battle. While the newbie guide is at certain steps, the list of opponents, the fight and the
 * first purchase go to requests of their own.
 */
#include "battle_screens/BattleStart.h"
#include "entities/AdConfig.h"
#include "entities/FuncMall.h"
#include "entities/Player.h"
#include "entities/PlayerExtra.h"
#include "features/pvp/arena/ArenaController.h"
#include "features/pvp/arena/ArenaPage.h"
#include "features/pvp/ranks/RankListController.h"
#include "features/social/OtherPlayerInfoController.h"
#include "requests/ReqBattleArena.h"
#include "requests/ReqExchangeMall.h"
#include "requests/ReqGuide.h"
#include "requests/ReqPvpRecord.h"
#include "requests/ReqRank.h"
#include "state/GameTool.h"
#include "state/PlayerRoleInfo.h"
#include "state/UserInstance.h"
#include "ui/NewbieGuideView.h"

class ArenaView : public ArenaPage {
 public:
  FIELD(Label, label_MyFight);

  void InitView() override;
  void OnDestroy() override;
  void LookAt(int64_t playerId) override {
    GlobalManager::instance->otherPlyerInfoController->ShowOtherPlayerInfo(playerId);
  }
  // This arena goes by the whole strength; SuperPvpView answers the same question with the
  // defending strength.
  int64_t FightingOf(const ArenaTopInfo& who) const override { return who.totalFighting; }

 private:
  static bool IsGuided() {  // the step that opens it, or already the next one
    return UserInstance::Guider().IsStep(26, 1) || UserInstance::Guider().IsStep(26, 2);
  }
  void AskIndex(Callback<Seen, Rec<ArenaTopInfo>, int32_t> done) override;
  void AskSearch(Callback<Seen> done) override { ReqBattleArena().Search(done); }
  void AskTop3(Callback<Seen> done) override { ReqRank().ArenaRankTop3(done); }
  void AskClear(Callback<bool> done) override { ReqBattleArena().ClearWaitTime(done); }
  void AskBuy(Callback<bool, Rec<DailyInfo>> done) override { ReqBattleArena().BuyBattleCount(done, 1); }
  void AskReports(Callback<List<PvpArenaRecord>> done) override { ReqPvpRecord().QueryArenaRecord(done, 0); }
  void AskFight(int64_t enemy) override { ReqBattleArena().StartFight(On(this, &ArenaView::GetBattleField), enemy); }
  ExchangeShop Shop() const override;
  // Looked up at each call and not kept, so the page follows when DailyInfo is replaced.
  Rec<DailyArenaInfo> Today() const override { return UserInstance::DailyInfo()->dailyArenaInfo; }
  const char* AwardKey() const override { return FuncMall::ARENA_RANK_AWARD; }
  Numbers GetNumbers() const override {
    return {RankListController::PVP, AdConfig::TYPE_ARENA_AD, 1, 0, "arenaCount", "PreFightController"};
  }
  void SetLabels() override;
  void GetBattleField(const Rec<BattlePosInfo>& lineUps) {
    BattleStart::Enter({.type = RoleExecuteType::PVP_PK, .lineUps = lineUps});
  }
  void GuiderPVPFight();
};
SCREEN(ArenaController, ArenaView, PrefabAttr("Arena/Prefab_Arena", REMOTE, NEW));

void ArenaView::InitView() {
  // The guide calls these steps by their text names, which the compiler does not tie to the
  // methods. Press counts from 0, so "OnClickBuy" presses the second offer and does nothing if
  // there is just one.
  if (NewbieGuideView::Open())
    NewbieGuideView::Join("arenaView", this,
                          {{"GuiderPVPFight", &ArenaView::GuiderPVPFight},
                           {"OpenAward", &ArenaView::OpenAward},
                           {"CloseAward", &ArenaView::CloseAward},
                           {"OnClickExchange", &ArenaView::OnClickExchange},
                           {"OnClickBuy", [](ArenaView* view) { view->exchangePanel->Press(1); }},
                           {"CloseExchangePanel", [](ArenaView* view) { view->exchangePanel->CloseExchangePanel(); }}});
  ArenaPage::InitView();
  // Comes after the base has set up the page, because it opens the exchange panel at once. With a
  // controller of another kind the cast gives null and the shop stays closed.
  if (auto* opened = dynamic_cast<ArenaController*>(controller.get()); opened && opened->goToShop) OnClickExchange();
}
void ArenaView::OnDestroy() {
  // Another view may have joined under the same key by now; the comparison keeps this one from
  // removing that registration.
  if (NewbieGuideView::Joined("arenaView").get() == this) NewbieGuideView::Leave("arenaView");
}

// Both requests take the same callback, so the page handles a guided list like a usual one. The
// step alone is not enough: the guide must also be showing.
void ArenaView::AskIndex(Callback<Seen, Rec<ArenaTopInfo>, int32_t> done) {
  if (NewbieGuideView::Shows() && IsGuided()) ReqGuide().ArenaView(done);
  else ReqBattleArena().IndexView(done);
}
// Unlike AskFight it names no opponent, but the answer enters the battle the same way.
void ArenaView::GuiderPVPFight() { ReqGuide().ArenaFight(On(this, &ArenaView::GetBattleField)); }

void ArenaView::SetLabels() {
  ArenaPage::SetLabels();
  // Without a default team the label keeps its former text.
  if (const auto& team = UserInstance::instance->playerExtra->playerDefaultRole)
    label_MyFight->SetText("战力：" + GameTool::DisplayValueResource(PlayerRoleInfo::FindAllFighting(team)));
}

ExchangeShop ArenaView::Shop() const {
  auto buy = [](Callback<List<Award>> done, int id) {
    // At this step the id of the tapped offer is dropped, since FirstBuyArena takes none.
    if (UserInstance::Guider().IsStep(27, 1)) ReqExchangeMall().FirstBuyArena(done);
    else ReqExchangeMall().BuyArena(done, id);
  };
  // With refresh given and renew left empty, the panel keeps its offers and takes just a new list
  // of bought ones. The price of a refresh stays at the default of 50.
  return {.query = [](auto done) { ReqExchangeMall().QueryArenaList(done); },
          .buy = buy,
          .refresh = [](auto done) { ReqExchangeMall().RefreshArena(done); },
          .costType = Award::TYPE_SCORE,
          .coin = "苹果币",
          .coins = [] { return UserInstance::UserData()->arenaScore; }};
}
