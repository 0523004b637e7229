#pragma once
#include <string>

namespace server {
class Account;

// What proves who somebody is. Only fingerprints are kept, so the files give nobody away.
namespace Secrets {
void SetPassword(Account& account, const std::string& password);
bool IsPassword(Account& account, const std::string& password);
// A new token for the game server; an older one ends.
std::string NewToken(Account& account);
bool IsToken(Account& account, const std::string& token);
}  // namespace Secrets
}  // namespace server
