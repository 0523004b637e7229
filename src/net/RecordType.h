#pragma once
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

#include "net/List.h"

class Complex;
struct RecordType;

// How a value travels and how it is held. The protocol sends no types: both sides know them.
enum class Kind : uint8_t {
  None,        // not on the wire at this data version
  Bool,        // bool, 1 byte
  Byte,        // uint8_t, 1 byte
  Short,       // int16_t, 2 bytes
  Int,         // int32_t, 4 bytes
  Long,        // int64_t, 8 bytes
  ByteAsInt,   // int32_t, 1 byte without sign
  ShortAsInt,  // int32_t, 2 bytes
  IntAsLong,   // int64_t, 4 bytes
  Float,       // float, decimal text
  Double,      // double, decimal text
  Text,        // std::string, length and UTF-8
  Record,      // Rec<T>, one byte for presence, then its fields
  List,        // List<T>, count, then the elements
  Blobs,       // std::map<std::string, std::string>, text to raw bytes, with a 4-byte count
  PackedByte,  // 1 byte shared by the next fields, which are parts of it
  PackedShort,
  Flag,    // a part of a packed value: bool
  Number,  // a part of a packed value: int32_t
};

// A value's type as data: what wire, JSON and access by name go by.
struct ValueType {
  Kind kind;
  Kind element = Kind::None;           // of a list
  const RecordType* record = nullptr;  // of a record, or of a list's records
};

struct RecordField : ValueType {
  const char* name = nullptr;
  uint16_t offset = 0;       // where in the record it is held
  uint16_t since = 0;        // data version from which it travels as its kind ...
  Kind before = Kind::None;  // ... and how it did before
  uint8_t shift = 0;         // of a part; for a packed value the number of its parts
  uint16_t mask = 0;         // of a part, in place
  Kind KindAt(int version) const { return version >= since ? kind : before; }
};

// What is known of a record class: its name, how to make one, and its fields in wire order, the base's first.
struct RecordType {
  const char* name;
  Complex* (*make)();
  std::span<const RecordField> fields;
  bool readOnly = false;  // writes nothing

  const RecordField* Find(std::string_view field) const;  // none: no such field
};

// The class of that name ("Pack", "ConfigFile<ItemBase>"), or none.
const RecordType* FindRecord(std::string_view name);
struct KnownRecord {
  const RecordType* record;
  const RecordType* table;  // a ConfigFile of such records
};
std::span<const KnownRecord> AllRecords();  // by name

// Calls f with the list behind a pointer, as the Array that it is.
template <class P, class F>  // P: void* or const void*
void VisitList(Kind element, P list, F f) {
  auto as = [&]<class E>(std::type_identity<E>) {
    using A = std::conditional_t<std::is_same_v<P, void*>, Array<E>, const Array<E>>;
    f(*static_cast<A*>(list));
  };
  switch (element) {
    case Kind::Record: return as(std::type_identity<RecBase>());
    case Kind::Text: return as(std::type_identity<std::string>());
    case Kind::Bool: return as(std::type_identity<bool>());
    case Kind::Byte: return as(std::type_identity<uint8_t>());
    case Kind::Int: return as(std::type_identity<int32_t>());
    case Kind::Long: return as(std::type_identity<int64_t>());
    case Kind::Float: return as(std::type_identity<float>());
    case Kind::Double: return as(std::type_identity<double>());
    default: return;  // the protocol has no other lists
  }
}

template <class T>
constexpr ValueType TypeOf() {
  if constexpr (std::is_same_v<T, bool>) return {Kind::Bool};
  else if constexpr (std::is_same_v<T, uint8_t>) return {Kind::Byte};
  else if constexpr (std::is_same_v<T, int16_t>) return {Kind::Short};
  else if constexpr (std::is_same_v<T, int32_t>) return {Kind::Int};
  else if constexpr (std::is_same_v<T, int64_t>) return {Kind::Long};
  else if constexpr (std::is_same_v<T, float>) return {Kind::Float};
  else if constexpr (std::is_same_v<T, double>) return {Kind::Double};
  else if constexpr (std::is_same_v<T, std::string>) return {Kind::Text};
  else if constexpr (std::is_base_of_v<RecBase, T>) return {Kind::Record, Kind::None, &T::element_type::Class};
  else {
    constexpr ValueType element = TypeOf<typename T::value_type>();
    static_assert(element.kind != Kind::List, "the protocol has no lists of lists");
    return {Kind::List, element.kind, element.record};
  }
}
