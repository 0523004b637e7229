#pragma once
#include "assets/RemoteAddressableManager.h"
#include "engine/draw3d/Animator.h"
#include "engine/Field.h"
#include "engine/ui/TapArea.h"
#include "entities/RoleConfig.h"
#include "net/List.h"

// Shows one character on a stage behind the screen. She turns under the finger; tapped, she speaks and shows her skill.
// It stands on the area that takes the touches; the stage has a place named "modelPos":
//   <tapArea class="StageBehind RoleModelShow" field="roleModelShow" stage="stages/character" area="240,400"/>
//   show->SetModelConfig(row);
//   show->LoadRoleModel(row->id, "M12S3");
// Of several requests the newest one counts, also between two garments of one character.
class RoleModelShow : public Component, public DragTaker {
 public:
  Ref<SceneObject> modelPos;
  Rec<RoleConfig> roleConfig;                  // who is shown; a model that arrives for somebody else is dropped
  Ref<SceneObject> charaModel;                 // none while it loads
  Ref<Animator> animator;                      // of the model, once it can move
  std::vector<Ref<SceneObject>> eqpEffectPos;  // her equipment beside her, by its kinds
  void SetModelConfig(Rec<RoleConfig> config) { roleConfig = std::move(config); }

  void LoadRoleModel(int roleId, const std::string& modelName);
  void PlayUpLevelSkill() { Play("f_Buff"); }
  void PlayerSkillEffect() { Play("f_Skill"); }
  void PlayEquipmentUpLevelEffect(int index);  // from 1 on
  Ref<Animator> GetAnimator(int roleId) const { return roleConfig && roleConfig->id == roleId ? animator : nullptr; }
  // Lets another model of her move as this one does, as soon as this one can; unless somebody else shows by then.
  Routine CopyAnimator(Ref<SceneObject> dstGo, int currentId, std::function<bool()> CheckUserCancel = {});

  // A copy of the effect on the object, as long as it is there.
  static Ref<SceneObject> ShowEffect(const Rec<SceneObject>& effect, SceneObject& on);

  void Awake() override;
  void OnEnable() override;
  bool TakeDrag(const Pointer&) override { return static_cast<bool>(charaModel); }
  void Drag(const Pointer& finger) override;
  void EndDrag(const Pointer&) override {}

 private:
  Routine Load(int roleId, std::string modelName);
  void Play(const char* state);
  void OnPress(TapArea&, bool down);
  void OnClick();
  bool Wanted(int roleId, int request) const;
  Handle<AnimatorController> lastAnimHandle_;
  std::string modelName_;
  int request_ = 0;
  double pressedAt_ = 0;
};
