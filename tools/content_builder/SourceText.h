#pragma once

#include <filesystem>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace content {

// What is wrong with a source, told as "file:line: what".
struct SourceError : std::runtime_error {
  SourceError(const std::filesystem::path& file, int line, const std::string& what)
      : std::runtime_error(file.string() + (line > 0 ? ":" + std::to_string(line) : "") + ": " + what) {}
};

std::string ReadWhole(const std::filesystem::path& file);

// One line of a source text, cut into words. "#" begins a comment; double quotes keep words together.
class Line {
 public:
  Line(std::filesystem::path file, int number, std::string_view text);

  int Number() const { return _number; }
  int Indent() const { return _indent; }
  size_t Count() const { return _words.size(); }
  bool Has(size_t index) const { return index < _words.size(); }
  bool IsNumber(size_t index) const;
  // These stop the reading with an error that names the line.
  const std::string& Word(size_t index) const;
  double Number(size_t index) const;
  double Number(size_t index, double least, double most) const;
  int Whole(size_t index, int least, int most) const;
  [[noreturn]] void Fail(const std::string& what) const;

 private:
  std::filesystem::path _file;
  int _number, _indent = 0;
  std::vector<std::string> _words;
};

// The lines that hold anything.
std::vector<Line> ReadLines(const std::filesystem::path& file);
std::vector<Line> ReadLines(const std::filesystem::path& file, std::string_view text);

}  // namespace content
