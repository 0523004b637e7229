/*
 * Keeps a line-up that outlives the view and draws it beside a list of the fighters not in it.
 * Init first builds and sorts curPlayRoleList, because the places and the list both draw from it.
 * It then settles the team for the floor, draws the places and clears the filter, which fills the
 * list. TeamsChanged marks the team as changed on the current floor and redraws both parts.
 */
#include "features/challenges/tower/DreamTowerBattleRoleView.h"

#include "engine/PerRun.h"
#include "entities/DreamPagoda.h"
#include "entities/DreamPagodaRoleInfo.h"
#include "entities/PlayerDefaultRole.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerRole.h"
#include "features/challenges/tower/DreamTowerView.h"
#include "features/collection/SingleRoleInfoController.h"
#include "features/formation/LuakyChanceController.h"
#include "state/PlayerRoleInfo.h"
#include "ui/View.h"

namespace {
COMPONENT(DreamTowerBattleRoleView);
COMPONENT(DreamTowerRoleItem, DragDropItem::DescribeDrag(a));

constexpr int kPlaces = 6;

// What the player has arranged lasts as long as he is on that floor, whatever he opens meanwhile.
struct Arranged {
  // Held at file scope, so a repeated Init on the same floor finds the player's team again.
  Rec<SuperPvpTeam> team = New<SuperPvpTeam>();
  bool isChangeTeam = false;
  int currentLevel = 0;
};
PerLogin<Arranged> arranged;
}  // namespace

// --- Who can fight

PlayerRoleDreamExt PlayerRoleDreamExt::Create(const Rec<PlayerRole>& playerRole, const DreamPagoda& dreamPagoda) {
  const Rec<DreamPagodaRoleInfo> now =
      dreamPagoda.roleInfoList.Find([&](auto& info) { return info->roleId == playerRole->roleId; });
  // A role without an entry, or with hpMax 0, counts as unhurt. The casts come before the
  // division: 300 of 1200 gives 0.25, where integers would give 0.
  return {playerRole, now && now->hpMax > 0 ? static_cast<float>(now->hp) / static_cast<float>(now->hpMax) : 1};
}
bool PlayerRoleDreamExt::operator<(const PlayerRoleDreamExt& other) const {
  const auto order = [](const PlayerRoleDreamExt& r) {
    // False sorts before true, so the living come first; negation puts higher levels, then higher
    // rebirths, in front. A level 80 at 10% precedes a level 70 at full health, and a fallen level
    // 90 follows both.
    return std::tuple(r.hpPercent <= 0, -r.playerRole->level, -r.playerRole->rebirth);
  };
  return order(*this) < order(other);
}

void DreamTowerRoleItem::Init(const PlayerRoleDreamExt& role) {
  head->Show(*role.playerRole);
  hpBar->SetValue(role.hpPercent);
  sleepingIndicator->SetActive(role.hpPercent <= 0);
}
void DreamTowerRoleItem::OnClickCurRole() {
  // An item whose teamType is NONE passes an empty list instead of the team.
  const bool fights = teamType != TeamType::NONE;
  SingleRoleInfoController::ShowMine(id, fights ? DreamTowerBattleRoleView::Team().getTeamList() : List<int>());
}

// --- The line-up

SuperPvpTeam& DreamTowerBattleRoleView::Team() { return *arranged->team; }

void DreamTowerBattleRoleView::Init(DreamTowerView& view) {
  dreamTowerView = &view;
  // Init runs each time the team panel opens, so the old entries must go or roles would appear
  // twice.
  curPlayRoleList.clear();
  for (const Rec<PlayerRole>& role : UserInstance::instance->playerExtra->fighters)
    curPlayRoleList.push_back(PlayerRoleDreamExt::Create(role, *view.dreamPagoda));
  std::ranges::sort(curPlayRoleList, std::less());
  InitCampaignTeamInfos();
  InitLegionView();
  OnClickClearFilter();
}

// On a new floor it is the one that fought last.
void DreamTowerBattleRoleView::InitCampaignTeamInfos() {
  const DreamPagoda& run = *dreamTowerView->dreamPagoda;
  // A team changed on floor 4 is kept while progress is 4. At progress 5, or if nothing was
  // changed, the run's battleRoleList is loaded again.
  if (arranged->isChangeTeam && arranged->currentLevel == run.progress) return;
  arranged->isChangeTeam = false, arranged->currentLevel = run.progress;
  List<int32_t> places = run.battleRoleList;
  // Cut or padded to six entries, one for each place.
  places.resize(kPlaces);
  Team().batchInsertRoleId(places);
}

void DreamTowerBattleRoleView::InitLegionView() {
  superTeam->ShowHeads(*this, teamItem, [this](TeamHead& head) {
    const auto role = std::ranges::find(curPlayRoleList, head.id, [](auto& r) { return int{r.playerRole->roleId}; });
    // An id that is not among the player's fighters ends here, before anything on the head is
    // touched.
    if (role == curPlayRoleList.end()) return false;
    // The cast is unchecked: teamItem has to carry a DreamTowerRoleItem.
    static_cast<DreamTowerRoleItem&>(head).Init(*role);
    head.Object().SetActive(true);
    return true;
  });
}

void DreamTowerBattleRoleView::InitScrollViewinfo() {
  std::vector<PlayerRoleDreamExt> free;
  // Walks the sorted list, so the free roles keep its order. An empty filter lets everybody
  // through.
  for (const PlayerRoleDreamExt& role : curPlayRoleList)
    if (const int id = role.playerRole->roleId;
        !Team().isRoleJoinTeam(id) && (filterRoleIds.empty() || filterRoleIds.Contains(id)))
      free.push_back(role);
  FillGrid<DreamTowerRoleItem>(grid, roleItem, free, [this](DreamTowerRoleItem& item, const PlayerRoleDreamExt& role) {
    item.Stand(*this, role.playerRole->roleId);
    item.Init(role);
  });
  // Counts the team, not the list. It is refreshed here because a team change and a filter change
  // both pass through this method.
  teamAFighting->SetText(
      fmt::format("战力:[ffd978]{}[-]", PlayerRoleInfo::CalculateFightingByRoleIds(Team().getTeamList())));
}

void DreamTowerBattleRoleView::TeamsChanged() {
  // Flag and floor are set together, since InitCampaignTeamInfos keeps the team only if both fit.
  arranged->isChangeTeam = true, arranged->currentLevel = dreamTowerView->dreamPagoda->progress;
  InitLegionView();
  InitScrollViewinfo();
}

// --- Whom the list shows

void DreamTowerBattleRoleView::Filter(const List<int32_t>& roleIds, const std::string& title) {
  constexpr float kCaption = 48, kHeight = 354, kMiddle = 11;
  filterRoleIds = roleIds;
  const float caption = roleIds.empty() ? 0 : kCaption;
  clearFilterBtn->SetActive(caption > 0);
  clearFilterBtn->Child("Label")->Get<Label>()->SetText(title);
  scrollView->GetPanel()->SetClipOffset({0, 0});  // it may have been scrolled
  // With a caption the height is 354 - 48 = 306 and the middle 11 - 24 = -13. Moving by half the
  // caption keeps the lower edge at -166 for a centred clip, so the room is taken from the top.
  scrollView->GetPanel()->SetClipSize({scrollView->GetPanel()->ClipSize().x, kHeight - caption});
  const glm::vec3 at = scrollView->Object().LocalPosition();
  scrollView->Object().SetLocalPosition({at.x, kMiddle - caption / 2, at.z});
  InitScrollViewinfo();
  // Comes after the refill, so that the position is worked out from the new rows.
  scrollView->ResetPosition();
}
void DreamTowerBattleRoleView::OnClickClearFilter() { Filter({}, ""); }

// --- Elsewhere

void DreamTowerBattleRoleView::OnClickTeamLucky() {
  if (Team().getRoleCount() == 0) return Toast("请先上阵至少一个角色");
  LuakyChanceController::Show(Team().getTeamList());
}

// Back to the doors: they can be exchanged for others.
void DreamTowerBattleRoleView::ShowGateSelect() {
  // No request is sent here; the phase is changed on the run already held, and the view is then
  // given the same data to show again.
  dreamTowerView->dreamPagoda->gatePhase = DreamPagoda::GATE_PHASE_选关中;
  dreamTowerView->OnDreamPagodaData(dreamTowerView->dreamPagoda, dreamTowerView->ci);
}
