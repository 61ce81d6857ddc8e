#include "foundation/storage/PlayerPrefsWrapper.h"

#include <algorithm>

#include "engine/platform/Preferences.h"
#include "engine/platform/Settings.h"
#include "foundation/formats/Encryption.h"
#include "foundation/numbers/NumberText.h"
#include "foundation/system/Watchdog.h"
#include "foundation/text/MParser.h"

namespace Preferences = engine::Preferences;

namespace CV {

namespace {

const engine::Setting code("preferences-check-text", "Kumo3-Sora7",
                           "mixed into the check values; another text drops every stored preference");

constexpr const char* KeyOfKeys = "SWPPK";

std::string GetHashFromData(std::string_view key, std::string_view value) {
  return Encryption::MD5(std::string(key) + code.Get() + std::string(value));
}

std::string Encode(const std::string& key, const std::string& value) {
  return GetHashFromData(key, value) + key + value;
}

// The value of a stored text: behind its check value and its key.
std::optional<std::string> ExtractDataFromEncodedString(const std::string& key, std::string_view encoded) {
  constexpr size_t hashLength = 32;
  const char* wrong = nullptr;
  std::string_view data;
  if (encoded.size() < hashLength + key.size()) {
    wrong = " Invalid Data. (";
  } else {
    data = encoded.substr(hashLength + key.size());
    if (encoded.substr(0, hashLength) != GetHashFromData(key, data))
      wrong = " Invalid Hash. (";
    else if (encoded.substr(hashLength, key.size()) != key)
      wrong = " Invalid Key. (";
  }
  if (!wrong) return std::string(data);
  Watchdog::LogError(wrong + key + ")");
  return std::nullopt;
}

bool Contains(const std::vector<std::string>& keys, const std::string& key) {
  return std::find(keys.begin(), keys.end(), key) != keys.end();
}

}  // namespace

bool PlayerPrefsWrapper::HasKey(const std::string& key) {
  return GetInstance()->_dataCaches.contains(key);
}

std::string PlayerPrefsWrapper::GetString(const std::string& key, const std::string& defaultValue) {
  const auto& values = GetInstance()->_dataCaches;
  auto found = values.find(key);
  return found == values.end() ? defaultValue : found->second;
}

int32_t PlayerPrefsWrapper::GetInt(const std::string& key, int32_t defaultValue) {
  return MParser::ToInt(GetString(key, std::to_string(defaultValue)));
}

float PlayerPrefsWrapper::GetFloat(const std::string& key, float defaultValue) {
  return HasKey(key) ? MParser::ToFloat(GetString(key)) : defaultValue;
}

void PlayerPrefsWrapper::SetString(const std::string& key, const std::string& value) {
  auto* self = GetInstance();
  auto [present, added] = self->_dataCaches.try_emplace(key, value);
  if (!added && present->second == value) return;
  present->second = value;
  self->_dataUpdated = true;
  if (added) self->_keys.push_back(key);
  std::erase(self->_keysToRemove, key);
}

void PlayerPrefsWrapper::SetInt(const std::string& key, int32_t value) {
  SetString(key, std::to_string(value));
}

void PlayerPrefsWrapper::SetFloat(const std::string& key, float value) {
  SetString(key, FloatText(value));
}

void PlayerPrefsWrapper::DeleteKey(const std::string& key) {
  auto* self = GetInstance();
  self->_dataCaches.erase(key);
  std::erase(self->_keys, key);
  if (!Contains(self->_keysToRemove, key)) self->_keysToRemove.push_back(key);
  self->_dataUpdated = true;
}

void PlayerPrefsWrapper::DeleteAll() {
  for (const std::string& key : std::vector(GetInstance()->_keys)) DeleteKey(key);
  GetInstance()->_dataUpdated = true;
}

void PlayerPrefsWrapper::Save() {
  auto* self = GetInstance();
  if (!self->_dataUpdated) return;
  std::string index;
  for (const std::string& key : self->_keys) {
    Preferences::SetText(key, Encode(key, self->_dataCaches[key]));
    index += (index.empty() ? "" : ",") + key;
  }
  for (const std::string& key : self->_keysToRemove) Preferences::Remove(key);
  Preferences::SetText(KeyOfKeys, Encode(KeyOfKeys, index));
  Preferences::Save();
  self->_keysToRemove.clear();
  self->_dataUpdated = false;
}

void PlayerPrefsWrapper::Load() {
  auto* self = GetInstance();
  if (self->_dataUpdated) return Watchdog::LogError("Unable to load from PP, as the data is not sync yet");
  Reset();
  std::string storedIndex = Preferences::GetText(KeyOfKeys);
  if (storedIndex.empty()) return;
  std::optional<std::string> index = ExtractDataFromEncodedString(KeyOfKeys, storedIndex);
  if (!index) return Preferences::Remove(KeyOfKeys);
  for (std::string& key : MParser::ToStringArray(*index, ',')) {
    std::string stored = Preferences::GetText(key);
    if (std::optional<std::string> value = ExtractDataFromEncodedString(key, stored)) {
      self->_dataCaches[key] = *value;
      self->_keys.push_back(std::move(key));
    } else {
      Preferences::Remove(key);
      Watchdog::LogError("Invalid Key loaded from PP: " + key + "\n" + std::to_string(stored.size()) +
                         " bytes");
    }
  }
  Preferences::Save();
}

void PlayerPrefsWrapper::Reset() {
  auto* self = GetInstance();
  self->_dataCaches.clear();
  self->_keys.clear();
  self->_keysToRemove.clear();
  self->_dataUpdated = false;
}

}  // namespace CV
