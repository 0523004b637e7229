#include <gtest/gtest.h>
#include <stdlib.h>

#include <filesystem>

#include "Allocations.h"

namespace {
size_t allocated = 0, largest = 0;
}

// The address checker calls these for every allocation.
extern "C" int __sanitizer_install_malloc_and_free_hooks(void (*)(const volatile void*, size_t),
                                                         void (*)(const volatile void*));

Allocations::Allocations() : before_(allocated) { largest = 0; }
size_t Allocations::Count() const { return allocated - before_; }
size_t Allocations::Largest() const { return largest; }

int main(int argc, char** argv) {
  __sanitizer_install_malloc_and_free_hooks(
      [](const volatile void*, size_t size) { ++allocated, largest = std::max(largest, size); },
      [](const volatile void*) {});
  testing::InitGoogleTest(&argc, argv);
  char home[] = "/tmp/ivralan-tests-XXXXXX";  // never the files of whoever runs the tests
  setenv("IVRALAN_HOME", mkdtemp(home), 1);
  int failed = RUN_ALL_TESTS();
  std::filesystem::remove_all(home);
  return failed;
}
