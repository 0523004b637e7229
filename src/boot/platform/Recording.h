#pragma once
#include <string>
#include <vector>

// Stands in for the platforms that a desktop lacks: channel, app store, WeChat, advertisements. It answers as if all went
// well, a moment later, and remembers what it was asked. The setting "platform" = "recording" puts it in place; then
// payments, shares and logins through a channel can be tried on the local server.
namespace Recording {
void Install();
std::vector<std::string>& Asked();  // "Share title", "payIBei sign" …
}  // namespace Recording
