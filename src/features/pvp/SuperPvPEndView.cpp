/*
 * Shows how a battle that is not the last of its match ended, then brings on the next one.
 * InitView fills the labels and starts two routines that run side by side: ShowStars for the
 * sounds of a win, and GoOn, which waits and then calls AskNext. AskNext picks the request by the
 * type of the battle just fought, and the answer goes through Begin into BattleStart. If the
 * request is refused, Leave takes the player out instead. All of this reads BattleInstance, which
 * must still describe the battle that ended.
 */
#include "assets/SoundLoaders.h"
#include "battle/BattleScreens.h"
#include "battle/LeaveBattle.h"
#include "battle_screens/BattleStart.h"
#include "engine/ui/Label.h"
#include "entities/ArenaTopChange.h"
#include "entities/BattleField.h"
#include "entities/BattleLine.h"
#include "entities/BattleRecord.h"
#include "entities/BattleResult.h"
#include "entities/SuperPvpBattleInfo.h"
#include "features/pvp/SuperPvpBattleMgr.h"
#include "requests/ReqLeagueTrial.h"
#include "requests/ReqSuperBattle.h"
#include "requests/ReqSuperPvpRecord.h"
#include "state/GameTool.h"
#include "ui/BaseView.h"
#include "ui/Replies.h"

// Between two battles of a match: tells how the last one ended, and goes on by itself.
class SuperPvPEndView : public EasyBaseView<SuperPvPEndController> {
 public:
  FIELD(SceneObject, obj_victory);
  FIELD(SceneObject, obj_fail);
  FIELDS(SceneObject, obj_startList);
  FIELD(Label, timesLabel);
  FIELD(Label, battleInfo);

  void InitView() override;

 private:
  Routine ShowStars();
  Routine GoOn();
  void ShowHowItEnded();
  void AskNext();
  Routine Leave();
};
SCREEN(SuperPvPEndController, SuperPvPEndView, PrefabAttr("SuperPvPEnd/Prefab_SuperPvPEnd", REMOTE, NEW), NoStaticTop);

namespace {
constexpr int kLongest = 35;

// Three types for each kind of match: live and replayed, of the super arena and of the league's trial.
struct Place {
  enum Kind { Arena, ArenaReplay, Trial, TrialReplay } kind;
  int part;
};
Place Now() {
  // Relies on RoleExecuteType listing the types in the order of Kind, three in a row for each,
  // from SUPER_PVP_A on. An offset of 4 gives 4 / 3 = 1, ArenaReplay, and 4 % 3 = 1, the second
  // battle.
  const int n =
      static_cast<int>(BattleInstance::instance->BATTLE_TYPE) - static_cast<int>(RoleExecuteType::SUPER_PVP_A);
  return {static_cast<Place::Kind>(n / 3), n % 3};
}
RoleExecuteType After(int battles) {
  return static_cast<RoleExecuteType>(static_cast<int>(BattleInstance::instance->BATTLE_TYPE) + battles);
}
// The next battle of the match: fought by these line-ups, or as it was recorded.
void Begin(const Rec<BattlePosInfo>& lineUps, const Rec<BattleField>& recorded) {
  const BattleInstance& last = *BattleInstance::instance;
  // BATTLE_TYPE is still that of the battle that ended, so one step on is the next part of the
  // same kind. The match information is handed on from battle to battle; with no rank change at
  // hand the rank is 0.
  BattleStart::Enter({.type = After(1),
                      .lineUps = lineUps,
                      .wave = recorded,
                      .match = last.superPvpBattleInfo,
                      .rank = last.arenaTopChane ? last.arenaTopChane->nowRank : 0});
}
}  // namespace

void SuperPvPEndView::InitView() {
  const bool won = GetController()->isWin;
  obj_victory->SetActive(won), obj_fail->SetActive(!won);
  if (won) StartRoutine(ShowStars());
  timesLabel->SetText(Now().part == 0 ? "第一场战斗" : "第二场战斗");
  ShowHowItEnded();
  StartRoutine(GoOn());
}

Routine SuperPvPEndView::ShowStars() {
  constexpr float kFirst = 1.4f, kNext = .3f;
  for (auto& star : obj_startList) star->SetActive(true);
  for (size_t i = 0; i < obj_startList.size(); ++i) {
    // With three stars the sounds start after 1.4, 1.7 and 2 seconds, before GoOn moves on at 2.8.
    co_await Seconds(i ? kNext : kFirst);
    GameTool::PlaySoundEffect("uiCommon/Winner");
  }
}

void SuperPvPEndView::ShowHowItEnded() {
  const Rec<BattleField>& field = BattleInstance::Field();
  if (GetController()->isWin) {
    // Without a field or a result, nobody counts as fallen.
    const int fallen = field && field->result ? field->result->roleDead : 0;
    return battleInfo->SetText(fallen ? "阵亡了" + std::to_string(fallen) + "小伙伴" : "没有小伙伴阵亡");
  }
  // All three are checked because back() needs a list with something in it. A loss is put down to
  // time when the last line has round 35 or a later one.
  const bool hasLines = field && field->record && !field->record->list.empty();
  const bool tookTooLong = hasLines && field->record->list.back()->round >= kLongest;
  battleInfo->SetText(tookTooLong ? " 您35回合都没有战胜对方，战斗失败" : "战斗失败");
}

// The next battle comes whether this one was won or lost.
Routine SuperPvPEndView::GoOn() {
  co_await Seconds(2.8f);
  AskNext();
}

void SuperPvPEndView::AskNext() {
  SuperPvpBattleMgr& mgr = SuperPvpBattleMgr::superPvpBattleMgr();
  const auto start = On(this, [](const Rec<BattlePosInfo>& lineUps) { Begin(lineUps, nullptr); });
  const auto refused = WhenRefused(On(this, [this] { StartRoutine(Leave()); }));
  const int64_t enemy = mgr.superPvpBattleInfo() ? mgr.superPvpBattleInfo()->enemyPlayerId : 0;
  const Place now = Now();
  if (now.kind == Place::Arena) {
    if (now.part == 0) ReqSuperBattle(refused).StartFightB(start, enemy);
    else ReqSuperBattle(refused).StartFightC(start, enemy);
  } else if (now.kind == Place::Trial) {
    if (now.part == 0) ReqLeagueTrial(refused).StartFightB(start, enemy);
    else ReqLeagueTrial(refused).StartFightC(start, enemy);
  } else if (now.part == 0) {
    // The record of the second battle arrives with the id of the third. It is kept before the
    // second begins, because this screen looks it up once that battle is over.
    const auto second = [](const Rec<BattleField>& field, int64_t third) {
      SuperPvpBattleMgr::superPvpBattleMgr().initThirdReplay(0, third);
      Begin(nullptr, field);
    };
    const auto& next = mgr.GetSecondSuperPvpReplay();
    ReqSuperPvpRecord(refused).PlayBackSecond(On(this, second), next.defendId, next.battleId);
  } else {
    ReqSuperPvpRecord(refused).PlayBack(On(this, [](const Rec<BattleField>& field) { Begin(nullptr, field); }),
                                        mgr.GetThirdSuperPvpReplay().battleId);
  }
}

// The message stays for a moment; then the screen shows from which the match was begun.
Routine SuperPvPEndView::Leave() {
  // The way out hangs on the type of the match's third battle: two steps on after the first
  // battle, one after the second.
  const BattleType& last = BattleType::Of(After(2 - Now().part));
  co_await Seconds(2);
  co_await LeaveBattleFor(last.afterVictory);
}
