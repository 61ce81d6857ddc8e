/*
 * Keeps a table of whole numbers by key, shared by all callers. `Read` empties it, strips
 * comments, cuts the text at the first "**" and gives each line to `ReadLine`. Overrides therefore
 * have to be added after reading. The getters use the first number of whatever `_GetVal` finds.
 */
#include "battle/presentation/effects/EffectTiming.h"

#include <algorithm>
#include <charconv>
#include <sstream>
#include <unordered_map>

#include "engine/objects/Global.h"
#include "engine/resources/Resources.h"
#include "foundation/system/Debug.h"

namespace {

engine::Global<std::unordered_map<std::string, std::vector<int32_t>>> data;

// How long the quoted string at the beginning of a text is; 0 without one.
size_t QuotedLength(std::string_view text) {
  // A doubled quote in a verbatim string, or a backslash elsewhere, skips the next character. The
  // text `"a\"b" = 1` gives 6. An unclosed string gives 0, so its quote then counts as plain text.
  // The text mustn't be empty.
  bool isVerbatim = text.starts_with("@\"");
  size_t at = isVerbatim ? 1 : 0;
  char quote = text[at];
  if (quote != '"' && quote != '\'') return 0;
  for (++at; at < text.size(); ++at) {
    if (isVerbatim ? text.substr(at).starts_with("\"\"") : text[at] == '\\')
      ++at;
    else if (text[at] == quote)
      return at + 1;
  }
  return 0;
}

void ReadLine(std::string line) {
  std::ranges::replace_if(
      line, [](char c) { return c == ',' || c == '=' || c == ';'; }, ' ');
  std::istringstream words(line);
  std::string key;
  words >> key;
  std::vector<int32_t> values;
  for (std::string word; words >> word;) {
    int32_t value = 0;
    auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), value);
    // The whole word has to be a number that fits; "12ms" and "1.5" are left out.
    if (error == std::errc() && end == word.data() + word.size()) values.push_back(value);
  }
  // A line without numbers makes no entry. Of two lines with the same key the first one stays.
  if (!values.empty() && !data->emplace(key, std::move(values)).second)
    Debug::LogError("have duplicated key in GPConfig file " + key);
}

}  // namespace

void EffectTiming::ReadConfigFile() {
  Read(LoadText("GPTestingResources/GPEffectTimingData"));
}

void EffectTiming::Read(std::string_view text) {
  data->clear();
  std::string bare = RemoveComment(text);
  std::istringstream lines(bare.substr(0, bare.find("**")));
  for (std::string line; std::getline(lines, line);) ReadLine(line);
}

std::string EffectTiming::LoadText(const std::string& path) {
  // Read as a line, "1" is a key without values, so a missing file leaves the table empty.
  return engine::Resources::ReadFile(path + ".txt").value_or("1");
}

std::string EffectTiming::RemoveComment(std::string_view text) {
  std::string bare;
  while (!text.empty()) {
    size_t length = 0;
    if (text.starts_with("//")) {
      // The line break itself stays, or the next line would be joined to this one. Without one the
      // length is `npos`, which is cut to the rest of the text below.
      length = text.find('\n');
    } else if (text.starts_with("/*")) {
      size_t end = text.find("*/", 2);
      length = end == text.npos ? end : end + 2;
    } else {
      length = std::max<size_t>(1, QuotedLength(text));
      // Strings are copied whole, so a "//" inside one isn't taken for a comment.
      bare += text.substr(0, length);
    }
    text.remove_prefix(std::min(length, text.size()));
  }
  return bare;
}

void EffectTiming::AddOverrideSetting(const std::string& label, std::vector<int32_t> val) {
  (*data)[label] = std::move(val);
}

const std::vector<int32_t>* EffectTiming::_GetVal(const std::string& key, int prefixIndex, int surffixIndex,
                                                  int suffixIndex2) {
  std::string suffix = std::to_string(surffixIndex);
  // Numbers left at −1 are tried as well, as "-1Hit", and normally just miss. An entry with an
  // empty list is passed over for a less exact key. The pointer is good until the next `Read`.
  for (const std::string& start : {std::to_string(prefixIndex) + key, key})
    for (const std::string& end : {suffix + "_" + std::to_string(suffixIndex2), suffix, std::string()})
      if (auto found = data->find(start + end); found != data->end() && !found->second.empty())
        return &found->second;
  return nullptr;
}

int32_t EffectTiming::GetInt(const std::string& key, int32_t defaultVal) {
  const auto* values = _GetVal(key);
  return values ? values->front() : defaultVal;
}

float EffectTiming::GetFloat(const std::string& key, float defaultVal) {
  // A value of 120 gives 0.12. The default is already in seconds and isn't divided.
  if (const auto* values = _GetVal(key)) return static_cast<float>(values->front()) / 1000;
  Debug::LogError("fail to get value for key " + key);
  return defaultVal;
}
