/*
 * Takes keys from the settings at each call; the AES pair turns a missing result of Texts into an
 * exception.
 */
#include "config/AES.h"

#include <stdexcept>

#include "engine/Settings.h"
#include "engine/Texts.h"

namespace AES {
static std::string Checked(std::optional<std::string> bytes, const char* fault) {
  if (!bytes) throw std::runtime_error(fault);
  return std::move(*bytes);
}
std::string AESEncrypt(std::string_view bytes) {
  return Checked(Texts::Encrypt(bytes, Settings::Get("fileKey"), Settings::Get("fileStart")),
                 "fileKey and fileStart must have 16 characters");
}
std::string AESDecrypt(std::string_view bytes) {
  return Checked(Texts::Decrypt(bytes, Settings::Get("fileKey"), Settings::Get("fileStart")),
                 "not encrypted under this key");
}
}  // namespace AES

std::string SimpleEncrypt::Encypt(std::string bytes) {
  std::string key = Settings::Get("scrambleKey");
  // One character serves for all bytes, the one at half the key's length: index 2 of 5. An empty
  // key leaves the bytes as they are.
  if (!key.empty())
    for (char& c : bytes) c = static_cast<char>(c ^ key[key.size() / 2]);
  return bytes;
}
