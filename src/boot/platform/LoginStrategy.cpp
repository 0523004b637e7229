/*
 * Turns logins, payments, clipboard text and reports into calls on the platform that the build is
 * for. Current picks one strategy from the settings and keeps it, and Init makes the scene object
 * that carries VqSDKController. For a channel that object must exist before Login or Pay, which
 * use it without checking for null. Created orders arrive at Pay from VqSDKController and go on to
 * an order dialog, the ActivityBridge, the channel's SDK or the store. A payment's outcome is no
 * return value: it comes later, through a callback or the receiver.
 */
#include "boot/platform/LoginStrategy.h"

#include "boot/account/LoginHelper.h"
#include "boot/BootHooks.h"
#include "boot/entry/ServerPartitionInfo.h"
#include "boot/platform/ActivityBridge.h"
#include "boot/platform/QuickSdkEvent.h"
#include "boot/platform/VqSDKController.h"
#include "boot/platform/WxCustomerService.h"
#include "engine/Settings.h"
#include "engine/Texts.h"
#include "engine/Window.h"
#include "entities/AliPayOrderInfo.h"
#include "entities/IBeiOrderInfo.h"
#include "entities/Mall.h"
#include "entities/OrderInfo.h"
#include "entities/Player.h"
#include "entities/PlayerExtra.h"
#include "entities/QqOrderInfo.h"
#include "entities/SmsOrderInfo.h"
#include "entities/WeiChatOrderInfo.h"
#include "state/Global.h"
#include "state/PersistInstance.h"
#include "state/UserInstance.h"
#include "ui/MessageController.h"
#include "ui/MsgToastController.h"
#include "ui/ScreenHooks.h"
#include "ui/UILoading.h"

namespace {
// Runs while the program's globals are set up. The comma expression exists to give the constant a
// value. The strategy is looked up when a level is raised, not here, so the settings are not read
// this early.
[[maybe_unused]] const bool registered =
    (ScreenHooks::levelRaised.Add([] { LoginStrategy::Current().csjUpdateLevel(); }), true);

void Bridge(const char* method, const std::vector<std::string>& arguments = {}) {
  ActivityBridge::Current().Call(method, arguments);
}
// Yuan to fen, as text: 6 becomes "600". Widening to 64 bits comes before the multiplication, so a
// large price can't overflow an int.
std::string Fen(int yuan) { return std::to_string(int64_t{yuan} * 100); }
}  // namespace

LoginStrategy& LoginStrategy::Current() {
  if (!Global->loginStrategy) {
    // Read once, at the first call; a later change of the setting has no effect while Global keeps
    // the strategy. An unknown or missing name gives the base class.
    const std::string chosen = Settings::Get("loginStrategy");
    if (chosen == "channel") Global->loginStrategy = New<ChannelStrategy>();
    else if (chosen == "ios") Global->loginStrategy = New<IosStrategy>();
    else Global->loginStrategy = New<LoginStrategy>();
  }
  return *Global->loginStrategy;
}

// The platform sends its messages to the object of this name.
void LoginStrategy::MakeReceiver(const char* name) {
  // A second call keeps the first receiver, under its first name, so Init can be repeated without
  // two objects hearing the same message.
  if (VqSDKController::ins()) return;
  auto receiver = SceneObject::Create(name);
  receiver->SurviveScenes();
  receiver->Add<VqSDKController>();
}

void LoginStrategy::Init() { MakeReceiver("Andorid_Manager"); }
void LoginStrategy::Login(const Ref<SceneObject>&) {}

// --- Payment

void LoginStrategy::Pay(const Rec<Mall>& mall, const Rec<OrderInfo>& order) {
  // The callback saved by RequestCreateOrder goes along; without a receiver an empty one takes its
  // place.
  auto receiver = VqSDKController::ins();
  Pay(mall, order, receiver ? receiver->Paid() : Callback<>());
}
void LoginStrategy::Pay(const Rec<Mall>& mall, const Rec<OrderInfo>& order, Callback<> callBack) {
  Toast("充值:" + Fen(mall->cost) + "分," + mall->name + ",1," + mall->name);
  if (auto receiver = VqSDKController::ins()) receiver->RecentOrderId = order->orderId;
  PersistInstance::RunNextFrame([callBack] { BootHooks::ShowOrderDialog(callBack); });
}
void LoginStrategy::Pay(const Rec<Mall>& mall, const Rec<SmsOrderInfo>& o) {
  // The payment type is whatever was last put on the receiver, and 0 when there is no receiver.
  const int payType = VqSDKController::ins() ? VqSDKController::ins()->payType : 0;
  Bridge("SMS_PurchaseById",
         {o->appOrderid, std::to_string(o->cpMallId), Fen(mall->cost), mall->name, std::to_string(payType)});
}
void LoginStrategy::payIBei(const Rec<Mall>&, const Rec<IBeiOrderInfo>& o) { Bridge("payIBei", {o->sign}); }
void LoginStrategy::payWCat(const Rec<Mall>&, const Rec<WeiChatOrderInfo>& o) {
  Bridge("payWeiChat", {o->appid, o->partnerId, o->prepayId, o->packageValue, o->nonceStr, o->timeStamp, o->sign});
}
void LoginStrategy::payAlipay(const Rec<Mall>&, const Rec<AliPayOrderInfo>& o) { Bridge("payAlipay", {o->sign}); }
void LoginStrategy::payQQpay(const Rec<Mall>&, const Rec<QqOrderInfo>& o) {
  // The other side reads these values by position, and the order differs from payWeiChat: here the
  // time stamp comes before the prepay id and the partner id after it.
  Bridge("payQQ", {o->appid, o->nonceStr, o->timeStamp, o->prepayId, o->partnerId, o->sign});
}

void LoginStrategy::ChargeSuccess(bool b, int mallId) {
  MessageController& box = Dialog();
  if (!b) return box.Show("未查询到订单信息");
  // An id that isn't in the player's list leaves mall null, and the message then says that the
  // payment went through without naming the goods.
  auto mall = UserInstance::instance->playerExtra->mallInfo.Find([&](auto& row) { return row->mallId == mallId; });
  box.Show(mall ? "您已成功购买" + mall->name : "充值成功");
}

// --- Reports and clipboard

void LoginStrategy::Report(const char* what) {
  // Other terminals and channels drop the report silently, so callers can report without checking
  // the build first.
  if (Global->terminal == "STD" && Global->publishChannel == "8888") Bridge(what);
}
void LoginStrategy::copy(const std::string& text) {
  // The text goes to all three places without asking which platform is running.
  Bridge("copyUrl", {text});
  WxCustomerService::SetClipboard(text);
  Window::SetClipboard(text);
}

// --- The channel's own way

void ChannelStrategy::Init() {
  MakeReceiver("New Game Object");
  // Needs the receiver from the line above. GetOrAdd keeps a repeated Init from adding a second
  // listener component.
  VqSDKController::ins()->Object().GetOrAdd<QuickSdkEvent>();
  // The receiver is checked at each call, but the SDK is started from here just once.
  if (std::exchange(isInit, true)) return;
  ChannelSdk::Current().Init();
}
void ChannelStrategy::Login(const Ref<SceneObject>& go) {
  if (go) go->SetActive(false);
  auto receiver = VqSDKController::ins();
  // If the SDK isn't ready, Init is asked again, even if an earlier request is still open. Two
  // successes don't log in twice, because onInitSuccess acts on the first change of isInitSuccess
  // only.
  if (receiver->isInitSuccess) return ChannelSdk::Current().Login();
  receiver->isFirst = false;  // it logs in as soon as it is ready
  ChannelSdk::Current().Init();
}

void ChannelStrategy::Pay(const Rec<Mall>& mall, const Rec<OrderInfo>& order) {
  VqSDKController::ins()->RecentOrderId = order->orderId;
  std::vector<std::string> content = Texts::Split(order->content, ",");  // count, quantifier, name, id
  // Pads a short text with empty fields, so the four reads below stay in range. "1,box,Gift,12"
  // gives count 1, quantifier "box", name "Gift" and id "12", while goodsDesc keeps the whole
  // text.
  content.resize(4);
  ChannelSdk::Order paid;
  paid.count = Texts::ToInt(content[0]), paid.quantifier = content[1];
  paid.goodsName = content[2], paid.goodsId = content[3], paid.goodsDesc = order->content;
  paid.cpOrderId = std::to_string(order->orderId);
  paid.callbackUrl = LoginHelper->payUrlInfo, paid.extrasParams = order->address;
  paid.price = Global->terminal == "QUICK" ? 0.1 : mall->cost;
  paid.amount = mall->cost;
  ChannelSdk::Current().Pay(paid, GetGameRoleInfo(*UserInstance::UserData()->player));
}
bool ChannelStrategy::CheckPayInit() const { return LoginHelper->payUrlInfo.empty(); }

// Needs a server to have been entered, since its name and id are read here. Numbers become text
// because Role holds nothing but strings; the balance is the player's diamonds.
ChannelSdk::Role ChannelStrategy::GetGameRoleInfo(const Player& player) const {
  return {.serverName = EnteredServer->name,
          .serverId = std::to_string(EnteredServer->id),
          .name = player.name,
          .id = std::to_string(player.playerId),
          .level = std::to_string(player.level),
          .balance = std::to_string(player.diamond),
          .vipLevel = std::to_string(player.vipLevel),
          .party = "无帮派"};
}
void ChannelStrategy::copy(const std::string& text) { Bridge("copyUrl", {text}); }

// --- The App Store's way

void IosStrategy::Init() { MakeReceiver("AppleManager"); }
// Neither argument is used here. The receipt comes back to the receiver's AppleCallBack, which has
// it verified.
void IosStrategy::Pay(const Rec<Mall>&, const Rec<OrderInfo>&) { UILoading::MaskBoxllider(); }
