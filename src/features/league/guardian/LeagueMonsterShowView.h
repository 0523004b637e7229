#pragma once
#include "engine/PerRun.h"
#include "engine/ui/Toggle.h"
#include "features/characters/EquipSlot.h"
#include "features/league/guardian/GuardianPanel.h"
#include "features/league/guardian/LeagueMonsterShowController.h"
#include "ui/StageBehind.h"

// The guardian on its stage with its four pieces of equipment, and the tabs that raise it. A panel reaches the open screen
// by instance(), which may be none.
class LeagueMonsterShowView : public EasyBaseView<LeagueMonsterShowController> {
 public:
  enum TabType { Property, Skill, ChangeLife, Shape, Magical };

  FIELDS(GuardianPanel, monsterMoudle);
  FIELDS(Toggle, toggleList);
  FIELDS(EquipSlot, equipmentFrame);
  FIELD(StageBehind, stage);
  FIELD(Label, monsterName);
  FIELD(SceneObject, changeMonsterNameBtn);
  FIELD(SceneObject, tipsPanel);
  HANDLER(OnTab, const UiEvent& e);
  HANDLER(OnClickEquipment, const UiEvent& e);
  HANDLER(OnClickChangeName);
  HANDLER(onClickCloseTips);

  static Ref<LeagueMonsterShowView> instance();
  void InitView() override;
  void InitData() override;
  void Update() override;
  void ClickBack() override;

  void setRedPoint(TabType tab, bool visible);
  void refreshLeagueNameAndMonster();
  void initEquipment();
  void viewTips();
  void ShowModel(bool on);  // it hides while something is explained in its place

 private:
  void ShowMonster(const Rec<LeagueMonster>& monster, const List<LeagueMonsterEquip>& equips);
  void OpenFirstTab();
  void ShowTab(int tab);
  void ChooseEquipment(int type);
  void initMonsterName();
  void initLeagueMonsterModel();
  void refreshRedPoint();
  Ref<SceneObject> monster, monsterCamera, modelPosition;  // on the stage
  int equipmentShowIndex = -1;                             // the kind whose panel is open
};
