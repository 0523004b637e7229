#pragma once
#include "features/characters/HelpPanel.h"
#include "features/characters/RoleTab.h"
#include "ui/HeadIconItem.h"
#include "ui/PropItem.h"

// Raises a character's grade, for cards of hers, stones of her star sign and gold.
class ChangeLife : public RoleTab {
 public:
  FIELD(Label, lbCurLevel);
  FIELD(Label, lbNextLevel);
  FIELD(Label, lbMaxLevel);
  FIELD(HeadIconItem, curHeadIcon);
  FIELD(HeadIconItem, nextHeadIcon);
  FIELD(HeadIconItem, maxHeadIcon);
  FIELDS(Label, curArr);
  FIELDS(Label, nextArr);
  FIELDS(Label, maxArr);
  FIELD(SceneObject, TopAttrPanel);
  FIELD(SceneObject, MaxPhasePanel);
  FIELDS(PropItem, spMaterial);  // card, star stone, grade stone
  FIELD(SceneObject, costGrid);
  FIELD(Label, lbCost);
  FIELD(SceneObject, goldCostArea);
  FIELD(SceneObject, conditionArea);  // this step takes no gold
  FIELD(HelpPanel, helpPanel);
  // What a step has brought
  FIELD(SceneObject, successPanel);
  FIELD(SceneObject, contentPanel);
  FIELD(SceneObject, SucceessMask);
  FIELD(HeadIconItem, headIcon);
  FIELD(PropItem, skillIcon);
  FIELDS(Label, oldArrt);
  FIELDS(Label, curArrt);
  HANDLER(OnTouchChangeLife);
  HANDLER(CloseSuccessPanel);
  HANDLER(OnTouchHelp);

  void Awake() override;
  void OnDisable() override { CloseSuccessPanel(); }

 protected:
  void Show() override;

 private:
  void SetMaterial();
  void OkClick();
  void RebirthCallBack(const Rec<PlayerRole>& role);
  void InitSuccessPanel(const PlayerRole& role);
  Routine Reveal();
  bool itemLocalCheck_ = false;
};
