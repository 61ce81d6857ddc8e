#pragma once

#include <memory>
#include <vector>

#include "data/player/BaseProfile.h"

namespace Guild {

enum class JoinType : int32_t { FreeToJoin = 1, NeedApproval = 2 };
enum class EmblemType : int32_t { Icon = 1, Alphabet = 2 };  // a picture by its number, or a short text
enum class MemberLevel : int32_t { Normal = 1, Elder = 2, ViceLeader = 3, Leader = 4 };

// A guild as seen from outside.
class BaseGuild {
 public:
  static std::shared_ptr<BaseGuild> FromJson(std::string_view json, char separater = '|');
  virtual ~BaseGuild() = default;
  // Takes over a newer record, all or nothing.
  void UpdateBasic(std::string_view json);
  std::string MemberCountText() const {
    return std::to_string(memberCount) + "/" + std::to_string(memberLimit);
  }

  std::string id, name, description;
  JoinType joinType{};
  EmblemType emblemType{};
  int32_t emblemId = 0;    // the background
  std::string emblemData;  // what stands on it
  std::string leaderName;
  int32_t memberCount = 0, memberLimit = 0;
};

class GuildMember : public BaseProfile {
 public:
  static std::shared_ptr<GuildMember> FromJson(std::string_view json, char separater = '|');

  std::string guildId;
  MemberLevel memberLevel = MemberLevel::Normal;
  int32_t chargeCount = 0;
};

// One of the player's guilds, at most three.
class UserGuild : public BaseGuild {
 public:
  static std::shared_ptr<UserGuild> FromJson(std::string_view json, char separater = '|');

  std::shared_ptr<GuildMember> GetGuildMember(std::string_view uid) const;  // null without one
  const std::vector<std::shared_ptr<GuildMember>>& GetAllMembers() const { return _members; }
  void ClearAllMembers() { _members.clear(); }
  void AddMember(std::shared_ptr<GuildMember> member) { _members.push_back(std::move(member)); }

  int32_t localId = 1;
  MemberLevel localMemberLevel = MemberLevel::Normal;

 private:
  std::vector<std::shared_ptr<GuildMember>> _members;
};

// A player who wants to join one of them.
class GuildApplicant : public BaseProfile {
 public:
  static std::shared_ptr<GuildApplicant> FromJson(std::string_view json);
  std::string appliedGuildId;
};

// The player has sent air to a member; it counts until then.
struct GuildAirRequestReceipt {
  static std::shared_ptr<GuildAirRequestReceipt> FromJson(std::string_view json);
  bool IsExpired() const;

  std::string uid;
  CV::Timestamp lastRequestExpireTime;
};

// A member asks the guild for air, which a gacha machine needs.
struct GuildAirRequest {
  static std::shared_ptr<GuildAirRequest> FromJson(std::string_view json);
  void UpdateStatus(const GuildAirRequestReceipt* receipt);  // without one nothing changes

  std::string uid;
  int32_t count = 0;     // received so far
  bool replied = false;  // the player has sent some

  int32_t limit() const;
  std::string username() const;  // the uid of an unknown member
};

}  // namespace Guild
