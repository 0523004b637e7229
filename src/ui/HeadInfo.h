#pragma once
#include "engine/ui/ProgressBar.h"
#include "ui/FramedIcon.h"

struct TinyPlayerRole;

// A character's head with her level, and her health where a battle is being inspected: another player's team.
//   <headInfo field="head" size="88" marks="true"/>
class HeadInfo : public FramedIcon {
 public:
  OPTIONAL(Label, lbLevel);
  OPTIONAL(Sprite, bloodBlokSprite);  // shows only with the bar
  OPTIONAL(ProgressBar, bloodBar);

  HeadInfo() { frameName = "sheadframe_"; }
  void Init(const Rec<TinyPlayerRole>& tpr);
  void SetTextureIcon(int roleId);
  void UpdateBlood(float blood);  // 0 to 1

 private:
  void Lay() override;
};
