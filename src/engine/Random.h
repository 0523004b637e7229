#pragma once
#include <cstdint>

// The program's one random source; a test seeds it.
namespace Random {
void Seed(uint64_t seed);
int Int(int from, int below);  // from <= n < below; `from` when the range is empty
float Float(float from, float to);
}  // namespace Random
