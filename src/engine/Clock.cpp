/*
 * Keeps game time and real time in one shared state that moves only in Advance, so readings
 * between two steps agree. The device date comes from the system until SetDevice fixes it, and
 * from then on it moves with real time.
 */
#include "engine/Clock.h"

#include <algorithm>
#include <chrono>
#include <ctime>

namespace Clock {
namespace {
struct State {
  double game = 0, real = 0;
  float delta = 0, realDelta = 0, scale = 1;
  int64_t frame = 0;
  bool deviceSet = false;
  int64_t deviceMs = 0;
  int deviceZone = 0;
  double deviceSetAt = 0;
} now;
}  // namespace

double Game() { return now.game; }
float Delta() { return now.delta; }
double Real() { return now.real; }
float RealDelta() { return now.realDelta; }
int64_t Frame() { return now.frame; }
float Scale() { return now.scale; }
void SetScale(float scale) { now.scale = std::max(0.f, scale); }

int64_t DeviceMs() {
  // Set to 1000 when real time stood at 5 s, it reads 3500 at 7.5 s.
  if (now.deviceSet) return now.deviceMs + static_cast<int64_t>((now.real - now.deviceSetAt) * 1000);
  using namespace std::chrono;
  return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

int DeviceZone() {
  if (now.deviceSet) return now.deviceZone;
  std::time_t t = std::time(nullptr);
  std::tm local{};
  localtime_r(&t, &local);
  return static_cast<int>(local.tm_gmtoff);
}

void SetDevice(int64_t ms, int zoneSeconds) {
  now.deviceSet = true;
  now.deviceMs = ms;
  now.deviceZone = zoneSeconds;
  now.deviceSetAt = now.real;
}

void Advance(double realSeconds, double longestStep) {
  now.realDelta = static_cast<float>(realSeconds);
  now.real += realSeconds;
  // The cap comes before the scale: 0.5 s with a longest step of 0.1 and scale 2 gives 0.2, while
  // realDelta stays 0.5.
  double game = std::min(realSeconds, longestStep) * now.scale;
  now.delta = static_cast<float>(game);
  now.game += game;
  ++now.frame;
}

void Reset() { now = {}; }
}  // namespace Clock
