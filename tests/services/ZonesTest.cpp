// Deals, the ends of dungeons, rankings and classes, fragments and the search.
#include <gmock/gmock.h>

#include "services/Fighter.h"

namespace {

using namespace fighting;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::StartsWith;

constexpr int64_t day = 86400;
constexpr int64_t pointsOfAWin = 1591;  // at difficulty 1

class ZonesTest : public FighterTest {
 protected:
  ZonesTest() {
    server.Set("newPlayer.mails", "0");
    server.Set("bingo.counts", "0");
    server.Set("user.currentStamina", "500");
  }

  void Wait(int64_t seconds) { server.Set("clockShift", std::to_string(_shift += seconds)); }

  static Json Shuffle(Fighter& player, const std::string& zone, int difficulty) {
    return player.AccountCall("pvp/shuffle", {{"zoneId", zone}, {"difficulty", std::to_string(difficulty)}});
  }
  static Json Pass(Fighter& player, int floor) {
    return player.AccountCall("dungeon/pass", {{"floorId", std::to_string(floor)}, {"zoneId", dungeon.zone}});
  }
  static Json End(Fighter& player, bool isGiveUp) {
    return player.AccountCall("dungeon/end", {{"zoneId", dungeon.zone}, {"isGiveUp", isGiveUp ? "1" : "0"}});
  }
  static Json Ask(Fighter& player, const char* path, const Stage& where) {
    return player.AccountCall(path, {{"zoneId", where.zone}})["data"];
  }
  static std::vector<std::string> ZoneIn(const Json& reply, const std::string& id) {
    for (const Json& zone : reply["data"]["zones"])
      if (FieldsOf(zone)[0] == id) return FieldsOf(zone);
    return {};
  }
  static std::string Run(const Json& reply) {
    const std::vector<std::string> zone = FieldsOf(reply["data"]["zone"]);
    return "level " + zone.at(15) + " with " + zone.at(17);
  }
  // The rewards of the mails with this title, as in "2,5, 1,1000,", by type.
  static std::vector<std::string> Mailed(Fighter& player, const std::string& title) {
    std::vector<std::string> rewards;
    const Json mails = player.AccountCall("reward/mailbox/list")["data"]["rewards"];
    for (const Json& mail : mails) {
      const std::vector<std::string> fields = FieldsOf(mail);
      if (fields.at(5) == title) rewards.push_back(fields[2] + "," + fields[3] + "," + fields[4]);
    }
    std::ranges::sort(rewards);
    return rewards;
  }

 private:
  int64_t _shift = 0;
};

TEST_F(ZonesTest, AShuffleIsFreeAfterAnHourAndElseCostsStamina) {
  server.Set("user.currentStamina", "9");
  server.Set("user.maxStamina", "9");
  Fighter player = Join();
  const Json first = Shuffle(player, normal.zone, 1);
  EXPECT_EQ(first["user"]["currentStamina"], "9");
  EXPECT_EQ(first["data"]["floors"].size(), 5u);
  EXPECT_EQ(first["data"]["lastRefreshTime"], tuesday);
  EXPECT_EQ(ZoneIn(first, normal.zone).at(6), tuesday);
  EXPECT_EQ(first["data"]["zones"], player.Login()["data"]["zones"]);

  const GameClient::Request paid =
      player.MakeWithAccount("pvp/shuffle", {{"zoneId", "401"}, {"difficulty", "1"}});
  const Json dealt = player.Send(paid)["data"]["floors"];
  EXPECT_EQ(player.Send(paid)["data"]["floors"], dealt) << "sent again";
  EXPECT_EQ(player.Has("currentStamina"), 4);
  EXPECT_EQ(Subcode(Shuffle(player, normal.zone, 1)), 174);
  EXPECT_THAT(Marks(player.Login()["data"]["floors"]), testing::HasSubstr(Marks(dealt)));

  Wait(3600);
  const int64_t stamina = player.Has("currentStamina");
  EXPECT_EQ(Number(Shuffle(player, normal.zone, 1)["user"]["currentStamina"]), stamina);
}

TEST_F(ZonesTest, OnlyOpenZonesDealAndOnlyWhatTheGameOffers) {
  server.Set("user.maxPvpDifficulty", "7");
  Fighter player = Join();
  const struct {
    const char* zone;
    int difficulty, subcode;
  } cases[] = {{"401", 7, -1},  {"401", 8, 802}, {"401", 0, 802}, {"301", 6, -1},
               {"301", 7, 802}, {"301", 8, 802}, {"501", 4, -1},  {"801", 5, -1},
               {"503", 2, 801}, {"201", 1, 801}, {"701", 1, 801}, {"999", 1, 801}};
  for (const auto& test : cases) {
    SCOPED_TRACE(std::string(test.zone) + " at " + std::to_string(test.difficulty));
    const Json reply = Shuffle(player, test.zone, test.difficulty);
    ASSERT_EQ(Subcode(reply), test.subcode);
    if (test.subcode != -1) continue;
    EXPECT_EQ(reply["data"]["floors"].size(), 5u);
    for (const Json& floor : reply["data"]["floors"])
      EXPECT_EQ(FieldsOf(floor)[5], std::to_string(test.difficulty));
  }
}

TEST_F(ZonesTest, AClearedDealOpensTheNextDifficultyAndTheNextIsNew) {
  Fighter player = Join();
  const auto clear = [&](const Json& floors) {
    Json win;
    for (const Json& floor : floors) win = player.Win({"pvp", normal.zone, FieldsOf(floor)[0]});
    EXPECT_EQ(win["data"]["zoneCompleteReward"], "2,5,");
    EXPECT_EQ(ZoneIn(win, normal.zone).at(11), "1");
    return win["user"]["maxPvpDifficulty"];
  };
  EXPECT_EQ(clear(Shuffle(player, normal.zone, 1)["data"]["floors"]), "2");
  const Json again = Shuffle(player, normal.zone, 1);
  EXPECT_EQ(ZoneIn(again, normal.zone).at(11), "0");
  EXPECT_THAT(Marks(again["data"]["floors"]), testing::Not(testing::HasSubstr("+")));
  EXPECT_EQ(clear(again["data"]["floors"]), "2") << "not at the highest";

  const Json harder = Shuffle(player, normal.zone, 2)["data"]["floors"];
  const Stage first{"pvp", normal.zone, FieldsOf(harder[0])[0]};
  EXPECT_GE(std::stod(FieldsOf(player.Enter(first)["data"]["floor"])[13]), 1.25);
  EXPECT_EQ(FieldsOf(player.Complete()["data"]["totalScore"]).at(15), "1.1000");
  player.Enter(first);
  Shuffle(player, normal.zone, 1);
  EXPECT_EQ(Subcode(player.Complete()), 805) << "a battle doesn't outlast its deal";
}

TEST_F(ZonesTest, SkipsLeadBothWaysForTheirPrice) {
  server.Set("user.coin", "100");  // and the login's 500
  Fighter player = Join();
  EXPECT_EQ(Subcode(Pass(player, 7013)), 804) << "not started";
  player.StartDungeon();
  EXPECT_EQ(Subcode(Pass(player, 7011)), 802) << "a battle";
  EXPECT_EQ(Subcode(player.Enter(Beside(dungeon, 7013))), 802) << "no battle";
  EXPECT_EQ(Subcode(Pass(player, 7033)), 804) << "of another level";
  const Json down = Pass(player, 7013);
  EXPECT_EQ(Run(down), "level 3 with 0,0,0,0");
  EXPECT_EQ(Marks(down["data"]["dungeonFloors"]), "7031 7032 7033");
  EXPECT_EQ(down["user"]["coin"], "100");
  const Json up = Pass(player, 7033);
  EXPECT_EQ(Run(up), "level 2 with 0,0,1,0");
  EXPECT_EQ(up["user"]["currentStamina"], "495");

  const Json givenUp = End(player, true);
  EXPECT_EQ(Run(givenUp), "level 0 with 0,0,0,0");
  EXPECT_THAT(givenUp["data"]["rewardBoxes"], IsEmpty());
  player.StartDungeon();
  EXPECT_EQ(Subcode(Pass(player, 7013)), 802) << "too few coins";

  End(player, true);
  player.StartDungeon("2");
  for (const int floor : {7112, 7121, 7131}) player.Win(Beside(dungeon, floor));
  EXPECT_EQ(Run(Pass(player, 7143)), "level 5 with 0,2,0,1") << "a key for a chest";
}

TEST_F(ZonesTest, TheEscapeOpensTheChestsAndGivesTheBonusOnce) {
  Fighter player = Join();
  const auto escapeAfter = [&](const std::vector<int>& floors) {
    player.StartDungeon();
    for (const int floor : floors) {
      if (floor != 7041) EXPECT_EQ(Subcode(End(player, false)), 804) << "before the last level";
      player.Win(Beside(dungeon, floor));
    }
    const int64_t coins = player.Has("coin"), diamonds = player.Has("diamond");
    const Json end = End(player, false);
    EXPECT_EQ(Run(end), "level 0 with 0,0,0,0");
    std::map<std::string, int64_t> listed;
    for (const Json& reward : end["data"]["rewardBoxes"].at(0)["rewards"])
      for (const char* kind : {"coin", "diamond"})
        listed[kind] += reward.contains(kind) ? Number(reward[kind]) : 0;
    EXPECT_EQ(Number(end["user"]["coin"]) - coins, listed["coin"]);
    EXPECT_EQ(Number(end["user"]["diamond"]) - diamonds, listed["diamond"]);
    return std::pair(end["userData"]["completedDungeon"], listed["diamond"]);
  };
  // The golden chest of the last floor holds at most 5 diamonds; the bonus is 10.
  EXPECT_THAT(escapeAfter({7012, 7022, 7032}), testing::Pair(IsEmpty(), 0)) << "no chest, and no last win";
  EXPECT_THAT(escapeAfter({7012, 7022, 7032, 7041}), testing::Pair(ElementsAre("701|1"), testing::Ge(10)));
  EXPECT_THAT(escapeAfter({7012, 7022, 7032, 7041}), testing::Pair(ElementsAre("701|1"), testing::Le(5)));
  EXPECT_EQ(Subcode(End(player, false)), 804) << "no run";
}

TEST_F(ZonesTest, ARankingHasTheTopAndThePlayersNeighbours) {
  server.Set("samplePlayers", "120");
  Fighter player = Join(), twin = Join("second");
  const Json before = Ask(player, "pvp/list_rank", normal);
  EXPECT_THAT(before["myRank"], IsEmpty());
  ASSERT_EQ(before["top100"].size(), 100u);
  EXPECT_THAT(before["top100"][0], StartsWith("1|"));

  twin.Win(normal);
  const std::string rank = player.Win(normal)["data"]["pvpScore"]["userRank"];
  const Json lists = Ask(player, "pvp/list_rank", normal);
  ASSERT_EQ(lists["myRank"].size(), 21u);
  EXPECT_EQ(lists["myRank"][10], rank + "|" + player.uid + "|ルル|2.00|1591") << "two tutors of 1 % each";
  EXPECT_THAT(lists["myRank"][11], StartsWith(rank + "|" + twin.uid + "|")) << "equal points share a rank";
  EXPECT_EQ(std::stoll(FieldsOf(lists["myRank"][12])[0]), std::stoll(rank) + 2);
  EXPECT_GT(std::stoll(FieldsOf(lists["myRank"][9])[4]), pointsOfAWin);

  Wait(day);
  player.Login();
  EXPECT_GT(std::stoll(FieldsOf(Ask(player, "pvp/list_rank", normal)["myRank"][10])[0]), std::stoll(rank))
      << "the others have played on";
}

TEST_F(ZonesTest, PointsAndRanksAreRewardedByMailOnce) {
  server.Set("samplePlayers", "0");
  Fighter player = Join(), rival = Join("second");
  const Json offered = Ask(player, "pvp/list_reward", event);
  EXPECT_EQ(offered["userRank"], "");
  EXPECT_EQ(offered["scoreRewards"][0], "30101|301||1000|1,1000,");
  EXPECT_EQ(offered["rankRewards"][4], "30105|301||11|50|2#10#,1#2000#");

  player.Win(event);
  EXPECT_THAT(Mailed(player, "ポイント報酬"), ElementsAre("1,1000,"));
  player.Win(event);
  EXPECT_THAT(Mailed(player, "ポイント報酬"), ElementsAre("1,1000,", "5,3,"));
  for (int win = 0; win < 3; ++win) rival.Win(event);
  EXPECT_THAT(Ask(player, "pvp/list_reward", event)["userRank"], StartsWith("2|" + player.uid));

  Wait(4 * day);
  player.Login();
  EXPECT_THAT(Mailed(player, "ランキング報酬"), IsEmpty()) << "on its last day";
  Wait(8 * day);
  for (int login = 0; login < 2; ++login) {
    player.Login();
    EXPECT_THAT(Mailed(player, "ランキング報酬"), ElementsAre("1,8000,", "2,40,", "50,2,1", "70,1,20"));
  }
}

TEST_F(ZonesTest, EachWeekMovesTheClassByItsPoints) {
  server.Set("ranking.raiseScore", std::to_string(2 * pointsOfAWin));
  server.Set("mail.lifetime", std::to_string(day));
  Fighter player = Join();
  EXPECT_EQ(player.Login()["user"]["lastCheckRankingTime"], tuesday);
  const struct {
    int wins;
    const char *before, *now;
    std::vector<std::string> rewards;
    int weeksAway = 0;
  } weeks[] = {{0, "1", "1", {"1,500,"}},
               {2, "1", "2", {"1,2000,", "2,10,"}},
               {1, "2", "2", {"1,1000,"}},
               {0, "2", "1", {"1,200,"}},
               {2, "1", "2", {"2,2,"}, 2}};
  for (const auto& week : weeks) {
    for (int win = 0; win < week.wins; ++win) player.Win(normal);
    Wait((1 + week.weeksAway) * 7 * day);
    player.Login();
    for (int check = 0; check < 2; ++check) {
      const Json user = player.AccountCall("pvp/check_ranking")["user"];
      EXPECT_EQ(user["previousPvpClass"], week.before);
      EXPECT_EQ(user["pvpClass"], week.now);
      EXPECT_EQ(Mailed(player, "クラス報酬"), week.rewards);
    }
  }
}

TEST_F(ZonesTest, BossesDropTheirZonesFragments) {
  Fighter player = Join();
  const auto held = [](const Json& reply, const std::string& item) {
    for (const Json& record : reply["itemInventory"])
      if (FieldsOf(record)[0] == item && FieldsOf(record)[1] == "3") return FieldsOf(record)[2];
    return std::string("none");
  };
  player.Win({"pvp", "501", "5011"});
  player.Win({"pvp", "501", "5012"});
  player.Enter(hell);
  const Json reply = player.LeaveBoss(19000);
  EXPECT_THAT(reply["userData"]["userRewardHistory"],
              ElementsAre("501|51|2|" + held(reply, "2"), "601|51|3|" + held(reply, "3")));
}

TEST_F(ZonesTest, TheSearchedPlayersCaptainIsTheEnemy) {
  Fighter player = Join(), rival = Join("second");
  const Json data = player.Enter({"pvp", "901", rival.uid})["data"];
  EXPECT_THAT(data["floor"], StartsWith(rival.uid + "|901|"));
  EXPECT_THAT(data["waveList"][0]["enemy"][0], StartsWith("1|4001|ルル|2560|110|100|"));
  EXPECT_EQ(Respond(player.Complete()), 1);
  const int64_t stamina = player.Has("currentStamina");
  EXPECT_EQ(Subcode(player.Enter({"pvp", "901", "123456"})), 802);
  EXPECT_EQ(player.Has("currentStamina"), stamina);
}

}  // namespace
