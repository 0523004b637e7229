#pragma once
#include "features/characters/RoleTab.h"
#include "ui/PropItem.h"

struct SkillConst;
struct SkillInfo;
class SkillShow;

// One of a character's four skills. Holding the plus counts levels up; they are sent together when the finger lets go, and
// belong to the character and the skill on which it lay, whoever shows by then.
class SkillItem : public Component {
 public:
  FIELD(PropItem, spIcon);
  FIELD(Label, lbName);
  FIELD(Label, lbEffect);
  FIELD(Label, lbLevel);
  FIELD(Label, lbCost);
  FIELD(SceneObject, goCost);
  FIELD(SceneObject, goLock);
  FIELD(SceneObject, btnUpGrade);
  FIELD(SceneObject, fxs);
  HANDLER(OnPress, const UiEvent& e);
  HANDLER(AddButtonPressEvent, const UiEvent& e);

  void Init(SkillShow& tab, const Rec<RoleConfig>& role, int index);
  void OnClickUpGrade() { Send(1); }  // by the guide
  bool IsOpen() const { return open_; }
  int Level() const { return level_; }
  void Send(int levels, Rec<RemoteContext> context = SimpleContext::GetDefault());

  void Update() override;
  void OnDisable() override { SendCounted(); }

 private:
  void DoShowLabelAndAdd();
  void SendCounted();
  void UpSkillCallBack(const Rec<SkillInfo>& info);
  void UpdateItemView();
  void ShowLevel();
  void HideEffect() { fxs->SetActive(false); }

  Ref<SkillShow> tab_;
  Rec<SkillConst> skill_;
  int roleId_ = 0, level_ = 0, maxLevel_ = 0;
  int showLevel_ = 0, addLevel_ = 0;  // as it is counted, and how much of it has not been sent
  bool open_ = false, isPressing_ = false;
  float nextTime_ = 0, sendTime_ = 0;
};

// The skills, and the button that raises all of them as far as the gold goes.
class SkillShow : public RoleTab {
 public:
  FIELDS(SkillItem, SkillList);
  FIELD(SceneObject, allSkillBtn);
  FIELD(SceneObject, skillShowPanel);  // says what a skill does, while a finger lies on it
  FIELD(Label, showName);
  FIELD(Label, showDes);
  HANDLER(OnClickLevelup);

  void UpgradeFirst() { SkillList[0]->OnClickUpGrade(); }
  void ShowSkill(const SkillConst& skill, int level);
  static std::string ShowEffectStr(const SkillConst& skill, int level);

 protected:
  void Show() override;

 private:
  void LevelupAll();
};
