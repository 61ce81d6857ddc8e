/*
 * Loads the tables of the simulation, takes in the records of the server and answers lookups on
 * both. `Init` reads the fixed asset tables once and the replaceable ones for the first time; each
 * later asset bundle update reads the replaceable ones again. Events are sorted into groups by
 * story, command or tutor, with a shared list for the rest. The texts about campaigns are derived
 * from stories and bonuses in a separate step, which has to follow the updates of both.
 */
#include "growth/GrowthInfoController.h"

#include "app/SystemInformation.h"
#include "app/resource/CSVLoadingController.h"
#include "data/cards/CardInfoController.h"
#include "data/records/RecordList.h"
#include "data/records/TableRows.h"
#include "server/logic/UserProfileLogic.h"

using Server::Json::TextList;

namespace Growth {

void GrowthInfoController::Init() {
  _LoadAssets();
  _LoadReplaceableTables();
  CV::MNotificationController::GetInstance()->RegisterObserver(this,
                                                               CV::MNotificationIndex::AssetBundle_Updated);
}

// Only the replaceable tables are read again; the asset tables and the server's records stay. The
// card bonuses are then set up anew, and the tutors are refreshed last, after both bonus tables.
void GrowthInfoController::HandleNotification(CV::MNotificationIndex notificationID, engine::Identity,
                                              const engine::Value&) {
  if (notificationID != CV::MNotificationIndex::AssetBundle_Updated) return;
  _LoadReplaceableTables();
  auto* cards = CardInfoController::GetInstance();
  cards->SetupWithLevelBonusCSV();
  cards->SetupWithFamilyBonusCSV();
  cards->RefreshCardLevelBonusInTutorInfo();
}

// Clears nothing first, unlike `_LoadReplaceableTables`, as it runs only once, from `Init`.
void GrowthInfoController::_LoadAssets() {
  EachRow(CV::MCSVFile::LoadFile("GrowthChapter"), "GrowthChapter", [this](TableRow& cells) {
    auto info = std::make_shared<GrowthChapterAssetInfo>();
    auto& pictures = info->backgrounds;
    cells(info->chapterId, pictures[0], pictures[1], pictures[2], info->defaultBackground, info->defaultBGM);
    _chapterAssets.Add(info->chapterId, info);
  });
  EachRow(CV::MCSVFile::LoadFile("GrowthStory"), "GrowthStory", [this](TableRow& cells) {
    auto info = std::make_shared<GrowthStoryAssetInfo>();
    cells(info->storyId, info->imageId, info->isVisible, info->backgroundImg, info->openingSubtitle,
          info->openingSoundEffect);
    _storyAssets.Add(info->storyId, info);
  });
}

// Runs again on every bundle update, so each table is emptied before it is filled; otherwise rows
// that the new table lacks would survive. Whoever still holds a shared pointer to an old record
// keeps that old record, so look records up again by id after an update.
void GrowthInfoController::_LoadReplaceableTables() {
  // These tables come through `CSVLoadingController`, whereas `_LoadAssets` reads its files with
  // `MCSVFile` directly.
  auto load = [](const char* table, auto apply) {
    EachRow(CSVLoadingController::GetInstance()->LoadFile(table), table, apply);
  };
  _passiveSkillItems.Clear();
  load("LearningPassiveSkills", [this](TableRow& cells) {
    auto info = std::make_shared<LearningPassiveSkillInfo>();
    auto& exps = info->expsRequired;
    cells(info->skillItemId, info->unlockSkills, info->sortOrder, exps[0], exps[1], exps[2], exps[3]);
    _passiveSkillItems.Add(info->skillItemId, info);
  });

  GrowthEventInfoGroup::Events events;
  // A version that can't be read counts as 0, which drops every event that asks for a minimum
  // above 0.
  float version = ReadNumber<float>(CV::SystemInformation::version()).value_or(0);
  load("GrowthEvent", [&](TableRow& cells) {
    // Null means that the row needs a newer version; it must not reach `SetEvents`, which
    // dereferences each event.
    if (auto event = GrowthEventInfo::FromRow(cells, version)) events.push_back(std::move(event));
  });
  // Handed over in one go, because `SetEvents` discards all earlier events and groups.
  SetEvents(events);

  _heroStatus.Clear();
  load("GrowthStatus", [this](TableRow& cells) {
    auto info = std::make_shared<LittleHeroStatusInfo>();
    cells(info->statusId);
    info->statusGroup = MParser::ToEnum<Game::Growth::StatusGroup>(cells.Next());
    info->statusType = MParser::ToEnum<Game::Growth::StatusType>(cells.Next());
    cells(info->statusValue, info->iconId);
    _heroStatus.Add(info->statusId, info);
  });

  _heroItems.Clear();
  load("GrowthItem", [this](TableRow& cells) {
    auto info = std::make_shared<GrowthItemInfo>();
    cells(info->itemId, info->statusId);
    _heroItems.Add(info->itemId, info);
  });

  _learningDiscount.clear();
  load("LearningDiscounts", [this](TableRow& cells) {
    int32_t level = 0, percentage = 0;
    cells(level, percentage);
    // If a level occurs twice, the later row wins.
    _learningDiscount[level] = percentage;
  });

  _npcs.Clear();
  load("GrowthNPCList", [this](TableRow& cells) {
    auto info = std::make_shared<GrowthNPCInfo>();
    // Reading the three numbers returns the row itself, so `Next` takes the fourth cell. If that
    // is empty, the rival has no `displayResult`.
    std::string_view result = cells(info->id, info->storyId, info->monsterId).Next();
    if (!result.empty()) info->displayResult.emplace(result);
    _npcs.Add(info->id, info);
  });
}

// The table and all its indexes are emptied together, so no group can keep an event that the table
// no longer has. Groups handed out earlier are not refilled; ask for them again.
void GrowthInfoController::SetEvents(const GrowthEventInfoGroup::Events& events) {
  _events.Clear();
  _sharedEvents.clear();
  for (Groups* groups : {&_storyEvents, &_commandEvents, &_tutorEvents}) groups->clear();
  for (const auto& event : events) _AddEvent(event);
}

// An event goes to one kind of owner only, with story before command before tutors. One with story
// 3 and tutor 7 is found under story 3 alone. With tutors 5 and 9 and neither story nor command,
// both groups share the same object.
void GrowthInfoController::_AddEvent(std::shared_ptr<GrowthEventInfo> event) {
  _events.Add(event->eventId, event);
  if (event->storyId > 0)
    GetStoryEventGroup(event->storyId)->Add(event);
  else if (event->commandId > 0)
    GetCommandEventGroup(event->commandId)->Add(event);
  else if (event->tutorIds.empty())
    _sharedEvents.push_back(event);
  else
    for (int32_t tutor : event->tutorIds) GetTutorEventGroup(tutor)->Add(event);
}

// Creates the group at the first request and stores it, so later calls return the same object and
// callers never get null. Even a mere lookup can therefore add an entry to the map.
GrowthInfoController::EventGroup GrowthInfoController::_Group(Groups& groups, int32_t id) {
  EventGroup& group = groups[id];
  if (!group) group = std::make_shared<GrowthEventInfoGroup>(id);
  return group;
}

// Looks only at the normal events, not at those of a fixed round, and counts `DISC` as well as
// `SK`. The order is that of the first find: {4, 9} and then {2, 4} give 4, 9, 2.
std::vector<int32_t> GrowthInfoController::GetTutorEventPassiveSkill(int32_t tutorId) {
  std::vector<int32_t> skills;
  for (const auto& event : GetTutorEventGroup(tutorId)->events())
    for (int32_t skill : event->GetSkillIdsInResult(true))
      if (std::find(skills.begin(), skills.end(), skill) == skills.end()) skills.push_back(skill);
  return skills;
}

void GrowthInfoController::UpdateStoryAndChapter(const TextList& stories, const TextList& chapters) {
  // A story looks its chapters up.
  _chapters.Clear();
  for (auto& chapter : ReadRecords<GrowthChapterInfo>(chapters, "growthChapters"))
    _chapters.Add(chapter->chapterId, chapter);
  _stories.Clear();
  for (auto& story : ReadRecords<GrowthStoryInfo>(stories, "growthStories"))
    _stories.Add(story->storyId, story);
}
void GrowthInfoController::UpdateWorld(const TextList& worldinfos) {
  _worlds.Clear();
  for (auto& world : ReadRecords<WorldInfo>(worldinfos, "worlds")) _worlds.Add(world->world_id, world);
}
void GrowthInfoController::UpdateEventBonus(const TextList& eventBonus) {
  if (eventBonus) _eventBonuses = ReadRecords<GrowthEventBonusInfo>(eventBonus, "growthEventBonus");
}
// Rebuilds the texts from the current stories and bonuses. Neither `UpdateStoryAndChapter` nor
// `UpdateEventBonus` calls it, so the texts stay as they were until this runs after them.
void GrowthInfoController::UpdateStoryEventBonusDetail() {
  _eventBonusDetails.clear();
  for (const auto& story : _stories.List())
    for (const auto& bonus : _eventBonuses)
      if (bonus->IsAvailableToStory(story->storyId)) {
        std::string& detail = _eventBonusDetails[story->storyId];
        // A blank line separates the campaigns of a story; the first has none before it.
        detail += (detail.empty() ? "" : "\n\n") + bonus->GetDetailString();
      }
}
std::string GrowthInfoController::GetEventBonusDetailForStory(int32_t storyId) const {
  auto detail = _eventBonusDetails.find(storyId);
  return detail == _eventBonusDetails.end() ? "" : detail->second;
}

// A story must be visible for everyone. Beyond that, its event interval has to be open, but for a
// VIP it is enough that `interval()` has started, whether or not it has ended.
std::vector<int32_t> GrowthInfoController::GetAvailableStoryIds() const {
  bool isVip = UserProfileLogic::GetInstance()->IsVip();
  std::vector<int32_t> ids;
  for (const auto& story : _stories.List())
    if (story->isVisible() &&
        (story->eventInterval.IsAvailable() || (isVip && story->interval().IsStarted())))
      ids.push_back(story->storyId);
  return ids;
}
std::vector<int32_t> GrowthInfoController::GetAvailableWorldIds() const {
  std::vector<int32_t> ids;
  for (const auto& world : _worlds.List())
    if (world->isAvailable()) ids.push_back(world->world_id);
  return ids;
}

// Those for which the condition holds.
template <class T, class Condition>
static std::vector<T> Only(std::vector<T> list, Condition condition) {
  // The list was passed by value, so this erases from a copy and the table keeps its records.
  std::erase_if(list, [&](const T& item) { return !condition(*item); });
  return list;
}
std::vector<std::shared_ptr<GrowthStoryAssetInfo>> GrowthInfoController::GetVisibleStoryAssets() const {
  return Only(_storyAssets.List(), [](const GrowthStoryAssetInfo& asset) { return asset.isVisible; });
}
std::vector<std::shared_ptr<LittleHeroStatusInfo>> GrowthInfoController::GoodStatusList() const {
  // Without this exception the random status could turn into itself.
  constexpr int32_t RandomStatus = 11;  // the one that turns into another
  return Only(_heroStatus.List(), [](const LittleHeroStatusInfo& status) {
    return status.statusGroup == Game::Growth::StatusGroup::GOOD && status.statusId != RandomStatus;
  });
}
std::vector<std::shared_ptr<GrowthNPCInfo>> GrowthInfoController::GetNPCList(int32_t storyId) const {
  return Only(_npcs.List(), [=](const GrowthNPCInfo& npc) { return npc.storyId == storyId; });
}
int32_t GrowthInfoController::GetDiscountPercentage(int32_t level) const {
  auto discount = _learningDiscount.find(level);
  return discount == _learningDiscount.end() ? 0 : discount->second;
}

}  // namespace Growth
