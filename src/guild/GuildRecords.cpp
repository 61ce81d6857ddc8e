/*
 * Turns separated text records of guilds, members, applicants and air requests into objects. In
 * the FromJson readers an empty record gives a null pointer, not a blank object, so callers must
 * check for it. Both guild types go through one field list, which also refreshes a guild that
 * already exists.
 */
#include "guild/GuildRecords.h"

#include "data/game/GameSetting.h"
#include "data/records/Record.h"
#include "guild/GuildController.h"

namespace Guild {

// The order of the references is the order of the fields in the record, and the number is how many
// there are, so both change together.
static void Read(std::string_view json, char separater, BaseGuild* guild) {
  Record(json, separater, 10)(guild->id, guild->joinType, guild->name, guild->description, guild->emblemType,
                              guild->emblemId, guild->emblemData, guild->leaderName, guild->memberCount,
                              guild->memberLimit);
}
template <class T>
static std::shared_ptr<T> ReadGuild(std::string_view json, char separater) {
  if (json.empty()) return nullptr;
  // Read fills just the BaseGuild part. A UserGuild from here starts with localId 1, level Normal
  // and no members, whatever the record holds.
  auto guild = std::make_shared<T>();
  Read(json, separater, guild.get());
  return guild;
}
std::shared_ptr<BaseGuild> BaseGuild::FromJson(std::string_view json, char separater) {
  return ReadGuild<BaseGuild>(json, separater);
}
std::shared_ptr<UserGuild> UserGuild::FromJson(std::string_view json, char separater) {
  return ReadGuild<UserGuild>(json, separater);
}
void BaseGuild::UpdateBasic(std::string_view json) {
  BaseGuild fresh;
  Read(json, '|', &fresh);
  // The qualified call replaces the BaseGuild part alone: a UserGuild keeps its members, localId
  // and localMemberLevel.
  BaseGuild::operator=(fresh);
}

std::shared_ptr<GuildMember> GuildMember::FromJson(std::string_view json, char separater) {
  if (json.empty()) return nullptr;
  auto member = std::make_shared<GuildMember>();
  Record(json, separater, 7)(member->guildId, member->uid, member->_username, member->memberLevel,
                             member->lastLogin, member->chargeCount, member->_tier);
  return member;
}
std::shared_ptr<GuildApplicant> GuildApplicant::FromJson(std::string_view json) {
  if (json.empty()) return nullptr;
  auto applicant = std::make_shared<GuildApplicant>();
  Record(json, 4)(applicant->appliedGuildId, applicant->uid, applicant->_username, applicant->lastLogin);
  return applicant;
}

std::shared_ptr<GuildMember> UserGuild::GetGuildMember(std::string_view uid) const {
  // The pointer is shared with the list, so a change made through the result changes the guild's
  // own member.
  for (const auto& member : _members)
    if (member->uid == uid) return member;
  return nullptr;
}

std::shared_ptr<GuildAirRequestReceipt> GuildAirRequestReceipt::FromJson(std::string_view json) {
  if (json.empty()) return nullptr;
  auto receipt = std::make_shared<GuildAirRequestReceipt>();
  Record(json, 2)(receipt->uid, receipt->lastRequestExpireTime);
  return receipt;
}
bool GuildAirRequestReceipt::IsExpired() const {
  return !Common::ServerTime::WithinInterval({}, lastRequestExpireTime);
}

std::shared_ptr<GuildAirRequest> GuildAirRequest::FromJson(std::string_view json) {
  if (json.empty()) return nullptr;
  auto request = std::make_shared<GuildAirRequest>();
  Record(json, 3)(request->uid, request->count, request->replied);
  return request;
}
void GuildAirRequest::UpdateStatus(const GuildAirRequestReceipt* receipt) {
  // The receipt overrides the value from the record both ways: a running one sets true, an expired
  // one false.
  if (receipt) replied = !receipt->IsExpired();
}
int32_t GuildAirRequest::limit() const {
  return Game::GameSetting::Guild::airReceiveLimit();
}
std::string GuildAirRequest::username() const {
  auto member = GuildController::GetInstance()->GetProfileWithUid(uid);
  return member ? member->username() : uid;
}

}  // namespace Guild
