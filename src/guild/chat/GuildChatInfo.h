#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// One message of a guild's chat, as the service has sent it or as the player's own copy.
struct GuildChatInfo {
  enum class MessageType : int32_t { Normal, System, AirRequest, BattleInvite, BattleNotAvailable };

  // Of a message object. None for one that can't be read, isn't meant as a response or has an unknown type.
  static std::optional<GuildChatInfo> FromJson(std::string_view json);

  MessageType type = MessageType::Normal;
  std::string uid;        // the sender; of system lines, `Game::Const::GuildChat::SystemMessageUid`
  std::string timestamp;  // Unix seconds
  std::vector<std::string> values = {};  // a line; or an invitation's room key and floor data
  bool isFromBufferMessage = false;      // it came with the history
  bool isSelfQuitGuild = false;          // the own copy of a "MemberQuit"

  std::string message() const { return _Value(0); }
  std::string roomKey() const { return _Value(0); }
  std::string roomData() const { return _Value(1); }

  int32_t created() const;
  bool IsExpired() const;  // air requests and invitations count for a day

  std::string _Value(size_t index) const { return index < values.size() ? values[index] : ""; }
};
