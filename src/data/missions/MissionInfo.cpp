/*
 * Reads missions, their groups and their conditions from records, and joins them with the player's
 * progress. A group holds ordinary missions and progress steps; the steps measure how many of the
 * ordinary ones have been claimed. After both lists are filled, Setup gives the steps their
 * targets, and UpdateMissionStatuses links each mission to the user's entry and refreshes the
 * counts. The counts are stored, so they are as old as that last update. Conditions stand apart
 * and test a single card.
 */
#include "data/missions/MissionInfo.h"

#include <algorithm>

#include "data/cards/CardInfoController.h"
#include "data/cards/Hero.h"
#include "data/missions/UserMission.h"
#include "data/player/UserProfile.h"
#include "data/records/Record.h"
#include "data/skills/SkillInfoController.h"
#include "foundation/system/Debug.h"
#include "foundation/text/Locale.h"
#include "growth/GrowthInfoController.h"
#include "ui/ShortcutExtensions.h"

using Common::Locale;
using Game::MissionConditionType;

std::shared_ptr<MissionInfo> MissionInfo::FromJson(std::string_view json) {
  if (json.empty()) return nullptr;
  auto mission = std::make_shared<MissionInfo>();
  // Set before the read, so that kind 1 stands if the read leaves the field untouched.
  mission->type = 1;
  Record fields(json, 10);
  fields(mission->id, mission->groupId).Skip(2)(mission->MaxValue);
  // The reward is taken from the same reader, so the reads must stay in the order of the record.
  mission->reward = Content::FromFields(fields);
  fields(mission->type, mission->valueString);
  // The texts are built from type, MaxValue and valueString, so all three must be read before
  // this.
  mission->_MakeTitleAndDescription();
  return mission;
}

std::shared_ptr<MissionInfo> MissionInfo::FromProgressJson(std::string_view json) {
  if (json.empty()) return nullptr;
  auto mission = std::make_shared<MissionInfo>();
  Record fields(json, 6);
  fields(mission->id, mission->groupId, mission->title);
  mission->reward = Content::FromFields(fields);
  // A step brings its own title and no target; MaxValue comes later from the group's Setup.
  mission->isProgressMission = true;
  return mission;
}

// What the kind's parameter means to the player.
std::string MissionInfo::_DetailText() const {
  // These kinds show their parameter as it stands, so they leave before it is parsed as numbers.
  if (type == 13 || type == 22 || type == 41) return valueString;
  std::vector<int32_t> values = MParser::ToIntArray(valueString, ',');
  if (values.empty()) return "";
  int32_t value = values[0];
  auto* growth = Growth::GrowthInfoController::GetInstance();
  auto card = [=] { return CardInfoController::GetInstance()->GetCardInfoWithId(value); };
  switch (type) {
    case 7: {
      // Of several skill ids, the smallest one gives the name.
      auto skill = SkillInfoController::GetInstance()->GetPassiveSkill(
          *std::min_element(values.begin(), values.end()));
      return skill ? skill->name() : "";
    }
    case 8:
    case 9:
      return EnumName(Game::Rare(value));
    case 10:
    case 17: {
      auto info = card();
      return info ? info->name() : "";
    }
    case 11: {
      auto story = growth->GetStory(value);
      return story ? story->storyName : "";
    }
    case 14:
      // Counts down from 8: a parameter of 3 is shown as 5.
      return std::to_string(8 - value);
    case 24: {
      auto item = growth->GetItem(value);
      return item ? item->name() : "";
    }
    case 28:
      return Locale::GetWord(Game::Element(value));
    case 29:
      // Drops the first character of the enum name; an empty name would make substr throw.
      return EnumName(Game::Tier(value)).substr(1);
    case 33:
    case 40: {
      auto info = card();
      return info ? "[" + EnumName(info->rare()) + "]" + info->nameForGrowth() : "";
    }
    default:
      return CV::ShortcutExtensions::ToThousandsSeparators(value);
  }
}

void MissionInfo::_MakeTitleAndDescription() {
  std::string kind = std::to_string(type), detail = _DetailText();
  title = Locale::Get("MISSION_TITLE_" + kind, "@value1", MaxValue, "@value2", detail);
  description = Locale::Get("MISSION_DESC_" + kind, "@value1", MaxValue, "@value2", detail);
}

void MissionInfo::UpdateStatus(const UserProfile* owner) {
  // Without an owner or progress the link is cleared, so no state of an earlier player remains.
  auto missions = owner ? owner->missionProgress : nullptr;
  auto groupType = group ? group->type : Game::MissionGroupType::Common;
  _userMission = missions ? missions->GetMission(groupType, id, isProgressMission) : nullptr;
}

std::string MissionInfo::userProgress() const {
  int32_t value = 0;
  // A step that the user has no entry for yet shows the group's count of claimed missions; an
  // ordinary mission shows 0.
  if (_userMission)
    value = _userMission->currentValue;
  else if (isProgressMission && group)
    value = group->currentMissionProgressProgress();
  return FormatText("{0}/{1}", {std::to_string(value), std::to_string(MaxValue)});
}

const MissionInfo* MissionInfo::CompareWith(const MissionInfo& targetInfo) const {
  // Null means that the two can't be compared: their kinds differ, or for kind 16 their targets
  // do.
  if (type != targetInfo.type || (type == 16 && MaxValue != targetInfo.MaxValue)) return nullptr;
  // Here the smaller parameter wins: of 3 and 5, the mission with 3 is returned. On a tie it is
  // this one.
  if (type == 14 || type == 16)
    return MParser::ToInt(targetInfo.valueString) < MParser::ToInt(valueString) ? &targetInfo : this;
  if (valueString != targetInfo.valueString) return nullptr;
  // For the other kinds the parameter must be equal and the lower target wins, such as 10 before
  // 20.
  return targetInfo.MaxValue < MaxValue ? &targetInfo : this;
}

std::shared_ptr<MissionInfoGroup> MissionInfoGroup::FromJson(std::string_view json) {
  if (json.empty()) return nullptr;
  auto group = std::make_shared<MissionInfoGroup>();
  CV::Timestamp display, eventEnd, eventStart, end;
  Record(json, 7)(group->id, group->title, group->progressStage, display, eventEnd, eventStart, end,
                  group->canHideWhenComplete);
  // The record has the event's end before its start; the interval takes them the other way round.
  group->eventInterval = {display, eventStart, eventEnd, end};
  return group;
}

void MissionInfoGroup::AddMissionInfo(std::shared_ptr<MissionInfo> missionInfo) {
  // The mission points back to its group without owning it, so the group must outlive any use of
  // that pointer.
  missionInfo->group = this;
  _missions.push_back(std::move(missionInfo));
}
void MissionInfoGroup::AddMissionProgressInfo(std::shared_ptr<MissionInfo> missionInfo) {
  missionInfo->group = this;
  _missionProgresses.push_back(std::move(missionInfo));
}
void MissionInfoGroup::Setup() {
  int32_t target = 0;
  // The targets add up: with a progressStage of 5, three steps get 5, 10 and 15. They follow the
  // order in which the steps were added.
  for (const auto& step : _missionProgresses) step->MaxValue = target += progressStage;
}

void MissionInfoGroup::UpdateMissionStatuses(const UserProfile* owner) {
  auto count = [=](const Missions& missions, auto is) {
    return int32_t(std::count_if(missions.begin(), missions.end(), is));
  };
  auto claimed = [](const auto& mission) { return mission->isUserClaimed(); };
  auto claimable = [](const auto& mission) {
    return mission->isUserCompleted() && !mission->isUserClaimed();
  };
  // Every status is refreshed before anything is counted, since the counts below read them.
  for (const Missions* missions : {&_missions, &_missionProgresses})
    for (const auto& mission : *missions) mission->UpdateStatus(owner);
  _newCompletedMissionCount = count(_missions, [](const auto& mission) { return mission->isNewCompleted(); });
  _claimedMissionCount = count(_missions, claimed);
  _claimedMissionProgressCount = count(_missionProgresses, claimed);
  _claimableGeneralMissionCount = count(_missions, claimable);
  // This total includes the steps, while the general count covers ordinary missions alone.
  _claimableMissionCount = _claimableGeneralMissionCount + count(_missionProgresses, claimable);
}

bool MissionInfoGroup::isCleared() const {
  // Steps don't matter here, and a group without missions counts as cleared.
  return std::all_of(_missions.begin(), _missions.end(),
                     [](const auto& mission) { return mission->isUserCompleted(); });
}
MissionInfoGroup::Missions MissionInfoGroup::GetNewCompletedMissions() const {
  // Filters a copy of the list, so the group keeps all its missions.
  Missions completed = _missions;
  std::erase_if(completed, [](const auto& mission) { return !mission->isNewCompleted(); });
  return completed;
}

std::shared_ptr<MissionInfo> MissionInfoGroup::currentMissionProgress() const {
  if (_missionProgresses.empty()) return nullptr;
  // Once all steps are claimed the index would run past the end, so the last step stays the
  // current one.
  return _missionProgresses[size_t(std::min(_ClaimedSteps(), missionProgressCount() - 1))];
}
int32_t MissionInfoGroup::currentMissionProgressMaxProgress() const {
  // With a stage of 5 and two steps claimed, the next target is 15.
  return progressStage * (_ClaimedSteps() + 1);
}
int32_t MissionInfoGroup::currentMissionProgressProgress() const {
  // Capped at that target: 17 claimed missions show as 15.
  return std::min(_claimedMissionCount, currentMissionProgressMaxProgress());
}
bool MissionInfoGroup::IsMissionProgressClaimed(const MissionInfo& missionInfo) const {
  // Steps count as claimed from the front, so a step's position decides. A mission that isn't
  // among the steps yields true as soon as one step is claimed.
  for (int32_t i = 0; i < missionProgressCount(); ++i)
    if (_missionProgresses[size_t(i)].get() == &missionInfo) return i < _ClaimedSteps();
  return _ClaimedSteps() > 0;
}

std::shared_ptr<MissionCondition> MissionCondition::FromJson(std::string_view json, char separator) {
  if (json.empty()) return nullptr;
  auto condition = std::make_shared<MissionCondition>();
  Record fields(json, separator, 3);
  std::string_view values = fields(condition->type).Next();
  // Several values are joined by a plus sign: 3+5 gives 3 and 5.
  condition->values = MParser::ToIntArray(values, '+');
  fields(condition->title);
  return condition;
}

std::string MissionCondition::text() const {
  return FormatText("MissionCondition : type = {0}, values = {1}",
                    {EnumName(type), values.empty() ? "" : std::to_string(values[0])});
}

bool MissionCondition::IsTargetValid(const Card* target) const {
  // Comes before the cast, so that a condition of no kind accepts any target, even null.
  if (type == MissionConditionType::NONE) return true;
  auto* hero = dynamic_cast<const Hero*>(target);
  // All other kinds need a hero and at least one value.
  if (!hero || values.empty()) return false;
  // Apart from skills, just the first value counts: tier and stats must reach it, element and
  // gender must equal it.
  int32_t value = values[0];
  switch (type) {
    case MissionConditionType::HERO_TIER:
      return int32_t(hero->tier()) >= value;
    case MissionConditionType::HERO_ATK:
      return hero->atk() >= value;
    case MissionConditionType::HERO_SPD:
      return hero->spd() >= value;
    case MissionConditionType::HERO_HP:
      return hero->hp() >= value;
    case MissionConditionType::HERO_ELEMENT:
      return int32_t(hero->mainElement()) == value;
    case MissionConditionType::HERO_GENDER:
      return int32_t(hero->gender()) == value;
    case MissionConditionType::HERO_SKILL: {
      std::vector<Long> skills = hero->passiveSkillIds();
      // One skill in common is enough; the hero needn't have all that are listed.
      return std::find_first_of(skills.begin(), skills.end(), values.begin(), values.end()) != skills.end();
    }
    default:
      return false;
  }
}
