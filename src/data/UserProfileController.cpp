/*
 * Builds the local player's profile from a login reply and turns it into bytes and back.
 */
#include "data/UserProfileController.h"

#include "engine/Serializer.h"

void UserProfileController::UpdateLocalProfile(const Server::Json::LoginJson& reply,
                                               bool all_login_data_flg) {
  auto profile = std::make_shared<UserProfile>();
  // Filled before the swap below, so a throw in here leaves the earlier profile in place.
  profile->UpdateBasicProfile(reply, all_login_data_flg);
  profile->isLocal = true;
  _localProfile = std::move(profile);
  _localProfile->OnProfileUpdated();
}

std::string UserProfileController::SerializeLocalProfile() const {
  return _localProfile ? engine::Serialize(_localProfile) : "";
}

bool UserProfileController::DeserializeLocalProfile(const std::string& bytes) {
  // Bytes that decode without yielding a profile count as a failure too.
  return engine::Deserialize(bytes, &_localProfile) && _localProfile;
}
