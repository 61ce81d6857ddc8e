#pragma once

#include <optional>

#include "data/records/Record.h"
#include "foundation/formats/MCSVFile.h"

// Reads the cells of a table's row into variables in their order, by the rules of `Record`: an empty cell
// leaves its variable as it is, and lists in a cell are separated by ','.
class TableRow {
 public:
  TableRow(const CV::MCSVFile& table, int32_t row) : _table(table), _row(row) {}

  template <class... Fields>
  TableRow& operator()(Fields&... fields) {
    (_Take(fields), ...);
    return *this;
  }
  TableRow& Skip(int32_t count) {
    _column += count;
    return *this;
  }
  std::string_view Next() { return _table._GetData(_row, _column++); }

 private:
  template <class T>
  void _Take(T& field) {
    std::string_view cell = Next();
    if (!cell.empty()) Record::Read(cell, ',', field);
  }

  const CV::MCSVFile& _table;
  int32_t _row, _column = 0;
};

// Calls `apply` with each row from `first` on. One that can't be read is reported and passed over.
template <class Apply>
void EachRow(const std::optional<CV::MCSVFile>& table, std::string_view name, Apply apply,
             int32_t first = 0) {
  for (int32_t row = first; table && row < table->NumRow(); ++row) {
    try {
      TableRow cells(*table, row);
      apply(cells);
    } catch (const std::invalid_argument& error) {
      engine::Log::Error("bad row " + std::to_string(row) + " of " + std::string(name) + ": " + error.what());
    }
  }
}
