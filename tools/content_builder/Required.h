#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "content_builder/Family.h"

namespace content {

// An error for each source that the row of a table needs and nobody has made. `list` names the tables and,
// indented below each, the sources; their gaps are filled with the row's cells by the names of the columns.
std::vector<std::string> MissingSources(const std::filesystem::path& list, const Families& families);

}  // namespace content
