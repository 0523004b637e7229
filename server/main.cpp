/*
 * Starts the local server on a port, prints one line and drives the event loop until a signal ends
 * it. When the port is taken, it asks there whether a local server answers, and ends with 0 if so
 * and with 1 if not.
 */
#include <fmt/format.h>

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <thread>

#include "engine/Clock.h"
#include "engine/Files.h"
#include "engine/Http.h"
#include "engine/Loop.h"
#include "server/game/LocalServer.h"

// local_server [port]: runs the local server until it is asked to end, and tells its address. If another one has the port,
// that one serves.
static volatile std::sig_atomic_t ending = 0;

static void Frame(double seconds) {
  // The short sleep keeps the loop from using a whole processor core.
  std::this_thread::sleep_for(std::chrono::milliseconds(2));
  Loop::Step(seconds);
}
static bool AnotherServes(const std::string& address) {
  // AccountService answers this method with a field userProtocol, by which a local server is told
  // from another program.
  const auto asked = Http::Post(address, {{"method", "queryProtocols"}}, {}, {.totalSeconds = 5});
  while (!asked->Done()) Frame(0.002);
  return asked->Reply().body.find("userProtocol") != std::string::npos;
}

int main(int argc, char** argv) {
  int port = argc > 1 ? std::atoi(argv[1]) : 8600;
  std::signal(SIGINT, [](int) { ending = 1; });
  std::signal(SIGTERM, [](int) { ending = 1; });
  server::LocalServer local(Files::Private().Root() + "/server", port);
  const std::string address = fmt::format("http://127.0.0.1:{}", local.Port() ? local.Port() : port);
  const bool serves = local.Port() || AnotherServes(address);
  std::puts(serves ? address.c_str() : fmt::format("port {} is taken by another program", port).c_str());
  // Into a pipe the output is buffered, and a program waiting for the address would not get it
  // while the server runs.
  std::fflush(stdout);
  if (!local.Port()) return serves ? 0 : 1;
  using Time = std::chrono::steady_clock;
  for (Time::time_point last = Time::now(); !ending;) {
    const Time::time_point now = Time::now();
    Frame(std::chrono::duration<double>(now - last).count());
    last = now;
  }
  return 0;
}
