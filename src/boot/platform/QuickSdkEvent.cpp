#include "boot/platform/QuickSdkEvent.h"

#include "boot/account/LoginHelper.h"
#include "boot/account/RegisterManger.h"
#include "boot/BootHooks.h"
#include "boot/platform/LoginStrategy.h"
#include "boot/platform/VqSDKController.h"
#include "engine/Template.h"
#include "engine/Window.h"
#include "state/Global.h"
#include "ui/MessageController.h"
#include "ui/MsgToastController.h"
#include "ui/ScreenHooks.h"
#include "ui/UIManager.h"

COMPONENT(QuickSdkEvent);

static constexpr float kInitAgain = 1;  // seconds: an SDK that fails at once must not be asked without end

// --- Start and login

void QuickSdkEvent::onInitSuccess() {
  ChannelSdk::Current().SetListener(this);
  auto receiver = VqSDKController::ins();
  const bool wasReady = std::exchange(receiver->isInitSuccess, true);
  if (!wasReady && !receiver->isFirst) LoginStrategy::Current().ReLogin();
}
void QuickSdkEvent::onInitFailed() { Invoke(&QuickSdkEvent::InitAgain, kInitAgain); }
void QuickSdkEvent::InitAgain() { ChannelSdk::Current().Init(); }

void QuickSdkEvent::onLoginSuccess(const ChannelSdk::User& user) {
  const std::string channel = std::to_string(ChannelSdk::Current().ChannelType());
  const Json login = {{"userName", user.name}, {"uid", user.uid},
                      {"token", user.token},   {"channelCode", channel},
                      {"productCode", ""},     {"channelUid", ChannelSdk::Current().UserId()},
                      {"customParams", ""},    {"channelLabel", channel}};
  LoginHelper->isChannelAccountLogin = true;
  if (!UIManager::NotAlreadyEnterGame()) UIManager::BackMainMenuAfter();
  auto model = New<AccountBaseModel>();
  AccountState::Begin(*this, EnterAccount(RegisterManger::GetVqWWWFormData(login, *model), model));
}

// A login that the account service refuses, or that does not reach it, leads back to the channel's own: behind the
// message there is nothing else to press.
Routine QuickSdkEvent::EnterAccount(AccountService::Form form, Rec<AccountBaseModel> model) {
  co_await AccountState::WaitForLogin(std::move(form), model);
  if (LoginHelper->currentAccountModel == model) co_return;
  LoginHelper->isChannelAccountLogin = false;
  co_await Until([] { return !Dialog().IsOpen(); });
  LoginStrategy::Current().ReLogin();
}

void QuickSdkEvent::onLoginFailed() {
  LoginHelper->isChannelAccountLogin = false;
  if (Global->publishChannel == "15") return Window::Close();
  Dialog().ShowPro(
      "提示", "确认退出游戏？", [] { ChannelSdk::Current().Exit(); }, [] { ChannelSdk::Current().Login(); }, "确定",
      "取消", MessageController::kStays);
}

// --- Payment: what follows shows in a later frame

void QuickSdkEvent::onPaySuccess() {
  VqSDKController::ins()->DoNextFrame([] { BootHooks::ShowOrderDialog(VqSDKController::ins()->Paid()); });
}
void QuickSdkEvent::onPayFailed() {
  VqSDKController::ins()->DoNextFrame([] {});
}
void QuickSdkEvent::onPayCancel() {
  VqSDKController::ins()->DoNextFrame([] { Toast("支付取消"); });
}

// --- Logout and exit

void QuickSdkEvent::onLogoutSuccess() {
  LoginHelper->isChannelAccountLogin = false;
  if (UIManager::getCurrUIController()) UIManager::QuickBackMainOK();
}
void QuickSdkEvent::onExitSuccess() { Window::Close(); }

// Leaving the game leaves the channel's account as well: the SDK answers by onLogoutSuccess.
[[maybe_unused]] static const bool registered = ScreenHooks::channelLogout.Set([] {
  if (!VqSDKController::ins() || !VqSDKController::ins()->Get<QuickSdkEvent>()) return false;
  ChannelSdk::Current().Logout();
  return true;
});
