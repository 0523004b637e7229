#pragma once
#include <cstddef>

// Memory for records and lists: they are small and come and go by the thousand, so what is given back is kept for the
// next ones of its size. Under the address checker it is plain memory, so that no fault hides.
struct Pool {
  static void* Take(size_t size);
  static void Give(void* memory, size_t size);
};
