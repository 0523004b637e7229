/*
 * Hands out blocks in steps of 16 bytes from 64 KB chunks and chains returned ones by size.
 * Nothing is locked, so calls must not overlap between threads.
 */
#include "net/Pool.h"

#include <new>
#include <utility>

#if defined(__SANITIZE_ADDRESS__) || __has_feature(address_sanitizer)
void* Pool::Take(size_t size) { return ::operator new(size); }
void Pool::Give(void* memory, size_t) { ::operator delete(memory); }
#else
namespace {
struct Free {
  Free* next;
};
constexpr size_t kStep = 16, kLargest = 512, kChunk = 64 << 10;
Free* kept[kLargest / kStep + 1];  // by size
char *fresh, *freshEnd;            // what is left of the newest chunk
}  // namespace

void* Pool::Take(size_t size) {
  // 40 becomes 48 and uses list 3; Give must get the same size to find the same list.
  size = (size + kStep - 1) / kStep * kStep;
  if (size > kLargest) return ::operator new(size);
  Free*& free = kept[size / kStep];
  if (free) return std::exchange(free, free->next);
  if (freshEnd - fresh < static_cast<ptrdiff_t>(size)) {
    fresh = static_cast<char*>(::operator new(kChunk));
    freshEnd = fresh + kChunk;
  }
  return std::exchange(fresh, fresh + size);
}

void Pool::Give(void* memory, size_t size) {
  size = (size + kStep - 1) / kStep * kStep;
  if (!memory) return;
  if (size > kLargest) return ::operator delete(memory);
  Free*& free = kept[size / kStep];
  // The returned block itself holds the link to the next free one.
  free = new (memory) Free{free};
}
#endif
