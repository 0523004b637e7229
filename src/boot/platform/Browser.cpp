/*
 * Opens web addresses in the system's browser through xdg-open and shows the address in a dialog
 * when that fails.
 */
#include "boot/platform/Browser.h"

#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>

#include "net/Log.h"
#include "state/PersistInstance.h"
#include "ui/MessageController.h"

namespace {
using Time = std::chrono::steady_clock;
constexpr std::chrono::seconds kPatience(10);  // a system without a browser tells so earlier; some browsers end later

void Tell(const std::string& address) { Dialog().Show("没有可用的浏览器，请访问：\n" + address); }

// SDL_OpenURL takes it for opened in any case.
Routine Watch(pid_t opener, std::string address) {
  const Time::time_point began = Time::now();
  int status = 0;
  while (waitpid(opener, &status, WNOHANG) == 0) co_await RealSeconds(0.1);
  if (status != 0 && Time::now() - began < kPatience) Tell(address);
}
}  // namespace

void Browser::Open(const std::string& address) {
  if (address.starts_with("http://") || address.starts_with("https://")) Current().Show(address);
  else Log::e("no web address: " + address);
}

void Browser::Show(const std::string& address) {
  std::string program = "xdg-open", page = address;
  char* arguments[] = {program.data(), page.data(), nullptr};
  pid_t opener = 0;
  if (posix_spawnp(&opener, program.c_str(), nullptr, nullptr, arguments, environ) != 0) return Tell(address);
  PersistInstance::Instance().StartRoutine(Watch(opener, address));
}
