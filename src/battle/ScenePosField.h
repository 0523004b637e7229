#pragma once
#include "engine/Field.h"

// The places of a battle scene, and its darkening while a skill is played.
class ScenePosField : public Component {
 public:
  static Ref<ScenePosField> Ins();

  FIELDS(SceneObject, leftTeamPos);  // where the units stand, by their position
  FIELDS(SceneObject, rightTeamPos);
  FIELD(SceneObject, skillPos);
  FIELD(SceneObject, leftSkillPos);  // the sides' middles
  FIELD(SceneObject, rightSkillPos);
  FIELD(SceneObject, leftSkillClosePos);  // where a caster stands who strikes the whole side
  FIELD(SceneObject, rightSkillClosePos);
  FIELDS(SceneObject, battlePoss);  // the battle points: one for each wave
  FIELD(SceneObject, teamPoss);     // carries both teams' places
  FIELD(SceneObject, cameras);      // the holder that the player turns

  const FieldList<SceneObject>& TeamPos(bool left) const { return left ? leftTeamPos : rightTeamPos; }
  SceneObject& SkillPos(bool left) const { return left ? *leftSkillPos : *rightSkillPos; }
  SceneObject& SkillClosePos(bool left) const { return left ? *leftSkillClosePos : *rightSkillClosePos; }
  static SceneObject& At(const FieldList<SceneObject>& places, int index);  // one past the last is the last

  void SetSceneMask(bool dark);
  void ResetSceneMask() { SetSceneMask(false); }  // before each line

  void Awake() override;

 private:
  void Light(float light);
  bool isSetSceneMask_ = false;
  float light_ = 1;
};
