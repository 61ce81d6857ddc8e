/*
 * Turns the level and family bonuses of a card into numbers for the raising run and into texts for
 * the player. A card's set holds one entry per level, filled by AddNewPropertyList and AddDefaults
 * in whatever order the rows come, so lookups scan all entries and don't rely on sorting. Property
 * lists are shared between cards and are replaced rather than changed. The numeric queries take
 * the highest value reached so far, not a sum, while event unlocks are collected one by one.
 */
#include "data/cards/CardBonus.h"

#include <algorithm>
#include <array>
#include <cctype>

#include "foundation/text/Locale.h"
#include "foundation/text/MParser.h"
#include "growth/GrowthInfoController.h"

using Common::Locale;
using Type = Game::Growth::CardLevelBonusType;

DESCRIBE(CardLevelBonusProperty, engine::NoBase, {"type", &CardLevelBonusProperty::_type},
         {"properties", &CardLevelBonusProperty::_properties}, {"values", &CardLevelBonusProperty::_values})

namespace {

// The locale key is the enum's name in capitals behind a fixed prefix, so renaming an enum value
// also changes the text that is looked up. The value fills @ARG1; an event unlock shows the
// event's name instead, or its number if the event is unknown.
std::string BonusText(Type type, int32_t value) {
  std::string key = "LEVELBONUS_" + EnumName(type);
  // toupper is undefined for negative values, hence the unsigned char.
  std::transform(key.begin(), key.end(), key.begin(), [](unsigned char c) { return std::toupper(c); });
  std::string argument = std::to_string(value);
  if (type == Type::RandomEventUnlock)
    if (auto event = Growth::GrowthInfoController::GetInstance()->GetEvent(value))
      argument = event->eventName();
  return Locale::Get(key, "@ARG1", argument);
}

}  // namespace

CardLevelBonusProperty::CardLevelBonusProperty(Type type, std::string_view properties)
    : _type(type), _properties(properties), _values(MParser::ToIntArray(properties, ',')) {}

std::string CardLevelBonusProperty::Text() const {
  return BonusText(_type, FirstValue());
}

int32_t CardFamilyBonusInfo::UnlockedEvent() const {
  return bonus.type() == Type::RandomEventUnlock ? bonus.FirstValue() : 0;
}

void CardLuckBonusInfo::AddNewPropertyList(int32_t level, const std::shared_ptr<const List>& list) {
  auto known =
      std::find_if(_bonus.begin(), _bonus.end(), [=](const Level& has) { return has.level == level; });
  if (known == _bonus.end()) {
    _bonus.push_back({level, list});
    return;
  }
  // The list may belong to a default set that other cards use too, so the additions go into a
  // copy. Appending in place would give them to all of those cards.
  auto both = std::make_shared<List>(*known->properties);
  both->insert(both->end(), list->begin(), list->end());
  known->properties = both;
}

// Levels outside 1 to maxLevel are left out: with a maximum of 60, an entry for level 65 is
// dropped.
void CardLuckBonusInfo::AddDefaults(const CardLuckBonusInfo& defaults, int32_t maxLevel) {
  _bonus.reserve(_bonus.size() + defaults._bonus.size());
  for (const Level& level : defaults._bonus)
    if (level.level >= 1 && level.level <= maxLevel) AddNewPropertyList(level.level, level.properties);
}

const CardLuckBonusInfo::List* CardLuckBonusInfo::GetPropertyList(int32_t level) const {
  for (const Level& has : _bonus)
    if (has.level == level) return has.properties.get();
  return nullptr;
}

// Starts from 0, so a negative value never wins. With 5 at level 1 and 10 at level 3, level 2
// yields 5 and level 3 yields 10, not 15.
int32_t CardLuckBonusInfo::BestValue(Type type, int32_t level) const {
  int32_t best = 0;
  for (const Level& has : _bonus)
    if (has.level <= level)
      for (const CardLevelBonusProperty& property : *has.properties)
        if (property.type() == type) best = std::max(best, property.FirstValue());
  return best;
}

// Relies on four consecutive enum values from ExtraExpA on: expType 2 reads the second one after
// it. Other types yield 0.
int32_t CardLuckBonusInfo::GetExpGain(int32_t expType, int32_t level) const {
  return expType >= 0 && expType < 4 ? BestValue(Type(int32_t(Type::ExtraExpA) + expType), level) : 0;
}

std::vector<int32_t> CardLuckBonusInfo::GetUnlockedbonusEvents(int32_t level) const {
  std::vector<int32_t> events;
  for (const Level& has : _bonus)
    if (has.level <= level)
      for (const CardLevelBonusProperty& property : *has.properties)
        if (property.type() == Type::RandomEventUnlock) events.push_back(property.FirstValue());
  return events;
}

// Kinds appear in enum order, not in the order of their levels, each with its best value; kinds at
// 0 are skipped. Events can't be merged by maximum, since their values are ids, so each keeps its
// own line.
std::vector<std::string> CardLuckBonusInfo::GetBonusList(int32_t level, int32_t maxLevel) const {
  std::array<int32_t, size_t(Type::Count)> best{};
  std::vector<int32_t> events;
  for (int32_t lv = 1; lv <= std::min(level, maxLevel); ++lv)
    if (const List* list = GetPropertyList(lv))
      for (const CardLevelBonusProperty& property : *list) {
        auto slot = size_t(property.type());
        if (property.type() == Type::RandomEventUnlock)
          events.push_back(property.FirstValue());
        else if (slot < best.size())
          best[slot] = std::max(best[slot], property.FirstValue());
      }
  std::vector<std::string> texts;
  for (size_t slot = 0; slot < best.size(); ++slot) {
    if (Type(slot) == Type::RandomEventUnlock)
      for (int32_t event : events) texts.push_back(BonusText(Type(slot), event));
    else if (best[slot] > 0)
      texts.push_back(BonusText(Type(slot), best[slot]));
  }
  return texts;
}

std::vector<std::string> CardLuckBonusInfo::GetNextLevelBonusList(int32_t nextLevel, int32_t maxLevel) const {
  std::vector<std::string> texts;
  const List* list = nextLevel >= 1 && nextLevel <= maxLevel ? GetPropertyList(nextLevel) : nullptr;
  if (list)
    for (const CardLevelBonusProperty& property : *list) texts.push_back(property.Text());
  return texts;
}

std::vector<std::string> CardLuckBonusInfo::GetUnAvailableBonusList(int32_t level, int32_t maxLevel) const {
  std::vector<std::string> texts;
  // The increment sits in the condition, so the body starts one level above the card's: level 3 of
  // 5 lists levels 4 and 5.
  for (int32_t lv = std::max(level, 0); lv++ < maxLevel;)
    for (const std::string& text : GetNextLevelBonusList(lv, maxLevel))
      texts.push_back(Locale::Get("LEVELBONUS_UNAVAILABLE", "@LV", lv, "@MESSAGE", text));
  return texts;
}

std::string CardLuckBonusInfo::Display() const {
  std::string text = "id:" + std::to_string(monsterId) + "\n";
  for (const Level& has : _bonus) {
    text += "lv:" + std::to_string(has.level) + "\n";
    for (const CardLevelBonusProperty& property : *has.properties)
      text += "type:" + EnumName(property.type()) + " property:" + property.properties() + "\n";
  }
  return text;
}
