/*
 * Builds the cards of the chat from text fields that '|' separates, and compares them. The
 * factories all end in ReadCard, which checks the number of fields, sets sender and time, and
 * turns a parse failure into null; each passes a lambda for the rest. IsSameInfo decides when two
 * cards are one message, and IsAmong applies it to a list.
 */
#include "guild/chat/GuildShareItemInfo.h"

#include <algorithm>
#include <cstdlib>
#include <stdexcept>
#include <tuple>

#include "data/game/GameSetting.h"
#include "foundation/system/Debug.h"
#include "foundation/text/MParser.h"
#include "guild/chat/GuildChatHandler.h"

namespace {

using Info = GuildShareItemInfo;
using Fields = std::vector<std::string>;

constexpr int32_t InvitationSeconds = 3600;
constexpr int32_t SameMessageSeconds = 10;

// A card that `fill` completes from the fields of the text; null unless there are enough, and all can be
// read.
template <class Fill>
Info::Ptr ReadCard(Info::Text uid, Info::Text text, size_t fieldCount, Info::Text timestamp, Fill fill) {
  const Fields fields = MParser::ToStringArray(text, '|');
  // Tested before `fill` runs, so a lambda may index up to fieldCount - 1 unchecked.
  if (fields.size() < fieldCount) return nullptr;
  auto card = std::make_shared<Info>();
  try {
    card->UID = uid;
    card->Created_Time = MParser::ToInt(timestamp);
    fill(*card, fields);
  } catch (const std::invalid_argument&) {
    Debug::Log("A message of the guild chat can't be read.");
    return nullptr;
  }
  return card;
}

}  // namespace

Info::Ptr GuildShareItemInfo::FromReceiveMessage(Text uid, Text line, bool isLocalUser, Text timestamp) {
  return ReadCard(uid, line, 3, timestamp, [&](Info& card, const Fields& fields) {
    card.ItemType = isLocalUser ? GuildShareItemType::Cheat_Player : GuildShareItemType::Cheat_Other;
    card.Chat_IsPlayer = isLocalUser;
    card.UserName = fields[0];
    card.MemberLevel = static_cast<Guild::MemberLevel>(MParser::ToInt(fields[1]));
    card.Chat_Detail = fields[2];
  });
}

Info::Ptr GuildShareItemInfo::FromReceiveSystemMessage(Text guildId, Text uid, Text line, Text timestamp,
                                                       SystemLine* fields) {
  *fields = {};
  // The caller's fields were emptied first, so a line that is too short or has an unreadable time
  // leaves an empty type rather than that of an earlier line.
  return ReadCard(uid, line, 3, timestamp, [&](Info& card, const Fields& read) {
    *fields = {read[0], read[1], read[2]};
    card.ItemType = GuildShareItemType::Cheat_Other;
    card.MemberLevel = Guild::MemberLevel::Leader;
    card.Chat_Detail = GuildChatHandler::GetSystemMessageLocalization(read[0], guildId, read[1], read[2]);
  });
}

Info::Ptr GuildShareItemInfo::FromAirRequest(Text uid, const Guild::GuildMember* member,
                                             const Guild::GuildAirRequest* request, Text timestamp) {
  // With a count of 0 the empty text passes, so the member and the request may both be null and a
  // card is still made.
  return ReadCard(uid, "", 0, timestamp, [&](Info& card, const Fields&) {
    card.ItemType = GuildShareItemType::Gas;
    card.UpdateAirRequest(member, request);
  });
}

Info::Ptr GuildShareItemInfo::FromReceiveBattleInvite(Text uid, Text username, Guild::MemberLevel memberLevel,
                                                      Text roomKey, Text roomData, Text timestamp) {
  // The room data "Reef|2|Fins|True|none|False" give level Reef, rank 2, a golden first skill Fins
  // and no second one.
  return ReadCard(uid, roomData, 6, timestamp, [&](Info& card, const Fields& fields) {
    card.ItemType = GuildShareItemType::FindWingman;
    card.UserName = username;
    card.MemberLevel = memberLevel;
    card.Join_RoomKey = roomKey;
    card.Join_LevelName = fields[0];
    card.Join_LevelRank = MParser::ToInt(fields[1]);
    card.Join_SuggetsSkill_1 = fields[2];
    card.Join_SuggetsSkill_IsGold_1 = MParser::ToBool(fields[3]);
    card.Join_SuggetsSkill_2 = fields[4];
    card.Join_SuggetsSkill_IsGold_2 = MParser::ToBool(fields[5]);
    // Decided once, as the card is made: an invitation of 1000 is open at 4600 and closed at 4601.
    // The sum is in 64 bits so that a late time can't overflow.
    card.IsClicked =
        Common::ServerTime::UnixTimestampNow().time > int64_t{card.Created_Time} + InvitationSeconds;
  });
}

Info::Ptr GuildShareItemInfo::FromInvitationOf(const Guild::GuildMember* sender, const GuildChatInfo& info) {
  return FromReceiveBattleInvite(info.uid, sender ? sender->username() : "",
                                 sender ? sender->memberLevel : Guild::MemberLevel::Normal, info.roomKey(),
                                 info.roomData(), info.timestamp);
}

bool GuildShareItemInfo::IsAmong(const std::vector<Ptr>& cards) const {
  return std::ranges::any_of(cards, [this](const Ptr& card) { return IsSameInfo(*card); });
}

bool GuildShareItemInfo::IsSameInfo(const GuildShareItemInfo& other) const {
  const auto content = [](const Info& card) {
    // Name, member level and IsClicked are left out, so a change in them doesn't make another
    // card. The air counts are in, so a changed count does.
    return std::tie(card.ItemType, card.Chat_IsPlayer, card.UID, card.Chat_Detail, card.Join_RoomKey,
                    card.Join_LevelName, card.Join_LevelRank, card.Gas_CurrCount, card.Gas_RequestCount);
  };
  // Two copies of a message may carry slightly different times: 100 and 109 can match, 100 and 110
  // can't.
  return std::abs(int64_t{Created_Time} - other.Created_Time) < SameMessageSeconds &&
         content(*this) == content(other);
}

void GuildShareItemInfo::UpdateAirRequest(const Guild::GuildMember* member,
                                          const Guild::GuildAirRequest* request) {
  Gas_CurrCount = request ? request->count : 0;
  Gas_RequestCount = Game::GameSetting::Guild::airReceiveLimit();
  IsClicked = request && request->replied;
  // Without a member the card keeps the name and level it had, while the counts above are already
  // renewed; a new card keeps its defaults.
  if (!member) return;
  MemberLevel = member->memberLevel;
  UserName = member->username();
}
