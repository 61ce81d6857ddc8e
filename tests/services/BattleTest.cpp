/*
 * Plays battles against a running server and checks its replies: what an entry costs, what wins,
 * defeats, retries and revivals change, and how scores, bosses and dungeon runs go on. A Fighter
 * keeps the stage and hash of its entry, and its reports carry them, so Enter has to come before
 * Complete, Fail, Retry or LeaveBoss. Server settings made before Join shape the player who joins
 * next, which is why the tests set stamina, coins or cleared floors first.
 */
#include <gmock/gmock.h>

#include "services/Fighter.h"

namespace {

using namespace fighting;
using testing::ElementsAre;
using testing::StartsWith;
using BattleTest = FighterTest;

TEST_F(BattleTest, EnteringTellsTheBattle) {
  Fighter player = Join(), helper = Join("second");
  const Json data = player.Enter(Beside(daily, 2013))["data"];
  EXPECT_THAT(data["floor"], StartsWith("2013|201|2|"));
  EXPECT_EQ(data["teamPower"], "1543,283,284,0,100");
  ASSERT_EQ(data["waveList"].size(), 2u);
  const std::vector<std::string> enemy = FieldsOf(data["waveList"][1]["enemy"][0]);
  ASSERT_EQ(enemy.size(), 14u);
  EXPECT_EQ(enemy[1], "5015");
  // Field 3 is the enemy's full life and field 9 what is left of it. They are equal here but
  // differ for a boss that was hurt in an earlier battle.
  EXPECT_EQ(enemy[3], "800") << "unscaled";
  EXPECT_EQ(enemy[9], "800");
  const Json helped = player.Enter(daily, "1,0,0", helper.uid)["data"];
  EXPECT_EQ(helped["teamPower"], "1165,186,192,0,100");
  EXPECT_NE(helped["floorHash"], data["floorHash"]);
}

TEST_F(BattleTest, EnteringCostsOrIsRefused) {
  // A subcode of -1 means accepted, and each refusal leaves stamina and coins as they were. The
  // login adds 500 coins, so a start of 500 makes 1000, which forCoins takes whole, while 499
  // makes 999 and is refused.
  const struct {
    const char* what;
    Stage stage;
    const char *stamina, *coins, *cards;
    int subcode;
    int staminaLeft, coinsLeft;  // with 500 coins for the login
  } cases[] = {
      {"the usual price", mainLine, "5", "0", team, -1, 0, 500},
      {"too little stamina", mainLine, "4", "0", team, 174, 4, 500},
      {"its own stamina", hell, "12", "0", team, -1, 2, 500},
      {"too little for that", hell, "9", "0", team, 174, 9, 500},
      {"coins alone", forCoins, "0", "500", team, -1, 0, 0},
      {"too few coins", forCoins, "50", "499", team, 802, 50, 999},
      {"a locked floor", Beside(mainLine, 1012), "50", "0", team, 804, 50, 500},
      {"a dungeon that isn't started", dungeon, "50", "0", team, 804, 50, 500},
      {"another zone's floor", Beside(daily, 3011), "50", "0", team, 802, 50, 500},
      {"no such zone", {"pvp", "999", "2011"}, "50", "0", team, 802, 50, 500},
      {"a tutor not owned", daily, "50", "0", "1,1002,0", 802, 50, 500},
      {"a tutor as the captain", daily, "50", "0", "1001,1005,0", 802, 50, 500},
      {"a tutor twice", daily, "50", "0", "1,1001,1001", 802, 50, 500},
      {"nobody", daily, "50", "0", "0,0,0", 802, 50, 500},
  };
  for (const auto& test : cases) {
    server.Set("user.currentStamina", test.stamina);
    server.Set("user.coin", test.coins);
    Fighter player = Join();
    EXPECT_EQ(Subcode(player.Enter(test.stage, test.cards)), test.subcode) << test.what;
    EXPECT_EQ(player.Has("currentStamina"), test.staminaLeft) << test.what;
    EXPECT_EQ(player.Has("coin"), test.coinsLeft) << test.what;
  }
}

TEST_F(BattleTest, EveryFloorCanBeWonAndGivesWhatItPromised) {
  server.Set("user.currentStamina", "9999");
  server.Set("user.coin", "99999");
  server.Set("newPlayer.cleared", "1236");
  Fighter player = Join();
  const Json login = player.Login();
  Json before = login;
  for (const std::string list : {"floors", "mainlineFloors"}) {
    for (const Json& record : login["data"][list]) {
      const std::vector<std::string> floor = FieldsOf(record);
      SCOPED_TRACE(floor[0]);
      const bool isSearch = floor[1] == "901";
      // Zone 901 is entered with a player's uid in place of the floor.
      const Json entry =
          player.Enter({list == "floors" ? "pvp" : "mainline", floor[1], isSearch ? player.uid : floor[0]});
      if (Subcode(entry) == 803) continue;  // not today
      ASSERT_EQ(Respond(entry), 1) << server.Log();
      const Json& boxes = entry["data"]["rewardBoxes"];
      EXPECT_EQ(boxes["waves"].size(), std::stoul(floor[6]));
      for (const Json& wave : entry["data"]["waveList"]) EXPECT_FALSE(wave["enemy"].empty());
      // Adds up what was promised: the fixed coins, the drops of the waves and, further down, the
      // first-win rewards. The sums have to equal what the player's record gains.
      int64_t coins = Number(boxes["coin"]), soulRolls = 0;
      bool dropsThings = false;
      for (const Json& box : boxes["waves"]) {
        EXPECT_THAT(box["icon"], testing::AnyOf("", "1", "2", "3"));
        EXPECT_EQ(box["icon"] == "", box["rewards"].empty());
        for (const Json& reward : box["rewards"]) {
          EXPECT_NE(reward["assetType"], "30") << "the game wouldn't learn of a hero";
          coins += reward["assetType"] == "1" ? Number(reward["value"]) : 0;
          soulRolls += reward["assetType"] == "5" ? Number(reward["value"]) : 0;
          // A reward with an id goes into one of the inventories, one without changes just a
          // number in the user record.
          dropsThings |= reward["id"] != "";
        }
      }

      const Json win = player.Complete();
      ASSERT_EQ(Respond(win), 1) << server.Log();
      // A reply without first-win rewards counts as an empty list. Each text holds type, amount
      // and id, as in "2|1|", where the empty third field means that no inventory changes.
      for (const Json& first : win["data"].value("firstCompleteReward", Json::array())) {
        const std::vector<std::string> reward = FieldsOf(first);
        coins += reward[0] == "1" ? std::stoi(reward[1]) : 0;
        soulRolls += reward[0] == "5" ? std::stoi(reward[1]) : 0;
        dropsThings |= !reward[2].empty();
      }
      // Measured from the entry's reply, which already has the price taken off, so the cost of the
      // battle doesn't distort the gain.
      const auto gained = [&](const char* member) {
        return Number(win["user"][member]) - Number(entry["user"][member]);
      };
      EXPECT_EQ(win["data"]["rewardBoxes"], boxes);
      EXPECT_EQ(boxes["uid"], player.uid);
      EXPECT_EQ(gained("coin"), coins);
      EXPECT_EQ(gained("soulRoll"), soulRolls);
      EXPECT_EQ(gained("heroExp"), Number(boxes["heroExp"]));
      EXPECT_EQ(dropsThings, win["itemInventory"] != before["itemInventory"] ||
                                 win["tutorInventory"] != before["tutorInventory"]);
      EXPECT_FALSE(win["data"]["userExp"].empty());
      before = win;
    }
  }
}

TEST_F(BattleTest, EachKindOfZoneAnswersWithItsOwnLists) {
  // Marks lists floor ids, with a plus on those won. Each kind of zone must send precisely its own
  // lists, so one too many fails just as one too few does.
  const struct {
    Stage stage;
    std::vector<std::string> lists;
    const char* floors;  // in the first of these
  } cases[] = {
      {mainLine, {"mainlineFloors", "zones"}, "1011+ 1012"},
      {daily, {"floors", "zones"}, "2011+ 2012 2013 2014"},
      {event, {"floors", "zones"}, "3011+ 3012 3013 3014 3015"},
      {normal, {"floors", "zones"}, "4011+ 4012 4013 4014 4015"},
      {hell, {"floors", "zone"}, "6011+"},
      {dungeon, {"dungeonFloors", "zone", "previousDungeonFloors"}, "7021 7022"},
  };
  Fighter player = Join();
  player.StartDungeon();
  for (const auto& test : cases) {
    SCOPED_TRACE(test.stage.floor);
    player.Enter(test.stage);
    Wait(fightOfBoss);
    const Json win = player.Complete(), login = player.Login();
    for (const char* list :
         {"floors", "mainlineFloors", "dungeonFloors", "previousDungeonFloors", "zone", "zones"}) {
      EXPECT_EQ(win["data"].contains(list), std::ranges::count(test.lists, list) == 1) << list;
    }
    EXPECT_EQ(Marks(win["data"][test.lists[0]]), test.floors);
    // The login lists floors of other zones too, so the ones expected here are only part of its
    // text.
    EXPECT_THAT(Marks(login["data"][test.lists[0]]), testing::HasSubstr(test.floors));
    if (win["data"].contains("zones")) EXPECT_EQ(win["data"]["zones"], login["data"]["zones"]);
    if (win["data"].contains("zone"))
      EXPECT_THAT(login["data"]["zones"], testing::Contains(win["data"]["zone"]));
    for (const char* member : {"userData", "tutorInventory", "itemInventory"})
      EXPECT_EQ(win[member], login[member]);
    EXPECT_EQ(win["data"]["pvpScore"],
              login["data"][test.stage.zone == event.zone ? "eventPvpScore" : "pvpScore"]);
  }
  EXPECT_THAT(player.Login()["userData"]["completedMainlineFloor"], ElementsAre("101|1011"));
  // Progress belongs to the player: somebody who joins afterwards has just the first floor, not
  // yet won.
  EXPECT_EQ(Marks(Join("second").Login()["data"]["mainlineFloors"]), "1011");
}

TEST_F(BattleTest, ExperienceRaisesTheLevel) {
  // Each userExp text is level, experience before, after and required. The main line floor gives
  // 25: at level 1, 20 fill the level and 5 go on to level 2. Reaching a level refills stamina to
  // 50, otherwise 45 stay after paying 5. At level 50 the experience stops at 8445.
  const struct {
    const char *level, *exp;
    Stage stage;
    std::vector<std::string> userExp;
    std::string user;  // level, exp, reqExp, stamina
  } cases[] = {
      {"1", "0", mainLine, {"1,0,20,20", "2,0,5,45"}, "2 5 45 50"},
      {"2", "5", mainLine, {"2,5,30,45"}, "2 30 45 45"},
      {"2", "20", mainLine, {"2,20,45,45", "3,0,0,80"}, "3 0 80 50"},
      {"1", "10", hell, {"1,10,20,20", "2,0,45,45", "3,0,5,80"}, "3 5 80 50"},
      {"50", "8440", mainLine, {"50,8440,8445,8445"}, "50 8445 8445 45"},
  };
  for (const auto& test : cases) {
    server.Set("user.level", test.level);
    server.Set("user.exp", test.exp);
    const Json win = Join().Win(test.stage);
    EXPECT_EQ(win["data"]["userExp"], test.userExp);
    std::string user;
    for (const char* member : {"level", "exp", "reqExp", "currentStamina"}) {
      user += (user.empty() ? "" : " ") + win["user"][member].get<std::string>();
    }
    EXPECT_EQ(user, test.user);
  }
}

TEST_F(BattleTest, TheScoreFollowsFromStatisticsFloorAndTeam) {
  const std::string nothing = "0|0|0|0|0|0|0|0|0|0|0|0|0|0|0|1.0000|1.0200|0";
  // Ten thousand waves with high numbers still count as no more than 50, 50 and 100 in the score,
  // which holds it at 12500 before the factors.
  std::string neverFought = R"({"waves":["1|1|0|9|999|131|9|0")";
  for (int line = 1; line < 10'000; ++line) neverFought += R"(,"1|1|0|9|999|131|9|0")";
  // The points 100, 100, 200, 120, 240, 300 and 500 make 1560. Times the factors 1.0000 and 1.0200
  // that is 1591.2, cut down to 1591; in the event 1560 x 1.1 x 1.018 gives 1746. A report that is
  // empty or can't be parsed scores 0, yet the battle still pays its reward.
  const struct {
    Stage stage;
    const char* cards;
    std::string statistics, score;
  } cases[] = {
      {normal, team, fought, "0|0|100|2|100|1|200|1|120|12|240|6|300|500|1560|1.0000|1.0200|1591"},
      {event, "1,1007,1005", fought, "0|0|100|2|100|1|200|1|120|12|240|6|300|500|1560|1.1000|1.0180|1746"},
      {event, "1,0,0",
       R"({"remainingTime":"9999999999","countOfDeadCharacter":"3","totalRetryCount":"1",)"
       R"("waves":["1|1|689|0|0|0|9|0","1|2|0|-5|-7|0|9|1","broken"]})",
       "0|0|0|0|0|0|0|0|500|50|0|0|0|0|500|1.1000|1.0000|550"},
      {event, "1,0,0", neverFought + "]}",
       "0|0|2500|50|5000|50|200|1|0|0|4000|100|300|500|12500|1.1000|1.0000|13750"},
      {normal, team, "", nothing},
      {normal, team, R"({"waves":)" + std::string(300'000, '['), nothing},
  };
  for (const auto& test : cases) {
    Fighter player = Join();
    // One team below uses tutor 1007, and an entry with a tutor not owned would be refused.
    server.Set("give " + player.uid, "20,1,1007");
    player.Enter(test.stage, test.cards);
    const Json data = player.Complete(test.statistics)["data"];
    EXPECT_EQ(data["totalScore"], test.score);
    EXPECT_EQ(data["pvpScore"]["userScore"], FieldsOf(test.score).at(17));
    EXPECT_NE(data["rewardBoxes"]["coin"], "0") << "no reward depends on it";
  }
}

TEST_F(BattleTest, WinsAddUpInRankingAndPortfolio) {
  server.Set("samplePlayers", "0");
  Fighter player = Join(), rival = Join("second");
  EXPECT_EQ(player.Win(normal)["data"]["isNewRecord"], "1");
  rival.Win(normal);
  // With one tutor less this battle scores 1575, below the 1591 before. That is no record, yet the
  // ranking adds both up.
  rival.Enter(normal, "1,1005,0");
  EXPECT_EQ(rival.Complete()["data"]["isNewRecord"], "0");
  const auto standing = [](Fighter& fighter) {
    const Json score = fighter.LastCall("user/login", {{"refresh", "1"}})["data"]["pvpScore"];
    return std::pair(Number(score["userRank"]), Number(score["userScore"]));
  };
  EXPECT_THAT(standing(rival), testing::Pair(1, 1591 + 1575));
  EXPECT_THAT(standing(player), testing::Pair(2, 1591));

  const Json portfolio = rival.AccountCall("user/portfolio")["data"];
  for (const auto& [member, value] : Parameters{{"totalPvpCount", "2"},
                                                {"maxCombo", "12"},
                                                {"maxDamage", "1520"},
                                                {"bubbleCollect", "40"},
                                                {"totalActiveSkillCount", "4"},
                                                {"tutorUsed", "1005,2|1001,1"},
                                                {"heroUsed", "1,2"},
                                                {"activeSkillCount", "1,2"}}) {
    EXPECT_EQ(portfolio[member], value) << member;
  }
  // 604800 seconds are seven days, after which rank and score are back at 0.
  server.Set("clockShift", "604800");
  EXPECT_THAT(standing(player), testing::Pair(0, 0)) << "a new week";
}

TEST_F(BattleTest, HeroesWhoAreGoneLeaveThePortfolio) {
  server.Set("portfolio.heroUsed", "99,5");  // he went when they still stayed in it
  Fighter player = Join();
  // These heroes get the ids 2 and 3, by which they are entered and sold below.
  server.Set("give " + player.uid, "30,1,4001 30,1,4003");
  const auto counts = [&] {
    const Json portfolio = player.AccountCall("user/portfolio")["data"];
    std::string all;
    for (const char* member : {"heroUsed", "pvpCount", "activeSkillCount"})
      all += portfolio[member].get<std::string>() + " ";
    return all;
  };
  const auto sell = [&](const char* hero) {
    EXPECT_EQ(Respond(player.AccountCall("hero/sell", {{"heroIds", hero}})), 1);
  };
  player.Win(normal);
  player.Enter(normal, "2,1001,1005");
  player.Complete();
  // The three lists hold pairs of id and count. Hero 99 from the setting above doesn't appear,
  // since the player doesn't own him.
  EXPECT_EQ(counts(), "1,1|2,1 1,1|2,1 1,1|2,1 ");
  sell("2");
  EXPECT_EQ(counts(), "1,1 1,1 1,1 ");
  player.Enter(normal, "3,1001,1005");
  // Hero 3 goes between entry and win, so the win must not write him back into the lists.
  sell("3");
  player.Complete();
  EXPECT_EQ(counts(), "1,1 1,1 1,1 ") << "sold during the battle";
}

TEST_F(BattleTest, FirstAndZoneRewardsComeOnce) {
  // Only 4013 and 4014 are left to win in this zone. With no mails or bingo rewards at the start,
  // the one new reward counted later has to be the zone's.
  server.Set("newPlayer.cleared", "4011 4012 4015");
  server.Set("newPlayer.mails", "0");
  server.Set("bingo.counts", "0");
  Fighter player = Join();
  const struct {
    int floor;
    bool first, zone;
    int diamonds;
    const char* mails;
  } wins[] = {{4011, false, false, 50, "0"},
              {4014, true, false, 51, "0"},
              {4013, true, true, 52, "1"},
              {4013, false, false, 52, "1"}};
  for (const auto& expected : wins) {
    // Not const, because reading a reward the reply lacks then yields null, which equals Json().
    Json win = player.Win(Beside(normal, expected.floor));
    EXPECT_EQ(win["data"]["firstCompleteReward"], expected.first ? Json::array({"2|1|"}) : Json());
    EXPECT_EQ(win["data"]["zoneCompleteReward"], expected.zone ? Json("2,5,") : Json());
    // Each first win pays 1 diamond, from 50 to 51 to 52. The 5 of the zone reward aren't in the
    // 52.
    EXPECT_EQ(Number(win["user"]["diamond"]), expected.diamonds) << "the zone's waits in the mail";
    EXPECT_EQ(win["user"]["notificationList"]["newReward"], expected.mails);
  }
}

TEST_F(BattleTest, StoryTutorialAndChallengeAreFree) {
  server.Set("newPlayer.cleared", "1015");
  // With no stamina at all, a price on one of these entries would have it refused.
  server.Set("user.currentStamina", "0");
  Fighter player = Join();
  EXPECT_TRUE(player.Enter(story)["data"]["waveList"].empty());
  const Json read = player.Complete(R"({"remainingTime":"0","waves":[]})");
  // Reading the story marks 1021 as won, and 1016 is open behind it.
  EXPECT_THAT(Marks(read["data"]["mainlineFloors"]), testing::EndsWith("1015+ 1021+ 1016"));

  const Json lesson = player.AccountCall("pvp/tutorial_enter", {{"team", team}});
  EXPECT_THAT(lesson["data"]["floor"], StartsWith("9001|0|9999|"));
  EXPECT_EQ(lesson["data"]["waveList"].size(), 2u);

  const auto challenge = [&](const char* id) {
    return player.AccountCall("growth/get_challenge", {{"challengeId", id}});
  };
  const Json data = challenge("9101")["data"];
  EXPECT_THAT(FieldsOf(data["challenge"]).at(5), testing::HasSubstr("4001"));
  EXPECT_EQ(data["waveList"].size(), 1u);
  EXPECT_EQ(data["teamPower"], "1543,283,284,0,100");
  EXPECT_EQ(Subcode(challenge("1011")), 706);

  const Json learnt = player.AccountCall(
      "pvp/tutorial_complete",
      {{"floorHash", lesson["data"]["floorHash"]}, {"endWave", "1"}, {"battleStat", fought}});
  EXPECT_THAT(learnt["data"]["userExp"], ElementsAre("1,0,0,20"));
  EXPECT_EQ(learnt["user"]["currentStamina"], "0");
}

TEST_F(BattleTest, AllPlayersWearDownOneBoss) {
  // Yields which boss it is, its full life and what is left of it, a state that all players share.
  const auto boss = [](const Json& reply) {
    const std::vector<std::string> zone = FieldsOf(reply["data"]["zone"]);
    return zone.at(25) + " " + zone.at(26) + " " + zone.at(27);
  };
  Fighter first = Join(), second = Join("second");
  first.Enter(hell);
  second.Enter(hell);
  // Time has to pass first, as a win reported at once takes nothing off the boss, which the loop
  // further down checks.
  Wait(fightOfBoss);
  const Json hurt = first.LeaveBoss(15000);
  EXPECT_EQ(boss(hurt), "1 20000 15000");
  EXPECT_FALSE(hurt["data"].contains("firstCompleteReward") || hurt["data"].contains("zones"));
  EXPECT_EQ(boss(first.LeaveBoss(1)), "1 20000 15000") << "the same report again";
  // LeaveBoss names what was left in the player's own battle. The second began at 20000 and left
  // 18000, so 2000 come off the shared 15000 instead of the life being set to 18000.
  EXPECT_EQ(boss(second.LeaveBoss(18000)), "1 20000 13000") << "what its own battle took";

  const std::vector<std::string> enemy = FieldsOf(first.Enter(hell)["data"]["waveList"][0]["enemy"][0]);
  EXPECT_EQ(enemy[3] + " " + enemy[9], "20000 13000");
  Wait(fightOfBoss);
  EXPECT_EQ(boss(first.LeaveBoss(99999)), "1 20000 13000") << "it never heals";
  first.Enter(hell);
  second.Enter(hell);
  Wait(fightOfBoss);
  const Json felled = first.Complete();
  EXPECT_EQ(boss(felled), "2 25000 25000");
  EXPECT_THAT(felled["data"]["firstCompleteReward"], ElementsAre("2|5|"));
  EXPECT_EQ(boss(second.Complete()), "2 25000 25000") << "he has fought the one before";

  for (int i = 0; i < 3; ++i) EXPECT_EQ(boss(second.Win(hell)), "2 25000 25000") << "in no time";
  first.Enter(hell);
  second.Enter(hell);
  Wait(5);
  first.Complete();
  // Five seconds after entering, even two full wins can't fell the boss: 1 of his 25000 stays.
  EXPECT_EQ(boss(second.Complete()), "2 25000 1") << "nor by many in a moment";

  second.Enter(daily);
  EXPECT_EQ(Subcode(second.LeaveBoss(5)), 802);
}

TEST_F(BattleTest, ADungeonIsWalkedLevelByLevel) {
  // Puts the level, the four key counts and that level's floors into one text.
  const auto run = [](const Json& reply) {
    const std::vector<std::string> zone = FieldsOf(reply["data"]["zone"]);
    return "level " + zone.at(15) + " with " + zone.at(17) + ": " + Marks(reply["data"]["dungeonFloors"]);
  };
  Fighter player = Join(), keyless = Join("second");
  EXPECT_EQ(Subcode(player.StartDungeon("4")), 802);
  EXPECT_EQ(run(player.StartDungeon()), "level 1 with 0,0,0,0: 7011 7012 7013");
  EXPECT_EQ(Subcode(player.Enter(Beside(dungeon, 7021))), 804);
  // 7012 gives the first key, 7021 the third and 7031 the second. The last floor, 7041, takes the
  // first key and gives the fourth, from 1,1,1,0 to 0,1,1,1, but not before it is won.
  const Json left = player.Win(Beside(dungeon, 7012));
  EXPECT_EQ(run(left), "level 2 with 1,0,0,0: 7021 7022");
  EXPECT_EQ(Marks(left["data"]["previousDungeonFloors"]), "7011 7012+ 7013");
  EXPECT_EQ(player.Complete()["data"], left["data"]) << "the same report again";
  player.Enter(Beside(dungeon, 7021));
  player.Fail();
  EXPECT_EQ(run(player.StartDungeon()), "level 2 with 1,0,0,0: 7021 7022") << "a defeat keeps the run";
  EXPECT_EQ(run(player.Win(Beside(dungeon, 7021))), "level 3 with 1,0,1,0: 7031 7032 7033");
  EXPECT_EQ(run(player.Win(Beside(dungeon, 7031))), "level 4 with 1,1,1,0: 7041");

  const Stage last = Beside(dungeon, 7041);
  player.Enter(last);
  EXPECT_EQ(run(player.StartDungeon()), "level 4 with 1,1,1,0: 7041") << "keys go with the win";
  EXPECT_EQ(run(player.Win(last)), "level 4 with 0,1,1,1: 7041+");
  EXPECT_EQ(Subcode(player.Enter(last)), 804);

  keyless.StartDungeon();
  // Going through 7011 instead of 7012 leaves out the first key, so 7041 is refused although its
  // level was reached.
  for (const int floor : {7011, 7021, 7031}) keyless.Win(Beside(dungeon, floor));
  EXPECT_EQ(Subcode(keyless.Enter(last)), 802);
}

TEST_F(BattleTest, OnlyTheOpenBattleCanBeReported) {
  Fighter player = Join(), thief = Join("second");
  player.Enter(daily);
  const std::string replaced = player.hash;
  player.Enter(daily);
  const std::string open = player.hash;
  // The hash is unknown, outdated, or right but used with another floor, zone or player. Each of
  // the four kinds of report must be refused with 805 in all of these cases.
  const struct {
    Fighter& who;
    Stage stage;
    std::string hash;
  } cases[] = {{player, daily, "unknown"},
               {player, daily, replaced},
               {player, Beside(daily, 2013), open},
               {player, {"pvp", "301", "2011"}, open},
               {thief, daily, open}};
  for (const auto& test : cases) {
    test.who.stage = test.stage;
    test.who.hash = test.hash;
    for (const Json& reply :
         {test.who.Complete(), test.who.Fail(), test.who.Retry(0), test.who.LeaveBoss(1)}) {
      EXPECT_EQ(Subcode(reply), 805) << test.stage.floor << " " << test.hash;
    }
  }
  // The cases wrote into the player through a reference. The last one of his left the open hash in
  // place, so only the stage has to be put back. The win then shows that the refusals didn't close
  // the battle.
  player.stage = daily;
  EXPECT_EQ(Respond(player.Complete()), 1);
}

TEST_F(BattleTest, ADefeatGivesNothingBack) {
  for (const Stage& stage : {mainLine, normal, dungeon}) {
    Fighter player = Join();
    player.StartDungeon();
    player.Enter(stage);
    // The entry took 5 of 50, and the next one pays again from 45. A refund would show as 50 here
    // or as 45 after the second entry.
    EXPECT_EQ(player.Fail()["user"]["currentStamina"], "45") << stage.road;
    EXPECT_EQ(Subcode(player.Complete()), 805);
    EXPECT_EQ(player.Enter(stage)["user"]["currentStamina"], "40");
  }
}

TEST_F(BattleTest, AnEntryGivesBackWhatALostBattleCost) {
  server.Set("user.currentStamina", "5");
  Fighter player = Join();
  player.Enter(daily);
  // The entry returns the 5 of the battle left open and takes 5 again, so it succeeds although the
  // record stands at 0.
  EXPECT_EQ(player.Enter(daily)["user"]["currentStamina"], "0");
  // Now the 5 stamina come back and 1000 coins go, from 5500 to 4500. Hell asks for 10 stamina and
  // is refused, and a refusal returns nothing.
  const Json user = player.Enter(forCoins)["user"];
  EXPECT_EQ(user["currentStamina"], "5");
  EXPECT_EQ(user["coin"], "4500");
  EXPECT_EQ(Subcode(player.Enter(hell)), 174);
  EXPECT_EQ(player.Has("coin"), 4500) << "a refused entry leaves the battle open";
  // Entering the tutorial gives up the open battle as well, so its 1000 coins come back.
  EXPECT_EQ(player.AccountCall("pvp/tutorial_enter", {{"team", team}})["user"]["coin"], "5500");
}

TEST_F(BattleTest, HomeLendsThePriceOfAnOpenBattleUntilItIsReported) {
  server.Set("user.currentStamina", "5");
  server.Set("user.level", "30");  // no win raises it, which would fill up his stamina
  Fighter player = Join();
  const auto atHome = [&] { return player.LastCall("user/login", {{"refresh", "1"}})["user"]; };
  player.Enter(daily);
  EXPECT_EQ(player.Login()["user"]["currentStamina"], "0") << "the title may resume it";
  // Asked twice, since a second visit must not lend the price again and show 10.
  for (int visit = 0; visit < 2; ++visit) EXPECT_EQ(atHome()["currentStamina"], "5");
  EXPECT_EQ(player.Enter(daily)["user"]["currentStamina"], "0");
  EXPECT_EQ(atHome()["currentStamina"], "5");
  // The report takes the loan back, so the defeat costs its 5 after all.
  EXPECT_EQ(player.Fail()["user"]["currentStamina"], "0");
  EXPECT_EQ(atHome()["currentStamina"], "0");

  const int64_t coins = player.Has("coin");
  player.Enter(forCoins);
  EXPECT_EQ(atHome()["coin"], std::to_string(coins));
  // Buys until the shop refuses, so that the lent coins are spent by the time the win is reported.
  while (Respond(player.AccountCall("shop/buy_item", {{"shopItemId", "1"}, {"quantity", "1"}})) == 1)
    continue;
  EXPECT_EQ(Respond(player.Complete()), 1) << "a win counts, whatever has become of its price";
}

TEST_F(BattleTest, AWinThatIsReportedAgainGrantsNothing) {
  Fighter player = Join();
  const Json win = player.Win(mainLine);
  // The purchase changes the record after the win. Later reports have to show this newer state and
  // not the win's own, while the data part is repeated as first given.
  const Json today = player.AccountCall("shop/buy_item", {{"shopItemId", "1"}, {"quantity", "1"}});
  EXPECT_EQ(player.Fail()["user"], today["user"]);
  // Sent without statistics, yet the score of the first report stands.
  const Json again = player.Complete("");
  EXPECT_EQ(again["data"], win["data"]);
  for (const char* member : {"user", "itemInventory", "tutorInventory"})
    EXPECT_EQ(again[member], today[member]);
  EXPECT_EQ(player.AccountCall("user/portfolio")["data"]["totalPvpCount"], "1");
}

// A retry costs 1 diamond and a revival 5. A retry count already paid is free, so 01l12 costs 3,
// from 50 to 47. A login straight after a revival makes the next revival free, as in rlr, but
// another request in between, as in rolr, ends that and both are paid. In rlolr the login came
// first, so the free revival remains.
TEST_F(BattleTest, EachRetryAndRevivalIsPaidOnce) {
  // Retries by their count, and the letters of revival, login and any other request.
  const struct {
    const char *diamonds, *requests;
    int left, lastSubcode;
  } cases[] = {
      {"50", "0", 49, -1},   {"50", "0l0", 49, -1}, {"50", "01l12", 47, -1}, {"1", "0l0", 0, -1},
      {"1", "01", 0, 171},   {"50", "r", 45, -1},   {"50", "rr", 40, -1},    {"5", "rlr", 0, -1},
      {"5", "rlolr", 0, -1}, {"5", "rlrlr", 0, -1}, {"50", "rlrr", 40, -1},  {"50", "rolr", 40, -1},
      {"4", "r", 4, 171},    {"4", "rlr", 4, 171},
  };
  for (const auto& test : cases) {
    server.Set("user.diamond", test.diamonds);
    Fighter player = Join();
    player.Enter(event);
    Json reply;
    for (const char request : std::string(test.requests)) {
      reply = request == 'r'   ? player.AccountCall("pvp/revival")
              : request == 'l' ? player.LastCall("user/login", {{"refresh", "1"}})
              : request == 'o' ? player.AccountCall("shop/list_item")
                               : player.Retry(request - '0');
    }
    EXPECT_EQ(Subcode(reply), test.lastSubcode) << test.requests;
    EXPECT_EQ(player.Has("diamond"), test.left) << test.requests;
    EXPECT_EQ(Respond(player.Complete()), 1) << "the battle stays open";
  }
  server.Set("user.diamond", "10");
  Fighter next = Join();
  next.Enter(event);
  next.AccountCall("pvp/revival");
  next.Login();
  next.Complete();
  next.Enter(event);
  EXPECT_EQ(next.AccountCall("pvp/revival")["user"]["diamond"], "0") << "nothing is owed for another battle";

  Fighter raising = Join();
  // Enters a new raising run and revives in it. Of 10 diamonds the first run takes 5, the repeat
  // after the login nothing, and the second run the other 5.
  const auto revivesInRun = [&] {
    raising.AccountCall(
        "growth/enter",
        {{"storyId", "1"}, {"heroName", "むぎ"}, {"usedItems", ""}, {"team", "1001,50|0,0|1005,1|0,0|0,0"}});
    return raising.AccountCall("pvp/revival")["user"]["diamond"];
  };
  EXPECT_EQ(revivesInRun(), "5");
  raising.Login();
  EXPECT_EQ(raising.AccountCall("pvp/revival")["user"]["diamond"], "5");
  raising.Login();
  EXPECT_EQ(revivesInRun(), "0") << "nor for another raising run";
}

TEST_F(BattleTest, ABattleOutlivesTheServerAndItsZone) {
  Fighter player = Join();
  const Json entry = player.Enter(event);
  player.Retry(0);
  server.Kill();
  // Starts on the data of the killed server, with the clock shifted by 432000 seconds, which is
  // five days, so that the event zone is closed.
  const ServerProcess next(server.Data(),
                           {"--set", std::string("clock=") + tuesday, "--set", "clockShift=432000"});
  Fighter again(next, player.device);
  again.Take(again.Call("user/bind_device", {{"clientUniqueKey", player.device}}));
  const Json login = again.Login();
  EXPECT_EQ(Subcode(again.Enter(event)), 803);
  // This Fighter hasn't entered the battle itself, so the stage and hash are handed over by hand.
  // The refused entry just before must not have ended it.
  again.stage = event;
  again.hash = player.hash;
  // Retry 0 was paid before the server was killed, so the diamonds stay as they were at the login.
  EXPECT_EQ(again.Retry(0)["user"]["diamond"], login["user"]["diamond"]);
  EXPECT_EQ(again.Complete()["data"]["rewardBoxes"], entry["data"]["rewardBoxes"]);
}

}  // namespace
