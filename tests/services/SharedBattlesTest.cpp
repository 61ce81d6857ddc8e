/*
 * Plays shared battles against a server, with one set of test clients speaking for the game
 * accounts and another for the room. The constructor seats four players in a room over their
 * links, and the battle calls then go over HTTP, so who may enter, finish, retry or fail depends
 * on both channels. Enter must succeed before Complete, because it leaves the stage and floor hash
 * in the players from which Complete builds its report. Rewards are judged by balances taken
 * before and after a step, and by what an update then tells each seat.
 */
#include <gmock/gmock.h>

#include <deque>

#include "services/Fighter.h"
#include "services/RelayPeer.h"

namespace {

using namespace fighting;
using testing::Contains;
using testing::StartsWith;

// Four players in a room, of whom the first is its master, and one who is in none.
class SharedBattlesTest : public FighterTest {
 protected:
  SharedBattlesTest() {
    server.Set("user.diamond", "50");
    // The order gives the seats their numbers: 0 is the master and 4 the outsider, who gets no
    // link here.
    for (const char* device : {"master", "second", "third", "fourth", "outsider"})
      players.push_back(Join(device));
    // The room has to exist before seats 1 to 3 ask to join it.
    links.emplace_back(players[0]).Asks(wire::Create("room"));
    for (int seat = 1; seat < 4; ++seat) links.emplace_back(players[seat]).Asks(wire::Join("room"));
  }

  Fighter& Master() { return players[0]; }
  // Each seat's uid with one of the texts.
  std::string Slots(const std::array<int, 3>& seats, const std::array<std::string, 3>& texts) const {
    // Seats {0, 1, 0} with texts {"1", "1", "1001"} give "uid0,1|uid1,1|uid0,1001": a seat named
    // twice fills two slots.
    std::string slots;
    for (size_t i = 0; i < seats.size(); ++i)
      slots += (i ? "|" : "") + players[seats[i]].uid + "," + texts[i];
    return slots;
  }
  // Worked out at each call from the session the player then holds, so a text built earlier does
  // not follow a new session.
  std::string Id(int seat) const { return Md5(players[seat].session.substr(0, 8) + "-hoot"); }
  std::string Info(const std::array<int, 3>& seats = {0, 1, 2}) const {
    return Slots(seats, {Id(seats[0]), Id(seats[1]), Id(seats[2])});
  }
  std::string Heroes(const std::array<int, 3>& seats = {0, 1, 2}) const {
    return Slots(seats, {"1", "1", "1"});
  }

  // The master is the caller, whatever the info says. A refused entry returns before the loop, so
  // the players keep the stage and hash of their former battle. After an accepted one even the
  // outsider holds the hash, so a refusal of his or a guest's report is not due to a wrong hash.
  Json Enter(const Stage& stage, const std::string& info, const std::string& cards) {
    Json reply = Master().AccountCall(
        stage.road + "/multiplay_enter",
        {{"floorId", stage.floor}, {"zoneId", stage.zone}, {"playerInfo", info}, {"team", cards}});
    if (Respond(reply) != 1) return reply;
    for (Fighter& player : players) {
      player.stage = stage;
      player.hash = reply["data"]["floorHash"];
    }
    return reply;
  }
  Json Enter(const Stage& stage) { return Enter(stage, Info(), Heroes()); }
  // Stage and hash are the caller's own, while the info names seats 0, 1 and 2 whoever calls. The
  // uid in gone marks a player who dropped out; empty means that none did.
  Json Complete(Fighter& caller, const std::string& gone = "", const std::string& statistics = fought) {
    return caller.AccountCall(caller.stage.road + "/multiplay_complete", {{"floorId", caller.stage.floor},
                                                                          {"zoneId", caller.stage.zone},
                                                                          {"floorHash", caller.hash},
                                                                          {"endWave", "0"},
                                                                          {"playerInfo", Info()},
                                                                          {"disconnectedPlayer", gone},
                                                                          {"battleStat", statistics}});
  }
  Json Update(int seat) { return players[seat].AccountCall(Master().stage.road + "/multiplay_update"); }
  // What each has more of afterwards.
  std::vector<int64_t> Gains(const char* member, const std::function<void()>& step) {
    std::vector<int64_t> gains;
    // Starting from the negated balance leaves the difference once the later one is added: 100
    // before and 90 after give -100 + 90 = -10.
    for (Fighter& player : players) gains.push_back(-player.Has(member));
    step();
    for (size_t seat = 0; seat < players.size(); ++seat) gains[seat] += players[seat].Has(member);
    return gains;
  }

  // A deque leaves its elements in place when it grows at the end, so references to players and
  // links outlast later additions. The links are declared last and therefore destroyed before the
  // players they were made from.
  std::deque<Fighter> players;
  std::deque<RelayPeer> links;
};

TEST_F(SharedBattlesTest, ATeamIsOfThoseInTheRoomWithTheirOwnCards) {
  const struct {
    const char* what;
    std::string info, cards;
    // Cases that name no subcode expect this refusal; -1 is expected where the team is accepted.
    int subcode = 802;
  } cases[] = {
      {"three heroes", Info(), Heroes(), -1},
      {"two heroes and the master's tutor", Info({0, 1, 0}), Slots({0, 1, 0}, {"1", "1", "1001"}), -1},
      {"another's session", Slots({0, 1, 2}, {Id(0), Id(2), Id(2)}), Heroes()},
      {"somebody outside the room", Info({0, 1, 4}), Heroes({0, 1, 4})},
      {"another master", Info({1, 0, 2}), Heroes({1, 0, 2})},
      {"a hero that is not owned", Info(), Slots({0, 1, 2}, {"1", "2", "1"})},
      {"a tutor that is not owned", Info({0, 1, 0}), Slots({0, 1, 0}, {"1", "1", "1002"})},
      {"a card under another's name", Info(), Heroes({0, 1, 3})},
      {"a hero twice", Info({0, 1, 0}), Heroes({0, 1, 0})},
      {"nobody", "", ""},
  };
  // Only the master pays stamina for the shared entry, ten here; his guests play for nothing.
  EXPECT_THAT(Gains("currentStamina", [&] { Enter(hell); }), testing::ElementsAre(-10, 0, 0, 0, 0));
  for (const auto& test : cases)
    EXPECT_EQ(Subcode(Enter(daily, test.info, test.cards)), test.subcode) << test.what;
}

TEST_F(SharedBattlesTest, ARoomHasItsOwnTurnsAndFactorsWhereATableTellsThem) {
  auto floorOf = [](const Json& reply) { return FieldsOf(reply["data"]["floor"]); };
  // Positions in the split floor text, counted from zero.
  constexpr size_t Factors = 13, Turns = 18, MostTurns = 23;
  // Master().Enter is the battle alone and the fixture's Enter the shared one. The declarators are
  // initialised from left to right, so the one alone comes first.
  const std::vector<std::string> alone = floorOf(Master().Enter(daily)), together = floorOf(Enter(daily));
  EXPECT_LT(std::stod(together[Factors]), std::stod(alone[Factors]));
  EXPECT_GT(std::stoi(together[Turns]), std::stoi(alone[Turns]));
  EXPECT_EQ(together[MostTurns], together[Turns]);
  // The event floor must agree in every field, unlike the daily one above.
  EXPECT_EQ(floorOf(Enter(event)), floorOf(Master().Enter(event)));
}

TEST_F(SharedBattlesTest, AllTurnsOfARoomCountForItsScoreAndNoneMoreAlone) {
  std::string countless = R"({"remainingTime":"999","waves":["1|1|0|9|999|131|9|0")";
  for (int line = 1; line < 99; ++line) countless += R"(,"1|1|0|9|999|131|9|0")";
  countless += "]}";
  constexpr size_t SkillUses = 3, TurnsLeft = 9, MostTurns = 23;
  const auto counted = [&](const Json& victory) {
    const std::vector<std::string> score = FieldsOf(victory["data"]["totalScore"]);
    return std::pair(score.at(SkillUses), score.at(TurnsLeft));
  };
  // Each battle is finished before the next one is entered, and its limit is read from its own
  // entry, since a room's limit can differ from that of a player alone.
  for (const Stage& stage : {daily, normal, event}) {
    SCOPED_TRACE(stage.floor);
    const std::string together = FieldsOf(Enter(stage)["data"]["floor"]).at(MostTurns);
    EXPECT_EQ(counted(Complete(Master(), "", countless)), std::pair(together, together));
    const std::string alone = FieldsOf(Master().Enter(stage)["data"]["floor"]).at(MostTurns);
    EXPECT_EQ(counted(Master().Complete(countless)), std::pair(alone, alone));
  }
}

TEST_F(SharedBattlesTest, TheMastersWinRewardsOnceAllWhoStayedAndClearsTheFloorForHimAlone) {
  EXPECT_FALSE(players[1].AccountCall("pvp/multiplay_update")["data"].contains("rewardBoxes"));
  ASSERT_EQ(Respond(Enter(daily)), 1);
  EXPECT_EQ(Subcode(Complete(players[1])), 805);
  Json report;
  // The first report names seat 2 as gone, which costs him his share.
  const std::vector<int64_t> coins = Gains("coin", [&] { report = Complete(Master(), players[2].uid); });
  // The second report names nobody as gone, yet it succeeds without paying again, and seat 2 still
  // gets nothing. Asking for updates pays nothing either.
  EXPECT_THAT(Gains("coin",
                    [&] {
                      EXPECT_EQ(Respond(Complete(Master())), 1);
                      for (int seat = 0; seat < 5; ++seat) EXPECT_EQ(Respond(Update(seat)), 1);
                    }),
              testing::Each(0));
  EXPECT_EQ(Update(0)["data"]["rewardBoxes"], report["data"]["rewardBoxes"]);
  for (int seat = 0; seat < 5; ++seat) {
    SCOPED_TRACE(seat);
    // Seat 2 was reported gone and seat 4 is outside the room. Seat 3 wins although he is not in
    // the team of seats 0 to 2: being in the room is enough.
    const bool hasWon = seat != 2 && seat != 4;
    Fighter& player = players[seat];
    EXPECT_EQ(coins[seat] > 0, hasWon);
    EXPECT_EQ(Update(seat)["data"].contains("rewardBoxes"), hasWon);
    EXPECT_EQ(player.AccountCall("user/portfolio")["data"]["multiplayCount"], hasWon ? "1" : "0");
    EXPECT_THAT(player.AccountCall("mission/list")["missions"].get<std::vector<std::string>>(),
                Contains(StartsWith(hasWon ? "102|1|1|" : "102|1|0|")));
    // Seats 1 and 3 won as well, but only the master's floors show the mark.
    EXPECT_EQ(Marks(player.Login()["data"]["floors"]).find("2011+") != std::string::npos, seat == 0);
  }
}

TEST_F(SharedBattlesTest, NobodyTakesTheOthersSpoilsByABattleOfHisOwn) {
  ASSERT_EQ(Respond(Enter(daily)), 1);
  // The caller puts himself first, as a master would, with two others of the room behind him.
  const auto enterAs = [&](int seat) {
    return Subcode(players[seat].AccountCall("pvp/multiplay_enter", {{"floorId", daily.floor},
                                                                     {"zoneId", daily.zone},
                                                                     {"playerInfo", Info({seat, 2, 3})},
                                                                     {"team", Heroes({seat, 2, 3})}}));
  };
  EXPECT_EQ(enterAs(1), 802) << "the room has a master";

  // The master loses his link, and is in another's battle before he reports his own.
  links[0].Asks(wire::Leave);
  // This becomes links[4]. The other room must be created before the former master can join it.
  links.emplace_back(players[4]).Asks(wire::Create("other"));
  links[0].Asks(wire::Join("other"));
  // Called directly instead of through Enter, which would overwrite the hash of the first battle
  // that the master reports below.
  EXPECT_EQ(Respond(players[4].AccountCall("pvp/multiplay_enter",
                                           {{"floorId", daily.floor},
                                            {"zoneId", daily.zone},
                                            {"playerInfo", Info({4, 0, 4})},
                                            {"team", Slots({4, 0, 4}, {"1", "1", "1001"})}})),
            1);
  const std::vector<int64_t> coins = Gains("coin", [&] { EXPECT_EQ(Respond(Complete(Master())), 1); });
  for (int seat = 0; seat < 4; ++seat) EXPECT_GT(coins[seat], 0) << seat;
  for (int seat = 1; seat < 4; ++seat) EXPECT_TRUE(Update(seat)["data"].contains("rewardBoxes")) << seat;
}

TEST_F(SharedBattlesTest, OnlyTheMasterRetriesAndFailsAndALossGivesNothing) {
  // This win leaves reward boxes to be told, so that the last check of the loop can show that a
  // later loss removes them.
  Enter(daily);
  ASSERT_EQ(Respond(Complete(Master())), 1);
  Master().StartDungeon();
  for (const Stage& stage : {normal, dungeon}) {
    SCOPED_TRACE(stage.road);
    ASSERT_EQ(Respond(Enter(stage)), 1);
    GameClient::Parameters battle = {{"floorId", stage.floor}, {"floorHash", Master().hash}};
    // A dungeon's calls carry the zone too, put in front of the floor.
    if (stage.road == "dungeon") battle.emplace(battle.begin(), "zoneId", stage.zone);
    GameClient::Parameters firstRetry = battle;
    firstRetry.insert(firstRetry.end(), {{"retryCount", "0"}, {"totalRounds", "9"}});
    const std::string retry = stage.road + "/multiplay_retry", fail = stage.road + "/multiplay_fail";
    const std::vector<int64_t> diamonds = Gains("diamond", [&] {
      EXPECT_EQ(Subcode(players[1].AccountCall(retry, firstRetry)), 805);
      EXPECT_EQ(Subcode(players[1].AccountCall(fail, battle)), 805);
      // Both asks carry retryCount 0, so the second counts as a repeat and the two cost one
      // diamond together.
      for (int ask = 0; ask < 2; ++ask)  // the first answer was lost
        EXPECT_EQ(Respond(Master().AccountCall(retry, firstRetry)), 1);
    });
    EXPECT_THAT(diamonds, testing::ElementsAre(-1, 0, 0, 0, 0));
    EXPECT_EQ(Respond(Master().AccountCall(fail, battle)), 1);
    // Once failed, the battle can't be won any more, even by the master with the right hash.
    EXPECT_EQ(Subcode(Complete(Master())), 805);
    EXPECT_FALSE(Update(1)["data"].contains("rewardBoxes")) << "nor that of the earlier win";
  }
}

}  // namespace
