#pragma once

#include "foundation/objects/Singleton.h"
#include "guild/GuildRecords.h"
#include "server/TextList.h"

namespace Guild {

// Everything that the game knows of guilds.
class GuildController : public Singleton<GuildController>, public engine::Owner {
 public:
  using Guilds = std::vector<std::shared_ptr<BaseGuild>>;
  using UserGuilds = std::vector<std::shared_ptr<UserGuild>>;

  // Suggested guilds, and those that were searched.
  void UpdateGuildList(const Server::Json::TextList& jsons);
  void UpdateSearchGuildList(const Server::Json::TextList& jsons);
  const Guilds& GetGuildList() const { return _guilds; }
  const Guilds& GetSearchGuildList() const { return _searchGuildsCache; }

  // The player's own. They keep their places while the player stays in them. Without records there are none
  // left; with `updateOnly` the others stay.
  void UpdateLocalGuilds(const Server::Json::TextList& jsons, bool updateOnly);
  // Replaces the members of the guilds that the records name.
  void UpdateLocalGuildMembers(const Server::Json::TextList& jsons);
  void RemoveLocalGuild(std::string_view guildId);
  bool HasGuild() const { return !_localGuilds.empty(); }
  const UserGuilds& GetUserGuilds() const { return _localGuilds; }
  // Null without one.
  std::shared_ptr<UserGuild> GetUserGuild(int32_t index) const;
  std::shared_ptr<UserGuild> GetUserGuildWithGuildId(std::string_view guildId) const;
  std::shared_ptr<BaseProfile> GetProfileWithUid(std::string_view uid) const;

  void UpdateGuildApplicants(const Server::Json::TextList& jsons);
  const std::vector<std::shared_ptr<GuildApplicant>>& GetGuildApplicants() const { return _applicants; }

  void UpdateAirRequests(const Server::Json::TextList& requests, const Server::Json::TextList& receipts);
  const std::vector<std::shared_ptr<GuildAirRequest>>& GetAirRequests();
  std::shared_ptr<GuildAirRequest> GetAirRequest(std::string_view requesterUid);
  void AddAirRequest(std::shared_ptr<GuildAirRequest> request) { _airRequests.push_back(std::move(request)); }

  // Messages of the guild chat that came while it wasn't open.
  int32_t receivedNewMessageCount() const { return _receivedNewMessageCount; }
  void SetReceivedNewMessageCount(int32_t count);

 private:
  Guilds _searchGuildsCache, _guilds;
  UserGuilds _localGuilds;
  std::vector<std::shared_ptr<GuildApplicant>> _applicants;
  std::vector<std::shared_ptr<GuildAirRequest>> _airRequests;
  std::vector<std::shared_ptr<GuildAirRequestReceipt>> _airRequestReceipts;
  int32_t _receivedNewMessageCount = 0;
};

}  // namespace Guild
