#include "foundation/storage/MPlayerPrefs.h"

#include <stdexcept>

#include "engine/formats/Crypto.h"
#include "engine/objects/Global.h"
#include "engine/platform/Storage.h"
#include "foundation/storage/PrefsTable.h"
#include "foundation/system/Debug.h"

namespace CV {

namespace {

class Store {
 public:
  Store() {
    std::string path = _securePath;
    _wasEncrypted = engine::Storage::Has(path);
    if (!_wasEncrypted) path = _plainPath;
    if (!engine::Storage::Has(path)) return;
    std::optional<std::string> text = engine::Storage::Read(path);
    if (text && _wasEncrypted && !text->empty()) {
      text = engine::Crypto::FromBase64(*text);
      if (text) text = PrefsTable::Decrypt(*text);
    }
    Debug::Log("MPプレフスをデシリアライズ");
    if (text)
      table = PrefsTable::FromText(*text);
    else
      engine::Storage::SetAside(path);
  }

  template <class T>
  void Set(std::string_view key, T value) {
    table.Set(key, std::move(value));
    changed = true;
  }
  // Null without the key.
  template <class T>
  const T* Get(std::string_view key) const {
    const PrefsTable::Value* value = table.Find(key);
    if (!value) return nullptr;
    if (const T* found = std::get_if<T>(value)) return found;
    throw std::invalid_argument("the stored value \"" + std::string(key) + "\" is a " +
                                std::string(PrefsTable::TypeNameOf(*value)));
  }
  template <class T>
  T GetOrAdd(std::string_view key, T defaultValue) {
    if (const T* found = Get<T>(key)) return *found;
    Set(key, defaultValue);
    return defaultValue;
  }

  bool Flush() const {
    if (!changed) return true;
    std::string text = table.ToText();
    if (encrypts && !text.empty()) text = engine::Crypto::ToBase64(PrefsTable::Encrypt(text));
    Debug::Log("チュートリアル　MPプレフス　書き込み１");
    return engine::Storage::Write(encrypts ? _securePath : _plainPath, text) &&
           engine::Storage::Remove(encrypts ? _plainPath : _securePath);
  }

  bool WasEncrypted() const { return _wasEncrypted; }

  PrefsTable table;
  bool changed = false, encrypts = true;

 private:
  std::string _plainPath = engine::Storage::DataFolder() + "/PP.dat";
  std::string _securePath = engine::Storage::DataFolder() + "/MPP.dat";
  bool _wasEncrypted = false;
};
engine::Global<Store> store;

template <class T>
T Or(const T* value, T otherwise = {}) {
  return value ? *value : otherwise;
}

}  // namespace

bool MPlayerPrefs::HasKey(std::string_view key) {
  return store->table.Find(key) != nullptr;
}

void MPlayerPrefs::SetString(std::string_view key, std::string_view value) {
  store->Set(key, std::string(value));
}
void MPlayerPrefs::SetInt(std::string_view key, int32_t value) {
  store->Set(key, value);
}
void MPlayerPrefs::SetBool(std::string_view key, bool value) {
  store->Set(key, value);
}
void MPlayerPrefs::SetFloat(std::string_view key, float value) {
  store->Set(key, value);
}
void MPlayerPrefs::SetLong(std::string_view key, int64_t value) {
  store->Set(key, value);
}
void MPlayerPrefs::SetByteArray(std::string_view key, std::string_view value) {
  store->Set(key, ByteArray{std::string(value)});
}

std::optional<std::string> MPlayerPrefs::GetString(std::string_view key) {
  const PrefsTable::Value* value = store->table.Find(key);
  return value ? std::optional(PrefsTable::TextOf(*value)) : std::nullopt;
}
int32_t MPlayerPrefs::GetInt(std::string_view key) {
  return Or(store->Get<int32_t>(key));
}
bool MPlayerPrefs::GetBool(std::string_view key) {
  return Or(store->Get<bool>(key));
}
float MPlayerPrefs::GetFloat(std::string_view key) {
  return Or(store->Get<float>(key));
}
int64_t MPlayerPrefs::GetLong(std::string_view key) {
  return Or(store->Get<int64_t>(key));
}
std::optional<std::string> MPlayerPrefs::GetByteArray(std::string_view key) {
  const ByteArray* array = store->Get<ByteArray>(key);
  return array ? std::optional(array->bytes) : std::nullopt;
}

std::string MPlayerPrefs::GetString(std::string_view key, std::string_view defaultValue) {
  if (std::optional<std::string> text = GetString(key)) return *text;
  SetString(key, defaultValue);
  return std::string(defaultValue);
}
int32_t MPlayerPrefs::GetInt(std::string_view key, int32_t defaultValue) {
  return store->GetOrAdd(key, defaultValue);
}
bool MPlayerPrefs::GetBool(std::string_view key, bool defaultValue) {
  return store->GetOrAdd(key, defaultValue);
}
float MPlayerPrefs::GetFloat(std::string_view key, float defaultValue) {
  return store->GetOrAdd(key, defaultValue);
}
int64_t MPlayerPrefs::GetLong(std::string_view key, int64_t defaultValue) {
  return store->GetOrAdd(key, defaultValue);
}

void MPlayerPrefs::DeleteKey(std::string_view key) {
  store->table.Remove(key);
  store->changed = true;
}
void MPlayerPrefs::DeleteAll() {
  store->table.clear();
  store->changed = true;
}

bool MPlayerPrefs::Flush() {
  return store->Flush();
}
bool MPlayerPrefs::WasReadPlayerPrefsFileEncrypted() {
  return store->WasEncrypted();
}
void MPlayerPrefs::EnableEncryption(bool enabled) {
  store->encrypts = enabled;
}

}  // namespace CV
