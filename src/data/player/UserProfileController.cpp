/*
 * Swaps in a new profile at each login and turns the held one into bytes and back. When the uid is
 * unchanged, mission progress and the chosen teams are carried over from the old profile before
 * OnProfileUpdated runs. Listeners hear of the change last, once the new profile is complete.
 */
#include "data/player/UserProfileController.h"

#include "data/account/AccountReplies.h"
#include "data/missions/UserMission.h"
#include "data/records/RecordList.h"
#include "engine/formats/Serializer.h"
#include "foundation/events/MNotificationController.h"

namespace {

// The teams that go to the next battle and the next run, unless they have been emptied elsewhere.
void KeepChosenTeams(const UserProfile& before, UserProfile& now) {
  // The new profile may have fewer teams than the old one, so an index is checked against the new
  // lists before it is used.
  const auto isUsable = [](const auto& teams, int32_t index) {
    return index >= 0 && index < std::ssize(teams) && !teams[static_cast<size_t>(index)]->IsEmpty();
  };
  const int32_t heroes = before.currentTeamIndex(), tutors = before.currentTutorTeamIndex();
  if (isUsable(now.teams(), heroes)) now.ChangeTeam(heroes);
  if (isUsable(now.tutorTeams(), tutors)) now.ChangeTutorTeam(tutors);
}

}  // namespace

void UserProfileController::UpdateLocalProfile(const Server::Json::LoginJson& reply,
                                               bool all_login_data_flg) {
  // The new profile is built before the exchange, so localProfile() still gives the old one during
  // its construction. The local pointer then keeps the old profile alive for the carrying over.
  auto old = std::exchange(_localProfile, std::make_shared<UserProfile>(reply, all_login_data_flg));
  if (old && old->uid == _localProfile->uid) {
    _localProfile->missionProgress->KeepUntoldCells(*old->missionProgress);
    KeepChosenTeams(*old, *_localProfile);
  }
  _localProfile->isLocal = true;
  _localProfile->OnProfileUpdated();
  // The first login has no earlier profile and posts nothing.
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
