/*
 * Declares the panel for a mine's guardian; init starts the request, and the private part draws
 * the answer and keeps it for later presses.
 */
#pragma once
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "entities/LeagueMonster.h"
#include "entities/LeagueMonsterEquip.h"
#include "features/characters/EquipSlot.h"
#include "ui/PropItem.h"
#include "ui/StageView.h"

class MonsterSkillInfoView;

// The guardian of the league that holds the mine: whoever wants the mine has to beat it first.
class LeagueMineGuardMonsterView : public Component {
 public:
  FIELD(Label, monsterName);
  FIELD(Sprite, monsterType);
  FIELD(Label, monsterLevel);
  FIELD(Label, monsterFighting);
  FIELD(Label, monsterPowerInfo);
  // Filled by position, so the prefab's order must follow the list of values in Show.
  FIELDS(Label, attributeDataList);
  FIELD(PropItem, propertySkill);
  FIELD(PropItem, buffSkill);
  FIELD(Label, propertyLv);
  FIELD(Label, buffLv);
  FIELD(MonsterSkillInfoView, skillIntroduceItem);
  FIELDS(EquipSlot, equipmentFrame);
  FIELD(StageView, modelPosition);
  FIELD(SceneObject, goToUpgradeMonsterBtn);
  HANDLER(onClickUpGradeMonster);
  // Called with e.on true for a press and false for the release.
  HANDLER(onPressSkillItem, const UiEvent& e);

  void init();

 private:
  void Show(const Rec<LeagueMonster>& monster, const List<LeagueMonsterEquip>& equips);
  Rec<MonsterSkillInfo> SkillOf(int skillId) const;
  // Empty until the reply comes; onPressSkillItem checks for that.
  Rec<LeagueMonster> leagueMonster;
};
