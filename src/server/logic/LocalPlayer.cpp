/*
 * Gives the logic classes the logged-in player and carries the server's replies to him. Both
 * Apply() overloads ask the controller themselves instead of calling Profile(), so without a login
 * they leave the shared `nobody` as it is.
 */
#include "server/logic/LocalPlayer.h"

#include "data/player/PlayerReplies.h"
#include "data/player/UserProfileController.h"
#include "server/Endpoint.h"
#include "server/logic/UserMissionLogic.h"
#include "ui/DialogController.h"

namespace LocalPlayer {

using namespace Server::Json;

UserProfile& Profile() {
  static engine::Global<UserProfile> nobody;
  const std::shared_ptr<UserProfile>& profile = UserProfileController::GetInstance()->localProfile();
  return profile ? *profile : *nobody;
}

void Apply(const GenericJson& reply) {
  if (auto profile = UserProfileController::GetInstance()->localProfile())
    profile->UpdateBasicProfile(reply, true);
  // Comes after the profile's update, and also where there is no profile.
  if (reply.missions) UserMissionLogic::GetInstance()->OnProgressTold();
}

void Apply(const std::optional<UserJson>& user) {
  if (auto profile = UserProfileController::GetInstance()->localProfile(); profile && user)
    profile->UpdateBasicProfile(*user, true);
}

void ShowRefusal(const BaseJson& reply) {
  DialogController::APIError::ErrorDialog(reply, API::Request());
}

void ShowRefusal(const BaseJson& reply, engine::Action<> then) {
  DialogController::APIError::ErrorDialog(reply, std::move(then));
}

// Only the pointer to `fullMessage` is kept, so the text must live until the reply comes, as a
// literal does.
engine::Action<const GenericJson&> TakePurchase(engine::Action<> onComplete, int32_t fullCode,
                                                const char* fullMessage) {
  constexpr int32_t LackDiamonds = 171;
  return [onComplete = std::move(onComplete), fullCode, fullMessage](const GenericJson& reply) {
    int32_t reason = reply.errorDetail.subcode;
    if (reply.respond == 1) {
      // The profile is updated first, so `onComplete` can read the new amounts.
      Apply(reply);
      onComplete();
    } else if (reason == LackDiamonds) {
      // This is tested before `fullCode`, so a `fullCode` of 171 would not show its message.
      ShowRefusal(reply);
    } else if (reason == fullCode) {
      DialogController::Show("LABEL_TITLE_ERR", fullMessage);
    }
  };
}

}  // namespace LocalPlayer
