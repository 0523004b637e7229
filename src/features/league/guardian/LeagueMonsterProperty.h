/*
 * Declares the panel that shows either the guardian's attributes or one piece of its equipment,
 * chosen by the kind given to init, with a part for raising the level that folds in and out.
 */
#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/ProgressBar.h"
#include "features/league/guardian/GuardianPanel.h"

// The name is enough here; the full class is included where init calls it.
class LeagueMonsterEquipment;

// What the guardian can do, and its level; one of its pieces of equipment may take that place.
class LeagueMonsterProperty : public GuardianPanel {
 public:
  FIELD(Label, monsterLevel);
  FIELD(Label, monsterFight);
  FIELD(Label, monsterPower);
  FIELD(Label, monsterExp);
  FIELD(Label, btnTextLabel);
  FIELD(Sprite, monsterElement);
  FIELD(ProgressBar, expProgress);
  FIELDS(Label, attributeDataList);
  FIELD(SceneObject, btnUp);
  FIELD(GuardianMaterial, materialItem);
  FIELD(SceneObject, topAttributeContanier);
  FIELD(SceneObject, bottomContanier);
  FIELD(SceneObject, experienceContanier);
  FIELD(LeagueMonsterEquipment, equipmentContanier);
  HANDLER(OnClickExperience);
  HANDLER(OnClickUpgrade);
  HANDLER(OnClickTips);

  // The kinds of equipment run from 7 to 10, so -1 cannot be one of them.
  static constexpr int kNoEquipment = -1;
  void init() override { init(kNoEquipment); }
  void init(int touchEqumentType);

 private:
  void Fill();
  void ShowExperience(bool open);
  void Raised(const Rec<LeagueMonster>& monster);
  // Fill does not touch this, so the experience part stays open after a raise.
  bool isExperienceOpen = false;
};
