#pragma once

#include "app/sound/SoundIds.h"
#include "data/events/GameEvent.h"
#include "server/TextList.h"

// One day of a login bonus, as the player sees it.
class UserLoginReward {
 public:
  UserLoginReward(Game::GameEventType loginRewardEventType, int32_t rewardId, bool isClaimed_)
      : isClaimed(isClaimed_), _loginRewardEventType(loginRewardEventType), _rewardId(rewardId) {}

  int32_t rewardId() const { return _rewardId; }
  Game::GameEventType loginRewardEventType() const { return _loginRewardEventType; }
  std::shared_ptr<Content> reward() const;  // null once its event is over

  // The voice for a received reward: each time the next of three.
  static VoiceOver RewardVoice();

  bool isCurrent = false;  // today's
  bool isClaimed;

 private:
  Game::GameEventType _loginRewardEventType;
  int32_t _rewardId;
};

// The days of a login bonus that goes on; none without it.
std::vector<std::shared_ptr<UserLoginReward>> MakeLoginCalendar(Game::GameEventType type,
                                                                const Server::Json::TextList& claimed,
                                                                const std::string& current);
