/*
 * Keeps what is said in a guild in the table `chatMessages` and gives it back as JSON. A new
 * remark passes `_Allows`, then `_Keep`, which has `_Write` make the text and stores it; `Add`
 * then trims what the guild has. `Newest` joins the stored texts with the open requests of
 * residents, which are written for that answer alone. The methods can be const because what they
 * change lies in the database.
 */
#include "chat/History.h"

#include <algorithm>
#include <map>

#include "account/PublicCard.h"
#include "core/Json.h"
#include "guilds/Air.h"
#include "guilds/Residents.h"

namespace services {
namespace {

// By `Remark::Type`.
constexpr const char* typeNames[] = {"chat", "systemMessage", "airRequest", "battleInvite", "battleStarted"};

std::string NameOf(Call& call, int64_t uid) {
  return FindPublicCard(call, uid).value_or(PublicCard()).name;
}

void ForgetEndedGuilds(Call& call) {
  call.database.Run("DELETE FROM chatMessages WHERE guild NOT IN (SELECT id FROM guilds)");
}

// After each remark a player needs a pause, but he may put off many of these.
bool HasBreath(Call& call, int64_t uid) {
  // `restedAt` is when all the pauses taken so far are over. With a pause of 10, 3 remarks at once
  // and the time 1000, `latest` is 1020: three remarks store 1010, 1020 and 1030, and a fourth is
  // refused until 1010. As 1030 is `latest + pause`, the highest time a remark can store, only a
  // later one is reset.
  const int64_t pause = call.settings.Number("chat.pause"),
                latest = call.now + pause * (call.settings.Number("chat.remarksAtOnce") - 1),
                stored = call.database.Number("SELECT restedAt FROM chatVoices WHERE uid = ?", {uid}),
                // A later time than one can reach comes from a clock that was ahead.
      restedAt = stored > latest + pause ? call.now : std::max(stored, call.now);
  if (restedAt > latest) return false;
  call.database.Run("REPLACE INTO chatVoices VALUES (?, ?)", {uid, restedAt + pause});
  return true;
}

const AddFeature historyFeature({.name = "chat",
                                 .steps = {{1250, R"(
      CREATE TABLE chatMessages (id INTEGER PRIMARY KEY, guild INTEGER, created INTEGER, message TEXT);
      CREATE INDEX chatMessagesOfGuild ON chatMessages (guild))"},
                                           {1251, R"(
      CREATE TABLE chatVoices (uid INTEGER PRIMARY KEY, restedAt INTEGER))"}},
                                 .onStart = ForgetEndedGuilds});

}  // namespace

std::string History::Newest() const {
  if (!_call.database.Number("SELECT 1 FROM chatMessages WHERE guild = ? LIMIT 1", {_guild.id}))
    _BeginWithResidentsLines();

  std::multimap<int64_t, std::string> messages;
  // A resident's request begins anew each day, and nobody sends its card.
  for (const int64_t uid : _guild.Members()) {
    if (const auto request = IsResident(uid) ? OpenAirRequest(_call, uid) : std::nullopt)
      messages.emplace(request->start, _Write(uid, {Remark::AirRequest}, request->start));
  }
  // The order by id matters: a multimap keeps equal keys as they were inserted, so messages of the
  // same time stay in the order they were said. Trimming from the front then drops the oldest.
  for (Database::Row& row : _call.database.Run(
           "SELECT created, message FROM chatMessages WHERE guild = ? ORDER BY id", {_guild.id}))
    messages.emplace(ToNumber(row[0]), std::move(row[1]));
  while (std::ssize(messages) > length) messages.erase(messages.begin());

  std::string list;
  for (const auto& [created, message] : messages) list += (list.empty() ? "" : ",") + message;
  return "[" + list + "]";
}

std::optional<std::string> History::Add(int64_t sender, const Remark& remark) const {
  if (!_Allows(sender, remark)) return std::nullopt;
  // The new message counts in the trimming below. With 101 messages, 51 of them from one sender,
  // his oldest goes, since 51 > 100 / 2; if nobody has more than 50, the lowest id goes. Up to
  // 100, the inner query finds no row and nothing is deleted.
  std::string message = _Keep(sender, remark, _call.now);
  // Who has said more than half of it makes room, else the oldest message.
  _call.database.Run(
      "DELETE FROM chatMessages WHERE id = (SELECT id FROM (SELECT id, count(*) OVER () AS ofAll, "
      "count(*) OVER (PARTITION BY message ->> 'uid') AS ofOne FROM chatMessages WHERE guild = ?1) "
      "WHERE ofAll > ?2 ORDER BY ofOne <= ?2 / 2, id LIMIT 1)",
      {_guild.id, length});
  return message;
}

std::optional<std::string> History::FarewellOf(int64_t uid) const {
  // The bar before the uid makes it match as a whole: 12 doesn't find 112. Other kinds of messages
  // have no `systemMessage`, so they give NULL and drop out. A player may have left more than
  // once, hence the highest id.
  const std::vector<Database::Row> found = _call.database.Run(
      "SELECT message FROM chatMessages WHERE guild = ?1 AND json_extract(message, '$.systemMessage') LIKE "
      "'MemberQuit|%|' || ?2 ORDER BY id DESC LIMIT 1",
      {_guild.id, uid});
  return found.empty() ? std::nullopt : std::optional(found[0][0]);
}

bool History::_Allows(int64_t sender, const Remark& remark) const {
  // The order counts. `HasBreath` comes last because it records a pause when it agrees, so a
  // remark refused for another reason costs none. System lines never get there: the guild decides
  // on them.
  if (_guild.RankOf(sender) == Rank::None && !IsFarewellOf(sender, remark)) return false;
  if (remark.type == Remark::System) return _guild.TakeNews(remark.text, remark.target);
  if (remark.type == Remark::AirRequest && !OpenAirRequest(_call, sender)) return false;
  return HasBreath(_call, sender);
}

// Names and ranks are the true ones.
std::string History::_Write(int64_t sender, const Remark& remark, int64_t created) const {
  Json message = {{"response", "1"}, {"type", typeNames[remark.type]}};
  message["uid"] = Field(sender);
  message["created"] = Field(created);
  if (remark.type == Remark::Chat) {
    message["message"] = Record({NameOf(_call, sender), _guild.RankOf(sender), remark.text});
  } else if (remark.type == Remark::System) {
    message["systemMessage"] = remark.target == 0
                                   ? Record({remark.text, "", ""})
                                   : Record({remark.text, NameOf(_call, remark.target), remark.target});
  } else if (remark.type == Remark::BattleInvite) {
    message["roomKey"] = remark.roomKey;
    message["floorData"] = remark.text;
  }
  return message.dump();
}

std::string History::_Keep(int64_t sender, const Remark& remark, int64_t created) const {
  std::string message = _Write(sender, remark, created);
  _call.database.Run("INSERT INTO chatMessages (guild, created, message) VALUES (?, ?, ?)",
                     {_guild.id, created, message});
  return message;
}

// Their times count back from the first visit. The server may run with only the first of the residents.
void History::_BeginWithResidentsLines() const {
  for (const Fields& line : _call.lists.Where("residentLines", "guild", _guild.id)) {
    // These lines go straight to `_Keep`, so they cost the residents no pause.
    if (_guild.RankOf(line.Number("uid")) == Rank::None) continue;
    _Keep(line.Number("uid"), {Remark::Chat, line.Text("text")}, _call.now - 60 * line.Number("minutesAgo"));
  }
}

}  // namespace services
