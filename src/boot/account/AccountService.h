#pragma once
#include "engine/Http.h"
#include "net/Json.h"

// The account service over the web: a form goes there, a JSON object comes back.
//   auto request = AccountService::Post({{"method", "queryProtocols"}});
//   while (!request->Done()) co_await NextFrame();
//   if (AccountService::Failed(*request, AccountService::kRegisterFailures)) co_return;   // the player was told
//   Json reply = AccountService::Read(*request);
namespace AccountService {
using Form = Http::Fields;

// To an operation's address below the account service's own. Passwords travel here, so beyond this machine always
// encrypted.
Rec<HttpRequest> Post(Form form, const std::string& page = "account.do");
std::string Address(const std::string& page);

// Why there is no answer, or empty.
std::string Error(const HttpRequest& request);
// What the player reads for it: the first row whose word stands in the error. An empty message is the error itself.
struct Failure {
  const char *word, *message;
};
extern const Failure kLoginFailures[], kRegisterFailures[], kProtocolFailures[];
std::string Explain(std::string error, const Failure* failures);
bool Failed(const HttpRequest& request, const Failure* failures);  // tells the player

Json Read(const HttpRequest& request);  // throws when it is no JSON
// A member as text, whatever it is; empty when it is missing or null.
std::string Text(const Json& reply, const std::string& key);
// A member that must be a whole number, also as text; throws when it is something else.
int64_t Number(const Json& reply, const std::string& key);
// The text of an error code, which some operations put into "errorInfo".
std::string ErrorText(const Json& reply);
}  // namespace AccountService
