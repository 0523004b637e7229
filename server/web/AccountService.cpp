/*
 * Answers the web calls that come before the game: registering, logging in, giving a guest a name,
 * changing the phone number and listing servers. Answer reads the form, Operate picks the handler
 * by path or method, and the handlers work on the accounts of World, with Secrets for passwords
 * and tokens. The replies carry webAddress and gameAddress, so both must be set before the first
 * call. Handlers that change an account tell World, which writes it later.
 */
#include "server/web/AccountService.h"

#include "engine/Content.h"
#include "engine/Random.h"
#include "engine/Report.h"
#include "engine/Texts.h"
#include "server/features/shop/Shop.h"
#include "server/game/Secrets.h"
#include "server/web/ContentService.h"

namespace server {
namespace {
constexpr int kWrongPassword = 403, kBadRequest = 408, kOnlyGuests = 413, kNameTaken = 415, kUnreadable = 416;
constexpr const char* kGuest = "游客";

std::map<std::string, std::string> ReadForm(const std::string& body) {
  std::map<std::string, std::string> form;
  for (const std::string& field : Texts::Split(body, "&")) {
    // The body is split before it is decoded, so an encoded & inside a value does not end it. Only
    // the first = divides: "a=b=c" gives a the value "b=c". A field without one is left out, and
    // of two with the same name the last counts.
    size_t equals = field.find('=');
    if (equals != field.npos) form[Texts::FromUrl(field.substr(0, equals))] = Texts::FromUrl(field.substr(equals + 1));
  }
  return form;
}

std::string GuestName() {
  constexpr std::string_view kLetters = "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz";
  // Bind knows a guest by this beginning of his name, so both must use the same constant.
  std::string name = kGuest;
  for (int i = 0; i < 10; ++i) name += kLetters[static_cast<size_t>(Random::Int(0, int{kLetters.size()}))];
  return name;
}

std::string Field(const std::map<std::string, std::string>& form, const char* name) {
  // A missing field reads like an empty one. Where the difference matters, as in Login, the form
  // is searched directly.
  auto field = form.find(name);
  return field == form.end() ? "" : field->second;
}

Json Refusal(int code, const std::string& name = "") {
  return {{"status", "0"}, {"errorInfo", code}, {"username", name}};
}

bool IsUnreadable(const World& world, const std::string& name) {
  return std::ranges::any_of(world.Unreadables(), [&](auto& one) { return one.second.username == name; });
}
// A name in an unreadable file counts too: if that file could be read again later, two accounts
// would share one username.
bool IsTaken(World& world, const std::string& name) { return world.Named(name) || IsUnreadable(world, name); }

// A reference into the kept value, so assigning to it changes the account. Until a number is set
// it is null, not an empty text.
Json& Phone(Account& account) { return account.kept.Get<Json>("account")["phone"]; }
}  // namespace

ServerReply AccountService::Answer(const ServerRequest& request) {
  // This refusal stands if something below throws before there is an answer.
  Json answer = Refusal(kBadRequest);
  Guarded("the account service", [&] {
    Form form = ReadForm(request.body);
    answer = Operate(request, form);
    auto other = instead.find(form["method"]);
    if (other == instead.end()) return;
    // An object replaces only the fields that it names: {"status": "0"} over {"status": "1", "id":
    // 5} gives status "0" and id 5. Anything else takes the place of the whole answer.
    if (other->second.is_object() && answer.is_object()) answer.update(other->second);
    else answer = other->second;
  });
  // Refusals go out with 200 as well; the fault is told in the body.
  return {200, answer.dump(), "application/json; charset=utf-8"};
}

Json AccountService::Operate(const ServerRequest& request, Form& form) {
  constexpr size_t kLongestField = 1000;  // some are kept: names, a phone's number
  // Counts the decoded bytes, not characters: 1000 pass, and a single field of 1001 refuses the
  // whole call.
  if (std::ranges::any_of(form, [](auto& field) { return field.second.size() > kLongestField; }))
    return Refusal(kBadRequest);
  const std::string& method = form["method"];
  // This call is known by its path, so it comes before the methods. Its list lies in another list:
  // [[{...}]] for an account with a player, [[]] for any other.
  if (request.path.ends_with("myOwnServer.do")) return Json::array({OwnServers(form)});
  if (method == "guestRegister" || method == "register") return Register(form);
  if (method == "bindAccount") return Bind(form);
  if (method == "fullLogin") return Login(form);
  if (method == "vqLogin" || method == "wxLogin") return LoginBy(form);
  if (method == "queryPartitionList") return Partitions(form);
  if (method == "updateMyBindPhoneNum") return ChangePhone(form);
  if (method == "queryContractLotteryProbability")
    return {{"status", "1"}, {"ordinaryInfo", Shop::Odds(1)}, {"seniorInfo", Shop::Odds(2)}};
  if (method == "vertifyIdentify") return {{"code", "0"}, {"desc", ""}};
  if (method != "queryProtocols") return Refusal(kBadRequest);
  return {{"userProtocol", {{"title", "用户协议"}, {"body", "请文明游戏，合理安排时间。"}}},
          {"privateProtocol", {{"title", "隐私政策"}, {"body", "本机服务器只在这台电脑上保存你的进度。"}}}};
}

// Where newer pictures and models come from: files and the catalog that tells them.
Json AccountService::ContentAddresses() const {
  const std::string folder = webAddress + std::string(ContentService::kContent);
  const Json here = {{"url", folder}, {"hash", folder}};
  return {{"normal", here}, {"tester", here}};
}

Json AccountService::Registered(const std::string& name, const std::string& password) const {
  return {{"status", "1"}, {"username", name}, {"password", password}, {"configData", ContentAddresses()}};
}

Json AccountService::Register(const Form& form) {
  const std::string name = Field(form, "method") == "guestRegister" ? GuestName() : Field(form, "username");
  const std::string password = Field(form, "password");
  if (name.empty() || password.empty()) return Refusal(kBadRequest, name);
  // Covers guests too: should the random name exist already, the call is refused and no second
  // name is tried.
  if (IsTaken(world_, name)) return Refusal(kNameTaken, name);
  Secrets::SetPassword(world_.Add(name), password);
  return Registered(name, password);
}

// The channel or WeChat vouches for who somebody is; there is none here to ask, so such accounts stand apart.
Json AccountService::LoginBy(const Form& form) {
  // The method in front keeps the ways of logging in apart: uid 42 becomes "vqLogin:42" or
  // "wxLogin:42", which are two accounts. The first login creates the account.
  const std::string who = Field(form, "method") + ":" + Field(form, "uid") + Field(form, "code");
  if (IsUnreadable(world_, who)) return Refusal(kUnreadable);
  Account* account = world_.Named(who);
  return LoggedIn(account ? *account : world_.Add(who));
}

// A guest's account gets a name and a password of its player's own.
Json AccountService::Bind(const Form& form) {
  const std::string guest = Field(form, "username"), name = Field(form, "bindUsername");
  Account* account = world_.Named(guest);
  if (!account || !guest.starts_with(kGuest)) return Refusal(kOnlyGuests, name);
  if (!Secrets::IsPassword(*account, Field(form, "password"))) return Refusal(kWrongPassword, name);
  if (name.empty() || IsTaken(world_, name)) return Refusal(kNameTaken, name);
  // The account itself stays, and with it the id and all progress; only the username and password
  // change. The name must be checked before this, as Named finds accounts by it.
  account->username = name;
  Secrets::SetPassword(*account, Field(form, "bindPassword"));
  world_.Changed(*account);
  return Registered(name, "");
}

Json AccountService::Login(const Form& form) {
  auto name = form.find("username"), password = form.find("password");
  if (name == form.end() || password == form.end()) return Refusal(kBadRequest);
  // For any other name Begin gives null and changes nothing, and the usual way with a password
  // follows.
  Account* account = world_.Begin(name->second);  // the players of the house need no password
  if (!account) {
    // Asked before the password, or the owner of an unreadable file would be told that his
    // password is wrong.
    if (IsUnreadable(world_, name->second)) return Refusal(kUnreadable);
    account = world_.Named(name->second);
    if (!account || !Secrets::IsPassword(*account, password->second)) return Refusal(kWrongPassword);
  }
  return LoggedIn(*account);
}

Json AccountService::LoggedIn(Account& account) {
  world_.Changed(account);
  // The field oldAccount needs a player and no mark to begin anew. For "level60" it is false at
  // each login, because Begin has just set the mark, even if a player from last time is still
  // there.
  Json reply = {{"status", "1"},
                {"id", account.id},
                {"username", account.username},
                {"token", Secrets::NewToken(account)},
                {"canLogin", ""},
                {"url", ""},
                {"phoneNum", Phone(account)},
                {"oldAccount", account.player && account.beginAs.empty()},  // may do without the newbie guide
                {"configData", ContentAddresses()},
                {"configUrl", webAddress + ContentService::ArchivePath()}};
  // The text in texts/notices/login.txt becomes the field "loginNotice". A notice without a file
  // is left out of the reply.
  for (const char* notice : {"login", "update", "openServer", "unionServer"})
    if (auto body = Content::Read(std::string("texts/notices/") + notice + ".txt"))
      reply[std::string(notice) + "Notice"] = {{"body", Texts::Trim(*body)}};
  return reply;
}

Json AccountService::OwnServers(const Form& form) {
  // An id that is missing or no number is looked up as 0.
  Account* me = world_.Find(Texts::ParseOr<int64_t>(Field(form, "accountId"), 0));
  if (!me || !me->player) return Json::array();
  // The serverId is the id of the one entry that Partitions lists, so the two must change
  // together.
  return Json::array({{{"name", me->player->name}, {"level", me->player->level}, {"serverId", 1}}});
}

Json AccountService::ChangePhone(const Form& form) {
  Account* me = world_.Find(Texts::ParseOr<int64_t>(Field(form, "accountId"), 0));
  if (!me || !Secrets::IsPassword(*me, Field(form, "pw"))) return {{"status", "0"}, {"errorInfo", "密码错误"}};
  // The old number is asked for only when there is one: at first Phone is null, and any
  // oldPhoneNum will do. The faults here are told as text, not as a code.
  if (Phone(*me).is_string() && Phone(*me) != Field(form, "oldPhoneNum"))
    return {{"status", "0"}, {"errorInfo", "原手机号不正确"}};
  Phone(*me) = Field(form, "phoneNum");
  world_.Changed(*me);
  return {{"status", "1"}};
}

Json AccountService::Partitions(const Form&) {
  // There is one server only, and gameAddress is where the game connects after the login.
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
