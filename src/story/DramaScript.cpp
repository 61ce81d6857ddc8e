/*
 * Turns a story table into numbered rows and an index of its labels. The constructor checks
 * commands and labels up front, so a bad table fails at loading; a jump to a missing label or an
 * unclosed list of options shows only when it is asked for. Lookups change nothing here, as the
 * position in the story is the caller's.
 */
#include "story/DramaScript.h"

#include <stdexcept>

#include "foundation/formats/MCSVFile.h"

DramaScript::DramaScript(const CV::MCSVFile& table) {
  // Table row 0 is the header, so table row n is also script row n, kept at index n - 1.
  for (int32_t row = 1; row < table.NumRow(); ++row) {
    DramaItem item;
    if (table._GetData(row, 0) != "NULL") item.pos = table.GetEnum(row, 0, DramaPosition::None);
    item.action = MParser::ToEnum<DramaAction>(InCapitals(table.GetString(row, 1)));
    item.content = table.GetString(row, 2);
    // A label points to the row before its own: at row 12 it stores 11, and the next row taken is
    // the LABEL itself.
    if (item.action == DramaAction::LABEL && !_labelList.emplace(item.content, row - 1).second)
      throw std::invalid_argument("The label " + item.content + " stands twice");
    _dramaItems.push_back(std::move(item));
  }
}

DramaScript DramaScript::OfNothing() {
  DramaScript script;
  script._dramaItems.push_back({DramaPosition::None, DramaAction::END, "1"});
  return script;
}

const DramaItem* DramaScript::Row(int32_t number) const {
  if (number < 1 || number > std::ssize(_dramaItems)) return nullptr;
  return &_dramaItems[static_cast<size_t>(number - 1)];
}

int32_t DramaScript::RowBefore(const std::string& label) const {
  auto found = _labelList.find(label);
  if (found == _labelList.end()) throw std::invalid_argument("There is no label " + label);
  return found->second;
}

std::vector<std::string> DramaScript::OptionsFrom(int32_t number) const {
  std::vector<std::string> options;
  // Starts with the given row itself and skips whatever stands between the options, such as their
  // jumps.
  while (const DramaItem* item = Row(number++)) {
    if (item->action == DramaAction::ENDOPTION) return options;
    if (item->action == DramaAction::OPTION) options.push_back(item->content);
  }
  throw std::invalid_argument("The options have no ENDOPTION");
}

std::string InCapitals(std::string name) {
  // Changes ASCII letters only; other bytes, as in UTF-8 text, stay as they are.
  for (char& letter : name)
    if (letter >= 'a' && letter <= 'z') letter = static_cast<char>(letter - 'a' + 'A');
  return name;
}
