#pragma once
#include "engine/ui/Button.h"
#include "features/shop/DisplayAwardPanel.h"
#include "features/shop/DrawPool.h"
#include "features/shop/TenLuckyDrawController.h"
#include "net/List.h"
#include "ui/Guard.h"

struct MagicShopNew;

// The pools (TenLuckyDrawView.cpp), and the reveal of what was drawn (DrawReveal.cpp).
class TenLuckyDrawView : public EasyBaseView<TenLuckyDrawController> {
 public:
  // --- The pools
  FIELD(SceneObject, buyPanel);
  FIELD(DrawPool, green);
  FIELD(DrawPool, blue);
  FIELD(Label, blueNum);  // how many draws it is to the next character
  FIELD(SceneObject, promotion);
  FIELD(Label, rightLabelPromotion);
  FIELD(DisplayAwardPanel, panel_disPlayAward);
  FIELDS(SceneObject, skipAnimIndicator);  // on both panels
  // --- The reveal
  FIELD(SceneObject, showPanel);
  FIELD(SceneObject, getNewPropTitle);
  FIELD(SceneObject, grid);
  FIELD(SceneObject, propsItem);
  FIELD(Label, gemLabel);
  FIELD(SceneObject, buyAgain);
  FIELD(TenLuckyDrawButton, again);
  FIELD(SceneObject, shareBuyOnce);
  FIELD(SceneObject, leave);

  void InitView() override;
  void JoinGuide();
  void GetMagicShopNewInfo(const Rec<MagicShopNew>& ms);
  void BuyNew(int buyWay, int pickPoolId, int buyCount);
  HANDLER(OnClickDraw, const UiEvent& e);
  HANDLER(OnClick_Green);
  HANDLER(OnClick_Blue);
  HANDLER(ToggleSkipAnim);
  HANDLER(OnDisplayAwardButtonClick);

  void BuyCallBack(const List<Award>& awards);  // reveals them
  HANDLER(OnClick_BuyAgain);
  HANDLER(OnClick_Leave);
  HANDLER(OnClick_ShareBuyOnce);

 private:
  void Toggle(DrawPool& pool, DrawPool& other);
  void ShowPromotion();
  void SetRedPoint();
  void OfferSharing();
  void CountShare();
  int DrawKind() const;  // by the constants of MagicShopNew

  bool SkipAnim() const { return skipAnimIndicator[0]->ActiveSelf(); }
  void ShowPanel(bool reveals);
  Routine Reveal();
  Ref<SceneObject> ShowCard(int index);
  void ShowRole(const Award& award);
  void RevealIsOver();
  void FullOver();
  void OfferPackage();
  void ClaimShared();
  void LeaveCallBack(const Rec<MagicShopNew>& ms);

  Guard isClick{1.5};  // a draw was just sent
  int buyWay = 0, pickPoolId = 0, buyCount = 0;
  int beforeFaceLevel = 0;
  List<Award> awardList;
  int index = 0;  // the next one to reveal
  bool hasRole = false, isShare = false;
};
