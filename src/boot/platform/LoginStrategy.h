#pragma once
#include <string>

#include "boot/platform/ChannelSdk.h"
#include "engine/Callback.h"
#include "engine/SceneObject.h"

struct AliPayOrderInfo;
struct IBeiOrderInfo;
struct Mall;
struct OrderInfo;
struct Player;
struct QqOrderInfo;
struct SmsOrderInfo;
struct WeiChatOrderInfo;

// How this build logs in, pays, copies and reports: the one way to the platform that it was made for.
//   LoginStrategy::Current().Pay(mall, order);
// The base is a build without a channel. The setting "loginStrategy" chooses another one.
class LoginStrategy : public Counted {
 public:
  static LoginStrategy& Current();

  virtual void Init();                             // makes the receiver of the platform's messages
  virtual void Login(const Ref<SceneObject>& go);  // the panel's login group, which a channel's own login replaces
  virtual void ReLogin() {}

  virtual void Pay(const Rec<Mall>& mall, const Rec<OrderInfo>& order);
  virtual void Pay(const Rec<Mall>& mall, const Rec<OrderInfo>& order, Callback<> callBack);
  virtual void Pay(const Rec<Mall>& mall, const Rec<SmsOrderInfo>& order);
  virtual void payIBei(const Rec<Mall>& mall, const Rec<IBeiOrderInfo>& order);
  virtual void payWCat(const Rec<Mall>& mall, const Rec<WeiChatOrderInfo>& order);
  virtual void payAlipay(const Rec<Mall>& mall, const Rec<AliPayOrderInfo>& order);
  virtual void payQQpay(const Rec<Mall>& mall, const Rec<QqOrderInfo>& order);
  virtual bool CheckPayInit() const { return true; }
  virtual void InitStore() {}
  virtual void PayCallBack() {}
  static void ChargeSuccess(bool b, int mallId);  // tells the player how an order went

  virtual ChannelSdk::Role GetGameRoleInfo(const Player& player) const { return {}; }
  virtual void copy(const std::string& text);

  // Reports of where a player came from and how far he got.
  void csjRegister() { Report("csjRegister"); }
  void csjCreateGameRole() { Report("csjCreateGameRole"); }
  void csjLogin() { Report("csjLogin"); }
  void csjUpdateLevel() { Report("csjUpdateLevel"); }
  void csjQuest() { Report("csjQuest"); }
  void csjPurchase() { Report("csjPurchase"); }
  void csjPlayAd() { Report("csjPlayAd"); }

 protected:
  static void MakeReceiver(const char* name);

 private:
  static void Report(const char* what);
};

// A build for a distribution channel: its SDK logs in and takes payments.
class ChannelStrategy : public LoginStrategy {
 public:
  using LoginStrategy::Pay;
  void Init() override;
  void Login(const Ref<SceneObject>& go) override;
  void ReLogin() override { ChannelSdk::Current().Login(); }
  void Pay(const Rec<Mall>& mall, const Rec<OrderInfo>& order) override;
  bool CheckPayInit() const override;
  ChannelSdk::Role GetGameRoleInfo(const Player& player) const override;
  void copy(const std::string& text) override;

 private:
  bool isInit = false;
};

class IosStrategy : public LoginStrategy {
 public:
  using LoginStrategy::Pay;
  void Init() override;
  void Pay(const Rec<Mall>& mall, const Rec<OrderInfo>& order) override;  // the store answers the receiver
  void copy(const std::string& text) override {}
};
