#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <thread>

#include "engine/Clock.h"
#include "engine/Files.h"
#include "engine/Loop.h"
#include "server/game/LocalServer.h"

// local_server [port]: runs the local server until it is asked to end.
static volatile std::sig_atomic_t ending = 0;

int main(int argc, char** argv) {
  int port = argc > 1 ? std::atoi(argv[1]) : 8600;
  std::signal(SIGINT, [](int) { ending = 1; });
  std::signal(SIGTERM, [](int) { ending = 1; });
  server::LocalServer local(Files::Private().Root() + "/server", port);
  if (!local.Port()) return std::fprintf(stderr, "port %d is taken\n", port), 1;
  std::printf("http://127.0.0.1:%d\n", local.Port());
  std::fflush(stdout);
  using Time = std::chrono::steady_clock;
  for (Time::time_point last = Time::now(); !ending;) {
    std::this_thread::sleep_for(std::chrono::milliseconds(2));
    Time::time_point now = Time::now();
    Loop::Step(std::chrono::duration<double>(now - last).count());
    last = now;
  }
  return 0;
}
