/*
 * Linking takes two steps: the handler trades the PIN for tokens, then the game server is given
 * the tokens and answers with the player's new data. Unlinking asks only the server. Both change
 * the local profile only after the server has accepted.
 */
#include "frontend2/account/TwitterLink.h"

#include "app/LoadingController.h"
#include "data/account/AccountReplies.h"
#include "data/cards/CardReplies.h"
#include "frontend2/account/TwitterEventHandler.h"
#include "server/API.h"
#include "server/logic/LocalPlayer.h"

namespace TwitterLink {

void Bind(engine::Owner& screen, const std::string& pin, engine::Action<> onLinked,
          engine::Action<> onWrongPin) {
  const engine::Identity waiter = screen.GetIdentity();
  // The task is filed under the screen's identity, and both callbacks remove it by that key. It is
  // gone before the server is asked, so it spans only the exchange of the PIN.
  LoadingController::GetInstance()->AddLoadingTask(waiter);
  auto bind = [waiter, onLinked = std::move(onLinked)](const std::string& token, const std::string& secret) {
    LoadingController::GetInstance()->RemoveLoadingTask(waiter);
    API::BindTwitter(token, secret, [onLinked](const Server::Json::TutorStoryList& reply) {
      if (reply.respond != 1) return LocalPlayer::ShowRefusal(reply);
      LocalPlayer::Apply(reply.user);
      onLinked();
    });
  };
  auto miss = [waiter, onWrongPin = std::move(onWrongPin)] {
    LoadingController::GetInstance()->RemoveLoadingTask(waiter);
    onWrongPin();
  };
  TwitterEventHandler::Instance()->GenerateAccessToken(pin, {&screen, bind}, {&screen, miss});
}

void Unbind(engine::Action<> onUnlinked) {
  API::UnBindTwitter("", "", [onUnlinked = std::move(onUnlinked)](const Server::Json::BindJson& reply) {
    if (reply.respond != 1) return LocalPlayer::ShowRefusal(reply);
    // Here the flag is changed by hand, whereas Bind applies the whole user record from its reply.
    LocalPlayer::Profile().IsTwitterConnect = 0;
    onUnlinked();
  });
}

}  // namespace TwitterLink
