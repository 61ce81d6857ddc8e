/*
 * Makes random identifiers and codes, opens addresses, compares versions and strips typed text.
 * The mark of a request joins random bytes, the server's time and a random number. The two text
 * filters go through their input once and build a new string.
 */
#include "foundation/text/Utils.h"

#include <algorithm>

#include "engine/formats/Crypto.h"
#include "engine/math/Random.h"
#include "engine/text/Unicode.h"
#include "foundation/numbers/NumberText.h"
#include "foundation/system/Debug.h"
#include "foundation/system/NativeCallBridge.h"
#include "foundation/time/ServerTime.h"

namespace Common {

std::string Utils::GetUuidString() {
  // 16 bytes make 24 Base64 characters, the last two of them "=" padding, which turns into "EE".
  std::string text = engine::Crypto::ToBase64(engine::Crypto::RandomBytes(16));
  std::replace(text.begin(), text.end(), '=', 'E');
  std::replace(text.begin(), text.end(), '+', 'P');
  return text;
}

std::string Utils::GenPString() {
  return GetUuidString() + ZeroPadded(ServerTime::UnixTimestampNow().time, 12) +
         ZeroPadded(engine::Random::Range(1, 1'000'000), 7);
}

std::string Utils::RandomAlphanumeric(int32_t digit) {
  constexpr std::string_view letters = "ABCDEFGHJKLMNPRTUVWXY";
  std::string text;
  for (; digit > 0; --digit)
    text += letters[static_cast<size_t>(engine::Random::Range(0, static_cast<int>(letters.size())))];
  return text;
}

void Utils::OpenUrlOrDeepLink(const std::string& uri) {
  NativeCallBridge::OpenUrl(uri);
}

int32_t Utils::VersionCompareTo(const std::string& version1, const std::string& version2) {
  std::optional<float> a = ReadNumber<float>(version1), b = ReadNumber<float>(version2);
  if (a && b) return (*a > *b) - (*a < *b);
  // A version that cannot be read is logged and counts as equal.
  Debug::LogError("Invalid Version number: " + version1 + " " + version2);
  return 0;
}

std::string Text::RegexReplaceHTML(std::string_view input) {
  std::string text;
  while (true) {
    // The search for '>' begins at the '<', so an earlier '>' stays. Without a closing '>' the
    // rest is kept: "a<b>c<d" gives "ac<d".
    size_t start = input.find('<'), end = input.find('>', std::min(start, input.size()));
    if (end == std::string_view::npos) return text.append(input);
    text += input.substr(0, start);
    input.remove_prefix(end + 1);
  }
}

std::string Text::RegexReplaceEmoji(std::string_view input) {
  std::string text;
  for (size_t at = 0; at < input.size();) {
    char32_t character = engine::Unicode::Next(input, at);
    char category = engine::Unicode::Category(character);
    // A character from 0x10000 up is dropped whatever its category, so U+1F600 goes while the
    // heart U+2764, a symbol below that bound, stays.
    if (character < 0x10000 && std::string_view("LNPSZ").find(category) != std::string_view::npos)
      engine::Unicode::Append(text, character);
  }
  return text;
}

}  // namespace Common
