/*
 * Takes a floor from the line-up to its fight or its sweep result. Both requests send the same
 * team, and their answers go the same way: the new run is kept in the tower view, ReadyBattleAnim
 * ticks the matching buff cards, and its continuation enters the battle or opens the sweep view.
 * DoInit has to come first, as it sets the view and fills the cards that the animation compares.
 */
#include "features/challenges/tower/DreamTowerBattleTeam.h"

#include "battle_screens/BattleStart.h"
#include "entities/DreamPagoda.h"
#include "entities/DreamPagodaDoor.h"
#include "features/challenges/tower/DreamTowerView.h"
#include "requests/ReqDreamPagoda.h"
#include "ui/View.h"

namespace {
COMPONENT(DreamTowerBattleTeam);
}

void DreamTowerBattleTeam::DoInit(DreamTowerView& view) {
  dreamTowerView = &view;
  const DreamPagoda& run = *view.dreamPagoda;
  battleRoleView->Init(view);
  const Rec<DreamPagodaDoor> door =
      run.doorList.Find([](auto& d) { return d->status == DreamPagodaDoor::STATUS_被选中; });
  // Without a chosen door the list is empty, which hides all the cards.
  DreamTowerGateBuffItem::ShowAll(gateBuffItems, door ? door->buff : Buffs());
  for (auto& card : gateBuffItems) card->OnClick = On(this, &DreamTowerBattleTeam::OnClickGateBuff);
  // With gateMode 2 the button shows once maxPassToday is 2 or more.
  sweepBtn->SetActive(run.maxPassToday >= run.gateMode);
  // An earlier sweep on this panel leaves its result open, so it is closed here.
  sweepView->Object().SetActive(false);
  busy->Object().SetActive(false);
}

// Shows those whom it favours.
void DreamTowerBattleTeam::OnClickGateBuff(const Rec<DreamPagodaBuff>& buff) {
  battleRoleView->Filter(buff->filterIds, DreamTowerGateBuffItem::ShowRarity(*buff));
}

// --- Fighting

void DreamTowerBattleTeam::DoStartFight() {
  // The guard is shared with OnClickSweep; when it refuses, no request is sent.
  if (!mayAsk_.Pass()) return;
  ReqDreamPagoda().Battle(On(this, &DreamTowerBattleTeam::OnAfterBattleData), battleRoleView->Team().getTeamList());
}
void DreamTowerBattleTeam::OnAfterBattleData(const Rec<BattleField>& bf, const Rec<DreamPagoda>& dp,
                                             const Rec<ChallengeInfo>& ci, const Buffs& activeBuffs) {
  // Must precede the animation, which reads the star total from the view's run, as StartBattle
  // reads the floor and mode. The lambda holds bf by value because it runs after this handler has
  // returned.
  dreamTowerView->Keep(dp, ci);
  StartRoutine(ReadyBattleAnim(activeBuffs, On(this, [this, bf] { StartBattle(bf); })));
}

void DreamTowerBattleTeam::StartBattle(const Rec<BattleField>& bf) {
  const DreamPagoda& run = *dreamTowerView->dreamPagoda;
  BattleStart::Enter(
      {.type = RoleExecuteType::PVE_DREAM_TOWER, .gate = run.progress, .mode = run.gateMode, .wave = bf});
}

// Ticks the buffs that count, one after the other. Whoever left meanwhile would never see what was fought.
Routine DreamTowerBattleTeam::ReadyBattleAnim(Buffs activeBuffs, Callback<> after) {
  // The buffs and the callback are parameters by value because the routine suspends and may
  // outlive the caller's own.
  busy->Object().SetActive(true);
  bool animated = false;
  for (const Rec<DreamPagodaBuff>& buff : activeBuffs)
    for (const Ref<DreamTowerGateBuffItem>& card : gateBuffItems) {
      // Active is tested first: ShowAll hides surplus cards without clearing their data, which may
      // be null or belong to an earlier door.
      if (!card->Object().Active() || card->data->id != buff->id) continue;
      card->ShowCorrectIcon(true);
      animated = true;
      co_await Seconds(0.5);
      break;
    }
  dreamTowerView->monsterPanel->ShowNewStar(dreamTowerView->dreamPagoda->totalStar);
  // Three matching cards take 3 × 0.5 + 1 = 2.5 seconds; with no match there is no wait at all.
  if (animated) co_await Seconds(1);
  busy->Object().SetActive(false);
  after();
}

// --- Sweeping

void DreamTowerBattleTeam::OnClickSweep() {
  if (!mayAsk_.Pass()) return;
  ReqDreamPagoda().Sweep(On(this, &DreamTowerBattleTeam::OnAfterSweepData), battleRoleView->Team().getTeamList());
}
void DreamTowerBattleTeam::OnAfterSweepData(const Rec<BattleField>& bf, const Rec<DreamPagoda>& dp,
                                            const Rec<ChallengeInfo>& ci, const Buffs& activeBuffs) {
  dreamTowerView->Keep(dp, ci);
  // The answer's progress is already one floor on: 5 means that floor 4 was swept. The number is
  // taken now and carried by value.
  auto show = [this, bf, floor = dp->progress - 1] {
    sweepView->Object().SetActive(true);
    sweepView->ClearContent();
    sweepView->ShowAwardsOne(fmt::format("第{}层", floor), bf);
  };
  StartRoutine(ReadyBattleAnim(activeBuffs, On(this, show)));
}
// Leaves the sweep result by showing the run that OnAfterSweepData kept.
void DreamTowerBattleTeam::OnClickContinue() {
  dreamTowerView->OnDreamPagodaData(dreamTowerView->dreamPagoda, dreamTowerView->ci);
}
