/*
 * Offers Base64 and MD5 as texts on top of the engine's crypto functions; an empty result from
 * Base64 decoding turns into an exception here.
 */
#include "foundation/formats/Encoding.h"

#include "engine/formats/Crypto.h"

namespace Common {

std::string Data::ToBase64String(std::string_view bytes) {
  return engine::Crypto::ToBase64(bytes);
}

std::string Data::FromBase64String(std::string_view text) {
  if (std::optional<std::string> bytes = engine::Crypto::FromBase64(text)) return *std::move(bytes);
  throw std::invalid_argument("no Base64 text");
}

std::string Hash::MD5(std::string_view bytes) {
  return engine::Crypto::Hex(engine::Crypto::Md5(bytes));
}

}  // namespace Common
