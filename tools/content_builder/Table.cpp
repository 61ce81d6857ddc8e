/*
 * Reads, checks and writes comma-separated tables. ReadTable is the one parser, which CheckTable
 * and ReadColumn both use, so what passes the check is cut into cells the same way later. It walks
 * the text byte by byte, which is fine for UTF-8, as no part of a longer character looks like a
 * comma, quote or line break. Rows remember the line they begin in, for the errors.
 */
#include "content_builder/Table.h"

#include <algorithm>
#include <map>

#include "content_builder/SourceText.h"

namespace content {

namespace {

// The length of the character that begins here, 0 for a byte sequence that is none.
size_t CharacterLength(std::string_view text) {
  auto byte = [&](size_t i) { return static_cast<unsigned char>(text[i]); };
  // Bytes from 0x80 to 0xC1 can't begin a character, nor can those above 0xF4. The text must not
  // be empty.
  size_t length = byte(0) < 0x80                       ? 1
                  : byte(0) >= 0xC2 && byte(0) <= 0xDF ? 2
                  : byte(0) >= 0xE0 && byte(0) <= 0xEF ? 3
                  : byte(0) >= 0xF0 && byte(0) <= 0xF4 ? 4
                                                       : 0;
  // A character cut off by the end of the text is none.
  if (length > text.size()) return 0;
  for (size_t i = 1; i < length; ++i)
    if ((byte(i) & 0xC0) != 0x80) return 0;
  return length;
}

void CheckEncoding(const std::filesystem::path& file, std::string_view text) {
  int line = 1;
  while (!text.empty()) {
    size_t length = CharacterLength(text);
    if (length == 0) throw SourceError(file, line, "not UTF-8");
    if (text[0] == '\n') ++line;
    text.remove_prefix(length);
  }
}

void Unquote(std::string* cell) {
  if (cell->size() < 2 || cell->front() != '"' || cell->back() != '"') return;
  *cell = cell->substr(1, cell->size() - 2);
  // Stepping on after each erased quote keeps the one that is left from pairing with the next:
  // four quotes inside the outer ones become two.
  for (size_t at = 0; (at = cell->find("\"\"", at)) != std::string::npos; ++at) cell->erase(at, 1);
}

}  // namespace

std::vector<TableRow> ReadTable(std::string_view text) {
  std::vector<TableRow> rows;
  TableRow row{1, {}};
  std::string cell;
  bool quoted = false;
  int line = 1;
  auto endCell = [&] {
    Unquote(&cell);
    row.cells.push_back(std::move(cell));
    cell.clear();
  };
  auto endRow = [&] {
    endCell();
    // An empty line is a row of one empty cell and is dropped. So is what follows the last line
    // break.
    if (row.cells.size() > 1 || !row.cells[0].empty()) rows.push_back(row);
    // The line break has been counted already, so this is the number of the next row's first line.
    row = {line, {}};
  };
  for (size_t i = 0; i < text.size(); ++i) {
    char c = text[i];
    if (c == '\n') ++line;
    // Comes before the tests for commas and quotes, so an escaped one is plain text and neither
    // ends a cell nor opens a quotation.
    if (c == '\\' && i + 1 < text.size()) {
      char escaped = text[++i];
      cell += escaped == 'n' ? '\n' : escaped;
    } else if (!quoted && c == ',') {
      endCell();
    } else if (!quoted && c == '\n') {
      endRow();
    } else if (c != '\r') {
      // A doubled quote flips this twice and so leaves the cell quoted. The quotes stay in the
      // cell for Unquote.
      if (c == '"') quoted = !quoted;
      cell += c;
    }
  }
  // The last row may lack its line break.
  endRow();
  return rows;
}

void CheckTable(const std::filesystem::path& file, std::string_view text) {
  CheckEncoding(file, text);
  std::vector<TableRow> rows = ReadTable(text);
  if (rows.empty()) return;
  const auto& first = rows[0].cells;
  // Without a "KEY" this is the number of columns, which skips the test for keys below.
  size_t keyColumn = std::find(first.begin(), first.end(), "KEY") - first.begin();
  std::map<std::string, int> known;
  for (const TableRow& row : rows) {
    if (row.cells.size() != first.size())
      throw SourceError(
          file, row.line,
          std::to_string(row.cells.size()) + " cells, but the first row has " + std::to_string(first.size()));
    if (keyColumn == first.size()) continue;
    auto [entry, isNew] = known.emplace(row.cells[keyColumn], row.line);
    if (!isNew)
      throw SourceError(
          file, row.line,
          "the key " + entry->first + " stands in line " + std::to_string(entry->second) + " already");
  }
}

std::string_view WithoutNote(std::string_view text) {
  return text.starts_with("# ") ? text.substr(std::min(text.size(), text.find('\n') + 1)) : text;
}

std::string WriteRow(const std::vector<std::string>& cells) {
  std::string row;
  for (const std::string& cell : cells) {
    const char* quote = cell.find_first_of(",\"") == std::string::npos ? "" : "\"";
    row += quote;
    // Inner quotes are doubled, as Unquote expects: a "b" is written as "a ""b""".
    for (char letter : cell) row.append(letter == '"' ? 2 : 1, letter);
    row += quote;
    // Compares addresses, not texts, so an equal cell earlier in the row doesn't end it.
    row += &cell == &cells.back() ? '\n' : ',';
  }
  return row;
}

std::vector<TableCell> ReadColumn(const std::filesystem::path& file, const std::string& name) {
  std::vector<TableCell> cells;
  if (!std::filesystem::exists(file)) return cells;
  const std::vector<TableRow> rows = ReadTable(ReadWhole(file));
  for (size_t column = 0; !rows.empty() && column < rows[0].cells.size(); ++column) {
    const std::string& title = rows[0].cells[column];
    // The mark of a note row sticks to its first title, so "# id" is found as "id" too.
    if (title != name && title != "# " + name) continue;
    for (size_t row = 1; row < rows.size(); ++row)
      if (column < rows[row].cells.size()) cells.push_back({rows[row].line, rows[row].cells[column]});
  }
  return cells;
}

}  // namespace content
