#pragma once
#include "engine/ui/Arrangement.h"
#include "engine/ui/Button.h"
#include "features/formation/PetHeadIDrag.h"
#include "features/formation/PetPreFight3D.h"
#include "features/formation/PetPreFightController.h"
#include "net/List.h"
#include "ui/StageBehind.h"

// The player drags his pets from the list, which opens by element, onto four numbered places. On "auto" they come into
// battles in that order.
class PetPreFightView : public EasyBaseView<PetPreFightController> {
 public:
  FIELD(StageBehind, goFight3D);
  FIELD(SceneObject, goItem);
  FIELD(Grid, headGrid);
  FIELDS(Button, tabList);  // all, then by element
  FIELDS(Label, tabCountLableList);
  FIELDS(Sprite, tabArrows);
  FIELD(Button, AutoOnstageBtn);
  FIELD(SceneObject, guideBoxCollider);
  FIELDS(SceneObject, petPlates);  // by place, below the figures
  FIELDS(Sprite, elementList);
  FIELDS(Label, growthLabelList);
  FIELDS(SceneObject, joinTeamList);  // invite a pet onto an empty place

  HANDLER(OnClickTab, const UiEvent& e);
  HANDLER(OnClickSave);
  HANDLER(OnClickAutoOnStage);
  HANDLER(OnClickPrefight);
  HANDLER(OnClickHandBook);
  HANDLER(OnClickRaiseFace);
  void ClickBack() override;
  void ClickHome() override { ClickBack(); }
  void InitView() override;
  void InitData() override;

  static Ref<PetPreFightView> Instance();
  PetPreFight3D& Stage() const { return *stage_; }
  const List<int>& PetJoinList() const { return petJoinList; }  // as it stands there
  void Join(const Rec<PetRoleData>& pet, int place);            // out of the list
  void OnClickItemHeadIcon(PetHeadIDrag& head);

  // --- The newbie guide
  void SetGuiderBoxCollider(bool state);
  void ContinieNewBieGuide();
  void GuideDragged();
  void GuideOnClickSave();

 private:
  // --- The line-up
  int PlaceOf(int petId) const { return petJoinList.IndexOf(petId); }
  bool Changed() const;
  void Move(int from, int to);
  void TakeOff(int place);
  void Tapped(int place, double seconds);
  Routine JoinLater();
  Callback<bool> Answer(Callback<bool> then = {});
  void AskToSave(Callback<bool> saved, Callback<> goOn);
  void GoToFormation();

  // --- What shows
  void UpdateTabPanel(int tabIndex);
  void FoldTabs();
  void SetCurPetData(int index);
  void ShowTabs();
  void SetRedPoint();
  void ShowFigures();
  void ShowPlaces();
  void SetSelectEffect(int petId);
  Rec<PetRoleData> PetAt(int place) const;

  void ShowAuto();
  void SetAutoOnStageToPlayerPrefs() const;

  Ref<PetPreFight3D> stage_;
  List<int> petJoinList;         // the working copy: a pet for each place, or 0
  List<PetRoleData> curPetData;  // of the open tab
  int curTabIndex = -1;          // -1: all are folded
  bool isAutoOnStage = false, isNewbieGuidMode = false;
  double hitAt_ = -1;  // when the tap began that may open a card
};
