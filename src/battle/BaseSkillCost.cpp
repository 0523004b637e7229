/*
 * Turns a skill's table row and its battle line into what is seen and heard. Init must come first:
 * it works out who was struck, finds the effects and draws whether there is a close-up.
 * SkillBefore then plays the wind-up with the first shot, and the first SkillBallistic the second
 * one. SkillHit and React show the impact, for derived kinds to call at their own moments. The lot
 * for close-ups is shared by all skills and transformations, so each draw changes the chances of
 * the next.
 */
#include "battle/BaseSkillCost.h"

#include "battle/Closeup.h"
#include "battle/ConfigClass.h"
#include "battle/Live.h"
#include "battle/ReactionStates.h"
#include "battle/Runners.h"
#include "battle/ScenceInit.h"
#include "battle/ScenePosField.h"
#include "engine/Layers.h"
#include "engine/PerRun.h"
#include "engine/Random.h"
#include "engine/Texts.h"
#include "entities/AttackEffect.h"
#include "entities/AttackerSnap.h"
#include "entities/BattleLine.h"
#include "entities/SkillConst.h"
#include "state/Global.h"

namespace {
constexpr float kFxTime = 5;     // seconds that its effects are seen at most
constexpr float kFirstShot = 5;  // and a close-up's first shot, if the skill is never released
constexpr int kHits[] = {AttackEffect::TYPE_HIT, AttackEffect::TYPE_CRIT, AttackEffect::TYPE_CRIT_3,
                         AttackEffect::TYPE_CRAZY};
}  // namespace

const BattleLine& BaseSkillCost::Line() const { return *r->battleLine; }
const SkillPlay& BaseSkillCost::Play() const { return SkillPlay::Of(sc->artPlayType); }

void BaseSkillCost::Init(Rec<SkillConst> row, Runner_Skill& runner) {
  // The runner has to be set before anything below, since Line reads the battle line through it.
  sc = std::move(row);
  r = &runner;
  chara = runner.caster;
  // The table counts in milliseconds: 200 becomes 0.2 seconds.
  flyTime = static_cast<float>(sc->artTime) / 1000;

  // Those who were really struck; if there are none, all who are named.
  const Live& live = *r->live;
  List<AttackerSnap> struck;
  for (const auto& snap : Line().defencers)
    if (std::ranges::any_of(Line().list, [&](const auto& e) {
          return e->defenceRoleId == snap->roleId && std::ranges::count(kHits, e->attackType);
        }))
      struck.push_back(snap);
  // Units that are no longer found are left out, so defens may be shorter than the line's list, or
  // empty.
  for (const Ref<Charactor>& unit : live.GetChara(struck.empty() ? Line().defencers : struck))
    if (unit) defens.push_back(unit);
  // Called once defens is filled, so that an override can build on it.
  LoadTargets();

  beforeGo_ = BattleFx::Find(sc->artEffectA);
  hitGo = BattleFx::Find(sc->artEffectC);
  for (const std::string& name : Texts::Split(sc->artEffectB, ","))
    if (auto fx = BattleFx::Find(name)) ballisticGos.push_back(fx);
  sbListGo_ = BattleFx::OnBones(sc->artEffectABone, sc->artEffectA + "_");
  pluralBallistGos = BattleFx::FromBones(sc->artEffectBBone);
  // The lot is drawn only if a close-up is allowed at all; other skills leave the chances as they
  // are.
  if (MayShowCloseup() && CloseupDraw().DrawSkill())
    closeup_ = Closeups::OfSkill(sc->featureType, *chara, defens.empty() ? nullptr : defens[0].get(), sc);
}

void BaseSkillCost::LoadTargets() {
  for (const auto& effect : Line().list)
    if (effect->magicId == sc->id)
      if (const Ref<Charactor> unit = r->live->GetChara(effect)) ballisticAttackSequence.push_back(unit);
}

Rec<AttackerSnap> BaseSkillCost::SnapOf(const Charactor& unit) const {
  // Id and side are compared together, so the same role on the other side is not taken for this
  // one.
  return Line().defencers.Find([&](const auto& s) { return s->roleId == unit.roleId && s->isLeft == unit.isLeft; });
}
Rec<AttackEffect> BaseSkillCost::WoundOf(const Charactor& unit) const {
  return Line().list.Find([&](const auto& e) {
    // Healing has a positive first value and is passed over, as are effects without hit points.
    return e->defenceRoleId == unit.roleId && e->defencerLeft == unit.isLeft && !e->hp.empty() && e->hp[0] < 0;
  });
}

// --- The close-up

bool BaseSkillCost::MayShowCloseup() const {
  return chara->isLeft && Line().round != 0 && !r->live->IsLastRound() && Global->ShowSkillCloseup();
}

BaseSkillCost::Draw& BaseSkillCost::CloseupDraw() {
  static PerRun<Draw> draw;
  return *draw;
}
bool BaseSkillCost::Draw::Lot() const {
  // Above zero, a larger number makes a win rarer. Below zero the range begins at p + 1, so for -2
  // it begins at -1 and still contains 0.
  const int p = closeCameraProbability;
  return (p > 0 ? Random::Int(0, p) : Random::Int(p + 1, 1)) == 0;
}
// After each one the next becomes rarer; but who missed it once is sure to have it the next time.
bool BaseSkillCost::Draw::DrawSkill() {
  if (!Lot()) return Missed(), false;
  // Read before the next line overwrites it. A negative number comes from DrawShift: the lot is
  // won, but no close-up is shown. Misses in between only lower it, from -2 to -3, so the debt
  // stays until a skill wins.
  const bool shown = closeCameraProbability >= 0;
  // The first win raises the total from 5 to 7 and takes 7 as the next number; a miss then brings
  // that down to 1, not 6.
  closeCameraProbability = closeCameraTotal += 2;
  return shown;
}
bool BaseSkillCost::Draw::DrawShift() {
  if (!Lot()) return Missed(), false;
  closeCameraProbability = -2;  // the next skill shows none
  return true;
}

void BaseSkillCost::SetLayer(SceneObject& unit, bool shown) {
  unit.SetLayerOfTree(shown ? Layers::Default : Layers::fx);
}

void BaseSkillCost::HideOthers() {
  for (const Ref<Charactor>& unit : chara->team->charactors) {
    if (!unit) continue;
    // The struck units stay visible beside the caster, because the close-up is about them too.
    const bool struck = std::ranges::find(defens, unit) != defens.end();
    if (closeup_->hideRole && unit != chara && !struck) SetLayer(unit->Object(), false);
    // Buffs go by the skill's own row, whether or not units are hidden, and this includes those of
    // the caster and the struck.
    if (sc->hideBuff == 1)
      for (const Ref<SceneObject>& buff : unit->buffGoList)
        if (buff) buff->SetActive(false);
  }
}

// --- Wind-up, release, hit

void BaseSkillCost::SkillBefore() {
  BattleFx::Sound("Skill/J_" + std::to_string(sc->id));
  BattleFx::On(chara->Object(), beforeGo_, kFxTime);
  for (const BattleFx::OnBone& each : sbListGo_) {
    const Ref<SceneObject> bone = chara->FindBone(each.bone);
    // If the model lacks the bone, the effect plays on the caster herself and is not lost.
    BattleFx::On(bone ? *bone : chara->Object(), each.effect, kFxTime);
  }
  if (!closeup_) return;
  closeup_->Closeup1();
  if (sc->speedLineA == 1) ScenceInit::instance()->SetSpeedLine(true);
  HideOthers();
  // A limit for the first shot; the release replaces it with the time from the table.
  r->live->HoldCloseup(kFirstShot);
}

void BaseSkillCost::SkillBallistic() {
  // A skill may be released several times. Without this the hit sound would be added again at each
  // release, and the second shot would start anew.
  if (++releases_ > 1) return;
  if (!Play().Is(SkillPlay::OwnHits)) chara->eventListener->onHit.Add(On(this, &BaseSkillCost::PlayHitSound));
  if (!closeup_) return;
  closeup_->Closeup2();
  // Switches the lines off as well, if the wind-up had them and this shot does not.
  ScenceInit::instance()->SetSpeedLine(sc->speedLineC == 1);
  r->live->HoldCloseup(static_cast<float>(sc->cShowTime) / 1000);
}

void BaseSkillCost::PlayHitSound() {
  // In the table "0" stands for no sound.
  if (sc->soundEffect != "0") BattleFx::Sound("battleCommon/" + sc->soundEffect);
}

glm::vec3 BaseSkillCost::HangFx(const Charactor& unit) const { return unit.SkillPos(sc->artEffectCPos).Position(); }

void BaseSkillCost::ShowHit(Charactor& unit) { BattleFx::At(HangFx(unit), hitGo, kFxTime, &unit.Object()); }

void BaseSkillCost::SkillHit() {
  // The first effect decides for the whole line. The checks for empty lists must stand before the
  // reads of the first entry.
  const bool heals = sc->target == SkillConst::TARGET_OWN && !Line().list.empty() && !Line().list[0]->hp.empty() &&
                     Line().list[0]->hp[0] > 0;
  if (heals) ScenceInit::instance()->ShowBars(true);
  switch (Play().hitEffect) {
    case SkillPlay::OnEach:
      for (const Ref<Charactor>& unit : defens)
        if (unit) ShowHit(*unit);
      break;
    case SkillPlay::OnSide:
      // One effect for the whole side, placed by the first unit named; with nobody named there is
      // no side to choose.
      if (!Line().defencers.empty())
        BattleFx::At(ScenePosField::Ins()->SkillPos(Line().defencers[0]->isLeft).Position(), hitGo, kFxTime);
      break;
    case SkillPlay::ByMagic:  // another one for each magic that does damage
      // Units without a wound get no effect here. The name is the row's with the wound's magic
      // added, such as "_12" for magic 12.
      for (const Ref<Charactor>& unit : defens)
        if (const Rec<AttackEffect> wound = unit ? WoundOf(*unit) : nullptr)
          BattleFx::At(HangFx(*unit), BattleFx::Find(sc->artEffectC + "_" + std::to_string(wound->magicId)), kFxTime,
                       &unit->Object());
      break;
    case SkillPlay::NoHitEffect: break;
  }
}

void BaseSkillCost::React(Charactor& unit, bool settles, bool shakes) {
  if (chara != &unit) {  // who strikes herself goes on casting, or the line would never end
    const Ref<CharactorState_Protect> reaction = unit.Object().Add<CharactorState_Protect>();
    reaction->protectState = ConfigClass::GetHurtAnim(sc->element);
    // Only the settling hit hands over the unit's state after the line; earlier ones just play the
    // movement.
    if (settles) reaction->aks = SnapOf(unit);
  }
  if (shakes) r->ShakeCamera();
  if (const Rec<AttackerSnap> snap = SnapOf(unit)) r->ShowText(snap);
}
