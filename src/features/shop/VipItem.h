/*
 * Declares the row that presents a VIP level and sells its gift.
 */
#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "net/List.h"
#include "ui/AwardStrip.h"

struct Vip;
struct VipConst;

// What one VIP level brings, and its gift, which can be bought once.
class VipItem : public Component {
 public:
  FIELD(Label, lbLeftTitle);
  FIELD(Label, lbRightTitle);
  FIELD(AwardStrip, gift);
  // All get the same currency icon, taken from the row's costType.
  FIELDS(Sprite, costIcons);
  FIELD(Label, oldPrice);
  FIELD(Label, curPrice);
  FIELD(Label, lbCondition);
  FIELD(Button, btnBuy);
  // Takes the place of btnBuy once the gift is bought; SetBought switches the two in opposite
  // directions.
  FIELD(SceneObject, bought);
  FIELD(SceneObject, grid);
  FIELD(SceneObject, line);

  void Init(const Rec<VipConst>& row, bool isGet);
  HANDLER(OnClickBuy);

 private:
  void CallBackReceiveGift(const List<Award>& awards, const Rec<Vip>& vip);
  void SetBought(bool isGet);
  // Read by SetBought and OnClickBuy, so Init has to run before either.
  Rec<VipConst> vipInfo;
};
