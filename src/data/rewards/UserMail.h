#pragma once

#include "data/game/Content.h"
#include "foundation/time/Timestamp.h"

// A message to the player with a reward that can be claimed for some time.
class UserMail {
 public:
  static const engine::ClassInfo& Class();
  static std::shared_ptr<UserMail> FromJson(std::string_view json);

  int32_t id = 0;
  Game::MailType type{};
  std::string title, message;
  std::shared_ptr<Content> reward;  // always there
  bool isClaimed = false;

  std::string createTime() const { return _createTimestamp.ToStringFull(); }
  std::string expireTime() const { return _expireTimestamp.ToStringFull(); }
  std::string remainTime() const { return _expireTimestamp.ToRemainTimeString(); }
  CV::Timestamp GetExpireTime() const { return _expireTimestamp; }
  bool isExpired() const { return _expireTimestamp.GetRemainTime() < 0; }
  bool CanClaimReward() const;

 private:
  CV::Timestamp _createTimestamp, _expireTimestamp;
};
