/*
 * Offers opponents from other leagues and starts a sparring fight with the one picked. Opening the
 * window and asking for a refresh take the same path: a search with the controller's leagueId,
 * whose reply fills the grid with a row for each opponent. The leagueId must therefore be set
 * before InitView runs. A row keeps just the playerId of its opponent, which is what the request
 * for the fight needs.
 */
#include "battle_screens/BattleStart.h"
#include "entities/LeaguePvpFightInfo.h"
#include "entities/TinyPlayerRole.h"
#include "features/league/fights/LeagueDiplomacyController.h"
#include "requests/ReqLeagueTask.h"
#include "ui/HeadInfo.h"
#include "ui/Replies.h"
#include "ui/View.h"

class DiplomacyRoleItem : public Component {
 public:
  OPTIONAL(Label, playerName);
  OPTIONAL(Label, playerLv);
  OPTIONAL(Label, playerFighting);
  OPTIONAL(Label, playerLeagueName);
  FIELDS(HeadInfo, roleItemList);
  HANDLER(onClickDoPvp);

  void init(const LeaguePvpFightInfo& opponent);

 private:
  int64_t playerId = 0;
};

class LeagueDiplomacyView : public EasyBaseView<LeagueDiplomacyController> {
 public:
  FIELD(SceneObject, playerItem);
  FIELD(SceneObject, grid);
  FIELD(SceneObject, nobody);
  HANDLER(onClickRefresh);

  void InitView() override { onClickRefresh(); }

 private:
  void Show(const List<LeaguePvpFightInfo>& opponents);
  Newest newest;
};
SCREEN(LeagueDiplomacyController, LeagueDiplomacyView, Window,
       PrefabAttr("LeagueTerritory/Prefab_LeagueDiplomacyView", REMOTE), AppearEffect(SHRINK, true));
namespace {
COMPONENT(DiplomacyRoleItem);
}

void LeagueDiplomacyView::onClickRefresh() {
  // Another search can be sent while an earlier one is still out, so the reply is passed through
  // newest.
  ReqLeagueTask().SearchLeagueDiplomaticMembers(newest(On(this, &LeagueDiplomacyView::Show)),
                                                GetController()->leagueId);
}
void LeagueDiplomacyView::Show(const List<LeaguePvpFightInfo>& opponents) {
  FillGrid<DiplomacyRoleItem>(
      grid, playerItem, opponents,
      [](DiplomacyRoleItem& row, const Rec<LeaguePvpFightInfo>& opponent) { row.init(*opponent); }, nobody);
}

void DiplomacyRoleItem::init(const LeaguePvpFightInfo& opponent) {
  playerId = opponent.playerId;
  // The name is free text, so markup is off before it is set; otherwise brackets in it could be
  // read as formatting.
  playerName->SetMarkup(false), playerName->SetText(opponent.name);
  playerLv->SetText("Lv." + std::to_string(opponent.level));
  playerFighting->SetText("战力：" + std::to_string(opponent.fighting));
  playerLeagueName->SetMarkup(false), playerLeagueName->SetText(opponent.leagueName);
  // The loop runs over the head slots and not over the opponent's list. With five slots and three
  // entries, slots 0 to 2 are filled and 3 and 4 hidden; entries beyond the last slot are not
  // shown.
  for (size_t i = 0; i < roleItemList.size(); ++i) {
    const bool taken = static_cast<int>(i) < opponent.list.size();
    roleItemList[i]->Object().SetActive(taken);
    if (taken) roleItemList[i]->Init(opponent.list[static_cast<int>(i)]);
  }
}
void DiplomacyRoleItem::onClickDoPvp() {
  ReqLeagueTask().DiplomaticPvpStartFight(On(this, BattleStart::As(RoleExecuteType::PVP_LEAGUE_DIPLOMATIC)), playerId);
}
