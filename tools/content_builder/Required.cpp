/*
 * Checks that the rows of the listed tables have the sources they call for. An unindented line of
 * the list loads a table, and the indented lines after it are patterns filled in from that table's
 * rows, so the order of lines matters. Missing sources are gathered, while a faulty pattern or
 * table ends the check.
 */
#include "content_builder/Required.h"

#include "content_builder/SourceText.h"
#include "content_builder/Table.h"

namespace content {

namespace fs = std::filesystem;

namespace {

std::string SourceOf(const Line& line, const TableRow& header, const TableRow& row) try {
  Values cells;
  for (size_t i = 0; i < std::min(header.cells.size(), row.cells.size()); ++i) {
    std::string column = header.cells[i];
    // The heading "# id" becomes the name "id".
    cells[column.erase(0, column.find_first_not_of("# "))] = row.cells[i];
  }
  return FillGaps(line.Word(0), cells,
                  [](const std::string&) -> std::string { throw GapError("a name includes nothing"); });
} catch (const GapError& error) {
  line.Fail(error.what());
}

}  // namespace

std::vector<std::string> MissingSources(const fs::path& list, const Families& families) try {
  std::vector<std::string> errors;
  if (!fs::exists(list)) return errors;
  fs::path table;
  std::vector<TableRow> rows;
  for (const Line& line : ReadLines(list)) {
    if (line.Indent() == 0) {
      table = list.parent_path() / line.Word(0);
      rows = ReadTable(ReadWhole(table));
      continue;
    }
    for (size_t i = 1; i < rows.size(); ++i)
      if (std::string source = SourceOf(line, rows[0], rows[i]); !families.Has(source))
        errors.emplace_back(SourceError(table, rows[i].line, "there is no " + source).what());
  }
  return errors;
} catch (const SourceError& error) {
  // What was gathered so far gives way to this one error.
  return {error.what()};
}

}  // namespace content
