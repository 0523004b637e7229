/*
 * Lists the defenders of the selected mine. init looks at the owner: a league's mine is answered
 * with players, an ownerless one with default monsters, and both replies fill the same grid with
 * LeagueDefendItem rows. Players come with all they need to be shown, while monsters are looked up
 * in the local configuration.
 */
#include "features/league/mines/LeagueMineGuardArmyView.h"

#include "config/XmlSysConfig.h"
#include "engine/Template.h"
#include "features/league/mines/LeagueMineInfoMgr.h"
#include "features/social/OtherPlayerInfoController.h"
#include "requests/ReqLeagueMine.h"
#include "ui/View.h"

// Stands outside the unnamed namespace because the view's header declares it globally and uses it
// for a field; inside, it would be a different type.
class LeagueDefendItem : public Component {
 public:
  FIELD(UITexture, headIconTexture);
  FIELD(Label, nameLabel);
  FIELD(Label, levelLabel);
  HANDLER(onClickItem);
  void init(const LeagueDefaultArmy& defender) {
    playerId = defender.playerId;
    headIconTexture->mainTextureLater(GameTool::GetBigHeadIconByItemId(defender.headIcon));
    nameLabel->SetText(defender.name);
    levelLabel->SetText(fmt::format("Lv.{}", defender.level));
  }

 private:
  int64_t playerId = 0;
};

namespace {
COMPONENT(LeagueMineGuardArmyView);
COMPONENT(LeagueDefendItem);
}  // namespace

void LeagueDefendItem::onClickItem() {
  // The id is 0 until init has filled the row, and then a tap does nothing.
  if (playerId > 0) GlobalManager::instance->otherPlyerInfoController->ShowOtherPlayerInfo(playerId);
}

void LeagueMineGuardArmyView::init() {
  const LeagueMine& mine = *LeagueMineInfoMgr::leagueMineInfoMgr->LeagueMine;
  // A leagueId below 1 means that nobody holds the mine.
  if (mine.leagueId < 1)
    ReqLeagueMine().QueryLeagueMineDefaultArmy(On(this, &LeagueMineGuardArmyView::ShowDefaults), mine.mineId);
  else ReqLeagueMine().QueryLeagueMineInfoArmy(On(this, &LeagueMineGuardArmyView::ShowPlayers), mine.mineId);
}

void LeagueMineGuardArmyView::ShowPlayers(List<LeagueDefendInfor> defenders) {
  countLabel->SetText(fmt::format("军团人员数量: {}", defenders.size()));
  // Strongest first: levels 12, 30, 7 become 30, 12, 7. Equal levels may come in any order, since
  // this sort is not stable.
  std::ranges::sort(defenders, std::greater(), [](auto& d) { return d->level; });
  FillGrid<LeagueDefendItem>(grid, item, defenders, [](LeagueDefendItem& row, auto& d) { row.init(*d); });
}
void LeagueMineGuardArmyView::ShowDefaults(const List<LeagueArmy>& army) {
  countLabel->SetText(fmt::format("军团人员数量: {}", army.size()));
  FillGrid<LeagueDefendItem>(grid, item, army, [](LeagueDefendItem& row, const Rec<LeagueArmy>& entry) {
    // The reply supplies just the id here; name, head and level come from the configuration row
    // with the same playerId. Without such a row, init is not called.
    if (auto look = XmlSysConfig::LeagueDefaultArmys().Find([&](auto& r) { return r->playerId == entry->playerId; }))
      row.init(*look);
  });
}
