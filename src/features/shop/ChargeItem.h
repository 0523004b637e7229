#pragma once
#include "engine/ui/Label.h"
#include "engine/ui/UITexture.h"

struct Mall;
struct Vip;
class ChargeAndVIPView;

// An offer for money: diamonds, a card, a month of one, or a tip for the makers.
class ChargeItem : public Component {
 public:
  FIELD(Label, title);
  FIELD(UITexture, icon);
  FIELD(SceneObject, spTip);  // the mark of what is recommended
  FIELD(Label, description);
  FIELD(Label, lbCost);
  FIELD(SceneObject, discountMark);
  FIELD(Label, discount);

  void Init(const Rec<Mall>& mall, const Vip& vip);
  void InitMonthCard(const Rec<Mall>& mall);
  void InitDonateCard(const Rec<Mall>& mall);
  HANDLER(OnClickBuyBtn);

  static bool IsOffered(const Mall& mall, const Vip& vip);      // the lifetime card is, once
  static int GetCardHaveDay(const Mall& mall, const Vip& vip);  // whole days left

 private:
  void Describe(const std::string& text);
  void ShowCard(const Vip& vip);
  Rec<Mall> mMall;
  int monthHaveDay = 0;
};
