#include "net/Complex.h"

#include <stdexcept>

#include "net/ReceiveMsg.h"

void Complex::Read(ReceiveMsg& rm) { rm.ReceiveFields(Type(), *this); }
void Complex::Write(Message& msg) const { msg.SendFields(Type(), *this); }

static const Field& FieldOf(const Complex& record, std::string_view name) {
  if (const Field* f = record.Type().Find(name)) return *f;
  throw std::out_of_range(std::string(record.Type().name) + " has no field " + std::string(name));
}

int64_t Complex::Number(std::string_view field) const {
  const Field& f = FieldOf(*this, field);
  const char* at = reinterpret_cast<const char*>(this) + f.offset;
  switch (f.kind) {
    case Kind::Bool:
    case Kind::Flag: return *reinterpret_cast<const bool*>(at);
    case Kind::Int:
    case Kind::ByteAsInt:
    case Kind::ShortAsInt:
    case Kind::Number: return *reinterpret_cast<const int32_t*>(at);
    case Kind::Long:
    case Kind::IntAsLong: return *reinterpret_cast<const int64_t*>(at);
    default: throw std::invalid_argument(std::string(field) + " is not a number");
  }
}

const std::string& Complex::Text(std::string_view field) const {
  const Field& f = FieldOf(*this, field);
  if (f.kind != Kind::Text) throw std::invalid_argument(std::string(field) + " is not a text");
  return *reinterpret_cast<const std::string*>(reinterpret_cast<const char*>(this) + f.offset);
}

#if !defined(__SANITIZE_ADDRESS__) && !__has_feature(address_sanitizer)
namespace {
struct Free {
  Free* next;
};
constexpr size_t kStep = 16, kLargest = 512, kChunk = 64 << 10;
Free* kept[kLargest / kStep + 1];  // freed records by size
char *fresh, *freshEnd;            // what is left of the newest chunk
}  // namespace

void* Complex::operator new(size_t size) {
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

void Complex::operator delete(void* memory, size_t size) {
  size = (size + kStep - 1) / kStep * kStep;
  if (size > kLargest) return ::operator delete(memory);
  Free*& free = kept[size / kStep];
  free = new (memory) Free{free};
}
#endif
