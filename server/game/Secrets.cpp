/*
 * Passwords and tokens take the same way: Keep draws a fresh salt and stores it with the PBKDF2
 * print under the given name, in place of an earlier one, and Is repeats the calculation with the
 * stored salt and compares.
 */
#include "server/game/Secrets.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

#include "server/game/Account.h"

namespace server {
// Not stored with the prints: with another count, no kept password or token would match any more.
static constexpr int kRounds = 10000;

static std::string Random() {
  unsigned char bytes[16];
  if (RAND_bytes(bytes, sizeof bytes) != 1) throw std::runtime_error("no random numbers");
  return ToHex({reinterpret_cast<char*>(bytes), sizeof bytes});
}

static std::string Fingerprint(const std::string& secret, const std::string& salt) {
  unsigned char out[32];
  PKCS5_PBKDF2_HMAC(secret.data(), static_cast<int>(secret.size()), reinterpret_cast<const unsigned char*>(salt.data()),
                    static_cast<int>(salt.size()), kRounds, EVP_sha256(), sizeof out, out);
  return ToHex({reinterpret_cast<char*>(out), sizeof out});
}

static void Keep(Account& account, const char* what, const std::string& secret) {
  std::string salt = Random();
  account.kept.Get<Json>("account")[what] = {{"salt", salt}, {"print", Fingerprint(secret, salt)}};
}

static bool Is(Account& account, const char* what, const std::string& secret) {
  const Json& all = account.kept.Get<Json>("account");
  // Where nothing is kept under the name this is null, and the answer is false instead of an
  // exception.
  const Json kept = all.is_object() ? all.value(what, Json()) : Json();
  if (!kept.is_object()) return false;
  std::string print = kept.at("print"), given = Fingerprint(secret, kept.at("salt"));
  // The time of CRYPTO_memcmp does not depend on where the first difference lies. It reads equal
  // lengths, so the sizes are compared first.
  return print.size() == given.size() && CRYPTO_memcmp(print.data(), given.data(), print.size()) == 0;
}

void Secrets::SetPassword(Account& account, const std::string& password) { Keep(account, "password", password); }
bool Secrets::IsPassword(Account& account, const std::string& password) { return Is(account, "password", password); }
bool Secrets::IsToken(Account& account, const std::string& token) { return Is(account, "token", token); }

std::string Secrets::NewToken(Account& account) {
  std::string token = Random();
  Keep(account, "token", token);
  return token;
}
}  // namespace server
