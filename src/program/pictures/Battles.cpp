#include "battle/BattleHud.h"
#include "battle/BattleInstance.h"
#include "battle/BattleSketch.h"
#include "engine/Loop.h"
#include "engine/Scenes.h"
#include "program/Pictures.h"

namespace {
// Chooses no pet and looks at nothing, so that the battle goes on by itself.
struct Onlooker : BaseView, BattleHud {
  void Awake() override { Register(this, this); }
  void OpenSummon(Callback<int> choose) override { choose(0); }
};

void Watch(const BattleSketch& battle, RoleExecuteType type = RoleExecuteType::TEST) {
  battle.Start(static_cast<int>(type));
  Scenes::Load("Fight_1");
  Loop::Steps(2);
  SceneObject::Create("onlooker")->Add<Onlooker>();
}
void LineUp(BattleSketch& battle) {
  for (int id : {2, 4, 6, 1, 3, 9}) battle.Left(id);
  for (int id : {1002, 1007, 15, 1005, 1012}) battle.Right(id, 900);
}
}  // namespace

PICTURE(battle_attack) {
  BattleSketch battle;
  LineUp(battle);
  battle.Act(4, 1, {1007}, -286);
  Watch(battle);
}
PICTURE(battle_skill) {
  BattleSketch battle;
  LineUp(battle);
  battle.Act(1, 101, {1002, 1007, 15}, -186);
  battle.Act(1, 101, {1002, 1007, 15}, -186);
  Watch(battle);
}
