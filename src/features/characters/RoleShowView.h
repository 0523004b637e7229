#pragma once
#include "engine/ui/Toggle.h"
#include "features/characters/EquipSlot.h"
#include "features/characters/RoleShowController.h"
#include "features/characters/RoleTab.h"
#include "ui/Guard.h"

class PlayerProperty;

// A character on her stage, with her equipment around her; the tabs beside her raise her.
class RoleShowView : public EasyBaseView<RoleShowController> {
 public:
  enum TabIndex { Attributes, Skills, Garments, Relations, Transformation, Ring, Grade, Strengthening };
  FIELDS(RoleTab, tabList);
  FIELDS(Toggle, toggleList);   // in the same order
  FIELDS(EquipSlot, equpment);  // by their kinds, from 1 on
  FIELD(RoleModelShow, roleModelShow);
  FIELD(Label, roleName);
  FIELD(Label, roleLevel);
  FIELD(Label, bianshenWord);
  FIELD(Sprite, starIcon);
  FIELD(Sprite, attributeIcon);
  FIELD(Sprite, roleClassSp);
  FIELD(Sprite, sexIcon);
  HANDLER(Next);
  HANDLER(Previous);
  HANDLER(GoToOtherPanel, const UiEvent& e);
  HANDLER(OnToucEquipment, const UiEvent& e);

  void InitView() override;
  void InitData() override;

  // For the tabs
  Guard clicks{0.15};  // between two steps to another character or page
  void SetTab(int index);
  void ShowModelInfo();  // name, level, equipment
  void SetModel();       // in what she wears
  void UpdateRedPointInfo();
  void ChooseSlot(int type);  // 0: none
  void ShowTopBar();
  const Rec<RoleConfig>& CurrentRole() const { return showRoleList_[index_]->roleConfig; }

  // Where somebody wants to go who opens the screen, and what the guide's lessons press
  void Jump(RoleController::GotoType gotoType);
  void ToucEquipment();
  void TouchExp();

 private:
  void JoinGuide();
  void ChooseList();
  void Step(int by);
  void ShowCharacter();
  void ShowTab(int index);
  void SetRedPoint();
  Ref<PlayerProperty> Property() const;
  template <class Tab>
  Ref<Tab> TabOf(int index) const {
    return tabList[static_cast<size_t>(index)]->template Get<Tab>();
  }
  Routine WaitForGuide(int seconds);

  List<TempRole> showRoleList_;
  int index_ = 0, tabIndex_ = -1;
  bool isHave_ = false;
};
