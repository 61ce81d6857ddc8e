// The days on which a player logs in, and the presents for them.
#include "core/Calendar.h"
#include "missions/Deeds.h"
#include "rewards/Rewards.h"

namespace services {
namespace {

// How far a player has come in a calendar that ends.
struct Progress {
  int64_t id = 0;  // of its row; 0 before the first
  int64_t steps = 0;
  int64_t day = 0;  // of the last step
  STORED(id, steps, day)
};

struct LoginDays {
  static constexpr const char* storedAs = "loginDays";

  int64_t last = 0;
  Progress event, comeback;
  STORED(last, event, comeback)
};

// The days of a table's row, whose cells read "id,reward".
class Days {
 public:
  explicit Days(const Fields& row) {
    constexpr size_t most = 16;  // what the game's calendar shows
    for (const auto& [column, cell] : row) {
      if (!column.starts_with("day") || cell.empty() || _ids.size() == most) continue;
      _ids.push_back(cell.substr(0, cell.find(',')));
      _rewards.push_back(cell.substr(cell.find(',') + 1));
    }
  }
  int64_t Count() const { return std::ssize(_ids); }

  // Names today's step, from 1, and lists those that the player has seen. Today's is new to him while it is
  // handed out, and during the tutorial, which comes before all calendars.
  void Tell(Call& call, Json& data, const std::string& kind, int64_t step, bool handsOut) const {
    const auto today = static_cast<size_t>(step - 1);
    const bool isNew = handsOut || !call.player().user.Number("tutorialFinished");
    data["current" + kind + "LoginReward"] = _ids[today];
    data["claimed" + kind + "LoginRewards"] = std::vector(_ids.begin(), _ids.begin() + step - isNew);
    if (handsOut) Receive(call, call.player(), ReadReward(_rewards[today]));
  }

 private:
  std::vector<std::string> _ids, _rewards;
};

// Returns whether this is the day's first login.
bool CountDay(Call& call) {
  Player& player = call.player();
  const int64_t today = DayOf(call.now);
  const int64_t last = std::exchange(player.Own<LoginDays>().last, today);
  if (today <= last) return false;  // after a clock that was ahead, the day has been counted
  if (today != last + 1) player.portfolio.Set("continuousLogin", 0);
  player.portfolio.Raise("continuousLogin", 1);
  player.portfolio.Raise("loginDays", 1);
  CountDeed(call, player, Deed::LoggedIn);
  return true;
}

// It goes round and round.
void GiveDailyPresent(Call& call, bool isFirst, Json& data) {
  const std::vector<Fields>& rows = call.master.Rows("dailyLoginReward");
  const Days days(rows.empty() ? Fields() : rows[0]);
  const bool runs = days.Count() > 0;
  data["dailyLoginReward"] = runs ? RowRecord(rows[0], call.now) : "";
  if (!runs) return;
  const int64_t step = (call.player().portfolio.Number("loginDays") - 1) % days.Count() + 1;
  days.Tell(call, data, "Daily", step, isFirst);
}

// A step on each day with a login. Returns the calendar's text: empty unless the player has taken one today.
std::string Advance(Call& call, const Fields& row, Progress& progress, const std::string& kind, bool isFirst,
                    Json& data) {
  const Days days(row);
  const int64_t today = DayOf(call.now);
  const bool handsOut = isFirst && progress.steps < days.Count();
  if (handsOut) progress = {progress.id, progress.steps + 1, today};
  if (progress.day != today || progress.steps > days.Count()) return "";
  days.Tell(call, data, kind, progress.steps, handsOut);
  return RowRecord(row, call.now);
}

std::string GiveEventPresent(Call& call, bool isFirst, Json& data) {
  if (call.settings.Number("loginBonus.event") == 0) return "";
  Progress& progress = call.player().Own<LoginDays>().event;
  for (const Fields& row : call.master.Rows("eventLoginReward")) {
    if (!IsOpen(row, call.now, "#startTime", "#endTime")) continue;
    if (progress.id != row.Number("#id")) progress = {.id = row.Number("#id")};
    return Advance(call, row, progress, "Event", isFirst, data);
  }
  return "";
}

std::string GiveComebackPresent(Call& call, bool isFirst, int64_t daysAway, Json& data) {
  const std::vector<Fields>& rows = call.master.Rows("reverseLoginReward");
  Progress& progress = call.player().Own<LoginDays>().comeback;
  if (daysAway >= call.settings.Number("loginBonus.daysAway")) progress = {.id = 1};
  return rows.empty() || progress.id == 0 ? "" : Advance(call, rows[0], progress, "Reverse", isFirst, data);
}

void OnFullLogin(Call& call, Json& data) {
  const int64_t last = call.player().Own<LoginDays>().last;
  const bool isFirst = CountDay(call);
  data["dailyFirstLogin"] = Field(isFirst);
  data["claimedDailyLoginRewards"] = Json::array();
  data["claimedEventLoginRewards"] = Json::array();
  data["claimedReverseLoginRewards"] = Json::array();
  GiveDailyPresent(call, isFirst, data);
  const std::string event = GiveEventPresent(call, isFirst, data);
  const std::string comeback =
      GiveComebackPresent(call, isFirst, last == 0 ? 0 : DayOf(call.now) - last, data);
  data["eventLoginReward"] = event;
  data["reverseLoginReward"] = comeback;
}

const AddFeature loginBonusesFeature({
    .name = "login bonuses",
    .steps = {{300, R"(
      UPDATE accounts SET player = json_set(json_remove(player, '$.lastDay'),
        '$.loginDays', json_object('last', player ->> 'lastDay')))"}},
    .onFullLogin = OnFullLogin,
});

}  // namespace
}  // namespace services
