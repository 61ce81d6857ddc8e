/*
 * Edits a text by what was typed in a frame and keeps a caret in it. `Update` goes through the
 * typed pieces in order; typed text, pasted text and decided compositions all pass through
 * `_Insert`, which filters each character and keeps to the limit. The text is stored encoded, but
 * the caret counts decoded characters, so each edit decodes, changes and encodes again. An
 * undecided composition is only mixed into what is shown, never into the stored text.
 */
#include "engine/input/TextEntry.h"

#include <algorithm>
#include <climits>

#include "engine/text/Unicode.h"

namespace engine {

namespace {

// Where a caret belongs once a part of its text was replaced. From within that part, it goes behind it.
int CaretAfterChange(std::u32string_view before, std::u32string_view after, int caret) {
  const size_t most = std::min(before.size(), after.size());
  // The tail may not overlap the equal beginning: from "aa" to "a", `begin` is 1 and `end` stays
  // 0.
  size_t begin = 0, end = 0;  // how many characters are equal there
  while (begin < most && before[begin] == after[begin]) ++begin;
  while (end < most - begin && before[before.size() - 1 - end] == after[after.size() - 1 - end]) ++end;
  const size_t place = static_cast<size_t>(caret), behind = before.size() - place;
  // From "abcde" to "aXe", one character is equal at each side. Caret 1 stays; caret 3 lay within
  // the replaced part and goes to 2, behind the X; caret 4 keeps its distance from the end and
  // also becomes 2.
  if (behind > end && place <= begin) return caret;
  return static_cast<int>(after.size() - std::min(behind, end));
}

}  // namespace

void TextEntry::SetText(std::string text) {
  std::u32string characters = Unicode::Decode(text);
  if (limit > 0 && characters.size() > static_cast<size_t>(limit)) {
    characters.resize(static_cast<size_t>(limit));
    text = Unicode::Encode(characters);
  }
  // Compares with the old text, so this has to come before the assignment.
  _caret = CaretAfterChange(Unicode::Decode(_text), characters, _caret);
  _text = std::move(text);
}

// `Update` relies on the clamping: it passes -1 for "Left" at the beginning and INT_MAX for "End".
void TextEntry::SetCaret(int caret) {
  _caret = std::clamp(caret, 0, static_cast<int>(Unicode::Count(_text)));
}

std::string TextEntry::ShownText() const {
  if (Input::Composition().empty()) return _text;
  std::u32string characters = Unicode::Decode(_text);
  return Unicode::Encode(
      characters.insert(static_cast<size_t>(_caret), Unicode::Decode(Input::Composition())));
}
int TextEntry::ShownCaret() const {
  return _caret + static_cast<int>(Unicode::Count(Input::Composition()));
}

TextEntry::News TextEntry::Update() {
  News news;
  for (const Typed& typed : Input::TypedNow()) {
    // Removes one character and puts the caret in its place. Backspace at the beginning asks for
    // -1 and Delete at the end for the size; both change nothing and report no change.
    auto erase = [&](int from) {
      std::u32string characters = Unicode::Decode(_text);
      if (from < 0 || from >= static_cast<int>(characters.size())) return;
      _text = Unicode::Encode(characters.erase(static_cast<size_t>(from), 1));
      _caret = from;
      news.changed = true;
    };
    if (!typed.text.empty()) news.changed |= _Insert(typed.text);
    if (!Input::Composition().empty()) continue;  // these keys are for the input method
    switch (typed.key) {
      case Key::Backspace:
        erase(_caret - 1);
        break;
      case Key::Delete:
        erase(_caret);
        break;
      case Key::Left:
        SetCaret(_caret - 1);
        break;
      case Key::Right:
        SetCaret(_caret + 1);
        break;
      case Key::Home:
        SetCaret(0);
        break;
      case Key::End:
        SetCaret(INT_MAX);
        break;
      case Key::Return:
        if (multiLine)
          news.changed |= _Insert("\n");
        else
          news.submitted = true;
        break;
      case Key::C:
        if (typed.control) Input::SetClipboard(_text);
        break;
      case Key::V:
        if (typed.control) news.changed |= _Insert(Input::Clipboard());
        break;
      default:
        break;
    }
  }
  return news;
}

// Refused characters are skipped one by one, while a full text ends the loop: with a limit of 5,
// "xyz" typed behind "abc" gives "abcxy". True only if something went in.
bool TextEntry::_Insert(const std::string& text) {
  std::u32string characters = Unicode::Decode(_text);
  size_t before = characters.size();
  for (char32_t character : Unicode::Decode(text)) {
    if (limit > 0 && characters.size() >= static_cast<size_t>(limit)) break;
    // Checks against the text as it grows, so of two points in one pasted number only the first is
    // accepted.
    if (char32_t accepted = _Accepted(character, characters))
      characters.insert(static_cast<size_t>(_caret++), 1, accepted);
  }
  _text = Unicode::Encode(characters);
  return characters.size() != before;
}

char32_t TextEntry::_Accepted(char32_t c, const std::u32string& present) const {
  // Control characters are dropped, so a pasted "\r\n" leaves just the line break, and that only
  // with `multiLine`.
  if (accepts == Accepts::Everything)
    return (multiLine && c == U'\n') || (c >= U' ' && (c < 0x7f || c > 0x9f)) ? c : 0;
  // Japanese keyboards also write wide letters and digits.
  char32_t plain = c >= 0xff01 && c <= 0xff5e ? c - 0xff01 + U'!' : c;
  bool digit = plain >= U'0' && plain <= U'9';
  bool capital = plain >= U'A' && plain <= U'Z', letter = capital || (plain >= U'a' && plain <= U'z');
  auto isOneOf = [c](std::u32string_view set) { return set.find(c) != set.npos; };
  switch (accepts) {
    case Accepts::Integer:
      return digit ? plain : 0;
    case Accepts::Decimal:
      return digit || (plain == U'.' && present.find(U'.') == present.npos) ? plain : 0;
    case Accepts::Alphanumeric:
      return digit || letter ? plain : 0;
    case Accepts::UserName:
      return capital ? plain - U'A' + U'a' : digit || letter ? plain : 0;
    case Accepts::Name:
      // Marks count as well, for letters written as a base and a combining accent. This and the
      // file name test `c` itself, so wide letters stay wide.
      return Unicode::Category(c) == 'L' || Unicode::Category(c) == 'M' || isOneOf(U" '-・　") ? c : 0;
    case Accepts::FileName:
      return Unicode::Category(c) == 'C' || isOneOf(U"/\\:*?\"<>|;") ? 0 : c;
    case Accepts::Everything:
      break;
  }
  return c;
}

}  // namespace engine
