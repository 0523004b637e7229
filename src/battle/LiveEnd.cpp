/*
 * Brings a finished battle to its result screen. GameOver reads the outcome from bf and branches:
 * PvP goes through EndPvP, a victory through an optional dialogue and BattleVictory, a defeat
 * either to the offer of a revival or straight to GiveUpRevive. Victory and failure screens open
 * through OpenResult, which takes the HUD away first. An accepted revival leads back into the
 * battle by RevieCreatTeam, which has to undo what GameOver switched.
 */
#include <numeric>

#include "battle/BattleEndData.h"
#include "battle/BattleFx.h"
#include "battle/BattleHooks.h"
#include "battle/BattleHud.h"
#include "battle/BattleInstance.h"
#include "battle/BattleScreens.h"
#include "battle/Closeup.h"
#include "battle/Live.h"
#include "battle/MoveStates.h"
#include "battle/ScenceInit.h"
#include "entities/AttackEffect.h"
#include "entities/Attacker.h"
#include "entities/BattleField.h"
#include "entities/BattleLine.h"
#include "entities/BattleRecord.h"
#include "entities/BattleResult.h"
#include "entities/BattleTeam.h"
#include "entities/PlayerCareer.h"
#include "entities/SuperPvpBattleInfo.h"
#include "requests/ReqBattle.h"
#include "requests/ReqDailyInviteInfo.h"
#include "state/ChapterRules.h"
#include "state/Global.h"
#include "state/UserInstance.h"
#include "ui/UIManager.h"

namespace {
constexpr int kAfterVictory = 4;  // the wave whose dialogue comes after a gate's first victory

// Controller may be any screen class with a battleResult member; the HUD is hidden before the
// screen comes up.
template <class Controller>
void OpenResult(const Rec<BattleResult>& result) {
  auto screen = New<Controller>();
  screen->battleResult = result;
  BattleHud::ins().ShowView(false);
  UIManager::NextMoudle(screen);
}
}  // namespace

Routine Live::GameOver() {
  Tidy();
  BattleHud::ins().Over();
  isOver = true;
  if (UserInstance::Guider().IsBigStep(0)) {  // the first battle of all: the guide goes on after the dialogue
    BattleHud::ins().ReSetSpeed(1);
    BattleScreens::Talk(1, false, {});
    co_return;
  }
  ScenceInit::instance()->ShowBars(false);
  const BattleType& type = BattleInstance::Type();
  if (type.driver->plainEnd) co_await Seconds(1);
  else
    for (const Ref<Team>& team : teams) team->ClearBuff();
  co_await EndOfFrame();
  BattleHud::ins().ReSetSpeed(1);

  // A wave that came without a record counts as lost.
  const bool won = bf->record && bf->record->leftWin;
  const int gate = BattleInstance::instance->CURR_BATTLE_GATEID;
  if (type.battleClass == BattleType::PvP) {
    CountStatistics();
    ClearFxs();
    co_await EndPvP(won);
  } else if (won) {
    ClearFxs();
    // The normal stars of this victory have arrived with the wave: the result knows those before it.
    const bool elite = BattleInstance::instance->CURR_BATTLE_MODEL == PlayerCareer::MODE_ELITE;
    // Outside elite mode the old count decides: with oldStar 0 the dialogue plays although this
    // victory has just earned stars, with oldStar 2 it does not.
    const int stars = bf->result && !elite ? bf->result->oldStar : ChapterHelper::FindGateStar(gate, false);
    const bool talks = !type.driver->plainEnd && type.battleClass == BattleType::PvE && stars < 1 &&
                       ChapterHelper::FindTalk(gate, kAfterVictory);
    // With a dialogue this routine ends here, and BattleVictory is started from the dialogue's
    // callback; without one it is awaited in place.
    if (talks) BattleScreens::Talk(kAfterVictory, true, On(this, [this] { StartRoutine(BattleVictory()); }));
    else co_await BattleVictory();
  } else if (bf->revive && type.type == RoleExecuteType::PVE_WAR) {
    // Paying and sharing both end in RevieCreatTeam, for the progress id read now. Declining is
    // what leads to the failure screen.
    auto revive = On(this, &Live::RevieCreatTeam);
    const int64_t id = bf->progressId;
    BattleHud::ins().OpenRevive(On(this, [revive, id] { ReqBattle().PveRevive(revive, id); }),
                                On(this, &Live::GiveUpRevive));
    BattleHud::ins().OpenShare(On(this, [revive, id] { ReqDailyInviteInfo().BattleFailShareRevive(revive, id); }));
  } else GiveUpRevive();
}

// On entry won tells of the battle just fought. For the last part of a chain it is replaced by the
// outcome of the match: after 2 wins and 1 loss the victory screen opens even if the loss came
// last, while 1 to 1 counts as lost.
Routine Live::EndPvP(bool won) {
  // The server counts the battles of a match as they are fought; those of a replay are counted here.
  const Rec<SuperPvpBattleInfo>& chain = BattleInstance::instance->superPvpBattleInfo;
  const BattleType& type = BattleInstance::Type();
  // Has to come before the totals are compared below, or the last battle of a replayed match would
  // be missing from them.
  if (type.chain != BattleType::Single && type.OnlyReplays() && chain) ++(won ? chain->winTimes : chain->failTimes);
  // A part in the middle of a match gets its own screen and no final result; a lost one skips the
  // close-up.
  if (type.chain == BattleType::Part) {
    auto screen = New<SuperPvPEndController>();
    screen->isWin = won;
    if (won) co_await CloseupWin();
    UIManager::NextMoudle(screen);
    co_return;
  }
  if (type.chain == BattleType::Last && chain)
    won = chain->winTimes > chain->failTimes;  // the match, not its last part
  if (won) co_await BattleVictory();
  else OpenResult<BattleFailController>(bf->result);
}

Routine Live::BattleVictory() {
  isOver = true;
  co_await CloseupWin();
  OpenResult<BattleVictoryController>(bf->result);
}

Routine Live::CloseupWin() {
  const BattleInstance& battle = *BattleInstance::instance;
  // Worked out again at every win, before the result screen opens: a boss wave of a PVE_WAR
  // battle, in a mode up to 1, for a gate not yet shared today.
  showShareBtn = IsBoss() && battle.BATTLE_TYPE == RoleExecuteType::PVE_WAR && battle.CURR_BATTLE_MODEL <= 1 &&
                 !BattleHooks::SharedToday(battle.CURR_BATTLE_MODEL == 1, battle.CURR_BATTLE_GATEID);
  auto closeup = New<::CloseupWin>();
  closeup->Closeup1();
  co_await Seconds(closeup->slewTime + 1.5f);
}

void Live::GiveUpRevive() {
  ClearFxs();
  OpenResult<BattleFailController>(bf->result);
}

// --- Revival

void Live::RevieCreatTeam(Rec<BattleField> field) {
  // Nothing is touched before this check, so without a field the offer to revive stays on the
  // screen. Otherwise the steps below take back GameOver's changes: speed, bars and isOver.
  if (!field) return;
  isSkipped_ = false;
  BattleHud::ins().HideRevive();
  BattleHud::ins().ReSetSpeed(UserInstance::instance->battleSpeed);
  ScenceInit::instance()->ShowBars(true);
  isOver = false;
  BattleFx::Sound("battleCommon/IvraShow");
  if (field->left)
    for (const auto& snap : field->left->attackerSnap)
      if (const Ref<Charactor> unit = GetChara(snap->roleId, true)) {
        unit->ChangeHp(static_cast<float>(snap->hpMax));
        BattleFx::At(unit->Object().Position(), BattleFx::Find("fb_battle_enter"));
        unit->Object().Add<CharactorState_Idle>();
      }
  for (const Ref<Team>& team : teams) team->ClearBuff(), team->ClearShift();
  // The local bf and the one in BattleInstance are replaced together. The field is moved from
  // here, so its snapshots have to be read above.
  bf = BattleInstance::Field() = std::move(field);
  totalRound = CountRounds();
  // The new record is played from its first line.
  roundIndex = 0;
  StartRoutine(WaitNext());
}

// The server is asked first; units change only once it has confirmed, and empty places in the team
// are passed over. It needs a bf, whose progress id names the battle.
void Live::ClickAddHp() {
  auto recovered = [this](bool done) {
    if (!done) return;
    for (const Ref<Charactor>& unit : TeamOf(true).charactors)
      if (unit) {
        unit->SetHp(static_cast<int64_t>(unit->hpMax), -1);
        unit->Object().Add<CharactorState_Idle>();
      }
  };
  ReqBattle(SimpleContext::GetDefault()).PveWaveRecover(On(this, recovered), bf->progressId);
}

void Live::ClearFxs() { BattleFx::Release(); }

// --- Statistics: the damage that each unit dealt and the healing that it gave

void Live::CountStatistics() const {
  constexpr int kHealing[] = {1001, 1002};  // magics
  // The list is global and outlives the battle, so the entries of an earlier one are dropped
  // first. Every unit of both sides then gets its entries before the record is looked at: those
  // who did nothing appear too, even if there is no record.
  List<BattleEndData>& data = Global->BATTLE_END_DATA;
  data.clear();
  for (int type : {BattleEndData::DAMAGE, BattleEndData::HATRED, BattleEndData::TREATMENT})
    for (const Rec<BattleTeam>& team : {bf->left, bf->right})
      if (team)
        for (const auto& unit : team->attackerSnap)
          data.push_back(New<BattleEndData>(unit->roleId, unit->isLeft, unit->roleInfo, type));
  if (!bf->record) return;
  for (const auto& line : bf->record->list)
    for (const auto& effect : line->list) {
      const int type = std::ranges::count(kHealing, effect->magicId) ? BattleEndData::TREATMENT : BattleEndData::DAMAGE;
      // The 64-bit start value makes the whole sum 64-bit; a plain 0 would add up in int. Hits of
      // -120 and -80 give -200 and are entered as 200. Effects whose attacker has no entry are
      // left out.
      const int64_t sum = std::accumulate(effect->hp.begin(), effect->hp.end(), int64_t{0});
      auto entry = data.Find([&](const auto& d) {
        return d->type == type && d->roleId == effect->attackerRoleId && d->isLeft == effect->attackLeft;
      });
      if (entry) entry->value += std::abs(sum);
    }
}
