#pragma once
#include "engine/ui/ProgressBar.h"
#include "engine/ui/ScrollView.h"
#include "features/formation/RoleHead.h"
#include "features/pvp/SuperTeam.h"

struct DreamPagoda;
class DreamTowerView;

// One of the player's characters, with the share of her hit points that this run has left her.
struct PlayerRoleDreamExt {
  Rec<PlayerRole> playerRole;
  float hpPercent = 1;

  static PlayerRoleDreamExt Create(const Rec<PlayerRole>& playerRole, const DreamPagoda& dreamPagoda);
  // Who can fight comes first, the strongest in front.
  bool operator<(const PlayerRoleDreamExt& other) const;
};

class DreamTowerRoleItem : public TeamHead {
 public:
  FIELD(RoleHead, head);
  FIELD(SceneObject, sleepingIndicator);  // nothing is left of her
  FIELD(ProgressBar, hpBar);
  HANDLER(OnClickCurRole);

  void Init(const PlayerRoleDreamExt& role);
};

// The line-up of the tower, and everybody else to choose from.
class DreamTowerBattleRoleView : public TeamBoard {
 public:
  FIELD(SuperTeam, superTeam);
  FIELD(Label, teamAFighting);
  FIELD(SceneObject, roleItem);  // in the list …
  FIELD(SceneObject, teamItem);  // … and larger, in a place
  FIELD(SceneObject, grid);
  FIELD(ScrollView, scrollView);
  FIELD(SceneObject, clearFilterBtn);  // says whom the list shows
  HANDLER(OnClickClearFilter);
  HANDLER(OnClickTeamLucky);
  HANDLER(ShowGateSelect);

  Ref<DreamTowerView> dreamTowerView;
  void Init(DreamTowerView& view);
  void Filter(const List<int32_t>& roleIds, const std::string& title);  // none: everybody
  static SuperPvpTeam& Team();

  SuperPvpTeam* TeamOf(TeamType team) override { return team == TeamType::TEAM_A ? &Team() : nullptr; }
  void TeamsChanged() override;

 private:
  void InitCampaignTeamInfos();
  void InitLegionView();
  void InitScrollViewinfo();
  std::vector<PlayerRoleDreamExt> curPlayRoleList;
  List<int32_t> filterRoleIds;
};
