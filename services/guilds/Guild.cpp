/*
 * Keeps guilds, their members, applicants and news in the database. A `Guild` object is little
 * more than an id and a call: each method reads the tables afresh, so several objects for one
 * guild agree. Players come in through `Knock`, which applies and, where joining is free, goes on
 * to `Join`; both ask `Obstacle` first. Every departure goes through `Leave`, which ends in
 * `EnsureLeader`, so a guild either has a leader who may lead it or is deleted. Residents' guilds
 * differ in that they make room when full.
 */
#include "guilds/Guild.h"

#include <array>

#include "stages/SamplePlayers.h"

namespace services {
namespace {

// By rank, from `Rank::Normal`.
constexpr const char* newsOfRank[] = {"LevelChange_Normal", "LevelChange_Elder", "LevelChange_ViceLeader",
                                      "LevelChange_Leader"};

constexpr int64_t largestHousehold = 4;  // more players at one address are a crowd

std::vector<int64_t> FirstColumn(const std::vector<Database::Row>& rows) {
  std::vector<int64_t> numbers;
  numbers.reserve(rows.size());
  for (const Database::Row& row : rows) numbers.push_back(ToNumber(row[0]));
  return numbers;
}

// "came" is when a player asked for a place, and so was there. Ids and places are never used again. Those
// below 1001 are left to the residents' guilds. "guest" is the address from which a member was let in.
const AddFeature guildFeature(
    {.name = "guild tables",
     .steps = {{1200, R"(
      CREATE TABLE guilds (id INTEGER PRIMARY KEY AUTOINCREMENT, name TEXT UNIQUE, joinType INTEGER,
        description TEXT, emblemType INTEGER, emblemId INTEGER, emblemData TEXT);
      INSERT INTO sqlite_sequence VALUES ('guilds', 1000);
      CREATE TABLE guildMembers (place INTEGER PRIMARY KEY AUTOINCREMENT, guild INTEGER, uid INTEGER,
        rank INTEGER, charges INTEGER NOT NULL DEFAULT 0, UNIQUE (guild, uid));
      CREATE INDEX guildsOfMember ON guildMembers (uid);
      CREATE TABLE guildApplicants (place INTEGER PRIMARY KEY AUTOINCREMENT, guild INTEGER, uid INTEGER,
        UNIQUE (guild, uid));
      CREATE TABLE guildNews (guild INTEGER, uid INTEGER, kind TEXT, PRIMARY KEY (guild, uid, kind));
      DELETE FROM publicCards)"},
               {1202, R"(
      ALTER TABLE guildMembers ADD COLUMN came INTEGER NOT NULL DEFAULT 0;
      ALTER TABLE guildApplicants ADD COLUMN came INTEGER NOT NULL DEFAULT 0)"},
               {1203, "ALTER TABLE guildMembers ADD COLUMN guest TEXT NOT NULL DEFAULT ''"}}});

}  // namespace

// An id of 0 becomes NULL, and the database then picks the next one, 1001 at the earliest. The
// name is unique, so a taken one makes the insert fail. The new guild has no members yet: a `Join`
// as leader must follow before `Record` can be used.
Guild Guild::Found(Call& call, const std::string& name, const Look& look, int64_t guildId) {
  call.database.Run(
      "INSERT INTO guilds VALUES (nullif(?, 0), ?, ?, ?, ?, ?, ?)",
      {guildId, name, look.joinType, look.description, look.emblemType, look.emblemId, look.emblemData});
  return {call, call.database.LastId()};
}

bool Guild::IsNameTaken(Call& call, const std::string& name) {
  return call.database.Number("SELECT count(*) FROM guilds WHERE name = ?", {name}) > 0;
}

std::vector<Guild> Guild::Of(Call& call, int64_t uid) {
  std::vector<Guild> guilds;
  for (const Database::Row& row :
       call.database.Run("SELECT guild FROM guildMembers WHERE uid = ? ORDER BY place", {uid}))
    guilds.emplace_back(call, ToNumber(row[0]));
  return guilds;
}

bool Guild::Exists() const {
  return _call.database.Number("SELECT count(*) FROM guilds WHERE id = ?", {id}) > 0;
}

// `at` throws if the guild doesn't exist, here and in `GetLook`.
std::string Guild::Name() const {
  return _call.database.Run("SELECT name FROM guilds WHERE id = ?", {id}).at(0)[0];
}

Guild::Look Guild::GetLook() const {
  const Database::Row row =
      _call.database
          .Run("SELECT joinType, description, emblemType, emblemId, emblemData FROM guilds WHERE id = ?",
               {id})
          .at(0);
  return {ToNumber(row[0]), row[1], ToNumber(row[2]), ToNumber(row[3]), row[4]};
}

void Guild::SetLook(const Look& look) const {
  // Read before the update, since the news depends on what differs. Saving an unchanged look makes
  // no news.
  const Look old = GetLook();
  if (look.description != old.description) _AddNews("GuildDetail");
  if (look.emblemType != old.emblemType || look.emblemId != old.emblemId || look.emblemData != old.emblemData)
    _AddNews("GuildEmblem");
  if (look.joinType != old.joinType) _AddNews("GuildJoinType");
  _call.database.Run(
      "UPDATE guilds SET joinType = ?, description = ?, emblemType = ?, emblemId = ?, emblemData = ? "
      "WHERE id = ?",
      {look.joinType, look.description, look.emblemType, look.emblemId, look.emblemData, id});
}

// Someone without a row comes out as `Rank::None`, on which `Obstacle` relies.
Rank Guild::RankOf(int64_t uid) const {
  return Rank(_call.database.Number("SELECT rank FROM guildMembers WHERE guild = ? AND uid = ?", {id, uid}));
}

// The highest rank comes first, and within a rank whoever joined earlier. `EnsureLeader` and
// `Record` count on the leader being at the front.
std::vector<int64_t> Guild::Members() const {
  return FirstColumn(
      _call.database.Run("SELECT uid FROM guildMembers WHERE guild = ? ORDER BY rank DESC, place", {id}));
}

// Returns 0 if the way is free, else the code for the refusal. A full guild is an obstacle only if
// nobody in it would make room.
int Guild::Obstacle(int64_t uid) const {
  if (RankOf(uid) != Rank::None) return alreadyThere;
  if (std::ssize(Of(_call, uid)) >= guildsOfAPlayer) return tooManyGuilds;
  return _IsFull() && !_WhoMakesRoom() ? isFull : 0;
}

bool Guild::_IsFull() const {
  return std::ssize(Members()) >= _call.settings.Number("guild.memberLimit");
}

// Who was away longest. A crowd from one address goes first, so that nobody can take the guild from the
// others.
std::optional<int64_t> Guild::_WhoMakesRoom() const {
  if (!IsOfResidents()) return std::nullopt;
  std::optional<std::array<int64_t, 3>> first;
  // The window counts the members who share an address. The factor is 0 where no address is known,
  // so that those members don't pass for one crowd. The residents' uids begin at `firstSampleUid`,
  // so they neither count nor ever have to go.
  for (const Database::Row& row : _call.database.Run(
           "SELECT uid, came, card, count(*) OVER (PARTITION BY guest) * (guest <> '') FROM guildMembers "
           "JOIN publicCards USING (uid) WHERE guild = ? AND uid < ?",
           {id, firstSampleUid})) {
    // Someone let in after applying may have been seen later than his card says, so the later time
    // counts.
    const int64_t lastHere = std::max(LastLoginOf(_call, ReadPublicCard(row[2])), ToNumber(row[1]));
    // The smallest array goes. Up to four from one address all give -4 and are told apart by their
    // last visit; six give -6 and come before everyone else. Among equal times the lowest uid
    // decides.
    const std::array<int64_t, 3> candidate = {-std::max(ToNumber(row[3]), largestHousehold), lastHere,
                                              ToNumber(row[0])};
    if (!first || candidate < *first) first = candidate;
  }
  return first ? std::optional(first->back()) : std::nullopt;
}

void Guild::Join(int64_t uid, Rank rank) const {
  if (const int obstacle = Obstacle(uid)) throw Refusal(obstacle, "the player can't join the guild");
  // There is somebody to leave, for otherwise `Obstacle` would have reported a full guild above.
  if (_IsFull()) Leave(*_WhoMakesRoom());
  // Takes over the time of the application, or 0 without one. The application must therefore still
  // be there and is dropped only afterwards. `?1` and `?2` use the first two values again.
  _call.database.Run(
      "INSERT INTO guildMembers (guild, uid, rank, guest, came) VALUES (?, ?, ?, ?, coalesce("
      "(SELECT came FROM guildApplicants WHERE guild = ?1 AND uid = ?2), 0))",
      {id, uid, int64_t(rank), _call.guest});
  DropApplication(uid);
  // Somebody who returns is no longer news as a member who quit.
  TakeNews("MemberQuit", uid);
  _AddNews("MemberJoin", uid);
  if (rank == Rank::Leader) _AddNews("GuildCreate", uid);
}

void Guild::SetRank(int64_t uid, Rank rank) const {
  _call.database.Run("UPDATE guildMembers SET rank = ? WHERE guild = ? AND uid = ?",
                     {int64_t(rank), id, uid});
  // Only the latest change of rank remains as news, also after several in a row. The rank must not
  // be `None`, which has no place in the array.
  for (const char* kind : newsOfRank) TakeNews(kind, uid);
  _AddNews(newsOfRank[int(rank) - int(Rank::Normal)], uid);
}

void Guild::Leave(int64_t uid) const {
  _call.database.Run("DELETE FROM guildMembers WHERE guild = ? AND uid = ?", {id, uid});
  // Must come before the next line, or it would delete the news of the departure too.
  _call.database.Run("DELETE FROM guildNews WHERE guild = ? AND uid = ?", {id, uid});
  _AddNews("MemberQuit", uid);
  EnsureLeader();
}

// Residents may lead only the residents' guilds; players may lead any.
bool Guild::CanBeLedBy(int64_t uid) const {
  return id <= lastResidentsGuild || uid < firstSampleUid;
}

void Guild::EnsureLeader() const {
  const std::vector<int64_t> members = Members();
  // The first member who may lead is the heir, thanks to the order of `Members`. If the leader has
  // left, that is the highest rank that remains, and within it whoever joined first.
  for (const int64_t heir : members) {
    if (!CanBeLedBy(heir)) continue;
    const Rank old = RankOf(heir);
    if (old == Rank::Leader) return;
    // Here the leader is one who may not lead this guild. He changes places with the heir, so that
    // there are never two leaders.
    if (RankOf(members[0]) == Rank::Leader) SetRank(members[0], old);
    return SetRank(heir, Rank::Leader);
  }
  // Reached when nobody may lead, for instance when the last player has left and only residents or
  // no members remain. The guild is then dissolved.
  for (const char* table : {"guildMembers", "guildApplicants"})
    _call.database.Run(std::string("DELETE FROM ") + table + " WHERE guild = ?", {id});
  _call.database.Run("DELETE FROM guilds WHERE id = ?", {id});
}

bool Guild::HasApplied(int64_t uid) const {
  return _call.database.Number("SELECT count(*) FROM guildApplicants WHERE guild = ? AND uid = ?", {id, uid});
}

void Guild::Apply(int64_t uid) const {
  if (HasApplied(uid)) throw Refusal(alreadyThere, "the player has applied already");
  // The same test as in `Join`, which makes it again, because the guild may have filled up between
  // application and acceptance.
  if (const int obstacle = Obstacle(uid)) throw Refusal(obstacle, "the player couldn't join the guild");
  _call.database.Run("INSERT INTO guildApplicants (guild, uid, came) VALUES (?, ?, ?)", {id, uid, _call.now});
}

void Guild::DropApplication(int64_t uid) const {
  _call.database.Run("DELETE FROM guildApplicants WHERE guild = ? AND uid = ?", {id, uid});
}

bool Guild::Knock(int64_t uid) const {
  const bool isOpen = GetLook().joinType == freeToJoin;
  // An open guild is joined by way of an application as well, since `Join` takes the time of
  // arrival from it. One left from before is used as it is. Where joining isn't free, a second
  // application is refused.
  if (!isOpen || !HasApplied(uid)) Apply(uid);
  if (isOpen) Join(uid);
  return isOpen;
}

// RETURNING gives a row only if something was deleted, so the result tells whether there was such
// news.
bool Guild::TakeNews(const std::string& kind, int64_t uid) const {
  return _call.database.Number("DELETE FROM guildNews WHERE guild = ? AND uid = ? AND kind = ? RETURNING 1",
                               {id, uid, kind});
}

void Guild::_AddNews(const std::string& kind, int64_t uid) const {
  _call.database.Run("REPLACE INTO guildNews VALUES (?, ?, ?)", {id, uid, kind});
}

std::string Guild::Record() const {
  const Look look = GetLook();
  const std::vector<int64_t> members = Members();
  // The game lets nobody ask for a place in a full guild, also where one would be made for him.
  const int64_t places = _IsFull() && !Obstacle(_call.uid) ? std::ssize(members) + 1
                                                           : _call.settings.Number("guild.memberLimit");
  // With a limit of 30 and 30 members, a player for whom room would be made sees 31 places; others
  // see 30. There must be at least one member, as the first one gives the leader's name.
  return services::Record({id, look.joinType, Name(), look.description, look.emblemType, look.emblemId,
                           look.emblemData, FindPublicCard(_call, members.at(0)).value_or(PublicCard()).name,
                           members.size(), places});
}

std::vector<std::string> Guild::MemberRecords() const {
  std::vector<std::string> records;
  // Members without a public card are missing here, though `Members` and the size in `Record`
  // include them.
  for (const Database::Row& row :
       _call.database.Run("SELECT card, rank, charges, came FROM guildMembers JOIN publicCards USING (uid) "
                          "WHERE guild = ? ORDER BY rank DESC, place",
                          {id})) {
    const PublicCard card = ReadPublicCard(row[0]);
    const int64_t lastHere = std::max(LastLoginOf(_call, card), ToNumber(row[3]));
    records.push_back(services::Record({id, card.uid, card.name, row[1], lastHere, row[2], card.tier}));
  }
  return records;
}

std::vector<std::string> Guild::ApplicantRecords() const {
  std::vector<std::string> records;
  // The places rise with time, so whoever applied first is listed first.
  for (const Database::Row& row : _call.database.Run("SELECT card, came FROM guildApplicants JOIN "
                                                     "publicCards USING (uid) WHERE guild = ? ORDER BY place",
                                                     {id})) {
    const PublicCard card = ReadPublicCard(row[0]);
    const int64_t lastHere = std::max(LastLoginOf(_call, card), ToNumber(row[1]));
    records.push_back(services::Record({id, card.uid, card.name, lastHere}));
  }
  return records;
}

}  // namespace services
