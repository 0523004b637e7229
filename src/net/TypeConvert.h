/*
 * Copies an integer's memory into a string and folds such a string back by shifts.
 */
#pragma once
#include <algorithm>
#include <bit>
#include <cstdint>
#include <cstring>
#include <string>
#include <string_view>

// Numbers to bytes and back. asc puts the most significant byte first; the protocol always writes it last.
struct TypeConvert {
  template <class T>
  static std::string getBytes(T value, bool asc) {
    std::string bytes(sizeof value, '\0');
    std::memcpy(bytes.data(), &value, sizeof value);
    // memcpy leaves the host's order, so the bytes turn only when the wanted order differs: on a
    // little-endian host int32_t 1 is 01 00 00 00, and asc makes it 00 00 00 01.
    if (asc == (std::endian::native == std::endian::little)) std::reverse(bytes.begin(), bytes.end());
    return bytes;
  }
  static int32_t getInt(std::string_view bytes, bool asc) { return Fold<uint32_t>(bytes, asc); }
  static int16_t getShort(std::string_view bytes, bool asc) { return static_cast<int16_t>(Fold<uint32_t>(bytes, asc)); }
  static int64_t getLong(std::string_view bytes, bool asc) { return static_cast<int64_t>(Fold<uint64_t>(bytes, asc)); }

 private:
  template <class U>
  static U Fold(std::string_view bytes, bool asc) {
    // Empty input gives 0; of too many bytes the first ones taken are shifted out.
    U value = 0;
    for (size_t i = 0; i < bytes.size(); ++i)
      value = (value << 8) | static_cast<uint8_t>(bytes[asc ? i : bytes.size() - 1 - i]);
    return value;
  }
};
