#pragma once

#include <memory>
#include <string>
#include <vector>

#include "data/game/GameEnums.h"
#include "engine/objects/Action.h"
#include "foundation/objects/Singleton.h"

class Content;
class UserMail;

// What the player does with mails. They lie in the profile. No action runs after a refusal.
class UserMailLogic : public Singleton<UserMailLogic> {
 public:
  using Mails = std::vector<std::shared_ptr<UserMail>>;
  using Contents = std::vector<std::shared_ptr<Content>>;

  void RequestMailList(engine::Action<> onComplete);

  Mails GetMailByContent(Game::ContentType type) const;
  std::shared_ptr<UserMail> GetMailById(int32_t mailId) const;  // null without one
  std::shared_ptr<UserMail> GetMailByIndex(int32_t index) const;
  bool CanClaimMailReward(const UserMail* mail) const;
  int32_t GetClaimAllMailRewardCount(Game::ContentType type) const;  // the amount that can be claimed

  void ClaimMailReward(int32_t mailId, engine::Action<const Contents&> onComplete);
  // All coins or all diamonds, or with `all_flag` everything. The action gets what was received, the mails
  // that were claimed and those that are left.
  void ClaimAllMailReward(Game::ContentType type,
                          engine::Action<const Contents&, const Mails&, const Mails&> onComplete,
                          bool all_flag);
  // What the player reads about that, above the list of the rewards.
  static std::string ClaimAllHeading(const Mails& claimed, const Mails& left);
  // Why none of these could be claimed.
  static std::string TellFull(const Mails& left);
};
