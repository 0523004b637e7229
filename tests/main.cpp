#include <gtest/gtest.h>

#include "Allocations.h"

namespace {
size_t allocated = 0;
}

// The address checker calls these for every allocation.
extern "C" int __sanitizer_install_malloc_and_free_hooks(void (*)(const volatile void*, size_t),
                                                         void (*)(const volatile void*));

Allocations::Allocations() : before_(allocated) {}
size_t Allocations::Count() const { return allocated - before_; }

int main(int argc, char** argv) {
  __sanitizer_install_malloc_and_free_hooks([](const volatile void*, size_t) { ++allocated; },
                                            [](const volatile void*) {});
  testing::InitGoogleTest(&argc, argv);
  return RUN_ALL_TESTS();
}
