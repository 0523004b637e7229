#pragma once
#include <string_view>

#include "engine/SceneObject.h"

class BaseSkillCost;
class CharactorState_Attack;
class CharactorState_Skill;

// How attacks and skills are played, by the play type (artPlayType) of their table rows. A type that no row names is played
// like the first one.

struct AttackPlay {
  std::string_view playType;
  Ref<CharactorState_Attack> (*addState)(SceneObject& unit);
  float moveTime;
  bool hitsAll = false;  // something for each defender of the line

  static const AttackPlay& Of(std::string_view playType);
};

struct SkillPlay {
  std::string_view playType;
  Ref<BaseSkillCost> (*addPresentation)(SceneObject& runner);
  Ref<CharactorState_Skill> (*addState)(SceneObject& caster);
  enum HitEffect { OnEach, OnSide, ByMagic, NoHitEffect } hitEffect = OnEach;  // where the hit effect shows
  enum Trait {
    OwnHits = 1,       // its impacts are its own: the caster's clip has no say in them
    OwnReactions = 2,  // it makes its targets react itself
    EndsEarly = 4      // the cast may be over from the wind-up on, not only from the release on
  };
  int traits = 0;
  bool Is(Trait trait) const { return traits & trait; }

  static const SkillPlay& Of(std::string_view playType);
};
