#pragma once
#include "engine/Field.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/UITexture.h"

// Where the player's charm comes from, with ways to raise it.
class LookTeamFace : public Component {
 public:
  FIELD(UITexture, doll);
  FIELD(Label, label_faceValue);
  FIELD(Label, label_addProperty);
  FIELD(UITexture, sprite_title);
  FIELD(Label, label_houseFaceValue);
  FIELD(Label, label_furintureFaceValue);
  FIELD(Label, label_clothFaceValue);
  FIELD(Label, label_colorFiveFaceValue);
  FIELD(Label, label_headFrameFaceValue);
  FIELD(Label, label_houseFacePutValue);
  FIELD(Label, label_petFaceValue);

  void Init();
  HANDLER(OnClickLookDollHouse);
  HANDLER(OnClickLookFurniture);
  HANDLER(OnClickLookFashion);
  HANDLER(OnClickLookGallery);
  HANDLER(OnClickLookDecoration);
};

// The levels of charm, with the title and the bonus that each brings.
class TitleInfor : public Component {
 public:
  FIELD(ScrollView, scrollView);
  FIELD(SceneObject, grid_face);
  FIELD(SceneObject, item_face);
  void UpdateCurInfo();

 private:
  Routine ScrollToPos();
};

// "4%": what a level of charm adds to experience.
std::string CharmBonus(int faceLevel);
