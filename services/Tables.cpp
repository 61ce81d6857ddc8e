/*
 * Reads the CSV files of a folder once and answers from memory afterwards. ReadCsv splits a file
 * into cells; the constructor checks them and keeps two forms, the cells for Find and Rows and the
 * joined records for Records and All. A malformed file ends the construction with an exception.
 */
#include "Tables.h"

#include <filesystem>
#include <fstream>
#include <sstream>

namespace services {

namespace {

// Commas and line breaks between quotes belong to the cell, and the quotes themselves are dropped:
// 7,"a,b" gives the cells 7 and a,b.
std::vector<std::vector<std::string>> ReadCsv(const std::string& path, const std::string& server) {
  std::ifstream file(path);
  std::stringstream text;
  text << file.rdbuf();
  std::vector<std::vector<std::string>> rows;
  std::vector<std::string> row;
  std::string cell;
  bool quoted = false;
  const auto endCell = [&] {
    row.push_back(cell);
    cell.clear();
  };
  for (const char sign : Replace(text.str(), "@SERVER", server)) {
    if (sign == '"') {
      quoted = !quoted;
    } else if (quoted) {
      cell += sign;
    } else if (sign == ',') {
      endCell();
    } else if (sign == '\n') {
      endCell();
      // An empty line comes out as a single empty cell and is skipped; a line with just a comma
      // has two cells and is kept.
      if (row.size() != 1 || !row[0].empty()) rows.push_back(row);
      row.clear();
    } else if (sign != '\r') {
      cell += sign;
    }
  }
  // A last line without its line break is refused, as the file may have been cut off there.
  if (quoted || !cell.empty() || !row.empty()) throw std::runtime_error(path + " has no whole last line");
  return rows;
}

}  // namespace

std::string Replace(std::string text, const std::string& from, const std::string& to) {
  // The search goes on behind the inserted text, so it ends even if `to` contains `from`. An empty
  // `from` would match forever and must not be passed.
  for (size_t at = text.find(from); at != text.npos; at = text.find(from, at + to.size())) {
    text.replace(at, from.size(), to);
  }
  return text;
}

Tables::Tables(const std::string& folder, const std::string& server) {
  for (const auto& file : std::filesystem::directory_iterator(folder)) {
    if (file.path().extension() != ".csv") continue;
    const std::string name = file.path().stem();
    auto& rows = _rows[name] = ReadCsv(file.path(), server);
    if (rows.empty()) throw std::runtime_error(file.path().string() + " names no columns");
    Json& records = _records[name] = Json::array();
    for (size_t i = 1; i < rows.size(); ++i) {
      if (rows[i].size() != rows[0].size()) {
        // The row's number counts the line of column names as row 1, but not the skipped empty
        // lines.
        throw std::runtime_error(file.path().string() + ": row " + std::to_string(i + 1) + " has " +
                                 std::to_string(rows[i].size()) + " cells for " +
                                 std::to_string(rows[0].size()) + " columns");
      }
      std::string record = rows[i][0];
      for (size_t column = 1; column < rows[i].size(); ++column) record += "|" + rows[i][column];
      records.push_back(record);
    }
  }
}

Json Tables::Records(const std::string& table) const {
  const auto records = _records.find(table);
  return records == _records.end() ? Json::array() : records->second;
}

Json Tables::Find(const std::string& table, const std::string& id) const {
  Json found = Json::object();
  const auto rows = _rows.find(table);
  if (rows == _rows.end()) return found;
  for (size_t i = 1; i < rows->second.size(); ++i) {
    if (rows->second[i][0] != id) continue;
    for (size_t column = 0; column < rows->second[0].size(); ++column) {
      found[rows->second[0][column]] = rows->second[i][column];
    }
    break;
  }
  return found;
}

std::vector<std::vector<std::string>> Tables::Rows(const std::string& table) const {
  const auto rows = _rows.find(table);
  if (rows == _rows.end()) return {};
  // Skipping the first row needs at least one to be there, which the constructor has made sure of.
  return {rows->second.begin() + 1, rows->second.end()};
}

}  // namespace services
