#pragma once
#include <string>

namespace server {
class Account;
}

// Logs in as one of the prepared players (new, level60, league), on a server inside this program: for pictures of the
// game as it is in play. Returns when the player's data is there; false when it does not come.
bool PlayAs(const std::string& player);

// He as that server knows him, for pictures of what takes long to reach.
server::Account& PlayedAccount();

// The scene "Main" with its tables, and with that player unless the name is empty: what screens and widgets need.
void EnterMain(const std::string& player);
