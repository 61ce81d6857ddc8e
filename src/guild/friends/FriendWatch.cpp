/*
 * Asks for the friend list in an endless loop and passes successful replies on, holding back while
 * a new dialog is open.
 */
#include "guild/friends/FriendWatch.h"

#include "guild/friends/FriendReplies.h"
#include "server/API.h"
#include "ui/dialog/DialogOrder.h"

engine::Routine WatchFriends(engine::Action<const Server::Json::FriendListJson&> onLook) {
  constexpr double Pause = 10;
  // A reply with another respond value is dropped, and the loop simply goes on.
  auto onReply = [onLook = std::move(onLook)](const Server::Json::FriendListJson& reply) {
    if (reply.respond == 1) onLook(reply);
  };
  for (int64_t dialogsBefore = DialogOrder::CountOpened();;) {
    co_await engine::Seconds(Pause);
    if (DialogOrder::IsOpenSince(dialogsBefore)) continue;  // perhaps the last reply's, as in maintenance
    dialogsBefore = DialogOrder::CountOpened();
    API::FriendList.Send(
        {"0"}, API::ValidateOnSuccess<Server::Json::FriendListJson>(onReply, {}), [] {},
        CV::BestRequest::Create()->SetIsBackground(true));
  }
}
