#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "content_builder/Play.h"

namespace content {

// The tables of the raising simulation that people write by hand: what an event or one of their rows may
// name.
class GrowthTables {
 public:
  enum class Thing { Story, Chapter, Challenge, Tutor, Rival, Status, LearningItem, PassiveSkill };

  GrowthTables(std::filesystem::path content, const Props& props);

  // The id of what the player knows by this name, or of the id itself. Empty if there is none.
  std::string Find(Thing thing, const std::string& name) const;
  static const char* WordFor(Thing thing);
  const Props& props() const { return _props; }

  // One for each id, text, picture or music that a row names and that isn't there.
  std::vector<std::string> Mistakes() const;

 private:
  std::filesystem::path _content;
  const Props& _props;
  std::map<Thing, std::map<std::string, std::string>> _ids;  // by name, and by themselves
};

}  // namespace content
