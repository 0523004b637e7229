/*
 * Sets the terms for talking to a distribution channel: requests go out through virtual functions
 * whose default bodies do nothing, so without a real channel no answer follows, and results come
 * back to the listener.
 */
#pragma once
#include <string>

#include "boot/platform/Party.h"

class QuickSdkEvent;

// The distribution channel's own login, payment and exit. It answers through its listener, some frames later.
struct ChannelSdk : Party<ChannelSdk> {
  struct User {
    std::string name, uid, token;
  };
  struct Order {
    std::string goodsId, goodsName, goodsDesc, quantifier;
    int count = 0;
    std::string cpOrderId, callbackUrl, extrasParams;
    double price = 0, amount = 0;  // yuan
  };
  struct Role {
    std::string serverName, serverId, name, id, level, balance, vipLevel, party;
  };

  virtual void SetListener(QuickSdkEvent* listener) {}
  virtual void Init() {}
  virtual void Login() {}
  virtual void Logout() {}
  virtual void Pay(const Order& order, const Role& role) {}
  virtual void Exit() {}
  // While this is false, the back key shows the game's own question before calling Exit.
  virtual bool HasExitDialog() const { return false; }
  virtual int ChannelType() const { return 0; }
  virtual std::string UserId() const { return ""; }
};
