/*
 * Handles the buttons of the victory screen. Closing goes through LeaveBattle, while the next gate
 * and the replays start a new battle through BattleStart, which resets BattleInstance; what they
 * need from the finished battle is therefore read beforehand. CheckNewChapter can turn the next
 * button into a way back, and a match of three battles is replayed through ReplayChain.
 */
#include "battle/BattleHooks.h"
#include "battle/BattleInstance.h"
#include "battle/LeaveBattle.h"
#include "battle_screens/BattleStart.h"
#include "battle_screens/BattleVictoryView.h"
#include "battle_screens/Sharing.h"
#include "entities/ArenaTopChange.h"
#include "entities/Award.h"
#include "entities/BattleField.h"
#include "entities/GateDefine.h"
#include "entities/PlayerCareer.h"
#include "entities/SuperPvpBattleInfo.h"
#include "requests/ReqDailyInviteInfo.h"
#include "requests/ReqSuperPvpRecord.h"
#include "state/ChapterRules.h"
#include "state/UserInstance.h"
#include "ui/Awards.h"
#include "ui/MsgToastController.h"
#include "ui/UIManager.h"

// Where a victory leads: back, to the next gate, once more through the battle, or to friends.

void BattleVictoryView::OnClickDataButton() {
  *AutoClickController::isAutoClick = false;
  // With automatic play now off, NextClick will ask for a helper again.
  CloseCurPanel();
}
void BattleVictoryView::CloseCurPanel() {
  if (BattleInstance::instance->BATTLE_TYPE == RoleExecuteType::TEST) UIManager::LoadLevel("Test");
  else StartRoutine(LeaveBattle(true));
}

void BattleVictoryView::OnClickCloseRnakUp() { arenaTopChangeGo->SetActive(false); }

// --- The next gate

void BattleVictoryView::NextClick() {
  const BattleInstance& battle = *BattleInstance::instance;
  const int gate = battle.CURR_BATTLE_GATEID + 1, mode = battle.CURR_BATTLE_MODEL;
  const Rec<GateDefine> next = ChapterHelper::GetSingleGateDefine(gate);
  // There is no gate after this one, so the tap does nothing.
  if (!next) return;
  if (UserInstance::UserData()->level < next->level) return Toast("下一关卡未开启");

  // Who helps is asked, unless the guide or the player wants it to go on at once.
  const bool guided = UserInstance::Guider().IsNewGuideHelpBattle();
  // In the guide, gates 8 to 10 ask and gate 7 starts at once, whatever the automatic setting is.
  const bool asks = guided ? gate >= 8 && gate <= 10 : !*AutoClickController::isAutoClick;
  auto start = [gate, mode](int64_t helper) {
    // Counted in the leaving callback, so a fight the server refuses does not change the number.
    BattleStart::Gate({.gateId = gate, .mode = mode, .helper = helper, .leaving = [] { ++*BattleStart::addGateId; }});
  };
  // When ChooseHelper returns false, the fight starts without a helper; when it returns true,
  // start is left to it.
  if (!asks || !BattleHooks::ChooseHelper(guided ? gate : 0, On(this, start))) start(0);
}

// After a chapter's last gate the way leads back to the map, where the next one opens.
void BattleVictoryView::CheckNewChapter() {
  constexpr int kGates = 10;
  const Rec<PlayerCareer> career = UserInstance::PlayerCareer();
  const int last = career ? career->maxGateId : 0;
  // With maxGateId 20 the battle just won must be gate 20 and the way to 21 not yet open; 23 fails
  // the first test. A missing career gives 0, which passes the modulo test but not the lookup of a
  // gate unless one has that id.
  if (last % kGates || last != BattleInstance::instance->CURR_BATTLE_GATEID ||
      ChapterHelper::IsFightCurGate(last + 1) || !ChapterHelper::GetSingleGateDefine(last))
    return;
  sprite_newChapter->SetText("开启新章");
  // The handler is bound by its name, so renaming CloseCurPanel means changing this text too.
  button_next->click = "CloseCurPanel";
}

// --- Once more

static int Rank() {
  const Rec<ArenaTopChange>& change = BattleInstance::instance->arenaTopChane;
  // With 0, Prepare leaves out the arena change.
  return change ? change->nowRank : 0;
}

void BattleVictoryView::PlayFightVideo() {
  using enum RoleExecuteType;
  const BattleInstance& battle = *BattleInstance::instance;
  if (BattleInstance::Type().chain == BattleType::Last) return ReplayChain();
  // The replay has a type of its own, so the original one goes along in replayed to keep the way
  // back.
  BattleStart::Enter({.type = battle.BATTLE_TYPE == PVP_PK ? PVP_PK_REPLAY : PVP_REPLAY,
                      .lineUps = battle.BATTLE_POSINFO,
                      .wave = battle.BATTLE_FIELD,
                      .opponent = battle.PVP_FIGHT_INFO,
                      .rank = Rank(),
                      .replayed = BattleInstance::WayBack().type});
}

// Three battles in a row begin again with the first one; the others follow on the chain's own screen.
void BattleVictoryView::ReplayChain() {
  const Rec<SuperPvpBattleInfo>& chain = BattleInstance::instance->superPvpBattleInfo;
  if (!chain) return;
  auto play = [](const Rec<BattleField>& first) {
    using enum RoleExecuteType;
    // The reply comes later, so the battle is looked up then and not captured.
    const BattleInstance& battle = *BattleInstance::instance;
    BattleStart::Enter(
        {.type = battle.BATTLE_TYPE < LEAGUE_TRIAL_PVP_A ? SUPER_PVP_REPLAY_A : LEAGUE_TRIAL_PVP_REPLAY_A,
         .wave = first,
         .match = battle.superPvpBattleInfo,
         .rank = Rank()});
  };
  // The same object is handed on as the match, so it has to be cleared before the replay starts
  // counting.
  chain->winTimes = chain->failTimes = 0;  // counted anew
  // atoll gives 0 for a text that does not begin with a number.
  BattleHooks::RememberSecondReplay(chain->enemyPlayerId, std::atoll(chain->extral.c_str()));
  ReqSuperPvpRecord().PlayBack(On(this, play), chain->progressIdA);
}

// --- Sharing

void BattleVictoryView::OnClickShare() {
  auto reward = [] {
    constexpr int kDiamonds = 20;
    const BattleInstance& battle = *BattleInstance::instance;
    auto diamonds = New<Award>();
    // What is not an item has its negated type as item id, the form in which Names looks it up.
    diamonds->type = Award::TYPE_DIAMOND, diamonds->itemId = -Award::TYPE_DIAMOND, diamonds->num = kDiamonds;
    // Bound to the login and not to the view, so the reward is still shown if this screen has
    // closed by then.
    ReqDailyInviteInfo().BattleBossVictoryShare(On(UserInstance::Login(), [diamonds] { ShowAwards({diamonds}); }),
                                                battle.CURR_BATTLE_MODEL, battle.CURR_BATTLE_GATEID);
    Sharing::Remember(battle.CURR_BATTLE_MODEL != 0, battle.CURR_BATTLE_GATEID);
  };
  Sharing::Start(On(this, [this] { share_Btn->SetActive(false); }), On(UserInstance::Login(), reward));
}
