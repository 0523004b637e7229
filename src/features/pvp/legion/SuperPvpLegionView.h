/*
 * Declares the screen, its two panels and the heads they place. The panels fill in the steps that
 * LegionPanel leaves to them, and the screen holds both and works with whichever shows. The heads
 * derive from TeamHead, so the panels can treat characters and pets alike until a picture has to
 * be drawn.
 */
#pragma once
#include "features/formation/RoleHead.h"
#include "features/pvp/legion/LegionPanel.h"
#include "features/pvp/legion/SuperPvpLegionController.h"
#include "ui/PetHeadIcon.h"

class SuperPvpRoleItem : public TeamHead {
 public:
  FIELD(RoleHead, head);
  HANDLER(onClickCurRole);
};

class SuperPvpPetItem : public TeamHead {
 public:
  FIELD(PetHeadIcon, head);
  HANDLER(onClickItemHeadIcon);
};

class SuperPvpLegionRoleView : public LegionPanel {
 public:
  bool MayLeave(TeamType team) override;  // somebody stays in each team

 protected:
  // Attack and defence are kept as separate team types, and the argument picks between them.
  SuperPvpTeamType Type(bool ofAttack) const override;
  int Fighting(SuperPvpTeam& team) const override;
  void FillTeam(LegionTeam& team) override;
  void FillList() override;
  void AskToCancel(Callback<> cancel) override;
};

// Has no MayLeave of its own, so the rule of LegionPanel holds for pets.
class SuperPvpLegionPetView : public LegionPanel {
 protected:
  SuperPvpTeamType Type(bool ofAttack) const override;
  int Fighting(SuperPvpTeam& team) const override;
  void FillTeam(LegionTeam& team) override;
  void FillList() override;
  void AskToCancel(Callback<> cancel) override;
};

class SuperPvpLegionView : public EasyBaseView<SuperPvpLegionController> {
 public:
  FIELD(SuperPvpLegionRoleView, superPvpLegionRoleView);
  FIELD(SuperPvpLegionPetView, superPvpLegionPetView);
  FIELD(SceneObject, noItem);
  FIELD(Button, changePanelBtn);
  FIELD(Label, changePanelName);
  FIELD(Button, changeLegionBtn);
  FIELD(Button, changeOrderBtn);
  HANDLER(onClickChangePanel);
  HANDLER(onClickChangeLegion);
  HANDLER(onClickSave);
  HANDLER(onClickChangeOrder);

  void InitView() override;
  void InitData() override;
  void ClickBack() override;

 private:
  void initLegionPanelInfo(bool isRole);
  void Refresh();
  LegionPanel& Panel() const;  // the one that shows
  // Panel() goes by this, so it must change together with which of the two objects is active.
  bool showsRoles = true;
};
