/*
 * Gives the guild chat's requests their event names and passes received events to one handler.
 * InitGuildChat has to succeed before Connect and Login, since it sets up the socket;
 * ClearGuildChat ends the tie. Sends go through SendMessageToService, which refuses them once the
 * connection has failed.
 */
#pragma once

#include "guild/chat/GuildChatInfo.h"
#include "guild/chat/SocketIOController.h"

class GuildChatHandler;

// Speaks with the chat service for the handler of one guild.
class GuildChatWorker : public SocketIOWorker {
 public:
  // False where the server names no chat service.
  bool InitGuildChat(engine::Ref<GuildChatHandler> handler);
  void ClearGuildChat();

  void Login(const std::string& uid, const std::string& sessionId, const std::string& guildId);
  void SendMessage(const std::string& line) { SendMessageToService("send message", {line}); }
  void SendSystemMessage(const std::string& line) { SendMessageToService("system message", {line}); }
  // The event is handed over even while the socket isn't open, but only an open one gives true.
  bool SendAirRequest() { return SendMessageToService("send request") && isConnected(); }
  void InviteBattle(const std::string& roomKey, const std::string& floorData) {
    // The floor data go out first, the reverse of the parameters' order.
    SendMessageToService("invite battle", {floorData, roomKey});
  }
  void SendBattleNotAvailable() { SendMessageToService("battle started"); }

  static std::string GetCurrentTimestamp();

 protected:
  void _BindEvent(engine::SocketIO& socket) override;

 private:
  using Arguments = std::vector<std::string>;
  void _OnBuffer(const Arguments& arguments);
  void _OnMessage(const Arguments& arguments);
  void _OnSystem(const Arguments& arguments);

  engine::Ref<GuildChatHandler> _handler;
};
