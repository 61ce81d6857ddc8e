/*
 * Holds what a skill is and its values, and makes its texts from localized templates. `Init` sets
 * the basics once and each `AddValues` call adds a set of arguments. Active skills pick a set by
 * level, passive ones use the first; the same arguments then fill the placeholders in the texts.
 */
#include "data/skills/Skill.h"

#include <algorithm>

#include "data/records/Record.h"
#include "foundation/text/Locale.h"

using Common::Locale;
using Game::SkillCategory;

DESCRIBE(SkillInfo, engine::NoBase, {"skillId", &SkillInfo::_skillId}, {"effectId", &SkillInfo::_effectId},
         {"skillCategory", &SkillInfo::skillCategory}, {"element", &SkillInfo::element},
         {"valuesPerLevel", &SkillInfo::_valuesPerLevel}, {"maxLevel", &SkillInfo::_maxLevel},
         {"isGoldenSkill", &SkillInfo::_isGoldenSkill}, {"point", &SkillInfo::_point},
         {"isInited", &SkillInfo::_isInited}, {"next_skill_id", &SkillInfo::next_skill_id},
         {"cool_time", &SkillInfo::_cool_time})
DESCRIBE(ActiveSkillInfo, SkillInfo)
DESCRIBE(BossSkillInfo, ActiveSkillInfo)
DESCRIBE(PassiveSkillInfo, SkillInfo)

namespace {

// Returned by reference for skills without values, so it has to outlive the calls.
const std::vector<Long> noValues;

// "@VAL1" stands for the first argument and "@E1" for the element that it names. The last ones come first, so
// that "@VAL1" leaves "@VAL10" alone.
void FillPlaceholders(std::string* text, const std::vector<Long>& values, size_t offset, bool whole) {
  if (text->find('@') == std::string::npos) return;
  // Arguments before `offset` are skipped and the rest are numbered from 1. With four values and
  // an offset of 2, the fourth fills "@VAL2" and the third "@VAL1".
  for (size_t i = values.size(); i-- > offset;) {
    std::string number = std::to_string(i - offset + 1);
    Locale::ReplaceAll(text, "@VAL" + number,
                       whole ? std::to_string(int64_t(values[i])) : values[i].ToString());
    // Looked up only where the text asks for it, since an argument needn't be an element.
    if (text->find("@E" + number) != std::string::npos)
      Locale::ReplaceAll(text, "@E" + number, Locale::GetWord(Game::Element(int32_t(values[i]))));
  }
}

bool IsActive(SkillCategory category) {
  return category == SkillCategory::ActiveSkill || category == SkillCategory::BossSkill;
}

}  // namespace

void SkillInfo::Init(int32_t skillId, SkillCategory category, Long effectId, int32_t point, int32_t maxLevel,
                     Game::Element ofElement, bool isGolden) {
  // The first call wins; later ones change nothing.
  if (_isInited) return;
  _skillId = skillId;
  skillCategory = category;
  _effectId = effectId;
  _point = point;
  _maxLevel = maxLevel;
  element = ofElement;
  _isGoldenSkill = isGolden;
  _cool_time = 0;
  _isInited = true;
}

// The position is the level: the first call gives level 1. An empty string adds no level, so the
// next values take its place.
void SkillInfo::AddValues(std::string_view valueString) {
  constexpr size_t usualLevels = 10;
  if (valueString.empty()) return;
  if (_valuesPerLevel.empty()) _valuesPerLevel.reserve(usualLevels);
  _valuesPerLevel.push_back(MParser::ToLongArray(valueString, ','));
}

std::string SkillInfo::name() const {
  return Locale::Get((IsActive(skillCategory) ? "AS_" : "PS_") + std::to_string(_skillId));
}
std::string SkillInfo::nameWithoutLv() const {
  return Locale::Get("LEARN_" + std::to_string(_skillId));
}
std::string SkillInfo::details() const {
  // The description goes by the effect and the name by the skill, so skills with the same effect
  // share one description.
  return Locale::Get((IsActive(skillCategory) ? "AS_DESC_" : "PS_DESC_") + _effectId.ToString());
}
std::string SkillInfo::buffDetails() const {
  if (skillCategory == SkillCategory::BossSkill) {
    std::string key = "BAS_BUFF_" + _effectId.ToString(), text = Locale::Get(key);
    // Getting the key itself back counts as having no text; the boss skill then uses the text for
    // active skills.
    if (text != key) return text;
  }
  return GetBuffDetails(skillCategory);
}
std::string SkillInfo::GetBuffDetails(SkillCategory category) const {
  const char* key = IsActive(category)                            ? "AS_BUFF_"
                    : category == SkillCategory::BossPassiveSkill ? "BPS_BUFF_"
                                                                  : "PS_BUFF_";
  return Locale::Get(key + _effectId.ToString());
}

const std::vector<Long>& ActiveSkillInfo::GetArguments(int32_t level) const {
  if (_valuesPerLevel.empty()) return noValues;
  // Levels outside the range use the nearest one: with three sets, level 0 gives the first and
  // level 9 the third.
  return _valuesPerLevel[static_cast<size_t>(std::clamp<int64_t>(level, 1, std::ssize(_valuesPerLevel)) - 1)];
}

int32_t ActiveSkillInfo::_Value(int32_t level, size_t index) const {
  const std::vector<Long>& values = GetArguments(level);
  // A missing argument counts as 1.
  return index < values.size() ? int32_t(values[index]) : 1;
}

std::string ActiveSkillInfo::_Fill(std::string text, int32_t level) const {
  // The first two arguments have no placeholder, so "@VAL1" is the third. Numbers are written
  // whole.
  FillPlaceholders(&text, GetArguments(level), 2, true);
  return text;
}

const std::vector<Long>& PassiveSkillInfo::GetArguments(int32_t) const {
  // Passive skills have one set for every level, so the level is ignored.
  return _valuesPerLevel.empty() ? noValues : _valuesPerLevel[0];
}

std::string PassiveSkillInfo::UpdateDetails(std::string text) const {
  // Here "@VAL1" is the very first argument, and values aren't cut to whole numbers.
  FillPlaceholders(&text, GetArguments(1), 0, false);
  return text;
}
