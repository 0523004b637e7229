#pragma once
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/UITexture.h"

struct Award;

// What was drawn, on a card that spins into its place.
class DrawCard : public Component {
 public:
  FIELD(Sprite, back);
  FIELD(UITexture, thing);
  FIELD(UITexture, face);
  FIELD(SceneObject, nameBg);
  FIELD(Label, name);
  FIELD(Label, num);
  FIELD(Sprite, element);
  FIELD(Sprite, roleClass);
  FIELD(SceneObject, isNew);
  FIELD(SceneObject, shine);  // behind what is rare

  void Init(const Rec<Award>& award);
  void Spin(float seconds);

 private:
  void ShowFace(int roleId);
};
