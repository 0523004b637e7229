/*
 * Holds what all runners share: ending a line, sending a protector in and back, shaking the camera
 * and building the flying texts. InitIntervene sends the protector off and ReadyInterveneOver
 * tells that it stands there; InterveneProtect lets it be hit, and Switch then sends it home. The
 * line and the protector may end in either order. isOver_ and interveneOver record the two ends,
 * and the later one destroys the runner.
 */
#include "battle/Runner.h"

#include "battle/BattleFx.h"
#include "battle/ConfigClass.h"
#include "battle/FlyNumber.h"
#include "battle/Live.h"
#include "battle/MoveStates.h"
#include "battle/ReactionStates.h"
#include "battle/ScenceInit.h"
#include "battle_view/CameraManager.h"
#include "engine/Tween.h"
#include "entities/AttackEffect.h"
#include "entities/AttackerSnap.h"
#include "entities/BattleField.h"
#include "entities/BattleLine.h"
#include "entities/RoleBuffEffect.h"
#include "entities/RoleBuffEffectSnap.h"

void Runner::CallRunOver() {
  if (std::exchange(isOver_, true)) return;
  // Keeps this object alive past Destroy, as live is still read at the end.
  const Rec<Runner> hold(this);
  // ProtectorIsBack compares two flags: false and false means there is no protector, true and true
  // that it has returned, true and false that it is still out. In that last case it is hit now if
  // it never was, or sent back if its reaction was set but is gone; otherwise its running state
  // goes on to Switch.
  if (!ProtectorIsBack() && srIntervene.intervene) {  // the line need not wait for it, but it has to come back
    if (!srIntervene.protect.WasSet()) InterveneProtect();
    else if (!srIntervene.protect && !srIntervene.back.WasSet()) SendProtectorBack();
  } else Destroy();
  live->OnScriptRunnOver();
}

// --- Protecting

Runner::Intervention Runner::FindIntervene() const {
  // If several effects of one of these types are in the line, the last one counts.
  Intervention found;
  for (const auto& effect : battleLine->list) {
    if (effect->attackType == AttackEffect::TYPE_PROTECT) {
      found.intervene = live->GetChara(effect);
      found.aks = battleLine->defencers.Find([&](const auto& s) { return s->roleId == effect->defenceRoleId; });
    } else if (effect->attackType == AttackEffect::TYPE_BE_PROTECT) found.beIntervene = live->GetChara(effect);
  }
  return found;
}

bool Runner::InitIntervene(Callback<> stands) {
  srIntervene = FindIntervene();
  const Ref<Charactor>& protector = srIntervene.intervene;
  isIntervene = protector && srIntervene.beIntervene && protector != live->GetChara(battleLine->attacker) &&
                protector->Object().Active();  // a summoner's team is hidden
  // On false the callback is not kept, so the caller has to go on by itself, as
  // Runner_Attack::Start does.
  if (!isIntervene) return false;
  ReadyInterveneOver = std::move(stands);
  const Ref<CharactorState_MoveTo> step = srIntervene.intervene->Object().Add<CharactorState_MoveTo>();
  step->toPos = srIntervene.beIntervene->intervenePos->Position();
  // Only x and z come from the marker; the height is that of the protected unit.
  step->toPos.y = srIntervene.beIntervene->Object().Position().y;
  step->runner = this;
  return true;
}

void Runner::InterveneProtect() {
  // Called at the impact, after an attack without one and at the end of the line; the first call
  // counts.
  if (!isIntervene || srIntervene.protect.WasSet()) return;
  const Ref<CharactorState_Protect> hit = srIntervene.intervene->Object().Add<CharactorState_Protect>();
  hit->aks = srIntervene.aks;
  hit->runner = this;
  srIntervene.protect = hit;
}

void Runner::SendProtectorBack() {
  const Ref<CharactorState_MoveBack> back = srIntervene.intervene->Object().Add<CharactorState_MoveBack>();
  back->runner = this;
  srIntervene.back = back;
}

void Runner::Switch(Charactor& ch, CharactorState& state) {
  if (!isIntervene || srIntervene.intervene != &ch) return;
  // The end of the first step to the place matches neither case and changes nothing. A protector
  // that died is not sent back: its death counts as being back.
  if (srIntervene.protect == &state) SendProtectorBack();
  else if (srIntervene.back == &state || dynamic_cast<CharactorState_Die*>(&state)) interveneOver = true;
  // The line had ended earlier and left the runner alive for the protector's sake, so it is
  // removed here.
  if (interveneOver && isOver_) Destroy();
}

// --- Camera and texts

void Runner::ShakeCamera() {
  if (!isShake) return;
  const Ref<ScenceInit> scene = ScenceInit::instance();
  SceneObject& eye = CameraManager::MainCamera()->Object();
  // Without stopping the old shake and going back to the camera's place, quick hits would each
  // start from a shaken position and the camera would drift.
  Tween::KillOf(&eye);
  if (scene->currCamerPos) eye.SetPosition(scene->currCamerPos->Position());
  Tween::Shake(&eye, 0.8f, {0.2f, 0.2f, 0}, 30);
}

void Runner::ShowText(int count) {
  List<AttackerSnap> snaps;
  if (battleLine->attacker) snaps.push_back(battleLine->attacker);
  snaps.Add(battleLine->defencers);
  for (const auto& snap : snaps)
    if (const Ref<Charactor> unit = live->GetChara(snap)) FlyNumber::Create(*unit, GetCharaList(snap, count));
}
void Runner::ShowText(const Rec<AttackerSnap>& snap) {
  if (const Ref<Charactor> unit = live->GetChara(snap)) FlyNumber::Create(*unit, GetCharaList(snap, 1));
}

std::vector<TextType> Runner::GetCharaList(const Rec<AttackerSnap>& snap, int count) const {
  const Rec<AttackerSnap>& attacker = battleLine->attacker;
  std::string_view counter;  // one element has the better of the other
  if (attacker && attacker->roleId != snap->roleId && attacker->isLeft != snap->isLeft)
    counter = ConfigClass::GetAttckText(*battleLine, *live->bf, *snap);

  std::vector<TextType> texts;
  const Ref<Charactor> unit = live->GetChara(snap);
  // toldBuffs remembers per unit which effect types were announced, so each is told once, even
  // over several calls. Without a unit nothing is remembered and all are told.
  for (const auto& buff : snap->buff)
    if (buff && (!unit || unit->toldBuffs.insert(buff->effectType).second))
      std::ranges::move(ConfigClass::GetBuffText(buff), std::back_inserter(texts));
  bool counterShown = false;
  for (const auto& effect : battleLine->list) {
    if (effect->defenceRoleId != snap->roleId || effect->defencerLeft != snap->isLeft) continue;
    const std::string word(ConfigClass::AttackTypeText(effect->attackType));
    if (effect->attackType == AttackEffect::TYPE_SHIELD) {
      for (int change : effect->hp)
        if (change != 0) texts.push_back({fmt::format("{},{}", change / std::max(count, 1), word), FlyType::PARALLEL});
      continue;
    }
    const bool critical =
        effect->attackType == AttackEffect::TYPE_CRIT || effect->attackType == AttackEffect::TYPE_CRIT_3;
    if (!word.empty()) texts.push_back({word, critical ? FlyType::NONE : FlyType::PRESHOW});
    for (const auto& buff : effect->buff)
      if (auto text = ConfigClass::GetBuffText(buff); !text.empty()) texts.push_back({std::string(text)});
    for (int change : effect->hp) {
      // The division cuts toward zero: -100 over 3 hits shows -33 each time, and -2 over 3 gives 0
      // and shows nothing. A count of 0 is taken as 1.
      const int part = change / std::max(count, 1);
      if (part == 0) continue;
      if (counter.empty()) texts.push_back({std::to_string(part), FlyType::BLOOD});
      else texts.push_back({fmt::format("{},{}", part, counter), FlyType::PARALLEL}), counterShown = true;
    }
  }
  // No number carried the word, for instance after a dodge without damage, so it is shown alone.
  if (!counter.empty() && !counterShown) texts.push_back({std::string(counter)});
  return texts;
}
