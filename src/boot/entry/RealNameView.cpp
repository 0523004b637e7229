/*
 * Asks for a name and a number, checks them on the spot and sends them to the account service.
 * OnClickComfirm refuses bad input with a toast and otherwise starts VeritfyIdentify, which waits
 * for the answer a frame at a time. A refusal leaves the form open for another try; a success
 * closes it, thanks the player and returns to the main menu.
 */
#include "boot/account/AntiAddictionMgr.h"
#include "boot/account/LoginHelper.h"
#include "boot/entry/RealNameController.h"
#include "engine/Texts.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"
#include "state/Global.h"
#include "state/PersistInstance.h"
#include "ui/MsgToastController.h"

class RealNameView : public EasySmallView {
 public:
  FIELD(Label, DesLabel1);
  FIELD(InputField, NameInput);
  FIELD(InputField, NumInput);
  FIELD(Button, comfirm);

  void Init() { DesLabel1->SetText(AntiAddictionMgr::instance().antiAddictionInfo.content); }
  HANDLER(OnClickComfirm);
  HANDLER(OnClickClose);  // it may wait; the game server decides who plays

 private:
  Routine VeritfyIdentify(std::string identify, std::string name);
};
POPUP(RealNameView, AppearEffect(SHRINK, true));

// Both can be read before the next login, which brings what the service knows now.
static Routine Thank(std::string desc) {
  constexpr double kRead = 1.5;
  Toast("感谢您的配合，认证成功!");
  co_await RealSeconds(kRead);
  if (!desc.empty()) {
    Toast(desc);
    co_await RealSeconds(kRead);
  }
  UIManager::BackMainMenu();
}

void RealNameController::Show() {
  // The view exists only once the prefab has been created, so filling and showing it wait for the
  // callback.
  CreateViewAysc("Login/Prefab_RealNameView", On(this, [this] { goView->Init(), ShowWindow(); }));
}

void RealNameView::OnClickClose() { CloseWindow(); }
void RealNameView::OnClickComfirm() {
  const std::string &name = NameInput->Text(), &number = NumInput->Text();
  if (Texts::Trim(name).empty()) return Toast("名字不能为空");
  if (Texts::Trim(number).empty()) return Toast("身份证号码不能为空");
  if (const size_t length = Texts::Length(number); length != 18 && length != 15) return Toast("请输入正确的身份证号码");
  // Stays off until the request is done, so that a second tap cannot send the form twice.
  comfirm->SetEnabled(false);
  StartRoutine(VeritfyIdentify(number, name));
}

// The strings come by value, because the routine goes on after the handler that started it has
// returned.
Routine RealNameView::VeritfyIdentify(std::string identify, std::string name) {
  auto request = AccountService::Post({{"accountId", std::to_string(LoginHelper->accountId)},
                                       {"identify", identify},
                                       {"name", name},
                                       {"terminal", Global->terminal},
                                       {"method", "vertifyIdentify"}});
  while (!request->Done()) co_await NextFrame();
  comfirm->SetEnabled(true);
  if (!AccountService::Error(*request).empty()) co_return;
  const Json reply = AccountService::Read(*request);
  const std::string desc = AccountService::Text(reply, "desc");
  if (AccountService::Text(reply, "code") == "0") {
    // Runs on the persistent instance, because the form closes at once while the messages need
    // another 1.5 to 3 seconds.
    PersistInstance::Instance().StartRoutine(Thank(desc));
    CloseWindow();
  } else if (!desc.empty()) Toast(desc);
}
