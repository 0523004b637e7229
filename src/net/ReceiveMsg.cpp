/*
 * Reads values back from a byte string, with cur_ as the position of the next unread byte. Receive
 * picks the reader for a ValueType; records pass through ReceiveRecord to ReceiveFields, which
 * reads plain numbers itself and calls Receive for the rest, so nested records and lists recurse.
 * The fields must be read in the order and with the data version in which Message wrote them.
 * Input that is cut off or malformed ends in a CodecError.
 */
#include "net/ReceiveMsg.h"

#include "net/Log.h"
#include "net/NumberText.h"

ReceiveMsg::ReceiveMsg(std::string bytes, int version) : version(version), bytes_(std::move(bytes)) {
  Log::d("READ:");
  Log::dl(bytes_);
}

ReceiveMsg ReceiveMsg::OfFrame(std::string frame, int version) {
  // Starts empty and gets the frame afterwards, so the constructor does not dump it to the log.
  ReceiveMsg rm({}, version);
  rm.bytes_ = std::move(frame);
  // The stated length includes its own four bytes, so it must equal the size of the whole frame.
  // Reading it leaves the cursor at the body.
  if (int length = rm.ReceiveInt(); length != static_cast<int>(rm.bytes_.size()))
    throw CodecError("a frame of " + std::to_string(rm.bytes_.size()) + " bytes says " + std::to_string(length));
  return rm;
}

void ReceiveMsg::ThrowShort(size_t wanted) const {
  throw CodecError("cut off: " + std::to_string(wanted) + " bytes wanted at " + std::to_string(cur_) + ", " +
                   std::to_string(Left()) + " left");
}

// The result points into bytes_ and is not a copy, so it must be used or copied while the message
// lives. On failure the cursor stays where it was.
std::string_view ReceiveMsg::ReadSize(int n) {
  if (n < 0 || n > Left()) ThrowShort(static_cast<size_t>(n));
  std::string_view part(bytes_.data() + cur_, static_cast<size_t>(n));
  cur_ += n;
  return part;
}

float ReceiveMsg::ReceiveFloat() { return NumberText::ToFloat(ReadSize(ReceiveLength())); }
double ReceiveMsg::ReceiveDouble() { return NumberText::ToDouble(ReadSize(ReceiveLength())); }

// Undoes SendLength: 0x82 0x2C gives 2 * 128 + 44 = 300, and 0x80 0xFE 0x48 gives 126 * 128 + 72 =
// 16200.
int ReceiveMsg::ReceiveLength() {
  int a = ReceiveByte();
  if (a < 0x80) return a;
  int b = ReceiveByte();
  if (b < 0x80) return (a & 0x7F) << 7 | b;
  return ((a & 0x7F) << 14) + ((b & 0x7F) << 7) + ReceiveByte();
}

int ReceiveMsg::ReceiveCount(int least) {
  int count = ReceiveLength();
  // Tested before anybody reserves memory for the count: with 40 bytes left and at least 4 for
  // each element, more than 10 elements are refused.
  if (count > Left() / least) ThrowShort(static_cast<size_t>(count) * static_cast<size_t>(least));
  return count;
}

Rec<Complex> ReceiveMsg::ReceiveRecord(const RecordType& type) {
  if (!ReceiveBool()) return {};
  Rec<Complex> record(type.make());
  ReceiveFields(type, *record);
  return record;
}

static void Unpack(const RecordField* part, int parts, int32_t all, char* record) {
  for (const RecordField* end = part + parts; part != end; ++part) {
    char* at = record + part->offset;
    // With mask 0xF0 and shift 4, 0x50 gives 5. The caller passes no more than 16 bits, so no part
    // comes out negative.
    int32_t v = (all & part->mask) >> part->shift;
    if (part->kind == Kind::Flag) *reinterpret_cast<bool*>(at) = v != 0;
    else *reinterpret_cast<int32_t*>(at) = v;
  }
}

void ReceiveMsg::ReceiveFields(const RecordType& type, Complex& record) {
  constexpr int kDeepest = 64;  // real records nest 6 deep; a hostile message must not use up the stack
  // Counts the levels of the recursion through Receive and ReceiveRecord; the 65th throws.
  if (++depth_ > kDeepest) throw CodecError("records nested too deeply");
  char* base = reinterpret_cast<char*>(&record);
  const char *start = bytes_.data(), *at = start + cur_, *last = start + bytes_.size();
  auto load = [&]<class Wire, class Held>(std::type_identity<Wire>, Held* held) {
    Wire wire;
    if (last - at < static_cast<ptrdiff_t>(sizeof wire)) {
      // Brings cur_ up to date first, since ThrowShort reports the position and the bytes left
      // from it.
      cur_ = static_cast<int>(at - start);
      ThrowShort(sizeof wire);
    }
    std::memcpy(&wire, at, sizeof wire);
    at += sizeof wire;
    *held = static_cast<Held>(wire);
  };
  // These tags tell load how wide the number is on the wire; the pointer tells it the type to
  // store. Bytes widen without a sign, the other widths with one.
  constexpr std::type_identity<uint8_t> byte;
  constexpr std::type_identity<int16_t> two;
  constexpr std::type_identity<int32_t> four;
  constexpr std::type_identity<int64_t> eight;
  // Plain numbers, most of all fields, are read here, with the cursor at hand.
  for (const RecordField *f = type.fields.data(), *end = f + type.fields.size(); f != end; ++f) {
    char* value = base + f->offset;
    Kind kind = f->KindAt(version);
    switch (kind) {
      case Kind::Bool: load(byte, reinterpret_cast<bool*>(value)); break;
      case Kind::Int: load(four, reinterpret_cast<int32_t*>(value)); break;
      case Kind::Long: load(eight, reinterpret_cast<int64_t*>(value)); break;
      case Kind::ByteAsInt: load(byte, reinterpret_cast<int32_t*>(value)); break;
      case Kind::ShortAsInt: load(two, reinterpret_cast<int32_t*>(value)); break;
      case Kind::IntAsLong: load(four, reinterpret_cast<int64_t*>(value)); break;
      case Kind::PackedByte:
      case Kind::PackedShort: {
        int32_t all;
        kind == Kind::PackedByte ? load(byte, &all) : load(two, &all);
        // load extends the sign of a two-byte number: 0x8001 arrives as -32767, and the mask makes
        // it 0x8001 again before it is split.
        Unpack(f + 1, f->shift, all & 0xFFFF, base);
        f += f->shift;
        break;
      }
      default:
        // Receive works with cur_, so the local cursor is written back before the call and read
        // again after it. For Kind::None nothing is read and the field keeps its value.
        cur_ = static_cast<int>(at - start);
        Receive({kind, f->element, f->record}, value);
        at = start + cur_;
    }
  }
  cur_ = static_cast<int>(at - start);
  --depth_;
}

template <class T>
static T& As(void* value) {
  return *static_cast<T*>(value);
}

void ReceiveMsg::Receive(const ValueType& type, void* value) {
  switch (type.kind) {
    case Kind::Bool: As<bool>(value) = ReceiveBool(); break;
    case Kind::Byte: As<uint8_t>(value) = ReceiveByte(); break;
    case Kind::Short: As<int16_t>(value) = ReceiveShort(); break;
    case Kind::Int: As<int32_t>(value) = ReceiveInt(); break;
    case Kind::Long: As<int64_t>(value) = ReceiveLong(); break;
    case Kind::ByteAsInt: As<int32_t>(value) = ReceiveByte(); break;
    case Kind::ShortAsInt: As<int32_t>(value) = ReceiveShort(); break;
    case Kind::IntAsLong: As<int64_t>(value) = ReceiveInt(); break;
    case Kind::Float: As<float>(value) = ReceiveFloat(); break;
    case Kind::Double: As<double>(value) = ReceiveDouble(); break;
    case Kind::Text: As<std::string>(value).assign(ReadSize(ReceiveLength())); break;
    case Kind::Record: As<RecBase>(value) = ReceiveRecord(*type.record); break;
    case Kind::List: ReceiveList(type, value); break;
    case Kind::Blobs: {
      auto& blobs = As<std::map<std::string, std::string>>(value);
      blobs.clear();
      for (int n = ReceiveInt(); n > 0; --n) {
        // Read in a statement of its own, because the order in which arguments are evaluated is
        // not fixed and the name comes first on the wire.
        std::string name = ReceiveString();
        if (!blobs.try_emplace(std::move(name), ReceiveByteArray()).second) throw CodecError("a key comes twice");
      }
      break;
    }
    case Kind::None:
    case Kind::PackedByte:
    case Kind::PackedShort:
    case Kind::Flag:
    case Kind::Number: break;
  }
}

void ReceiveMsg::ReceiveList(const ValueType& type, void* value) {
  VisitList(type.element, value, [&](auto& list) {
    using E = std::remove_cvref_t<decltype(*list.Data())>;
    constexpr bool plain = std::is_arithmetic_v<E> && !std::is_floating_point_v<E>;
    list.clear();
    // Whole numbers are counted at their full size; texts, floating-point numbers and records take
    // at least one byte, for their length or presence.
    list.resize(ReceiveCount(plain ? sizeof(E) : 1));
    for (E *e = list.Data(), *end = e + list.size(); e != end; ++e)
      if constexpr (std::is_same_v<E, RecBase>) *e = ReceiveRecord(*type.record);
      else Receive({type.element}, e);
  });
}
