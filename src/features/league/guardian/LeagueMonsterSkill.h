#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/ProgressBar.h"
#include "entities/MonsterSkillInfo.h"
#include "entities/SkillConst.h"
#include "features/league/guardian/GuardianPanel.h"

class LeagueMonsterSkill;

// A skill of the guardian: one of the two it fights with, one to choose, or one of all eight.
class MonsterSkillItem : public Component {
 public:
  FIELD(PropItem, skillIcon);
  FIELD(Label, skillLv);
  FIELD(SceneObject, isSetSprite);  // it fights with this one
  OPTIONAL(Label, skillName);
  OPTIONAL(Label, skillIntroduce);
  OPTIONAL(SceneObject, skillConfigBtn);
  HANDLER(OnPress, const UiEvent& e);
  HANDLER(OnClickConfig);

  void init(LeagueMonsterSkill& tab, int skillId, bool isOpenPanelBtn);
  void initSkillPool(LeagueMonsterSkill& tab, int skillId, bool isVisible);
  void Update() override;

 private:
  bool Find(LeagueMonsterSkill& tab, int id);
  Ref<LeagueMonsterSkill> tab_;
  int skillId = 0;
  bool opensChoice_ = false, inPool_ = false;
  bool isPress = false;
  float times = 0;  // seconds that it has been held
};

// Explains a skill while a finger lies on it.
class MonsterSkillInfoView : public Component {
 public:
  FIELD(PropItem, skillIcon);
  FIELD(Label, skillName);
  FIELD(Label, skillIntroduce);
  FIELD(Label, skillDetailIntroduce);
  void initSkillInfo(const MonsterSkillInfo& info);
};

class UpgradeMonsterSkillLevelView : public Component {
 public:
  FIELD(PropItem, skillIcon);
  FIELD(Label, skillName);
  FIELD(Label, skillLv);
  FIELD(Label, skillIntroduce);
  FIELD(SceneObject, costs);  // nothing more at the highest level
  FIELD(GuardianMaterial, material);
  FIELD(ProgressBar, slider);
  FIELD(Label, progressLabel);
  HANDLER(onClickPourBtn);
  void init(int skillId);

 private:
  void upgradeMonsterSkillCallBack(const Rec<LeagueMonster>& monster);
  int skillId = 0;
};

class LeagueMonsterSkill : public GuardianPanel {
 public:
  FIELD(SceneObject, skillInfosPanel);
  FIELD(SceneObject, skillConfigPanel);
  FIELD(UpgradeMonsterSkillLevelView, upgradeLevelPanel);
  FIELD(MonsterSkillInfoView, introducePanel);
  FIELD(MonsterSkillItem, propertyItem);
  FIELD(MonsterSkillItem, buffItem);
  FIELDS(MonsterSkillItem, skillPool);
  FIELD(SceneObject, grid);
  FIELD(MonsterSkillItem, configSkillItem);
  HANDLER(onClickMask);
  HANDLER(closeUpGradePanel);

  void init() override;
  void onClickShowConfigPanel(int skillId);  // to choose another one in place of this
  void onClickConfig(int skillId);
  void initUpgradeMoudle(int skillId);
  void Explain(int skillId, bool on);

  static Rec<MonsterSkillInfo> Learnt(int skillId);  // none: the guardian doesn't know it
  static Rec<SkillConst> Row(int skillId);

 private:
  void setSkillCallBack(const Rec<LeagueMonster>& monster);
};
