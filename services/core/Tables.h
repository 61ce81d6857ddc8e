#pragma once

#include "core/Settings.h"

namespace services {

// The lists that the server works with and hands out. Each is a CSV file whose first row names the columns,
// and is known by its name without folder and extension. A cell with a time may say "@DAY+2" for the
// beginning of the day after tomorrow, and "@WEEK" for that of the week.
class Tables {
 public:
  Tables(const std::filesystem::path& folder, const Settings& settings);

  std::vector<std::string> Names() const;
  const std::vector<Fields>& Rows(const std::string& table) const;  // throws when there is no such table
  // The rows with this value in the column. `Find` gives the first or none, `Get` throws without one.
  std::vector<Fields> Where(const std::string& table, const char* column, const Field& value) const;
  const Fields* Find(const std::string& table, const char* column, const Field& value) const;
  const Fields& Get(const std::string& table, const char* column, const Field& value) const;

 private:
  std::map<std::string, std::vector<Fields>> _tables;
};

// A row as the game reads it: its cells joined by '|'. Columns whose names begin with '#' are the server's
// own and stay out.
std::string RowRecord(const Fields& row, int64_t now);
std::vector<std::string> RowRecords(const std::vector<Fields>& rows, int64_t now);

// What a cell with a time means now.
int64_t TimeOf(const Fields& row, const char* column, int64_t now);
// Between the times of these columns; 0 stands for no limit.
bool IsOpen(const Fields& row, int64_t now, const char* start = "startTime", const char* end = "endTime");

}  // namespace services
