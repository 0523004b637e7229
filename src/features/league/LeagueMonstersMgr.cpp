/*
 * Puts the monsters of the league's tasks and its guardian on a stage and turns taps into fights.
 * createMonster keeps the tasks and starts a load for each place; ShowMonster names the place
 * after its index, and Tap reads that name back to find the task. Fight then asks the server to
 * begin and enters the battle with the line-ups from the reply. Loading and idling run on the
 * stage, but the fight runs on the territory view.
 */
#include "features/league/LeagueMonstersMgr.h"

#include "assets/CharacterLoaders.h"
#include "battle_screens/BattleStart.h"
#include "config/XmlSysConfig.h"
#include "engine/draw3d/Animator.h"
#include "engine/Input.h"
#include "engine/Random.h"
#include "engine/Texts.h"
#include "entities/LeagueMonsterConfig.h"
#include "entities/LeagueTaskDefine.h"
#include "entities/NpcRole.h"
#include "entities/PetConfig.h"
#include "features/league/LeagueInfoMgr.h"
#include "features/league/LeagueTerritoryView.h"
#include "requests/ReqLeagueTask.h"
#include "state/GameTool.h"
#include "state/PetRoleData.h"
#include "ui/UIManager.h"

namespace {
COMPONENT(LeagueMonstersMgr);
// Marks a place whose monster has been loaded. Tap ignores whatever else the ray meets.
constexpr const char* kTag = "monster";
constexpr int kLastPatrol = 9;  // the ids behind it are guards of the territory

PerRun<Ref<LeagueMonstersMgr>> stage;

// The first one who stands at the task's gate, in whatever mode; none when the task is done.
int ModelOf(const LeagueTaskProgress& task) {
  const auto define = XmlSysConfig::LeagueTaskDefineConfig().Find([&](auto& row) { return row->id == task.taskId; });
  // Zero means no monster, and createMonster then loads nothing. With a target of 3, a task stops
  // having one at 3 times.
  if (!define || task.times >= define->target) return 0;
  const auto& monsters = XmlSysConfig::ShowNpcRole(task.extralId, 0);
  if (!monsters.empty()) return monsters[0]->modelId;
  const auto any = XmlSysConfig::NcpRoleList().Find([&](auto& row) { return row->gateId == task.extralId; });
  return any ? any->modelId : 0;
}

Routine Fight(int taskId, int gateId) {
  co_await EndOfFrame();
  // Task 9 is still a patrol, task 10 a fight for the territory. This one flag picks both the
  // battle type and the request, which have to agree.
  const bool patrol = taskId <= kLastPatrol;
  const auto type = patrol ? RoleExecuteType::PVE_LEAGUE_PATROL : RoleExecuteType::PVP_LEAGUE_PROTECT_TERRITORY;
  auto begin = [=](const Rec<BattlePosInfo>& lineUps) {
    BattleStart::Enter({.type = type, .lineUps = lineUps, .gate = gateId});
  };
  const auto home = LeagueTerritoryView::Instance();
  if (patrol) ReqLeagueTask().StartFight(On(home.get(), begin), taskId);
  else ReqLeagueTask().TerritoryStartFight(On(home.get(), begin), taskId);
}
}  // namespace

Ref<LeagueMonstersMgr> LeagueMonstersMgr::Instance() { return *stage; }
// The newest stage takes over the slot, so Instance gives that one from then on.
void LeagueMonstersMgr::Awake() { *stage = this; }

// --- The monsters of the tasks

void LeagueMonstersMgr::createMonster(const List<LeagueTaskProgress>& tasks) {
  leagueTaskProgress_ = tasks;
  // Goes over the places, not the tasks: with two tasks the third place is switched off, and tasks
  // beyond the last place get no monster.
  for (int i = 0; i < static_cast<int>(teamPosList.size()); ++i) {
    teamPosList[static_cast<size_t>(i)]->SetActive(i < tasks.size());
    const int model = i < tasks.size() ? ModelOf(*tasks[i]) : 0;
    if (model) StartRoutine(ShowMonster(model, i));
  }
}

Routine LeagueMonstersMgr::ShowMonster(int modelId, int index) {
  SceneObject& place = *teamPosList[static_cast<size_t>(index)];
  Rec<SceneObject> prototype;
  co_await GameTool::LoadCharaterAsyncByPath("M" + std::to_string(modelId),
                                             [&](const Rec<SceneObject>& loaded) { prototype = loaded; });
  // A failed load ends here, before the place is tagged or its plate is shown.
  if (!prototype) co_return;
  const Ref<SceneObject> model = prototype->Clone(&place);
  model->SetLocalPosition(glm::vec3(0)), model->SetActive(true);
  // The name is the link back to the task: a hit on "1" means leagueTaskProgress_[1]. It is set
  // only once the model stands, so a place still loading isn't marked as a monster.
  place.tag = kTag, place.name = std::to_string(index);
  // The list needs an entry for each place that gets a monster, as at() throws otherwise; the
  // entry itself may be empty.
  if (const Ref<SceneObject>& plate = bossNameList.at(static_cast<size_t>(index))) plate->SetActive(true);
  StartRoutine(Idle(model));
}

Routine LeagueMonstersMgr::Idle(Ref<SceneObject> model) {
  // Tested again after each pause of 2 to 4 seconds, so the loop ends once the model is gone. An
  // inactive animator only misses its turn.
  while (model) {
    if (auto animator = model->Get<Animator>(); animator && animator->ActiveAndEnabled()) animator->Play("f_Skill", 0);
    co_await Seconds(Random::Float(2, 4));
  }
}

// --- The guardian

void LeagueMonstersMgr::createLeagueMonster() {
  if (const auto guardian = XmlSysConfig::FindLeagueMonsterById(LeagueInfoMgr::Instacne->LeagueMonsterId))
    StartRoutine(ShowGuardian(guardian->modelId, ++guardian_));
}

Routine LeagueMonstersMgr::ShowGuardian(int modelId, int request) {
  constexpr float kSmaller = 0.7f;
  Rec<SceneObject> prototype;
  co_await GameTool::LoadCharaterAsyncByPath("M" + std::to_string(modelId),
                                             [&](const Rec<SceneObject>& loaded) { prototype = loaded; });
  // Loads can finish out of order. If request 1 returns after request 2 has begun, guardian_ is 2
  // and the older shape is dropped instead of replacing the newer.
  if (!prototype || request != guardian_) co_return;
  // Cleared only now, so the old guardian stays in view during the load, and also if it fails.
  GameTool::DeletChild(monsterParentObj);
  const Ref<SceneObject> model = prototype->Clone(monsterParentObj.get());
  const auto pet = XmlSysConfig::PetConfig().Find([&](auto& row) { return row->modelId == modelId; });
  model->SetLocalPosition(glm::vec3(0));
  // A model without a pet row is shown at 0.7 of its own size.
  model->SetLocalScale(kSmaller * (pet ? PetRoleData::GetScale(pet->zoomRate) : glm::vec3(1)));
  model->SetActive(true);
}

// --- Each frame

void LeagueMonstersMgr::Update() {
  const auto home = LeagueTerritoryView::Instance();
  const bool shows = home && home->ActiveAndEnabled();
  if (teamCarmera->Object().ActiveSelf() != shows) teamCarmera->Object().SetActive(shows);
  // The stage stays visible behind windows, so a tap counts only while the home is the top screen
  // and no widget lies under the pointer. Otherwise pressing a button could also start a fight.
  if (shows && UIManager::getCurrUIController() == home->controller && Input::Pressed() && !Input::OverWidget()) Tap();
}

void LeagueMonstersMgr::Tap() {
  const auto hit = CastRay(teamCarmera->ScreenRay(Input::Position()));
  if (!hit || hit->tag != kTag) return;
  const int index = Texts::ToInt(hit->object->name);
  if (index >= leagueTaskProgress_.size()) return;
  const LeagueTaskProgress& task = *leagueTaskProgress_[index];
  // Update has found the home in this same frame, so it isn't tested again here.
  LeagueTerritoryView::Instance()->StartRoutine(Fight(task.taskId, task.extralId));
}
