#pragma once
#include "features/characters/ModelAnimationControl.h"
#include "features/characters/RoleTab.h"
#include "ui/StageView.h"

// A character's other form: how she takes it, what she can do in it, and what it costs.
class HenshinShow : public RoleTab {
 public:
  FIELD(StageView, stage);
  FIELD(Sprite, henshinTitle);
  FIELD(Label, henshinNeedGoldenNum);
  FIELD(SceneObject, ActiveButton);
  FIELD(Label, lbDes);
  HANDLER(OnTouchHenshinClick);
  HANDLER(OnClickShift);
  HANDLER(OnClickNomal);
  HANDLER(OnClickSkill);

  bool Shows() const { return RoleTab::Shows(); }
  // 0: her own form comes back, 1: the other one takes its place.
  void ChangeModelShow(int index, AnimationStatus status);
  void OnEnable() override;  // goes on with what was interrupted
  void OnDisable() override { loading_ = 0; }
  void OnDestroy() override;

 protected:
  void Show() override;

 private:
  using Play = void (HenshinShow::*)();
  void WithModels(Play play);
  void DoHenshin();
  void PlayNormal() { PlayShifted(AnimationStatus::NORMAOL); }
  void PlaySkill() { PlayShifted(AnimationStatus::SKILL); }
  void PlayShifted(AnimationStatus status);
  void Clear();
  void CheckActived();
  ModelAnimationControl& Control(const Ref<SceneObject>& model, AnimationStatus status);

  Ref<SceneObject> front_, back_;  // her own form and the other one
  int loadedModel_ = 0, loading_ = 0;
  Play play_ = nullptr;  // as soon as they are there
};
