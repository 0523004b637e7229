#pragma once
#include "engine/Field.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/UITexture.h"
#include "entities/GateDefine.h"

class GateSlectView;

// A gate on the map: won, with its stars; the next one, under an arrow; or out of reach. Bosses show their face.
class ChaterOrGateItem : public Component {
 public:
  FIELDS(Sprite, statr);
  FIELD(SceneObject, obj_arrow);
  OPTIONAL(Sprite, sprite_base);     // of ordinary gates
  OPTIONAL(Sprite, sprite_frameBg);  // of bosses
  OPTIONAL(UITexture, texture_head);
  OPTIONAL(Sprite, spriite_frame);
  OPTIONAL(SceneObject, obj_effect);
  HANDLER(OnClickGateItem);

  void Init(GateSlectView& map, const GateDefine& gate, bool elite);

 private:
  void HasLockCurGate();  // it was won
  void CanFightGate();
  void UnLockCurGate();  // not yet
  void ShowPlace(const char* base, bool reached);

  Ref<GateSlectView> selectGate;
  Rec<GateDefine> gate_;
  bool isElite = false;
  bool isLock = true;  // can be fought
};
