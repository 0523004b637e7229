/*
 * Lets the player pick a way to pay for an offer and starts that payment. Show loads the window
 * and init fills it with the offer and the extra text. The WeChat, Alipay and QQ buttons go
 * through Pay, which has the server create an order, hands it to the current LoginStrategy and
 * closes the window. The scan button creates an order too, but keeps the window open and shows the
 * order number in a panel.
 */
#include "boot/BootHooks.h"
#include "boot/platform/LoginStrategy.h"
#include "engine/Texts.h"
#include "engine/ui/Label.h"
#include "entities/AliPayOrderInfo.h"
#include "entities/H5OrderInfo.h"
#include "entities/Mall.h"
#include "entities/QqOrderInfo.h"
#include "entities/WeiChatOrderInfo.h"
#include "features/shop/MessagerRechargeController.h"
#include "net/session/SessionHooks.h"
#include "requests/ReqOrder.h"
#include "state/Global.h"
#include "state/GlobalManager.h"
#include "ui/MsgToastController.h"

class MessagerRechargeView : public EasySmallView {
 public:
  FIELD(Label, lbOffer);
  FIELD(SceneObject, qrPanel);
  FIELD(Label, lbScan);

  void init(const Rec<Mall>& mall, const std::string& extra);
  HANDLER(onClickWeChatRecharge);
  HANDLER(onClickAlipayRecharge);
  HANDLER(onClickQQRecharge);
  HANDLER(onClickScanRecharge);
  HANDLER(HidePanelScan);
  HANDLER(DoClose);

 private:
  // The arguments after the callback are, as Pay passes them, the pay mode, the offer's id, the
  // device id and the extra text.
  template <class Order>
  using Create = void (ReqOrder::*)(Callback<Rec<Order>>, int, int, const std::string&, const std::string&);
  // Sharing Order between both aliases lets the compiler reject a pair in which one kind of order
  // would go to another kind's payment method.
  template <class Order>
  using PayBy = void (LoginStrategy::*)(const Rec<Mall>&, const Rec<Order>&);
  template <class Order>
  void Pay(Create<Order> create, PayBy<Order> pay, const char* failed);
  void ShowScan(const Rec<H5OrderInfo>& order);

  Rec<Mall> mall;
  std::string extra;
};
POPUP(MessagerRechargeView, AppearEffect(SHRINK, 0.25f, 1.1f, true));

namespace {
[[maybe_unused]] const bool registered =
    BootHooks::ChoosePayment.Set([](const Rec<Mall>& mall, const std::string& extra, Callback<>) {
      GlobalManager::instance->messagerRechargeController->Show(mall, extra);  // what was bought comes as a push
    });
}  // namespace

// A window that is still there is destroyed first, so the dialog does not show twice. The new one
// is filled by init before ShowWindow.
void MessagerRechargeController::Show(const Rec<Mall>& mall, const std::string& extra) {
  if (goView) goView->Object().Destroy();
  CreateViewAysc("Common/Prefab_Messager_Recharge", [this, mall, extra](Ref<MessagerRechargeView> view) {
    view->init(mall, extra);
    ShowWindow();
  });
}

// A null offer is accepted: the label stays empty and the pay buttons answer with their failure
// text. With a cost of 6 the label reads the name, two blanks and ￥6.
void MessagerRechargeView::init(const Rec<Mall>& offer, const std::string& text) {
  mall = offer, extra = text;
  lbOffer->SetText(mall ? fmt::format("{}  ￥{}", mall->name, mall->cost) : "");
  // The charge refresh closes this dialog, whichever way of paying was chosen.
  SessionHooks::RefreshChargeScreens.Add(On(this, &MessagerRechargeView::DoClose));
}

// The server makes an order of that kind, the platform takes the payment.
template <class Order>
void MessagerRechargeView::Pay(Create<Order> create, PayBy<Order> pay, const char* failed) {
  // The offer's id is read below, so a null offer has to stop here.
  if (!mall) return Toast(failed);
  // Runs when the server has made the order. The payment is started before the window closes, as
  // it still reads the view's mall.
  auto handOver = [this, pay](const Rec<Order>& order) {
    (LoginStrategy::Current().*pay)(mall, order);
    DoClose();
  };
  ReqOrder request;
  (request.*create)(On(this, handOver), Global->payMode, mall->mallId, Global->DeviceId, extra);
}
void MessagerRechargeView::onClickWeChatRecharge() {
  Pay<WeiChatOrderInfo>(&ReqOrder::CreateWeiChatOrder, &LoginStrategy::payWCat, "微信支付失败！");
}
void MessagerRechargeView::onClickAlipayRecharge() {
  Pay<AliPayOrderInfo>(&ReqOrder::CreateAliPayOrder, &LoginStrategy::payAlipay, "支付宝支付失败！");
}
void MessagerRechargeView::onClickQQRecharge() {
  Pay<QqOrderInfo>(&ReqOrder::CreateQQOrder, &LoginStrategy::payQQpay, "QQ支付失败！");
}

// Does not use Pay, since no LoginStrategy method takes over here and the window must stay open
// for the panel.
void MessagerRechargeView::onClickScanRecharge() {
  if (!mall) return Toast("微信支付失败！");
  ReqOrder().CreateMidasOrder(On(this, &MessagerRechargeView::ShowScan), Global->payMode, mall->mallId,
                              Global->DeviceId, extra);
}
void MessagerRechargeView::ShowScan(const Rec<H5OrderInfo>& order) {
  qrPanel->SetActive(true);
  lbScan->SetText(fmt::format("订单号：{}", order->localOrderId));
}
// Hides just the panel. The dialog stays, and nothing is sent to the server about the order.
void MessagerRechargeView::HidePanelScan() { qrPanel->SetActive(false); }

void MessagerRechargeView::DoClose() { CloseWindow(); }
