#pragma once

#include <memory>

#include "data/player/UserProfile.h"
#include "foundation/objects/Singleton.h"

namespace Server::Json {
struct LoginJson;
}

// Holds the profile of the logged-in player. Every login makes a new one; replies change it in place.
class UserProfileController : public Singleton<UserProfileController>, public engine::Owner {
 public:
  const std::shared_ptr<UserProfile>& localProfile() const { return _localProfile; }  // null before a login

  void UpdateLocalProfile(const Server::Json::LoginJson& reply, bool all_login_data_flg);

  // For the next start of the game. Empty without a profile; false, and no profile, for bytes that hold none.
  std::string SerializeLocalProfile() const;
  bool DeserializeLocalProfile(const std::string& bytes);

 private:
  std::shared_ptr<UserProfile> _localProfile;
};
