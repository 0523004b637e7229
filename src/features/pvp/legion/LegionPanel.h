#pragma once
#include <array>

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "entities/PlayerSuperPvpTeams.h"
#include "features/pvp/SuperTeam.h"

// The block of one team. While the order is changed it can stand at the place of another one.
class LegionTeam : public Component {
 public:
  VALUE(int, teamIndex, 0);  // the place where it stands: A, B or C
  FIELD(SuperTeam, places);
  FIELD(Label, fighting);
  FIELD(SceneObject, poss);  // what rises when it is picked
  FIELD(Button, changeOrderBtn);
  OPTIONAL(SceneObject, luckyBtn);
  HANDLER(OnClickSwitchPosBtn);
  HANDLER(OnClickTeamLucky);

  void Awake() override;
  void RecoverInfo();  // back to its own place
  void SwitchWith(LegionTeam& other);
  void ShowOrder(bool on);
  void ShowPicked(bool picked);

 private:
  glm::vec3 orignPos{0};
  int orignIndex = 0;
};

// Three teams and the list of those who stand in none: of characters or of pets, for attack or for defence. What is changed
// counts once it is saved.
class LegionPanel : public TeamBoard {
 public:
  FIELDS(LegionTeam, superTeam);
  FIELD(SceneObject, grid);
  FIELD(SceneObject, headItem);  // somebody in the list …
  FIELD(SceneObject, teamItem);  // … and in a team
  FIELD(SceneObject, changeOrderEnterBtns);
  HANDLER(onClickSaveChangeOrder);
  HANDLER(onClickCancelChangeOrder);

  Callback<> changed;  // what stands around the panel follows

  void init(const Rec<PlayerSuperPvpTeams>& record) { playerSuperPvpTeams = record; }
  void initInfos();  // as they are saved
  void clickSaveBtn();
  void clickLegionState();  // from attack to defence and back
  void AskToSave(Callback<> save, Callback<> goOn);
  void ViewChangeOrder(bool on);

  bool Attacks() const { return attacks; }
  bool IsChangeOrder() const { return isChangeOrder; }
  bool EverybodyStands() const;  // the list is empty

  SuperPvpTeam* TeamOf(TeamType team) override;
  bool Locked() const override { return isChangeOrder; }
  void TeamsChanged() override;

  void SetClickPosIndex(LegionTeam& team);

 protected:
  virtual SuperPvpTeamType Type(bool ofAttack) const = 0;
  virtual int Fighting(SuperPvpTeam& team) const = 0;
  virtual void FillTeam(LegionTeam& team) = 0;
  virtual void FillList() = 0;
  virtual void AskToCancel(Callback<> cancel) = 0;
  bool StandsInTeam(int id) const;

 private:
  using Three = std::array<std::string, 3>;
  std::array<std::string*, 3> Stored(SuperPvpTeamType type) const;
  Three Written() const;  // the teams by the places where they stand
  bool Saved() const;
  void Save(Callback<> saved);
  void RecoverOrder();

  Rec<PlayerSuperPvpTeams> playerSuperPvpTeams;
  std::array<SuperPvpTeam, 3> teams;  // of the blocks
  bool attacks = true, isChangeOrder = false;
  Ref<LegionTeam> picked;  // the first of two that change places
};
