#include "foundation/storage/PrefsTable.h"

#include <algorithm>

#include "engine/formats/Crypto.h"
#include "engine/platform/Settings.h"
#include "foundation/formats/ByteStream.h"
#include "foundation/numbers/NumberText.h"
#include "foundation/system/Debug.h"
#include "foundation/text/MParser.h"

namespace CV {

namespace {

using Value = PrefsTable::Value;

const engine::Setting preferencesKey(
    "preferences-key", "Vw7#Kp2@",
    "eight characters; existing preferences files can only be read with theirs");

constexpr std::string_view EntrySeparator = " ; ", PieceSeparator = " : ";

// In the order of the variant.
constexpr std::string_view TypeNames[] = {"System.String", "System.Int32", "System.Boolean",
                                          "System.Single", "System.Int64", "System.Byte[]"};

// Neither separator appears in an escaped text.
std::string Escaped(std::string_view text) {
  std::string escaped;
  for (char c : text) {
    if (c == '\\' || c == ';' || c == ':') escaped += '\\';
    escaped += c;
  }
  return escaped;
}

std::string Unescaped(std::string_view text) {
  std::string plain;
  for (size_t i = 0; i < text.size(); ++i) {
    if (text[i] == '\\' && i + 1 < text.size()) ++i;
    plain += text[i];
  }
  return plain;
}

// Takes what comes before the next separator.
std::string_view TakePiece(std::string_view& rest, std::string_view separator) {
  std::string_view piece = rest.substr(0, rest.find(separator));
  rest.remove_prefix(std::min(rest.size(), piece.size() + separator.size()));
  return piece;
}

template <class N>
std::optional<Value> Number(std::string_view text) {
  if (std::optional<N> number = ReadNumber<N>(text)) return *number;
  return std::nullopt;
}

std::optional<Value> ReadValue(const std::string& text, std::string_view typeName) {
  if (typeName == TypeNames[0]) return text;
  if (typeName == TypeNames[1]) return Number<int32_t>(text);
  if (typeName == TypeNames[2]) return MParser::ToBool(text);
  if (typeName == TypeNames[3]) return Number<float>(text);
  if (typeName == TypeNames[4]) return Number<int64_t>(text);
  if (typeName == TypeNames[5])
    if (std::optional<std::string> bytes = engine::Crypto::FromBase64(text)) return ByteArray{*bytes};
  return std::nullopt;
}

void ReadEntry(PrefsTable& table, std::string_view entry) {
  std::string key = Unescaped(TakePiece(entry, PieceSeparator));
  std::string text = Unescaped(TakePiece(entry, PieceSeparator));
  std::string_view typeName = TakePiece(entry, PieceSeparator);
  if (!entry.empty()) {
    int count = 3;
    for (; !entry.empty(); ++count) TakePiece(entry, PieceSeparator);
    Debug::LogWarning("PlayerPrefs::Deserialize() parameterContent has " + std::to_string(count) +
                      " elements");
  }
  if (std::find(std::begin(TypeNames), std::end(TypeNames), typeName) == std::end(TypeNames))
    return Debug::LogError("Unsupported type: " + std::string(typeName));
  std::optional<Value> value;
  try {
    value = ReadValue(text, typeName);
  } catch (const std::invalid_argument&) {
  }
  if (value)
    table.insert_or_assign(std::move(key), *std::move(value));
  else
    Debug::LogError("Damaged preference: " + key);
}

struct ValueWriter {
  ByteWriter& writer;
  void operator()(const std::string& text) { writer.WriteText(text); }
  void operator()(const ByteArray& array) {
    writer.Write(static_cast<int32_t>(array.bytes.size()));
    writer.bytes += array.bytes;
  }
  template <class N>
  void operator()(N number) {
    writer.Write(number);
  }
};

// The type codes are 1 and up in the order of the variant.
std::optional<Value> ReadValue(ByteReader& reader, uint8_t type) {
  switch (type) {
    case 1:
      return std::string(reader.ReadText());
    case 2:
      return reader.Read<int32_t>();
    case 3:
      return reader.Read<uint8_t>() != 0;
    case 4:
      return reader.Read<float>();
    case 5:
      return reader.Read<int64_t>();
    case 6:
      return ByteArray{std::string(reader.ReadBytes(reader.Read<uint32_t>()))};
    default:
      return std::nullopt;
  }
}

}  // namespace

std::string PrefsTable::TextOf(const Value& value) {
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

std::string_view PrefsTable::TypeNameOf(const Value& value) {
  return TypeNames[value.index()];
}

std::string PrefsTable::ToText() const {
  std::string text;
  for (const auto& [key, value] : *this) {
    if (!text.empty()) text += EntrySeparator;
    text += Escaped(key);
    text += PieceSeparator;
    text += Escaped(TextOf(value));
    text += PieceSeparator;
    text += TypeNameOf(value);
  }
  return text;
}

PrefsTable PrefsTable::FromText(std::string_view text) {
  PrefsTable table;
  if (text.ends_with('\n')) text.remove_suffix(1);
  if (text.ends_with('\r')) text.remove_suffix(1);
  while (!text.empty()) {
    std::string_view entry = TakePiece(text, EntrySeparator);
    if (!entry.empty()) ReadEntry(table, entry);
  }
  return table;
}

std::string PrefsTable::ToBytes() const {
  ByteWriter writer;
  writer.Write(static_cast<int32_t>(size()));
  for (const auto& [key, value] : *this) {
    writer.WriteText(key);
    writer.Write(static_cast<uint8_t>(value.index() + 1));
    std::visit(ValueWriter{writer}, value);
  }
  return std::move(writer.bytes);
}

std::optional<PrefsTable> PrefsTable::FromBytes(std::string_view bytes) {
  PrefsTable table;
  ByteReader reader(bytes);
  for (uint32_t left = reader.Read<uint32_t>(); left > 0; --left) {
    std::string key(reader.ReadText());
    std::optional<Value> value = ReadValue(reader, reader.Read<uint8_t>());
    if (!value || reader.Failed()) return std::nullopt;
    table.insert_or_assign(std::move(key), *std::move(value));
  }
  if (reader.Failed()) return std::nullopt;
  return table;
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
