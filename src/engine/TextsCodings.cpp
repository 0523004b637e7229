/*
 * Computes MD5 digests, Base64, percent coding and AES-128 in CBC mode, with OpenSSL doing the
 * digest, Base64 and cipher work. Encrypt and Decrypt are one routine, Cipher, run in two
 * directions. Each call stands alone, and binary results travel in std::string, which may hold
 * zero bytes.
 */
#include <openssl/evp.h>

#include <climits>
#include <memory>

#include "engine/Texts.h"

namespace {
constexpr char kHex[] = "0123456789abcdef";

const unsigned char* Bytes(std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); }
unsigned char* Bytes(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }

std::optional<std::string> Cipher(bool encrypt, std::string_view bytes, std::string_view key, std::string_view start) {
  // OpenSSL takes lengths as int, so the input must leave room below INT_MAX for the added block.
  if (key.size() != 16 || start.size() != 16 || bytes.size() > INT_MAX - 32) return {};
  std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> cipher(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
  // Padding adds 1 to 16 bytes: 16 bytes of input become 32. The surplus is cut off below.
  std::string out(bytes.size() + 16, '\0');
  int length = 0, rest = 0;
  // The last step writes behind the `length` bytes already there. When decrypting, it fails if the
  // padding is malformed or the input is not made of whole blocks.
  if (!EVP_CipherInit_ex(cipher.get(), EVP_aes_128_cbc(), nullptr, Bytes(key), Bytes(start), encrypt) ||
      !EVP_CipherUpdate(cipher.get(), Bytes(out), &length, Bytes(bytes), static_cast<int>(bytes.size())) ||
      !EVP_CipherFinal_ex(cipher.get(), Bytes(out) + length, &rest))
    return {};
  out.resize(static_cast<size_t>(length + rest));
  return out;
}

int HexDigit(char c) {
  // kHex has small letters, so capitals are shifted by 32 first.
  size_t at = std::string_view(kHex).find(c >= 'A' && c <= 'F' ? static_cast<char>(c + 32) : c);
  return at == std::string_view::npos ? -1 : static_cast<int>(at);
}
}  // namespace

namespace Texts {
std::string Md5(std::string_view bytes) {
  unsigned char digest[EVP_MAX_MD_SIZE];
  unsigned length = 0;
  EVP_Digest(bytes.data(), bytes.size(), digest, &length, EVP_md5(), nullptr);
  std::string out;
  for (unsigned i = 0; i < length; ++i) out += {kHex[digest[i] >> 4], kHex[digest[i] & 15]};
  return out;
}

std::string ToBase64(std::string_view bytes) {
  // Four characters for every three bytes begun: 4 bytes need 8.
  std::string out((bytes.size() + 2) / 3 * 4 + 1, '\0');  // and the ending 0 that is written
  EVP_EncodeBlock(Bytes(out), Bytes(bytes), static_cast<int>(bytes.size()));
  out.pop_back();
  return out;
}

std::optional<std::string> FromBase64(std::string_view text) {
  size_t padding = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
  // An equals sign is accepted just in the closing padding; npos, when there is none, passes the
  // comparison.
  if (text.size() % 4 || text.find('=') < text.size() - padding) return {};
  std::string out(text.size() / 4 * 3, '\0');
  if (EVP_DecodeBlock(Bytes(out), Bytes(text), static_cast<int>(text.size())) < 0) return {};
  // The decoder counts padding as zero bytes: "QQ==" yields three, of which "A" remains.
  out.resize(out.size() - padding);
  return out;
}

std::string ToUrl(std::string_view text) {
  std::string out;
  // Works byte by byte, so a character outside ASCII becomes several groups: é gives %C3%A9.
  for (char c : text)
    if ((c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') ||
        std::string_view("-_.~").find(c) != std::string_view::npos)
      out += c;
    else out += {'%', "0123456789ABCDEF"[c >> 4 & 15], "0123456789ABCDEF"[c & 15]};
  return out;
}

std::string FromUrl(std::string_view text) {
  std::string out;
  for (size_t i = 0; i < text.size(); ++i) {
    int high = -1, low = -1;
    // Without two hexadecimal digits behind it, a percent sign is kept as it is.
    if (text[i] == '%' && i + 2 < text.size()) high = HexDigit(text[i + 1]), low = HexDigit(text[i + 2]);
    if (high >= 0 && low >= 0) out += static_cast<char>(high << 4 | low), i += 2;
    else out += text[i] == '+' ? ' ' : text[i];
  }
  return out;
}

std::optional<std::string> Encrypt(std::string_view bytes, std::string_view key, std::string_view start) {
  return Cipher(true, bytes, key, start);
}
std::optional<std::string> Decrypt(std::string_view bytes, std::string_view key, std::string_view start) {
  return Cipher(false, bytes, key, start);
}
}  // namespace Texts
