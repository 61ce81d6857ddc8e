#pragma once

#include <deque>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "guild/chat/GuildChatController.h"
#include "guild/chat/GuildChatInfo.h"
#include "guild/chat/GuildShareItemInfo.h"

// The chat of one guild. It connects, logs in, and connects again after a failure. What it receives waits
// until the screen asks for the cards.
class GuildChatHandler : public engine::Owner {
 public:
  using Cards = GuildChatController::Cards;
  static constexpr int32_t RECONNECT_DURATION = 30;

  // What it tells the guild after its first login.
  enum class Announcement { None, Join, CreateAndJoin };
  explicit GuildChatHandler(std::string guildId, Announcement announcement = Announcement::None)
      : _guildId(std::move(guildId)), _announcement(announcement) {}

  const std::string& guildId() const { return _guildId; }
  bool isLogined() const { return _isLogined; }
  bool isConnected() const;
  bool isPaused = false;

  void Update();
  bool CheckDisconnected();  // true if the connection has failed, and the count-down begins
  void ResetReconnectCountDown() { _reconnectCountdown = 0; }
  void _Stop();  // messages and cards stay
  void Clear();

  // Each does nothing while it waits to connect again, but an invitation is sent then, until it is taken
  // back.
  void SendMessage(const std::string& text);
  void SendSystemMessage(GuildChatController::SystemMsgType type, const std::string& targetName,
                         const std::string& uid);
  void SendAirRequest();
  void InviteBattle(const std::string& roomKey, const std::string& floorData);
  void SendBattleNotAvailable();

  // Makes cards of the messages that wait. One of them may take the handler out of the controller.
  const Cards& GetGuildChatInfo();
  // Brings the cards of air requests up to date, and drops those that are over.
  void ForceUpdateAirRequestInfo();

  // Empty for an unknown type.
  static std::string GetSystemMessageLocalization(const std::string& type, const std::string& guildId,
                                                  const std::string& targetName,
                                                  const std::string& targetUid);

  // For its worker.
  void EnqueueBuffer(GuildChatInfo info) { _bufferList.push_back(std::move(info)); }
  void OnReceiveBufferMessage();
  void OnReceiveFromService(const GuildChatInfo& info);

 private:
  void _Notify(bool received = false);
  std::shared_ptr<Guild::UserGuild> _Guild() const;  // null once the player isn't in it

  void _Process(const GuildChatInfo& info);
  void _ProcessSystemLine(const GuildChatInfo& info);
  void _ProcessAirRequest(const GuildChatInfo& info);
  void _ReadAirRequestOf(GuildChatInfo info);
  void _ProcessInvitation(const GuildChatInfo& info);
  void _CloseInvitations(const GuildChatInfo& info);
  void _ChangeMemberLevel(const GuildShareItemInfo::SystemLine& line);
  bool _Add(const GuildShareItemInfo::Ptr& card);  // false for null, and for one that is there

  const std::string _guildId;
  Announcement _announcement;
  std::shared_ptr<GuildChatWorker> _socketWorker;
  bool _isCalledLogin = false, _isLogined = false;
  float _reconnectCountdown = 0;
  struct Invitation {
    std::string roomKey, floorData;
  };
  std::optional<Invitation> _waitingInvitation;
  bool _hasInvited = false;   // and the guild may still join
  bool _owesClosing = false;  // that it can't any more, once the chat is connected again
  std::deque<GuildChatInfo> _bufferList;
  Cards _chatInfoList;
  std::map<std::string, int32_t> _lastClosings;  // when each sender's invitations were last closed
};
