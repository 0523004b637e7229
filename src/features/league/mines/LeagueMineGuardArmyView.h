#pragma once
#include "engine/ui/Label.h"
#include "entities/LeagueArmy.h"
#include "entities/LeagueDefendInfor.h"
#include "net/List.h"

class LeagueDefendItem;

// Who defends the mine: the members of the league that holds it, or, if none does, some monsters.
class LeagueMineGuardArmyView : public Component {
 public:
  FIELD(Label, countLabel);
  FIELD(SceneObject, grid);
  FIELD(LeagueDefendItem, item);
  void init();

 private:
  void ShowPlayers(List<LeagueDefendInfor> defenders);
  void ShowDefaults(const List<LeagueArmy>& army);
};
