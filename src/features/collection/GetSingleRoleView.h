#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "features/collection/GetSingleRoleConroller.h"
#include "state/PetRoleData.h"
#include "ui/PetHeadIcon.h"
#include "ui/PropItem.h"
#include "ui/StageBehind.h"

struct RoleConfig;

// Somebody or something new comes onto the stage. Once she stands there, a tap goes on.
//
// GetSingleRoleView.cpp: how the show begins and ends; ObtainedRole.cpp: characters; ObtainedThings.cpp: all else.
class GetSingleRoleView : public EasyBaseView<GetSingleRoleConroller> {
 public:
  static Ref<GetSingleRoleView> Instance();  // the last one that was opened; none once it is gone

  FIELD(StageBehind, stage);

  // --- Characters
  FIELD(SceneObject, roleGo);
  FIELD(WidgetTween, roleContainer);
  FIELD(Sprite, roleTitle);
  FIELD(Sprite, sprite_title);
  FIELD(Sprite, startIco);
  FIELD(Sprite, classIco);
  FIELD(Sprite, ivraIco);
  FIELD(Label, roleName);
  FIELD(Button, shiftButton);
  HANDLER(PlaySkill);  // she transforms

  // --- Furniture
  FIELD(SceneObject, fitmentGo);
  FIELD(WidgetTween, fitmentContainer);
  FIELD(Label, fitmentName);
  FIELD(Label, face);
  FIELD(PropItem, fitmentItem);

  // --- Pets
  FIELD(SceneObject, petGo);
  FIELD(WidgetTween, petContainer);
  FIELD(Sprite, elementIcon);
  FIELD(Label, nameLabel);
  FIELD(Label, growthLabel);
  // What becomes of two of a kind
  FIELD(SceneObject, infoPanel);
  FIELD(PetHeadIcon, headIcon1);
  FIELD(PetHeadIcon, headIcon2);
  FIELD(Label, price1);
  FIELD(Label, price2);
  FIELD(SceneObject, glod);
  FIELD(Label, desLabel);
  HANDLER(ShowInfoPanel);

  // --- The coin tree
  FIELD(SceneObject, Tree);
  FIELD(Label, label_oldLv);
  FIELD(Label, label_newLv);
  FIELD(Label, label_oldCoin);
  FIELD(Label, label_newCoin);

  HANDLER(DoMaskCallBack);  // a tap anywhere
  void ClickBack() override;
  void InitView() override;
  void OnDestroy() override;

 private:
  void ShowIsOver();
  static void OfferLimitedPackage();
  static void HideUntilPlayed(WidgetTween& tween);
  static RoutineWait Appearing(const WidgetTween& tween);
  static void StartMove(SceneObject& model);

  void InitRole();
  void SetName();
  Routine DelayExecute();
  Routine ShowRoleModel();
  Routine Transform();
  Routine PlayToEnd(Ref<SceneObject> model, std::string clip);
  void OfferPlace();
  void SaveBattleTeamArray();

  void InitFitment();
  Routine ShowFitment();
  Routine RotationSlef(Ref<SceneObject> model);
  void InitPet();
  void SetPetInfo();
  Routine ShowPet();
  bool GoToPetLineUp();
  void InitTree();
  Routine ShowTreeItem();

  double initViewTime = 0;
  bool isShowOver = false;
  Rec<RoleConfig> rc;
  Ref<SceneObject> roleModel, roleModel2;  // as she is, and transformed
  bool clipOver_ = false;
  Rec<PetRoleData> _petDate;
};
