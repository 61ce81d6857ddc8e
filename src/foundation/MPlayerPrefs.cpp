/*
 * Keeps typed preferences in memory and writes them to one of two text files. The store reads a
 * file when it is constructed; after that, getters and setters work on its table alone, and
 * changes reach the disk only through Flush. Each entry is written as key, value and type name,
 * with marks in the first two escaped, so that reading can split the text again. A value keeps the
 * type it was set with, and reading it as another type throws, except through GetString, which
 * turns any type into text.
 */
#include "foundation/MPlayerPrefs.h"

#include <stdexcept>

#include "engine/Crypto.h"
#include "engine/Global.h"
#include "engine/Storage.h"
#include "foundation/Debug.h"
#include "foundation/MParser.h"
#include "foundation/NumberText.h"
#include "foundation/PrefsTable.h"

namespace CV {

namespace {

using Value = PrefsTable::Value;

constexpr std::string_view EntrySeparator = " ; ", PieceSeparator = " : ";

// In the order of the variant.
constexpr std::string_view TypeNames[] = {"System.String", "System.Int32", "System.Boolean",
                                          "System.Single", "System.Int64", "System.Byte[]"};

std::string ToText(const Value& value) {
  // The exact overloads matter: without the one for bool, a truth value would be converted to a
  // number and stored as 1 or 0, not as a word.
  struct {
    std::string operator()(const std::string& text) { return text; }
    std::string operator()(bool truth) { return truth ? "True" : "False"; }
    std::string operator()(float number) { return FloatText(number); }
    std::string operator()(const ByteArray& array) { return engine::Crypto::ToBase64(array.bytes); }
    std::string operator()(int32_t number) { return std::to_string(number); }
    std::string operator()(int64_t number) { return std::to_string(number); }
  } toText;
  return std::visit(toText, value);
}

std::optional<Value> FromText(std::string text, std::string_view typeName) {
  // The argument serves only to choose N; its value is not used. Text that ReadNumber can't take
  // gives an empty result.
  auto number = [&]<class N>(N) -> std::optional<Value> {
    if (std::optional<N> read = ReadNumber<N>(text)) return *read;
    return std::nullopt;
  };
  if (typeName == TypeNames[0]) return text;
  if (typeName == TypeNames[1]) return number(int32_t());
  if (typeName == TypeNames[2]) return MParser::ToBool(text);
  if (typeName == TypeNames[3]) return number(float());
  if (typeName == TypeNames[4]) return number(int64_t());
  if (typeName == TypeNames[5])
    if (std::optional<std::string> bytes = engine::Crypto::FromBase64(text)) return ByteArray{*bytes};
  return std::nullopt;
}

// Neither separator appears in an escaped text.
std::string Escaped(std::string_view text) {
  // "a ; b" becomes "a \; b": the backslash comes between the space and the mark, so a search for
  // the separator with its spaces passes over it. Backslashes are doubled so that Unescaped can
  // tell them from added ones.
  std::string escaped;
  for (char c : text) {
    if (c == '\\' || c == ';' || c == ':') escaped += '\\';
    escaped += c;
  }
  return escaped;
}

std::string Unescaped(std::string_view text) {
  std::string plain;
  // Skips a backslash and takes the next character as it is. One at the very end has nothing to
  // protect and stays.
  for (size_t i = 0; i < text.size(); ++i) {
    if (text[i] == '\\' && i + 1 < text.size()) ++i;
    plain += text[i];
  }
  return plain;
}

// Takes what comes before the next separator.
std::string_view TakePiece(std::string_view& rest, std::string_view separator) {
  // From "k : 5" it takes "k" and leaves "5"; the next call finds no separator, takes "5" and
  // leaves nothing. The minimum keeps the removal within the text in that last case.
  std::string_view piece = rest.substr(0, rest.find(separator));
  rest.remove_prefix(std::min(rest.size(), piece.size() + separator.size()));
  return piece;
}

class Store {
 public:
  Store() {
    // The encrypted file goes first; the plain one is read only where no encrypted one exists.
    std::string path = _securePath;
    _wasEncrypted = engine::Storage::Has(path);
    if (!_wasEncrypted) path = _plainPath;
    if (!engine::Storage::Has(path)) return;
    std::optional<std::string> text = engine::Storage::Read(path);
    // Undoes the steps of Flush in reverse order, Base64 first and then the encryption. An empty
    // text is left alone, since Flush writes an empty table without encrypting it.
    if (text && _wasEncrypted && !text->empty()) {
      text = engine::Crypto::FromBase64(*text);
      if (text) text = PrefsTable::Decrypt(*text);
    }
    // Text that can't be read or decrypted leaves the table empty, and its file is set aside
    // instead of being loaded.
    if (text)
      _Deserialize(*text);
    else
      engine::Storage::SetAside(path);
  }

  template <class T>
  void Set(std::string_view key, T value) {
    // T becomes the stored type, so a key set as int32_t must be read as int32_t, not as int64_t
    // or float. Setting it anew with another type replaces the old one.
    table.Set(key, std::move(value));
    changed = true;
  }
  // Null without the key.
  template <class T>
  const T* Get(std::string_view key) const {
    // The pointer leads into the table, so it must be used before the table changes. A missing key
    // and a wrong type differ: the first gives null, the second throws.
    const Value* value = table.Find(key);
    if (!value) return nullptr;
    if (const T* found = std::get_if<T>(value)) return found;
    throw std::invalid_argument("the stored value \"" + std::string(key) + "\" is a " +
                                std::string(TypeNames[value->index()]));
  }
  template <class T>
  T GetOrAdd(std::string_view key, T defaultValue) {
    // A missing key is stored with the default, which marks the table as changed, so the next
    // Flush writes it. A value of another type throws and is not replaced.
    if (const T* found = Get<T>(key)) return *found;
    Set(key, defaultValue);
    return defaultValue;
  }

  bool Flush() const {
    // Without a change there is nothing to write, which counts as success.
    if (!changed) return true;
    std::string text = _Serialize();
    if (encrypts && !text.empty()) text = engine::Crypto::ToBase64(PrefsTable::Encrypt(text));
    Debug::Log("チュートリアル　MPプレフス　書き込み１");
    // The other file is removed only after the write has succeeded, so a failed write does not
    // cost the older preferences. It has to go because the constructor prefers the encrypted file
    // and would read an outdated one after a switch to plain text.
    return engine::Storage::Write(encrypts ? _securePath : _plainPath, text) &&
           engine::Storage::Remove(encrypts ? _plainPath : _securePath);
  }

  bool WasEncrypted() const { return _wasEncrypted; }

  PrefsTable table;
  bool changed = false, encrypts = true;

 private:
  std::string _Serialize() const {
    std::string text;
    for (const auto& [key, value] : table) {
      if (!text.empty()) text += EntrySeparator;
      text += Escaped(key);
      text += PieceSeparator;
      text += Escaped(ToText(value));
      text += PieceSeparator;
      // Needs no escaping, as none of the type names holds a separator.
      text += TypeNames[value.index()];
    }
    return text;
  }

  void _Deserialize(std::string_view text) {
    // Drops one line end, "\n" or "\r\n", which would otherwise become part of the last type name.
    if (text.ends_with('\n')) text.remove_suffix(1);
    if (text.ends_with('\r')) text.remove_suffix(1);
    if (text.empty()) return;
    Debug::Log("MPプレフスをデシリアライズ");
    while (!text.empty()) {
      std::string_view entry = TakePiece(text, EntrySeparator);
      if (!entry.empty()) _DeserializeEntry(entry);
    }
  }

  void _DeserializeEntry(std::string_view entry) {
    // The three pieces must be taken in this order, since each call shortens the entry. They are
    // unescaped only after the split; before it, a protected mark could pass for a separator.
    std::string key = Unescaped(TakePiece(entry, PieceSeparator));
    std::string valueText = Unescaped(TakePiece(entry, PieceSeparator));
    std::string_view typeName = TakePiece(entry, PieceSeparator);
    // Further pieces are counted and reported, but the first three are still used: "a : 1 :
    // System.Int32 : x : y" warns of 5 elements and stores 1.
    if (!entry.empty()) {
      int count = 3;
      for (; !entry.empty(); ++count) TakePiece(entry, PieceSeparator);
      Debug::LogWarning("PlayerPrefs::Deserialize() parameterContent has " + std::to_string(count) +
                        " elements");
    }
    if (std::find(std::begin(TypeNames), std::end(TypeNames), typeName) == std::end(TypeNames))
      return Debug::LogError("Unsupported type: " + std::string(typeName));
    std::optional<Value> value;
    // A conversion that throws invalid_argument leaves the value empty, like one that returns
    // nothing. Either way only this entry is lost and the following ones are still read.
    try {
      value = FromText(std::move(valueText), typeName);
    } catch (const std::invalid_argument&) {
    }
    // If a key appears twice, the later entry wins.
    if (value)
      table.insert_or_assign(std::move(key), *std::move(value));
    else
      Debug::LogError("Damaged preference: " + key);
  }

  std::string _plainPath = engine::Storage::DataFolder() + "/PP.dat";
  std::string _securePath = engine::Storage::DataFolder() + "/MPP.dat";
  bool _wasEncrypted = false;
};
engine::Global<Store> store;

template <class T>
T Or(const T* value, T otherwise = {}) {
  // Without a value this gives T's zero: 0, 0.0f or false.
  return value ? *value : otherwise;
}

}  // namespace

bool MPlayerPrefs::HasKey(std::string_view key) {
  return store->table.Find(key) != nullptr;
}

void MPlayerPrefs::SetString(std::string_view key, std::string_view value) {
  // Makes a std::string of the view, as the stored type follows from the argument.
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
  // The wrapper keeps bytes apart from text, though both are held in a std::string.
  store->Set(key, ByteArray{std::string(value)});
}

std::optional<std::string> MPlayerPrefs::GetString(std::string_view key) {
  // Looks in the table directly, not through Get, so that no type throws: true gives "True", and a
  // byte array its Base64 text.
  const Value* value = store->table.Find(key);
  return value ? std::optional(ToText(*value)) : std::nullopt;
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
  // A stored number counts as present and comes back as text; only a missing key takes the default
  // and stores it.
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
  // Set even if the key was not there.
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
  // Tells whether the encrypted file existed when the store was constructed, also if it could not
  // be read; later calls of EnableEncryption don't alter it.
  return store->WasEncrypted();
}
void MPlayerPrefs::EnableEncryption(bool enabled) {
  store->encrypts = enabled;
}

}  // namespace CV
