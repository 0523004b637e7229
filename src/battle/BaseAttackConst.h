#pragma once
#include "battle/BattleFx.h"
#include "battle/Charactor.h"

struct AttackConst;

// The effects of one ordinary attack, by its table row. The attack's state adds it to the attacker and takes it away again.
class BaseAttackConst : public Component {
 public:
  Rec<SceneObject> beforeGo;               // on the attacker, before the blow
  Rec<SceneObject> billisticGo;            // what flies
  Rec<SceneObject> hitGo;                  // on the target
  std::vector<BattleFx::OnBone> sbListGo;  // on the attacker's bones, before the blow

  void Init(Ref<Charactor> attacker, Rec<AttackConst> ac);
  void Before();                                        // the attacker's voice and the effects on her
  glm::vec3 GetHrutPos(const Charactor& target) const;  // where the hit effect shows

 private:
  Ref<Charactor> attacker_;
  Rec<AttackConst> ac_;
};
