#include "battle/Live.h"

#include "battle/AutoClickController.h"
#include "battle/BaseSkillCost.h"
#include "battle/BattleHud.h"
#include "battle/BattleInstance.h"
#include "battle/Runners.h"
#include "battle/ScenceInit.h"
#include "battle/ScenePosField.h"
#include "engine/Clock.h"
#include "entities/AttackerSnap.h"
#include "entities/BattleField.h"
#include "entities/BattleLine.h"
#include "entities/BattlePosInfo.h"
#include "entities/BattleRecord.h"
#include "state/Hooks.h"
#include "state/UserInstance.h"

namespace {
constexpr float kBanner = 2.5f;  // seconds that the opening banner stands
}  // namespace

// --- Start

void Live::BeginBattle() { StartRoutine(RunBeginning()); }

Routine Live::RunBeginning() {
  co_await Until(&BattleHud::IsOpen);
  BattleHud::ins().BeginBattle();
  co_await Seconds(kBanner);
  co_await BossClose();
  co_await EndOfFrame();
  BattleHud::ins().HideBeginBattle();
  BattleHud::ins().OpenSummon(On(this, &Live::GetSummonWrapper));
}

// --- Waves

void Live::GetSummonWrapper(int summonId) {
  OnReloadNextData = On(this, [this, summonId] { Ask(true, summonId); });
  Ask(true, summonId);
  BattleHud::ins().WaitForWave();
}
void Live::GetNextSummonWrapper(int summonId) {
  OnReloadNextData = On(this, [this, summonId] { Ask(false, summonId); });
  Ask(false, summonId);
  BattleHud::ins().WaitForWave();
}

void Live::Ask(bool first, int summonId) {
  awaitsWave_ = true;
  asksFirst_ = first;
  currSummon = summonId;
  const BattleType& type = BattleInstance::Type();
  if (first && (type.holdsFirstWave || UserInstance::Guider().IsBigStep(0)))
    return SetBattleField(BattleInstance::Field());

  const BattleDriver& driver = *type.driver;
  const int wave = first ? 1 : bf->wave + 1;
  const int64_t id = first || driver.next == BattleDriver::AsFirst ? currPosInfo->progressId : bf->progressId;
  const int pet = !first && driver.next == BattleDriver::WaveInsteadOfPet ? wave : summonId;
  OnReloadBattleData = On(this, [this, &driver, id, wave, pet] { driver.ask(*this, id, wave, pet); });
  OnReloadBattleData();
}

void Live::Reconnection() {
  if (awaitsWave_) Ask(asksFirst_, currSummon);
}

void Live::SetBattleField(Rec<BattleField> field) {
  if (!awaitsWave_ || !field || field->wave <= currBattleFieldWave) return;
  awaitsWave_ = false;
  currBattleFieldWave = field->wave;
  currSummon = 0;
  bf = BattleInstance::Field() = std::move(field);
  roundIndex = 0;
  totalRound = CountRounds();
  BattleHud& hud = BattleHud::ins();
  hud.InitHeadHpsWithBF();
  hud.ReSetSpeed(UserInstance::instance->battleSpeed);
  Hooks::ChangeVoiceSpeed(UserInstance::instance->battleSpeed);
  hud.SetButtonEnable(true);
  Excute();
}

int Live::CountRounds() const {
  std::set<int> rounds;
  if (bf->record)
    for (const auto& line : bf->record->list) rounds.insert(line->round);
  return static_cast<int>(rounds.size());
}

// --- Lines

Rec<BattleLine> Live::Line() const {
  return bf && bf->record && roundIndex < bf->record->list.size() ? bf->record->list[roundIndex] : nullptr;
}
bool Live::IsSummon() const {
  const Rec<BattleLine> line = Line();
  return line && line->round == 0 && line->attacker && line->attacker->roleId == kSummonRoleId;
}
bool Live::IsLastRound() const { return bf && bf->record && bf->record->list.size() == roundIndex + 1; }

void Live::Excute() {
  for (;;) {
    if (AutoClickController::Runs()) return SkipBattle();
    ScenePosField::Ins()->ResetSceneMask();
    EndCloseup();
    const Rec<BattleLine> line = Line();
    if (!line) return EndWave();
    if (IsSummon()) {
      BattleHud::ins().ReSetSpeed(UserInstance::instance->battleSpeed);
      StartRoutine(ExcuteSummon());
      return;
    }
    BattleHud::ins().UpdateData(line->round);
    if (line->attacker && PlaySingleAttack(line)) return;  // its runner tells when it is done
    ShowTexts(line);
    UpdateChara(*line, nullptr, true);
    ++roundIndex;
  }
}

bool Live::PlaySingleAttack(const Rec<BattleLine>& line) {
  const AttackerSnap& attacker = *line->attacker;
  const Ref<Charactor> unit = GetChara(line->attacker);
  const Rec<AttackerSnap> first = line->defencers.empty() ? nullptr : line->defencers[0];
  if (unit && unit->readyAttackGo) {  // its marker shows anew
    unit->readyAttackGo->SetActive(false);
    unit->readyAttackGo->SetActive(true);
  }
  if (first && (line->defencers.size() == 1 || attacker.skillId == 1) && attacker.isLeft != first->isLeft)
    BattleHud::ins().ChangeHead(first->isLeft, GetChara(first).get());

  const bool ordinary = attacker.skillId == 1 || attacker.skillId == 2;
  if (!unit || attacker.skillId == 3 || (ordinary && !GetChara(first))) return false;
  switch (attacker.skillId) {
    case 1: currentRunner = Object().Add<Runner_Attack>(); break;
    case 2: currentRunner = Object().Add<Runner_OrdinaryTreat>(); break;
    case 900:
    case 901: currentRunner = Object().Add<Runner_Shift>(); break;
    default: currentRunner = Object().Add<Runner_Skill>();
  }
  currentRunner->battleLine = line;
  currentRunner->live = this;
  return true;
}

void Live::ShowTexts(const Rec<BattleLine>& line) {
  const Ref<Runner> runner = Object().Add<Runner>();
  runner->battleLine = line;
  runner->live = this;
  runner->ShowText(1);
  runner->Destroy();
}

void Live::OnScriptRunnOver() {
  if (IsSummon()) StartRoutine(ExitSummon());
  else ToWaitNext();
}

void Live::ToWaitNext() {
  if (const Rec<BattleLine> line = Line()) UpdateChara(*line, nullptr, true);
  ++roundIndex;
  StartRoutine(WaitNext());
}

Routine Live::WaitNext() {
  co_await EndOfFrame();
  Excute();
}

void Live::HoldCloseup(float seconds) { closeupEnd_ = Clock::Game() + seconds; }
void Live::EndCloseup() {
  if (std::exchange(closeupEnd_, 0) == 0) return;
  ScenceInit::instance()->closeCamera->UnPlay();
  for (const Ref<Team>& team : teams)
    for (const Ref<Charactor>& unit : team->charactors)
      if (unit) unit->ShowAll();
}

bool Live::GoesOn() const { return BattleInstance::IsPVE() && !bf->terminal && bf->record && bf->record->leftWin; }

void Live::EndWave() {
  if (GoesOn()) StartRoutine(ClickNext());
  else if (BattleInstance::Type().battleClass != BattleType::NoClass) StartRoutine(GameOver());
}

// --- Skip

void Live::SkipBattle() {
  if (isSkipped_ || !bf) return;
  isSkipped_ = true;
  StopRoutines();
  ApplyRest();
  for (const Ref<Team>& team : teams)
    for (const Ref<Charactor>& unit : team->charactors)
      if (unit) ClearChara(*unit);
  for (const Ref<Runner>& runner : Object().GetAll<Runner>()) runner->Destroy();
  for (const Ref<BaseSkillCost>& skill : Object().GetAll<BaseSkillCost>()) skill->Destroy();
  roundIndex = 1 << 30;
  Tidy();
  if (GoesOn()) {
    StartRoutine(ClickNext());
    isSkipped_ = false;
  } else StartRoutine(GameOver());
}

void Live::Tidy() {
  ScenceInit& scene = *ScenceInit::instance();
  SendSummonAway();
  BattleHud::ins().ReSetSpeed(BattleHud::ins().CurrSpeed());  // out of slow motion
  ScenePosField::Ins()->ResetSceneMask();
  closeupEnd_ = 0;
  scene.closeCamera->UnPlay();
  if (scene.currCamerPos) scene.UseCameraPos(*scene.currCamerPos);
  for (const Ref<Team>& team : teams)
    for (const Ref<Charactor>& unit : team->charactors)
      if (unit) unit->Tidy();
  isOver = false;
}
