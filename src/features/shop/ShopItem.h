#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "ui/PropItem.h"

// One offer of the mall.
class ShopItem : public Component {
 public:
  FIELD(Label, label_Name);
  FIELD(PropItem, propItem);
  FIELD(Label, buyNum);  // how many may still be bought
  FIELD(SceneObject, price);
  FIELD(Sprite, cost);
  FIELD(Label, lbCost);
  FIELD(SceneObject, tip);
  FIELD(Label, promotionLabel);
  FIELD(SceneObject, timeLeft);
  FIELD(Label, label_time);
  FIELD(SceneObject, haveGo);  // a garment that the player has already

  void Init(const Rec<Mall>& mall);
  HANDLER(OnClick);

 private:
  void ShowLimit();
  void ShowMark();
  void ShowTime();
  void CallBackByGoods(int count);
  Rec<Mall> mMall;
};
