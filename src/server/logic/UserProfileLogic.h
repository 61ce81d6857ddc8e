#pragma once

#include <memory>
#include <string>
#include <vector>

#include "data/game/GameEnums.h"
#include "engine/objects/Action.h"
#include "foundation/objects/Singleton.h"
#include "foundation/time/Timestamp.h"

namespace Server::Json {
struct ContentJson;
struct MailBoxClaimJson;
struct MissionClaimAllJson;
struct MissionClaimJson;
}  // namespace Server::Json

class Content;

// Stands between the screens and the player's profile: changes it on the server, tells whether the player can
// pay, and turns what a reply grants into cards, items and a list to show.
class UserProfileLogic : public Singleton<UserProfileLogic> {
 public:
  using Contents = std::vector<std::shared_ptr<Content>>;
  using Reason = Game::ShopPurchaseReasonType;

  // ---- On the server. `onComplete` waits for an answer: it runs after a refusal, too, except where
  // something was to be bought.
  void ChangeName(const std::string& newName, engine::Action<> onComplete);
  void ChangeMessage(const std::string& newMessage, engine::Action<> onComplete);
  void PurchaseStamina(engine::Action<> onComplete);
  void PurchaseTicket(engine::Action<> onComplete);

  // ---- What the profile says
  bool CanPurchaseStamina(Reason* failType) const;
  bool CanPurchaseTicket(Reason* failType) const;
  bool CanClaimStamina() const;  // there is room for some
  bool CanClaimTicket() const;
  bool IsVip() const;
  CV::EventInterval GetVipInterval() const;
  bool CanExtendVip() const;             // in its last three days, and after
  std::string GetVipRemainTime() const;  // in days
  bool IsUserFriendPointAvailable(int32_t amount) const;
  // Whether the player has that much. The error code, one of `Game::Client::ErrorCode`, tells what lacks.
  bool IsUserContentAvailable(const std::shared_ptr<Content>& content, bool isPurchasedOnly = false) const;
  bool IsUserContentAvailable(const std::shared_ptr<Content>& content, int32_t* errorCode,
                              bool isPurchasedOnly = false) const;
  // Soul rolls make up for missing exp rolls. Both numbers are 0 when even they don't suffice.
  bool IsExpRollPlusSoulRollAvailable(int32_t amount, Game::Element element, int32_t* expRollNum,
                                      int32_t* soulRollNum) const;

  // ---- What a reply grants. The lists are what the player gets to see.
  Contents UpdateProfile(const Server::Json::MailBoxClaimJson& reply);
  Contents UpdateProfile(const Server::Json::MissionClaimJson& reply);
  Contents UpdateProfile(const Server::Json::MissionClaimAllJson& reply);
  // Adds to `rewards`, and unless `isGetRewardOnly` to the inventory.
  Contents UpdateProfileFromContentData(const Server::Json::ContentJson& data, Contents rewards,
                                        bool isGetRewardOnly);
};
