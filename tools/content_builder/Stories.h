#pragma once

#include <filesystem>
#include <vector>

#include "content_builder/Builder.h"

namespace content {

// Makes a script "Story/Talk_ID" of every story in these plays, and the table "GrowthEvent" of the events
// among them. No id may stand twice, and every id that a
// floor or a tutor's story names must be there. What the plays name has been built already.
void AddStories(const std::vector<std::filesystem::path>& plays, const std::filesystem::path& content,
                Builder* builder, std::vector<Step>* steps);

}  // namespace content
