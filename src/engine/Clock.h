#pragma once
#include <cstdint>

// All clocks of the program. The frame loop steps them; a test steps them by hand and sees the same.
namespace Clock {
double Game();      // seconds of game time: scaled, constant within a frame
float Delta();      // its part of this frame
double Real();      // seconds since the start, not scaled, constant within a frame
float RealDelta();  // its part of this frame
int64_t Frame();    // number of the running frame: compare it for what must happen once a frame

constexpr float kFixedStep = 0.02f;
float Scale();  // 0 stops game time, 1 is normal
void SetScale(float scale);

int64_t DeviceMs();                           // the device's own date: milliseconds since 1970 in UTC
int DeviceZone();                             // seconds that the device's local time is ahead of UTC
void SetDevice(int64_t ms, int zoneSeconds);  // from here on the date follows Real(): for tests

void Advance(double realSeconds, double longestStep);  // by the frame loop only
void Reset();
}  // namespace Clock
