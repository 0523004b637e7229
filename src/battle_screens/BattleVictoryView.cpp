/*
 * Shows the outcome of a won battle: it reads the result, fills in rewards, ranks and scores, and
 * reveals them on a timer that ends with the buttons. InitView splits the way: the last battle of
 * a super PVP match reads its result at once and turns to ranks, while the others go through
 * LoadPageData over several frames. Both ways reach StartCallAnimation, and ReadResult has to run
 * before it because Stars counts by totalStar_. Reveal then leads on to DelayShowButtons and
 * Guider.
 */
#include "battle_screens/BattleVictoryView.h"

#include "assets/SoundLoaders.h"
#include "battle/BattleHooks.h"
#include "battle/BattleInstance.h"
#include "battle/Live.h"
#include "battle/ScenceInit.h"
#include "engine/Preferences.h"
#include "engine/Template.h"
#include "entities/ArenaTopChange.h"
#include "entities/Award.h"
#include "entities/BattleField.h"
#include "entities/BattleLine.h"
#include "entities/BattleRecord.h"
#include "entities/BattleResult.h"
#include "entities/GateDefine.h"
#include "entities/Player.h"
#include "entities/PlayerCareer.h"
#include "entities/PlayerGuide.h"
#include "entities/SuperPvpBattleInfo.h"
#include "net/Log.h"
#include "state/ChapterRules.h"
#include "state/Global.h"
#include "state/GlobalManager.h"
#include "state/UserInstance.h"
#include "ui/NewbieGuideView.h"
#include "ui/TeamLevelUpController.h"

namespace {
using enum RoleExecuteType;
SCREEN(BattleVictoryController, BattleVictoryView, PrefabAttr("BattleVictory/Prefab_BattleVictory"), NoStaticTop);

constexpr int kRoundsOfGold = 10;  // within which the gold challenge is to be won
constexpr int kGoldGate = 10001;

RoleExecuteType Type() { return BattleInstance::instance->BATTLE_TYPE; }
template <class... T>
bool IsOneOf(T... types) {
  return ((Type() == types) || ...);
}
bool IsLastOfSuperPvp() { return IsOneOf(SUPER_PVP_C, SUPER_PVP_REPLAY_C); }

// The difference loses its sign, so a move from rank 120 to 95 gives 25. The closing bracket is
// part of the text, after whatever the caller passes as end.
std::string UpBy(const ArenaTopChange& rank, const char* end) {
  return fmt::format("[68FFB3]{}[-][ffffff]{})[-]", std::abs(rank.nowRank - rank.oldRank), end);
}
}  // namespace

// --- What shows when

void BattleVictoryView::InitView() {
  const Ref<ScenceInit> scene = ScenceInit::instance();
  if (Global->ShareEnable()) share_Btn->SetActive(scene && scene->l && scene->l->showShareBtn);
  autoClick->next = On(this, &BattleVictoryView::NextClick);
  if (IsLastOfSuperPvp()) {
    // Read before both calls below: Stars takes its count from totalStar_, and InitSuperPvpRank
    // times its wait by br_->star.
    ReadResult();
    StartCallAnimation();
    StartRoutine(InitSuperPvpRank());
    return;
  }
  InitUpRankHightest();
  StartRoutine(LoadPageData());
  InitLeagueTrialResultInfo();
}

// Which group of buttons shows at the end.
void BattleVictoryView::InitData() {
  constexpr int kNextGate = 1, kWithoutRewards = 4;
  showButton_ = BattleInstance::Type().buttons;
  if (showButton_ == kNextGate && BattleInstance::instance->CURR_BATTLE_MODEL != PlayerCareer::MODE_NORMAL) {
    // The next gate stays on offer only up to the highest gate reached, rounded down to a ten.
    // With maxGateId 10123 the limit is 10120, so next gate 10120 keeps group 1 while 10121 falls
    // back to group 0. A missing gate or career falls back too.
    const auto next = ChapterHelper::GetSingleGateDefine(BattleInstance::instance->CURR_BATTLE_GATEID + 1);
    const auto career = UserInstance::PlayerCareer();
    if (!next || !career || career->maxGateId / 10 * 10 < next->gateId) showButton_ = 0;
  }
  if (showButton_ == kWithoutRewards) awards->SetActive(false), headExpBar->SetActive(false);
}

// Neither the card nor the pill shows with nothing on it.
void BattleVictoryView::Update() {
  // Checked on each update, so card and pill follow whatever the routines switch on later. A grid
  // counts only if it is active and has items.
  const auto shows = [](const Field<Grid>& grid) { return grid->Object().Active() && !grid->Shown().empty(); };
  card->SetActive(shows(propGoldGrid) || shows(roleHeadGrid) || awardsHeading->Active() || leagueTrialObj->Active());
  infoPill->SetActive(!battleInfo->Text().empty() && !leagueTrialObj->Active());
}

Routine BattleVictoryView::LoadPageData() {
  co_await EndOfFrame();
  ReadResult();
  ListRewards();
  // The frames between these steps spread out the filling of the lists. The counters come after
  // ListRewards and ListRoles, and the animation starts last, when the content is in place.
  co_await EndOfFrame();
  if (IsOneOf(PVP_PK, PVP_FREND_PK, PVP_LEAGUE_FRIEND, SUPER_PVP_A, SUPER_PVP_B, SUPER_PVP_C, LEAGUE_TRIAL_PVP_A,
              LEAGUE_TRIAL_PVP_B, LEAGUE_TRIAL_PVP_C))
    headExpBar->SetActive(false);
  else ListRoles();
  co_await EndOfFrame();
  AddCounter(totalGold_, Award::TYPE_GOLD);
  AddCounter(br_ ? br_->exp : 0, Award::TYPE_PLAYER_EXP);
  AddCounter(totalAppleGold_, Award::TYPE_SCORE);
  constexpr float kMiddle = 80;  // with nothing above them, awards take the card's middle
  if (propGoldGrid->Shown().empty() && roleHeadGrid->Shown().empty()) propRward->SetLocalPosition({0, kMiddle, 0});
  StartCallAnimation();
}

// Without a field or result everything keeps its defaults: br_ stays null, one star shows, and no
// tip is set. Where full stars are due they are written to br_->star as well as counted, so that
// both readers agree.
void BattleVictoryView::ReadResult() {
  isPVE_ = BattleInstance::IsPVE();
  const Rec<BattleField>& field = BattleInstance::Field();
  if (!field || !field->result) return;
  br_ = field->result;
  // A friend's battle always counts in full, and so does a league trial, and a match whose last battle was lost.
  if (IsOneOf(PVP_FREND_PK, LEAGUE_TRIAL_PVP_C, LEAGUE_TRIAL_PVP_REPLAY_C) || (IsLastOfSuperPvp() && !br_->leftWin))
    br_->star = 3;
  totalStar_ = br_->star;
  totalGold_ = br_->gold;
  ShowTip();
}

void BattleVictoryView::ShowTip() {
  const BattleInstance& battle = *BattleInstance::instance;
  if (Type() == PVE_STARPVE) battleInfo->SetText("");
  else if (Type() == PVE_CHALLENGE && battle.CURR_BATTLE_GATEID == kGoldGate) {
    // The round comes from the last entry of the record; with no record, or an empty one, the text
    // names the full 10 rounds.
    const auto& record = battle.BATTLE_FIELD->record;
    const int rounds = record && !record->list.empty() ? record->list.back()->round : kRoundsOfGold;
    battleInfo->SetText(fmt::format("在 {} 回合内击倒BOSS", rounds));
  } else if (br_->roleDead) battleInfo->SetText(fmt::format("阵亡了{}小伙伴", br_->roleDead));
  else battleInfo->SetText("没有小伙伴阵亡");
}

void BattleVictoryView::StartCallAnimation() {
  obj_victory->SetActive(true);
  StartRoutine(Stars());
  StartRoutine(Reveal());
}

Routine BattleVictoryView::Stars() {
  // Capped by the number of star objects, so a higher count cannot run past the list. The stars
  // light up together; only their sounds come one by one, 0.3 seconds apart after the first 1.4.
  const int count = std::min<int>(totalStar_, static_cast<int>(obj_startList.size()));
  for (int i = 0; i < count; ++i) obj_startList[static_cast<size_t>(i)]->SetActive(true);
  co_await Seconds(1.4);
  for (int i = 0; i < count; ++i) {
    GameTool::PlaySoundEffect("uiCommon/Winner");
    co_await Seconds(0.3);
  }
}

// With role_time 1.8 and prop_time 2.3, characters show at 1.8 seconds, rewards at 2.3, bars start
// at 2.5 and the buttons come at 2.8. The waits are differences, so prop_time must lie between
// role_time and role_time + 0.7. Without characters, rewards show at 2.3 and buttons at 3.3.
Routine BattleVictoryView::Reveal() {
  constexpr float kUntilBars = 0.7f;
  const bool roles = isPVE_;
  if (roles) {
    co_await Seconds(role_time);
    roleExpAndProc->SetActive(true);
    roleHead->SetActive(true);
    co_await Seconds(prop_time - role_time);
    propRward->SetActive(true);
    co_await Seconds(role_time + kUntilBars - prop_time);
    StartBars();
    co_await Seconds(1 - kUntilBars);
  } else {
    co_await Seconds(prop_time);
    propRward->SetActive(true);
    co_await Seconds(1);
  }
  ShowPetAward();
  DelayShowButtons();
  CheckLevelUp();
}

void BattleVictoryView::DelayShowButtons() {
  // showButton_ is used as an index here, so it has to stay within the groups set up in buttons.
  // The group shows before Guider runs, so the guide finds it on screen.
  buttons[static_cast<size_t>(showButton_)]->SetActive(true);
  Guider();
  if (showButton_ == 1) CheckNewChapter();
}

// --- The newbie guide

void BattleVictoryView::Guider() {
  NewbieGuideView::Join("battleVictoryView", this,
                        {{"OnClickDataButton", &BattleVictoryView::OnClickDataButton},
                         {"CloseCurPanel", &BattleVictoryView::CloseCurPanel}});
  PlayerGuiderInstance& guide = UserInstance::Guider();
  auto goOn = [] { BattleHooks::OpenGuide(); };
  if (guide.IsStep(4, 0) || guide.IsStep(5, 7)) ShowTeamLevel(goOn);
  if (guide.IsStep(9, 6)) goOn();
  // At these steps the guide goes on only through the callback, after the pop-up or at once if
  // there is no new level. The return keeps the goOn at the end from opening it a second time.
  if (guide.IsStep(14, 0) || guide.IsStep(16, 0) || guide.IsStep(17, 0) || guide.IsStep(20, 0))
    return ShowTeamLevel(goOn);
  if (guide.IsBigStep(16)) return;

  // Lessons that began on another screen end in this battle.
  struct Lesson {
    const char* key;
    RoleExecuteType battle;
    int big, small;
  };
  constexpr Lesson kLessons[] = {{"compound", PVP_ROB, 28, 6}, {"PVP", PVP_PK, 26, 10}};
  const std::string player = std::to_string(UserInstance::UserData()->playerId);
  for (const Lesson& lesson : kLessons) {
    if (Preferences::GetString(player + lesson.key).empty()) continue;
    // The mark is kept per player, for example "42compound" for player 42. It is cleared whatever
    // battle was fought, so a lesson left unfinished is not taken up by a later one; only the
    // matching battle moves the guide to the lesson's step.
    Preferences::SetString(player + lesson.key, "");
    if (Type() != lesson.battle) continue;
    auto place = New<PlayerGuide>();
    place->bigStep = lesson.big, place->smallStep = lesson.small;
    guide.Init(*place);
  }
  goOn();
}

void BattleVictoryView::ShowTeamLevel(Callback<> callback) {
  const Rec<Player>&now = UserInstance::UserData()->player, &seen = UserInstance::instance->OldPlayerData;
  if (seen && seen->level >= now->level) return callback();  // no new level since that window last showed
  // A copy, so the lowered numbers never reach the player's real data. The state before is made up
  // from the present one: level 12 with 130 energy shows as coming from level 11 with 30, even if
  // several levels were gained.
  auto before = New<Player>(*now);
  before->energy -= 100;
  --before->level;
  GlobalManager::instance->teamLevelUpController->Show(before, now, callback);
}

// --- Ranks and scores

void BattleVictoryView::InitUpRankHightest() {
  Log::i(std::string("BattleType:") + BattleInstance::Type().name);
  const Rec<ArenaTopChange>& rank = BattleInstance::instance->arenaTopChane;
  if (!IsOneOf(PVP_PK, SUPER_PVP_A, SUPER_PVP_B, SUPER_PVP_C) || !rank) return;
  headExpBar->SetActive(false);
  arenaReward->SetText(rank->awardNum);
  highestRanking->SetText(rank->oldRank);
  currRanking->SetText(rank->nowRank);
  upRankNum->SetText(UpBy(*rank, " "));
  // An award above zero marks a new best rank. The lines in labels must match the rows beside it,
  // so the longer text goes with the best rank and the award being shown.
  const bool best = rank->awardNum > 0;
  labels->SetText(best ? "历史最高排名：\n当前提升排名：\n获得奖励：" : "当前提升排名：");
  hightextAward->SetActive(best);
  highestRanking->Object().SetActive(best);
  arenaTopChangeGo->SetActive(true);
}

void BattleVictoryView::ShowScore() {
  const Rec<SuperPvpBattleInfo>& chain = BattleInstance::instance->superPvpBattleInfo;
  if (!chain) return;
  scoreLabel->SetText(fmt::format("最终比分： {}:{}", chain->winTimes, chain->failTimes));
  scoreLabel->Object().SetActive(true);
}

Routine BattleVictoryView::InitSuperPvpRank() {
  headExpBar->SetActive(false);
  ShowScore();
  // As long as Stars takes: 1.4 seconds plus 0.3 for each star, so 2.3 with three. The ranks
  // therefore appear once the last star has sounded.
  co_await Seconds(1.4 + 0.3 * (br_ ? br_->star : 0));
  superPvpInfo->SetActive(true);
  const Rec<ArenaTopChange>& rank = BattleInstance::instance->arenaTopChane;
  const bool best = rank && rank->awardNum > 0;
  rankLabel->SetText(best ? "历史最高排名：\n当前提升排名：" : "当前排名：");
  // Two lines of numbers stand beside the two lines of rankLabel. Without a new best only the
  // present rank shows, and without any rank data the label is emptied.
  rankNumLabel->SetText(best   ? fmt::format("{}\n{}", rank->oldRank, rank->nowRank)
                        : rank ? std::to_string(rank->nowRank)
                               : "");
  rankUpNumObject->SetActive(best);
  superPvpReward->SetActive(best);
  if (!best) co_return;
  rankUpNum->SetText(UpBy(*rank, ""));
  superPvpCnt->SetText(rank->awardNum);
}

void BattleVictoryView::InitLeagueTrialResultInfo() {
  if (!IsOneOf(LEAGUE_TRIAL_PVP_C, LEAGUE_TRIAL_PVP_REPLAY_C)) return;
  ShowScore();
  // The score may be absent, and then the label keeps its text while the panel still opens. Once
  // leagueTrialObj is active, Update shows the card and hides the pill around battleInfo.
  if (const auto& chain = BattleInstance::instance->superPvpBattleInfo) leagueScroe->SetText(chain->mult_extral);
  leagueTrialObj->SetActive(true);
}
