#include "battle/BattleHud.h"
#include "battle/BattleInstance.h"
#include "battle/BattleSketch.h"
#include "battle/FlyNumber.h"
#include "battle/ScenceInit.h"
#include "battle_view/HpBarState.h"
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
  while (!ScenceInit::instance()) Loop::Step(0.02);
  SceneObject::Create("onlooker")->Add<Onlooker>();
}
void LineUp(BattleSketch& battle) {
  for (int id : {2, 4, 6, 1, 3, 9}) battle.Left(id);
  for (int id : {1002, 1007, 15, 1005, 1012}) battle.Right(id, 900);
}
}  // namespace

// All kinds of texts over units.
PICTURE(battle_texts) {
  BattleSketch battle;
  LineUp(battle);
  Watch(battle);
  Loop::StepFor(1.5, 0.1);
  Live& live = *ScenceInit::instance()->l;
  const std::pair<int, std::vector<TextType>> texts[] = {{2, {{"320", FlyType::BLOOD}}},
                                                         {4, {{"攻击1", FlyType::UP}}},
                                                         {6, {{"防御", FlyType::DOWN}}},
                                                         {1002, {{"-1286", FlyType::BLOOD}}},
                                                         {1007, {{"-86,克1制1", FlyType::PARALLEL}}},
                                                         {1005, {{"暴2击2"}}}};
  for (auto& [id, list] : texts) FlyNumber::Create(*live.GetChara(id, id < 1000), list);
  FlyNumber::SkillTips(101, 4, true);
  for (const Ref<Team>& team : live.teams)
    for (const Ref<Charactor>& unit : team->charactors) unit->hpBarState->SetShow(true), unit->UpdateTk2dUiPosition();
}
PICTURE(battle_attack) {
  BattleSketch battle;
  LineUp(battle);
  for (int who : {4, 1002, 2, 1}) battle.Act(who, 1, {who < 1000 ? 1007 : 3}, -286);
  Watch(battle);
}
PICTURE(battle_skill) {
  BattleSketch battle;
  LineUp(battle);
  battle.Act(1, 101, {1002, 1007, 1005}, -186);
  battle.Act(1, 1, {1002}, -186);
  Watch(battle);
}
