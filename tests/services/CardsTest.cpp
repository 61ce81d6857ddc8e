// Giving cards away, teams, locks, names and consumables.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "services/GameClient.h"

namespace {

using Json = GameClient::Json;
using Texts = std::vector<std::string>;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;
using testing::StartsWith;

// The hero 1 leads 1001 and 1005; 1009, 1013 and 1017 stand only in the tutor team.
class CardsTest : public testing::Test {
 protected:
  // The settings come before the registration, since the player gets the extra cards as a
  // newcomer. Among them are three copies of 1002, which the tests sell down to none, and a second
  // copy of 1001.
  CardsTest() {
    server.Set("clock", "1700000000");
    server.Set("newPlayer.more", "30,2,4003 20,3,1002 20,1,1003 20,1,1004 20,1,1001 7,2,5602 5,990,");
    player.RegisterAndLogin("ルル");
    // Read once the player has everything, so that the tests can state their proceeds as a
    // difference and need not know the opening sum.
    coins = std::stoi(Belongings()["user"]["coin"].get<std::string>());
  }
  Json Ask(const std::string& path, const GameClient::Parameters& parameters) {
    return player.AccountCall(path, parameters);
  }
  // Any account call that succeeds would do to see the inventories. This one gives hero 1 the same
  // name each time, so two replies can be compared without the renaming itself showing up as a
  // change.
  Json Belongings() { return Ask("hero/change_name", {{"heroId", "1"}, {"heroName", "リト"}}); }

  // Stands before the player, who is built with a reference to it; members are built in this order
  // and destroyed in the reverse one.
  ServerProcess server;
  GameClient player{server};
  int coins = 0;
};

TEST_F(CardsTest, RefusesWithAReasonAndChangesNothing) {
  // These three calls make the obstacles for the cases below: 1013 helps, 1003 and hero 3 are
  // locked. Standing in a tutor team alone would not hold 1013 back, as the sale of 1009 in the
  // next test shows.
  Ask("user/save_helper_character", {{"characterId", "1013,1"}});
  Ask("v2/tutor/favourite", {{"tutorIds", "1003"}});
  Ask("hero/favourite", {{"heroIds", "3"}});
  const std::string sell = "v2/tutor/batch_sell", heroes = "user/save_hero_team",
                    tutors = "user/save_tutor_team";
  // Several lists pair the sellable 1002 or hero 2 with an entry that must be refused, so a sale
  // that went card by card would show in the inventory afterwards. Team lists are refused as a
  // whole with 521: for a card twice in one team, a hero in two, a wrong number of places or a
  // sixth tutor team.
  const struct {
    std::string path;
    GameClient::Parameters parameters;
    int reason;
  } cases[] = {
      {sell, {{"tutorIds", ""}}, 170},
      {sell, {{"tutorIds", "1002,1002"}}, 170},
      {sell, {{"tutorIds", "1002,1020"}}, 170},
      {sell, {{"tutorIds", "1002,1001"}}, 520},  // also with a spare copy
      {sell, {{"tutorIds", "1013"}}, 520},
      {sell, {{"tutorIds", "1002,1003"}}, 520},  // a locked one
      {"v2/tutor/sell", {{"tutorId", "1003"}, {"quantity", "1"}}, 520},
      {"growth/tutor_skill", {{"targetTutorId", "1001"}, {"tutorIds", "1003"}}, 520},
      {"hero/sell", {{"heroIds", "2,3"}}, 520},
      {"hero/sell", {{"heroIds", "2,1"}}, 520},
      {"hero/sell", {{"heroIds", "2,2"}}, 170},
      {"hero/sell", {{"heroIds", "1002"}}, 170},
      {"v2/tutor/sell", {{"tutorId", "1002"}, {"quantity", "4"}}, 170},
      {"v2/tutor/sell", {{"tutorId", "1002"}, {"quantity", "-1"}}, 170},
      {"v2/tutor/sell", {{"tutorId", "1005"}, {"quantity", "1"}}, 520},
      {"tutor/buy", {{"tutorId", "1004"}, {"quantity", "1"}}, 522},
      {"tutor/buy", {{"tutorId", "77"}, {"quantity", "1"}}, 522},
      {"tutor/buy", {{"tutorId", "1001"}, {"quantity", "-1"}}, 522},
      {"tutor/buy", {{"tutorId", "1001"}, {"quantity", "4"}}, 170},
      {heroes, {{"teamList", "0,0,0|0,0,0"}}, 521},
      {heroes, {{"teamList", "1,1001,0|2,0,0"}}, 521},
      {heroes, {{"teamList", "1,1001,0|0,1001,0"}}, 521},
      {heroes, {{"teamList", "1001,1005,0"}}, 521},
      {heroes, {{"teamList", "1,1001,1001"}}, 521},
      {heroes, {{"teamList", "1,1020,0"}}, 521},
      {heroes, {{"teamList", "1,1001"}}, 521},
      {tutors, {{"teamList", "1001,0,0,0,1001"}}, 521},
      {tutors, {{"teamList", "1,0,0,0,0"}}, 521},
      {tutors, {{"teamList", "0,0,0,0,0|0,0,0,0,0|0,0,0,0,0|0,0,0,0,0|0,0,0,0,0|0,0,0,0,0"}}, 521},
      {"hero/change_name", {{"heroId", "1"}, {"heroName", ""}}, 140},
      {"hero/change_name", {{"heroId", "1"}, {"heroName", "a|b"}}, 140},
      {"hero/change_name", {{"heroId", "1"}, {"heroName", "あいうえおかきくけこさ"}}, 140},
      {"hero/change_name", {{"heroId", "9"}, {"heroName", "a"}}, 170},
      {"user/item_consume", {{"itemId", "5601"}, {"amount", "1"}}, 500},
      {"user/item_consume", {{"itemId", "5602"}, {"amount", "3"}}, 170},
      {"user/item_consume", {{"itemId", "5602"}, {"amount", "-1"}}, 170},
      {"user/item_consume", {{"itemId", "7"}, {"amount", "1"}}, 170},
  };
  // Taken after the locks and the helper are set, so that only the refused calls lie between the
  // two snapshots.
  const Json before = Belongings();
  for (const auto& test : cases)
    EXPECT_EQ(Subcode(Ask(test.path, test.parameters)), test.reason)
        << test.path << " " << Json(test.parameters);
  const Json after = Belongings();
  // Compared once for all cases together; a difference here does not tell which call made it.
  for (const char* part : {"user", "tutorInventory", "heroInventory", "itemInventory"})
    EXPECT_EQ(after[part], before[part]);
}

TEST_F(CardsTest, ASaleTakesSpareCopiesFirstAndTheLastCardLeavesEverything) {
  // 1009 is now both the favourite and third in the first tutor team, so its sale has two places
  // to clear.
  Ask("user/save_favorite_character", {{"characterId", "1009,1"}});
  const Json reply = Ask("v2/tutor/batch_sell", {{"tutorIds", "1002,1009,1003,1004"}});
  EXPECT_EQ(reply["user"]["coin"], std::to_string(coins + 150 + 50 + 500 + 1500));
  EXPECT_THAT(Texts(reply["itemInventory"]), testing::IsSupersetOf({"1|6|19", "20|6|4", "1|5|1"}));
  // The second field counts the copies beyond the first: of three one is sold, two remain, and the
  // record says 1.
  EXPECT_THAT(Texts(reply["tutorInventory"]), Contains(StartsWith("1002|1|")));
  EXPECT_THAT(Texts(reply["tutorInventory"]), Not(Contains(StartsWith("1009|"))));
  // The sold card leaves a 0 in its place; the cards behind it do not move up.
  EXPECT_THAT(reply["user"]["tutorTeamList"].get<std::string>(), StartsWith("1001,1005,0,1013,1017|0,"));

  // Two copies of a card no longer owned make a new record with one spare. Buying it back does not
  // make it the favourite again.
  const Json again = Ask("tutor/buy", {{"tutorId", "1009"}, {"quantity", "2"}});
  EXPECT_THAT(again["data"]["tutor"].get<std::string>(), StartsWith("1009|1|"));
  EXPECT_EQ(again["user"]["soulRoll"], "400");
  EXPECT_EQ(again["user"]["favoriteCharacter"], "");

  const Json traded = Ask("v2/tutor/sell", {{"tutorId", "1002"}, {"quantity", "2"}});
  // 300 more than after the purchase, so 150 for each of the two copies.
  EXPECT_EQ(traded["user"]["soulRoll"], "700");
  EXPECT_EQ(traded["user"]["fragment"], "6");
  EXPECT_THAT(Texts(traded["tutorInventory"]), Not(Contains(StartsWith("1002|"))));
}

TEST_F(CardsTest, HeroesAreMarkedAndWithoutAMarkSold) {
  // Hero 9 is not owned and drops out of both lists without an error. The mark 77 is replaced by
  // 1, while 4 is kept.
  const Json marked = Ask("hero/favourite", {{"bookMarkHeroes", "2,4|3,77|9,1"}, {"heroIds", "2,3,9"}});
  EXPECT_THAT(Texts(marked["userData"]["bookMarkHeroes"]), ElementsAre("2|4", "3|1"));
  EXPECT_THAT(Texts(marked["userData"]["favouriteHeroes"]), ElementsAre("2", "3"));

  // The list replaces the earlier one, so an empty one unlocks both heroes; with hero 3 still
  // locked the sale would end in 520.
  Ask("hero/favourite", {{"heroIds", ""}});
  const Json sold = Ask("hero/sell", {{"heroIds", "3,2"}});
  EXPECT_THAT(Texts(sold["data"]["heroes"]), ElementsAre("3", "2"));
  EXPECT_EQ(sold["user"]["coin"], std::to_string(coins + 2000));
  // An unknown card is skipped and a repeated one kept once. The same reply shows that the sold
  // heroes took their bookmarks with them.
  const Json locks = Ask("v2/tutor/favourite", {{"tutorIds", "77,1001,1001"}})["userData"];
  EXPECT_THAT(Texts(locks["favouriteTutors"]), ElementsAre("1001"));
  EXPECT_THAT(Texts(locks["bookMarkHeroes"]), IsEmpty());
}

TEST_F(CardsTest, EveryPlayerHasSevenNamedHeroTeamsAndFiveTutorTeams) {
  // The empty second name and the four that are not given fall back to the numbered default.
  Ask("user/save_team_name", {{"teamName", "一番||三番"}});
  // A tutor may serve in several teams, and so may a hero in either role, as long as none is twice
  // in the same team. Teams left out are filled up with zeros.
  const Json user = Ask("user/save_hero_team", {{"teamList", "1,1001,0|1,0,1001"}})["user"];
  EXPECT_EQ(user["teamName"], "一番|チーム2|三番|チーム4|チーム5|チーム6|チーム7");
  EXPECT_EQ(user["heroTeamList"], "1,1001,0|1,0,1001|0,0,0|0,0,0|0,0,0|0,0,0|0,0,0");
  EXPECT_EQ(std::ranges::count(user["tutorTeamList"].get<std::string>(), '|'), 4);
}

TEST_F(CardsTest, AConsumableGivesItsStaminaAlsoBeyondTheMaximum) {
  const int most = std::stoi(Belongings()["user"]["maxStamina"].get<std::string>());
  // One point below the maximum is enough: with full stamina the same item is refused with 500.
  // The whole 20 are then added, which ends 19 above the maximum.
  server.Set("give " + player.uid, "3,-1,");
  const Json reply = Ask("user/item_consume", {{"itemId", "5601"}, {"amount", "1"}});
  EXPECT_EQ(reply["user"]["currentStamina"], std::to_string(most - 1 + 20));
  EXPECT_THAT(Texts(reply["itemInventory"]), Contains("5601|12|0"));
}

}  // namespace
