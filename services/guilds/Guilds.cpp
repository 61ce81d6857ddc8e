// Finding, founding, joining and leaving guilds, and what their officers may do.
#include <algorithm>
#include <cctype>

#include "core/Json.h"
#include "guilds/Guild.h"
#include "guilds/Residents.h"
#include "rewards/Rewards.h"

namespace services {
namespace {

// badText covers more than texts: AskedLook also refuses an unknown emblem or way of joining with
// it.
constexpr int badText = 140, cannotLead = 606;
constexpr size_t nameLength = 12, descriptionLength = 100, emblemLetters = 3;
constexpr int64_t markEmblem = 1, letterEmblem = 2, emblemBackgrounds = 35, emblemMarks = 33;
constexpr int64_t listed = 50;

// ---- What a request names

bool IsDecimal(const std::string& text) {
  // Ten digits stay far below what 64 bits hold, so a later ToNumber can't overflow. Signs, spaces
  // and an empty text fail here too.
  constexpr size_t mostDigits = 10;
  return !text.empty() && text.size() <= mostDigits && text.find_first_not_of("0123456789") == text.npos;
}

Guild AskedGuild(Call& call) {
  const std::string& id = call.parameters.Text("guildId");
  // A text that isn't a plain number becomes the id 0, which no guild has, so it ends in the same
  // refusal as an unknown id.
  Guild guild(call, IsDecimal(id) ? ToNumber(id) : 0);
  if (!guild.Exists()) throw Refusal(Guild::noSuchGuild, "no such guild");
  return guild;
}

Rank RankOfMember(const Guild& guild, int64_t uid) {
  const Rank rank = guild.RankOf(uid);
  if (rank == Rank::None) throw Refusal(Guild::notAMember, "not a member of the guild");
  return rank;
}

void Require(bool hasRight) {
  if (!hasRight) throw Refusal(Guild::noRight, "the player's rank doesn't allow it");
}

// The refusals come in a fixed order: an unknown guild first, then a caller who is not a member,
// then a rank below `least`. The comparison relies on the values of Rank growing with its power,
// so Rank::Normal lets every member through.
Guild OwnGuild(Call& call, Rank least) {
  Guild guild = AskedGuild(call);
  Require(RankOfMember(guild, call.uid) >= least);
  return guild;
}

const std::string& AskedName(Call& call) {
  const std::string& name = CheckedText(call.parameters.Text("name"), nameLength);
  // The ideographic space takes three bytes in UTF-8, so it is sought as a whole string. In
  // find_first_of, each of its bytes would count alone and match inside other characters.
  if (name.empty() || name.find_first_of(" \n") != name.npos || name.find("\u3000") != name.npos)
    throw Refusal(badText, "the name is empty or holds a space");
  if (Guild::IsNameTaken(call, name)) throw Refusal(badText, "another guild has the name");
  return name;
}

// emblemId is the background for both types, while the meaning of emblemData depends on the type:
// a number from 1 to 33, or up to three letters or digits, where an empty text passes too.
bool HasValidEmblem(const Guild::Look& look) {
  const std::string& data = look.emblemData;
  if (look.emblemId < 1 || look.emblemId > emblemBackgrounds) return false;
  if (look.emblemType == markEmblem)
    return IsDecimal(data) && ToNumber(data) >= 1 && ToNumber(data) <= emblemMarks;
  // isalnum is undefined for negative values, which a plain char can have for bytes outside ASCII,
  // so the sign is taken as unsigned.
  return look.emblemType == letterEmblem && data.size() <= emblemLetters &&
         std::ranges::all_of(data, [](unsigned char sign) { return std::isalnum(sign); });
}

Guild::Look AskedLook(const Call& call) {
  const Fields& asked = call.parameters;
  Guild::Look look{asked.Number("type"), CheckedText(asked.Text("description"), descriptionLength),
                   asked.Number("emblemType"), asked.Number("emblemId"), asked.Text("emblemData")};
  if (look.joinType != Guild::freeToJoin && look.joinType != Guild::needsApproval)
    throw Refusal(badText, "no such way of joining");
  if (!HasValidEmblem(look)) throw Refusal(badText, "no such emblem");
  return look;
}

// ---- Replies

void ListOwnGuilds(Call& call, Json& reply) {
  // Works on the JSON it is given, because it also adds to the login's reply. The members of all
  // the guilds go into one flat list, not one list for each guild.
  Json guilds = Json::array(), members = Json::array();
  for (const Guild& guild : Guild::Of(call, call.uid)) {
    guilds.push_back(guild.Record());
    for (std::string& member : guild.MemberRecords()) members.push_back(std::move(member));
  }
  reply["guilds"] = std::move(guilds);
  reply["guildMembers"] = std::move(members);
}

void ReplyGuild(Call& call, const Guild& guild) {
  call.reply["data"]["guild"] = guild.Record();
  call.reply["data"]["members"] = guild.MemberRecords();
}

void ReplyApplicants(Call& call, const Guild& guild) {
  call.reply["data"]["applications"] = guild.ApplicantRecords();
}

// ---- For everybody

void List(Call& call) {
  // EXCEPT drops the guilds the caller is in before ORDER BY and LIMIT apply, so the reply holds
  // the fifty lowest ids of the rest. The guilds of residents, with ids up to 1000, thus come
  // first.
  Json& records = call.reply["data"]["guilds"] = Json::array();
  for (const Database::Row& row : call.database.Run(
           "SELECT id FROM guilds EXCEPT SELECT guild FROM guildMembers WHERE uid = ? ORDER BY 1 LIMIT ?",
           {call.uid, listed}))
    records.push_back(Guild(call, ToNumber(row[0])).Record());
}

void Search(Call& call) {
  call.reply["data"]["guilds"] = Json::array({AskedGuild(call).Record()});
}

void Info(Call& call) {
  // Must come before the listing, or a guild that has just let the player in would be absent from
  // this reply.
  LetResidentsApprove(call);
  ListOwnGuilds(call, call.reply);
}

void Create(Call& call) {
  const Guild guild = Guild::Found(call, AskedName(call), AskedLook(call));
  // A founder at an obstacle is refused here, before the charge. The guild has no members until
  // this line, so the founder is its first.
  guild.Join(call.uid, Rank::Leader);
  Charge(call.player(), {Reward::Diamonds, call.settings.Number("guild.foundingPrice")});
  // Comes before the replies, so that they show the residents who have just joined.
  BringResidentsTo(call, guild);
  call.ReplyUser();
  ListOwnGuilds(call, call.reply);
  ReplyGuild(call, guild);
}

void Apply(Call& call) {
  const Guild guild = AskedGuild(call);
  // Knock is true only for a player who is now a member. One who has merely applied gets no guild
  // data, just the list of own guilds.
  if (guild.Knock(call.uid)) ReplyGuild(call, guild);
  ListOwnGuilds(call, call.reply);
}

void Quit(Call& call) {
  OwnGuild(call, Rank::Normal).Leave(call.uid);
  ListOwnGuilds(call, call.reply);
}

// ---- For officers

void ListApplicants(Call& call) {
  ReplyApplicants(call, OwnGuild(call, Rank::Elder));
}

void Approve(Call& call) {
  const Guild guild = OwnGuild(call, Rank::Elder);
  for (const int64_t uid : call.parameters.Numbers("targetIds")) {
    // Someone who is already a member passes this check, and it is left to Join to decide on them.
    // Join itself asks for no application, so this is the only test for one.
    if (guild.RankOf(uid) == Rank::None && !guild.HasApplied(uid))
      throw Refusal(Guild::notAnApplicant, "not an applicant of the guild");
    guild.Join(uid);
  }
  ReplyApplicants(call, guild);
  ReplyGuild(call, guild);
}

void Reject(Call& call) {
  const Guild guild = OwnGuild(call, Rank::Elder);
  for (const int64_t uid : call.parameters.Numbers("targetIds")) guild.DropApplication(uid);
  ReplyApplicants(call, guild);
}

void ChangeSetting(Call& call) {
  const Guild guild = OwnGuild(call, Rank::ViceLeader);
  guild.SetLook(AskedLook(call));
  ReplyGuild(call, guild);
}

// Those below, and for vice leaders each other.
bool StandsOver(Rank own, Rank other) {
  // Equal leaders or elders don't pass: Elder over Elder is false, ViceLeader over ViceLeader is
  // true.
  return own > other || (own == Rank::ViceLeader && other == own);
}

void RemoveMembers(Call& call) {
  const Guild guild = OwnGuild(call, Rank::Elder);
  for (const int64_t uid : call.parameters.Numbers("targetIds")) {
    // The last test matters for vice leaders, who stand over their own rank and could otherwise
    // remove themselves here. An id listed twice is refused the second time, as no longer a
    // member.
    Require(StandsOver(guild.RankOf(call.uid), RankOfMember(guild, uid)) && uid != call.uid);
    guild.Leave(uid);
  }
  ReplyGuild(call, guild);
}

void AlterMember(Call& call) {
  const Guild guild = OwnGuild(call, Rank::ViceLeader);
  const int64_t uid = call.parameters.Number("targetId"), asked = call.parameters.Number("rank");
  const Rank own = guild.RankOf(call.uid), old = RankOfMember(guild, uid);
  // A rank moves one step at a time and never above the caller's own. A vice leader (3) can raise
  // an elder (2) to 3, but not on to 4; the leader (4) can lower a vice leader to 2 or raise one
  // to 4.
  Require(StandsOver(own, old) && std::abs(asked - int64_t(old)) == 1 && asked >= int64_t(Rank::Normal) &&
          asked <= int64_t(own));
  if (Rank(asked) == Rank::Leader) {
    if (!guild.CanBeLedBy(uid)) throw Refusal(cannotLead, "a resident can't lead a player's guild");
    // Only the leader gets here, and the target is a vice leader, so the two swap ranks. The old
    // leader steps down first, so the guild never has two.
    guild.SetRank(call.uid, old);
  }
  guild.SetRank(uid, Rank(asked));
  ReplyGuild(call, guild);
}

// Residents could once be left with a player's guild.
void EnsureLeaders(Call& call) {
  // Guilds with ids up to 1000 are left out, since residents may lead those.
  for (const Database::Row& row :
       call.database.Run("SELECT id FROM guilds WHERE id > ?", {Guild::lastResidentsGuild}))
    Guild(call, ToNumber(row[0])).EnsureLeader();
}

using enum Account;

const AddFeature guildsFeature({
    .name = "guilds",
    .endpoints =
        {
            {"guild/list", First, "", List},
            {"guild/search", First, "guildId:text", Search},
            {"guild/create", First,
             "name:text description:text type:int emblemType:int emblemId:int emblemData:text", Create},
            {"guild/apply", First, "guildId:text", Apply},
            {"guild/quit", First, "guildId:text", Quit},
            {"guild/info", First, "", Info},
            {"guild/list_applicant", First, "guildId:text", ListApplicants},
            {"guild/approve_applicant", First, "guildId:text targetIds:ids", Approve},
            {"guild/reject_applicant", First, "guildId:text targetIds:ids", Reject},
            {"guild/remove_member", First, "guildId:text targetIds:ids", RemoveMembers},
            {"guild/change_setting", First,
             "guildId:text description:text type:int emblemType:int emblemId:int emblemData:text",
             ChangeSetting},
            {"guild/alter_member", First, "guildId:text targetId:id rank:int", AlterMember},
        },
    .onStart = EnsureLeaders,
    .addToLogin = ListOwnGuilds,
});

}  // namespace
}  // namespace services
