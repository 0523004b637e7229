/*
 * Runs the tests with three things set up around them: a seed for each test that is printed when
 * it fails, counters fed by the address checker's hooks, and a home folder of their own that is
 * removed at the end. Complaints from the program's code become failures of the running test.
 */
#include <gtest/gtest.h>
#include <stdlib.h>

#include <filesystem>
#include <random>

#include "Allocations.h"
#include "Complain.h"
#include "engine/Random.h"

namespace {
size_t allocated = 0, largest = 0;

// Each test draws its own numbers. What has failed fails again: SEED=4711 test_battle --gtest_filter=…
struct Seeds : testing::EmptyTestEventListener {
  unsigned seed = 0;
  void OnTestStart(const testing::TestInfo&) override {
    const char* wanted = std::getenv("SEED");
    // The seed is kept as well as used, because OnTestEnd prints it for the next run.
    Random::Seed(seed = wanted ? static_cast<unsigned>(std::strtoul(wanted, nullptr, 10)) : std::random_device{}());
  }
  void OnTestEnd(const testing::TestInfo& test) override {
    if (test.result()->Failed()) printf("SEED=%u --gtest_filter=%s.%s\n", seed, test.test_suite_name(), test.name());
  }
};
}  // namespace

// The address checker calls these for every allocation.
extern "C" int __sanitizer_install_malloc_and_free_hooks(void (*)(const volatile void*, size_t),
                                                         void (*)(const volatile void*));

// The total only grows, so a count is the difference since the start. The largest is shared and
// begins again with each instance.
Allocations::Allocations() : before_(allocated) { largest = 0; }
size_t Allocations::Count() const { return allocated - before_; }
size_t Allocations::Largest() const { return largest; }

int main(int argc, char** argv) {
  __sanitizer_install_malloc_and_free_hooks(
      [](const volatile void*, size_t size) { ++allocated, largest = std::max(largest, size); },
      [](const volatile void*) {});
  testing::InitGoogleTest(&argc, argv);
  complain = [](const char* file, int line, const std::string& what) { ADD_FAILURE_AT(file, line) << what; };
  // The test framework owns the listener from here on and deletes it.
  testing::UnitTest::GetInstance()->listeners().Append(new Seeds);
  char home[] = "/tmp/ivralan-tests-XXXXXX";  // never the files of whoever runs the tests
  // mkdtemp writes the real name over the X's, so home names the right folder for remove_all too.
  setenv("IVRALAN_HOME", mkdtemp(home), 1);
  int failed = RUN_ALL_TESTS();
  std::filesystem::remove_all(home);
  return failed;
}
