// The small parts of a shared battle, each by itself.

#include <gmock/gmock.h>

#include <cmath>

#include "multiplayer/battle/MPDisconnectCounter.h"
#include "multiplayer/battle/Snapshots.h"
#include "multiplayer/battle/TurnActions.h"
#include "multiplayer/lobby/MPPlayer.h"
#include "support/Drive.h"

using namespace MPGame;
using testing::ElementsAre;

namespace {

PlayerPtr Somebody(const std::string& pid, bool isMaster = false) {
  MPPlayerParams params;
  params.pid = pid;
  params.isMaster = isMaster;
  return std::make_shared<MPPlayer>(params);
}

// Lends itself to the counter as owner of its coroutines and as its listener, and writes down what
// it hears with the second at which it hears it. drive stands before counter, so it is built first
// and outlives it.
struct Waiter : engine::Owner, IMPDisconnectListener {
  Waiter() {
    counter.SetCoroutineHelper(this);
    counter.AddListener(this);
  }
  void OnPlayerReconnected(const PlayerPtr& player) override { _Note(player->pid() + " is back"); }
  void OnPlayerIsConfirmDisconnected(const PlayerPtr& player) override { _Note(player->pid() + " is gone"); }
  void _Note(const std::string& what) {
    heard.push_back(what + " at " + std::to_string(std::lround(drive.clock.seconds)));
  }

  Drive drive{{.draws = false}};
  MPDisconnectCounter counter;
  std::vector<std::string> heard;
};

GP::SyncData Record(std::initializer_list<int32_t> name, std::initializer_list<float> values) {
  GP::SyncData record;
  for (int32_t number : name) record.SetIntData(number);
  for (float value : values) record.SetLongData(value);
  return record;
}

}  // namespace

// At 19 late is reported again, as a new object with the same pid, and his count still runs from
// 0: he is gone at 20, not at 39. Stopping somebody who wasn't awaited brings no notice.
TEST(DisconnectCounter, AwaitsAPlayerTwentySecondsAndTheMasterThirty) {
  Waiter waiter;
  MPDisconnectCounter& counter = waiter.counter;
  for (const PlayerPtr& player : {Somebody("master", true), Somebody("late"), Somebody("punctual")})
    counter.StartDisconnectCountDown(player);
  waiter.drive.Run(19);
  counter.StartDisconnectCountDown(Somebody("late"));
  counter.StopDisconnectCountDown(Somebody("punctual"));
  counter.StopDisconnectCountDown(Somebody("who never left"));
  EXPECT_EQ(counter.GetCountDownPlayerCountExcept("late"), 1);
  waiter.drive.Run(12);

  // The 2000 milliseconds are for guests, so late, awaited from 31, is gone at 33. The 0 doesn't
  // send the master away at once: he is still awaited at 34, when Clear drops him without a
  // notice.
  counter.SetCustomCountDownDuration(0, 2000);
  counter.StartDisconnectCountDown(Somebody("master", true));
  counter.StartDisconnectCountDown(Somebody("late"));
  waiter.drive.Run(3);
  counter.Clear();
  waiter.drive.Run(30);
  EXPECT_THAT(waiter.heard, ElementsAre("punctual is back at 19", "late is gone at 20",
                                        "master is gone at 30", "late is gone at 33"));
}

TEST(TurnActions, EachIsTakenOnceAndOnlyInItsOrder) {
  // A letter for the action, and then the shots before it.
  auto taken = [](std::initializer_list<std::string> arrivals) {
    TurnActions actions;
    std::string all;
    for (const std::string& name : arrivals) {
      // The letter's place in the string is the action's number: S is 0, T is 4, and ? gives 5,
      // which is refused. The digit fills both skillIndex and shotNumber.
      const auto action = static_cast<int32_t>(std::string_view("SKRFT?").find(name[0]));
      if (actions.Take({.action = action, .skillIndex = name[1] - '0', .shotNumber = name[1] - '0'}))
        all += name;
    }
    return all;
  };
  EXPECT_EQ(taken({"S0", "S0", "S1", "S0", "S1"}), "S0S1");
  // S1 and K2 come too early and are refused, not kept for later: they count when they arrive
  // again after S0. The last K2 is a repeat.
  EXPECT_EQ(taken({"S1", "K2", "S0", "S1", "K2", "K2"}), "S0S1K2");
  EXPECT_EQ(taken({"T9", "F0", "F0", "S0", "T9", "T9"}), "F0T9");
  EXPECT_EQ(taken({"?0", "R0", "S0"}), "R0");
}

TEST(Snapshots, AFollowerKeepsItsFractionsWhereTheWholePartIsTheMasters) {
  GP::SyncDatas ofMaster, own, agreed;
  // 2 takes 2.5 and -2 takes -2.5, since the whole part is cut towards zero; 7 against 6.5 stays
  // 7. In the last list records are matched by their whole numbers, not by their place: own's
  // first belongs to the master's second.
  ofMaster.characterData = {
      {50, 0, -1, 0, {Record({}, {2, -2, 7})}, {}, {Record({1, 0, 2, 0}, {3}), Record({9, 0, 2, 0}, {4})}}};
  own.characterData = {{40, 0, 0, 0, {Record({}, {2.5f, -2.5f, 6.5f})}, {}, {Record({9, 0, 2, 0}, {4.25f})}}};
  agreed.characterData = {{50,
                           0,
                           -1,
                           0,
                           {Record({}, {2.5f, -2.5f, 7})},
                           {},
                           {Record({1, 0, 2, 0}, {3}), Record({9, 0, 2, 0}, {4.25f})}}};
  EXPECT_EQ(Snapshots::WithOwnFractions(ofMaster, own), agreed);
}
