/*
 * Reads a source whole and cuts it into lines of words, each line keeping its file and number so
 * that a complaint can point at it. The checks lean on one another: Whole asks the ranged Number,
 * that asks the plain Number, and that asks Word. A missing word is therefore reported before a
 * malformed one, and a malformed one before one out of range. Failures leave as SourceError.
 */
#include "content_builder/SourceText.h"

#include <cmath>
#include <cstdlib>
#include <cstring>
#include <fstream>
#include <sstream>

namespace content {

std::string ReadWhole(const std::filesystem::path& file) {
  std::ifstream stream(file, std::ios::binary);
  if (!stream) throw SourceError(file, 0, "can't be read");
  std::ostringstream bytes;
  bytes << stream.rdbuf();
  return std::move(bytes).str();
}

Line::Line(std::filesystem::path file, int number, std::string_view text)
    : _file(std::move(file)), _number(number) {
  size_t at = 0;
  while (at < text.size() && text[at] == ' ') ++at;
  _indent = static_cast<int>(at);
  // "#" counts only where a word begins: "a #b" ends after "a", but "a#b" stays one word.
  while (at < text.size() && text[at] != '#') {
    size_t end = at;
    for (bool quoted = false; end < text.size() && (quoted || !std::strchr(" \t\r", text[end])); ++end)
      quoted ^= text[end] == '"';
    if (end > at) _words.emplace_back(text.substr(at, end - at));
    at = end + 1;
  }
}

void Line::Fail(const std::string& what) const {
  throw SourceError(_file, _number, what);
}

const std::string& Line::Word(size_t index) const {
  if (!Has(index)) Fail("something is missing after \"" + (_words.empty() ? "" : _words.back()) + "\"");
  return _words[index];
}

// The whole word must be used up, so "3px" is refused, and so are "nan" and the overflowing
// "1e999".
bool Line::IsNumber(size_t index) const {
  if (!Has(index)) return false;
  char* end = nullptr;
  return std::isfinite(std::strtod(_words[index].c_str(), &end)) && *end == 0;
}

double Line::Number(size_t index) const {
  const std::string& word = Word(index);
  if (!IsNumber(index)) Fail("\"" + word + "\" is not a number");
  return std::strtod(word.c_str(), nullptr);
}

double Line::Number(size_t index, double least, double most) const {
  double value = Number(index);
  if (value < least || value > most) Fail("\"" + Word(index) + "\" is out of range");
  return value;
}

int Line::Whole(size_t index, int least, int most) const {
  double value = Number(index, least, most);
  if (value != std::floor(value)) Fail("\"" + Word(index) + "\" is not a whole number");
  return static_cast<int>(value);
}

std::vector<Line> ReadLines(const std::filesystem::path& file, std::string_view text) {
  std::vector<Line> lines;
  // Empty lines are counted though they aren't kept, so the numbers match the file.
  for (int number = 1; !text.empty(); ++number) {
    size_t end = std::min(text.find('\n'), text.size());
    Line line(file, number, text.substr(0, end));
    if (line.Count() > 0) lines.push_back(std::move(line));
    text.remove_prefix(std::min(end + 1, text.size()));
  }
  return lines;
}

std::vector<Line> ReadLines(const std::filesystem::path& file) {
  return ReadLines(file, ReadWhole(file));
}

}  // namespace content
