#pragma once

#include <optional>
#include <string>
#include <string_view>

// Messages packed into a ZIP archive of one file.
struct GZip {
  static std::string Compress(std::string_view data);
  // None for a damaged archive, and for one that unpacks to far more than any message.
  static std::optional<std::string> Decompress(std::string_view b);

  // Texts.
  static std::string compress(std::string_view text) { return Compress(text); }
  static std::optional<std::string> decompress(std::string_view b);
};
