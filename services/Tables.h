#pragma once

#include <map>
#include <nlohmann/json.hpp>
#include <string>
#include <vector>

namespace services {

using Json = nlohmann::ordered_json;

// The lists that every player gets alike: one table for each, named after its member of the login reply. The
// first row names the columns; the others become records whose fields are joined by '|'. "@SERVER" stands for
// the address of this server.
class Tables {
 public:
  Tables(const std::string& folder, const std::string& server);

  const std::map<std::string, Json>& All() const { return _records; }
  Json Records(const std::string& table) const;  // an empty list when there is no such table
  // The row of a table whose first column holds `id`; an empty object when there is none.
  Json Find(const std::string& table, const std::string& id) const;
  // The cells of a table, without the names of the columns.
  std::vector<std::vector<std::string>> Rows(const std::string& table) const;

 private:
  std::map<std::string, Json> _records;
  std::map<std::string, std::vector<std::vector<std::string>>> _rows;
};

std::string Replace(std::string text, const std::string& from, const std::string& to);

}  // namespace services
