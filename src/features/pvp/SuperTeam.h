#pragma once
#include "engine/ui/DragDropItem.h"
#include "features/pvp/SuperPvpTeam.h"

// Teams that are put together by dragging heads: out of a list onto a place, from place to place, onto another head to
// change places with it, and back into the list. The super arena has three teams, the dream tower one.
//
//   class RoleView : public TeamBoard { … };                                      keeps the teams, and draws them anew
//   <include template="UIPrefab/SuperPvpLegion/Places" field="superTeam" team="1"/>
//   <object field="roleItem" class="TeamHead" active="false"> … </object>        a head, in the list or in a place
//
//   superTeam->ShowHeads(*this, roleItem, [&](TeamHead& head) { head.GetInChildren<RoleHead>()->Show(…); });
//   FillGrid<TeamHead>(grid, roleItem, free, [&](TeamHead& head, auto& role) { head.Stand(*this, role->roleId); … });
enum class TeamType { NONE, TEAM_A, TEAM_B, TEAM_C };  // NONE: in the list

class TeamBoard : public Component {
 public:
  virtual SuperPvpTeam* TeamOf(TeamType team) = 0;  // none: it has no such team
  // One of this team goes to another one, or into the list. False: not so, and the player was told.
  virtual bool MayLeave(TeamType team) { return true; }
  virtual bool Locked() const { return false; }  // nobody can be dragged now
  virtual void TeamsChanged() = 0;

  // What a drop does. False: nothing.
  bool Move(int id, TeamType from, int fromPos, TeamType to, int toPos);
};

// A place of a team: where heads are dropped.
class TeamSlotItem : public Component {
 public:
  VALUE(int, teamPos, 0);
  VALUE(int, type, 1);  // its team
};

class TeamHead : public DragDropItem {
 public:
  int id = 0;
  TeamType teamType = TeamType::NONE;
  int posIndex = -1;

  void Stand(TeamBoard& of, int id, TeamType team = TeamType::NONE, int place = -1);
  void OnPress(bool isPressed) override;
  void OnDragDropRelease(Ref<SceneObject> surface) override;

 protected:
  Ref<TeamBoard> board;
};

// The block of one team, with its places.
class SuperTeam : public Component {
 public:
  FIELDS(TeamSlotItem, teamTrans);

  // Heads of all who stand there now; those for whom `fill` answers false are left out.
  void ShowHeads(TeamBoard& board, const Ref<SceneObject>& headItem, const std::function<bool(TeamHead& head)>& fill);
};
