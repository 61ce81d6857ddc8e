/*
 * Keeps the rankings and class rewards that the player can look at, filled from server replies or
 * from tables. The controller finds or creates the ranking of a zone and hands it the reply, and
 * the ranking sorts the rows into its lists. Rows are shared pointers, so the player's own row can
 * stand in several places at once and a change to it shows in each. Rewards are one list for all
 * zones, replaced as a whole.
 */
#include "data/stages/Ranking.h"

#include <algorithm>

#include "data/game/GameConst.h"
#include "data/player/UserProfileController.h"
#include "data/records/RecordList.h"
#include "data/records/TableRows.h"
#include "data/stages/Points.h"
#include "data/stages/StageReplies.h"
#include "foundation/text/Locale.h"
#include "guild/GuildController.h"

using Common::Locale;
using Game::PvpClass;
using Server::Json::TextList;

// Rows that lack a field are left out.
template <class Read, class Apply>
static void EachEntry(const TextList& records, std::string_view list, Read read, Apply apply) {
  // A null from read marks a row to skip, so apply can use its entry unchecked.
  EachRecord(records, list, [&](std::string_view record) {
    if (UserRankingInfo::Pointer entry = read(record)) apply(std::move(entry));
  });
}

void ZoneRanking::UpdateFromJson(const Server::Json::PvpListRankJson& json) {
  if (json.data.myRank) {
    myRankingList.clear();
    EachEntry(json.data.myRank, "myRank", &UserRankingInfo::FromMyRankJson, [this](auto entry) {
      // The player's row is stored here and in the list below as the same object. It has to be
      // used before the move, which empties the pointer.
      if (entry->isLocalUser()) {
        userRanking = entry;
        UserProfileController::GetInstance()->localProfile()->UpdatePvpScoreWithZoneId(zoneId, *entry);
      }
      myRankingList.push_back(std::move(entry));
    });
  }
  if (json.data.top100) {
    topHundredList.clear();
    EachEntry(json.data.top100, "top100", &UserRankingInfo::FromTop100Json,
              [this](auto entry) { topHundredList.push_back(std::move(entry)); });
  }
}

void ZoneRanking::UpdateFromCSV(const CV::MCSVFile& zoneRankingCSV) {
  myRankingList.clear();
  topHundredList.clear();
  auto read = [this](TableRow& cells) {
    int32_t zone = 0, list = 0;
    auto entry = std::make_shared<UserRankingInfo>();
    cells(zone, list, entry->uid, entry->userName, entry->userRanking, entry->userBonus);
    // One table holds the rows of several zones. Those of other zones are dropped before their
    // points are read, so a bad number there can't throw.
    if (zone != zoneId) return;
    entry->userPoint = ReadPoints(cells.Next());
    // In the table, the id 1 marks the player's own row. List 1 is the player's surroundings, and
    // any other number goes to the top hundred.
    if (entry->uid == "1") userRanking = entry;
    (list == 1 ? myRankingList : topHundredList).push_back(std::move(entry));
  };
  EachRow(zoneRankingCSV, "a ranking", read, 2);
}

// The most points first; equal points share a rank.
static void RankMembers(ZoneRanking::List* members) {
  // The stable sort keeps members with equal points in the order of the reply.
  std::stable_sort(members->begin(), members->end(),
                   [](const auto& a, const auto& b) { return a->userPoint > b->userPoint; });
  for (size_t i = 0; i < members->size(); ++i) {
    UserRankingInfo& member = *(*members)[i];
    const UserRankingInfo* before = i ? (*members)[i - 1].get() : nullptr;
    // Points of 50, 30, 30 and 10 give ranks 1, 2, 2 and 4. The row before already has its final
    // rank, so a tie of any length copies it onwards.
    member.userRanking =
        before && before->userPoint == member.userPoint ? before->userRanking : int32_t(i) + 1;
  }
}

// Everything but the zone id is reset first, so a list that this reply lacks ends up empty instead
// of keeping its old rows.
void HellRanking::UpdateFromJson(const Server::Json::HellListRankJson& json) {
  *this = {.zoneId = zoneId};
  // The player's guild ids by slot. A slot without a guild keeps an empty id.
  std::array<std::string, maxGuildNum> guilds;
  for (size_t slot = 0; slot < maxGuildNum; ++slot)
    if (auto guild = Guild::GuildController::GetInstance()->GetUserGuild(int32_t(slot)))
      guilds[slot] = guild->id;
  // The readers below write it through a pointer and add() uses it straight after, which works
  // because EachEntry applies each row before it reads the next.
  std::string guildId;  // of the row that was read last
  auto add = [&](std::array<List, maxGuildNum>& lists, const UserRankingInfo::Pointer& entry, bool isMine) {
    for (size_t slot = 0; slot < maxGuildNum; ++slot) {
      // The empty test matters because unused slots have empty ids too: without it, a row without
      // a guild would land in each of them.
      if (guildId.empty() || guilds[slot] != guildId) continue;
      lists[slot].push_back(entry);
      if (isMine) myGuildRanking.push_back(entry);
    }
  };
  EachEntry(
      json.data.guildMemberRankings, "guildMemberRankings",
      [&](auto row) { return UserRankingInfo::FromHellGuildMemberRankingsJson(row, &guildId); },
      [&](const auto& entry) { add(guildMemberRanking, entry, entry->isLocalUser()); });
  EachEntry(json.data.topRankings, "topRankings", &UserRankingInfo::FromHellTopRankingsJson,
            [this](auto entry) { topGuildList.push_back(std::move(entry)); });
  // A row here stands for a guild, so it is the player's if its uid is the guild id of one of the
  // slots.
  EachEntry(
      json.data.myGuildRankings, "myGuildRankings",
      [&](auto row) { return UserRankingInfo::FromHellMyGuildRankingsJson(row, &guildId); },
      [&](const auto& entry) { add(guildGuildRanking, entry, entry->uid == guildId); });
  // Ranks are worked out within each guild, after all its members are in. The player's row in
  // myGuildRanking is the same object and gets this rank too.
  for (List& members : guildMemberRanking) RankMembers(&members);
}

ZoneRankingReward::ZoneRankingReward(int32_t id_, int32_t zoneId_, std::string title_,
                                     const std::vector<std::shared_ptr<Content>>& all)
    : id(id_), zoneId(zoneId_), title(std::move(title_)) {
  // Missing contents and amounts of zero or less are dropped, so the list may end up empty.
  std::copy_if(all.begin(), all.end(), std::back_inserter(rewards),
               [](const auto& reward) { return reward && reward->amount() > 0; });
}

template <class T>
static T& RankingOf(std::map<int32_t, std::shared_ptr<T>>& rankings, int32_t zoneId) {
  // The lookup inserts a null pointer for a new zone, which the next line fills, so the map holds
  // no nulls afterwards. Later updates change the same object, and pointers handed out earlier see
  // them.
  auto& ranking = rankings[zoneId];
  if (!ranking) ranking = std::make_shared<T>(T{.zoneId = zoneId});
  return *ranking;
}

void ZoneRankingController::SetupUserRankingInfo(int32_t zoneId, UserRankingInfo::Pointer entry) {
  // A null entry neither creates a ranking nor removes the row that is already known.
  if (!entry) return;
  RankingOf(_rankings, zoneId).userRanking = std::move(entry);
}
void ZoneRankingController::ForgetUserRankingInfos() {
  for (const auto& [zoneId, ranking] : _rankings) ranking->userRanking = nullptr;
}
void ZoneRankingController::SetupRankingInfo(int32_t zoneId, const Server::Json::PvpListRankJson& reply) {
  RankingOf(_rankings, zoneId).UpdateFromJson(reply);
}
void ZoneRankingController::SetupHellRankingInfo(int32_t zoneId,
                                                 const Server::Json::HellListRankJson& reply) {
  RankingOf(_hellRankings, zoneId).UpdateFromJson(reply);
}

void ZoneRankingController::SetupRankingReward(const TextList& pvpRankingRewards) {
  // A reply without this list keeps the earlier rewards.
  if (!pvpRankingRewards) return;
  _rewards.clear();
  EachRecord(pvpRankingRewards, "pvpRankingRewards", [this](std::string_view json) {
    PvpClass grade{};
    std::shared_ptr<Content> first[2], raise[2], keep[2], drop[2];
    // The class comes first, then four pairs of rewards: first rise, later rise, staying and
    // falling.
    Record(json, 9)(grade, first[0], first[1], raise[0], raise[1], keep[0], keep[1], drop[0], drop[1]);
    // The id is the class value plus a base for the kind of reward. The title names the class left
    // and the class reached.
    auto add = [&](int32_t id, const char* title, PvpClass from, std::shared_ptr<Content>(&rewards)[2]) {
      _rewards.push_back(std::make_shared<ZoneRankingReward>(
          int32_t(grade) + id, 1,
          Locale::Get(title, "@C1", Locale::GetWord(from), "@C2", Locale::GetWord(grade)),
          std::vector(std::begin(rewards), std::end(rewards))));
    };
    PvpClass below = Game::ConstExtensions::ClassDown(grade), above = Game::ConstExtensions::ClassUp(grade);
    // Nobody can rise into the lowest class, nor fall into the highest one further down, so those
    // entries are left out.
    if (grade != PvpClass::LOWEST) {
      add(40, "LABEL_CLASS_RAISE_FIRST", below, first);
      add(32, "LABEL_CLASS_RAISE", below, raise);
    }
    // Staying is listed only if its first reward gives something, whatever the second one holds.
    if (keep[0] && keep[0]->amount() > 0) add(24, "LABEL_CLASS_KEEP", grade, keep);
    if (grade != PvpClass::HIGHEST) add(16, "LABEL_CLASS_DROP", above, drop);
  });
  // Groups the rewards by kind, higher class values first within each. A class of value 3 has the
  // ids 43, 35, 27 and 19. The bases lie 8 apart, so the kinds stay separate while class values
  // span less than 8.
  std::stable_sort(_rewards.begin(), _rewards.end(),
                   [](const auto& a, const auto& b) { return a->id > b->id; });
}

void ZoneRankingController::SetupRankingReward(const CV::MCSVFile& table) {
  constexpr int32_t HeaderRows = 2, SharedKey = 1;  // no zone asks for those of another key
  // Unlike the reply, a table always replaces the rewards, even if it has no fitting row.
  _rewards.clear();
  auto read = [this](TableRow& cells) {
    int32_t id = 0, key = 0;
    std::string title;
    std::vector<std::shared_ptr<Content>> rewards;
    cells(id, key, title, rewards);
    if (key == SharedKey) _rewards.push_back(std::make_shared<ZoneRankingReward>(id, key, title, rewards));
  };
  EachRow(table, "ranking rewards", read, HeaderRows);
}

// A result doesn't mean that the lists are filled: SetupUserRankingInfo creates a ranking with
// just the player's row.
std::shared_ptr<ZoneRanking> ZoneRankingController::GetRankingInfoByZoneId(int32_t zoneId) const {
  auto found = _rankings.find(zoneId);
  return found == _rankings.end() ? nullptr : found->second;
}
std::shared_ptr<HellRanking> ZoneRankingController::GetHellRankingInfoByZoneId(int32_t zoneId) const {
  auto found = _hellRankings.find(zoneId);
  return found == _hellRankings.end() ? nullptr : found->second;
}
