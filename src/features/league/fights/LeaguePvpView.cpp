/*
 * Lets the player pick a league member to spar with and hands the choice back to the screen of the
 * tasks. The member list is asked for once on opening, sorted and kept, and its first row is
 * chosen at once. Choosing a row asks for that player's details, and ShowChosen joins that reply
 * with the kept list entry. The fight button just records the choice and closes the window.
 */
#include "engine/Clock.h"
#include "entities/LeagueMemberConfig.h"
#include "entities/LeaguePlayer.h"
#include "entities/OtherPlayer.h"
#include "entities/Player.h"
#include "features/league/fights/LeaguePvpController.h"
#include "features/league/LeagueInfoMgr.h"
#include "features/league/LeagueTaskController.h"
#include "requests/ReqLeagueMemberMgr.h"
#include "ui/PlayerBaseInfo.h"
#include "ui/Replies.h"
#include "ui/View.h"

// A row of the member list. It knows nothing of the view and reports a tap through the callback it
// was given in Show.
class LeaguePvpItem : public Component {
 public:
  FIELD(Label, memberName);
  FIELD(Label, memberPosition);
  FIELD(Label, memberLevel);
  FIELD(Label, memberContribution);
  FIELD(Label, memberWeekContribution);
  HANDLER(onClickItem);

  void Show(const Rec<LeaguePlayer>& member, Callback<int64_t> chosen);

 private:
  Rec<LeaguePlayer> leaguePlayer;
  Callback<int64_t> chosen_;
};

class LeaguePvpView : public EasyBaseView<LeaguePvpController> {
 public:
  FIELD(PlayerBaseInfo, playerBaseInfo);
  FIELD(SceneObject, item);
  FIELD(SceneObject, uiGrid);
  FIELD(SceneObject, pvpBtn);
  FIELD(Label, leaguePositionLabel);
  FIELD(Label, joinTimeLabel);
  FIELD(Label, contributionLabel);
  HANDLER(onClickPVPBtn);

  void InitView() override;
  void requestPlayerInfo(int64_t id);

 private:
  void ShowMembers(const List<LeaguePlayer>& members);
  void ShowChosen(const Rec<OtherPlayer>& player);
  List<LeaguePlayer> leaguePlayers;
  // Stays 0 while the list has not arrived or is empty.
  int64_t playerId = 0;  // who is chosen
  Newest newest;
};
SCREEN(LeaguePvpController, LeaguePvpView, Window, PrefabAttr("LeagueTerritory/Prefab_LeaguePvpView", REMOTE),
       AppearEffect(SHRINK, true));
namespace {
COMPONENT(LeaguePvpItem);
}

void LeaguePvpItem::Show(const Rec<LeaguePlayer>& member, Callback<int64_t> chosen) {
  leaguePlayer = member, chosen_ = chosen;
  memberName->SetMarkup(false), memberName->SetText(member->name);
  memberPosition->SetText(LeagueInfoMgr::PositionName(member->position));
  memberLevel->SetText(member->level);
  memberContribution->SetText(member->contribution);
  memberWeekContribution->SetText(member->weekContribution);
}
void LeaguePvpItem::onClickItem() { chosen_(leaguePlayer->playerId); }

void LeaguePvpView::InitView() {
  ReqLeagueMemberMgr().QueryLegueMembers(On(this, &LeaguePvpView::ShowMembers), GetController()->leagueId);
}
void LeaguePvpView::ShowMembers(const List<LeaguePlayer>& members) {
  leaguePlayers = members;
  // Sorts by position and, within the same position, by playerId, so that the order is the same
  // each time. Position 1 with id 90 comes before position 2 with id 5.
  std::ranges::sort(leaguePlayers, {}, [](auto& member) { return std::pair(member->position, member->playerId); });
  FillGrid<LeaguePvpItem>(uiGrid, item, leaguePlayers, [this](LeaguePvpItem& row, const Rec<LeaguePlayer>& member) {
    row.Show(member, On(this, &LeaguePvpView::requestPlayerInfo));
  });
  // Must follow the sort, as the member chosen first is the one at the top of the list.
  if (!leaguePlayers.empty()) requestPlayerInfo(leaguePlayers[0]->playerId);
}

void LeaguePvpView::requestPlayerInfo(int64_t id) {
  // Set before the reply is there, so the fight button already means the tapped member while his
  // details are still on their way.
  playerId = id;
  // Nobody can fight himself, so the button goes away on the player's own row.
  pvpBtn->SetActive(id != UserInstance::UserData()->playerId);
  ReqLeagueMemberMgr().QueryLeaguePlayerInfo(newest(On(this, &LeaguePvpView::ShowChosen)), id);
}
void LeaguePvpView::ShowChosen(const Rec<OtherPlayer>& player) {
  playerBaseInfo->init(player);
  // Position, contribution and joining time are taken from the member list, not from the reply. If
  // the player is not in that list, these three labels keep their former text.
  const auto member = leaguePlayers.Find([&](auto& m) { return m->playerId == player->playerId; });
  if (!member) return;
  leaguePositionLabel->SetText(LeagueInfoMgr::PositionName(member->position));
  contributionLabel->SetText(member->contribution);
  // Moves the time by the device's zone before the day is cut out of it. With a zone of 28800
  // seconds, 20:00 on 3 May is shown as 4 May.
  joinTimeLabel->SetText(
      (DateTime{member->joinTime} + TimeSpan::OfSeconds(Clock::DeviceZone())).Format("yyyy年MM月dd日"));
}

void LeaguePvpView::onClickPVPBtn() {
  // The choice is written only if the tasks' controller was handed over; the window closes either
  // way.
  if (const auto& tasks = GetController()->leagueTaskController) tasks->pvpFriendId = playerId, tasks->isPvp = true;
  ClickBack();
}
