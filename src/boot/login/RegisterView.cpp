/*
 * Registers a new account or binds a guest's, depending on what the opener put into the
 * controller. The input is checked here, and RegisterManger::DoRegister does the rest under the
 * controller's method name.
 */
#include "boot/account/RegisterManger.h"
#include "boot/login/LoadingButtonView.h"
#include "boot/login/NoticeManager.h"
#include "boot/login/RegisterController.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Toggle.h"
#include "state/GlobalManager.h"

class RegisterView : public EasyBaseView<RegisterController> {
 public:
  FIELD(InputField, inputUserName);
  FIELD(InputField, inputPassword);
  FIELD(InputField, inputConfirm);
  OPTIONAL(InputField, inputPhoneNum);
  FIELD(Toggle, checkPrivacy);
  FIELD(Label, lbTitle);
  FIELD(Button, btnRegister);

  void InitView() override;
  HANDLER(ShowProtocol);
  HANDLER(ShowPrivacy);
  HANDLER(OnClickRegisterButton);

 private:
  bool CheckRegisterPhoneNum() const;
  Rec<RoutineRun> registering;
};
SCREEN(RegisterController, RegisterView, Window, PrefabAttr("Login/Prefab_Register"), NoStaticTop, BeforeGame,
       AppearEffect(SHRINK));

Rec<RegisterController> RegisterController::Open() {
  // A controller can be in the list without a view; it does not count as showing, and the search
  // goes on.
  for (const auto& screen : UIManager::UIList())
    if (auto found = As<RegisterController>(screen); found && found->view) return found;
  return nullptr;
}

void RegisterView::InitView() {
  const char* does = GetController()->isBinder ? "绑定账号" : "注册账号";
  lbTitle->SetText(does), btnRegister->SetText(does);
}

void RegisterView::ShowProtocol() { GlobalManager::instance->NoticeInstance->ShowProtocol({}); }
void RegisterView::ShowPrivacy() { GlobalManager::instance->NoticeInstance->ShowPrivacy({}); }

bool RegisterView::CheckRegisterPhoneNum() const {
  // The phone number may be left out, but one that is typed in has to pass the check.
  return inputPhoneNum->Text().empty() || RegisterManger::CheckPhoneNum(inputPhoneNum->Text());
}

void RegisterView::OnClickRegisterButton() {
  const std::string &name = inputUserName->Text(), &password = inputPassword->Text();
  // The checks run from left to right and stop at the first that fails: consent, then name and
  // passwords, then phone number.
  if (!HasConsent(*checkPrivacy) || !RegisterManger::CheckRegisterForm(name, password, inputConfirm->Text()) ||
      !CheckRegisterPhoneNum())
    return;
  if (registering && registering->Running()) return;  // a second request would find the name taken
  // Kept so that the test above can see whether the request still runs. The password goes before
  // the name; both are strings, so the compiler would not notice a swap.
  registering = RegisterManger::DoRegister(GetController()->method, password, name, inputPhoneNum->Text());
}
