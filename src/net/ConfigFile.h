#pragma once
#include <cstddef>

#include "net/Complex.h"

// One table as the archive and local saves hold it: its version and its rows.
template <class T>
struct ConfigFile : Complex {
  std::string version;
  List<T> list;

  static const RecordField kFields[2];
  static const RecordType Class;
  const RecordType& Type() const override { return Class; }
};
#pragma clang diagnostic push
#pragma clang diagnostic ignored "-Winvalid-offsetof"  // records have one plain base chain
template <class T>
constexpr RecordField ConfigFile<T>::kFields[2] = {
    {{Kind::Text}, "version", offsetof(ConfigFile, version)},
    {{Kind::List, Kind::Record, &T::Class}, "list", offsetof(ConfigFile, list)},
};
#pragma clang diagnostic pop
template <class T>
constexpr RecordType ConfigFile<T>::Class = {"ConfigFile", []() -> Complex* { return new ConfigFile; }, kFields};
