/*
 * Opens support chats in WeChat and places the game club's button. The four chat methods choose
 * session, path, title and picture and hand them to Talk; help and charge first pack account and
 * player into one line of text. The callbacks only log, so callers learn nothing of how a chat
 * went.
 */
#include "boot/platform/WxCustomerService.h"

#include <fmt/format.h>

#include "boot/account/AccountModel.h"
#include "boot/platform/WxLogin.h"
#include "engine/draw/Screen.h"
#include "engine/Settings.h"
#include "entities/Player.h"
#include "net/Log.h"
#include "state/DateTime.h"
#include "state/UserInstance.h"
#include "ui/MsgToastController.h"

namespace {
constexpr const char *kSupport = "common/img/gm.png", *kGoods = "common/img/mall/{}.png";

void Talk(const std::string& session, const std::string& path, const std::string& title, const std::string& image) {
  WeChat::Current().OpenCustomerService(
      {session, title, path, Settings::Get("customerImages") + image},
      [](const WeChat::Returned& result) {
        Log::i(result.path);
        for (auto& [key, value] : result.query) Log::i("Query--> " + key + ":" + value);
      },
      [] { Log::i("OnCustomerServiceOpen"); });
}

// As web forms write it.
std::string FormText(const std::string& text) {
  // Goes byte by byte, so a UTF-8 character of three bytes becomes three escapes; "A b," gives
  // "A+b%2C".
  std::string out;
  for (char c : text) {
    // Without the cast a byte above 127 could reach isalnum as a negative number, which it does
    // not accept.
    if (std::isalnum(static_cast<unsigned char>(c)) || std::string_view("-_.!*()").find(c) != std::string_view::npos)
      out += c;
    else if (c == ' ') out += '+';
    else out += fmt::format("%{:02X}", static_cast<unsigned char>(c));
  }
  return out;
}
}  // namespace

// Account and player must be loaded by now: both are dereferenced.
WxCustomerService::CustomerUserInfo WxCustomerService::CustomerUserInfo::Mine() {
  auto account = AccountModel::load();
  const Player& me = *UserInstance::UserData()->player;
  return {account->accountId, me.playerId, account->serverId, account->serverName, me.name, me.vipLevel, me.level};
}
// Both names are escaped, so that a comma or semicolon in them cannot shift the fields.
std::string WxCustomerService::CustomerUserInfo::ToString() const {
  return fmt::format("{},{},{},{},{},{},{}", accountId, playerId, serverId, FormText(serverName), FormText(name),
                     vipLevel, level);
}
std::string WxCustomerService::CustomerChargePara::ToString(const std::string& userInfo) const {
  return fmt::format("{};{};{};{};{}", userInfo, mallId, orderId, count, iosOrder ? "True" : "False");
}

void WxCustomerService::WeChatCustomerService() {
  Talk("homepage", "homepage" + DateTime::Device().Format("yyyy-MM-dd_HH:mm:ss"), "获取游戏最新资讯", kSupport);
}
void WxCustomerService::WeChatCustomerServiceForHelp() {
  Talk("gamehelp", CustomerUserInfo::Mine().ToString(), "客服", kSupport);
}
void WxCustomerService::WeChatCustomerServiceForStrong(const std::string& from) {
  Talk("gamestrong," + from, from, "客服", kSupport);
}
void WxCustomerService::WeChatCustomerServiceForCharge(const CustomerChargePara& para) {
  // Session and path carry the same text; the mallId also picks the picture, 12 giving
  // common/img/mall/12.png.
  const std::string text = para.ToString(CustomerUserInfo::Mine().ToString());
  Talk("gamecharge;" + text, text, "我要充值", fmt::format(fmt::runtime(kGoods), para.mallId));
}

void WxCustomerService::SetClipboard(const std::string& s) { WeChat::Current().SetClipboard(s); }
void WxCustomerService::SetClipboardFail() { Toast("操作失败，请检查相关的权限设置"); }

void WxCustomerService::CreateGameClubButton() {
  static PerRun<bool> made;
  // Holds what CreateClubButton answered, so after a false one the next call tries again.
  if (*made) return;
  auto [width, height] = WxLogin::ScreenInfo();
  if (!width) width = Screen::Width();
  if (!height) height = Screen::Height();
  // The width beyond 16:9. At 2400 x 1080 it is 480, so left becomes 240 + 240 = 480 and top 334;
  // on narrower screens max keeps the extra at 0.
  const int wider = static_cast<int>(width - height * 1920. / 1080);
  WeChat::ClubButton button;
  button.left = static_cast<int>(width * 0.1 + std::max(0, wider / 2));
  button.top = static_cast<int>(height * 0.31);
  *made = WeChat::Current().CreateClubButton(button);
}
