/*
 * Holds the parts of the level pop-up and its two entry points: Init starts the routine Fill,
 * which writes into the fields, and Close stops it.
 */
#pragma once
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TapArea.h"
#include "entities/OpenLevelDefine.h"
#include "entities/Player.h"
#include "ui/EasySmallController.h"

// The pop-up of a new player level, on the screen.
class TeamLevelUpView : public EasySmallView {
 public:
  FIELD(Label, levelFrom);
  FIELD(Label, levelTo);
  FIELD(Label, energyFrom);
  FIELD(Label, energyTo);
  // Fill sets its height by the number of features.
  FIELD(Sprite, spBg);
  FIELD(Transform, LevelUpPanel);
  // Hidden when no feature is left to list.
  FIELD(Transform, funcPanel);
  FIELD(Transform, grid);
  FIELD(Transform, row);
  FIELD(TapArea, maskBtn);

  void Init(const Rec<Player>& old, const Rec<Player>& player, Callback<> callBack);
  HANDLER(Close);

 private:
  Routine Fill(Rec<Player> old, Rec<Player> player, Callback<> callBack);
};
