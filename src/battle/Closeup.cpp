#include "battle/Closeup.h"

#include "battle/BaseSkillCost.h"
#include "battle/BattleFx.h"
#include "battle/BattleHud.h"
#include "battle/BattleScreens.h"
#include "battle/FlyNumber.h"
#include "battle/ScenceInit.h"
#include "battle/ScenePosField.h"
#include "battle_view/CameraManager.h"
#include "config/XmlSysConfig.h"
#include "engine/draw3d/Animator.h"
#include "engine/Tween.h"
#include "engine/ui/UIRoot.h"
#include "entities/AttackConst.h"
#include "entities/NpcRole.h"
#include "entities/SkillConst.h"
#include "state/PersistInstance.h"
#include "ui/SoundPlayer.h"
#include "ui/UIManager.h"

// --- Skills: one row for each kind

namespace {
struct Shot {
  enum Kind {
    None,
    Caster,    // goes round the caster
    Defender,  // round the first one struck
    Aim,       // stands at the side that the skill is for
    PastAim,   // stands at the caster and looks there
    Past       // stands at the caster and looks past her
  } kind = None;
  CloseCamera::Shot shot;  // the height counts from the ground at the unit, or from what is looked at
  float lookUp = 0;
};
struct Row {
  int featureType;
  Shot first, second;
  float closeup2Time;
  float risesAfter = 0;  // seconds; the camera then goes up a little. 0: it does not
};

constexpr Shot kStill{Shot::Caster, {.distance = 0.5f}};
constexpr Shot kAim{Shot::Aim, {.height = 0.7f, .distance = 1.6f}, 0.5f};
constexpr Shot kPastAim{Shot::PastAim, {.from = 140, .height = 0.5f, .distance = 0.6f}, 0.2f};
constexpr Row kKinds[] = {
    {1, kStill, kAim, 1},
    {2, kStill, {Shot::Defender, {.distance = 0.5f}}, 1},
    {3, {Shot::Past, {.height = 0.35f, .distance = 0.9f}, -0.08f}, {}, 1.5f},
    {4, kStill, kPastAim, 1, 0.5f},
    {5, kStill, {Shot::Past, {.from = 150, .height = 0.73f, .distance = 1}, 0.2f}, 1, 0.5f},
    {6,
     {Shot::Caster, {.from = 20, .distance = 0.5f, .to = 0, .time = 2}},
     {Shot::Past, {.from = 35, .height = 0.3f, .distance = 0.8f}, 0.05f},
     1.2f},
    {9, kStill, kPastAim, 0.5f, 1.1f},
    {10, kStill, {Shot::Defender, {.from = -30, .distance = 0.8f, .to = 220, .time = 2}}, 1},
    {11, kStill, {Shot::Caster, {.from = 140, .distance = 0.5f, .to = 0, .time = 2}}, 0.5f},
    {12, {}, kAim, 0.5f},
};

CloseCamera& Eye() { return *ScenceInit::instance()->closeCamera; }

void Rise(float by, float seconds, float after, Callback<> onUpdate = {}) {
  SceneObject& eye = Eye().closeCamera->Object();
  Tween::MoveLocalY(&eye, eye.LocalPosition().y + by, seconds)->After(after)->OnUpdate(std::move(onUpdate));
}

struct SkillCloseup : ICloseup {
  SkillCloseup(const Row& kind, Charactor& caster, Charactor* defender, const Rec<SkillConst>& sc)
      : kind_(kind), caster_(&caster), defender_(defender) {
    closeup2Time = kind.closeup2Time;
    // A skill that is for neither side has no aim.
    const int target = sc ? sc->target : 0;
    helps_ = target == SkillConst::TARGET_OWN;
    if (helps_ || target == SkillConst::TARGET_ENEMY) aim_ = &ScenePosField::Ins()->SkillPos(caster.isLeft == helps_);
  }
  void Closeup1() override {
    Play(kind_.first);
    if (kind_.risesAfter > 0) Rise(0.2f, 0.5f, kind_.risesAfter);
    BattleHud::ins().ClearPasue();
  }
  void Closeup2() override { Play(kind_.second); }

 private:
  void Play(const Shot& s) {
    if (!caster_) return;
    const bool close = HasRun();
    if (close || s.kind == Shot::Defender) HideNeighbours();
    if (s.kind == Shot::Aim && !helps_) BaseSkillCost::SetLayer(caster_->Object(), false);  // she stands before it
    const glm::vec3 up{0, s.lookUp, 0};
    SceneObject& caster = caster_->Object();
    switch (s.kind) {
      case Shot::None: return;
      case Shot::Caster: Eye().Play(*caster_, close ? Turned(s.shot, kAside) : s.shot); break;
      case Shot::Defender:
        if (defender_) Eye().Play(*defender_, close ? Turned(s.shot, -kAside) : s.shot);
        break;
      case Shot::Aim:
        if (aim_) Eye().Play(*aim_, aim_->Position() + up, s.shot);
        break;
      case Shot::PastAim:
        if (aim_) Eye().Play(caster, aim_->Position() + up, s.shot);
        break;
      case Shot::Past: Eye().Play(caster, caster_->closeLookPos->Position() + up, s.shot);
    }
    HideNearest(s.kind == Shot::Defender ? defender_ : nullptr);
  }
  // In full teams somebody may stand right before the camera, and would fill the picture.
  void HideNearest(const Ref<Charactor>& shown) {
    constexpr float kRoom = 0.7f;                                  // bosses need more
    for (const Ref<Charactor>& unit : std::exchange(hidden_, {}))  // the second shot is of them, perhaps
      if (unit) BaseSkillCost::SetLayer(unit->Object(), true);
    const glm::vec3 eye = Eye().closeCamera->Object().Position();
    for (const Ref<Team>& team : ScenceInit::instance()->l->teams)
      for (const Ref<Charactor>& unit : team->charactors) {
        if (!unit || unit == caster_ || unit == shown) continue;
        const glm::vec3 way = unit->Object().Position() - eye;
        if (glm::length(glm::vec2(way.x, way.z)) >= kRoom * unit->Object().LocalScale().x) continue;
        BaseSkillCost::SetLayer(unit->Object(), false);
        if (helps_ == (unit->isLeft == caster_->isLeft)) hidden_.push_back(unit);
      }
  }
  // Whoever stands beside the one struck would stand before the camera.
  void HideNeighbours() {
    if (!defender_) return;
    for (const Ref<Charactor>& unit : defender_->team->charactors)
      if (unit && unit != defender_ && unit != caster_) BaseSkillCost::SetLayer(unit->Object(), false);
  }
  // Between her and whom she has run to there is no room for a camera: it stands to the viewer's side of both.
  bool HasRun() const { return glm::distance(caster_->Object().Position(), caster_->stagePosition->Position()) > 0.1f; }
  static constexpr float kAside = 60;
  static CloseCamera::Shot Turned(CloseCamera::Shot shot, float degrees) {
    shot.from += degrees, shot.to += degrees;
    return shot;
  }
  const Row& kind_;
  Ref<Charactor> caster_, defender_;
  std::vector<Ref<Charactor>> hidden_;  // of those whom the skill is for
  Ref<SceneObject> aim_;
  bool helps_ = false;  // her own side
};

struct DeathCloseup : ICloseup {
  explicit DeathCloseup(Charactor& dying) : chara_(&dying) {}
  void Closeup1() override {
    if (!chara_ || !chara_->closeLookPos2.get()) return;
    ScenceInit::instance()->l->ShowOthers(chara_, false);  // the camera goes round it, where they stand
    const glm::vec3 look = chara_->closeLookPos2->Position();
    // From the side: whoever falls on her back would show her soles.
    const float from = chara_->isLeft ? 100 : -80;
    Eye().Play(chara_->Object(), look,
               {.from = from,
                .height = look.y - chara_->Object().Position().y,
                .distance = 1.3f,
                .to = from + 980,
                .time = 4});
    Rise(0.5f, 3, 0, [look] { Eye().closeCamera->Object().LookAt(look); });
  }
  void Closeup2() override { BattleHud::ins().ReSetSpeed(1); }

 private:
  Ref<Charactor> chara_;
};
}  // namespace

Rec<ICloseup> Closeups::OfSkill(int kind, Charactor& caster, Charactor* defender, const Rec<SkillConst>& sc) {
  const Row* row = std::ranges::find(kKinds, kind, &Row::featureType);
  return row == std::end(kKinds) ? nullptr : Rec<ICloseup>(new SkillCloseup(*row, caster, defender, sc));
}
Rec<ICloseup> Closeups::Death(Charactor& dying) { return New<DeathCloseup>(dying); }

// --- A boss

CloseupL8::CloseupL8(Charactor& boss) : chara_(&boss), banner_(New<BossApperaController>()) {
  const Rec<AttackConst> row = XmlSysConfig::FindAttackConstById(boss.ModelId(), false);
  if (row && row->boosFeatureTime >= 1) moveTime = static_cast<float>(row->boosFeatureTime) / 30;
}

void CloseupL8::Closeup1() {
  BattleHud& hud = BattleHud::ins();
  BattleFx::Sound("battleCommon/BOSSShow");
  SoundPlayer::PlayBGM("SceneBGM/Scene_6");
  hud.ClearPasue();
  currSpeed_ = hud.CurrSpeed();
  hud.ReSetSpeed(1);
  isShowHp_ = hud.ShowsHp();
  hud.SetShowsHp(false);
  ScenceInit::instance()->ShowBars(false);
  hud.ShowView(false);
  ScenceInit::instance()->l->ShowOthers(chara_, false);  // nobody stands in the way

  // A little before the boss and to its side, and low, so that it looks large.
  const glm::vec3 q = chara_->attackPosition->LocalPosition();
  const float height = std::max(chara_->closeLookPos->Position().y - 0.5f, 0.12f);
  const glm::vec3 there = chara_->attackPosition->ToWorld({q.x - 1.6f, height, q.z + 0.5f});
  SceneObject& eye = Eye().bossCloseup->Object();
  eye.SetPosition(CameraManager::MainCamera()->Object().Position());
  eye.SetActive(true);
  Eye().mainCamera->SetEnabled(false);
  // Its name will cover the picture's lower part: so it looks a little below the face.
  static constexpr glm::vec3 kAboveName(0, -0.2f, 0);
  Tween::Move(&eye, there, moveTime)->OnUpdate([eye = Ref<SceneObject>(&eye), chara = chara_] {
    if (eye && chara) eye->LookAt(chara->closeLookPos->Position() + kAboveName);
  });
  if (chara_->animator) chara_->animator->Play("f_Skill", 0);
  PersistInstance::DelayExecute(moveTime, On(this, &CloseupL8::Freeze));
}

// It stands still under its name.
void CloseupL8::Freeze() {
  if (!chara_) return;
  if (chara_->animator) chara_->animator->speed = 0;
  const auto row = XmlSysConfig::NcpRoleList().Find([&](const auto& r) { return r->modelId == chara_->ModelId(); });
  if (row) banner_->name = row->name;
  banner_->chara = &chara_->Object();
  if (banner_->Type().view) UIManager::NextMoudle(banner_);
}

void CloseupL8::Closeup2() {
  BattleHud& hud = BattleHud::ins();
  ScenceInit::instance()->l->ShowOthers(chara_, true);
  hud.SetShowsHp(isShowHp_);
  hud.ReSetSpeed(currSpeed_);
  hud.ShowView(true);
  if (UIManager::Has(banner_.get())) UIManager::BackMoudle(banner_);
  if (!chara_ || !chara_->animator) return;
  chara_->animator->speed = 1;
  chara_->animator->Play("f_Idle", 0);
}

// --- Victory

void CloseupWin::Closeup1() {
  const ScenePosField& scene = *ScenePosField::Ins();
  BattleFx::Sound("Fight_Victory");
  SoundPlayer::StopBGM();
  BattleHud& hud = BattleHud::ins();
  hud.ClearPasue();
  hud.SetShowsHp(false);
  ScenceInit::instance()->ShowBars(false);
  FlyNumber::Clear();
  hud.ShowView(false);
  for (const Ref<Charactor>& unit : ScenceInit::instance()->l->TeamOf(false).charactors) {
    if (!unit || !unit->Object().Active()) continue;  // the camera flies where they lie
    BattleFx::At(unit->Object().Position(), BattleFx::Find("fb_battle_monster_broken"));
    unit->Object().SetActive(false);
  }
  const glm::vec3 look = scene.leftSkillClosePos->Position() + glm::vec3(-0.3f, 0.3f, 0);
  SceneObject& eye = CameraManager::MainCamera()->Object();
  Tween::KillOf(&eye);
  Tween::Move(&eye, scene.rightSkillClosePos->Position() + glm::vec3(-0.8f, 0.2f, 0.5f), slewTime)
      ->OnUpdate([eye = Ref<SceneObject>(&eye), look] { eye ? eye->LookAt(look) : void(); })
      ->OnDone(&CloseupWin::MoveOver);
}

void CloseupWin::MoveOver() {
  const Ref<ScenceInit> scene = ScenceInit::instance();
  if (!scene || !scene->l) return;
  for (const Ref<Charactor>& unit : scene->l->TeamOf(true).charactors) {
    if (!unit || !unit->animator) continue;
    unit->SetAnger(0);
    unit->animator->Play("f_Buff", 0);
    unit->eventListener->onOver.Set(On(unit.get(), &Charactor::PlayWin));
  }
}
