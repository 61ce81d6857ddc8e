// The days on which a player logs in, and the presents for them.
#include "core/Calendar.h"
#include "missions/Deeds.h"
#include "rewards/Rewards.h"

namespace services {
namespace {

struct LoginDays {
  static constexpr const char* storedAs = "loginDays";

  int64_t last = 0;
  STORED(last)
};

// Returns whether this is the day's first login.
bool CountDay(Call& call) {
  Player& player = call.player();
  const int64_t today = DayOf(call.now);
  const int64_t last = std::exchange(player.Own<LoginDays>().last, today);
  if (today == last) return false;
  if (today != last + 1) player.portfolio.Set("continuousLogin", 0);
  player.portfolio.Raise("continuousLogin", 1);
  player.portfolio.Raise("loginDays", 1);
  CountDeed(call, player, Deed::LoggedIn);
  return true;
}

// One present for each day with a login, handed out at its first. A cell reads "id,reward".
void GiveDailyPresent(Call& call, bool isFirst, Json& data) {
  std::vector<std::string> ids, rewards;
  for (const auto& [column, cell] : call.master.Rows("dailyLoginReward").at(0)) {
    if (!column.starts_with("day")) continue;
    ids.push_back(cell.substr(0, cell.find(',')));
    rewards.push_back(cell.substr(cell.find(',') + 1));
  }
  const size_t today = (call.player().portfolio.Number("loginDays") - 1) % ids.size();
  data["currentDailyLoginReward"] = ids[today];
  ids.resize(today + !isFirst);
  data["claimedDailyLoginRewards"] = ids;
  if (isFirst) Receive(call, call.player(), ReadReward(rewards[today]));
}

void OnFullLogin(Call& call, Json& data) {
  const bool isFirst = CountDay(call);
  data["dailyFirstLogin"] = Field(isFirst);
  for (const char* calendar : {"dailyLoginReward", "eventLoginReward", "reverseLoginReward"}) {
    const std::vector<Fields>& rows = call.master.Rows(calendar);
    data[calendar] = rows.empty() ? "" : RowRecord(rows[0], call.now);
  }
  GiveDailyPresent(call, isFirst, data);
  PENDING("the event bonus and the comeback bonus");
  data["claimedEventLoginRewards"] = Json::array();
  data["claimedReverseLoginRewards"] = Json::array();
}

const AddFeature feature({
    .name = "login bonuses",
    .steps = {{300, R"(
      UPDATE accounts SET player = json_set(json_remove(player, '$.lastDay'),
        '$.loginDays', json_object('last', player ->> 'lastDay')))"}},
    .onFullLogin = OnFullLogin,
});

}  // namespace
}  // namespace services
