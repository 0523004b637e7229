/*
 * Declares the screen that offers goods for money and shows the VIP levels, with a switch between
 * the two sides. ChargeItem looks this view up among its parents and opens or closes its panels
 * through the public handlers. Offers and VIP record arrive together in CallBackMallData, and a
 * tile needs both: its price from the one, the days left on a card from the other.
 */
#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"
#include "entities/Mall.h"
#include "entities/Vip.h"
#include "features/shop/ChargeAndVIPController.h"
#include "net/List.h"

class VipItem;

class ChargeAndVIPView : public EasyBaseView<ChargeAndVIPController> {
 public:
  // --- The header
  FIELD(Button, btnFirstCharge);
  FIELD(Button, btnSwitch);
  FIELD(ProgressBar, progress);
  FIELD(Label, lbProgress);
  FIELD(SceneObject, curMedal);
  FIELD(Label, curLevel);
  FIELD(Label, nextLevel);
  FIELD(Label, lbDescription);
  // --- What can be charged
  FIELD(SceneObject, chargePanel);
  FIELD(SceneObject, chargeGrid);
  FIELD(SceneObject, chargeItem);
  FIELD(SceneObject, monthCardPanel);
  FIELD(SceneObject, monthCardGrid);
  FIELD(SceneObject, monthCardItem);
  FIELD(SceneObject, donatePanel);
  FIELD(SceneObject, donateGrid);
  FIELD(SceneObject, donateItem);
  // --- The VIP levels
  FIELD(SceneObject, vipPanel);
  FIELD(SceneObject, vipPages);
  FIELD(SceneObject, vipItem);

  void InitView() override;
  void InitData() override;
  void Reload();
  HANDLER(OnClickSwitchVipAndCharge);
  HANDLER(OnClickFirstCharge);
  HANDLER(OnClickNext);
  HANDLER(OnClickPrevious);
  // ChargeItem::OnClickBuyBtn calls this too, so it must stay public: the month card's tile opens
  // a panel instead of placing an order.
  HANDLER(OpenBuyPanel);
  HANDLER(CloseBuyPanel);
  HANDLER(OpenDonatePanel);
  HANDLER(CloseDonatePanel);
  void ClickBack() override;
  void ClickHome() override;

 private:
  void CallBackMallData(const List<Mall>& malls, const Rec<Vip>& vip);
  void ShowHeader();
  void UpdateDesLabel();
  void ShowMalls();
  void FillMonthCards(const List<Mall>& malls);
  void FillDonations(const List<Mall>& malls);
  void ShowVip(int level);
  void SlideTo(int level, float from);
  void Slid();
  Ref<SceneObject> AddPage(int level);

  // PanelType is nested in the controller, so that header must be included in full. Starting at
  // VIP means that the charge side shows first.
  ChargeAndVIPController::PanelType curPanl = ChargeAndVIPController::VIP;  // the one that the switch shows next
  Rec<Vip> myVip;
  List<Mall> mMallInfo;
  int curIndex = 1;  // the level that shows
  Ref<SceneObject> oldVipItem, newVipItem;
  bool isMoving = false, isGetMonthData = false, isGetDonateData = false;
};
