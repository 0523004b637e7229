#pragma once
#include <nlohmann/json.hpp>

#include "net/Complex.h"

// Records and values as JSON: keys are the fields' names in wire order, an absent record is null, raw bytes are hex
// text.
using Json = nlohmann::ordered_json;

// A value that does not fit the type it is meant for; says where it stands.
struct JsonError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// Fields that the data version does not carry are left out.
Json ToJson(const ValueType& type, const void* value, int version);
Json ToJson(const Complex* record, int version);
template <class T>
  requires(!std::is_pointer_v<T>)
Json ToJson(const T& value, int version) {
  return ToJson(TypeOf<T>(), &value, version);
}

// Fields that are left out keep what they begin with; unknown ones are a JsonError.
void FromJson(const ValueType& type, const Json& json, void* value);
Rec<Complex> FromJson(const RecordType& type, const Json& json);
template <class T>
T FromJson(const Json& json) {
  T value{};
  FromJson(TypeOf<T>(), json, &value);
  return value;
}

std::string ToHex(std::string_view bytes);
std::string FromHex(std::string_view hex);  // throws JsonError
