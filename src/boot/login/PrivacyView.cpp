/*
 * Shows the agreement and the policy and takes the player's answer. Each time it is enabled it
 * fetches both texts into LoginHelper, where NoticeView reads them too.
 */
#include "boot/login/PrivacyView.h"

#include "boot/account/LoginHelper.h"
#include "boot/platform/WeChat.h"
#include "engine/Preferences.h"
#include "engine/Window.h"
#include "state/Global.h"
#include "ui/MsgToastController.h"
#include "ui/UIManager.h"

COMPONENT(PrivacyView);

Routine PrivacyView::QueryProtocolInfos() {
  auto request = AccountService::Post({{"method", "queryProtocols"}, {"publishChannel", Global->publishChannel}});
  while (!request->Done()) co_await NextFrame();
  // On failure the fields in LoginHelper stay as they were, so callers must still test for an
  // empty text.
  if (AccountService::Failed(*request, AccountService::kProtocolFailures)) co_return;
  const Json reply = AccountService::Read(*request);
  // Both refer into reply, which has to live until the texts are copied out.
  const Json &user = reply.at("userProtocol"), &privacy = reply.at("privateProtocol");
  LoginHelper->userProtocolTitle = AccountService::Text(user, "title");
  LoginHelper->userProtocolBody = AccountService::Text(user, "body");
  LoginHelper->privateProtocolTitle = AccountService::Text(privacy, "title");
  LoginHelper->privateProtocolBody = AccountService::Text(privacy, "body");
}

void PrivacyView::OnClickGameUser() { Read(LoginHelper->userProtocolTitle, LoginHelper->userProtocolBody); }
void PrivacyView::OnClickPrivacy() { Read(LoginHelper->privateProtocolTitle, LoginHelper->privateProtocolBody); }
void PrivacyView::Read(const std::string& heading, const std::string& text) {
  // No title yet means that the request is still running or has failed.
  if (heading.empty()) return Toast("加载中");
  title->SetText(heading), label->SetText(text);
  tipsPanel->SetActive(true);
  scrollView->ResetPosition();
}
void PrivacyView::OnClickBack() { tipsPanel->SetActive(false); }

void PrivacyView::Confirm() {
  // BeginScenceInit::Boot only asks whether this is empty. Cannel does not write it, so the
  // question comes up again at the next start.
  Preferences::SetString("privacy", "1");
  Object().SetActive(false);  // one tap is enough
  UIManager::LoadLevel("BeginGame");
}
void PrivacyView::Cannel() {
  if (Global->customType == "WeChat") WeChat::Current().Exit();
  else Window::Close();
}
