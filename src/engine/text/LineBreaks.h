#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace engine {

// Where a line may end, from worst to best.
enum class LineBreak : uint8_t {
  Never,      // before a comma, after an opening bracket, inside a Latin word
  Character,  // inside a phrase, for phrases that are longer than a line
  Guess,      // between kana, where the dictionary sees a new phrase; it splits words that it doesn't know
  Phrase,     // where it does so before another script
  Clear       // where every reader does
};

// What each character has before it. Valid until the next call.
const std::vector<LineBreak>& FindLineBreaks(const std::u32string& text);

}  // namespace engine
