/*
 * Ranks players by their points in one period of a zone. Real scores are stored in a table, while
 * those of the sample players are worked out anew for each question from the time that has passed;
 * Ask joins both into one board. Ranks, pages and neighbours are all read from that board, so they
 * agree with each other. Equal points share a rank, and the uid orders them within it.
 */
#include "stages/Rankings.h"

#include <algorithm>

#include "core/Calendar.h"
#include "stages/SamplePlayers.h"

namespace services {
namespace {

constexpr int64_t topSize = 100, neighbours = 10;

// [[uid, points, bonus], …]. Each has good and bad weeks, which differ from zone to zone.
std::string SampleScores(const Call& call, int64_t zoneId, int64_t period, int64_t seconds) {
  Json scores = Json::array();
  for (const Fields& player : SamplePlayers(call)) {
    // From 70 to 130 percent, and the same throughout a period, so that a score doesn't fall while
    // time passes. For uid 5, zone 2 and day 100 it is 70 + 307 % 61 = 72.
    const int64_t uid = player.Number("uid"), percent = 70 + (uid * 37 + zoneId * 11 + DayOf(period)) % 61;
    // The pace is in points per day: 1000 after half a day at 72 percent gives 360. Dividing last
    // keeps the fractions until the end.
    const int64_t points = player.Number("pace") * seconds * percent / (daySeconds * 100);
    if (points > 0) scores.push_back({uid, points, player.Number("tutorLevel") * 10});
  }
  return scores.dump();
}

// Also a login that only refreshes: without them, the game would set its own to 0.
void AddToLogin(Call& call, Json& reply) {
  reply["data"]["pvpScore"] = Standing(call, ZoneType::Normal);
  reply["data"]["eventPvpScore"] = Standing(call, ZoneType::Event);
}

void ListRanks(Call& call) {
  const Ranking ranking(call, KnownZone(call));
  Json& data = call.reply["data"] = {{"top100", Json::array()}, {"myRank", Json::array()}};
  for (const Ranking::Row& row : ranking.Rows(0, topSize))
    data["top100"].push_back(ranking.RecordOf(row, false));
  // Without points of their own, players get an empty list. Otherwise it has up to 21 rows, and
  // these carry the uid, unlike the top ones.
  if (const std::optional<Ranking::Row> own = ranking.Own()) {
    for (const Ranking::Row& row : ranking.Around(*own, neighbours))
      data["myRank"].push_back(ranking.RecordOf(row));
  }
}

using enum Account;

// Step 502 puts the bonus last in the table, the order that Add's VALUES relies on. Its index
// follows the order of Rows and holds every column that the board reads.
const AddFeature rankingsFeature({
    .name = "rankings",
    .endpoints =
        {
            {"pvp/list_rank", First, "zoneId:int", ListRanks},
        },
    .steps = {{501, R"(
      CREATE TABLE scores (zone INTEGER, period INTEGER, uid INTEGER, points INTEGER,
        PRIMARY KEY (zone, period, uid));
      CREATE INDEX scoresByPoints ON scores (zone, period, points))"},
              {502, R"(
      ALTER TABLE scores ADD COLUMN bonus INTEGER NOT NULL DEFAULT 0;
      DROP INDEX scoresByPoints;
      CREATE INDEX scoresByPoints ON scores (zone, period, points DESC, uid, bonus))"}},
    .addToLogin = AddToLogin,
});

}  // namespace

// The end is the start of the period plus the length of the current one, so past periods count as
// equally long. If the current one runs from 1000 to 1600, one that began at 400 ended at 1000.
Ranking::Ranking(Call& call, const Fields& zone, int64_t period)
    : _call(call),
      _zoneId(zone.Number("id")),
      _period(period),
      _end(period == 0 ? 0 : period + TimeOf(zone, "eventEnd", call.now) - ZonePeriod(call, zone)) {}

int64_t Ranking::Add(int64_t uid, int64_t points, int64_t bonus) const {
  // The database returns the new total, and taking off the gain gives the one before: 110 - 20 =
  // 90, or 0 for a first entry. The bonus is replaced, not added up.
  return _call.database.Number(
             "INSERT INTO scores VALUES (?, ?, ?, ?, ?) "
             "ON CONFLICT DO UPDATE SET points = points + excluded.points, bonus = excluded.bonus RETURNING "
             "points",
             {_zoneId, _period, uid, points, bonus}) -
         points;
}

std::vector<Database::Row> Ranking::Ask(const std::string& question,
                                        const std::vector<Database::Value>& values) const {
  // Stops at the end of the period, so that the sample scores of a past one stand still. Before
  // its start, or with no end, it is 0 and they have no points.
  const int64_t seconds = std::max<int64_t>(std::min(_call.now, _end) - _period, 0);
  // The order is that of the question marks: three for the board, then those of the question. A
  // uid both stored and among the sample players would appear twice, as UNION ALL drops nothing.
  std::vector<Database::Value> all = {_zoneId, _period, SampleScores(_call, _zoneId, _period, seconds)};
  all.insert(all.end(), values.begin(), values.end());
  return _call.database.Run(
      "WITH board (uid, points, bonus) AS ("
      "SELECT uid, points, bonus FROM scores WHERE zone = ? AND period = ? UNION ALL "
      "SELECT value ->> 0, value ->> 1, value ->> 2 FROM json_each(?)) " +
          question,
      all);
}

int64_t Ranking::_RankOf(int64_t points) const {
  // Points of 50, 40, 40 and 30 get the ranks 1, 2, 2 and 4.
  return 1 + ToNumber(Ask("SELECT count(*) FROM board WHERE points > ?", {points})[0][0]);
}

std::optional<Ranking::Row> Ranking::Own() const {
  const auto found =
      _call.database.Run("SELECT points, bonus FROM scores WHERE zone = ? AND period = ? AND uid = ?",
                         {_zoneId, _period, _call.uid});
  // Tells a player without an entry from one with a low rank; callers choose what to show.
  if (found.empty()) return std::nullopt;
  const int64_t points = ToNumber(found[0][0]);
  return Row{_RankOf(points), _call.uid, points, ToNumber(found[0][1])};
}

std::vector<Ranking::Row> Ranking::Rows(int64_t first, int64_t count) const {
  std::vector<Row> rows;
  for (const Database::Row& found :
       Ask("SELECT uid, points, bonus FROM board ORDER BY points DESC, uid LIMIT ? OFFSET ?",
           {count, first})) {
    const int64_t points = ToNumber(found[1]);
    // The first row may belong to a tie that began before this page, so its rank is asked for;
    // later ones follow from the row above or from their place. Starting at place 2 of 50, 40, 40,
    // 30, the ranks are 2 and 2 + 1 + 1 = 4.
    const int64_t rank = rows.empty()                   ? _RankOf(points)
                         : rows.back().points == points ? rows.back().rank
                                                        : first + std::ssize(rows) + 1;
    rows.push_back({rank, ToNumber(found[0]), points, ToNumber(found[2])});
  }
  return rows;
}

std::vector<Ranking::Row> Ranking::Around(const Row& row, int64_t eachSide) const {
  const int64_t equalBefore =
      ToNumber(Ask("SELECT count(*) FROM board WHERE points = ? AND uid < ?", {row.points, row.uid})[0][0]);
  // The place counts from 0 and sets tied players apart: the second 40 above has rank 2 and one
  // equal before it, so place 2. Near the top the upper side is cut short and the lower keeps its
  // full length: with 10 each side, it asks for 13 rows from 0.
  const int64_t place = row.rank - 1 + equalBefore, first = std::max<int64_t>(place - eachSide, 0);
  return Rows(first, place + eachSide + 1 - first);
}

std::string Ranking::RecordOf(const Row& row, bool withUid) const {
  // Reading each card whole would be most of a list's work.
  const auto name = _call.database.Run("SELECT card ->> 'name' FROM publicCards WHERE uid = ?", {row.uid});
  // A player without a public card is listed with an empty name.
  std::vector<Field> fields = {row.rank, name.empty() ? "" : name[0][0], DecimalText(row.bonus, 2),
                               row.points};
  if (withUid) fields.insert(fields.begin() + 1, row.uid);
  return Record(fields);
}

const Fields* ShownZone(const Call& call, ZoneType type) {
  for (const Fields& zone : call.master.Rows("zones")) {
    // Goes by the time the zone is on display, not by that of its event. Of several open zones the
    // first in the table counts.
    if (TypeOf(zone) == type && IsOpen(zone, call.now, "displayTime", "end")) return &zone;
  }
  return nullptr;
}

Json Standing(Call& call, ZoneType type) {
  const Fields* zone = ShownZone(call, type);
  // Without a zone or points, an empty row stands in, so the reply has the same members in each
  // case.
  const Ranking::Row own = (zone ? Ranking(call, *zone).Own() : std::nullopt).value_or(Ranking::Row());
  return {{"userRank", Field(own.rank)},
          {"userScore", Field(own.points)},
          {"raiseScore", call.settings.Text("ranking.raiseScore")},
          {"dropScore", call.settings.Text("ranking.dropScore")}};
}

}  // namespace services
