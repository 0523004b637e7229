#pragma once
#include "battle/Charactor.h"

class Live;
struct TeamPosInfo;

// One side of a battle: its units, and the other side.
class Team : public Component {
 public:
  Ref<Live> live;
  Ref<Team> rivalTeam;
  std::vector<Ref<Charactor>> charactors;  // a summoned creature is the last one
  std::vector<Ref<HpBarState>> hpBars;
  int index = 0;  // 0 left, 1 right
  bool isLeft = true;

  Routine CreatChara(Rec<TeamPosInfo> lineUp);  // its units, on their places
  void ClearBuff();
  void ClearShift();
  void ClearHpBars();

  void GoInStage(bool runsIn, Callback<> arrived);  // all of them show up, or run in
  void RunOn();                                     // to its places, which have moved on

 private:
  void Await(Callback<> done);
  void OneArrived();
  void Rest();
  Callback<> done_;
  int awaited_ = 0;
};

// In an effect: moves it to the place of its unit's side.
struct MoveToTeamCenter : Component {
  void Start() override;
};
