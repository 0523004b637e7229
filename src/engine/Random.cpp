/*
 * Draws from one 64-bit Mersenne Twister that starts from random_device, until Seed makes the
 * sequence repeatable.
 */
#include "engine/Random.h"

#include <random>

namespace Random {
namespace {
std::mt19937_64 source{std::random_device{}()};
}

void Seed(uint64_t seed) { source.seed(seed); }
// The distribution includes its upper end, hence below - 1: Int(0, 3) gives 0, 1 or 2.
int Int(int from, int below) { return below <= from ? from : std::uniform_int_distribution(from, below - 1)(source); }
float Float(float from, float to) {
  return from + (to - from) * static_cast<float>(std::uniform_real_distribution(0., 1.)(source));
}
}  // namespace Random
