// Going on after the team has fallen. A game that was killed asks again, and mustn't pay twice.
#include "battle/Battles.h"
#include "growth/Growth.h"

namespace services {
namespace {

// A revival names no battle. That the game was killed before it could use one shows only in a login right
// after it. It is owed in the battle or the raising run in which it was paid.
struct Revival {
  static constexpr const char* storedAs = "revival";

  enum class State { None, JustGiven, Owed };
  State state = State::None;
  std::string battle;  // its hash, and behind it that of the run
  STORED(state, battle)
};

void Revive(Call& call) {
  Revival& last = call.player().Own<Revival>();
  std::optional<Battle>& open = call.player().Own<Battles>().open;
  const std::string battle = (open ? open->hash : "") + OpenRunOf(call.player());
  if (last.state != Revival::State::Owed || last.battle != battle)
    Charge(call.player(), {Reward::Diamonds, call.settings.Number("revivalPrice")});
  last = {Revival::State::JustGiven, battle};
  if (open) ++open->revivals;
  call.ReplyUser();
  call.reply["data"]["valid"] = Field(true);
}

void OnRequest(Call& call) {
  Revival::State& state = call.player().Own<Revival>().state;
  if (state != Revival::State::JustGiven) return;
  state = call.path == "user/login" ? Revival::State::Owed : Revival::State::None;
}

using enum Account;
constexpr const char* retry = "zoneId:int floorId:int floorHash:text retryCount:int totalRounds:int";

const AddFeature revivingFeature({
    .name = "reviving",
    .endpoints =
        {
            {"pvp/retry", First, retry, PayRetry},
            {"dungeon/retry", First, retry, PayRetry},
            {"pvp/revival", First, "", Revive},
        },
    .onRequest = OnRequest,
});

}  // namespace

void PayRetry(Call& call) {
  Battle& battle = call.player().Own<Battles>().Asked(call);
  if (battle.paidRetries.insert(call.parameters.Number("retryCount")).second) {
    Charge(call.player(), {Reward::Diamonds, call.settings.Number("settings.diamondFloorRetry")});
  }
  call.ReplyUser();
}

}  // namespace services
