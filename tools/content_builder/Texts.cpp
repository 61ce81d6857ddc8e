/*
 * Joins the text tables into one: the shared first row once, then the rows of each file, then the
 * rows handed in from elsewhere. CheckTable finds keys that stand twice within a file, and the map
 * in Join those that stand in two.
 */
#include "content_builder/Texts.h"

#include <algorithm>
#include <map>

#include "content_builder/SourceText.h"
#include "content_builder/Table.h"

namespace content {

namespace fs = std::filesystem;

namespace {

std::string Join(const std::vector<fs::path>& files) {
  std::string joined, header;
  std::map<std::string, fs::path> fileOfKey;
  for (const fs::path& file : files) {
    std::string text = ReadWhole(file);
    // Else the next file's first row would be glued to this last one.
    if (!text.ends_with('\n')) text += '\n';
    CheckTable(file, text);
    const std::string firstRow = text.substr(0, text.find('\n') + 1);
    if (!firstRow.starts_with("KEY,")) throw SourceError(file, 1, "the first column is not named KEY");
    if (header.empty()) header = firstRow;
    if (firstRow != header) throw SourceError(file, 1, "the columns are not those of " + files[0].string());
    for (const TableRow& row : ReadTable(text)) {
      auto [entry, isNew] = fileOfKey.emplace(row.cells[0], file);
      if (!isNew && row.line > 1)
        throw SourceError(file, row.line,
                          "the key " + entry->first + " stands in " + entry->second.string() + " already");
    }
    joined += text.substr(header.size());
  }
  return header + joined;
}

}  // namespace

Step TextsStep(std::vector<fs::path> files, const std::string& moreRows) {
  // A fixed order makes the same files give the same table.
  std::ranges::sort(files);
  return {"Localization", "texts", files,
          [=]() -> std::vector<BuiltFile> {
            return {{BuiltTexts, Join(files) + moreRows}};
          },
          moreRows};
}

}  // namespace content
