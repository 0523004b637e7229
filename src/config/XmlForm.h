/*
 * Turns C++ values into XML and back, choosing the branch for lists, strings, numbers and other
 * types at compile time. Write and Read recurse through the same Fields, so one declaration fixes
 * both directions, and NameOf gives list elements the name by which Read finds them again.
 */
#pragma once
#include <pugixml.hpp>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <vector>

#include "engine/Texts.h"

// Plain data as XML: an element for each field, lists as ArrayOf<their type>. A type names its fields once:
//   struct FileData {
//     std::string path;
//     int size = 0;
//     static constexpr const char* kXml = "FileData";
//     void Fields(auto&& field) { field("path", path), field("size", size); }
//   };
namespace XmlForm {
template <class T>
struct IsList : std::false_type {};
template <class T>
struct IsList<std::vector<T>> : std::true_type {};

template <class T>
std::string NameOf() {
  if constexpr (IsList<T>::value) {
    // Only the first letter is raised: a vector of int is "ArrayOfInt", a vector of those
    // "ArrayOfArrayOfInt".
    std::string element = NameOf<typename T::value_type>();
    element[0] = static_cast<char>(std::toupper(element[0]));
    return "ArrayOf" + element;
  } else if constexpr (std::is_same_v<T, std::string>) return "string";
  else if constexpr (std::is_same_v<T, bool>) return "boolean";
  else if constexpr (std::is_same_v<T, int>) return "int";
  else if constexpr (std::is_same_v<T, int64_t>) return "long";
  else return T::kXml;
}

// The value is not const because Fields, which Read uses too, hands out references that can be
// written.
template <class T>
void Write(pugi::xml_node node, T& value) {
  if constexpr (IsList<T>::value) {
    for (auto& element : value) Write(node.append_child(NameOf<typename T::value_type>().c_str()), element);
  } else if constexpr (std::is_same_v<T, std::string>) node.text().set(value.c_str());
  else if constexpr (std::is_arithmetic_v<T>) node.text().set(value);
  else value.Fields([&](const char* name, auto& field) { Write(node.append_child(name), field); });
}

template <class T>
void Read(pugi::xml_node node, T& value) {
  if constexpr (IsList<T>::value) {
    const std::string name = NameOf<typename T::value_type>();
    // Adds to what the list already holds, and passes over elements of another name.
    for (auto element : node.children(name.c_str())) Read(element, value.emplace_back());
  } else if constexpr (std::is_same_v<T, std::string>) value = node.text().get();
  else if constexpr (std::is_arithmetic_v<T>) {
    auto number = Texts::Parse<T>(node.text().get());
    if (!number) throw std::runtime_error(std::string("no number in ") + node.name());
    value = *number;
  } else {
    value.Fields([&](const char* name, auto& field) {
      // A missing element leaves the field as it was, so the type's defaults survive.
      if (auto child = node.child(name)) Read(child, field);
    });
  }
}
}  // namespace XmlForm
