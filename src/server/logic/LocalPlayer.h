#pragma once

#include "data/player/UserProfile.h"

namespace Server::Json {
struct BaseJson;
struct GenericJson;
struct UserJson;
}  // namespace Server::Json

// What all logic classes do with the logged-in player and with the server's replies.
namespace LocalPlayer {

// Before the first login it is somebody who has nothing.
UserProfile& Profile();

// The player's record, where a reply has one; the device's notifications follow it.
void Apply(const Server::Json::GenericJson& reply);  // and the missions
void Apply(const std::optional<Server::Json::UserJson>& user);

// The server's reason for a refusal, and what follows once the player has read it.
void ShowRefusal(const Server::Json::BaseJson& reply);
void ShowRefusal(const Server::Json::BaseJson& reply, engine::Action<> then);

// Takes the reply to a purchase. Of refusals it shows a lack of diamonds, and the message for the sub-code
// which says that there is no room for more.
engine::Action<const Server::Json::GenericJson&> TakePurchase(engine::Action<> onComplete, int32_t fullCode,
                                                              const char* fullMessage);

}  // namespace LocalPlayer
