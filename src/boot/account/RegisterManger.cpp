/*
 * Builds the forms for login, registration and binding, runs the registration exchange, and checks
 * what the player typed. A registration goes from DoRegister through DoRegRequest to
 * RegisterSuccess, which logs in with the new name and password and hands the answer to
 * AccountState::Take. Binding a guest's account takes the same path: IsBinder is asked again
 * wherever the two differ, so the register screen's state decides what a form contains at the
 * moment it is built. The checks at the end tell the player about the first rule that is broken
 * and return false.
 */
#include "boot/account/RegisterManger.h"

#include "boot/account/LoginHelper.h"
#include "boot/entry/SelectServiceController.h"
#include "boot/login/RegisterController.h"
#include "boot/platform/WeChat.h"
#include "engine/Texts.h"
#include "state/Global.h"
#include "ui/MessageController.h"
#include "ui/MsgToastController.h"
#include "ui/Open.h"

using AccountService::Text;

// --- Forms

std::string RegisterManger::ClientSign() {
  // The digest depends on the order of these parts. It covers the device and the client, not the
  // account, so it stays the same until one of these values in Global changes.
  return Texts::Md5(Global->publishChannel + Global->DeviceId + Global->terminal + Global->bigVersion +
                    Global->resVersion + Global->terminalDetail);
}

bool RegisterManger::IsBinder() {
  auto screen = RegisterController::Open();
  return screen && screen->isBinder;
}

// What every login and registration says of itself and of the device.
static AccountService::Form FormOf(const AccountBaseModel& model, const std::string& terminalDetail) {
  // The imei that is sent comes from Global, whatever model.imei holds.
  return {{"method", model.method},
          {"username", model.name},
          {"password", model.password},
          {"publishChannel", Global->publishChannel},
          {"imei", Global->DeviceId},
          {"terminal", Global->terminal},
          {"terminalVersion", Global->Version()},
          {"bigVersion", Global->bigVersion},
          {"resVersion", Global->resVersion},
          {"terminalDetail", terminalDetail}};
}
constexpr const char* kTerminalDetail = "terminalDetail";  // the real one is in the signature only

Rec<AccountBaseModel> RegisterManger::InitModeData(const std::string& method, const std::string& name,
                                                   const std::string& pwd) {
  auto model = New<AccountBaseModel>();
  const bool binds = IsBinder();
  // While binding, the guest's name and password from the register screen take the place of the
  // arguments.
  model->name = binds ? RegisterController::Open()->tryerName : name;
  model->password = binds ? RegisterController::Open()->tryerPassword : pwd;
  model->method = method, model->imei = "ios";
  return model;
}

AccountService::Form RegisterManger::CreateLoginOrRegisterForm(const std::string& method, const std::string& name,
                                                               const std::string& pwd, const std::string& phoneNum) {
  AccountService::Form form = FormOf(*InitModeData(method, name, pwd), kTerminalDetail);
  form.emplace_back("phoneNum", phoneNum);
  // A binding form speaks of two accounts: username and password are the guest's, put there by
  // InitModeData, and the arguments follow as the account to bind to.
  if (IsBinder()) form.insert(form.end(), {{"bindUsername", name}, {"bindPassword", pwd}});
  // A registration goes without the loginType field.
  if (method == "fullLogin") form.emplace_back("loginType", method);
  form.emplace_back("clientSign", ClientSign());
  return form;
}

AccountService::Form RegisterManger::GetWWWFormData(const AccountBaseModel& model) {
  // Here the form carries the same terminalDetail that goes into the signature.
  AccountService::Form form = FormOf(model, Global->terminalDetail);
  form.insert(form.end(), {{"code", model.code}, {"loginType", model.method}});
  const auto query = WeChat::Current().LaunchQuery();  // of the shared card that started the game
  if (auto id = query.find("id"); id != query.end()) form.emplace_back("query", id->second);
  form.emplace_back("clientSign", ClientSign());
  return form;
}

AccountService::Form RegisterManger::GetVqWWWFormData(const Json& jsonData, AccountBaseModel& model) {
  // Has to come before FormOf, which reads both values from Global. ClientSign uses them too from
  // here on.
  Global->DeviceId = jsonData.at("userName"), Global->publishChannel = jsonData.at("channelCode");
  model.method = "vqLogin", model.name = jsonData.at("uid"), model.password = "unused", model.imei = Global->DeviceId;
  AccountService::Form form = FormOf(model, kTerminalDetail);
  // These keep the names they have in jsonData. The uid is thus sent twice, as FormOf has already
  // put it under username.
  for (const char* key :
       {"userName", "uid", "channelCode", "productCode", "token", "channelUid", "customParams", "channelLabel"})
    form.emplace_back(key, jsonData.at(key).get<std::string>());
  return form;
}

// --- Exchanges

void RegisterManger::GoToSelectServerView() { Open<SelectServiceController>(); }

Rec<RoutineRun> RegisterManger::DoRegister(const std::string& method, const std::string& password,
                                           const std::string& name, const std::string& phoneNum) {
  // The routine is hosted by the UIManager because RegisterSuccess closes the register screen
  // before it logs in. Mind the order of the strings: password comes before name here, but after
  // it in CreateLoginOrRegisterForm.
  return AccountState::Begin(*UIManager::instance(), DoRegRequest(method, password, name, phoneNum));
}

// The strings are taken by value, as the routine still needs them after the caller has returned.
Routine RegisterManger::DoRegRequest(std::string method, std::string password, std::string name, std::string phoneNum) {
  auto request = AccountService::Post(CreateLoginOrRegisterForm(method, name, password, phoneNum));
  while (!request->Done()) co_await NextFrame();
  if (AccountService::Failed(*request, AccountService::kRegisterFailures)) co_return;
  const Json reply = AccountService::Read(*request);
  const std::string status = Text(reply, "status"), does = IsBinder() ? "绑定" : "注册";
  // The login that follows uses the name as the service returned it, not as it was typed.
  name = reply.at("username");
  if (method == "guestRegister" && status != "0") password = reply.at("password");  // the service chose it
  if (status == "0") Toast(does + "失败 ! " + AccountService::ErrorText(reply));
  // A registration goes on with "1" only; the message for "0" has been shown by now.
  if (status != "1") co_return;
  // Has to come before RegisterSuccess: as long as IsBinder holds, the login form would carry the
  // guest's name and password. The toast below still speaks of binding, because its word was
  // chosen earlier.
  if (auto screen = RegisterController::Open()) screen->StopBinding();
  Toast("用户" + does + "成功");
  TakeServerConfig(reply);
  co_await RegisterSuccess(name, password);
}

Routine RegisterManger::RegisterSuccess(std::string name, std::string password) {
  if (auto screen = RegisterController::Open()) UIManager::BackMoudle(screen);
  co_await EndOfFrame();
  auto request = AccountService::Post(CreateLoginOrRegisterForm("fullLogin", name, password, ""));
  while (!request->Done()) co_await NextFrame();
  if (AccountService::Failed(*request, AccountService::kRegisterFailures)) co_return;
  // The form holds plain strings only, so the model for Take is made again from the same three
  // values.
  AccountState::Take(AccountService::Read(*request), InitModeData("fullLogin", name, password));
}

Routine RegisterManger::DoUpdatePhoneNumRequest(std::string phoneNum, std::string oldPhoneNum,
                                                Callback<std::string> done) {
  // Without a current account the password is sent empty.
  const auto& me = LoginHelper->currentAccountModel;
  auto request = AccountService::Post({{"publishChannel", Global->publishChannel},
                                       {"method", "updateMyBindPhoneNum"},
                                       {"accountId", std::to_string(LoginHelper->accountId)},
                                       {"pw", me ? me->password : ""},
                                       {"phoneNum", phoneNum},
                                       {"oldPhoneNum", oldPhoneNum}});
  while (!request->Done()) co_await NextFrame();
  if (AccountService::Failed(*request, AccountService::kRegisterFailures)) co_return;
  const Json reply = AccountService::Read(*request);
  if (Text(reply, "status") != "1") {
    // The service's own reason is preferred; the general text stands in when it gives none.
    const std::string why = Text(reply, "errorInfo");
    Toast(why.empty() ? "修改失败" : why);
    co_return;
  }
  // The number is remembered only once the service has accepted it, and before the callback, which
  // can then read it from LoginHelper.
  LoginHelper->phoneNum = phoneNum;
  done(phoneNum);
}

// --- Rules

namespace {
// Both bounds are included and count bytes. "ab_123" has six and passes for 6 to 18, but fails
// when underscore is false. Characters outside ASCII fail.
bool Letters(std::string_view text, size_t least, size_t most, bool underscore = true) {
  auto allowed = [&](char c) {
    return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (underscore && c == '_');
  };
  return text.size() >= least && text.size() <= most && std::ranges::all_of(text, allowed);
}
// Hands the result back so that checks can be joined with &&, which stops after the first message.
bool Tell(bool fine, const char* message) {
  if (!fine) Toast(message);
  return fine;
}
}  // namespace

bool RegisterManger::JudegLoginCondition(const std::string& name, const std::string& password) {
  return Tell(Letters(Texts::Trim(name), 6, 18), "用户名必须由6-18个英文字母或数字组成") &&
         Tell(Letters(Texts::Trim(password), 6, 18), "密码必须由6-18个英文字母或数字组成");
}
bool RegisterManger::JudgeIsTryPer(const std::string& name, const std::string& password) {
  const std::string guest = Texts::Trim(name);
  // IsGuest has to be asked first: substr throws when the name is shorter than the prefix. After
  // the prefix exactly ten characters must follow, as in 游客0123456789.
  return Tell(IsGuest(guest) && Letters(std::string_view(guest).substr(std::string_view("游客").size()), 10, 10),
              "用户名格式不对") &&
         Tell(Letters(Texts::Trim(password), 6, 18), "密码格式不对");
}
bool RegisterManger::CheckRegisterForm(const std::string& name, const std::string& password,
                                       const std::string& confirmPwd) {
  // The confirmation may not contain an underscore, and as both entries must be equal, neither may
  // the new password: "ab_123" passes at a login but is refused here.
  return JudegLoginCondition(name, password) &&
         Tell(Letters(Texts::Trim(confirmPwd), 6, 18, false), "请输入 6-18 位字母或数字作为密码") &&
         Tell(password == confirmPwd, "两次输入密码不一致");
}
bool RegisterManger::CheckPhoneNum(const std::string& phoneNum) {
  if (Texts::Length(phoneNum) == 11) return true;
  Dialog().Show("请输入11位数的手机号");
  return false;
}
