#pragma once

#include "app/state/GameStateController.h"
#include "guild/GuildLogic.h"
#include "guild/chat/GuildChatHandler.h"
#include "guild/chat_screen/GuildChatView.h"
#include "guild/screens/GuildMainView.h"
#include "server/API.h"
#include "support/Player.h"

// What the tests and benches of the guild chat do again and again.
namespace Chatting {

constexpr const char* Teahouse = "101";  // a guild of residents that anybody may join

inline std::shared_ptr<GuildChatHandler> Handler(const std::string& guildId = Teahouse) {
  return GuildChatController::GetInstance()->GetGuildChatHandler(guildId);
}

// Without the screens; until its chat has told the guild.
inline void Joins(Player& player, const std::string& guildId = Teahouse) {
  API::GuildApply(guildId, [](const Server::Json::GuildApplyJson&) {
    Guild::GuildLogic::GetInstance()->RequestUserGuilds({});
  });
  ASSERT_TRUE(player.GetDrive().WaitFor([&] { return Handler(guildId) && Handler(guildId)->isLogined(); }));
  player.GetDrive().Frame(2);
}

inline void OpensChat(Player& player) {
  GuildState::Restart();
  ASSERT_TRUE(player.GetDrive().WaitFor([] {
    return GuildChatView::Find() && GuildChatView::Find()->IsReady();
  })) << CV::GameStateController::GetInstance()->currentState()->name
      << " shows " << CV::ViewController::GetInstance()->topView()->Object()->Name();
  ASSERT_TRUE(player.WaitsForCalm());
}

// A message as if the service had sent it so many seconds ago.
inline GuildChatInfo Message(GuildChatInfo::MessageType type, const std::string& uid,
                             std::vector<std::string> values = {}, int32_t age = 0) {
  return {type, uid, std::to_string(Common::ServerTime::UnixTimestampNow().time - age), std::move(values)};
}
inline void Arrives(const GuildChatInfo& info) {
  const auto handler = Handler();
  handler->EnqueueBuffer(info);
  handler->OnReceiveFromService(info);
}

}  // namespace Chatting
