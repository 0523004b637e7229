/*
 * Carries purchases, advertisements and the back key between the game and the platform.
 * RequestCreateOrder stores the goods and the callback, has the server create an order and passes
 * it to the login strategy; a platform message or the order dialog later leads to the stored
 * callback. Watched advertisements go either to one of two screens or through a server record to
 * the reward for their kind. The shared state is one purchase and one advertisement at a time, so
 * a new one replaces what the last one left.
 */
#include "boot/platform/VqSDKController.h"

#include "boot/account/AccountService.h"
#include "boot/account/AntiAddictionMgr.h"
#include "boot/BootHooks.h"
#include "boot/platform/ActivityBridge.h"
#include "boot/platform/ChannelSdk.h"
#include "boot/platform/LoginStrategy.h"
#include "engine/Input.h"
#include "engine/Template.h"
#include "engine/Texts.h"
#include "engine/Window.h"
#include "entities/Award.h"
#include "entities/PlayerExtra.h"
#include "requests/ReqAd.h"
#include "requests/ReqOrder.h"
#include "state/Global.h"
#include "state/UserInstance.h"
#include "ui/Awards.h"
#include "ui/MessageController.h"
#include "ui/MsgToastController.h"
#include "ui/ScreenNamed.h"
#include "ui/UILoading.h"

COMPONENT(VqSDKController);

// Filled by Awake, so ins() is null until the component has been added to an object.
static PerRun<Ref<VqSDKController>> receiver;
Ref<VqSDKController> VqSDKController::ins() { return *receiver; }
void VqSDKController::Awake() { *receiver = this; }

void VqSDKController::Update() {
  if (!nextFrameDo.empty()) {
    // Taken out of the queue before it runs, so the action may itself call DoNextFrame. Two
    // actions queued together run in two successive updates.
    Callback<> next = std::move(nextFrameDo.front());
    nextFrameDo.pop_front();
    next();
  }
  if (ActivityBridge::Current().IsAndroid() && Input::KeyPressed(Input::Key::Back)) BackKey();
}

void VqSDKController::BackKey() {
  auto ask = [](Callback<> leave) {
    Dialog().ShowPro("提示", "确认退出游戏？", leave, {}, "确定", "取消", MessageController::kStays);
  };
  // An SDK with its own exit dialog is called directly, otherwise the player would be asked twice.
  // Before the SDK is ready only the terminal "STD" reacts; elsewhere the key does nothing.
  if (isInitSuccess && ChannelSdk::Current().HasExitDialog()) ChannelSdk::Current().Exit();
  else if (isInitSuccess) ask([] { ChannelSdk::Current().Exit(); });
  else if (Global->terminal == "STD") ask([] { Window::Close(); });
}

// --- Buying

void VqSDKController::RequestCreateOrder(const Rec<Mall>& mall, int mallId, int rmb, const std::string& extral,
                                         Callback<> paid) {
  const AntiAddictionMgr& minors = AntiAddictionMgr::instance();
  const bool isProtected = UserInstance::instance->playerExtra->isOpenChildProtect;
  // Stops before an order exists, and paid is not called.
  if (isProtected && minors.antiAddictionInfo.IsVerified() && !minors.isConsumable(rmb)) return;
  // This way passes goods and callback straight on, so _mall and callback keep their earlier
  // values.
  if (Global->customType == "brisko") return BootHooks::ChoosePayment(mall, extral, paid);
  // Kept because the server's answer brings the order alone; CreateOrderCallback and Paid read
  // these two later.
  _mall = mall, callback = paid;
  ReqOrder().CreateOrder(On(this, &VqSDKController::CreateOrderCallback), Global->payMode, mallId,
                         Global->publishChannel, extral);
}
void VqSDKController::CreateOrderCallback(const Rec<OrderInfo>& order) { LoginStrategy::Current().Pay(_mall, order); }

void VqSDKController::AppleCallBack(const UiEvent& e) { StartRoutine(VerifyReceipt(std::string(e.text))); }
Routine VqSDKController::VerifyReceipt(std::string receipt) {
  // The word "Sandbox" anywhere in the receipt marks a test purchase, sent as "1". The search must
  // use the raw text, before it is turned into Base64.
  const bool sandBox = receipt.find("Sandbox") != receipt.npos;
  auto request = AccountService::Post(
      {{"encodedReceipt", Texts::ToBase64(receipt)}, {"extras_params", orderInfo}, {"sandBox", sandBox ? "1" : "0"}},
      "applePay/quick.do");
  while (!request->Done()) co_await NextFrame();
  // Closed before the check for errors, so a failed verification doesn't leave the loading screen
  // up. In that case the purchase callback isn't called.
  UILoading::Close(UILoading::REQUESTING);
  if (!AccountService::Error(*request).empty()) co_return;
  Toast("充值成功");
  callback();
}

void VqSDKController::iBeiPayCallback(const UiEvent& e) {
  if (e.text != "1") return Toast("支付失败");
  Dialog().Show("充值成功");
  callback();
}

// --- The device

void VqSDKController::GetPhondData(const UiEvent& e) {
  const auto parts = Texts::Split(e.text, "*");
  // With fewer than three parts all three fields keep their old values; "a*b*c" sets them to a, b
  // and c.
  if (parts.size() >= 3) IMEI = parts[0], IMSI = parts[1], ICCID = parts[2];
}
void VqSDKController::InitData(const UiEvent& e) { imei = e.text; }
void VqSDKController::CloseLoading() { UILoading::Close(UILoading::REQUESTING); }
void VqSDKController::SetFPS() {}

// --- Advertisements

AdRewards& AllAdRewards() {
  // Made at the first call, because AdReward runs while other files' globals are being set up, in
  // an order that isn't fixed between files.
  static AdRewards rewards;
  return rewards;
}

void NoAd::PlayRewardAd() {
  if (auto receiver = VqSDKController::ins()) receiver->onCompleteSeeAd();
}

namespace {
bool IsAdScreen(int type) { return type == 0 || type == -1; }
void initADView() { ScreenNamed(Ad->type == 0 ? "ADController" : "TurntableController").Open(); }
void RecordView() { ReqAd().RecordPlayerAdRecord(&VqSDKController::CallBackRecord); }
}  // namespace

void VqSDKController::onCompleteSeeAd() {
  // Clears the mark as it reads it, so a second report of the same advertisement gives nothing.
  // Whoever starts one must set the mark first.
  if (!std::exchange(Ad->IsClickAD, false)) return;
  LoginStrategy::Current().csjPurchase();
  IsAdScreen(Ad->type) ? initADView() : RecordView();
}
void VqSDKController::SeeAdSuccessFoIos() { RecordView(); }
void VqSDKController::onADError() { IsAdScreen(Ad->type) ? initADView() : Toast("观看过于频繁，请稍后再进行观看"); }

void VqSDKController::CallBackRecord(int64_t recordId) {
  const auto claim = AllAdRewards().find(Ad->type);
  if (claim != AllAdRewards().end()) return claim->second(recordId, Ad->giftId);
  ReqAd().GetSeeAdSuccessAward([](const Rec<Award>& award) { ShowAwards({award}); }, static_cast<int32_t>(recordId),
                               Ad->type);
}
