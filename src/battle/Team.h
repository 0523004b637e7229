#pragma once
#include "battle/Charactor.h"

class Live;

// One side of a battle: its units, and the other side.
class Team : public Component {
 public:
  Ref<Live> live;
  Ref<Team> rivalTeam;
  std::vector<Ref<Charactor>> charactors;  // a summoned creature is the last one
  std::vector<Ref<HpBarState>> hpBars;
  int index = 0;  // 0 left, 1 right
  bool isLeft = true;

  // Builds the units of a line-up on their places, one after the other.
  Routine CreatChara(Rec<TeamPosInfo> tpi, std::vector<Ref<SceneObject>> places);
  void ClearBuff();
  void ClearShift();
  void ClearHpBars();

 private:
  Routine CreatUnit(Rec<Attacker> attacker, Ref<SceneObject> place);
};

// In an effect: moves it to the place of its unit's side.
struct MoveToTeamCenter : Component {
  void Start() override;
};
