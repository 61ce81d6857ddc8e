#include "content_builder/Stories.h"

#include <algorithm>
#include <set>
#include <sstream>

#include "content_builder/Play.h"
#include "content_builder/SourceText.h"
#include "content_builder/Table.h"

namespace content {

namespace fs = std::filesystem;

namespace {

// The columns that name stories. A cell may name several, and numbers below 1 name none.
constexpr struct {
  const char *table, *column;
} Namers[] = {{"master/mainlineFloors.csv", "scenario"}, {"server/story/characterStories.csv", "script"}};

void CheckNamed(const fs::path& table, const std::string& column, const std::set<int>& ids,
                Builder* builder) {
  if (!fs::exists(table)) return;
  const std::vector<TableRow> rows = ReadTable(ReadWhole(table));
  const auto index = static_cast<size_t>(std::ranges::find(rows.at(0).cells, column) - rows[0].cells.begin());
  for (size_t row = 1; row < rows.size(); ++row) {
    std::istringstream cell(index < rows[row].cells.size() ? rows[row].cells[index] : "");
    for (int id = 0; cell >> id; cell.ignore())
      if (id > 0 && !ids.contains(id))
        builder->Report(SourceError(table, rows[row].line, "there is no story " + std::to_string(id)).what());
  }
}

}  // namespace

void AddStories(const std::vector<fs::path>& plays, const fs::path& content, Builder* builder,
                std::vector<Step>* steps) {
  const Props props(builder->Output());
  std::set<int> ids;
  for (const fs::path& play : plays) try {
      for (const Script& script : ReadPlay(play, ReadWhole(play), props)) {
        if (!ids.insert(script.id).second)
          throw SourceError(play, script.line, "there is a story " + std::to_string(script.id) + " already");
        const std::string path =
            (script.id < 10 ? "Story/Talk_0" : "Story/Talk_") + std::to_string(script.id);
        auto make = [path, script]() -> std::vector<BuiltFile> { return {{path + ".txt", script.table}}; };
        steps->push_back({path, "story", {}, make, script.table});
      }
    } catch (const SourceError& error) {
      builder->Report(error.what());
    }
  if (!builder->Errors().empty()) return;
  for (const auto& [table, column] : Namers) CheckNamed(content / table, column, ids, builder);
}

}  // namespace content
