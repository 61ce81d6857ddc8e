#include "data/UserProfileController.h"

void UserProfileController::UpdateLocalProfile(const Server::Json::LoginJson& reply,
                                               bool all_login_data_flg) {
  auto profile = std::make_shared<UserProfile>();
  profile->UpdateBasicProfile(reply, all_login_data_flg);
  profile->isLocal = true;
  _localProfile = std::move(profile);
  _localProfile->OnProfileUpdated();
}
