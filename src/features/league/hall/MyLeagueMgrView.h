#pragma once
#include "engine/ui/Toggle.h"
#include "features/league/hall/HallTabs.h"
#include "features/league/hall/MyLeagueMgrController.h"
#include "ui/BaseView.h"

class MyLeagueMgrView : public EasyBaseView<MyLeagueMgrController> {
 public:
  enum Tab { Info = 1, Members, Invite, Check, Rules, Welfare };
  FIELDS(Toggle, tabButtons);  // given out to the tabs that the player's office opens
  FIELD(LeagueInfoMgrView, infoPanel);
  FIELD(LeagueMemberMgrView, memberPanel);
  FIELD(LeagueInviteMgrView, invitePanel);
  FIELD(LeagueCheckMgrView, checkPanel);
  FIELD(SceneObject, rulesPanel);
  FIELD(LeagueWelfareMgrView, welfarePanel);

  static Ref<MyLeagueMgrView> ins();  // the open hall, or none
  void initLeagueInfo();              // asks again, and begins with the first tab
  void ShowApplications();            // whether somebody waits
  void InitView() override;
  void InitData() override;

 private:
  void Assign(int dutyState);
  void Choose(int tab);
  std::set<int> loaded_;
  Ref<SceneObject> checkButton_;
};
