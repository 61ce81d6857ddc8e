#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "content_builder/GrowthTables.h"
#include "content_builder/Play.h"

namespace content {

// The titles of the growth events in these plays, as rows of the table of texts.
std::string EventTitles(std::vector<std::filesystem::path> plays);

// The table "GrowthEvent" for all events of the game; content/stories/growth/README.md tells how they are
// written. Throws a SourceError at the first thing that would break a run.
std::string EventTable(const std::vector<Script>& scripts, const GrowthTables& tables);

}  // namespace content
