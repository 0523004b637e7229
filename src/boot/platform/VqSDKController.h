#pragma once
#include <deque>
#include <string>

#include "boot/platform/IAd.h"
#include "engine/Component.h"
#include "engine/Field.h"

struct Mall;
struct OrderInfo;

// Receives what the platform reports, by name, and is the one way to buy anything with money. It lives as long as the
// program.
//   VqSDKController::ins()->RequestCreateOrder(mall, mall->mallId, mall->cost, "", On(this, &ShopView::Load));
class VqSDKController : public Component {
 public:
  static Ref<VqSDKController> ins();  // none before the login strategy has made it

  int64_t RecentOrderId = 0;   // the order that was handed to a payment last
  bool isInitSuccess = false;  // the channel's SDK is ready
  bool isFirst = true;         // nobody has asked for a login before that
  std::string imei = "ios", IMEI, IMSI, ICCID;
  std::string orderInfo;  // goes with a store's receipt
  int payType = 0;        // of a payment by text message

  // Buys a thing that the server prices by its id, for so many yuan. The extra text tells the server what to deliver;
  // the callback comes after a confirmed purchase.
  void RequestCreateOrder(const Rec<Mall>& mall, int mallId, int rmb, const std::string& extral, Callback<> callback);
  const Rec<Mall>& GetMall() const { return _mall; }  // of the purchase in progress
  const Callback<>& Paid() const { return callback; }

  // What a platform's callback brings is done in a later frame: one thing in each, in order.
  void DoNextFrame(Callback<> action) { nextFrameDo.push_back(std::move(action)); }

  // --- By name, from the platform
  HANDLER(AppleCallBack, const UiEvent& e);    // the store's receipt
  HANDLER(iBeiPayCallback, const UiEvent& e);  // "1": paid
  HANDLER(GetPhondData, const UiEvent& e);     // "IMEI*IMSI*ICCID"
  HANDLER(InitData, const UiEvent& e);         // the device's id
  HANDLER(CloseLoading);
  HANDLER(SetFPS);
  HANDLER(onCompleteSeeAd);  // an advertisement was watched to its end
  HANDLER(SeeAdSuccessFoIos);
  HANDLER(onADError);  // it could not be shown

  // Claims what the advertisement was watched for, with the record of it.
  static void CallBackRecord(int64_t recordId);

  void Awake() override;
  void Update() override;

 private:
  void CreateOrderCallback(const Rec<OrderInfo>& order);
  Routine VerifyReceipt(std::string receipt);
  void BackKey();
  Rec<Mall> _mall;
  Callback<> callback;
  std::deque<Callback<>> nextFrameDo;
};
