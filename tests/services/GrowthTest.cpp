#include <gmock/gmock.h>

#include "services/Fighter.h"

using namespace fighting;
using testing::ElementsAre;

namespace {

// A new player has five tickets, two of the item 1, and the tutors 1001, 1005, 1009, 1013 and 1017. The first
// has the active skill 101.
constexpr const char* tutors = "1001,50|0,0|1005,1|0,0|0,0";
constexpr const char* grown = "4003|1000|200|100|2|101|302,307";

struct Entry {
  std::string story = "1", name = "こむぎ", items = "1", team = tutors;
};

struct GrowthTest : FighterTest {
  Json Enter(const Entry& entry = {}) {
    Json reply = player.AccountCall("growth/enter", {{"storyId", entry.story},
                                                     {"heroName", entry.name},
                                                     {"usedItems", entry.items},
                                                     {"team", entry.team}});
    if (Respond(reply) == 1) player.hash = reply["data"]["storyHash"];
    return reply;
  }
  static Json Complete(Fighter& who, const std::string& hero = grown, const std::string& name = "むぎ") {
    return who.AccountCall("growth/complete", {{"storyId", "1"},
                                               {"storyHash", who.hash},
                                               {"heroData", hero},
                                               {"eventData", ""},
                                               {"dated", "1005|1009"},
                                               {"challenge", "|"},
                                               {"heroName", name}});
  }
  // Tickets, and the item 1.
  static std::string Means(const Json& reply) {
    for (const Json& item : reply.at("itemInventory"))
      if (FieldsOf(item)[0] == "1" && FieldsOf(item)[1] == "1")
        return reply["user"]["currentTicket"].get<std::string>() + " " + FieldsOf(item)[2];
    return "";
  }
  std::string MissionsToClaim() {
    return player.AccountCall("user/portfolio")["user"]["notificationList"]["newClaimableMission"];
  }
  void Give(const std::string& rewards) { server.Set("give " + player.uid, rewards); }

  Fighter JoinWithExp() {
    server.Set("user.heroExp", "60");
    return Join();
  }

  Fighter player = JoinWithExp();
};

TEST_F(GrowthTest, AnEntryGivesBackWhatTheOpenRunHasCost) {
  EXPECT_EQ(Means(Enter()), "4 1");
  const std::string first = player.hash;
  EXPECT_FALSE(first.empty());
  EXPECT_EQ(Means(Enter({.items = ""})), "4 2");
  EXPECT_NE(player.hash, first);

  EXPECT_EQ(player.Login()["raisingRuns"], player.hash + "||1|");

  EXPECT_EQ(Subcode(Enter({.items = "1,3"})), 170);
  EXPECT_EQ(Means(Complete(player)), "4 2") << "a refused entry leaves the open run as it is";
  EXPECT_EQ(Means(Enter()), "3 1") << "a completed one has been paid for";
  player.hash = first;
  EXPECT_EQ(Subcode(Complete(player)), 704);
}

TEST_F(GrowthTest, EntriesThatAreRefusedCostNothing) {
  const std::pair<Entry, int> refusals[] = {{{.name = ""}, 140},
                                            {{.name = "a|b"}, 140},
                                            {{.name = "じゅういちもじのなまえ"}, 140},
                                            {{.story = "555"}, 702},
                                            {{.team = "0,0|0,0|0,0|0,0|0,0"}, 702},
                                            {{.team = "1001,1"}, 702},
                                            {{.team = "1001,1|1001,1|0,0|0,0|0,0"}, 702},
                                            {{.team = "1001,1|1002,1|0,0|0,0|0,0"}, 702},
                                            {{.items = "1,1"}, 702},
                                            {{.items = "1,2,3"}, 702},
                                            {{.items = "2"}, 170}};
  for (const auto& [entry, reason] : refusals)
    EXPECT_EQ(Subcode(Enter(entry)), reason) << entry.name << " " << entry.team << " " << entry.items;
  EXPECT_EQ(Means(player.Login()), "5 2");

  server.Set("settings.growthEnterFloorTicket", "6");
  EXPECT_EQ(Subcode(Enter()), 170);
  server.Set("settings.growthEnterFloorTicket", "1");
  Give("30,49,4001");
  EXPECT_EQ(Subcode(Enter()), 702) << "no room for a hero";
}

TEST_F(GrowthTest, TheHeroIsReckonedHereAndCountsOnce) {
  for (const auto& [of, weight] : {std::pair("hp", "1"), {"atk", "2"}, {"spd", "3"}, {"skill", "10"}})
    server.Set(std::string("growth.score.") + of, weight);
  Enter();
  EXPECT_EQ(MissionsToClaim(), "0");
  const Json reply = Complete(player);
  const std::vector<std::string> hero = FieldsOf(reply["data"]["hero"]);
  EXPECT_THAT(std::vector(hero.begin(), hero.begin() + 3), ElementsAre("2", "4003", "むぎ"));
  EXPECT_THAT(std::vector(hero.begin() + 5, hero.begin() + 14),
              ElementsAre("1000", "200", "100", "2", "101", "302,307", "1001,1", "1005,1", ""));
  EXPECT_EQ(hero[17], "2000") << "the skills have 20 and 10 points";
  EXPECT_EQ(reply["heroInventory"].back(), reply["data"]["hero"]);
  EXPECT_NE(MissionsToClaim(), "0");

  Give("30,1,4001");
  const Json again = Complete(player, "4001|9999|999|999|1|101|", "べつの名前");
  EXPECT_EQ(again["data"], reply["data"]);
  EXPECT_EQ(again["heroInventory"].size(), 3u);
  EXPECT_EQ(again["userData"]["completedStory"], Json::array({"1|1"}));
  const Json portfolio = player.AccountCall("user/portfolio")["data"];
  EXPECT_EQ(portfolio["maxHeroScore"], "2000");
  EXPECT_EQ(portfolio["heroCount"], "1001,1|1005,1");
  EXPECT_EQ(portfolio["growthGirlFriend"], "1005,1") << "1009 wasn't in the team";
  EXPECT_EQ(portfolio["totalGrowthGirlFd"], "1");

  // A level adds 14 HP and a level of the skill.
  const Json raised = player.AccountCall("growth/hero", {{"heroId", "2"}, {"exp", "60"}});
  const std::vector<std::string> later = FieldsOf(raised["heroInventory"][1]);
  EXPECT_EQ(later[5] + " " + later[8], "1014 3");
}

TEST_F(GrowthTest, TiersRiseWithTheScore) {
  auto raise = [&](const std::string& abilities) {
    Enter({.items = ""});
    const Json data = Complete(player, "1005|" + abilities + "|1|101|")["data"];
    return std::array{std::stoi(FieldsOf(data["hero"])[3]), std::stoi(FieldsOf(data["hero"])[4]),
                      static_cast<int>(Number(data["tierPercentage"]))};
  };
  const auto least = raise("1|1|1"), born = raise("500|100|100"), most = raise("99999|99999|99999");
  EXPECT_THAT(least, ElementsAre(1, testing::Gt(0), 0));
  EXPECT_THAT(born, ElementsAre(1, least[1], testing::AllOf(testing::Gt(0), testing::Le(99))));
  EXPECT_THAT(most, ElementsAre(11, testing::Gt(least[1]), 99));
}

TEST_F(GrowthTest, AHeroThatNoRunCanRaiseIsRefusedAndTheRunStays) {
  EXPECT_EQ(Subcode(Complete(player)), 704) << "without a digest";
  Enter();
  for (const char* hero :
       {"", "4003|1000|200|100|2|101", "-1|1000|200|100|2|101|", "4003|0|200|100|2|101|",
        "4003|1000|100000|100|2|101|", "4003|1000|200|1e3|2|101|", "4003|1000|200|100|0|101|",
        "4003|1000|200|100|11|101|", "4003|1000|200|100|2|102|", "4003|1000|200|100|2|9|",
        "4003|1000|200|100|2|101|302,9"})
    EXPECT_EQ(Subcode(Complete(player, hero)), 702) << hero;
  EXPECT_EQ(Subcode(Complete(player, grown, "")), 140);
  EXPECT_EQ(Respond(Complete(player)), 1);
}

TEST_F(GrowthTest, ARunOutlivesTheServerItsTutorsAndTheLastFreePlace) {
  Give("20,1,1002");
  Enter({.team = "1002,1|1001,1|0,0|0,0|0,0"});
  ASSERT_EQ(Respond(player.AccountCall("v2/tutor/batch_sell", {{"tutorIds", "1002"}})), 1);
  Give("30,49,4001");
  server.Kill();
  const ServerProcess next(server.Data(), {"--set", std::string("clock=") + tuesday});
  Fighter again(next, player.device);
  again.Take(again.Call("user/bind_device", {{"clientUniqueKey", player.device}}));
  again.Login();
  again.hash = player.hash;
  const Json reply = Complete(again, "1002|1000|200|100|1|102|");
  ASSERT_EQ(Respond(reply), 1);
  EXPECT_EQ(FieldsOf(reply["data"]["hero"])[11], "1002,1");
  EXPECT_EQ(reply["heroInventory"].size(), 51u);
}

}  // namespace
