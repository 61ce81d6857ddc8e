/*
 * Keeps the list of events and fills them from server replies. Login bonuses come and go with each
 * login reply, while the large events are created when first needed and then updated in place.
 * Lookups by type find the event that was added first, so repeated updates reach the same object.
 */
#include "data/events/GameEvent.h"

#include "data/account/AccountReplies.h"
#include "data/events/BattlePointEvent.h"
#include "data/events/BingoEvent.h"
#include "data/events/OfferHeroEvent.h"
#include "data/missions/MissionReplies.h"
#include "data/records/RecordList.h"

using Game::GameEventType;

void LoginRewardEvent::UpdateSettings(std::string_view record) {
  // Starts empty, so that days from an earlier record don't stay.
  _rewards.clear();
  _orderRewardId.clear();
  Record fields(record);
  title = fields.Next();
  description = fields.Next();
  titleImageUrl = fields.Next();
  characterImageUrl = fields.Next();
  // What is left after the four texts is one field for each day, whose own parts are split at
  // commas.
  std::vector<std::string> days;
  while (fields.HasMore()) days.emplace_back(fields.Next());
  EachRecord(days, "a login bonus", [this](std::string_view day) {
    int32_t id = 0;
    Record reward(day, ',');
    reward(id);
    _rewards[id] = Content::FromFields(reward);
    // If an id comes twice, the map holds the later content and both days show it, while
    // RewardCount() counts both.
    _orderRewardId.push_back(id);
  });
}

std::shared_ptr<Content> LoginRewardEvent::GetRewardById(int32_t id) const {
  auto reward = _rewards.find(id);
  return reward == _rewards.end() ? nullptr : reward->second;
}

void GameEventController::SetupLoginRewards(const Server::Json::LoginJson& reply) {
  const auto& data = reply.data;
  for (auto [type, record] : {std::pair(GameEventType::DailyLogin, &data.dailyLoginReward),
                              std::pair(GameEventType::EventDailyLogin, &data.eventLoginReward),
                              std::pair(GameEventType::ReverseDailyLogin, &data.reverseLoginReward)}) {
    auto event = std::dynamic_pointer_cast<LoginRewardEvent>(GetFirstEvent(type));
    if (record->empty()) {
      // An empty record means no bonus, so the event of an earlier login goes. If there was none,
      // nothing is removed.
      RemoveEvent(event);
      continue;
    }
    // An event that is already there is refilled, so pointers to it held elsewhere see the new
    // rewards.
    if (!event) AddEvent(event = std::make_shared<LoginRewardEvent>(type));
    event->UpdateSettings(*record);
  }
}

template <class Event>
std::shared_ptr<Event> GameEventController::_GetOrAdd() {
  if (!GetFirst<Event>()) AddEvent(std::make_shared<Event>());
  return GetFirst<Event>();
}

void GameEventController::SetupLargeEvents(const Server::Json::MissionListJson& reply) {
  const auto& data = reply.data;
  _GetOrAdd<BingoEvent>()->UpdateSettings(data.bingoGroups, data.bingoMissions);
  // A reply without offer groups counts as one with an empty list.
  _GetOrAdd<OfferHeroEvent>()->UpdateSettings(data.offerGroups.value_or(std::vector<std::string>()),
                                              data.offerMissions);
}

void GameEventController::SetupBattlePotinEvent(int32_t zoneId,
                                                const Server::Json::PvpListRewardJson& reply) {
  _GetOrAdd<BattlePointEvent>()->UpdateFromJson(zoneId, reply);
}

std::shared_ptr<GameEvent> GameEventController::GetFirstEvent(GameEventType type) const {
  for (const auto& event : _gameEvents)
    if (event->eventType == type) return event;
  return nullptr;
}
std::vector<std::shared_ptr<GameEvent>> GameEventController::GetEvent(GameEventType type) const {
  // Filters a copy, so the stored list stays whole.
  std::vector<std::shared_ptr<GameEvent>> events = _gameEvents;
  std::erase_if(events, [=](const auto& event) { return event->eventType != type; });
  return events;
}
