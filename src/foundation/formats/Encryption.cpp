/*
 * Encrypts and decrypts with AES, feeding it MD5 digests of the key and of a shared start text,
 * and makes plain MD5 digests. For CSV tables the key comes from the path: the flag is taken off,
 * Base64 decoded, and the bytes go to `decrypt`.
 */
#include "foundation/formats/Encryption.h"

#include <algorithm>

#include "engine/formats/Crypto.h"
#include "engine/platform/Settings.h"
#include "engine/text/Unicode.h"
#include "foundation/formats/Encoding.h"

namespace {

// Existing tables can only be read with the text that they were made with.
const engine::Setting startText("table-cipher-text", "Orlunde", "the common part of all table ciphers");

std::string DigestOfUtf16(std::string_view text) {
  std::u16string units = engine::Unicode::ToUtf16(text);
  // Digests the UTF-16 units as they lie in memory, two bytes each. Digesting the UTF-8 bytes
  // instead would give other keys, and existing tables could not be read.
  return engine::Crypto::Md5({reinterpret_cast<const char*>(units.data()), units.size() * 2});
}

}  // namespace

std::string Encryption::MD5(std::string_view input) {
  return Common::Hash::MD5(input);
}

std::string Encryption::MD5ByteCheck(std::string_view file, size_t byteCheck) {
  // A file shorter than `byteCheck` is taken whole. With 3, "abcd" gives "bcd", reversed to "dcb".
  std::string end(file.substr(file.size() - std::min(byteCheck, file.size())));
  std::reverse(end.begin(), end.end());
  return MD5(end);
}

std::string Encryption::encrypt(std::string_view plainTextData, std::string_view key) {
  return engine::Crypto::ToBase64(EncryptAsByteArray(plainTextData, key));
}

std::string Encryption::EncryptAsByteArray(std::string_view dataToEncrypt, std::string_view key) {
  return engine::Crypto::EncryptAes(dataToEncrypt, DigestOfUtf16(key), DigestOfUtf16(startText.Get()));
}

std::optional<std::string> Encryption::decrypt(std::string_view encryptedData, std::string_view key) {
  return engine::Crypto::DecryptAes(encryptedData, DigestOfUtf16(key), DigestOfUtf16(startText.Get()));
}

std::string Encryption::CSV::GetEncryptKey(std::string_view resourcePath) {
  std::u32string characters = engine::Unicode::Decode(resourcePath);
  // Counts characters, not bytes, hence the decoding: "data/hero" gives "ero".
  return engine::Unicode::Encode(
      std::u32string_view(characters).substr(characters.size() - std::min<size_t>(characters.size(), 3)));
}

std::optional<std::string> Encryption::CSV::Decrypt(std::string_view encryptedText, std::string_view path) {
  std::optional<std::string> bytes = engine::Crypto::FromBase64(ClearCsvIsEncryptedFlag(encryptedText));
  return bytes ? decrypt(*bytes, GetEncryptKey(path)) : std::nullopt;
}
