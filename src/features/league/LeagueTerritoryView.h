#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "entities/LeagueTaskProgress.h"
#include "features/league/LeagueTerritoryController.h"
#include "ui/BaseView.h"

class LeagueMonstersMgr;

class LeagueTerritoryView : public EasyBaseView<LeagueTerritoryController> {
 public:
  FIELD(Button, leagueHall);
  FIELD(Button, leagueTask);
  FIELD(Button, leagueCounterPart);
  FIELD(Button, leagueMall);
  FIELD(Button, leagueGodBeast);
  FIELD(Button, leagueMine);
  FIELD(Sprite, holyLight);  // wanders across the stage with the hours
  FIELD(Label, monsterNameLabel);
  FIELDS(SceneObject, bossNameList);
  HANDLER(OnClickNotice);

  static Ref<LeagueTerritoryView> Instance();  // of the last home; none once it is gone

  void refreshRedPoint();
  void InitView() override;
  void InitData() override;
  void ClickBack() override;  // with the league's mall, if that is open

 private:
  void Bind();
  void ShowNotice(const std::string& notice, bool isRead);
  Routine ShowStage();
  void PlaceMonsters();
  void ShowName();
  Ref<LeagueMonstersMgr> stage_;
  List<LeagueTaskProgress> progressList_;
  bool isClickTask_ = false;
};
