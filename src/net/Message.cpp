/*
 * Turns values into bytes in one growing buffer, where at_ marks the next free byte and end_ the
 * end of the room. Records go field by field through SendFields, guided by their RecordType; what
 * it does not write itself it hands to Send with a ValueType, which leads back to SendFields for
 * nested records. The first kFrame bytes stay reserved from construction on, so that Format can
 * put the length there without moving the body. Format and FormatLocal both end in Take, which
 * copies the bytes out and sets at_ back.
 */
#include "net/Message.h"

#include <algorithm>

#include "net/NumberText.h"
#include "net/TypeConvert.h"

Message::Message(int version) : version(version) { Grow(0); }

// Doubling what is needed keeps copies rare. Pointers into the old buffer are void afterwards, so
// callers must read at_ again. The constructor's call finds no buffer and starts behind the frame:
// 4 bytes used, 256 of room.
void Message::Grow(size_t more) {
  size_t used = static_cast<size_t>(at_ - start_.get());
  if (!start_) used = kFrame;
  size_t room = std::max<size_t>(256, 2 * (used + more));
  std::unique_ptr<char[]> fresh(new char[room]);
  if (start_) std::memcpy(fresh.get(), start_.get(), used);
  start_ = std::move(fresh);
  at_ = start_.get() + used;
  end_ = start_.get() + room;
}

void Message::Send(float v) { SendByteArray(NumberText(v)); }
void Message::Send(double v) { SendByteArray(NumberText(v)); }

// The high bit says that another byte follows: 300 goes out as 0x82 0x2C, and 16200, above 16129,
// as 0x80 0xFE 0x48.
void Message::SendLength(int n) {
  if (n < 0 || n > kMaxLength) throw CodecError("length " + std::to_string(n) + " has no encoding");
  // The two-byte form ends at 127 x 127, so that some lengths take three bytes although two would hold them.
  if (n > 127 * 127) Put(static_cast<uint8_t>(0x80 | n >> 14));
  if (n > 127) Put(static_cast<uint8_t>(0x80 | (n >> 7 & 0x7F)));
  Put(static_cast<uint8_t>(n & 0x7F));
}

void Message::SendByteArray(std::string_view bytes) {
  // Checked before the cast to int, which could turn a huge size into a small or negative one.
  if (bytes.size() > kMaxLength) throw CodecError("text of " + std::to_string(bytes.size()) + " bytes has no encoding");
  SendLength(static_cast<int>(bytes.size()));
  if (end_ - at_ < static_cast<ptrdiff_t>(bytes.size())) Grow(bytes.size());
  std::copy(bytes.begin(), bytes.end(), at_);
  at_ += bytes.size();
}

void Message::Send(const Complex* record) {
  Send(record != nullptr);
  if (record) SendFields(record->Type(), *record);
}

void Message::SendRecords(const Array<RecBase>& list) {
  SendLength(list.size());
  for (const RecBase *r = list.Data(), *end = r + list.size(); r != end; ++r)
    Send(static_cast<const Complex*>(r->Base()));
}

static int32_t Packed(const RecordField* part, int parts, const char* record) {
  int32_t all = 0;
  for (const RecordField* end = part + parts; part != end; ++part) {
    const char* at = record + part->offset;
    int32_t v = part->kind == Kind::Flag ? *reinterpret_cast<const bool*>(at) : *reinterpret_cast<const int32_t*>(at);
    // With shift 4 and mask 0xF0, 5 becomes 0x50, while 17 becomes 0x110 and is cut to 0x10.
    all |= static_cast<int32_t>(static_cast<uint32_t>(v) << part->shift) & part->mask;  // spares its neighbours
  }
  return all;
}

template <class Wire, class Held>
static char* Store(char* at, const char* value) {
  // The held value must fit the wire type: as a byte, 300 would go out as 44.
  Wire wire = static_cast<Wire>(*reinterpret_cast<const Held*>(value));
  std::memcpy(at, &wire, sizeof wire);
  return at + sizeof wire;
}

void Message::SendFields(const RecordType& type, const Complex& record) {
  if (type.readOnly) return;
  const char* base = reinterpret_cast<const char*>(&record);
  const RecordField *f = type.fields.data(), *end = f + type.fields.size();
  // Plain numbers, most of all fields, are written here: room is made for all of them at once.
  auto room = [&] {
    // No plain number is wider than eight bytes, so this covers the remaining fields even if all
    // are Long.
    size_t most = 8 * static_cast<size_t>(end - f);
    if (end_ - at_ < static_cast<ptrdiff_t>(most)) Grow(most);
    return at_;
  };
  char* at = room();
  for (; f != end; ++f) {
    const char* value = base + f->offset;
    Kind kind = f->KindAt(version);
    switch (kind) {
      case Kind::Bool: at = Store<uint8_t, bool>(at, value); break;
      case Kind::Int: at = Store<int32_t, int32_t>(at, value); break;
      case Kind::Long: at = Store<int64_t, int64_t>(at, value); break;
      case Kind::ByteAsInt: at = Store<uint8_t, int32_t>(at, value); break;
      case Kind::ShortAsInt: at = Store<int16_t, int32_t>(at, value); break;
      case Kind::IntAsLong: at = Store<int32_t, int64_t>(at, value); break;
      case Kind::PackedByte:
      case Kind::PackedShort: {
        // The shift of a packed field holds the number of parts that follow it in the table. They
        // travel merged into this one number, so the loop has to skip them.
        int32_t packed = Packed(f + 1, f->shift, base);
        f += f->shift;
        // Copies two bytes even for PackedByte, where at then moves by one and the next write
        // covers the second. The eight bytes counted for the field leave room for it.
        std::memcpy(at, &packed, 2);
        at += kind == Kind::PackedByte ? 1 : 2;
        break;
      }
      default:
        // Send writes at at_ and may move the buffer, so the local cursor is handed over before
        // the call and fetched again after it.
        at_ = at;
        if (kind == f->kind) Send(*f, value);  // else it does not travel: only numbers change their width
        at = room();
    }
  }
  at_ = at;
}

template <class T>
static const T& As(const void* value) {
  return *static_cast<const T*>(value);
}

void Message::Send(const ValueType& type, const void* value) {
  switch (type.kind) {
    case Kind::Bool: return Send(As<bool>(value));
    case Kind::Byte: return Put(As<uint8_t>(value));
    case Kind::Short: return Put(As<int16_t>(value));
    case Kind::Int: return Put(As<int32_t>(value));
    case Kind::Long: return Put(As<int64_t>(value));
    case Kind::ByteAsInt: return Put(static_cast<uint8_t>(As<int32_t>(value)));
    case Kind::ShortAsInt: return Put(static_cast<int16_t>(As<int32_t>(value)));
    case Kind::IntAsLong: return Put(static_cast<int32_t>(As<int64_t>(value)));
    case Kind::Float: return Send(As<float>(value));
    case Kind::Double: return Send(As<double>(value));
    case Kind::Text: return SendByteArray(As<std::string>(value));
    case Kind::Record: return Send(static_cast<const Complex*>(As<RecBase>(value).Base()));
    case Kind::List:
      if (type.element == Kind::Record) return SendRecords(As<Array<RecBase>>(value));
      return VisitList(type.element, value, [&](const auto& list) {
        SendLength(list.size());
        if constexpr (!std::is_same_v<decltype(list), const Array<RecBase>&>)
          for (int i = 0; i < list.size(); ++i) Send(list.Data()[i]);
      });
    case Kind::Blobs: {
      auto& blobs = As<std::map<std::string, std::string>>(value);
      // This count takes four bytes, not the one to three of a list; ReceiveMsg reads it with
      // ReceiveInt.
      Put(static_cast<int32_t>(blobs.size()));
      for (auto& [name, bytes] : blobs) SendByteArray(name), SendByteArray(bytes);
      return;
    }
    case Kind::None:
    case Kind::PackedByte:
    case Kind::PackedShort:
    case Kind::Flag:
    case Kind::Number: return;
  }
}

std::string Message::Take(int from) {
  std::string all(start_.get() + from, static_cast<size_t>(at_ - start_.get() - from));
  at_ = start_.get() + kFrame;
  return all;
}
std::string Message::FormatLocal() { return Take(kFrame); }
std::string Message::Format() {
  // The length counts its own four bytes: a body of 10 bytes says 14. It must be in place before
  // Take copies the buffer.
  std::string length = TypeConvert::getBytes(TotalLength() + kFrame, false);
  std::copy(length.begin(), length.end(), start_.get());
  return Take(0);
}
