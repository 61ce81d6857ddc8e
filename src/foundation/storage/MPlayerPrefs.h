#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace CV {

// Named values in one encrypted file, for what the game resumes at its next start. It is read at the first
// use; changes reach the disk with `Flush`.
class MPlayerPrefs {
 public:
  static bool HasKey(std::string_view key);

  static void SetString(std::string_view key, std::string_view value);
  static void SetInt(std::string_view key, int32_t value);
  static void SetBool(std::string_view key, bool value);
  static void SetFloat(std::string_view key, float value);
  static void SetLong(std::string_view key, int64_t value);
  static void SetByteArray(std::string_view key, std::string_view value);

  // A missing value reads as 0, false or none; a present one of another type throws std::invalid_argument.
  static std::optional<std::string> GetString(std::string_view key);  // any type, as text
  static int32_t GetInt(std::string_view key);
  static bool GetBool(std::string_view key);
  static float GetFloat(std::string_view key);
  static int64_t GetLong(std::string_view key);
  static std::optional<std::string> GetByteArray(std::string_view key);
  // These add the default where the value is missing.
  static std::string GetString(std::string_view key, std::string_view defaultValue);
  static int32_t GetInt(std::string_view key, int32_t defaultValue);
  static bool GetBool(std::string_view key, bool defaultValue);
  static float GetFloat(std::string_view key, float defaultValue);
  static int64_t GetLong(std::string_view key, int64_t defaultValue);

  static void DeleteKey(std::string_view key);
  static void DeleteAll();

  // Writes the file if anything has changed since the start. False, with a line in the log, where it fails:
  // the next call tries again.
  static bool Flush();

  static bool WasReadPlayerPrefsFileEncrypted();
  static void EnableEncryption(bool enabled);  // of the files written from now on
};

}  // namespace CV
