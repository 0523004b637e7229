/*
 * Runs the login panel: it offers the saved accounts, takes a name and a password and hands the
 * finished form to AccountState. InitLoginList fills loginList before ShowLastAccount runs,
 * because ChooseAccount looks up the password in that list. The text of inputUserName decides
 * whether the guest's or the ordinary buttons show, and Model puts both inputs into each login.
 */
#include "boot/login/LoadingButtonView.h"

#include "boot/account/AccountModel.h"
#include "boot/account/LoginHelper.h"
#include "boot/account/RegisterManger.h"
#include "boot/login/LoginStage.h"
#include "boot/login/NoticeManager.h"
#include "boot/login/RegisterController.h"
#include "boot/login/SelectAccountPanel.h"
#include "boot/platform/LoginStrategy.h"
#include "boot/platform/WxLogin.h"
#include "config/DbUtil.h"
#include "engine/Settings.h"
#include "net/Log.h"
#include "state/GameTool.h"
#include "state/Global.h"
#include "state/GlobalManager.h"
#include "ui/LoadingManager.h"
#include "ui/MsgToastController.h"
#include "ui/Open.h"

SCREEN(LoadingButtonController, LoadingButtonView, PrefabAttr("Login/Prefab_Login"), NoStaticTop, AppearEffect(NONE),
       BeforeGame);

namespace {
constexpr size_t kShortList = 4;
constexpr const char* kMore = "更多...";
}  // namespace

void LoadingButtonView::InitView() {
  StartRoutine(LoginPanelShow());
  StartRoutine(GameTool::LoadGameStartPageEffect(fxPoint));
}

// Also when a window above has closed: the accounts may be others by now.
void LoadingButtonView::InitData() {
  LoginStage::Show("login");
  auto resources = DbUtil::LoadConfigInData<ResEntryInfo>();
  const bool any = resources && !resources->list.empty();
  // A failed load and an empty list count alike: the record is null and the version reads "r0".
  LoginHelper->ResEntryInfo = any ? resources : nullptr;
  Global->resVersion = any ? resources->list[0]->version : "r0";
  label_version->SetText(Global->Version());
  label_sysversion->SetText(Global->bigVersion + "(" + Global->terminal.substr(Global->terminal.size() - 1) + ")");
  wechatGroup->SetActive(Global->customType == "WeChat");
  InitLoginList();
  ShowLastAccount();
  LoadingManager::ChangeNextIndex();
}

// A channel's own login takes the panel's place.
Routine LoadingButtonView::LoginPanelShow() {
  co_await EndOfFrame();
  if (!LoginHelper->isChannelAccountLogin) LoginStrategy::Current().Login(panelLogin);
}

// --- The saved accounts

void LoadingButtonView::InitLoginList() {
  loginList = AccountModel::LastLoginFirst();
  std::vector<std::string> names;
  for (size_t i = 0; i < std::min(loginList.size(), kShortList); ++i)
    names.push_back(AccountModel::NameIn(loginList[i]));
  // Three accounts give three entries; four give four names and kMore; nine also give four names
  // and kMore, and the rest are found in the chooser.
  if (loginList.size() >= kShortList) names.push_back(kMore);
  populist->SetItems(names);
  // With a single account there is nothing to choose between.
  button_dropList->Object().SetActive(loginList.size() > 1);
}

void LoadingButtonView::ShowLastAccount() {
  auto last = AccountModel::getModel();
  if (!last->username.empty()) ChooseAccount(last->username);
  // ChooseAccount has done this already; the call here serves the case where no last name is known
  // and the buttons must still be set.
  ShowGroups();
}

// The list has the last login first, so of two slots with the same name the more recent one gives
// the password. Without a matching slot, or without a password in it, inputPassword keeps its
// text.
void LoadingButtonView::ChooseAccount(const std::string& name) {
  inputUserName->SetText(name);
  for (const std::string& slot : loginList) {
    if (AccountModel::NameIn(slot) != name) continue;
    if (auto password = AccountModel::PasswordIn(slot); !password.empty()) inputPassword->SetText(password);
    break;
  }
  ShowGroups();
}
void LoadingButtonView::ShowGroups() {
  const bool guest = RegisterManger::IsGuest(inputUserName->Text());
  bigLoginGroup->SetActive(!guest);
  bindButtonGroup->SetActive(guest);
}

void LoadingButtonView::OnClickDropListButton() { populist->Open(); }
void LoadingButtonView::OnChangeDropDownName(const UiEvent& e) {
  e.text == kMore ? selectAccountPanel->ShowFullAccount() : ChooseAccount(std::string(e.text));
}

// --- Ways in

bool HasConsent(const Toggle& checkPrivacy) {
  if (!checkPrivacy.IsOn()) Toast("请先勾选同意用户协议与隐私政策");
  return checkPrivacy.IsOn();
}

Rec<AccountBaseModel> LoadingButtonView::Model(const std::string& method) const {
  return RegisterManger::InitModeData(method, inputUserName->Text(), inputPassword->Text());
}

void LoadingButtonView::OnClickLoginButton() {
  if (!HasConsent(*checkPrivacy)) return;
  auto model = Model("fullLogin");
  // Guests and named accounts are checked by different rules, so the name has to be sorted first.
  const bool fits = RegisterManger::IsGuest(model->name)
                        ? RegisterManger::JudgeIsTryPer(model->name, model->password)
                        : RegisterManger::JudegLoginCondition(model->name, model->password);
  // The guard is asked last: a form that does not fit never reaches it and does not count as an
  // attempt.
  if (!fits || !lastLogin.Pass()) return;
  auto form = RegisterManger::CreateLoginOrRegisterForm(model->method, model->name, model->password, "");
  AccountState::Begin(*this, AccountState::WaitForLogin(form, model));
}

void LoadingButtonView::OnClickGuestReg() {
  if (!HasConsent(*checkPrivacy) || !lastGuest.Pass()) return;
  // DoRegister takes the password before the name, so the setting is the password and the last,
  // empty argument is the phone number.
  RegisterManger::DoRegister("guestRegister", Settings::Get("guestPassword"), "游客", "");
}

void LoadingButtonView::OnClickBindAccount() { OpenRegister(true); }
void LoadingButtonView::OnClickRegister() { OpenRegister(false); }
void LoadingButtonView::OpenRegister(bool binds) {
  if (!HasConsent(*checkPrivacy)) return;
  // RegisterView::InitView reads isBinder for its title, so the controller is filled here, in the
  // callback. Only binding passes on the guest's name and password.
  Open<RegisterController>([&](auto& screen) {
    screen.method = binds ? "bindAccount" : "register";
    screen.isBinder = binds;
    if (binds) screen.tryerName = inputUserName->Text(), screen.tryerPassword = inputPassword->Text();
  });
}

void LoadingButtonView::LoginWechat() { AccountState::Begin(*this, WaitForWechat()); }
// The panel is hidden while this runs and comes back on both ways out, after a failed code as
// after the login, so that the player can try again.
Routine LoadingButtonView::WaitForWechat() {
  panelLogin->SetActive(false);
  auto code = New<WxLogin::Code>();
  co_await WxLogin::WechatLogin(code);
  if (!code->success) {
    Log::e("error!");
    panelLogin->SetActive(true);
    co_return;
  }
  auto model = Model("wxLogin");
  // The form is made from the model further down, so the code has to be in it by then.
  model->code = code->text;
  // Started here and then asked once a frame whether it is done; the login waits for it.
  WxLogin::LoadSystemInfo();
  while (!WxLogin::Done()) co_await NextFrame();
  co_await AccountState::WaitForLogin(RegisterManger::GetWWWFormData(*model), model);
  panelLogin->SetActive(true);
}

// --- What he agrees to

void LoadingButtonView::ShowProtocol() { GlobalManager::instance->NoticeInstance->ShowProtocol({}); }
void LoadingButtonView::ShowPrivacy() { GlobalManager::instance->NoticeInstance->ShowPrivacy({}); }
