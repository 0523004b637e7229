#pragma once
#include <string>

// Conversations with the support, in the WeChat mini-game. They begin with a card that tells who writes.
class WxCustomerService {
 public:
  struct CustomerUserInfo {
    int64_t accountId = 0, playerId = 0;
    std::string serverId, serverName, name;
    int vipLevel = 0, level = 0;
    std::string ToString() const;
    static CustomerUserInfo Mine();
  };
  struct CustomerChargePara {
    int mallId = 0;
    std::string orderId;
    int count = 0;
    bool iosOrder = false;
    std::string ToString(const std::string& userInfo) const;
  };

  static void WeChatCustomerService();  // news
  static void WeChatCustomerServiceForHelp();
  static void WeChatCustomerServiceForStrong(const std::string& from);  // how to get stronger
  static void WeChatCustomerServiceForCharge(const CustomerChargePara& para);
  static void SetClipboard(const std::string& s);
  static void SetClipboardFail();

  // WeChat's own button to its game club; made once.
  static void CreateGameClubButton();
  static void ShowClubButton() {}
  static void HideClubButton() {}
};
