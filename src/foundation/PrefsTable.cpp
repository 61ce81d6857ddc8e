/*
 * Encrypts and decrypts preferences with DES under a key from the settings, fetched at each call,
 * so data can be read back only while that setting stays the same.
 */
#include "foundation/PrefsTable.h"

#include "engine/Crypto.h"
#include "engine/Settings.h"

namespace CV {

namespace {
const engine::Setting preferencesKey(
    "preferences-key", "Vw7#Kp2@",
    "eight characters; existing preferences files can only be read with theirs");
}

std::string PrefsTable::Encrypt(std::string_view plain) {
  std::string key = preferencesKey.Get();
  return engine::Crypto::EncryptDes(plain, key, key);
}

std::optional<std::string> PrefsTable::Decrypt(std::string_view encrypted) {
  std::string key = preferencesKey.Get();
  return engine::Crypto::DecryptDes(encrypted, key, key);
}

}  // namespace CV
