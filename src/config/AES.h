#pragma once
#include <string>
#include <string_view>

// Whole byte buffers under the deployment's key: the settings `fileKey` and `fileStart`, 16 characters each.
namespace AES {
std::string AESEncrypt(std::string_view bytes);
std::string AESDecrypt(std::string_view bytes);  // throws when they were not encrypted under this key
}  // namespace AES

// Scrambles bytes by the setting `scrambleKey`; twice gives them back. It hides nothing from anybody who looks.
namespace SimpleEncrypt {
std::string Encypt(std::string bytes);
}
