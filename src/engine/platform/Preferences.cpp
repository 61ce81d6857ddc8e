/*
 * Keeps two tables of named texts in memory, each read whole from its own file in the data folder
 * and written back whole. Preferences gather changes until Save or the end of their table, while
 * the key store saves with each change. Numbers pass through as texts. One flag spares writes when
 * nothing has changed, another forbids them when the file on disk couldn't be read.
 */
#include "engine/platform/Preferences.h"

#include <charconv>
#include <filesystem>
#include <map>

#include "engine/objects/Global.h"
#include "engine/platform/Storage.h"

namespace engine {

namespace {

// Named texts in a file: a line each, the name and the text separated by a tab.
class TextTable {
 public:
  explicit TextTable(const char* fileName) : _path(Storage::DataFolder() + "/" + fileName) {
    std::optional<std::string> content = Storage::Read(_path);
    std::error_code error;
    // A missing file is just an empty table. One that exists, or whose existence can't be found
    // out, blocks Save, so that the empty table doesn't overwrite it.
    _isUnreadable = !content && (std::filesystem::exists(_path, error) || error);
    if (!content || _ReadLines(*content)) return;
    // If the damaged file can't be set aside, the flag stops the Save below from replacing it.
    _isUnreadable = !Storage::SetAside(_path);
    _changed = true;
    Save();  // what could be read
  }

  const std::string* Find(std::string_view name) const {
    auto found = _texts.find(name);
    return found == _texts.end() ? nullptr : &found->second;
  }
  void Set(std::string_view name, std::string_view text) {
    // An equal text leaves the table unchanged, so the next Save needn't write.
    if (const std::string* present = Find(name); present && *present == text) return;
    _texts.insert_or_assign(std::string(name), std::string(text));
    _changed = true;
  }
  void Remove(std::string_view name) {
    auto found = _texts.find(name);
    if (found == _texts.end()) return;
    _texts.erase(found);
    _changed = true;
  }
  void Clear() {
    _changed |= !_texts.empty();
    _texts.clear();
  }
  // After a failed write the change stays marked, so the next call tries again.
  bool Save() {
    if (_isUnreadable) return false;
    if (!_changed) return true;
    std::string content;
    for (const auto& [name, text] : _texts) content += Escaped(name) + "\t" + Escaped(text) + "\n";
    if (!Storage::Write(_path, content)) return false;
    _changed = false;
    return true;
  }

 private:
  // False if a line is damaged or cut short.
  bool _ReadLines(std::string_view rest) {
    bool isWhole = true;
    while (!rest.empty()) {
      size_t end = rest.find('\n');
      // Each saved line ends with a newline, so a rest without one was cut short and is dropped:
      // from a, tab, 1, newline, b, tab, 2 only a is kept. A whole line without a tab is skipped,
      // and reading goes on.
      if (end == std::string_view::npos) return false;
      std::string_view line = rest.substr(0, end);
      rest.remove_prefix(end + 1);
      size_t tab = line.find('\t');
      isWhole &= tab != std::string_view::npos;
      if (tab != std::string_view::npos)
        _texts.insert_or_assign(Unescaped(line.substr(0, tab)), Unescaped(line.substr(tab + 1)));
    }
    return isWhole;
  }

  // A raw tab or newline would break the file's lines. Backslashes are doubled, so that a text
  // with a real backslash and t doesn't come back as a tab.
  static std::string Escaped(std::string_view text) {
    std::string escaped;
    for (char c : text) {
      if (c == '\\')
        escaped += "\\\\";
      else if (c == '\t')
        escaped += "\\t";
      else if (c == '\n')
        escaped += "\\n";
      else
        escaped += c;
    }
    return escaped;
  }
  // Undoes Escaped. A backslash before any other character yields that character, and one at the
  // very end stays as it is.
  static std::string Unescaped(std::string_view text) {
    std::string plain;
    for (size_t i = 0; i < text.size(); ++i) {
      bool isEscape = text[i] == '\\' && i + 1 < text.size();
      char c = isEscape ? text[++i] : text[i];
      plain += !isEscape ? c : c == 't' ? '\t' : c == 'n' ? '\n' : c;
    }
    return plain;
  }

  std::string _path;
  std::map<std::string, std::string, std::less<>> _texts;
  bool _changed = false, _isUnreadable = false;
};

struct PreferencesFile : TextTable {
  PreferencesFile() : TextTable("preferences") {}
  // Runs before the base's members are destroyed, so the texts are still there to save.
  ~PreferencesFile() { Save(); }
};
Global<PreferencesFile> preferences;

struct KeyFile : TextTable {
  KeyFile() : TextTable("keys") {}
};
Global<KeyFile> keys;

// The whole text has to be the number: "12" gives 12, but "12px", or "2.5" read as an int, gives
// `otherwise`, as does a number out of range.
template <class Number>
Number ReadNumber(std::string_view key, Number otherwise) {
  const std::string* text = preferences->Find(key);
  if (!text) return otherwise;
  Number number{};
  const char* end = text->data() + text->size();
  auto [stop, error] = std::from_chars(text->data(), end, number);
  return error == std::errc() && stop == end ? number : otherwise;
}

template <class Number>
void WriteNumber(std::string_view key, Number number) {
  // Room enough without a check: an int takes at most 11 characters, as in -2147483648, and the
  // shortest text of a float, which reads back as the same value, fits as well.
  char text[32];
  preferences->Set(key, {text, std::to_chars(text, text + sizeof text, number).ptr});
}

}  // namespace

namespace Preferences {

bool Has(std::string_view key) {
  return preferences->Find(key) != nullptr;
}
std::string GetText(std::string_view key, std::string_view otherwise) {
  const std::string* text = preferences->Find(key);
  return text ? *text : std::string(otherwise);
}
int GetInt(std::string_view key, int otherwise) {
  return ReadNumber(key, otherwise);
}
float GetFloat(std::string_view key, float otherwise) {
  return ReadNumber(key, otherwise);
}
void SetText(std::string_view key, std::string_view value) {
  preferences->Set(key, value);
}
void SetInt(std::string_view key, int value) {
  WriteNumber(key, value);
}
void SetFloat(std::string_view key, float value) {
  WriteNumber(key, value);
}
void Remove(std::string_view key) {
  preferences->Remove(key);
}
void RemoveAll() {
  preferences->Clear();
}
bool Save() {
  return preferences->Save();
}

}  // namespace Preferences

namespace KeyStore {

std::optional<std::string> Read(std::string_view name) {
  const std::string* secret = keys->Find(name);
  return secret ? std::optional(*secret) : std::nullopt;
}
// False means that the secret isn't on the disk, though Read already gives the new one; a later
// Save can still write it.
bool Write(std::string_view name, std::string_view secret) {
  keys->Set(name, secret);
  return keys->Save();
}
bool Remove(std::string_view name) {
  keys->Remove(name);
  return keys->Save();
}
bool Save() {
  return keys->Save();
}

}  // namespace KeyStore
}  // namespace engine
