#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "guild/GuildRecords.h"

struct GuildChatInfo;

enum class GuildShareItemType : int32_t {
  FindWingman,   // an invitation to a battle
  Gas,           // a request for air
  Cheat_Player,  // a line of the player
  Cheat_Other,   // another's line, or a system line
  Count
};

// One card of a guild's chat. The factories give null for what is empty or can't be read.
struct GuildShareItemInfo {
  using Ptr = std::shared_ptr<GuildShareItemInfo>;
  using Text = const std::string&;

  // The fields of a system line: what has happened, and to whom.
  struct SystemLine {
    std::string type, targetName, targetUid;
  };

  // The line is "name|level|text".
  static Ptr FromReceiveMessage(Text uid, Text line, bool isLocalUser, Text timestamp);
  static Ptr FromReceiveSystemMessage(Text guildId, Text uid, Text line, Text timestamp, SystemLine* fields);
  static Ptr FromAirRequest(Text uid, const Guild::GuildMember* member, const Guild::GuildAirRequest* request,
                            Text timestamp);
  // The room data are "floor|difficulty|skill|is golden|skill|is golden".
  static Ptr FromReceiveBattleInvite(Text uid, Text username, Guild::MemberLevel memberLevel, Text roomKey,
                                     Text roomData, Text timestamp);
  // The same of a message. A sender who isn't known has no name.
  static Ptr FromInvitationOf(const Guild::GuildMember* sender, const GuildChatInfo& info);

  // Whether both show one message, such as the player's own copy and the one that the service relays.
  bool IsSameInfo(const GuildShareItemInfo& other) const;
  bool IsAmong(const std::vector<Ptr>& cards) const;
  // Of an air request: takes over what is known of it now.
  void UpdateAirRequest(const Guild::GuildMember* member, const Guild::GuildAirRequest* request);

  GuildShareItemType ItemType = GuildShareItemType::FindWingman;
  bool Chat_IsPlayer = false;
  Guild::MemberLevel MemberLevel{};
  std::string UID, UserName;
  int32_t Created_Time = 0;
  bool IsClicked = false;  // air was sent, or the invitation is closed

  std::string Chat_Detail;
  int32_t Gas_CurrCount = 0, Gas_RequestCount = 0;
  std::string Join_LevelName;
  int32_t Join_LevelRank = 0;
  std::string Join_SuggetsSkill_1, Join_SuggetsSkill_2;  // or "none"
  bool Join_SuggetsSkill_IsGold_1 = false, Join_SuggetsSkill_IsGold_2 = false;
  std::string Join_RoomKey;
};
