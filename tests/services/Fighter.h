/*
 * Gives the tests of zones and battles a player who remembers the battle it is in, and a server
 * whose clock the test controls. Enter keeps the stage and the floor hash of an accepted entry,
 * and the requests that follow a battle send them back, so a successful Enter has to come first.
 * FighterTest owns the server; Join adds players to it and Wait moves its time on.
 */
#pragma once

#include <gtest/gtest.h>

#include <sstream>

#include "services/GameClient.h"

// What the tests of zones and battles share.
namespace fighting {

using Json = GameClient::Json;
using Parameters = GameClient::Parameters;

constexpr const char* tuesday = "1699930000";  // at noon; the event ends on Sunday morning
constexpr const char* team = "1,1001,1005";

// The road is the first part of the request's path, as in "mainline/enter"; zone and floor are ids
// in the text form in which they are sent.
struct Stage {
  std::string road, zone, floor;
};
const Stage mainLine{"mainline", "101", "1011"}, story{"mainline", "101", "1021"},
    daily{"pvp", "201", "2011"}, forCoins{"pvp", "201", "2014"}, event{"pvp", "301", "3011"},
    normal{"pvp", "401", "4011"}, hell{"pvp", "601", "6011"}, dungeon{"dungeon", "701", "7011"};

constexpr int64_t fightOfBoss = 60;  // seconds; in less, nobody can fell one

// Works on a copy, so the shared stages stay as they are. Beside(mainLine, 1012) keeps road and
// zone and changes the floor alone.
inline Stage Beside(Stage stage, int floor) {
  stage.floor = std::to_string(floor);
  return stage;
}

// The server sends its numbers as text. Anything that isn't a text, or doesn't start with a
// number, throws and fails the test.
inline int64_t Number(const Json& text) {
  return std::stoll(text.get<std::string>());
}
inline std::vector<std::string> FieldsOf(const Json& record) {
  // The added "|" keeps an empty last field, which getline would drop: "a|" gives "a" and "". An
  // empty record gives one empty field, so the first can be read without a check.
  std::istringstream text(record.get<std::string>() + "|");
  std::vector<std::string> fields;
  for (std::string field; std::getline(text, field, '|');) fields.push_back(field);
  return fields;
}
// The floors' ids, with a "+" for a cleared one.
inline std::string Marks(const Json& floors) {
  std::string marks;
  for (const Json& floor : floors) {
    // With 1011 cleared and 1012 open this gives "1011+ 1012". The mark is the twelfth field, so a
    // record needs at least that many.
    marks += (marks.empty() ? "" : " ") + FieldsOf(floor)[0] + (FieldsOf(floor)[11] == "1" ? "+" : "");
  }
  return marks;
}

// Two waves, of which the first is won before the enemy moves: 2 skills, 1 combo of ten, 20 combos in 3
// turns.
const std::string fought =
    R"({"remainingTime":"12.5","countOfDeadCharacter":"0","totalRetryCount":"0","waves":[)"
    R"("1|1|0|1520.5|12|131|28|0","2|2|689|0|0|0|20|0","2|3|1|300|3|0|25|0",)"
    R"("2|4|2|900|5|105|22|0"]})";

// A player who can send every request about a battle.
struct Fighter : GameClient {
  using GameClient::GameClient;

  Json Enter(const Stage& where, const std::string& cards = team, const std::string& helper = "0") {
    Parameters parameters = {{"floorId", where.floor}, {"zoneId", where.zone}, {"team", cards}};
    if (where.road != "dungeon") parameters.emplace_back("helperUid", helper);
    Json reply = AccountCall(where.road + "/enter", parameters);
    // A refused entry changes nothing here: the fighter still holds the stage and hash of the
    // battle before.
    if (Respond(reply) == 1) {
      stage = where;
      hash = reply["data"]["floorHash"];
    }
    return reply;
  }
  Json Complete(const std::string& statistics = fought) {
    return AccountCall(stage.road + "/complete", {{"floorId", stage.floor},
                                                  {"zoneId", stage.zone},
                                                  {"floorHash", hash},
                                                  {"endWave", "0"},
                                                  {"battleStat", statistics}});
  }
  // A refused entry is noted as a failure, but Complete is still sent, with whatever stage and
  // hash were held before.
  Json Win(const Stage& where) {
    EXPECT_EQ(Respond(Enter(where)), 1) << where.floor;
    return Complete();
  }
  Json LeaveBoss(int64_t hp) {
    return About("pvp/update_hell", {{"battleStat", fought}, {"bossRemainingHp", std::to_string(hp)}});
  }
  // On the main line this request goes out without a zoneId; on the other roads About adds it.
  Json Fail() {
    if (stage.road != "mainline") return About(stage.road + "/fail");
    return AccountCall("mainline/fail", {{"floorId", stage.floor}, {"floorHash", hash}});
  }
  Json Retry(int count) {
    return About(stage.road + "/retry", {{"retryCount", std::to_string(count)}, {"totalRounds", "9"}});
  }
  // The battle's three parameters go in front. Make lets a later value replace an earlier one of
  // the same name, so a test can pass its own floorHash in more.
  Json About(const std::string& path, Parameters more = {}) {
    more.insert(more.begin(), {{"zoneId", stage.zone}, {"floorId", stage.floor}, {"floorHash", hash}});
    return AccountCall(path, more);
  }
  Json StartDungeon(const char* difficulty = "1") {
    return AccountCall("dungeon/start", {{"zoneId", dungeon.zone}, {"difficulty", difficulty}});
  }
  Json Login() { return LastCall("user/login"); }
  // Asks the server anew on each call, so it shows the state after whatever was done last.
  int64_t Has(const char* member) { return Number(AccountCall("user/portfolio")["user"][member]); }

  Stage stage;
  std::string hash;
};

// A server on a Tuesday, and its players.
class FighterTest : public testing::Test {
 protected:
  // The server takes the whole shift, not the step: two calls of Wait(60) send 60 and then 120.
  void Wait(int64_t seconds) { server.Set("clockShift", std::to_string(_shift += seconds)); }
  Fighter Join(const std::string& device = "first") {
    Fighter fighter(server, device);
    fighter.RegisterAndLogin("ルル");
    return fighter;
  }

  // GoogleTest builds the fixture anew for each test, so each has a server of its own that starts
  // at the same time and with the same seed.
  ServerProcess server{{}, {"--set", std::string("clock=") + tuesday, "--set", "seed=1"}};

 private:
  int64_t _shift = 0;
};

}  // namespace fighting
