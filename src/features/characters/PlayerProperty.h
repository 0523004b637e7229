#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/ProgressBar.h"
#include "features/characters/HelpPanel.h"
#include "features/characters/RoleTab.h"

class EquipmentPanel;
class ExperiencebottlePanel;

// The first tab: what she can do, her level, and the panels that raise her level and her equipment.
class PlayerProperty : public RoleTab {
 public:
  FIELDS(Label, attributeDataList);
  FIELD(Label, fightLabel);
  FIELD(Label, expLabel);
  FIELD(Label, LvLabel);
  FIELD(ProgressBar, expDataToggle);
  FIELD(SceneObject, ExpBar);
  FIELD(SceneObject, GotoBtn);
  FIELD(Sprite, starSprite);
  FIELD(Label, starLabel);
  FIELD(Sprite, classSprite);
  FIELD(Label, classLabel);
  FIELD(Label, roleExplainLabel);
  FIELD(Button, btnUp);
  FIELD(SceneObject, attributrObj);
  FIELD(EquipmentPanel, equipmentObj);
  FIELD(ExperiencebottlePanel, experienceObj);
  FIELD(HelpPanel, baseGameObject);   // what the attributes mean,
  FIELD(HelpPanel, attributeObject);  // and elements and classes
  HANDLER(OnClickLevelUp);
  HANDLER(OnClickInfo, const UiEvent& e);
  HANDLER(GoToCombine);

  void Awake() override;
  void SetEquipmentInfoShow(int type);
  void CloseEquipmentInfo();
  int ShownSlot() const;  // 0: none
  void ShowExperience(bool on);
  EquipmentPanel& Equipment() { return *equipmentObj; }
  static bool CanRise(const PlayerRole& role);  // by a level, with the bottles that there are
  ExperiencebottlePanel& Bottles() { return *experienceObj; }

 protected:
  void Show() override;

 private:
  void UpdatePlayerProperty();
  void ShowOwned(const PlayerRole& role);
};
