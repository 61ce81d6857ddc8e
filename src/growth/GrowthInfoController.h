/*
 * Gives the rest of the simulation one place to look up its master data by id. Records are held by
 * shared pointer in id tables, while events are also indexed by their owner. Three sources fill
 * it: files read at `Init`, replaceable tables read again after a bundle update, and the `Update`
 * methods for what the server sends. Call `Init` before using the tables, and
 * `UpdateStoryEventBonusDetail` once stories and bonuses are both in.
 */
#pragma once

#include <map>

#include "data/records/IdTable.h"
#include "foundation/events/MNotificationController.h"
#include "growth/GrowthRecords.h"
#include "growth/GrowthStory.h"
#include "server/TextList.h"

namespace Growth {

// The master data of the raising simulation: tables of the game, which downloaded ones may replace, and the
// records that a login brings.
class GrowthInfoController final : public Singleton<GrowthInfoController>,
                                   public engine::Owner,
                                   public CV::IMNotificationObserver {
 public:
  using EventGroup = std::shared_ptr<GrowthEventInfoGroup>;

  // Also registers this object as an observer, so it is meant to be called once.
  void Init();
  void HandleNotification(CV::MNotificationIndex notificationID, engine::Identity sender,
                          const engine::Value& userInfo) override;

  // Replaces both tables together. Availability is worked out at each request, but the campaign
  // texts need `UpdateStoryEventBonusDetail` afterwards.
  void UpdateStoryAndChapter(const Server::Json::TextList& stories, const Server::Json::TextList& chapters);
  void UpdateWorld(const Server::Json::TextList& worldinfos);
  void UpdateEventBonus(const Server::Json::TextList& eventBonus);  // an absent list keeps them
  // Call it after `UpdateStoryAndChapter` and `UpdateEventBonus`, in whichever order those two
  // ran.
  void UpdateStoryEventBonusDetail();
  void SetEvents(const GrowthEventInfoGroup::Events& events);  // in place of all that it has

  // Null for an unknown id.
  std::shared_ptr<GrowthEventInfo> GetEvent(int32_t eventId) const { return _events.Find(eventId); }
  std::shared_ptr<GrowthChapterAssetInfo> GetChapterAsset(int32_t id) const {
    return _chapterAssets.Find(id);
  }
  std::shared_ptr<GrowthStoryAssetInfo> GetStoryAsset(int32_t id) const { return _storyAssets.Find(id); }
  std::shared_ptr<GrowthChapterInfo> GetChapter(int32_t chapterId) const { return _chapters.Find(chapterId); }
  std::shared_ptr<GrowthStoryInfo> GetStory(int32_t storyId) const { return _stories.Find(storyId); }
  std::shared_ptr<WorldInfo> GetWorld(int32_t wid) const { return _worlds.Find(wid); }
  std::shared_ptr<LearningPassiveSkillInfo> GetPassiveSkillItemInfo(int32_t id) const {
    return _passiveSkillItems.Find(id);
  }
  std::shared_ptr<LittleHeroStatusInfo> GetStatus(int32_t statusId) const {
    return _heroStatus.Find(statusId);
  }
  std::shared_ptr<GrowthItemInfo> GetItem(int32_t itemId) const { return _heroItems.Find(itemId); }
  std::shared_ptr<GrowthNPCInfo> GetNPCInfo(int32_t id) const { return _npcs.Find(id); }

  // A story, command or tutor without events has an empty group.
  EventGroup GetStoryEventGroup(int32_t storyId) { return _Group(_storyEvents, storyId); }
  EventGroup GetCommandEventGroup(int32_t commandId) { return _Group(_commandEvents, commandId); }
  // The three group getters are not const because `_Group` may have to create the group.
  EventGroup GetTutorEventGroup(int32_t tutorId) { return _Group(_tutorEvents, tutorId); }
  // Refers to the list itself, which `SetEvents` empties and refills. Don't iterate over it across
  // a reload.
  const GrowthEventInfoGroup::Events& GetSharedEvents() const { return _sharedEvents; }
  // The passive skills that a tutor's events teach.
  std::vector<int32_t> GetTutorEventPassiveSkill(int32_t tutorId);

  // Counts every story that the server sent, including those that this player can't open.
  int32_t GetStoryCount() const { return int32_t(_stories.List().size()); }
  // Builds the whole list of ids at each call, as the answer depends on the time and on the VIP
  // state. Keep the result rather than asking in a loop.
  int32_t GetAvailableStoryCount() const { return int32_t(GetAvailableStoryIds().size()); }
  std::vector<int32_t> GetAvailableStoryIds() const;  // open to this player
  std::vector<std::shared_ptr<GrowthStoryAssetInfo>> GetVisibleStoryAssets() const;
  int32_t GetAvailableWorldCount() const { return int32_t(GetAvailableWorldIds().size()); }
  std::vector<int32_t> GetAvailableWorldIds() const;

  // The table's own list, not a copy: a bundle update changes it under whoever holds the
  // reference. The same goes for `GetAllItems`.
  const std::vector<std::shared_ptr<LearningPassiveSkillInfo>>& passiveSkills() const {
    return _passiveSkillItems.List();
  }
  const std::vector<std::shared_ptr<GrowthItemInfo>>& GetAllItems() const { return _heroItems.List(); }
  std::vector<std::shared_ptr<LittleHeroStatusInfo>> GoodStatusList() const;  // that a random one can be
  std::vector<std::shared_ptr<GrowthNPCInfo>> GetNPCList(int32_t storyId) const;
  int32_t GetDiscountPercentage(int32_t level) const;  // 0 for level 0 and unknown ones
  // The number of rows, which equals the highest level only if the table lists each level from 1
  // up without gaps: levels 1 to 5 give 5. A row for level 0 would count too.
  int32_t GetDiscountPercentageMaxLevel() const { return int32_t(_learningDiscount.size()); }

  const std::vector<std::shared_ptr<GrowthEventBonusInfo>>& GetEventBonusInfoList() const {
    return _eventBonuses;
  }
  std::string GetEventBonusDetailForStory(int32_t storyId) const;
  // True only after `UpdateStoryEventBonusDetail` has found a campaign with a text for this story.
  bool IsEventBonusDatailExistsForStory(int32_t storyId) const {
    return !GetEventBonusDetailForStory(storyId).empty();
  }

 private:
  using Groups = std::map<int32_t, EventGroup>;
  static EventGroup _Group(Groups& groups, int32_t id);
  void _LoadAssets();
  void _LoadReplaceableTables();
  void _AddEvent(std::shared_ptr<GrowthEventInfo> event);

  // The asset tables are filled from files at `Init` and stay unchanged from then on. `_chapters`
  // and `_stories` hold the server's records in tables of their own, so an id may be known to one
  // and not to the other.
  IdTable<GrowthChapterAssetInfo> _chapterAssets;
  IdTable<GrowthStoryAssetInfo> _storyAssets;
  IdTable<GrowthChapterInfo> _chapters;
  IdTable<GrowthStoryInfo> _stories;
  IdTable<WorldInfo> _worlds;
  IdTable<LearningPassiveSkillInfo> _passiveSkillItems;
  IdTable<GrowthEventInfo> _events;
  // Indexes over the objects in `_events`, which share ownership with it. Change them only through
  // `SetEvents`, or they drift apart from the table.
  Groups _storyEvents, _commandEvents, _tutorEvents;
  GrowthEventInfoGroup::Events _sharedEvents;
  IdTable<LittleHeroStatusInfo> _heroStatus;
  IdTable<GrowthItemInfo> _heroItems;
  // From level to percentage.
  std::map<int32_t, int32_t> _learningDiscount;
  IdTable<GrowthNPCInfo> _npcs;
  std::vector<std::shared_ptr<GrowthEventBonusInfo>> _eventBonuses;
  // Derived from `_stories` and `_eventBonuses`, by story id. Stories without a campaign have no
  // entry.
  std::map<int32_t, std::string> _eventBonusDetails;
};

}  // namespace Growth
