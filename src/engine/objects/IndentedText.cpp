/*
 * Splits a text into numbered lines with their levels, and lines into words. The lines are views
 * into the given text, which has to outlive them.
 */
#include "engine/objects/IndentedText.h"

#include <algorithm>

namespace engine {

IndentedText::IndentedText(std::string_view text, std::string* errors) {
  for (int number = 1; !text.empty(); ++number) {
    size_t end = std::min(text.find('\n'), text.size());
    std::string_view line = text.substr(0, end);
    text.remove_prefix(std::min(end + 1, text.size()));
    if (line.ends_with('\r')) line.remove_suffix(1);
    size_t indent = line.find_first_not_of(' ');
    // Blank lines and comments are left out but still counted, so numbers in errors match the
    // text.
    if (indent == std::string_view::npos || line[indent] == '#') continue;
    // Four spaces give level 2; three give an error and no line.
    if (indent % 2 == 0)
      lines.push_back({number, indent / 2, line.substr(indent)});
    else
      AddError(errors, number, "the indentation is odd");
  }
}

void IndentedText::AddError(std::string* errors, int line, std::string_view what) {
  *errors += "line " + std::to_string(line) + ": " + std::string(what) + "\n";
}

std::string_view TakeWord(std::string_view* text) {
  size_t end = std::min(text->find(' '), text->size());
  std::string_view word = text->substr(0, end);
  // Takes off one space only, so two in a row yield an empty word.
  text->remove_prefix(std::min(end + 1, text->size()));
  return word;
}

}  // namespace engine
