/*
 * Packs and unpacks ZIP archives through the engine; the text variant also drops a leading UTF-8
 * byte order mark, so callers don't get it as content.
 */
#include "foundation/formats/GZip.h"

#include "engine/formats/Compression.h"

std::string GZip::Compress(std::string_view data) {
  return engine::Compression::Zip(data, "fd", 3);
}

std::optional<std::string> GZip::Decompress(std::string_view b) {
  return engine::Compression::Unzip(b);
}

std::optional<std::string> GZip::decompress(std::string_view b) {
  std::optional<std::string> text = Decompress(b);
  if (text && text->starts_with("\xEF\xBB\xBF")) text->erase(0, 3);
  return text;
}
