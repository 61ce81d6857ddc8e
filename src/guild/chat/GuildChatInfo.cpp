/*
 * Reads one message of the chat service from JSON and tells its age. FromJson fills a flat record
 * of text fields, then picks by the type which of them become the values, in the order that
 * message(), roomKey() and roomData() rely on. The timestamp stays text until created() parses it.
 */
#include "guild/chat/GuildChatInfo.h"

#include <stdexcept>

#include "data/game/GameConst.h"
#include "engine/formats/Json.h"
#include "foundation/text/MParser.h"
#include "foundation/time/ServerTime.h"

namespace {

struct ChatMessageJson {
  static const engine::ClassInfo& Class();
  std::string response, type, uid, message, systemMessage, roomKey, floorData, created;
};
using Json = ChatMessageJson;
DESCRIBE(ChatMessageJson, engine::NoBase, {"response", &Json::response}, {"type", &Json::type},
         {"uid", &Json::uid}, {"message", &Json::message}, {"systemMessage", &Json::systemMessage},
         {"roomKey", &Json::roomKey}, {"floorData", &Json::floorData}, {"created", &Json::created})

}  // namespace

std::optional<GuildChatInfo> GuildChatInfo::FromJson(std::string_view json) {
  ChatMessageJson read;
  try {
    // The time is parsed here only as a test: created() parses the same text later without a
    // catch, so an unreadable or negative one has to be refused now.
    if (!engine::ReadJson(json, &read) || !MParser::ToBool(read.response) || MParser::ToInt(read.created) < 0)
      return std::nullopt;
  } catch (const std::invalid_argument&) {
    return std::nullopt;
  }

  using enum MessageType;
  if (read.type == "chat") return GuildChatInfo{Normal, read.uid, read.created, {read.message}};
  if (read.type == "systemMessage")
    return GuildChatInfo{
        System, std::string(Game::Const::GuildChat::SystemMessageUid), read.created, {read.systemMessage}};
  if (read.type == "airRequest") return GuildChatInfo{AirRequest, read.uid, read.created};
  if (read.type == "battleInvite")
    return GuildChatInfo{BattleInvite, read.uid, read.created, {read.roomKey, read.floorData}};
  if (read.type == "battleStarted") return GuildChatInfo{BattleNotAvailable, read.uid, read.created};
  return std::nullopt;
}

int32_t GuildChatInfo::created() const {
  return MParser::ToInt(timestamp);
}

bool GuildChatInfo::IsExpired() const {
  // The sum is made in 64 bits, as a time near the 32-bit limit would overflow. A message of 1000
  // still counts at 87400 and is over at 87401.
  return Common::ServerTime::UnixTimestampNow().time > int64_t{created()} + 86400;
}
