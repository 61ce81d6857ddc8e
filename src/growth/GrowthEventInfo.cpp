/*
 * Parses rows of the event table and works out what the endings of an event hold. `FromRow` takes
 * the cells strictly in column order and passes each result text to `GrowthResultInfo`. The later
 * questions, such as the kind of description or the skills taught, walk those parsed endings. The
 * search for skills also goes on into the events behind a battle, which it finds through
 * `GrowthInfoController`, so it needs the whole table in place.
 */
#include "growth/GrowthEventInfo.h"

#include <algorithm>

#include "data/records/TableRows.h"
#include "foundation/text/Locale.h"
#include "growth/GrowthInfoController.h"

using Common::Locale;
using Game::Growth::EventResult;

namespace Growth {

// Capitals first, so "en" and "EN" name the same member. The lambda takes an `unsigned char`
// because `toupper` is undefined for negative values.
template <class T>
static T ReadName(std::string_view name) {
  std::string upper(name);
  std::transform(upper.begin(), upper.end(), upper.begin(), [](unsigned char c) { return std::toupper(c); });
  return MParser::ToEnum<T>(upper);
}

GrowthResultInfo::GrowthResultInfo(std::string_view typeValueString) {
  Record fields(typeValueString, ',');
  resultType = ReadName<EventResult>(fields.Next());
  // The first field of a music or background is a name, so it has to be taken before the loop
  // reads the remaining fields as numbers. "EN,-20" skips this and ends with the values {-20}.
  if (resultType == EventResult::BGM || resultType == EventResult::BG) fields(resultStr);
  while (fields.HasMore()) fields(resultValues.emplace_back());
}

std::shared_ptr<GrowthEventInfo> GrowthEventInfo::FromRow(TableRow& cells, float appVersion) {
  auto info = std::make_shared<GrowthEventInfo>();
  float minimumVersion = 0;
  // The version is checked before the rest of the row is parsed: a newer row may name kinds that
  // are unknown here, and reading those would throw.
  cells(info->eventId, info->dramaId, minimumVersion);
  if (minimumVersion > appVersion) return nullptr;
  cells(info->storyId, info->tutorIds, info->commandId, info->tutorIcon, info->triggerLimit, info->orderType,
        info->subCommandId, info->triggerAtRound, info->triggerUnit, info->triggerRate);
  // A lone 0 stands for no tutor. Left in, it would file the event under tutor 0 instead of among
  // the shared events.
  if (info->tutorIds == std::vector{0}) info->tutorIds.clear();
  // Both cells of a condition are consumed even when its name is empty, or the columns after them
  // would shift.
  for (int i = 0; i < 5; ++i) {
    std::string_view condition = cells.Next();
    std::vector<int32_t> values;
    cells(values);
    if (!condition.empty())
      info->conditions.push_back({ReadName<Game::Growth::TriggerCondition>(condition), std::move(values)});
  }
  if (std::string_view training = cells.Next(); !training.empty())
    info->trainingType = MParser::ToEnum<Game::Growth::TrainingType>(training);
  auto& exps = info->baseExps;
  cells(info->energyCost, info->energyRecover, exps[0], exps[1], exps[2], exps[3], info->baseHp,
        info->baseAtk, info->baseSpeed);
  // One cell for each ending, with ';' between results and ',' inside them: "EN,-20;SK,2,35" gives
  // one ending two results. Empty pieces are skipped, so an empty cell leaves an ending without
  // results.
  for (Results& results : info->results)
    for (const std::string& result : MParser::ToStringArray(cells.Next(), ';'))
      if (!result.empty()) results.emplace_back(result);
  return info;
}

std::string GrowthEventInfo::eventName() const {
  return Locale::Get("GROWTH_EVENT_" + std::to_string(eventId));
}
// The first match wins: an event with a battle is "BATTLE" even if it has several endings. "MULTI"
// needs results in an ending after the first.
std::string GrowthEventInfo::GetDescriptionString() const {
  std::string kind = "SAFE";
  if (eventId == 998 || eventId == 999)
    kind = std::to_string(eventId);
  else if (IsBattleEvent())
    kind = "BATTLE";
  else if (std::any_of(results.begin() + 1, results.end(),
                       [](const Results& ending) { return !ending.empty(); }))
    kind = "MULTI";
  return Locale::Get("GROWTH_EVENTDESC_" + kind);
}

bool GrowthEventInfo::IsBattleEvent() const {
  for (int32_t i = 0; i < int32_t(results.size()); ++i)
    if (IsContainBattleInResult(i)) return true;
  return false;
}
bool GrowthEventInfo::IsContainBattleInResult(int32_t resultIndex) const {
  if (resultIndex < 0 || resultIndex >= int32_t(results.size())) return false;
  const Results& ending = results[size_t(resultIndex)];
  return std::any_of(ending.begin(), ending.end(), [](const auto& result) { return result.IsBattleEvent(); });
}

std::vector<int32_t> GrowthEventInfo::GetSkillIdsInResult(bool includeDisc) const {
  std::vector<int32_t> skills;
  std::vector<const GrowthEventInfo*> seen;
  _CollectSkills(includeDisc, &seen, &skills);
  std::sort(skills.begin(), skills.end());
  return skills;
}

// Goes depth first. `seen` stops the walk where battles lead back to an event already visited,
// such as 10 to 11 to 10, which would otherwise recurse without end.
void GrowthEventInfo::_CollectSkills(bool includeDisc, std::vector<const GrowthEventInfo*>* seen,
                                     std::vector<int32_t>* skills) const {
  if (std::find(seen->begin(), seen->end(), this) != seen->end()) return;
  seen->push_back(this);
  for (const Results& ending : results)
    for (const GrowthResultInfo& result : ending) {
      bool teaches =
          result.resultType == EventResult::SK || (includeDisc && result.resultType == EventResult::DISC);
      // The first value is the kind of skill and the second its id: "SK,2,35" adds 35 once, while
      // "SK,1,35" adds nothing.
      if (teaches && result.Value(0) == GrowthResultInfo::PassiveSkill &&
          std::find(skills->begin(), skills->end(), result.Value(1)) == skills->end())
        skills->push_back(result.Value(1));
      // The second value of a battle is the id of the event that follows it. An unknown id ends
      // this branch.
      if (result.IsBattleEvent())
        if (auto next = GrowthInfoController::GetInstance()->GetEvent(result.Value(1)))
          next->_CollectSkills(includeDisc, seen, skills);
    }
}

}  // namespace Growth
