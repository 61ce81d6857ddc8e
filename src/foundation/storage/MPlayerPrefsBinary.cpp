#include "foundation/storage/MPlayerPrefsBinary.h"

#include "engine/platform/Storage.h"
#include "foundation/formats/ByteStream.h"
#include "foundation/system/Debug.h"

namespace CV {

namespace {

constexpr size_t BufferSize = 51'200;

std::string Path() {
  return engine::Storage::DataFolder() + "/MPPB.dat";
}

// The length of the encrypted table, then the table.
std::optional<PrefsTable> ReadFile(std::string_view bytes) {
  ByteReader file(bytes);
  std::string_view encrypted = file.ReadBytes(file.Read<uint32_t>());
  std::optional<std::string> plain = PrefsTable::Decrypt(encrypted);
  return plain && !file.Failed() ? PrefsTable::FromBytes(*plain) : std::nullopt;
}

}  // namespace

void MPlayerPrefsBinary::Init() {
  if (!engine::Storage::Has(Path())) return;
  std::optional<std::string> file = engine::Storage::Read(Path());
  if (std::optional<PrefsTable> table = ReadFile(file.value_or("")))
    _table = *std::move(table);
  else
    engine::Storage::SetAside(Path());
}

bool MPlayerPrefsBinary::Save() const {
  std::string table = _table.ToBytes();
  if (table.size() >= BufferSize) {
    Debug::LogError("The binary preferences are too large: " + std::to_string(table.size()) + " bytes");
    return false;
  }
  std::string encrypted = PrefsTable::Encrypt(table);
  ByteWriter file;
  file.Write(static_cast<int32_t>(encrypted.size()));
  return engine::Storage::Write(Path(), file.bytes + encrypted);
}

}  // namespace CV
