/*
 * Loads CSV files once, when the object is built, and then answers lookups by comparing cells as
 * texts. Malformed files throw while loading, so the lookups can rely on whole rows. Times written
 * relative to the day stay as they are in the tables and get their meaning only when a row is read
 * for a given `now`.
 */
#include "core/Tables.h"

#include <fstream>
#include <set>
#include <sstream>

#include "core/Calendar.h"

namespace services {
namespace {

// Marks are replaced before the text is divided, so a comma or quote in a mark's value would count
// as CSV. A file that can't be opened reads as empty, which `ReadTable` then refuses. An empty
// line is a row with one empty cell.
std::vector<std::vector<std::string>> ReadCsv(const std::string& path, const Settings& settings) {
  std::ifstream file(path);
  std::stringstream read;
  read << file.rdbuf();
  const std::string text = settings.Expand(read.str());
  std::vector<std::vector<std::string>> rows;
  std::vector<std::string> row;
  std::string cell;
  bool quoted = false;
  for (size_t i = 0; i < text.size(); ++i) {
    const char sign = text[i];
    // Within quotes, two quotes stand for one: the cell "a ""b""" is read as a "b". At the last
    // sign `text[i + 1]` is the string's closing zero, so the look ahead stays in bounds.
    if (sign == '"' && quoted && text[i + 1] == '"') {
      cell += text[++i];
    } else if (sign == '"') {
      quoted = !quoted;
    } else if (quoted || (sign != ',' && sign != '\n')) {
      if (sign != '\r') cell += sign;
    } else {
      row.push_back(std::move(cell));
      cell.clear();
      if (sign == '\n') rows.push_back(std::exchange(row, {}));
    }
  }
  // Rows are added only at a line break, so the last line needs one too; otherwise its cells would
  // be lost without notice.
  if (quoted || !cell.empty() || !row.empty()) throw std::runtime_error(path + " has no whole last line");
  return rows;
}

std::vector<Fields> ReadTable(const std::string& path, const Settings& settings) {
  const auto cells = ReadCsv(path, settings);
  if (cells.empty()) throw std::runtime_error(path + " names no columns");
  const auto& columns = cells[0];
  if (std::set(columns.begin(), columns.end()).size() != columns.size()) {
    throw std::runtime_error(path + " names a column twice");
  }
  std::vector<Fields> rows;
  for (size_t line = 1; line < cells.size(); ++line) {
    if (cells[line].size() != columns.size()) {
      // The row of column names counts as row 1. A quoted cell may contain line breaks, so this
      // can differ from the line in an editor.
      throw std::runtime_error(path + ": row " + std::to_string(line + 1) + " has " +
                               std::to_string(cells[line].size()) + " cells for " +
                               std::to_string(columns.size()) + " columns");
    }
    Fields& row = rows.emplace_back();
    for (size_t i = 0; i < columns.size(); ++i) row.Add(columns[i], cells[line][i]);
  }
  return rows;
}

// The offset is in days for both marks: "@DAY+2" gives 2 and "@WEEK-7" the beginning of last week.
// Without a sign it is 0. Other cells come back unchanged.
std::string ReadCell(const std::string& cell, int64_t now) {
  const bool isWeek = cell.starts_with("@WEEK");
  if (!isWeek && !cell.starts_with("@DAY")) return cell;
  const auto sign = cell.find_first_of("+-");
  const int64_t days = sign == cell.npos ? 0 : std::stoll(cell.substr(sign));
  const int64_t today = DayOf(now);
  return std::to_string(StartOf((isWeek ? FirstDayOfWeek(today) : today) + days));
}

}  // namespace

Tables::Tables(const std::filesystem::path& folder, const Settings& settings) {
  for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
    if (file.path().extension() != ".csv") continue;
    // Tables are known by the bare file name, so equal names clash even in different folders.
    if (!_tables.emplace(file.path().stem(), ReadTable(file.path(), settings)).second) {
      throw std::runtime_error(file.path().string() + " has the name of another table");
    }
  }
}

std::vector<std::string> Tables::Names() const {
  std::vector<std::string> names;
  for (const auto& [name, rows] : _tables) names.push_back(name);
  return names;
}

const std::vector<Fields>& Tables::Rows(const std::string& table) const {
  const auto found = _tables.find(table);
  if (found == _tables.end()) throw std::runtime_error("no table " + table);
  return found->second;
}

std::vector<Fields> Tables::Where(const std::string& table, const char* column, const Field& value) const {
  std::vector<Fields> rows;
  for (const Fields& row : Rows(table)) {
    if (row.Text(column) == value.text) rows.push_back(row);
  }
  return rows;
}

// Goes through the rows in the order of the file. The pointer leads into the table itself, which
// doesn't change after loading, so it holds as long as this object; `Where` gives copies.
const Fields* Tables::Find(const std::string& table, const char* column, const Field& value) const {
  for (const Fields& row : Rows(table)) {
    if (row.Text(column) == value.text) return &row;
  }
  return nullptr;
}

const Fields& Tables::Get(const std::string& table, const char* column, const Field& value) const {
  if (const Fields* row = Find(table, column, value)) return *row;
  throw std::runtime_error("the table " + table + " has no " + column + " " + value.text);
}

// Relative times are worked out here, so a record is right only for the day of `now` and shouldn't
// be kept for later ones.
std::string RowRecord(const Fields& row, int64_t now) {
  std::vector<Field> fields;
  for (const auto& [column, cell] : row) {
    if (!column.starts_with('#')) fields.emplace_back(ReadCell(cell, now));
  }
  return Record(fields);
}

std::vector<std::string> RowRecords(const std::vector<Fields>& rows, int64_t now) {
  std::vector<std::string> records;
  for (const Fields& row : rows) records.push_back(RowRecord(row, now));
  return records;
}

int64_t TimeOf(const Fields& row, const char* column, int64_t now) {
  return ToNumber(ReadCell(row.Text(column), now));
}

// The start belongs to the span and the end doesn't. An empty cell reads as 0 and so sets no
// limit. Since relative times move with `now`, "@WEEK" to "@WEEK+2" is open on the first two days
// of each week.
bool IsOpen(const Fields& row, int64_t now, const char* start, const char* end) {
  const int64_t endTime = TimeOf(row, end, now);
  return TimeOf(row, start, now) <= now && (endTime == 0 || now < endTime);
}

}  // namespace services
