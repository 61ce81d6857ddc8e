#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "data/game/Content.h"
#include "foundation/objects/Singleton.h"
#include "foundation/time/Timestamp.h"

namespace Server::Json {
struct LoginJson;
struct MissionListJson;
struct PvpListRewardJson;
}  // namespace Server::Json

// Something that is going on in the game. Unset times are open.
struct GameEvent {
  explicit GameEvent(Game::GameEventType eventType_, CV::Timestamp start = {}, CV::Timestamp end = {})
      : eventType(eventType_), startTime(start), endTime(end) {}
  virtual ~GameEvent() = default;

  Game::GameEventType eventType;
  CV::Timestamp startTime, endTime;
};

// A login bonus: a reward for each day.
class LoginRewardEvent : public GameEvent {
 public:
  using GameEvent::GameEvent;
  void UpdateSettings(std::string_view record);

  int32_t RewardCount() const { return int32_t(_orderRewardId.size()); }
  int32_t GetRewardIdByIndex(int32_t index) const { return _orderRewardId.at(size_t(index)); }
  std::shared_ptr<Content> GetRewardById(int32_t id) const;  // null for an unknown one
  std::shared_ptr<Content> GetRewardByIndex(int32_t index) const {
    return GetRewardById(GetRewardIdByIndex(index));
  }

  std::string title, description, titleImageUrl, characterImageUrl;

 private:
  std::map<int32_t, std::shared_ptr<Content>> _rewards;
  std::vector<int32_t> _orderRewardId;  // day by day
};

// All events that are known, whatever their times.
class GameEventController : public Singleton<GameEventController> {
 public:
  // The login bonuses that the reply describes, and no others.
  void SetupLoginRewards(const Server::Json::LoginJson& reply);
  // The bingo and the hero offers, which exist from then on.
  void SetupLargeEvents(const Server::Json::MissionListJson& reply);
  void SetupBattlePotinEvent(int32_t zoneId, const Server::Json::PvpListRewardJson& reply);

  // Of a class that has one type; null without one.
  template <class Event>
  std::shared_ptr<Event> GetFirst() const {
    return std::dynamic_pointer_cast<Event>(GetFirstEvent(Event::Type));
  }
  std::shared_ptr<GameEvent> GetFirstEvent(Game::GameEventType type) const;  // null without one
  bool IsEventExist(Game::GameEventType type) const { return GetFirstEvent(type) != nullptr; }
  std::vector<std::shared_ptr<GameEvent>> GetEvent(Game::GameEventType type) const;
  void AddEvent(std::shared_ptr<GameEvent> event) { _gameEvents.push_back(std::move(event)); }
  void RemoveEvent(const std::shared_ptr<GameEvent>& event) { std::erase(_gameEvents, event); }

 private:
  template <class Event>
  std::shared_ptr<Event> _GetOrAdd();

  std::vector<std::shared_ptr<GameEvent>> _gameEvents;
};
