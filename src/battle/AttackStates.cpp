/*
 * Plays one ordinary attack from its start to its end. Start goes to RunAnim, at once or when the
 * guide lets go, and there the attacker either runs to the target or strikes from its place. From
 * then on the clip's events lead: the hit event brings the impact or releases what flies, and the
 * over event ends the state. Timers and arriving shots can end it too, so Over lets just the first
 * caller through. The effects in bac exist only from RunAnim on, and Hit and Launch need them.
 */
#include "battle/AttackStates.h"

#include "battle/BaseAttackConst.h"
#include "battle/BattleFx.h"
#include "battle/BattleHooks.h"
#include "battle/BattleHud.h"
#include "battle/BattleScreens.h"
#include "battle/Live.h"
#include "battle/Projectile.h"
#include "battle/Runners.h"
#include "engine/Clock.h"
#include "engine/Tween.h"
#include "entities/AttackConst.h"
#include "entities/AttackEffect.h"
#include "entities/AttackerSnap.h"
#include "entities/BattleLine.h"
#include "state/UserInstance.h"

namespace {
constexpr float kFlight = 0.2f;           // seconds of what is shot
constexpr float kLongest = 4;             // seconds of game time
constexpr float kHitFx = 3;               // seconds that a hit effect is seen at most
constexpr const char* kRunsAtOnce = "2";  // this play type winds up while running
constexpr const char *kByMagic = "6", *kAtAll = "9";
}  // namespace

// --- The guide may hold it

void CharactorState_Attack::Start() {
  const PlayerGuiderInstance& guide = UserInstance::Guider();
  if (guide.IsStep(3, 7) && BattleHooks::OpenGuide()) {
    // While this is set, Update does not end the attack, however long the player takes to tap.
    guiderEnabled_ = true;
    BattleHud::ins().GuiderFristAttack();
    BattleHooks::SetGuideTap(On(this, &CharactorState_Attack::GuiderTap));
  } else if (guide.IsStep(0, 7)) {
    guiderEnabled_ = true;
    BattleScreens::Talk(1, false, On(this, [this] {
                          guiderEnabled_ = false;
                          GetLive().isOver = true;
                          RunAnim();
                        }));
  } else RunAnim();
}

void CharactorState_Attack::GuiderTap() {
  BattleHud::ins().ClearGuidreGOs();
  BattleHooks::NextGuideStep();
  BattleHud::ins().GuiderAttackInfo();
  // Each tap moves the guide on, but the attack begins only with the one that brings it to step
  // (4, 0).
  if (!UserInstance::Guider().IsStep(4, 0)) return;
  BattleHud::ins().ClearGuidreGOs();
  guiderEnabled_ = false;
  RunAnim();
}

// --- Running there

void CharactorState_Attack::RunAnim() {
  bac = Add<BaseAttackConst>();
  bac->Init(chara, ac);
  Face(target->Object().Position());
  CrossState(AnimState::f_Run);
  // This play type winds up during the run; OnMoveOnAttackPosition then leaves it out, so that
  // voice and effects come once.
  if (ac && ac->artPlayType == kRunsAtOnce) bac->Before();
  Tween::Move(&chara->Object(), chara->StrikePlace(*target), moveTime)
      ->OnDone(On(this, &CharactorState_Attack::OnMoveOnAttackPosition))
      ->EndWith(this);
}

void CharactorState_Attack::OnMoveOnAttackPosition() {
  // The target may have gone during the run. The strike is played all the same, and Hit asks
  // again.
  if (target) {
    Face(target->Object().Position());
    target->Object().LookAt(chara->Object().Position());
  }
  CrossState(attackState);
  if (!ac || ac->artPlayType != kRunsAtOnce) bac->Before();
  Events().onHit.Add(On(this, &CharactorState_Attack::Hit));
}

// --- Striking from where it stands

void CharactorState_Attack::StrikeHere() {
  strikesHere_ = true;
  bac = Add<BaseAttackConst>();
  bac->Init(chara, ac);
  Face(target->Object().Position());
  CrossState(attackState);
  Events().onBegin.Add(On(this, &CharactorState_Attack::Begin));
}
void CharactorState_Attack::Begin() {
  Events().onBegin.Clear();
  bac->Before();
  Events().onHit.Set(On(this, [this] {
    // Cleared before the launch, so that a clip with several hit events releases one strike.
    Events().onHit.Clear();
    Launch();
  }));
}

void CharactorState_AttackLink::Launch() {
  if (bac->billisticGo && target) {
    const Ref<SceneObject> line = BattleFx::At({}, bac->billisticGo, moveTime);
    StretchLines(*line, chara->skillPos2->Position(), target->skillPos2->Position());
  }
  Hit();
  // Hit has also tied Over to the clip's end; whichever comes first ends the state.
  Invoke(&CharactorState_AttackLink::Over, moveTime);
}

// --- Shooting

void CharactorState_AttackBillistic::UseCustomHit(Rec<BattleLine> line, std::vector<Ref<Charactor>> defencers) {
  bl_ = std::move(line);
  defencerList_ = std::move(defencers);
}

void CharactorState_AttackBillistic::Launch() {
  BattleFx::Sound("battleCommon/Ballistic");
  auto arrived = On(this, &CharactorState_AttackBillistic::Arrived);
  // With nothing to fly or nobody to fly to, a timer stands in for the flight, so that the impact
  // and the end still come.
  if (!bac->billisticGo || !target) return Invoke(&CharactorState_AttackBillistic::Arrived, kFlight);
  // The row exists here, because Init sets billisticGo only when there is one.
  if (ac->artPlayType == kByMagic) return LaunchByMagic();
  const glm::vec3 from = chara->skillPos2->Position();
  // Only this shot reports its arrival. The others take the same time, so one impact serves for
  // all and Arrived runs once.
  LaunchProjectile(bac->billisticGo, from, *target->skillPos2, kFlight, Ease::InQuart, arrived);
  for (const Ref<Charactor>& other : defencerList_)
    if (other && other != target)
      LaunchProjectile(bac->billisticGo, from, *other->skillPos2, kFlight, Ease::InQuart, {});
}

// One for each effect of the line that changes hit points; it may look different by its magic.
void CharactorState_AttackBillistic::LaunchByMagic() {
  bool flies = false;
  for (const auto& effect : bl_->list) {
    const Ref<Charactor> unit = GetLive().GetChara(effect);
    if (!unit || effect->hp.empty()) continue;
    Rec<SceneObject> shot;
    // Magic 1 keeps the plain shot. Magic 3 looks for the plain name with "_3" added, and takes
    // the plain one if that is not found.
    if (effect->magicId != 1) shot = BattleFx::Find(bac->billisticGo->name + "_" + std::to_string(effect->magicId));
    // The first shot carries the impact; if the later ones did too, the runner would be told of
    // each.
    LaunchProjectile(shot ? shot : bac->billisticGo, chara->skillPos2->Position(), *unit->skillPos2, kFlight,
                     Ease::Linear, flies ? Callback<>() : On(this, &CharactorState_AttackBillistic::Arrived));
    flies = true;
  }
  if (!flies) Invoke(&CharactorState_AttackBillistic::Arrived, kFlight);
}

void CharactorState_AttackBillistic::Arrived() {
  Hit();
  if (ac && ac->artPlayType == kAtAll) HitAll();
  Over();
}
void CharactorState_AttackBillistic::HitAll() {
  for (const Ref<Charactor>& unit : defencerList_)
    if (unit) BattleFx::At(bac->GetHrutPos(*unit), bac->hitGo, kHitFx, &unit->Object());
}

// --- The impact and the end

void CharactorState_Attack::Hit() {
  // Over listens only from the impact on, so an earlier over event does not end the attack before
  // it has struck.
  Events().onOver.Add(On(this, &CharactorState_Attack::Over));
  if (target)
    BattleFx::At(bac->GetHrutPos(*target), bac->hitGo ? bac->hitGo : BattleFx::Find("hurt2"), kHitFx,
                 &target->Object());
  if (ac) BattleFx::Sound("battleCommon/" + ac->soundEffect);
  // Without a runner, or with one of another kind, the cast gives null and nobody is told.
  if (Runner_Attack* attack = dynamic_cast<Runner_Attack*>(runner.get())) attack->OnAttckerHit(*chara, ae);
}

void CharactorState_Attack::Over() {
  if (std::exchange(isOver_, true)) return;
  if (strikesHere_) TurnBackAndFinish();
  else Finish();
}
void CharactorState_Attack::OnDestroy() {
  // There are no effects yet if the state goes away while the guide still holds it.
  if (bac) bac->Destroy();
}

void CharactorState_Attack::Update() {
  CharactorState::Update();
  noBackTime_ += Clock::Delta();
  if (noBackTime_ > kLongest && !guiderEnabled_) Over();
}
