#pragma once
#include "battle/Charactor.h"

struct BossApperaController;

// A short camera sequence around a unit, in two shots. Whoever made it calls them at the right moments, and afterwards the
// close camera's UnPlay.
struct ICloseup : Living {
  virtual void Closeup1() = 0;
  virtual void Closeup2() = 0;
  bool hideRole = true;    // the other units are hidden meanwhile
  float closeup2Time = 1;  // how long the second shot stays
};

namespace Closeups {
// A skill's, by its featureType; none for a kind that does not exist. Kind 3 is also that of transformations.
Rec<ICloseup> OfSkill(int kind, Charactor& caster, Charactor* defender, const Rec<SkillConst>& sc);
Rec<ICloseup> Death(Charactor& dying);
}  // namespace Closeups

// A boss comes on.
struct CloseupL8 : ICloseup {
  explicit CloseupL8(Charactor& boss);
  float WaitOverTime() const { return moveTime + waitTime; }  // real seconds
  void Closeup1() override;
  void Closeup2() override;
  float moveTime = 2, waitTime = 3;

 private:
  void Freeze();
  Ref<Charactor> chara_;
  Rec<BossApperaController> banner_;
  float currSpeed_ = 1;
  bool isShowHp_ = true;
};

// The winners are shown.
struct CloseupWin : ICloseup {
  void Closeup1() override;
  void Closeup2() override {}
  float slewTime = 1;

 private:
  static void MoveOver();
};
