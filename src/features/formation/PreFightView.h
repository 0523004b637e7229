#pragma once
#include "engine/ui/Arrangement.h"
#include "engine/ui/Button.h"
#include "features/formation/LineUpStage.h"
#include "features/formation/PreFightController.h"
#include "features/formation/PreFightGuider.h"
#include "net/List.h"
#include "ui/StageBehind.h"

struct PlayerDefaultRole;
struct PlayerDefendRole;
struct PlayerRole;
struct RoleConfig;

// One character's plate below her feet.
class PrefightRoleItem : public Component {
 public:
  FIELD(Label, label_lv);
  FIELD(Label, label_name);
  FIELD(Sprite, sprite_element);
  FIELD(Sprite, sprite_class);
  void Init(const PlayerRole& role, const RoleConfig& roleConfig);
};

// The player drags his characters from the list onto the stage, from place to place, and off it. What stands there is a
// working copy of a saved line-up until he saves it.
class PreFightView : public EasyBaseView<PreFightController> {
 public:
  enum LineUpType { ATTACK = 0, DEFENT = 2 };

  FIELD(StageBehind, mangPrefight);
  FIELD(SceneObject, roleItem);
  FIELD(Grid, grid);
  FIELD(Label, fightStrongthLabel);
  FIELD(SceneObject, objNoIcon);
  FIELD(Button, button_switch);
  FIELDS(PrefightRoleItem, prefightRoleItem);  // by place
  FIELDS(SceneObject, joinTeamList);           // invite somebody onto an empty place
  FIELD(SceneObject, panel_guider);
  FIELD(SceneObject, obj_finger);

  HANDLER(OnClickSaveButton);
  HANDLER(OnClickSwitch);
  HANDLER(OnClickLuckyButton);
  HANDLER(OnClickPet);
  HANDLER(onClickMagical);
  void ClickBack() override;
  void ClickHome() override { ClickBack(); }
  void InitView() override;
  void InitData() override;

  static Ref<PreFightView> Instance();
  LineUpStage& Stage() const { return *stage_; }
  const List<int>& CurRoleData() const { return curRoleData; }  // as it stands there
  const Rec<PlayerDefaultRole>& JoinRoles() const { return joinRoles; }

  // A character out of the list comes onto a place; who stood there goes back into the list.
  void ChangeRoleJoinPos(int index, int roleId);

  // --- The newbie guide: see PreFightGuide.cpp
  bool IsGuider() const { return isGuider; }
  bool MayDrag(int roleId);
  void GuideDropped(int roleId, int place);  // -1: beside the stage
  void GuideNotPulled();
  void SetFingerPosByIndex(int index, bool state);
  void OnClickSaveSiSi();
  void MoudleGuier();

 private:
  // --- The line-ups
  List<int>& Saved() const;  // the player's own, of the kind that is being edited
  bool Changed() const;
  void GetRoleRelateData();
  void ReadAnew();
  void DoRefresh(const Rec<PlayerDefaultRole>& pushed);
  void Change();
  std::string checkPreFight() const;
  void Save();
  void SaveFuncBack(bool isSave, const List<int>& sent, LineUpType type);
  void AskToSave(Callback<> goOn);  // if something has changed; or goes on
  void BackToHome();
  Callback<bool> Answer(Callback<> saved = {});  // of a request that saves what stands there now

  // --- What shows
  void Refresh();  // list, power, stage
  void InitScrollViewData();
  void ShowPower();
  void ShowFigures();
  void UpdateJoinTeamState();
  void InitRoleInfor(int index);

  // --- The stage
  void DoMoveRoleData(int selectIndex, int colIndex);
  void UnloadCurSelectRoleFromTeam(int index);
  void GoToRoleDetailInfo(int index);

  // --- The guide
  void SetGuiderInitData();
  void GuideSave();
  void JoinGuide();
  bool GetRelationResult() const;

  Ref<LineUpStage> stage_;
  LineUpType lineUpType = ATTACK;
  List<int> curRoleData;  // the working copy: a character for each place, or 0
  Rec<PlayerDefaultRole> joinRoles;
  Rec<PlayerDefendRole> defendRole;
  List<PlayerRole> allRoleData;
  int oldFighting = 0, curFighting = 0;

  bool isGuider = false;
  Ref<PreFightGuider> guiderIns;
};
