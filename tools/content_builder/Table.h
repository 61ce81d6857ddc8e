#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

namespace content {

struct TableRow {
  int line = 0;
  std::vector<std::string> cells;
};

// Comma-separated text as the game reads it: quoted cells may hold commas and line breaks, "\n" breaks a
// line.
std::vector<TableRow> ReadTable(std::string_view text);

// One row with its line break. Cells are quoted where they need it.
std::string WriteRow(const std::vector<std::string>& cells);

struct TableCell {
  int line = 0;
  std::string text;
};

// The cells below a name of the first row; none where there is no such file or column.
std::vector<TableCell> ReadColumn(const std::filesystem::path& file, const std::string& name);

// Stops at text that is not UTF-8, at a row with more or fewer cells than the first, and at a second row with
// the same key, where the first row names a column "KEY".
void CheckTable(const std::filesystem::path& file, std::string_view text);

// The game's tables have no headers. A first row that begins with "# " names the columns for those who edit
// them.
std::string_view WithoutNote(std::string_view text);

}  // namespace content
