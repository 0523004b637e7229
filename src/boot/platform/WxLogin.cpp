/*
 * Gets the login code, the device's data and the share card from WeChat and the account service.
 * One record per run holds the device; LoadSystemInfo fills it through callbacks, so callers have
 * to see Done before they rely on ScreenInfo. The routines wait frame by frame and hand over their
 * results through a shared record or a callback.
 */
#include "boot/platform/WxLogin.h"

#include "assets/RemoteAddressableManager.h"
#include "boot/account/LoginHelper.h"
#include "engine/draw/Screen.h"
#include "engine/Report.h"
#include "engine/Settings.h"
#include "engine/Texts.h"
#include "net/Log.h"
#include "state/Global.h"
#include "state/PersistInstance.h"

namespace {
struct Device {
  std::string openId;
  bool wxLoadDone = false;
  int width = 0, height = 0;
};
PerRun<Device> device;

void Know(const std::string& terminal, const std::string& detail, int width, int height) {
  Global->terminal = terminal, Global->terminalDetail = detail;
  device->width = width, device->height = height;
  device->wxLoadDone = true;
}
}  // namespace

Routine WxLogin::WechatLogin(Rec<Code> code) {
  auto ended = New<Code>();  // its text is the error
  // The loop below waits for the second callback alone, so that one has to come after a success
  // too. In `ended`, success means answered, not logged in.
  WeChat::Current().Login([code](const std::string& text) { code->success = true, code->text = text; },
                          [ended](const std::string& error) { ended->success = true, ended->text = error; });
  while (!ended->success) co_await NextFrame();
  if (!code->success) Log::e("WechatLoginErr: " + ended->text);
}

void WxLogin::LoadSystemInfo() {
  LoginHelper->OnLoginSuccess.SetIfEmpty([](const AccountBaseModel& model) { device->openId = model.name; });
  Guarded("WeChat", [] {
    WeChat::Current().GetSystemInfo(
        [](const WeChat::SystemInfo& info) {
          Know(info.platform, info.model, static_cast<int>(info.screenWidth), static_cast<int>(info.screenHeight));
          if (!Global->IsIos()) RemoteAddressableManager::Current() = RemoteAddressableManager::Middle;
        },
        [] {
          if (!device->wxLoadDone) Know("android", "unknown", Screen::Width(), Screen::Height());
        });
    WeChat::Current().OnMenuShare(CreateStaticShareParam(), [](Callback<const WeChat::ShareCard&> use) {
      // No static card from here, since OnMenuShare was given it already.
      PersistInstance::Instance().StartRoutine(LoadWebShareParam(use, false));
    });
  });
}

bool WxLogin::Done() { return device->wxLoadDone; }
const std::string& WxLogin::OpenId() { return device->openId; }
std::pair<int, int> WxLogin::ScreenInfo() { return {device->width, device->height}; }

WeChat::ShareCard WxLogin::CreateStaticShareParam() {
  return {"Ivralan正版卡牌手游，公主与王子的冒险之旅", Settings::Get("shareImage"), Settings::Get("shareImageId"), ""};
}

Routine WxLogin::LoadWebShareParam(Callback<const WeChat::ShareCard&> loaded, bool orStatic) {
  constexpr float kPatience = 5;  // seconds
  auto request = Http::Get(AccountService::Address("account.do?method=showShareInfo"), {}, {.totalSeconds = kPatience});
  while (!request->Done()) co_await NextFrame();
  // A failed reply counts as an empty text and so ends at the error below. Three parts between
  // tabs make a card, and further ones are ignored.
  const auto parts = Texts::Split(request->Reply().Ok() ? request->Reply().body : "", "\t");
  if (parts.size() >= 3) {
    loaded({parts[0], parts[1], parts[2], ""});
    co_return;
  }
  Log::e("no share card: " + AccountService::Error(*request));
  // Without orStatic a failure never calls `loaded`.
  if (orStatic) loaded(CreateStaticShareParam());
}
