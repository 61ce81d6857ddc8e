#pragma once

#include "stages/Zones.h"

namespace services {

// The players of one period of one zone, by their points. Equal points share a rank, and who has none has no
// row. The sample players' points aren't stored: they grow with the clock.
class Ranking {
 public:
  struct Row {
    int64_t rank = 0, uid = 0, points = 0;
    int64_t bonus = 0;  // of the team that fought last, in hundredths of a percent
  };

  Ranking(Call& call, const Fields& zone, int64_t period);
  Ranking(Call& call, const Fields& zone) : Ranking(call, zone, ZonePeriod(call, zone)) {}  // as it runs now

  // Gives the player's points before.
  int64_t Add(int64_t uid, int64_t points, int64_t bonus) const;

  std::optional<Row> Own() const;
  std::vector<Row> Rows(int64_t first, int64_t count) const;  // from 0
  std::vector<Row> Around(const Row& row, int64_t eachSide) const;
  int64_t End() const { return _end; }  // 0 for a zone without one

  // As the game reads a row; the list of the top has no uid.
  std::string RecordOf(const Row& row, bool withUid = true) const;
  // A question about the table "board" (uid, points, bonus).
  std::vector<Database::Row> Ask(const std::string& question,
                                 const std::vector<Database::Value>& values) const;

 private:
  int64_t _RankOf(int64_t points) const;

  Call& _call;
  int64_t _zoneId, _period, _end;
};

// The first of its type that the game shows, or none.
const Fields* ShownZone(const Call& call, ZoneType type);
// The record `pvpScore`: where the player stands in the running zone of this type, `Normal` or `Event`.
Json Standing(Call& call, ZoneType type);

}  // namespace services
