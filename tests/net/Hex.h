#pragma once
#include <fmt/format.h>

#include <string>
#include <string_view>

// Bytes as the protocol's examples are written: pairs of digits, spaces between them for reading only.
inline std::string Hex(std::string_view bytes) {
  std::string hex;
  for (unsigned char c : bytes) hex += fmt::format("{}{:02X}", hex.empty() ? "" : " ", c);
  return hex;
}

inline std::string Unhex(std::string_view hex) {
  std::string bytes;
  for (size_t i = 0; i < hex.size(); ++i)
    if (hex[i] != ' ') bytes += static_cast<char>(std::stoi(std::string(hex.substr(i++, 2)), nullptr, 16));
  return bytes;
}
