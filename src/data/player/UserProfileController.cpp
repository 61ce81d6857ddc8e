#include "data/player/UserProfileController.h"

#include "engine/formats/Serializer.h"
#include "foundation/events/MNotificationController.h"

void UserProfileController::UpdateLocalProfile(const Server::Json::LoginJson& reply,
                                               bool all_login_data_flg) {
  auto old = std::exchange(_localProfile, std::make_shared<UserProfile>(reply, all_login_data_flg));
  _localProfile->isLocal = true;
  _localProfile->OnProfileUpdated();
  if (old)
    CV::MNotificationController::GetInstance()->PostNotification(CV::MNotificationIndex::LocalProfile_Changed,
                                                                 this);
}

std::string UserProfileController::SerializeLocalProfile() const {
  return _localProfile ? engine::Serialize(_localProfile) : "";
}
bool UserProfileController::DeserializeLocalProfile(const std::string& bytes) {
  if (!engine::Deserialize(bytes, &_localProfile)) _localProfile = nullptr;
  if (!_localProfile) return false;
  _localProfile->PostDeserialized();
  _localProfile->isLocal = true;
  return true;
}
