#pragma once

#include "engine/formats/Serializer.h"
#include "foundation/formats/Encoding.h"

// A record's bytes behind their digest. A changed number would still be read, and make another battle or run
// of it.
namespace SealedRecord {

inline std::string Seal(const std::string& bytes) {
  return Common::Hash::MD5(bytes) + bytes;
}

template <class T>
std::string Write(const T& record) {
  return Seal(engine::Serialize(record));
}

// Null for bytes that were cut or changed, or hold something else.
template <class T>
std::shared_ptr<T> Read(std::string_view sealed) {
  constexpr size_t DigestSize = 32;
  std::string_view bytes = sealed.substr(std::min(DigestSize, sealed.size()));
  auto record = std::make_shared<T>();
  return sealed.starts_with(Common::Hash::MD5(bytes)) && engine::Deserialize(bytes, record.get()) ? record
                                                                                                  : nullptr;
}

}  // namespace SealedRecord
