/*
 * Holds what the server last said of guilds: suggested and searched ones, the player's own with
 * their members, applicants, and air requests with their receipts. Replies arrive as lists of
 * texts that are read into records, which mostly replace the list they belong to. The player's own
 * guilds are merged instead, and members are filed under guilds already held, so guilds have to be
 * taken before their members.
 */
#include "guild/GuildController.h"

#include "data/records/RecordList.h"
#include "foundation/events/MNotificationController.h"

using Server::Json::TextList;

namespace Guild {

void GuildController::UpdateGuildList(const TextList& jsons) {
  _guilds = ReadRecords<BaseGuild>(jsons, "guilds");
}
void GuildController::UpdateSearchGuildList(const TextList& jsons) {
  _searchGuildsCache = ReadRecords<BaseGuild>(jsons, "guilds");
}

void GuildController::UpdateLocalGuilds(const TextList& jsons, bool updateOnly) {
  // A missing or empty list clears the player's guilds even when updateOnly is set.
  if (jsons && !jsons->empty())
    MergeRecords(&_localGuilds, *jsons, "guilds", updateOnly, &UserGuild::UpdateBasic);
  else
    _localGuilds.clear();
}

void GuildController::UpdateLocalGuildMembers(const TextList& jsons) {
  // A guild is emptied at its first record, and later records add to it: for members a1, b1, a2,
  // guild A is cleared once and ends with a1 and a2. A guild without a record keeps its members,
  // and records of unknown guilds are dropped.
  std::vector<const UserGuild*> emptied;
  for (auto& member : ReadRecords<GuildMember>(jsons, "guildMembers")) {
    auto guild = GetUserGuildWithGuildId(member->guildId);
    if (!guild) continue;
    if (std::find(emptied.begin(), emptied.end(), guild.get()) == emptied.end()) {
      guild->ClearAllMembers();
      emptied.push_back(guild.get());
    }
    guild->AddMember(std::move(member));
  }
}

void GuildController::RemoveLocalGuild(std::string_view guildId) {
  std::erase(_localGuilds, GetUserGuildWithGuildId(guildId));
}

std::shared_ptr<UserGuild> GuildController::GetUserGuild(int32_t index) const {
  return index >= 0 && index < int32_t(_localGuilds.size()) ? _localGuilds[size_t(index)] : nullptr;
}
std::shared_ptr<UserGuild> GuildController::GetUserGuildWithGuildId(std::string_view guildId) const {
  for (const auto& guild : _localGuilds)
    if (guild->id == guildId) return guild;
  return nullptr;
}
std::shared_ptr<BaseProfile> GuildController::GetProfileWithUid(std::string_view uid) const {
  for (const auto& guild : _localGuilds)
    if (auto member = guild->GetGuildMember(uid)) return member;
  return nullptr;
}

void GuildController::UpdateGuildApplicants(const TextList& jsons) {
  _applicants = ReadRecords<GuildApplicant>(jsons, "applications");
}

void GuildController::UpdateAirRequests(const TextList& requests, const TextList& receipts) {
  _airRequestReceipts = ReadRecords<GuildAirRequestReceipt>(receipts, "airReceiverUid");
  _airRequests = ReadRecords<GuildAirRequest>(requests, "airRequests");
}
const std::vector<std::shared_ptr<GuildAirRequest>>& GuildController::GetAirRequests() {
  // Receipts are matched at every call, so a request added since the last reply gets its status
  // too. The first receipt with the same uid decides.
  for (const auto& request : _airRequests)
    for (const auto& receipt : _airRequestReceipts)
      if (receipt->uid == request->uid) {
        request->UpdateStatus(receipt.get());
        break;
      }
  return _airRequests;
}
std::shared_ptr<GuildAirRequest> GuildController::GetAirRequest(std::string_view requesterUid) {
  for (const auto& request : GetAirRequests())
    if (request->uid == requesterUid) return request;
  return nullptr;
}

void GuildController::SetReceivedNewMessageCount(int32_t count) {
  if (count == _receivedNewMessageCount) return;
  // Stored before posting, so that a listener who asks for the count gets the new one. An
  // unchanged count posts nothing.
  _receivedNewMessageCount = count;
  CV::MNotificationController::GetInstance()->PostNotification(CV::MNotificationIndex::GuildChat_Updated,
                                                               this, count);
}

}  // namespace Guild
