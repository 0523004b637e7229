/*
 * Works on a record through its RecordType, whose field kinds and byte offsets stand in for
 * accessors. Number and Text find a field by name, check its kind and then read memory at its
 * offset, so table and class must agree.
 */
#include "net/Complex.h"

#include <stdexcept>

#include "net/ReceiveMsg.h"

DataVersion Complex::sysVersion;

void Complex::Read(ReceiveMsg& rm) { rm.ReceiveFields(Type(), *this); }
void Complex::Write(Message& msg) const { msg.SendFields(Type(), *this); }

static const RecordField& FieldOf(const Complex& record, std::string_view name) {
  if (const RecordField* f = record.Type().Find(name)) return *f;
  throw std::out_of_range(std::string(record.Type().name) + " has no field " + std::string(name));
}

int64_t Complex::Number(std::string_view field) const {
  const RecordField& f = FieldOf(*this, field);
  const char* at = reinterpret_cast<const char*>(this) + f.offset;
  // The cases go by the width in memory: ByteAsInt and ShortAsInt lie there as int32_t, IntAsLong
  // as int64_t. Kinds not listed, such as Float, throw.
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
  const RecordField& f = FieldOf(*this, field);
  if (f.kind != Kind::Text) throw std::invalid_argument(std::string(field) + " is not a text");
  return *reinterpret_cast<const std::string*>(reinterpret_cast<const char*>(this) + f.offset);
}
