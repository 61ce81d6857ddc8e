/*
 * Keeps a table of preferences in one encrypted binary file. Save writes a length and the
 * encrypted table, which holds a count and then a key, a type code and a value for each entry;
 * Init reads the same layout back. Both sides must agree on the order and width of each field,
 * since nothing in the file marks them.
 */
#include "foundation/MPlayerPrefsBinary.h"

#include "engine/Storage.h"
#include "foundation/ByteStream.h"
#include "foundation/Debug.h"

namespace CV {

namespace {

constexpr size_t BufferSize = 51'200;

std::string Path() {
  return engine::Storage::DataFolder() + "/MPPB.dat";
}

struct ValueWriter {
  // A reference, so that what is written lands in the caller's writer although the visitor is a
  // temporary.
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

// By the type codes of the file: 1 and up in the order of the variant.
PrefsTable::Value ReadValue(ByteReader& reader, uint8_t type) {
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
    // Code 6, a byte array; the caller has already turned away codes outside 1 to 6.
    default:
      return ByteArray{std::string(reader.ReadBytes(reader.Read<uint32_t>()))};
  }
}

}  // namespace

void MPlayerPrefsBinary::Init() {
  if (!engine::Storage::Has(Path())) return;
  std::optional<std::string> file = engine::Storage::Read(Path());
  if (!file || !_Deserialize(*file)) {
    // Reading may have stopped halfway, so the entries taken up to then are dropped.
    _table.clear();
    engine::Storage::SetAside(Path());
  }
}

bool MPlayerPrefsBinary::_Deserialize(std::string_view bytes) {
  ByteReader file(bytes);
  std::string_view encrypted = file.ReadBytes(file.Read<uint32_t>());
  std::optional<std::string> plain = PrefsTable::Decrypt(encrypted);
  if (file.Failed() || !plain) return false;
  ByteReader reader(*plain);
  for (uint32_t left = reader.Read<uint32_t>(); left > 0; --left) {
    std::string key(reader.ReadText());
    uint8_t type = reader.Read<uint8_t>();
    if (type < 1 || type > 6) return false;
    PrefsTable::Value value = ReadValue(reader, type);
    // Checked in each round before storing, so that a count larger than the data ends at the first
    // missing entry.
    if (reader.Failed()) return false;
    _table.insert_or_assign(std::move(key), std::move(value));
  }
  // Also catches a failed read of the count itself, where no round may have run.
  return !reader.Failed();
}

bool MPlayerPrefsBinary::Save() const {
  ByteWriter table;
  table.Write(static_cast<int32_t>(_table.size()));
  for (const auto& [key, value] : _table) {
    table.WriteText(key);
    // The index of the variant plus 1: text is 1, a byte array 6. A new order of the variant would
    // change the meaning of existing files.
    table.Write(static_cast<uint8_t>(value.index() + 1));
    std::visit(ValueWriter{table}, value);
  }
  // The limit applies to the table before encryption; 51,199 bytes still pass. Beyond that, the
  // file on disk stays as it was.
  if (table.bytes.size() >= BufferSize) {
    Debug::LogError("The binary preferences are too large: " + std::to_string(table.bytes.size()) + " bytes");
    return false;
  }
  std::string encrypted = PrefsTable::Encrypt(table.bytes);
  ByteWriter file;
  file.Write(static_cast<int32_t>(encrypted.size()));
  return engine::Storage::Write(Path(), file.bytes + encrypted);
}

}  // namespace CV
