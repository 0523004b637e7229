/*
 * Supplies the super arena's requests, shop and numbers to ArenaPage, much as ArenaView does for
 * the ordinary arena. Strength is split here into attack and defence, both read from ourAti, the
 * player's own entry, which may still be empty when the labels are set. The answer with the
 * opponents passes through this class first, so that the end of the waiting time is stored before
 * the page sees it.
 */
#include "battle_screens/BattleStart.h"
#include "entities/AdConfig.h"
#include "entities/FuncMall.h"
#include "entities/Player.h"
#include "features/pvp/arena/ArenaPage.h"
#include "features/pvp/arena/SuperPvpController.h"
#include "features/pvp/arena/SuperPvpInfoController.h"
#include "features/pvp/ranks/RankListController.h"
#include "requests/ReqRank.h"
#include "requests/ReqSuperArenaMall.h"
#include "requests/ReqSuperBattle.h"
#include "requests/ReqSuperPvp.h"
#include "requests/ReqSuperPvpRecord.h"
#include "state/GameTool.h"
#include "state/UserInstance.h"

class SuperPvpView : public ArenaPage {
 public:
  FIELD(Label, label_MyAttackFight);
  FIELD(Label, label_MyDefenseFight);

  void LookAt(int64_t playerId) override { GlobalManager::instance->superPvpInfoController->showOtherPlayer(playerId); }
  // Others are measured by their defence, as that is what an attacker meets.
  int64_t FightingOf(const ArenaTopInfo& who) const override { return who.totalDefendFighting; }

 private:
  void AskIndex(Callback<Seen, Rec<ArenaTopInfo>, int32_t> done) override {
    // waitTime is written before done runs, so whatever done calls already reads the new value
    // from Today(). If there is no record for the day, the answer is passed on all the same.
    auto keep = [this, done](const Seen& opponents, const Rec<ArenaTopInfo>& own, int32_t waitEnd) {
      if (Today()) Today()->waitTime = waitEnd;
      done(opponents, own, waitEnd);
    };
    ReqSuperPvp().IndexView(On(this, keep));
  }
  void AskSearch(Callback<Seen> done) override { ReqSuperPvp().Search(done); }
  void AskTop3(Callback<Seen> done) override { ReqRank().SuperArenaRankTop3(done); }
  void AskClear(Callback<bool> done) override { ReqSuperPvp().ClearWaitTime(done); }
  void AskBuy(Callback<bool, Rec<DailyInfo>> done) override { ReqSuperPvp().BuyBattleCount(done, 1); }
  void AskReports(Callback<List<PvpArenaRecord>> done) override { ReqSuperPvpRecord().QueryArenaRecord(done); }
  void AskFight(int64_t enemy) override {
    ReqSuperBattle().StartFightA(On(this, BattleStart::As(RoleExecuteType::SUPER_PVP_A)), enemy);
  }
  ExchangeShop Shop() const override {
    // As in the ordinary arena, refresh without renew keeps the same offers, at the default price
    // of 50. coins reads the score at each call, so the panel's labels show the current amount
    // whenever they are set.
    return {.query = [](auto done) { ReqSuperArenaMall().QuerySuperArenaList(done); },
            .buy = [](auto done, int id) { ReqSuperArenaMall().BuySuperArena(done, id); },
            .refresh = [](auto done) { ReqSuperArenaMall().RefreshSuperArena(done); },
            .costType = Award::TYPE_SUPER_SCORE,
            .coin = "三叶草",
            .coins = [] { return UserInstance::UserData()->player->superScore; }};
  }
  Rec<DailyArenaInfo> Today() const override { return UserInstance::DailyInfo()->dailySuperArenaInfo; }
  const char* AwardKey() const override { return FuncMall::SUPER_ARENA_RANK_AWARD; }
  Numbers GetNumbers() const override {
    return {RankListController::SUPERPVP, AdConfig::TYPE_SUPER_ARENA_AD, 2, 1,
            "lingXiArenaCount",           "SuperPvpLegionController"};
  }
  // Back from the editor of the teams, beside the same opponents.
  void InitData() override {
    // While ourAti is empty the page has not had its first answer, and nothing is asked here.
    // Later the opponents in the answer are dropped and just the own entry is taken, before
    // SetLabels reads it. Asking through AskIndex also brings the waiting time up to date.
    if (ourAti)
      AskIndex(On(this, [this](const Seen&, const Rec<ArenaTopInfo>& own, int32_t) { ourAti = own, SetLabels(); }));
  }
  void SetLabels() override {
    ArenaPage::SetLabels();
    // The base's labels do not wait for the own entry; these two keep their former text until it
    // is there.
    if (!ourAti) return;
    label_MyAttackFight->SetText("进攻：" + GameTool::DisplayValueResource(ourAti->totalAttackFighting));
    label_MyDefenseFight->SetText("防守：" + GameTool::DisplayValueResource(ourAti->totalDefendFighting));
  }
};
SCREEN(SuperPvpController, SuperPvpView, PrefabAttr("SuperPvp/Prefab_SuperPvp", REMOTE, NEW));
