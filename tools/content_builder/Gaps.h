#pragma once

#include <functional>
#include <map>
#include <stdexcept>
#include <string>
#include <string_view>

namespace content {

// Texts by name. They may have gaps themselves.
using Values = std::map<std::string, std::string, std::less<>>;

// What is wrong with a gap, and in which line of the text it stands.
struct GapError : std::runtime_error {
  explicit GapError(const std::string& what, int line_ = 0) : std::runtime_error(what), line(line_) {}
  int line;
};

// Fills the gaps of a text: ${name} with a value, ${2 * sin(phase)} with a number, and ${include PATH} with
// the text that `include` gives, whose own gaps are filled too. Gaps may stand within gaps.
std::string FillGaps(std::string_view text, const Values& values,
                     const std::function<std::string(const std::string& path)>& include);

}  // namespace content
