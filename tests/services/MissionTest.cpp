/*
 * Plays deeds against a server with a fixed clock and seed, then checks how missions, bingo boards
 * and hero offers count, pay and expire. Each test has a server and a registered player of its
 * own. Progress comes either from real requests such as a won battle or straight from Does, and
 * Progress reads it back from the mission records of a reply. Claims change the same account, so
 * the order of calls within a test matters: later numbers build on earlier claims, gifts and clock
 * changes.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <set>

#include "services/GameClient.h"

namespace {

using Json = GameClient::Json;
using std::to_string;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;

constexpr int64_t tuesday = 1699930000, day = 86400;  // at noon
constexpr int common = 1, bingo = 2;
constexpr int hasEnded = 402, cannotClaim = 410, cannotOffer = 411;

// "value|is new|is claimed" of a mission in a reply; empty without its record.
std::string Progress(const Json& reply, int id, int type = common) {
  // The type is part of the key because both kinds use the same ids: "101|1|" and "101|2|" are
  // different missions. The closing bar keeps id 10 from matching 101.
  const std::string head = to_string(id) + "|" + to_string(type) + "|";
  for (const std::string record : reply.at("missions")) {
    if (record.starts_with(head)) return record.substr(head.size());
  }
  return "";
}

class MissionTest : public testing::Test {
 protected:
  MissionTest() { player.RegisterAndLogin("ルル"); }

  Json Call(const std::string& path, const GameClient::Parameters& parameters = {}) {
    return player.AccountCall(path, parameters);
  }
  Json List() { return Call("mission/list"); }
  Json Login() { return player.LastCall("user/login"); }
  Json Claim(int id) { return Call("mission/general/claim", {{"missionId", to_string(id)}}); }
  Json ClaimAll(int group) { return Call("mission/claim_all", {{"groupId", to_string(group)}}); }
  Json Offer(int offer, int hero) {
    return Call("mission/offer/claim", {{"heroId", to_string(hero)}, {"offerMissionId", to_string(offer)}});
  }
  void Give(const std::string& rewards) { server.Set("give " + player.uid, rewards); }
  // Each is "deed:value" or "deed:value:times".
  void Does(const std::string& deeds) { server.Set("deeds " + player.uid, deeds); }
  void SetTime(int64_t time) {
    server.Set("clock", to_string(time));
    player.Call("data/config", {});  // tells the client the time
  }

  Json Win(int floor, int combo = 1) {
    // The copy is taken before either list grows, so both requests name the same floor and zone
    // while each adds its own fields.
    GameClient::Parameters stage = {{"floorId", to_string(floor)}, {"zoneId", "101"}}, entry = stage;
    entry.insert(entry.end(), {{"team", "1,1001,1005"}, {"helperUid", "0"}});
    // The hash comes from the reply to mainline/enter, so the battle has to be entered before it
    // can be completed. The combo is the fifth field of the wave: for 4 the record reads
    // "1|1|0|100|4|0|28|0".
    stage.insert(stage.end(),
                 {{"floorHash", Call("mainline/enter", entry)["data"]["floorHash"]},
                  {"endWave", "0"},
                  {"battleStat", R"({"waves":["1|1|0|100|)" + to_string(combo) + R"(|0|28|0"]})"}});
    return Call("mainline/complete", stage);
  }

  int Mails() { return std::stoi(Login()["user"]["notificationList"]["newReward"].get<std::string>()); }

  // Declared before the client, which is built from it and has to be destroyed first. New players
  // get no mails here, so Mails() counts from zero.
  ServerProcess server{
      {}, {"--set", "clock=" + to_string(tuesday), "--set", "seed=1", "--set", "newPlayer.mails=0"}};
  GameClient player{server};
};

TEST_F(MissionTest, EachKindIsCountedInTheRequestOfItsDeed) {
  EXPECT_EQ(Login()["user"]["notificationList"]["newClaimableMission"], "0");
  EXPECT_EQ(Progress(player.LastCall("user/login", {{"refresh", "1"}}), 101), "0|0|0");

  EXPECT_EQ(Win(1011, 4)["user"]["notificationList"]["newClaimableMission"], "1");
  Win(1011, 9);
  Win(1012, 3);
  Call("user/change_name", {{"name", "ルル"}});  // no change
  Call("user/change_name", {{"name", "ララ"}});
  Call("user/profile", {{"selfIntroduction", "よろしく"}});
  Call("user/save_favorite_character", {{"characterId", "1001,1"}});
  Call("user/save_helper_character", {{"characterId", "1005,1"}});
  for (const char* isPreview : {"1", "0"}) {
    ASSERT_EQ(Respond(Call("growth/tutor", {{"tutorId", "1001"}, {"itemIds", "1,1"}, {"test", isPreview}})),
              1);
  }
  Give("20,2,1003 20,1,1007 20,1,1004");  // two different ones of the rarity SR
  Does("1:1 1:2");
  SetTime(tuesday + day);
  Login();
  Login();

  const Json before = List();
  // Mission 401 counts the three wins. 406 keeps the highest combo, 9, and neither the last one,
  // 3, nor the sum, 16.
  const struct {
    int id, type;
    const char* progress;
  } expected[] = {{401, common, "3|0|0"}, {406, common, "9|0|0"}, {409, common, "2|0|0"},
                  {412, common, "2|0|0"}, {420, common, "2|0|0"}, {422, common, "1|0|0"},
                  {425, common, "2|0|0"}, {427, common, "1|0|0"}, {106, bingo, "3|0|0"},
                  {102, common, "3|0|0"}};
  for (const auto& [id, type, progress] : expected) EXPECT_EQ(Progress(before, id, type), progress) << id;

  int fromR = 0;
  Json draw = Call("shop/draw_card", {{"machineId", "1"}, {"quantity", "10"}});
  for (const Json& card : draw["data"]["packs"][0]["cardIds"]) {
    // Counts the cards outside the five common tutors. The draw decides how many there are, so the
    // expected number is taken from the reply itself.
    fromR += !std::set<int>{1001, 1005, 1009, 1013, 1017}.contains(card["id"].get<int>());
  }
  EXPECT_EQ(Progress(List(), 415), "10|0|0");
  // The count stops at the mission's goal: ten such cards would still show 8.
  EXPECT_THAT(Progress(List(), 123, bingo), StartsWith(to_string(std::min(fromR, 8)) + "|"));
}

TEST_F(MissionTest, BattlesWithEveryComboTakeNoMoreRoomThanOne) {
  const auto size = [&] { return server.Ask("journal " + player.uid, "now").size(); };
  // One battle comes first, so that the journal already holds an entry of this kind when its size
  // is taken.
  Does("2:500");
  const size_t before = size();
  std::string battles;
  // 899 battles with the combos 100 to 998. An entry for each would need at least 899 characters,
  // far beyond the 100 allowed below.
  for (int combo = 100; combo < 999; ++combo) battles += "2:" + to_string(combo) + " ";
  Does(battles);
  EXPECT_LT(size(), before + 100);
}

TEST_F(MissionTest, AClaimPaysOnceAndStepsCountTheClaims) {
  EXPECT_EQ(Subcode(Claim(101)), cannotClaim) << "unfinished";
  EXPECT_EQ(Subcode(Claim(99999)), cannotClaim);
  Does("2:5:5 5:10:10");
  Json claim = Claim(101);
  EXPECT_EQ(claim["data"], Json({{"diamond", "5"}}));
  // The 50 diamonds of a new player and the 5 of this mission.
  EXPECT_EQ(claim["user"]["diamond"], "55");
  EXPECT_EQ(Progress(claim, 101), "1|0|1");
  EXPECT_EQ(Progress(claim, 101, bingo), "");
  // The third field counts the claims made in the group and the fourth tells whether the step's
  // own reward is claimed. One claim is too few for step 11.
  EXPECT_THAT(claim["missionProgressStage"], Contains("11|1|1|0"));
  EXPECT_EQ(Subcode(Claim(101)), cannotClaim);
  EXPECT_EQ(Subcode(Call("mission/progress/claim", {{"progressId", "11"}})), cannotClaim);

  // Five claims at once join the one of 101, which makes six and completes step 11 in the same
  // request. The rewards list the missions first, so index 4 belongs to 108 and index 5 to the
  // step.
  Json all = ClaimAll(1)["data"];
  EXPECT_THAT(all["claimedMission"], ElementsAre(StartsWith("102|"), StartsWith("103|"), StartsWith("106|"),
                                                 StartsWith("107|"), StartsWith("108|")));
  EXPECT_THAT(all["claimedProgress"], ElementsAre("11|1|6|1"));
  EXPECT_THAT(all["rewards"][4]["tutor"], StartsWith("1005|1|"));
  EXPECT_EQ(all["rewards"][5]["diamond"], "10");
  // Comparing the text also checks that the empty lists are present and in this order.
  EXPECT_EQ(ClaimAll(1)["data"].dump(), R"({"rewards":[],"claimedMission":[],"claimedProgress":[]})");
  Json portfolio = Call("user/portfolio")["data"];
  EXPECT_EQ(portfolio["missionComplete"], "6");
  EXPECT_EQ(portfolio["milestoneComplete"], "1");

  EXPECT_THAT(ClaimAll(2)["data"]["claimedMission"], ElementsAre(StartsWith("201|"), StartsWith("204|")))
      << "the stamina of 202 waits while it is full";
  EXPECT_EQ(Claim(202)["data"]["stamina"], "10") << "but is not refused";

  Give("20,1,1002 20,1,1006");
  Does("3:1 3:2 3:3 3:4 7:0:3 8:0");
  // Six more claims after the six above bring the group to twelve, enough for step 13.
  for (const int mission : {104, 105, 109, 110, 111, 112}) EXPECT_EQ(Respond(Claim(mission)), 1);
  const Json last = Call("mission/progress/claim", {{"progressId", "13"}});
  EXPECT_THAT(last["data"]["tutor"], StartsWith("1014|1|"));
  // The tutors 1002 and 1006 from the gift and 1014 from the step make three. The copy of 1005
  // that mission 108 paid adds nothing, as the player had that tutor already.
  EXPECT_EQ(Progress(last, 109, bingo), "3|0|0") << "a new tutor counts there, too";
}

TEST_F(MissionTest, TheFirstDayPaysForTenCardsAndEachDayForOne) {
  // Returns the balance after claiming. Once a group has nothing left to claim, the same call just
  // reads the balance, as the second call for group 1 does below.
  auto diamonds = [&](int group) { return std::stoi(ClaimAll(group)["user"]["diamond"].get<std::string>()); };
  Does("2:6:5 3:1 3:2 3:3 3:4 5:10 7:0 8:0");
  EXPECT_GE(diamonds(1), 50 + 50);
  const int before = diamonds(1);
  EXPECT_EQ(diamonds(2) - before, 5);
}

TEST_F(MissionTest, GroupsBeginAnewAndCountOnlyWhileTheyRun) {
  Does("2:1:8");
  ASSERT_EQ(Respond(Claim(201)), 1);
  SetTime(tuesday + day);
  // The clock has passed the end of the day, but no login has followed yet. The login after these
  // two refusals shows the new day's group at zero.
  EXPECT_EQ(Subcode(Claim(202)), hasEnded) << "yesterday's";
  EXPECT_EQ(Subcode(ClaimAll(2)), hasEnded);
  Json wednesday = Login();
  EXPECT_EQ(Progress(wednesday, 201), "0|0|0");
  EXPECT_THAT(wednesday["missionProgressStage"], Contains("21|2|0|0"));
  // The eight battles of Tuesday still count here, because this group runs until Monday.
  EXPECT_EQ(Progress(wednesday, 303), "8|0|0");

  SetTime(tuesday + 5 * day);  // on Sunday the festival's rewards can still be claimed
  Does("2:1");
  EXPECT_EQ(Progress(Login(), 303), "9|0|0");
  // The battle on Sunday raised the weekly mission from 8 to 9 but not this one: the festival no
  // longer counts, though its finished missions can be claimed.
  EXPECT_EQ(Progress(List(), 502), "8|0|0");
  EXPECT_EQ(Respond(Claim(501)), 1);

  SetTime(tuesday + 6 * day);
  Json monday = Login();
  EXPECT_EQ(Progress(monday, 303), "0|0|0");
  EXPECT_EQ(Progress(monday, 501), "0|0|0");
  // 401 belongs to no running period, so it keeps all nine battles while the two above start from
  // zero.
  EXPECT_EQ(Progress(monday, 401), "9|0|0");
}

TEST_F(MissionTest, ACellIsMailedAtOnceAndNewUntilAListHasSaidSo) {
  Does("2:1:3");
  EXPECT_EQ(Mails(), 1);
  EXPECT_EQ(Progress(Login(), 101, bingo), "3|1|1");
  EXPECT_EQ(Progress(Login(), 105, bingo), "3|0|0");
  // Logins report the cell as new without using that up. The first list still says so, and only
  // the list after it shows 0.
  EXPECT_EQ(Progress(List(), 101, bingo), "3|1|1");
  EXPECT_EQ(Progress(List(), 101, bingo), "3|0|1");
  EXPECT_EQ(Progress(Login(), 202, bingo), "0|0|0") << "that board is locked";

  Does("2:10:17 7:0:8 5:10:15");  // the cells 1, 3, 4, 5, 7, 8, 14, 15, 19, 20, 21 and 25
  // The twelve cells include cell 1, mailed above. On the board of five by five, the cells 1, 7,
  // 19 and 25 form a diagonal with the star at 13; no other line is full.
  EXPECT_EQ(Mails(), 12 + 1) << "and the diagonal through the star";
}

TEST_F(MissionTest, AnOfferTakesAFittingHeroAndCoolsDown) {
  Give("30,2,4003 30,1,4001");  // the heroes 2 and 3 are of water
  EXPECT_EQ(Subcode(Offer(1, 4)), cannotOffer) << "of fire";
  EXPECT_EQ(Subcode(Offer(3, 2)), cannotOffer) << "it has the skill, but is too slow";
  EXPECT_EQ(Subcode(Offer(1, 9)), cannotOffer);
  EXPECT_EQ(Subcode(Offer(99, 2)), cannotOffer);
  Call("user/save_hero_team", {{"teamList", "1,1001,1005|2,1009,1013"}});
  EXPECT_EQ(Respond(Offer(1, 2)), 0) << "in a team";
  Call("hero/favourite", {{"heroIds", "3"}});
  EXPECT_EQ(Subcode(Offer(1, 3)), cannotOffer) << "locked";
  // An empty list unlocks the hero again, so that the offer below can take him.
  Call("hero/favourite", {{"heroIds", ""}});

  Json taken = Offer(1, 3);
  EXPECT_EQ(taken["data"]["reward"], Json({{"diamond", "3"}, {"coin", "2000"}}));
  EXPECT_EQ(taken["user"]["diamond"], "53");
  // Hero 3 is gone from the inventory: the offer uses up the hero it takes.
  EXPECT_THAT(taken["heroInventory"], ElementsAre(StartsWith("1|"), StartsWith("2|"), StartsWith("4|")));
  EXPECT_THAT(taken["data"]["offerMissions"][0], HasSubstr("|86400|" + to_string(tuesday + day) + "|"));

  // Takes hero 2 out of the teams, so the next refusal can only come from the cooldown.
  Call("user/save_hero_team", {{"teamList", "1,1001,1005"}});
  EXPECT_EQ(Subcode(Offer(1, 2)), cannotOffer) << "cooling down";
  // Exactly the end time named in the reply above: at that second the offer is open again.
  SetTime(tuesday + day);
  EXPECT_THAT(List()["data"]["offerMissions"][0], HasSubstr("|86400|0|"));
  EXPECT_EQ(Respond(Offer(1, 2)), 1);
}

TEST_F(MissionTest, AOneTimeOfferIsLeftOutOnceItIsTaken) {
  Give("30,2,4003");
  EXPECT_EQ(List()["data"]["offerMissions"].size(), 6u);
  EXPECT_THAT(Offer(6, 2)["data"]["offerMissions"], testing::Each(testing::Not(StartsWith("6|"))));
  // Thirty days are far longer than the one-day cooldown seen in the test before, so an offer
  // still absent is gone for good.
  SetTime(tuesday + 30 * day);
  EXPECT_EQ(List()["data"]["offerMissions"].size(), 5u);
  // Hero 3 is of the same kind as hero 2, whom the offer accepted, so the refusal is due to the
  // offer and not to the hero.
  EXPECT_EQ(Subcode(Offer(6, 3)), cannotOffer);
}

}  // namespace
