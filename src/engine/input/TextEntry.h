#pragma once

#include <string>

#include "engine/input/Input.h"

namespace engine {

// A text that the player is typing, for the input fields of every toolkit. Characters are counted as such.
class TextEntry {
 public:
  enum class Accepts : uint8_t {
    Everything,
    Integer,       // digits
    Decimal,       // and one point
    Alphanumeric,  // letters of English and digits
    UserName,      // the same in lower case
    Name,          // letters of any language and what joins them
    FileName
  };
  struct News {
    bool changed = false, submitted = false;
  };

  Accepts accepts = Accepts::Everything;
  int limit = 0;           // 0: any length
  bool multiLine = false;  // "Return" breaks the line instead of submitting

  const std::string& Text() const { return _text; }
  void SetText(std::string text);  // as it is, but no longer than the limit
  int Caret() const { return _caret; }
  void SetCaret(int caret);
  // What a field shows: with what an input method has not decided yet.
  std::string ShownText() const;
  int ShownCaret() const;

  // Takes what was typed in this frame.
  News Update();
  // Takes what an input method has not decided yet. False if there is nothing.
  bool Decide() { return _Insert(Input::Composition()); }

 private:
  bool _Insert(const std::string& text);
  // 0 if it isn't; `present` is the text so far.
  char32_t _Accepted(char32_t character, const std::u32string& present) const;

  std::string _text;
  int _caret = 0;  // before which character it stands
};

}  // namespace engine
