/*
 * Plays the parts of the activity bridge, the channel SDK and WeChat by noting requests in one
 * shared list and answering some of them with success after a delay. Install puts all three in
 * place of the current parties. The answers run through the same listener and receiver as real
 * ones, so those must exist before the requests that they answer.
 */
#include "boot/platform/Recording.h"

#include "boot/platform/ActivityBridge.h"
#include "boot/platform/QuickSdkEvent.h"
#include "boot/platform/VqSDKController.h"
#include "boot/platform/WeChat.h"
#include "boot/platform/WXShare.h"
#include "engine/draw/Screen.h"
#include "engine/Texts.h"
#include "state/PersistInstance.h"

namespace {
// A share must last longer than the 2 seconds that WXShare asks for: at 2.5 the player counts as
// having shared, at 0.2 he would not.
constexpr float kAnswers = 0.2f, kShares = 2.5f;  // seconds

PerRun<std::vector<std::string>> asked;
void Note(const std::string& what) { asked->push_back(what); }
void Soon(Callback<> answer, float after = kAnswers) { PersistInstance::DelayExecute(after, answer); }

struct Bridge : ActivityBridge {
  void Call(const std::string& method, const std::vector<std::string>& arguments) override {
    Note(arguments.empty() ? method : method + " " + Texts::Join(arguments, ","));
    // Of the bridge's methods this one alone gets an answer; the others are just noted. The text
    // "1" is what iBeiPayCallback takes for paid.
    if (method != "payIBei") return;
    Soon([] { VqSDKController::ins()->CallHandler("iBeiPayCallback", {.text = "1"}); });
  }
};

struct Sdk : ChannelSdk {
  // Must be set before the first request, because each answer is bound to the listener of that
  // moment and not to the one present when it falls due.
  Ref<QuickSdkEvent> listener;
  void SetListener(QuickSdkEvent* l) override { listener = l; }
  void Answer(const char* asked, Callback<> answer) {
    Note(asked);
    Soon(answer);
  }
  void Init() override { Answer("Init", On(listener.get(), &QuickSdkEvent::onInitSuccess)); }
  void Login() override {
    Answer("Login", On(listener.get(), [l = listener] { l->onLoginSuccess({"somebody", "10001", "token"}); }));
  }
  void Logout() override { Answer("Logout", On(listener.get(), &QuickSdkEvent::onLogoutSuccess)); }
  void Pay(const Order& order, const Role&) override {
    Note("Pay " + order.goodsId + "," + std::to_string(order.count) + "," + Texts::Number(order.price, "0.##") + "," +
         Texts::Number(order.amount, "0.##"));
    Soon(On(listener.get(), &QuickSdkEvent::onPaySuccess));
  }
  void Exit() override { Answer("Exit", On(listener.get(), &QuickSdkEvent::onExitSuccess)); }
  std::string UserId() const override { return "10001"; }
};

struct MiniGame : WeChat {
  Callback<> resumed;
  void Login(Callback<std::string> success, Callback<std::string> complete) override {
    Soon([success, complete] { success("code"), complete(""); });
  }
  void GetSystemInfo(Callback<const SystemInfo&> success, Callback<> complete) override {
    const SystemInfo info{double(Screen::Width()), double(Screen::Height()), {}, "android", "desktop"};
    // Captures by value, since info is gone by the time the answer runs.
    Soon([=] { success(info), complete(); });
  }
  // The player is away for a moment, comes back, and is connected again.
  void Share(const ShareCard& card) override {
    Note("Share " + card.title + (card.query.empty() ? "" : "?" + card.query));
    // The copy in then keeps the handler whole while OnShowCallBack replaces resumed with an empty
    // one. The connection is restored after the handler has run.
    Soon([then = resumed] { then(), WXShare->isConnected = true; }, kShares);
  }
  void OnShow(Callback<> r) override { resumed = r; }
  void OpenCustomerService(const Conversation& c, Callback<const Returned&>, Callback<> complete) override {
    Note("CustomerService " + c.sessionFrom + " " + c.path);
    // Completes at once, within the call, and never reports a return from the conversation.
    complete();
  }
  void SetClipboard(const std::string& text) override { Note("Clipboard " + text); }
};
}  // namespace

std::vector<std::string>& Recording::Asked() { return *asked; }

void Recording::Install() {
  ActivityBridge::Use(New<Bridge>());
  ChannelSdk::Use(New<Sdk>());
  WeChat::Use(New<MiniGame>());
}
