#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {

// The lines of a text whose indentation, two spaces a level, is its structure: templates, clips, skeletons.
// Lines that begin with "#" are comments. Words end at a space.
class IndentedText {
 public:
  struct Line {
    int number;
    size_t level;
    std::string_view text;
  };

  // Errors get a line each: "line 3: …".
  IndentedText(std::string_view text, std::string* errors);

  std::vector<Line> lines;

  static void AddError(std::string* errors, int line, std::string_view what);
};

// The first word, which is taken off.
std::string_view TakeWord(std::string_view* text);

}  // namespace engine
