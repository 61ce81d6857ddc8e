#pragma once

#include <string>
#include <string_view>

#include "foundation/text/MUri.h"

namespace Common {

struct Utils {
  static std::string GetUuidString();  // 24 characters that never come twice
  static std::string GenPString();     // the mark of one request: 43 characters
  // Of letters that are not mistaken for others.
  static std::string RandomAlphanumeric(int32_t digit);
  static std::string GenerateCode(int32_t length) { return RandomAlphanumeric(length); }

  // In the browser, or in the application that the address belongs to.
  static void OpenUrlOrDeepLink(const std::string& uri);
  static void OpenUrlOrDeepLink(const CV::MUri& uri) { OpenUrlOrDeepLink(uri.ToEncodedUrl()); }

  // −1, 0 or 1. Versions are numbers: "1.10" comes before "1.9".
  static int32_t VersionCompareTo(const std::string& version1, const std::string& version2);
};

// What players type.
struct Text {
  static std::string RegexReplaceHTML(std::string_view input);   // without "<…>"
  static std::string RegexReplaceEmoji(std::string_view input);  // and without marks and control characters
};

}  // namespace Common
