/*
 * Carries the channel SDK's answers into the game: Awake registers the component as listener, and
 * each later event moves login, payment or exit one step on.
 */
#pragma once
#include "boot/account/AccountBaseModel.h"
#include "boot/account/AccountService.h"
#include "boot/platform/ChannelSdk.h"
#include "engine/Component.h"

// Hears the channel's SDK, in builds for a channel.
class QuickSdkEvent : public Component {
 public:
  void Awake() override { ChannelSdk::Current().SetListener(this); }

  void onInitSuccess();
  void onInitFailed();
  void onLoginSuccess(const ChannelSdk::User& user);
  void onLoginFailed();
  void onLogoutSuccess();
  void onLogoutFailed() {}
  void onPaySuccess();
  void onPayFailed();
  void onPayCancel();
  void onExitSuccess();
  void onExitFailed() {}

 private:
  void InitAgain();
  // Takes its arguments by value because the coroutine outlives the call that starts it.
  Routine EnterAccount(AccountService::Form form, Rec<AccountBaseModel> model);
};
