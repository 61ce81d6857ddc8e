/*
 * Raises heroes and tutors with every means the server offers and checks levels, values and costs
 * against numbers worked out by hand. Join sets what the next new player owns and registers him;
 * the tests then send growth requests and read the result from the data part and from the
 * inventories of the same reply. Where a request has a preview, it is asked first and the real one
 * has to give the same answer. Since each real request spends belongings, later expectations
 * depend on the earlier calls.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <set>
#include <sstream>

#include "services/GameClient.h"

namespace {

using Json = GameClient::Json;
using Parameters = GameClient::Parameters;

// Positions in a tutor's record. Names without a number continue from the one above: Level is 2,
// Hp 5, ReqExp 9 and SkillLevel 12. Fields that no test reads are skipped.
enum TutorField {
  Copies = 1,
  Level,
  MaxLevel = 4,
  Hp,
  Exp = 8,
  ReqExp,
  SkillExp = 11,
  SkillLevel,
  Passives = 16
};

std::vector<std::string> FieldsOf(const Json& record) {
  // The added bar saves an empty last field, which getline would otherwise drop: "a|" becomes
  // "a||" and gives "a" and "".
  std::istringstream text(record.get<std::string>() + "|");
  std::vector<std::string> fields;
  for (std::string field; std::getline(text, field, '|');) fields.push_back(field);
  return fields;
}

// Empty for a tutor that the reply's inventory lacks.
std::vector<std::string> TutorIn(const Json& reply, const std::string& id) {
  for (const Json& record : reply.at("tutorInventory"))
    if (FieldsOf(record)[0] == id) return FieldsOf(record);
  return {};
}

// A new player has the hero 1 and five common tutors, of which 1001 and 1005 are in the team; ten small rolls
// of water, and after the first login 5,500 coins.
struct RaisingTest : testing::Test {
  GameClient Join(const std::string& gets, const std::string& levels = "") {
    // Each gift is a triple of kind, amount and id, such as "20,2,1002" for two tutors 1002. Both
    // settings are written on each call, even when empty, so nothing is left over from the player
    // before. They have to be set before the registration.
    server.Set("newPlayer.more", gets);
    server.Set("newPlayer.levels", levels);
    // Each player gets a new device name, so a second Join in the same test doesn't meet the first
    // one's account.
    GameClient client(server, "device" + std::to_string(++players));
    client.RegisterAndLogin("ルル");
    return client;
  }

  ServerProcess server{{}, {"--set", "seed=1", "--set", "user.heroExp=200000"}};
  int players = 0;
};

TEST_F(RaisingTest, AHeroGrowsByItsLuck) {
  // The first levels take 60, 70 and 80; each adds 14 HP to the 640.
  const std::map<std::string, std::array<int, 3>> outcomes = {
      {"normal", {2, 30, 654}}, {"great", {3, 60, 668}}, {"special", {3, 10, 668}}};
  // Forty heroes join the first one, which gives 41 tries at the luck, each from level 1.
  GameClient player = Join("30,40,4001");
  std::set<std::string> seen;
  for (int hero = 1; hero <= 41; ++hero) {
    const Json reply = player.AccountCall("growth/hero", {{"heroId", std::to_string(hero)}, {"exp", "100"}});
    const Json grown = reply["data"]["growthHero"];
    seen.insert(grown["rateType"].get<std::string>());
    // With 100 exp the normal result pays 60 and keeps 40, of which 30 are missing for the next
    // 70. The great one counts 150 and is left with 20 of 80, so 60 are missing; the special one
    // counts 200, keeps 70 and misses 10.
    EXPECT_EQ((std::array<int, 3>{grown["level"], grown["reqExp"], grown["hp"]}),
              outcomes.at(grown["rateType"]));
    // The pool loses the 100 that were asked for, whatever the luck made of them.
    EXPECT_EQ(reply["user"]["heroExp"], std::to_string(200000 - 100 * hero));
  }
  // If all tries ended alike, the loop would have checked a single row of the table.
  EXPECT_GE(seen.size(), 2u);
}

TEST_F(RaisingTest, AHeroStopsAtItsLastLevel) {
  GameClient player = Join("");
  const Json reply = player.AccountCall("growth/hero", {{"heroId", "1"}, {"exp", "200000"}});
  const std::vector<std::string> hero = FieldsOf(reply["heroInventory"][0]);
  EXPECT_EQ(reply["data"]["growthHero"]["level"], 50);
  // Level 50 is 49 steps above level 1: 640 + 686 = 1326.
  EXPECT_EQ(hero[5], std::to_string(640 + 49 * 14));
  EXPECT_EQ(hero[8], "50") << "its skill level";
  EXPECT_EQ(hero[10], "303") << "the last successor of 301";
  EXPECT_GT(std::stoi(reply["user"]["heroExp"].get<std::string>()), 50000) << "the rest stays";
  // At the last level even one exp is refused and not silently swallowed.
  EXPECT_EQ(Subcode(player.AccountCall("growth/hero", {{"heroId", "1"}, {"exp", "1"}})), 500);
}

TEST_F(RaisingTest, RollsGiveWhatTheirPreviewTold) {
  GameClient player = Join("70,1,2 70,10,20");
  const auto feed = [&](const char* rolls, const char* test) {
    return player.AccountCall("growth/tutor", {{"tutorId", "1001"}, {"itemIds", rolls}, {"test", test}});
  };
  // 100 of another element and 150 of its own, against 50, 60, 70 and 90.
  const Json preview = feed("2,1|1,1", "1")["data"]["growthTutor"];
  // The 250 exp pay 50, 60 and 70 for three levels, which leaves 70 of the 90 that level 5 needs.
  EXPECT_EQ(
      preview,
      Json::parse(R"({"id":1001,"level":4,"exp":70,"reqExp":90,"useCoin":40,"hp":570,"atk":82,"spd":95})"));
  // A preview without rolls shows the tutor as he is. Level 1 also proves that the preview before
  // raised nothing.
  EXPECT_EQ(feed("", "1")["data"]["growthTutor"]["level"], 1);
  EXPECT_EQ(Respond(feed("15,10", "1")), 1) << "rolls that the player lacks";

  const Json done = feed("2,1|1,1", "0");
  EXPECT_EQ(done["data"]["growthTutor"], preview);
  EXPECT_EQ(TutorIn(done, "1001")[Level], "4");
  EXPECT_EQ(TutorIn(done, "1001")[ReqExp], "90");
  EXPECT_EQ(done["user"]["coin"], "5460");
  // Records are id, kind and amount. One of the ten small rolls is spent, and the other roll stays
  // in the list with an amount of 0.
  EXPECT_THAT(done["itemInventory"].get<std::vector<std::string>>(),
              testing::IsSupersetOf({"1|6|9", "2|6|0"}));

  const std::vector<std::string> full = TutorIn(feed("20,10", "0"), "1001");
  // At the last level the exp reads 0, while the need of 1180 remains in the record.
  EXPECT_EQ(full[Level] + " " + full[Exp] + " " + full[ReqExp], "30 0 1180");
  EXPECT_EQ(Subcode(feed("1,1", "0")), 500);
}

TEST_F(RaisingTest, TutorsTeachASkill) {
  GameClient player = Join("20,2,1002");
  const auto feed = [&](const char* test) {
    return player.AccountCall("growth/tutor_skill",
                              {{"targetTutorId", "1001"}, {"tutorIds", "1002,1013"}, {"test", test}});
  };
  const Json preview = feed("1")["data"]["growthTutorSkill"];
  // Together 200: 50 and 100 pay for two skill levels, and the other 50 count towards the 150 of
  // the next.
  const Json done = feed("0");  // 150 and 50, against 50, 100 and 150
  EXPECT_EQ(done["data"]["growthTutorSkill"], preview);
  EXPECT_EQ(preview["useCoin"], 200);
  const std::vector<std::string> target = TutorIn(done, "1001");
  EXPECT_EQ(target[SkillLevel] + " " + target[SkillExp] + " " + target[Passives], "3 50 303,449");
  // Copies counts those beyond the first. Of the two tutors 1002 one was fed, so he stays with 0
  // copies, while the only 1013 leaves the inventory.
  EXPECT_EQ(TutorIn(done, "1002")[Copies], "0");
  EXPECT_TRUE(TutorIn(done, "1013").empty());
}

TEST_F(RaisingTest, FiveStepsLeadToTheLastLimit) {
  GameClient player = Join("20,1,1004 61,8,7 1,20000,");
  const auto request = [&](const char* test) {
    return player.AccountCall("growth/tutor_limit_break", {{"tutorId", "1004"}, {"test", test}});
  };
  // Each step adds four levels to the limit, and the preview has to name the new limit before the
  // real request sets it.
  for (const char* limit : {"64", "68", "72", "76", "80"}) {
    const Json preview = request("1")["data"]["growthTutorLimitBreak"];
    EXPECT_EQ(preview["maxLevel"], limit);
    EXPECT_EQ(preview["possibility"], "true");
    const Json done = request("0");
    EXPECT_EQ(done["data"]["growthTutorLimitBreak"], preview);
    EXPECT_EQ(TutorIn(done, "1004")[MaxLevel], limit);
  }
  // After the last step the preview still answers, with no cost and the possibility "false"; only
  // the real request is refused.
  const Json last = request("1")["data"]["growthTutorLimitBreak"];
  EXPECT_EQ(Json({last["itemId"], last["itemType"], last["useCoin"], last["possibility"]}),
            Json({"7", "5", "0", "false"}));
  EXPECT_EQ(Subcode(request("0")), 500);
}

TEST_F(RaisingTest, CopiesAndBooksGiveOneStepOrLevel) {
  GameClient player = Join("20,5,1001 60,2,1 61,1,1");
  const auto upgrade = [&](const char* path, const Parameters& book = {}) {
    Parameters parameters = {{"tutorId", "1001"}};
    parameters.insert(parameters.end(), book.begin(), book.end());
    const std::vector<std::string> tutor = FieldsOf(player.AccountCall(path, parameters)["data"]["tutor"]);
    // Puts a state into one string: "2/30 +5 540" is level 2 of 30 with five copies and 540 HP.
    return tutor[Level] + "/" + tutor[MaxLevel] + " +" + tutor[Copies] + " " + tutor[Hp];
  };
  EXPECT_EQ(upgrade("v2/tutor/level_up", {{"levelUpId", "1"}}), "2/30 +5 540");
  EXPECT_EQ(upgrade("v2/tutor/max_level_up", {{"maxLevelUpId", "1"}}), "2/32 +5 540");
  // Four copies raise the limit by two each, from 32 to 40. At 40 the fifth raises the level
  // instead, from 2 to 3, and the HP with it.
  for (const char* after : {"2/34 +4 540", "2/36 +3 540", "2/38 +2 540", "2/40 +1 540", "3/40 +0 555"})
    EXPECT_EQ(upgrade("v2/tutor/upgrade"), after);
}

TEST_F(RaisingTest, WhatIsRefusedChangesNothing) {
  const struct {
    const char* what;
    const char* path;
    Parameters parameters;
    int subcode;  // 0: any
  } cases[] = {
      {"another's hero", "growth/hero", {{"heroId", "9"}, {"exp", "1"}}, 170},
      {"more than the pool", "growth/hero", {{"heroId", "1"}, {"exp", "200001"}}, 170},
      {"less than nothing", "growth/hero", {{"heroId", "1"}, {"exp", "-5"}}, 500},
      {"no rolls", "growth/tutor", {{"tutorId", "1001"}, {"itemIds", ""}}, 500},
      {"eleven rolls", "growth/tutor", {{"tutorId", "1001"}, {"itemIds", "1,6|20,5"}}, 170},
      {"a roll named twice", "growth/tutor", {{"tutorId", "1001"}, {"itemIds", "20,4|20,4"}}, 170},
      {"soul rolls in their place", "growth/tutor", {{"tutorId", "1001"}, {"itemIds", "3,1"}}, 170},
      {"no such roll", "growth/tutor", {{"tutorId", "1001"}, {"itemIds", "99,1"}}, 170},
      {"a huge amount", "growth/tutor", {{"tutorId", "1001"}, {"itemIds", "1,4294967295"}}, 170},
      {"rolls without coins", "growth/tutor", {{"tutorId", "1005"}, {"itemIds", "1,10"}}, 172},
      {"nobody to feed", "growth/tutor_skill", {{"targetTutorId", "1009"}, {"tutorIds", ""}}, 500},
      {"the target itself", "growth/tutor_skill", {{"targetTutorId", "1009"}, {"tutorIds", "1009"}}, 0},
      {"a member of the team", "growth/tutor_skill", {{"targetTutorId", "1009"}, {"tutorIds", "1005"}}, 0},
      {"a tutor twice", "growth/tutor_skill", {{"targetTutorId", "1009"}, {"tutorIds", "1013,1013"}}, 0},
      {"a tutor not owned", "growth/tutor_skill", {{"targetTutorId", "1009"}, {"tutorIds", "1002"}}, 0},
      {"a limit without coins", "growth/tutor_limit_break", {{"tutorId", "1001"}}, 172},
      {"no copies", "v2/tutor/upgrade", {{"tutorId", "1001"}}, 170},
      {"another element's book", "v2/tutor/max_level_up", {{"tutorId", "1001"}, {"maxLevelUpId", "2"}}, 170},
      {"a book not owned", "v2/tutor/max_level_up", {{"tutorId", "1001"}, {"maxLevelUpId", "1"}}, 170},
      {"a level beyond the limit", "v2/tutor/level_up", {{"tutorId", "1017"}, {"levelUpId", "1"}}, 500},
  };
  server.Set("user.coin", "0");
  // Tutor 1017 starts at level 30, his limit, for the case that goes beyond it.
  GameClient player = Join("60,2,1 70,5,20 61,1,2", "1005:20 1017:30");
  // Reads the belongings through a real feeding, which costs one small roll and its coins. The
  // expected values below therefore lie one roll under the start: nine small rolls of ten.
  const auto belongings = [&] {
    const Json reply = player.AccountCall("growth/tutor", {{"tutorId", "1001"}, {"itemIds", "1,1"}});
    return std::pair(reply["user"]["coin"], reply["itemInventory"].get<std::vector<std::string>>());
  };
  for (const auto& [what, path, parameters, subcode] : cases) {
    const Json reply = player.AccountCall(path, parameters);
    EXPECT_EQ(Respond(reply), 0) << what;
    if (subcode != 0) EXPECT_EQ(Subcode(reply), subcode) << what;
  }
  const auto [coins, items] = belongings();
  EXPECT_EQ(coins, "480");
  // The other roll and both kinds of books still have the amounts they were given with, although
  // the cases above tried to use them.
  EXPECT_THAT(items, testing::IsSupersetOf({"1|6|9", "20|6|5", "2|5|1", "1|4|2"}));
}

}  // namespace
