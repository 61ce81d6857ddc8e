#pragma once

#include <cstdint>
#include <map>
#include <nlohmann/json.hpp>
#include <string>
#include <vector>

namespace services {

using Json = nlohmann::ordered_json;

// The lists that the server works with and hands out. Each is a CSV file whose first row names the columns.
// In a cell, "@SERVER" stands for the address of this server, "@DAY+2" for the beginning of the day after
// tomorrow and "@WEEK" for that of the week.
class Tables {
 public:
  using Row = Json;  // the cells by the names of their columns

  Tables(const std::string& folder, const std::string& server);

  std::vector<std::string> Names() const;
  const std::vector<Row>& Rows(const std::string& table) const;  // throws when there is no such table
  // The first row with this value in the column; an empty object when there is none.
  const Row& Find(const std::string& table, const std::string& column, const std::string& value) const;

 private:
  std::map<std::string, std::vector<Row>> _tables;
};

// A row as the game reads it: its cells joined by '|'. Columns whose names begin with '#' are notes and stay
// out.
std::string Record(const Tables::Row& row, int64_t now);
Json Records(const std::vector<Tables::Row>& rows, int64_t now);
// What a cell with a time means now.
std::string ReadTime(const std::string& cell, int64_t now);
// Between its "startTime" and its "endTime"; 0 stands for no limit.
bool IsOpen(const Tables::Row& row, int64_t now);

// The fields of a record by their names, which are separated by spaces; missing ones are empty.
std::string Record(const Json& object, const std::string& names);

int64_t ToNumber(const std::string& text);  // 0 for anything else
std::string Replace(std::string text, const std::string& from, const std::string& to);
std::vector<std::string> Split(const std::string& text, char separator);

}  // namespace services
