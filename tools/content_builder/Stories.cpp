/*
 * Turns plays into one script per story and gathers those with a head into the event table. Ids
 * are collected from all plays first, because the tables that name stories can be checked only
 * against the full set. Mistakes are reported to the builder, so that one run shows as many as
 * possible.
 */
#include "content_builder/Stories.h"

#include <set>
#include <sstream>

#include "content_builder/Events.h"
#include "content_builder/GrowthTables.h"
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

// Reads numbers with one character between them: "3;0;12" looks up 3 and 12. The reading ends at
// the first thing that is no number, and an empty cell names nothing.
void CheckNamed(const fs::path& table, const std::string& column, const std::set<int>& ids,
                Builder* builder) {
  for (const TableCell& cell : ReadColumn(table, column)) {
    std::istringstream numbers(cell.text);
    for (int id = 0; numbers >> id; numbers.ignore())
      if (id > 0 && !ids.contains(id))
        builder->Report(SourceError(table, cell.line, "there is no story " + std::to_string(id)).what());
  }
}

}  // namespace

void AddStories(const std::vector<fs::path>& plays, const fs::path& content, Builder* builder,
                std::vector<Step>* steps) {
  const Props props(builder->Output());
  std::set<int> ids;
  std::vector<Script> events;
  // A mistake ends the reading of its own play only.
  for (const fs::path& play : plays) try {
      for (const Script& script : ReadPlay(play, ReadWhole(play), props)) {
        if (!ids.insert(script.id).second)
          throw SourceError(play, script.line, "there is a story " + std::to_string(script.id) + " already");
        // Ids below 10 get a zero in front: 7 gives "Story/Talk_07", 12 gives "Story/Talk_12".
        const std::string path =
            (script.id < 10 ? "Story/Talk_0" : "Story/Talk_") + std::to_string(script.id);
        auto make = [path, script]() -> std::vector<BuiltFile> { return {{path + ".txt", script.table}}; };
        steps->push_back({path, "story", {}, make, script.table});
        if (!script.head.empty()) events.push_back(script);
      }
    } catch (const SourceError& error) {
      builder->Report(error.what());
    }
  // With a play missing from the ids, the check below would report stories that do exist.
  if (!builder->Errors().empty()) return;
  for (const auto& [table, column] : Namers) CheckNamed(content / table, column, ids, builder);
  const GrowthTables tables(content, props);
  for (const std::string& error : tables.Mistakes()) builder->Report(error);
  if (events.empty()) return;
  try {
    // Made now and not in the step, so that its errors are caught here.
    const std::string table = EventTable(events, tables);
    auto make = [table]() -> std::vector<BuiltFile> { return {{"GrowthEvent.txt", table}}; };
    steps->push_back({"GrowthEvent", "table", {}, make, table});
  } catch (const SourceError& error) {
    builder->Report(error.what());
  }
}

}  // namespace content
