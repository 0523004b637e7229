#pragma once
#include <string>

namespace server {
class Account;

// Everybody who is online reads on his marquee that somebody got a rare character:
//   Luck::Tell(me, "高级契约", cardId);
// Other things, and characters that are not rare, are not worth it: it may be told of all that somebody gets.
namespace Luck {
void Tell(const Account& who, const std::string& where, int itemId);
}
}  // namespace server
