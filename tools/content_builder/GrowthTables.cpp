/*
 * Finds the ids of things by id or by name, and checks tables against each other and against the
 * texts, pictures and sounds in Props. The constructor fills one map for each Thing; Find reads
 * these maps, and Mistakes uses Find and Props to test the cells that its rules list. Props are
 * held by reference, so they must outlive the object.
 */
#include "content_builder/GrowthTables.h"

#include <cctype>
#include <functional>
#include <sstream>

#include "content_builder/SourceText.h"
#include "content_builder/Table.h"

namespace content {

namespace {

using enum GrowthTables::Thing;

// In the order of the enumeration. `nameKey` and the id make the key of a thing's name.
constexpr struct {
  const char *word, *table, *column, *nameKey;
} Things[] = {{"story", "master/growthStories.csv", "id", ""},
              {"chapter", "master/growthChapters.csv", "id", ""},
              {"challenge", "server/battle/challenges.csv", "id", ""},
              {"tutor", "master/tutors.csv", "id", "GMONSTER_"},
              {"rival", "tables/GrowthNPCList.csv", "monster", "GMONSTER_"},
              {"status", "tables/GrowthStatus.csv", "id", "GROWTH_STATUS_"},
              {"learning item", "tables/LearningPassiveSkills.csv", "id", "LEARN_"},
              {"passive skill", "master/passiveSkills.csv", "id", ""}};

// Tells what a piece of a cell lacks, or nothing.
using Need = std::function<std::string(const std::string& piece)>;

// An empty answer means that nothing is lacking; Mistakes relies on this.
std::string Unless(bool isThere, const std::string& what) {
  return isThere ? "" : what;
}

}  // namespace

GrowthTables::GrowthTables(std::filesystem::path content, const Props& props)
    : _content(std::move(content)), _props(props) {
  // The index doubles as the value of the enumeration, so a new Thing needs its row in Things at
  // the same position.
  for (size_t thing = 0; thing < std::size(Things); ++thing) {
    auto& ids = _ids[static_cast<Thing>(thing)];
    for (const TableCell& id : ReadColumn(_content / Things[thing].table, Things[thing].column)) {
      ids.emplace(id.text, id.text);
      // emplace keeps an entry that is there already, so if two rows share a name, the id of the
      // first is found.
      ids.emplace(props.Saying(Things[thing].nameKey + id.text), id.text);
    }
  }
}

const char* GrowthTables::WordFor(Thing thing) {
  return Things[static_cast<size_t>(thing)].word;
}

std::string GrowthTables::Find(Thing thing, const std::string& name) const {
  // The constructor makes a map for each Thing, even if its table has no rows, so at() finds one.
  auto found = _ids.at(thing).find(name);
  return found == _ids.at(thing).end() ? "" : found->second;
}

std::vector<std::string> GrowthTables::Mistakes() const {
  auto one = [this](Thing thing) -> Need {
    return [this, thing](const std::string& id) {
      // Find accepts names too, but a cell must hold the id itself: for a tutor 12 called Mira,
      // "12" passes and "Mira" is a mistake.
      return Unless(Find(thing, id) == id, WordFor(thing) + (" " + id));
    };
  };
  auto text = [this](const char* before, const char* after = "") -> Need {
    // Just the pointers are kept, so `before` and `after` must outlive the Need, as string
    // literals do.
    return [this, before, after](const std::string& id) {
      return Unless(!_props.Saying(before + id + after).empty(), "text " + (before + id) + after);
    };
  };
  const Need background = [this](const std::string& name) {
    return Unless(_props.HasBackground(name), "background " + name);
  };
  const Need music = [this](const std::string& name) {
    return Unless(_props.HasSound(name), "sound " + name);
  };
  const Need cover = [this](const std::string& id) {
    // Both sprites must be there; one message stands for the lack of either.
    return Unless(_props.HasSprite("School/School_" + id, id + "_IMG_STORY") &&
                      _props.HasSprite("UI/Localize_ZH", id + "_NAME"),
                  "picture or title of story " + id);
  };
  const Need cue = [&](const std::string& piece) {
    // A piece that begins with a digit passes unchecked; another must be the key of a text.
    return std::isdigit(static_cast<unsigned char>(piece[0])) ? "" : text("")(piece);
  };

  // Each piece in a rule's columns is tested against each of the rule's needs. A table has several
  // rules where its columns need different things.
  const struct {
    const char* table;
    std::vector<const char*> columns;
    std::vector<Need> needs;
  } rules[] = {{"master/growthStories.csv", {"chapters1", "chapters2", "chapters3"}, {one(Chapter)}},
               {"master/growthChapters.csv", {"id"}, {text("GROWTH_CHAPTER_")}},
               {"tables/GrowthChapter.csv", {"id"}, {one(Chapter)}},
               {"tables/GrowthChapter.csv", {"indoor", "outdoor", "battle", "background"}, {background}},
               {"tables/GrowthChapter.csv", {"music"}, {music}},
               {"tables/GrowthStory.csv", {"id"}, {one(Story), text("GROWTHSTORY_", "_DIFFICULTY"), cover}},
               {"tables/GrowthStory.csv", {"background"}, {background}},
               {"tables/GrowthStory.csv", {"subtitles", "voices"}, {cue}},
               {"tables/GrowthStatus.csv", {"id"}, {text("GROWTH_STATUS_"), text("GROWTH_STATUS_DESC_")}},
               {"tables/GrowthItem.csv", {"id"}, {text("GROWTH_ITEM_"), text("GROWTH_ITEM_DESC_")}},
               {"tables/GrowthItem.csv", {"status"}, {one(Status)}},
               {"tables/GrowthNPCList.csv", {"story"}, {one(Story)}},
               {"tables/GrowthNPCList.csv", {"monster"}, {one(Tutor)}},
               {"tables/LearningPassiveSkills.csv", {"id"}, {text("LEARN_")}},
               {"tables/LearningPassiveSkills.csv", {"skills"}, {one(PassiveSkill)}}};

  // Mistakes are gathered, not thrown, so that one call reports them together; SourceError just
  // words the message and its place.
  std::vector<std::string> mistakes;
  for (const auto& [table, columns, needs] : rules)
    for (const char* column : columns)
      for (const TableCell& cell : ReadColumn(_content / table, column)) {
        // "3,7" is tested as 3 and 7. Spaces aren't trimmed, so "3, 7" asks for " 7". An empty
        // cell has no pieces.
        std::istringstream pieces(cell.text);
        for (std::string piece; std::getline(pieces, piece, ',');)
          for (const Need& need : needs)
            if (const std::string lack = need(piece); !lack.empty())
              mistakes.emplace_back(SourceError(_content / table, cell.line, "there is no " + lack).what());
      }
  return mistakes;
}

}  // namespace content
