/*
 * Sends forms to the account service, reads members out of its JSON answers, and turns failures
 * into text for the player. A request is posted, polled by the caller until it is done, and then
 * passed to Failed before its body is read. Errors go through two tables in turn: the first brings
 * transfer errors to common wording, the second belongs to the operation and holds the player's
 * text.
 */
#include "boot/account/AccountService.h"

#include "engine/Texts.h"
#include "net/ManagedException.h"
#include "state/Global.h"
#include "ui/MessageController.h"

namespace AccountService {
namespace {
constexpr float kLongestSilence = 60;  // seconds

bool IsLoopback(const std::string& address) {
  for (const char* host : {"http://127.0.0.1", "http://localhost", "http://[::1]"})
    for (char end : {':', '/'})
      if (address.starts_with(std::string(host) + end)) return true;
  return false;
}

// What a transfer's errors are called in the lists below. Without a network not even a name is found.
const Failure kTransferErrors[] = {{"Network is unreachable", "Network is unreachable"},
                                   {"Could not resolve host", "Network is unreachable"},
                                   {"Permission denied", "EACCES"},
                                   {"Failed to connect to", "cannot connect to host"},
                                   {"timed out", "cannot connect to host"},
                                   {"no progress", "cannot connect to host"},
                                   {"", ""}};
}  // namespace

// The order matters, since the first match wins. The last row's empty word matches any error,
// which ends the search and supplies the general message.
const Failure kLoginFailures[] = {
    {"Network is unreachable", "网络异常，无法连接服务器。请确认 Wifi 或 数据信号已经打开"},
    {"connect to host", "无法连接服务器"},
    {"EACCES", "无法连接服务器，请检测网络连接，防火墙或系统权限设置"},
    {"Connect", "无法连接服务器，请检测防火墙、网络连接或系统权限设置"},
    {"SSL", "无法连接服务器，请请检测网络连接后重试"},
    {"", "无法连接服务器，请检测网络连接、防火墙或系统权限设置"}};
const Failure kRegisterFailures[] = {
    {"Network is unreachable", "网络异常，无法连接服务器。请确认Wifi 或 数据信号已经打开"},
    {"connect to", "无法连接服务器"},
    {"Connection refused", "无法连接服务器，请检测网络及防火墙设置"},
    {"", ""}};
// The empty last row must stay: it stops the search in Explain and leaves an unlisted error as it
// is.
const Failure kProtocolFailures[] = {
    {"Network is unreachable", "网络异常，无法连接服务器。请确认 Wifi 或 数据信号已经打开"},
    {"connect to", "无法连接服务器"},
    {"Connection refused", "无法连接服务器，请检测网络及防火墙设置"},
    {"", ""}};

std::string Address(const std::string& page) {
  std::string address = Global->hostUrl() + page;
  // Inserting after the first four letters turns "http" into "https".
  if (address.starts_with("http://") && !IsLoopback(address)) address.insert(4, "s");
  return address;
}
Rec<HttpRequest> Post(Form form, const std::string& page) {
  return Http::Post(Address(page), form, {}, {.silenceSeconds = kLongestSilence});
}

std::string Error(const HttpRequest& request) {
  const HttpReply& reply = request.Reply();
  // A transfer can succeed and still bring a refusal: status 503 becomes "HTTP/1.1 503", while
  // anything below 400 counts as no error.
  if (!reply.error.empty() || reply.status < 400) return reply.error;
  return "HTTP/1.1 " + std::to_string(reply.status);
}
std::string Explain(std::string error, const Failure* failures) {
  // "Could not resolve host" first becomes "Network is unreachable", and that finds its message in
  // the second table.
  for (const Failure* row : {kTransferErrors, failures}) {
    while (error.find(row->word) == error.npos) ++row;
    if (*row->message) error = row->message;
  }
  return error;
}
bool Failed(const HttpRequest& request, const Failure* failures) {
  const std::string error = Error(request);
  if (!error.empty()) Dialog().Show(Explain(error, failures));
  return !error.empty();
}

Json Read(const HttpRequest& request) { return Json::parse(request.Reply().body); }
std::string Text(const Json& reply, const std::string& key) {
  auto member = reply.find(key);
  if (member == reply.end() || member->is_null()) return "";
  // Strings come without their quotes; a number 7 becomes "7" and true becomes "true".
  return member->is_string() ? member->get<std::string>() : member->dump();
}
int64_t Number(const Json& reply, const std::string& key) {
  auto number = Texts::Parse<int64_t>(Text(reply, key));
  if (!number) throw JsonError(key + " is no whole number");
  return *number;
}
std::string ErrorText(const Json& reply) {
  // Throws like Number when "errorInfo" is missing or not a whole number.
  return ManagedException::getInstance().get(static_cast<int>(Number(reply, "errorInfo")));
}
}  // namespace AccountService
