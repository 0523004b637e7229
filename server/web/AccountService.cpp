#include "server/web/AccountService.h"

#include "engine/Random.h"
#include "engine/Report.h"
#include "engine/Texts.h"
#include "server/game/Secrets.h"
#include "server/web/ContentService.h"

namespace server {
namespace {
constexpr int kWrongPassword = 403, kBadRequest = 408, kNameTaken = 415;

std::map<std::string, std::string> ReadForm(const std::string& body) {
  std::map<std::string, std::string> form;
  for (const std::string& field : Texts::Split(body, "&")) {
    size_t equals = field.find('=');
    if (equals != field.npos) form[Texts::FromUrl(field.substr(0, equals))] = Texts::FromUrl(field.substr(equals + 1));
  }
  return form;
}

std::string GuestName() {
  constexpr std::string_view kLetters = "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz";
  std::string name = "游客";
  for (int i = 0; i < 10; ++i) name += kLetters[static_cast<size_t>(Random::Int(0, int{kLetters.size()}))];
  return name;
}

Json Refusal(int code) { return {{"status", "0"}, {"errorInfo", code}}; }
}  // namespace

ServerReply AccountService::Answer(const ServerRequest& request) {
  Json answer = Refusal(kBadRequest);
  Guarded("the account service", [&] {
    Form form = ReadForm(request.body);
    const std::string& method = form["method"];
    if (request.path.ends_with("myOwnServer.do")) answer = Json::array({Json::array()});
    else if (method == "guestRegister" || method == "register" || method == "bindAccount") answer = Register(form);
    else if (method == "fullLogin") answer = Login(form);
    else if (method == "queryPartitionList") answer = Partitions(form);
    else if (method == "queryProtocols")
      answer = {{"userProtocol", {{"title", "用户协议"}, {"body", "请文明游戏，合理安排时间。"}}},
                {"privateProtocol", {{"title", "隐私政策"}, {"body", "本机服务器只在这台电脑上保存你的进度。"}}}};
    else if (method == "updateMyBindPhoneNum") answer = {{"status", "1"}};
    else if (method == "vertifyIdentify") answer = {{"code", "0"}, {"desc", ""}};
  });
  return {200, answer.dump(), "application/json; charset=utf-8"};
}

// Where newer pictures and models come from: files and the catalog that tells them.
Json AccountService::ContentAddresses() const {
  const std::string folder = webAddress + std::string(ContentService::kContent);
  const Json here = {{"url", folder}, {"hash", folder}};
  return {{"normal", here}, {"tester", here}};
}

Json AccountService::Register(const Form& form) {
  auto field = [&](const char* name) { return form.contains(name) ? form.at(name) : std::string(); };
  bool guest = field("method") == "guestRegister";
  std::string name = guest ? GuestName() : field("username"), password = field("password");
  if (name.empty() || password.empty()) return Refusal(kBadRequest);
  if (world_.Named(name)) {
    Json refusal = Refusal(kNameTaken);
    refusal["username"] = name;
    return refusal;
  }
  Account* bound = field("method") == "bindAccount" ? world_.Named(field("oldUsername")) : nullptr;
  Account& account = bound ? *bound : world_.Add(name);
  account.username = name;
  Secrets::SetPassword(account, password);
  return {{"status", "1"}, {"username", name}, {"password", password}, {"configData", ContentAddresses()}};
}

Json AccountService::Login(const Form& form) {
  auto name = form.find("username"), password = form.find("password");
  if (name == form.end() || password == form.end()) return Refusal(kBadRequest);
  Account* account = world_.Begin(name->second);  // the players of the house need no password
  if (!account) {
    account = world_.Named(name->second);
    if (!account || !Secrets::IsPassword(*account, password->second)) return Refusal(kWrongPassword);
  }
  world_.Changed(*account);
  return {{"status", "1"},
          {"id", account->id},
          {"username", account->username},
          {"token", Secrets::NewToken(*account)},
          {"canLogin", ""},
          {"url", ""},
          {"configData", ContentAddresses()},
          {"configUrl", webAddress + ContentService::ArchivePath()}};
}

Json AccountService::Partitions(const Form&) {
  return Json::array({{{"id", 1},
                       {"status", 10},
                       {"loginServerId", 1},
                       {"startIndex", 1},
                       {"endIndex", 1},
                       {"serverGroup", "s1"},
                       {"address", gameAddress},
                       {"namePrefix", ""},
                       {"nameSuffix", "服"}}});
}
}  // namespace server
