#pragma once

#include <memory>
#include <string>
#include <vector>

#include "app/ApplicationControl.h"
#include "guild/GuildRecords.h"

class GameEnterData;
class GuildChatHandler;
class GuildChatWorker;
struct GuildShareItemInfo;

// The guild chat of this device: a handler for each of the player's guilds. Whatever names a guild that has
// none does nothing.
class GuildChatController : public LogicComponent<GuildChatController> {
 public:
  static const engine::ClassInfo& Class();

  using Cards = std::vector<std::shared_ptr<GuildShareItemInfo>>;
  static constexpr const char* SOCKET_KEY = "GuildChatWorker";
  static constexpr int32_t NumberOfSocketWorker = 3;

  // What a system line tells. These names travel.
  enum class SystemMsgType : int32_t {
    GuildDetail,
    GuildEmblem,
    GuildJoinType,
    LevelChange_Leader,
    LevelChange_ViceLeader,
    LevelChange_Elder,
    LevelChange_Normal,
    MemberJoin,
    MemberQuit,
    GuildCreate
  };
  static SystemMsgType GetSysMsgTypeByMemberLevel(Guild::MemberLevel level);

  static bool IsGuildChatEnable();

  // After each login, when its guilds are known. Another player than before gets new handlers.
  void OnLogin();
  // For a battle, and while the game is in the background.
  void StopAllGuildChatHandlers();
  void StartAllGuildChatHandlers();

  // The player has founded it, or has joined: the new handler tells the guild so.
  void CreateGuildChat(const std::string& guildId);
  void JoinGuildChat(const std::string& guildId);
  // Brings the handlers in line with the player's guilds.
  void UpdateGuildChatHandler();
  std::shared_ptr<GuildChatHandler> GetGuildChatHandler(const std::string& guildId) const;
  bool IsGuildHandlerConnected(const std::string& guildId) const;
  Cards GetGuildChatInfo(const std::string& guildId) const;

  void SendMessageToGuild(const std::string& guildId, const std::string& text);
  void SendSystemMessage(const std::string& guildId, SystemMsgType type, const std::string& targetName,
                         const std::string& uid);
  // To all guilds.
  void SendAirRequest();
  void SendBattleInvite(const GameEnterData* gameEnterData);
  void SendBattleNotAvailable();
  void ForceUpdateAirRequestInfo();

  // The chat screen hears which guild's chat has changed, and of air requests.
  void SetReceiveEventListener(engine::Action<std::string> action) {
    _onReceiveEventCallback = std::move(action);
  }
  void SetReceiveAirRequestListener(engine::Action<> action) {
    _onReceiveAirRequestCallback = std::move(action);
  }

  // For the handlers.
  static std::shared_ptr<GuildChatWorker> GetSocketWorker();
  static void ReturnSocketWorker(std::shared_ptr<GuildChatWorker> worker);
  void PostReceiveEventEvent(const GuildChatHandler& handler, bool received);
  void PostReceiveAirRequestEvent() { _onReceiveAirRequestCallback(); }
  void OnUserQuitedGuild(const GuildChatHandler& handler);

  void OnUpdate() override;
  void OnPaused(bool paused) override;

 private:
  void _AddHandler(std::shared_ptr<GuildChatHandler> handler);
  void _RemoveHandler(const std::string& guildId);

  std::vector<std::shared_ptr<GuildChatHandler>> _handlers;
  std::string _uid;        // whose they are
  std::string _sessionId;  // with which they log in
  engine::Action<std::string> _onReceiveEventCallback;
  engine::Action<> _onReceiveAirRequestCallback;
  bool _isPaused = false;
};
