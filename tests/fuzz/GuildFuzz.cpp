/*
 * Takes fuzz bytes as lines from the chat socket, unpacks each packet into JSON messages and
 * builds guild chat cards from them. Each message that has not expired is tried as several kinds
 * of card, and those that come out are compared with the first.
 */
#include "engine/formats/Json.h"
#include "engine/formats/SocketPacket.h"
#include "foundation/text/MParser.h"
#include "fuzz/Fuzz.h"
#include "guild/chat/GuildChatInfo.h"
#include "guild/chat/GuildShareItemInfo.h"

namespace {

// As whatever type, whichever it says that it has.
void MakeCards(const std::string& json) {
  const std::optional<GuildChatInfo> info = GuildChatInfo::FromJson(json);
  if (!info || info->IsExpired()) return;
  GuildShareItemInfo::SystemLine line;
  const auto card = GuildShareItemInfo::FromAirRequest(info->uid, nullptr, nullptr, info->timestamp);
  for (const auto& other :
       {GuildShareItemInfo::FromReceiveMessage(info->uid, info->message(), false, info->timestamp),
        GuildShareItemInfo::FromReceiveSystemMessage("1", info->uid, info->message(), info->timestamp, &line),
        GuildShareItemInfo::FromInvitationOf(nullptr, *info)})
    if (other) card->IsSameInfo(*other);
}

// Each line is a message of the chat service.
FUZZ(ChatClient) {
  for (const std::string& message : MParser::ToStringArray(bytes, '\n')) {
    const std::optional<engine::SocketPacket> packet = engine::SocketPacket::Read(message);
    if (!packet || packet->arguments.empty()) continue;
    // The first argument may be a JSON list of messages; if it does not split, each argument
    // counts as a message.
    for (const std::string& json : engine::SplitJsonList(packet->arguments[0]).value_or(packet->arguments))
      MakeCards(json);
  }
}

}  // namespace
