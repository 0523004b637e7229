#pragma once
#include "engine/Field.h"
#include "engine/ui/Arrangement.h"
#include "engine/ui/Toggle.h"
#include "entities/DecorationConf.h"

// Chooses the hub's background or the frame around the player's head, and buys new ones.
class DecorationPanel : public Component {
 public:
  enum Kind { HeadFrame, Background };  // as the server calls them
  FIELD(Table, list);
  FIELD(SceneObject, grid_get);
  FIELD(SceneObject, grid_lock);
  FIELD(SceneObject, item);
  FIELDS(Toggle, advanced);  // how much of the stage shows

  void Show(Kind kind);
  static std::string PictureOf(int id);
  HANDLER(OnClickMod, const UiEvent& e);

 private:
  void Fill();
  int Worn() const;
  void OnClickChangeBg(int id);
  void ChangeBgResult(int id);
  void OnClickBuyBg(const Rec<DecorationConf>& row);
  void BuyByDiamond(const Rec<DecorationConf>& row);
  Kind kind = Background;
};
