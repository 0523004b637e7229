#pragma once
#include <map>
#include <set>

#include "battle/CharactorEventListener.h"
#include "engine/Field.h"
#include "net/List.h"

class Animator;
class HpBarState;
struct RoleBuffEffectSnap;
struct SkillConst;
class Team;
struct TinyRole;

// One fighter on the stage: a girl, a monster, a boss or a summoned creature. It decides nothing: it takes the hit points,
// anger and buffs that the record brings, and shows them. What it does is up to its state (CharactorState).
class Charactor : public Component {
 public:
  // --- Who it is; set by whoever creates it
  Ref<Team> team;
  int index = 0;  // its place in the side
  int roleId = 0;
  bool isLeft = false;
  Rec<TinyRole> roleInfo;
  Ref<SceneObject> stagePosition;  // where it stands when it does nothing
  Ref<SceneObject> lookAtTarget;   // and what it faces then
  int ModelId() const;
  bool IsBoss() const;

  // --- Places on it, from the template
  FIELD(SceneObject, skillPos1);       // feet
  FIELD(SceneObject, skillPos2);       // body
  FIELD(SceneObject, skillPos3);       // head
  FIELD(SceneObject, attackPosition);  // where its attacker stands
  FIELD(SceneObject, intervenePos);    // where its protector stands
  FIELD(SceneObject, hpBarPosition);
  FIELD(SceneObject, closeLookPos);  // what close-ups look at
  OPTIONAL(SceneObject, closeLookPos2);
  SceneObject& SkillPos(int place) const;  // 0 feet, 1 body, 2 head, else the unit itself
  float AttackDis() const;                 // from itself to its attackPosition
  glm::vec3 StrikePlace(
      const Charactor& target) const;                  // where it stands to strike: the one with the longer arm decides
  Ref<SceneObject> FindBone(const std::string& name);  // of the model that is shown

  // --- Hit points and anger
  float hp = 0, hpMax = 0;
  float anger = 0;                              // 0 to 1
  void SetHp(int64_t value, int64_t maxValue);  // as a record tells it; a maximum below 1 changes nothing
  void ChangeHp(float value);                   // by an effect
  void SetAnger(float value);
  bool IsDead() const { return hp <= 0; }
  void ReMoveAllBuffGo() { SetAnger(0); }
  Event<> OnChangeHp;

  // --- Buffs: at most one of each effect type
  List<RoleBuffEffectSnap> roleBuffList;
  std::vector<Ref<SceneObject>> buffGoList;  // their effects, named by the type
  std::set<int> toldBuffs;                   // types whose words have flown up: once is enough
  void AddBuff(const Rec<RoleBuffEffectSnap>& buff);
  void RemoveBuff(const Rec<RoleBuffEffectSnap>& buff);
  void ClearAllBuff();
  void CheckSpecialBuff(const List<RoleBuffEffectSnap>& buffs);  // those that are counted on the bar
  void ClearAllSpecialBuff();
  Event<const Rec<RoleBuffEffectSnap>&> OnAddBuff;
  Event<int> OnRemoveBuff;

  // --- Models: the normal one, and for some a transformed one
  Ref<SceneObject> model, modelShift;
  Ref<Animator> animator;                                                              // of the one that is shown
  Ref<CharactorEventListener> eventListener;                                           // hears its clips
  void SetModel(const Rec<SceneObject>& normal, const Rec<SceneObject>& transformed);  // prototypes; none: it has none
  bool IsCanShift() const { return static_cast<bool>(modelShift); }
  bool IsShift() const;
  void ChangeModel(bool isShift);
  void PrepareSkill(const SkillConst& skill);  // its skill clip tells the battle what this skill needs
  float Breath() const {
    return std::fmod(0.37f * float(index) + (isLeft ? 0 : 0.2f), 1.f);
  }  // they don't breathe in step
  void PlayWin();  // the victory pose once more

  // --- Its bar over its head, and its markers on the stage
  Ref<HpBarState> hpBarState;
  Ref<SceneObject> readyAttackGo, readyShiftGo;
  void MakeReadyMarker();  // shown when it is about to act
  void MakeHpBar(float hpMax, float hpCurr, bool isEnergy);
  void UpdateTk2dUiPosition();               // the bar follows; every frame while it moves
  glm::vec3 BarPlace() const;                // over the head of what one sees
  std::optional<glm::vec3> HpUiPos() const;  // the same on the interface; none when there is none
  static std::optional<glm::vec3> OnInterface(const glm::vec3& place);

  void ReturnToPlace();  // is there at once; what one sees leaps back
  void LeapFrom(const glm::vec3& place);
  void Flash();    // it was struck
  void ShowAll();  // also to close-ups, with all its buffs
  void Tidy();     // stands at its place again and does nothing, whatever it was doing

  void Awake() override;

 private:
  void SetHpBarShow();
  const Ref<SceneObject>& Shown() const { return IsShift() ? modelShift : model; }
  void Listen(SceneObject& shown);
  std::map<const SceneObject*, std::map<std::string, Ref<SceneObject>>> bones_;  // found so far, of each model
};
