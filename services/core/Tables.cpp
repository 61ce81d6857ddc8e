#include "core/Tables.h"

#include <filesystem>
#include <fstream>
#include <sstream>

#include "core/Calendar.h"

namespace services {
namespace {

std::vector<std::vector<std::string>> ReadCsv(const std::string& path, const std::string& server) {
  std::ifstream file(path);
  std::stringstream read;
  read << file.rdbuf();
  const std::string text = Replace(read.str(), "@SERVER", server);
  std::vector<std::vector<std::string>> rows;
  std::vector<std::string> row;
  std::string cell;
  bool quoted = false;
  for (size_t i = 0; i < text.size(); ++i) {
    const char sign = text[i];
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
  if (quoted || !cell.empty() || !row.empty()) throw std::runtime_error(path + " has no whole last line");
  return rows;
}

}  // namespace

Tables::Tables(const std::string& folder, const std::string& server) {
  for (const auto& file : std::filesystem::directory_iterator(folder)) {
    if (file.path().extension() != ".csv") continue;
    const auto cells = ReadCsv(file.path(), server);
    if (cells.empty()) throw std::runtime_error(file.path().string() + " names no columns");
    const auto& columns = cells[0];
    std::vector<Row>& rows = _tables[file.path().stem()];
    for (size_t line = 1; line < cells.size(); ++line) {
      if (cells[line].size() != columns.size()) {
        throw std::runtime_error(file.path().string() + ": row " + std::to_string(line + 1) + " has " +
                                 std::to_string(cells[line].size()) + " cells for " +
                                 std::to_string(columns.size()) + " columns");
      }
      Row& row = rows.emplace_back(Row::object());
      for (size_t i = 0; i < columns.size(); ++i) row[columns[i]] = cells[line][i];
      if (row.size() != columns.size())
        throw std::runtime_error(file.path().string() + " names a column twice");
    }
  }
}

std::vector<std::string> Tables::Names() const {
  std::vector<std::string> names;
  for (const auto& [name, rows] : _tables) names.push_back(name);
  return names;
}

const std::vector<Tables::Row>& Tables::Rows(const std::string& table) const {
  const auto found = _tables.find(table);
  if (found == _tables.end()) throw std::runtime_error("no table " + table);
  return found->second;
}

const Tables::Row& Tables::Find(const std::string& table, const std::string& column,
                                const std::string& value) const {
  static const Row none = Row::object();
  for (const Row& row : Rows(table)) {
    if (row.at(column) == value) return row;
  }
  return none;
}

std::string ReadTime(const std::string& cell, int64_t now) {
  const bool isWeek = cell.starts_with("@WEEK");
  if (!isWeek && !cell.starts_with("@DAY")) return cell;
  const auto sign = cell.find_first_of("+-");
  const int64_t days = sign == cell.npos ? 0 : std::stoll(cell.substr(sign));
  const int64_t today = DayOf(now);
  return std::to_string(StartOf((isWeek ? FirstDayOfWeek(today) : today) + days));
}

bool IsOpen(const Tables::Row& row, int64_t now) {
  const int64_t end = ToNumber(ReadTime(row["endTime"], now));
  return ToNumber(ReadTime(row["startTime"], now)) <= now && (end == 0 || now < end);
}

std::string Record(const Tables::Row& row, int64_t now) {
  std::string record;
  for (const auto& [column, cell] : row.items()) {
    if (!column.starts_with('#')) record += "|" + ReadTime(cell, now);
  }
  return record.substr(1);
}

Json Records(const std::vector<Tables::Row>& rows, int64_t now) {
  Json records = Json::array();
  for (const Tables::Row& row : rows) records.push_back(Record(row, now));
  return records;
}

std::string Record(const Json& object, const std::string& names) {
  std::string record;
  for (const std::string& name : Split(names, ' ')) record += "|" + object.value(name, "");
  return record.substr(1);
}

int64_t ToNumber(const std::string& text) {
  return std::atoll(text.c_str());
}

std::string Replace(std::string text, const std::string& from, const std::string& to) {
  for (size_t at = text.find(from); at != text.npos; at = text.find(from, at + to.size())) {
    text.replace(at, from.size(), to);
  }
  return text;
}

std::vector<std::string> Split(const std::string& text, char separator) {
  std::istringstream parts(text);
  std::vector<std::string> result;
  for (std::string part; std::getline(parts, part, separator);) result.push_back(part);
  return result;
}

}  // namespace services
