#pragma once
#include <map>

#include "engine/Field.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/Sprite.h"

struct RoleBuffEffectSnap;

// The small bar over a unit's head: hit points, anger, arrows for what buffs raise or lower, and the buffs that are counted.
// The unit drives it.
class HpBarState : public Component {
 public:
  FIELD(ProgressBar, hpBar);
  FIELD(ProgressBar, energyBar);
  FIELD(SceneObject, gird);     // the arrows
  FIELD(SceneObject, subGrid);  // the counted buffs
  FIELD(Sprite, state);         // what both are copied from
  OPTIONAL(Sprite, classIcon);

  float CurrHp() const { return currHp_; }
  void SetCurrHp(float value);
  void SetHpValue(float value, float maxHp);
  void ChangeHpValue(float change);  // the bar counts for itself
  void SetCurrEnegry(float value);   // 0 to 1
  void SetShow(bool on);             // unless it must never show
  void HideForEver();                // of a boss, who has a larger one

  void AddState(const RoleBuffEffectSnap& buff);
  void RemoveState(int effectType);
  // Counts by effect type; none clears all.
  using Counts = std::map<int, int>;
  void AddSpecialBuff(const Counts& counts);
  static float GrownBy(int count) { return 1 + std::min(0.15f * static_cast<float>(count - 1), 0.6f); }

  static std::vector<int> GetBuff(int bits);  // 1 for the lowest bit

 private:
  static void Lay(SceneObject& grid);
  void AddIcon(SceneObject& grid, const std::string& sprite, int effectType, float size, bool down);
  float maxHp_ = 0, currHp_ = 0;
  bool isNever_ = false;
  Counts lastDict_;
};
