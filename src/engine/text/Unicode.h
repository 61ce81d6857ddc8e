#pragma once

#include <string>
#include <string_view>

// Characters of texts, which are UTF-8 everywhere. A byte that doesn't belong to a character reads as U+FFFD.
namespace engine::Unicode {

// The character at `position`, which moves on to the next one. The text must not end there.
char32_t Next(std::string_view text, size_t& position);
size_t Count(std::string_view text);
std::u32string Decode(std::string_view text);

void Append(std::string& text, char32_t character);
std::string Encode(std::u32string_view characters);

std::u16string ToUtf16(std::string_view text);
std::string FromUtf16(std::u16string_view units);

// The first letter of the character's general category: L letter, M mark, N number, P punctuation, S symbol,
// Z separator, C control, half of a pair, or unassigned.
char Category(char32_t character);

}  // namespace engine::Unicode
