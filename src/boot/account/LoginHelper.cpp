/*
 * Runs a login from the posted form to the choice of a server. WaitForLogin polls the request and
 * hands the answer to Take, which drops the previous account, reads the server configuration and
 * passes on to GotoServerSelect. That fills the shared LoginHelper, stores the account and opens
 * the next view. Malformed answers throw at any depth and are caught once, in WaitForLogin.
 */
#include "boot/account/LoginHelper.h"

#include "boot/account/AccountModel.h"
#include "boot/account/AntiAddictionMgr.h"
#include "boot/account/RegisterManger.h"
#include "boot/platform/LoginStrategy.h"
#include "engine/Report.h"
#include "state/Global.h"
#include "ui/MessageController.h"

using AccountService::Text;

namespace {
bool IsTooOld(int64_t code) { return code >= 405 && code <= 407; }  // refusals that lead on to the update
PerRun<Rec<RoutineRun>> underWay;

// What belonged to the account before must not be taken for this one's.
void ForgetAccount() {
  LoginHelper->accountId = 0;
  for (std::string* text : {&LoginHelper->token, &LoginHelper->notice, &LoginHelper->phoneNum}) text->clear();
  Global->canIgnoreGuideAccount = false;
}
}  // namespace

Rec<RoutineRun> AccountState::Begin(Component& host, Routine exchange) {
  // Only one exchange runs at a time, whichever component hosts it, so an earlier login's late
  // answer can't overwrite this one's.
  if (*underWay) (*underWay)->Stop();
  return *underWay = host.StartRoutine(std::move(exchange));
}

Routine AccountState::WaitForLogin(AccountService::Form form, Rec<AccountBaseModel> model) {
  auto request = AccountService::Post(std::move(form));
  while (!request->Done()) co_await NextFrame();
  if (AccountService::Failed(*request, AccountService::kLoginFailures)) co_return;
  try {
    Take(AccountService::Read(*request), model);
  } catch (const std::exception& fault) {  // the login page of a public network, say
    Report(std::string("the login's answer: ") + fault.what());
    // An empty error matches only the closing rows, so the player reads the general message; the
    // details go to the report.
    Dialog().Show(AccountService::Explain("", AccountService::kLoginFailures));
  }
}

void TakeServerConfig(const Json& reply) {
  const Json& data = reply.at("configData");
  auto read = [&](const char* who) {
    const Json address = data.value(who, Json::object());
    return ServerConfigData::CDNAddress{Text(address, "url"), Text(address, "hash")};
  };
  // This must stand before the first read, which needs an object to look in.
  if (!data.is_object()) throw JsonError("configData is no object");
  Global->serverConfigData = New<ServerConfigData>();
  Global->serverConfigData->normal = read("normal"), Global->serverConfigData->tester = read("tester");
  // Text is empty for a missing or null member, so an answer without it keeps the false set by
  // ForgetAccount.
  if (!Text(reply, "oldAccount").empty()) Global->canIgnoreGuideAccount = reply.at("oldAccount").get<bool>();
}

void AccountState::Take(const Json& reply, const Rec<AccountBaseModel>& model) {
  // Comes before anything that can throw or return, so a refused or unreadable login leaves id 0
  // and no token.
  ForgetAccount();
  if (reply.at("status").is_null()) throw JsonError("no status");
  if (Text(reply, "status") == "0") {
    Dialog().Show("登录失败 ! " + AccountService::ErrorText(reply));
    // Codes 405 to 407 show their message too but carry on, because the configuration and the
    // update address are still needed.
    if (!IsTooOld(AccountService::Number(reply, "errorInfo"))) return;
  }
  TakeServerConfig(reply);
  LoginHelper->phoneNum = Text(reply, "phoneNum");
  GotoServerSelect(reply, model);
}

void AccountState::GotoServerSelect(const Json& reply, const Rec<AccountBaseModel>& model) {
  LoginStrategy::Current().csjLogin();
  AccountState& me = *LoginHelper;
  if (!Text(reply, "loginNotice").empty()) me.notice = Text(reply.at("loginNotice"), "body");
  // Without an id it stays 0 from ForgetAccount, and nothing is stored below.
  if (!Text(reply, "id").empty()) me.accountId = AccountService::Number(reply, "id");
  me.token = Text(reply, "token");
  // The service's name replaces the one sent, so a login by device is stored under its account's
  // name rather than the device id.
  model->name = me.username = Text(reply, "username");
  if (me.accountId) {
    AccountModel::save(me.accountId, me.token, model->name, model->password);
    // A login by device gets a slot but doesn't replace the remembered name and password.
    if (model->method == "fullLogin") AccountManager::save(*model);
  }
  me.currentAccountModel = model;
  me.updateUrl = Text(reply, "url"), me.canLogin = Text(reply, "canLogin"), me.payUrlInfo = Text(reply, "payUrlInfo");
  me.accountType = Text(reply, "accountType"), me.content = Text(reply, "content");
  Global->xmlFile = Text(reply, "configUrl");
  AntiAddictionMgr::instance().InitAntiAddictionInfo(reply);
  me.noticeInfos = NoticeInfo::Of(reply);
  // The view and the success handler come last, when all the fields above are filled.
  RegisterManger::GoToSelectServerView();
  me.OnLoginSuccess(*model);
}
