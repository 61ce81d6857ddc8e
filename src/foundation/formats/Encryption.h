#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>

// The cipher of tables, and MD5 digests as 32 lower-case hexadecimal digits.
class Encryption {
 public:
  static std::string MD5(std::string_view input);
  // Of the last `byteCheck` bytes in reverse order, as the manifest of the asset bundles has it.
  static std::string MD5ByteCheck(std::string_view file, size_t byteCheck);

  static std::string encrypt(std::string_view plainTextData, std::string_view key);  // as Base64
  static std::string EncryptAsByteArray(std::string_view dataToEncrypt, std::string_view key);
  // None for damaged bytes or another key.
  static std::optional<std::string> decrypt(std::string_view encryptedData, std::string_view key);

  // An encrypted table is a text that begins with "!". Its key lies in its name.
  struct CSV {
    static bool IsCsvContainEncryptKey(std::string_view text) { return text.starts_with('!'); }
    static std::string_view ClearCsvIsEncryptedFlag(std::string_view text) {
      return text.substr(IsCsvContainEncryptKey(text));
    }
    static std::string GetEncryptKey(std::string_view resourcePath);
    static std::optional<std::string> Decrypt(std::string_view encryptedText, std::string_view path);
  };
};
