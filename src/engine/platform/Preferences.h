#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace engine {

// Small values that stay over restarts, by name. Changes reach the disk with `Save`, and when the program
// ends. Here and in the key store, a file that can't be read is never replaced, and a damaged one is set
// aside.
namespace Preferences {

bool Has(std::string_view key);
std::string GetText(std::string_view key, std::string_view otherwise = "");
// `otherwise` also stands in for a text that is no such number.
int GetInt(std::string_view key, int otherwise = 0);
float GetFloat(std::string_view key, float otherwise = 0);
void SetText(std::string_view key, std::string_view value);
void SetInt(std::string_view key, int value);
void SetFloat(std::string_view key, float value);
void Remove(std::string_view key);
void RemoveAll();
bool Save();

}  // namespace Preferences

// Secrets of this device, such as the key that stored passwords are encrypted with. They lie apart from all
// other data, and each change is on the disk at once.
namespace KeyStore {

std::optional<std::string> Read(std::string_view name);
bool Write(std::string_view name, std::string_view secret);
bool Remove(std::string_view name);
bool Save();  // whether everything is on the disk, after another try where it wasn't

}  // namespace KeyStore
}  // namespace engine
