#pragma once
#include "engine/draw3d/Animator.h"
#include "engine/Field.h"
#include "ui/ObjectOf.h"

class HenshinShow;
struct RoleConfig;
struct SkillConst;

// What a character shows on a model of a screen.
enum class AnimationStatus { NOTHING, NORMAOL, SKILL, HENSHIN_SHIFT1, HENSHIN_SHIFT2 };

// Presents a character on her model, again and again: her attack, her skill, or how she takes her other form, each with
// its effect, her voice and its sound. The ends of her clips drive it. On the transformation tab two models take turns.
class ModelAnimationControl : public Component {
 public:
  Ref<HenshinShow> henshinView;  // the transformation tab, if it is that one's model
  AnimationStatus animationStatus = AnimationStatus::NOTHING;
  int modelType = 0;  // there: 0 is her own form, 1 the other one
  int roleId = 0, skill1 = 0;

  // On a screen of activities: she comes to that place, and shows her skill once, then her attack.
  static void ShowForActivity(const ObjectOf& place, const Rec<RoleConfig>& role);
  void SetRoleSkillInfo(const Rec<RoleConfig>& role);
  // Starts what the status says. Unforced starts leave those on other models three seconds.
  void InitAnimation(bool force);
  static void FreeNextStart();

  void OnEnable() override { InitAnimation(false); }
  void OnDestroy() override;
  HANDLER(OnOver);

 protected:
  virtual Ref<SceneObject> ShowEffect(const Rec<SceneObject>& effect, SceneObject& on);
  virtual void HenshinModelShow();
  virtual bool Presents() const { return static_cast<bool>(henshinView); }  // both her forms, in turns
  // More effects, each on a bone of hers: "effect,bone;…".
  void PlayOnBones(const std::string& folder, const std::string& effect, const std::string& bones);
  virtual void PlaySkillOnBones(const SkillConst&) {}
  bool silent_ = false;  // neither voice nor sounds

 private:
  void PlayNormalAnimation();
  void PlaySkillAnimation();
  void PlayShift1Animation();
  void PlayShift2Animation();
  void PlayEffect(const Rec<SceneObject>& effect);
  void Speak(int kind, int number) const;
  void Sound(const std::string& name) const;
  void LoadEffect(std::string folder, std::string name, Callback<Rec<SceneObject>> loaded);
  Ref<Animator> Moves() const { return Get<Animator>(); }
  Ref<SceneObject> tempFxGo_;  // the one main effect of this model

  bool forActivity_ = false;
  double lastOnOverTime_ = -1e9;
};

// Whose model it is, where a screen moves it by itself.
struct ModelAnimationControlForDisplay : Component {
  int modelType = 0, skill1 = 0, roleId = 0;
  bool isShift = false;
  Ref<Animator> animator;
  void Start() override { animator = Get<Animator>(); }
};
