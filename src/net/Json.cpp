/*
 * Turns records and protocol values into JSON and back, led by the type tables instead of code per
 * class. In both directions a record function walks the fields and a value function switches on
 * the kind, calling the record function again for nested records. Values are reached through
 * untyped pointers, so the type passed in must match the memory behind them. Reading checks the
 * JSON before storing it, and errors gather their path on the way out.
 */
#include "net/Json.h"

#include <cmath>
#include <limits>
#include <map>

#include "net/NumberText.h"

using Blobs = std::map<std::string, std::string>;

std::string ToHex(std::string_view bytes) {
  constexpr char digits[] = "0123456789abcdef";
  std::string hex;
  // Taken as unsigned, since a negative char would give a negative index. The byte 0xAF splits
  // into 10 and 15 and becomes "af".
  for (unsigned char c : bytes) hex += digits[c >> 4], hex += digits[c & 15];
  return hex;
}

std::string FromHex(std::string_view hex) {
  auto digit = [](char c) {
    if (c >= '0' && c <= '9') return c - '0';
    // Setting bit 0x20 turns 'A' (0x41) into 'a' (0x61), so both cases are read alike.
    if (char low = static_cast<char>(c | 0x20); low >= 'a' && low <= 'f') return low - 'a' + 10;
    throw JsonError("not hex");
  };
  if (hex.size() % 2) throw JsonError("half a byte of hex");
  std::string bytes;
  // "4f" gives 4 << 4 | 15, which is 79.
  for (size_t i = 0; i < hex.size(); i += 2) bytes += static_cast<char>(digit(hex[i]) << 4 | digit(hex[i + 1]));
  return bytes;
}

// JSON has no word for what is not a finite number; there it is the protocol's text.
template <class T>
static Json FromNumber(T v) {
  // Widening 0.1f directly would show 0.10000000149011612, hence the way through its text.
  NumberText text(v);
  if (std::isfinite(v)) return NumberText::ToDouble(text);  // 0.1 stays 0.1, also from four bytes
  return std::string(std::string_view(text));
}

template <class T>
static const T& As(const void* value) {
  return *static_cast<const T*>(value);
}

Json ToJson(const Complex* record, int version) {
  if (!record) return nullptr;
  Json json = Json::object();
  for (const RecordField& f : record->Type().fields) {
    // The kind can depend on the version, so the value is described anew with the one that holds
    // here. Fields without a name are left out too.
    Kind kind = f.KindAt(version);
    if (f.name && kind != Kind::None)
      json.emplace(f.name,
                   ToJson({kind, f.element, f.record}, reinterpret_cast<const char*>(record) + f.offset, version));
  }
  return json;
}

Json ToJson(const ValueType& type, const void* value, int version) {
  switch (type.kind) {
    case Kind::Bool:
    case Kind::Flag: return As<bool>(value);
    case Kind::Byte: return As<uint8_t>(value);
    case Kind::Short: return As<int16_t>(value);
    case Kind::Int:
    case Kind::ByteAsInt:
    case Kind::ShortAsInt:
    case Kind::Number: return As<int32_t>(value);
    case Kind::Long:
    case Kind::IntAsLong: return As<int64_t>(value);
    case Kind::Float: return FromNumber(As<float>(value));
    case Kind::Double: return FromNumber(As<double>(value));
    case Kind::Text: return As<std::string>(value);
    case Kind::Record: return ToJson(static_cast<const Complex*>(As<RecBase>(value).Base()), version);
    case Kind::List: {
      Json json = Json::array();
      // VisitList supplies the list with its real entry type, so Data() + i steps by the right
      // size. Entries are described with Kind::None as their own element, which leaves no way to
      // express a list of lists.
      VisitList(type.element, value, [&](const auto& list) {
        for (int i = 0; i < list.size(); ++i)
          json.push_back(ToJson({type.element, Kind::None, type.record}, list.Data() + i, version));
      });
      return json;
    }
    case Kind::Blobs: {
      Json json = Json::object();
      for (auto& [name, bytes] : As<Blobs>(value)) json.emplace(name, ToHex(bytes));
      return json;
    }
    case Kind::None:
    case Kind::PackedByte:
    case Kind::PackedShort: break;
  }
  return nullptr;
}

namespace {
// Fills values from JSON and says in its errors where it stood.
class Reader {
 public:
  Rec<Complex> Record(const RecordType& type, const Json& json) {
    if (json.is_null()) return {};
    if (!json.is_object()) throw JsonError("not a " + std::string(type.name));
    // The 64th nested record is still read, the 65th throws. An error skips the decrement below,
    // which does no harm because each FromJson starts with a new Reader.
    if (++depth_ > 64) throw JsonError("records nested too deeply");
    Rec<Complex> record(type.make());
    for (auto& [name, value] : json.items()) {
      const RecordField* f = type.Find(name);
      if (!f) throw JsonError(std::string(type.name) + " has no field " + name);
      At("." + name, [&] { Value(*f, value, reinterpret_cast<char*>(record.get()) + f->offset); });
    }
    --depth_;
    return record;
  }

  void Value(const ValueType& type, const Json& json, void* value) {
    switch (type.kind) {
      case Kind::Bool:
      case Kind::Flag:
        if (!json.is_boolean()) throw JsonError("not true or false");
        Set<bool>(value, json.get<bool>());
        break;
      case Kind::Byte: Whole<uint8_t>(json, value); break;
      case Kind::Short: Whole<int16_t>(json, value); break;
      case Kind::Int:
      case Kind::ByteAsInt:
      case Kind::ShortAsInt:
      case Kind::Number: Whole<int32_t>(json, value); break;
      case Kind::Long:
      case Kind::IntAsLong: Whole<int64_t>(json, value); break;
      // Text is accepted because FromNumber writes infinities and NaN that way. Both branches
      // yield a float, as Set writes exactly the type it is given.
      case Kind::Float: Set(value, json.is_string() ? NumberText::ToFloat(Text(json)) : Real<float>(json)); break;
      case Kind::Double: Set(value, json.is_string() ? NumberText::ToDouble(Text(json)) : Real<double>(json)); break;
      case Kind::Text: Set(value, Text(json)); break;
      case Kind::Record: Set<RecBase>(value, Record(*type.record, json)); break;
      case Kind::List: VisitList(type.element, value, [&](auto& list) { Fill(type, json, list); }); break;
      case Kind::Blobs:
        if (!json.is_object()) throw JsonError("not an object");
        for (auto& [name, bytes] : json.items())
          static_cast<Blobs*>(value)->insert_or_assign(name, FromHex(Text(bytes)));
        break;
      case Kind::None:
      case Kind::PackedByte:
      case Kind::PackedShort: break;
    }
  }

 private:
  template <class T>
  static void Set(void* value, T v) {
    *static_cast<T*>(value) = std::move(v);
  }
  template <class T>
  static void Whole(const Json& json, void* value) {
    // A number written as 3.0 is refused too: the parser keeps it as floating point.
    if (!json.is_number_integer()) throw JsonError("not a whole number");
    // Beyond the int64_t range the conversion below would wrap: 18446744073709551615 would become
    // -1 and pass the range check.
    bool huge = json.is_number_unsigned() && json.get<uint64_t>() > uint64_t{std::numeric_limits<int64_t>::max()};
    int64_t v = json.get<int64_t>();
    if (huge || v < std::numeric_limits<T>::min() || v > std::numeric_limits<T>::max()) throw JsonError("out of range");
    // The cast also decides how many bytes Set writes; passing v itself would store eight bytes
    // over a smaller field.
    Set(value, static_cast<T>(v));
  }
  template <class T>
  static T Real(const Json& json) {
    if (!json.is_number()) throw JsonError("not a number");
    return json.get<T>();
  }
  static const std::string& Text(const Json& json) {
    if (!json.is_string()) throw JsonError("not a text");
    return json.get_ref<const std::string&>();
  }
  template <class L>
  void Fill(const ValueType& type, const Json& json, L& list) {
    if (!json.is_array() && !json.is_null()) throw JsonError("not a list");
    // JSON null has size 0, so it empties the list.
    list.resize(static_cast<int>(json.size()));
    for (int i = 0; i < list.size(); ++i)
      At("[" + std::to_string(i) + "]",
         [&] { Value({type.element, Kind::None, type.record}, json[static_cast<size_t>(i)], list.Data() + i); });
  }
  template <class F>
  static void At(const std::string& place, F f) {
    // Each level puts its place in front while the error passes. "not a whole number" becomes
    // ".id: not a whole number", then "[3].id: not a whole number", then ".list[3].id: not a whole
    // number"; the colon is added only by the innermost level.
    try {
      f();
    } catch (const std::runtime_error& e) {
      std::string_view what = e.what();
      bool inside = what.starts_with('.') || what.starts_with('[');
      throw JsonError(place + (inside ? "" : ": ") + std::string(what));
    }
  }
  int depth_ = 0;
};
}  // namespace

void FromJson(const ValueType& type, const Json& json, void* value) { Reader().Value(type, json, value); }
Rec<Complex> FromJson(const RecordType& type, const Json& json) { return Reader().Record(type, json); }
