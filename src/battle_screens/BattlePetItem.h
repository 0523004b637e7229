#pragma once
#include "engine/Field.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/UITexture.h"

class BattleView;
struct PetConfig;
struct PlayerPet;

// One pet that may come along with the next wave. Its object's name is the number it is sorted by; a used one gets a 0 at
// the end and so goes behind the others.
class BattlePetItem : public Component {
 public:
  struct PetInfo {
    Rec<PetConfig> petConfig;
    Rec<PlayerPet> playerPet;
  };

  FIELD(UITexture, headIcon);
  FIELD(Sprite, frame);
  FIELD(Sprite, bg);
  FIELD(Sprite, levelBg);
  FIELD(Sprite, element);
  FIELD(SceneObject, isBoss);
  FIELD(SceneObject, isUsed);
  FIELD(SceneObject, emptyBg);
  FIELD(SceneObject, selectedBg);
  FIELD(Label, level);
  FIELD(Label, name);
  FIELD(Label, detailInfo);
  FIELD(Label, fight);

  void Init(const PetInfo* pet, BattleView& view);  // none: an empty place
  bool IsUsed() const { return isUsed->ActiveSelf() || emptyBg->ActiveSelf(); }

  HANDLER(Click_Choose);
  HANDLER(OnPress, const UiEvent& e);

 private:
  Ref<BattleView> bv_;
  int petId_ = 0;
};
