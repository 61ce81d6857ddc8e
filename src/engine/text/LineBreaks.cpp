#include "engine/text/LineBreaks.h"

#include <unicode/ubrk.h>

#include <algorithm>
#include <string_view>
#include <unordered_map>

#include "engine/objects/Global.h"
#include "engine/platform/Log.h"
#include "engine/scene/Engine.h"
#include "engine/text/Unicode.h"

namespace engine {

namespace {

constexpr std::u32string_view NeverFirst =
    U"、。，．・：；？！ー‐〜～゛゜ヽヾゝゞ々）］｝〕〉》」』】’”…‥％℃♪,.:;?!)]}%"
    U"ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ";
constexpr std::u32string_view NeverLast = U"（［｛〔〈《「『【‘“([{￥＄";
constexpr std::u32string_view Closing = U"」』）］”)";
constexpr std::u32string_view Particles = U"はがをにでとのもへて";

// Words that the dictionary lacks, and splits where a particle or a shorter word seems to end.
constexpr std::u32string_view Unsplit[] = {U"ございま", U"こがさ", U"さがそう", U"てきとう", U"見のがせ",
                                           U"はやく",   U"みがい", U"もどら",   U"打たれ強", U"見はり番"};

bool HasCharacter(std::u32string_view set, char32_t c) {
  return set.find(c) != set.npos;
}
bool IsBlank(char32_t c) {
  return c == U' ' || c == U'\u3000';
}
bool IsHiragana(char32_t c) {
  return c >= U'\u3041' && c < U'\u30a0';
}
bool IsKanji(char32_t c) {
  return c >= 0x4e00 && c < 0xa000;
}
// Writing whose lines may end after any character.
bool EndsAnywhere(char32_t c) {
  return (c >= 0x2e80 && c < 0xa4d0) || (c >= 0xf900 && c < 0xfb00) || (c >= 0xff00 && c < 0xfff0) ||
         c >= 0x1f000;
}

bool MayBreakBetween(char32_t before, char32_t after) {
  if (IsBlank(after)) return false;
  if (IsBlank(before)) return true;
  return (EndsAnywhere(before) || EndsAnywhere(after)) && !HasCharacter(NeverFirst, after) &&
         !HasCharacter(NeverLast, before);
}

// What a break of the dictionary is worth, behind a phrase. It splits the words that it lacks, and verbs such
// as 受け取る: after a kanji (言|いました), after one kana alone (ひ|らいた), or after those that never end a
// word.
LineBreak Worth(std::u32string_view phrase, char32_t after) {
  constexpr std::u32string_view NeverEnds = U"おごっ", Nouns = U"をが";
  const char32_t before = phrase.back();
  const bool isNumber = Unicode::Category(before) == 'N' || before == U'%';
  if (Unicode::Category(before) != 'L' && !isNumber) return LineBreak::Clear;
  if (!IsHiragana(before))
    return IsHiragana(after)             ? LineBreak::Character
           : isNumber || IsKanji(before) ? LineBreak::Guess
                                         : LineBreak::Phrase;
  if (phrase.size() == 1 || HasCharacter(NeverEnds, before)) return LineBreak::Character;
  // What looks like a particle may belong to the next word: で|しょう, が|そう behind さ, は|さむ behind を.
  // And わいて|ます is one word.
  const char32_t second = phrase[phrase.size() - 2];
  const bool isShort = phrase.size() == 2 && IsHiragana(second);
  const bool isParticle = HasCharacter(Particles, before) && !isShort && !HasCharacter(Nouns, second) &&
                          !(before == U'で' && (after == U'し' || after == U'す')) &&
                          !(before == U'て' && after == U'ま');
  if (isParticle) return LineBreak::Clear;
  return IsHiragana(after) ? LineBreak::Guess : IsKanji(after) ? LineBreak::Phrase : LineBreak::Clear;
}

void KeepWordsWhole(const std::u32string& text, std::vector<LineBreak>& breaks) {
  for (const std::u32string_view word : Unsplit)
    for (size_t found = 0; (found = text.find(word, found)) != text.npos; found += word.size()) {
      if (breaks[found] != LineBreak::Never) breaks[found] = std::max(breaks[found], LineBreak::Phrase);
      for (size_t i = found + 1; i < found + word.size(); ++i)
        breaks[i] = std::min(breaks[i], LineBreak::Character);
    }
}

void KeepTitlesWhole(const std::u32string& text, std::vector<LineBreak>& breaks) {
  constexpr size_t LongestTitle = 8;
  for (size_t open = 0; (open = text.find(U'「', open)) != text.npos; ++open)
    if (const size_t close = text.find(U'」', open); close != text.npos && close - open <= LongestTitle)
      for (size_t i = open + 1; i < close; ++i) breaks[i] = std::min(breaks[i], LineBreak::Guess);
}

// Finds them with a dictionary, and remembers them: most texts are set more than once.
class LineBreaker {
 public:
  LineBreaker() {
    UErrorCode error = U_ZERO_ERROR;
    _phrases = ubrk_open(UBRK_LINE, "ja@lw=phrase", nullptr, 0, &error);
    if (!_phrases) Log::Error(std::string("Lines will end inside phrases: ") + u_errorName(error));
  }
  LineBreaker(const LineBreaker&) = delete;
  ~LineBreaker() { ubrk_close(_phrases); }

  const std::vector<LineBreak>& Find(const std::u32string& text) {
    constexpr size_t Most = 2000;
    auto known = _known.find(text);
    if (known != _known.end()) return known->second;
    if (_known.size() == Most) _known.clear();
    return _known[text] = _Find(text);
  }

 private:
  std::vector<LineBreak> _Find(const std::u32string& text) const {
    std::vector<LineBreak> breaks(text.size(), LineBreak::Never);
    for (size_t i = 1; i < text.size(); ++i)
      if (MayBreakBetween(text[i - 1], text[i])) breaks[i] = LineBreak::Character;
    if (!_phrases) return breaks;

    const std::u16string units = Unicode::ToUtf16(Unicode::Encode(text));
    UErrorCode error = U_ZERO_ERROR;
    ubrk_setText(_phrases, units.data(), static_cast<int32_t>(units.size()), &error);
    size_t at = 0, unit = 0, phrase = 0;
    for (int32_t next = ubrk_next(_phrases); next != UBRK_DONE; next = ubrk_next(_phrases)) {
      for (; unit < static_cast<size_t>(next); ++at) unit += text[at] >= 0x10000 ? 2 : 1;
      if (at == text.size()) break;
      const bool goesOn = HasCharacter(Closing, text[at - 1]) && IsHiragana(text[at]);  // 「光の本」が
      const std::u32string_view ended = std::u32string_view(text).substr(phrase, at - phrase);
      if (breaks[at] != LineBreak::Never) breaks[at] = goesOn ? LineBreak::Guess : Worth(ended, text[at]);
      if (!goesOn) phrase = at;
    }
    KeepWordsWhole(text, breaks);
    KeepTitlesWhole(text, breaks);
    return breaks;
  }

  UBreakIterator* _phrases;
  std::unordered_map<std::u32string, std::vector<LineBreak>> _known;
};
Global<LineBreaker> lineBreaker;

// The dictionary takes longer to load than a frame lasts, so no text on a screen may be the first to ask.
FrameStep loadDictionary(Phase::StartUp, [] { FindLineBreaks(U"王さまのかんむりが消えた。"); });

}  // namespace

const std::vector<LineBreak>& FindLineBreaks(const std::u32string& text) {
  return lineBreaker->Find(text);
}

}  // namespace engine
