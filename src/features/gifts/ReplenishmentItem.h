#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "ui/AwardStrip.h"

struct Mall;

// One part of what somebody missed. Most is free, or for sharing the game where that is possible; the rest is for who has
// the make-up card. Its looks: UIPrefab/Replenishment/Item.
class ReplenishmentItem : public Component {
 public:
  FIELD(AwardStrip, grid);
  FIELD(Button, GetButton);
  FIELD(SceneObject, Getted);
  FIELD(Button, BuyButton);
  FIELD(Label, CardDes);
  FIELD(SceneObject, adSprite);

  // `state` is a claim state of PlayerSecondAward.
  void Init(const std::string& award, int state, Callback<> claim);
  // With the days that are left of his card, below 0 none, and where it is sold.
  void InitAll(const std::string& award, int state, int days, const Rec<Mall>& mall, Callback<> claim, Callback<> paid);
  bool CanBeTaken() const { return GetButton->Object().ActiveSelf(); }
  void SetTaken();

 private:
  void Show(const std::string& award, bool taken, bool canTake, Callback<> claim);
};
