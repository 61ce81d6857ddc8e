// The worlds of the main line, the daily zones and the support cards.
#include <gmock/gmock.h>

#include <set>

#include "services/Fighter.h"

namespace {

using namespace fighting;
using testing::Contains;
using testing::ElementsAre;
using MainLineTest = FighterTest;

constexpr int day = 86400;

// Joins one field of all records with spaces, so that a whole column compares with a single string
// such as "1 0 0". A record too short for the field throws through at().
std::string Column(const Json& records, size_t field) {
  std::string column;
  for (const Json& record : records) column += (column.empty() ? "" : " ") + FieldsOf(record).at(field);
  return column;
}

Json Offers(Fighter& player) {
  return player.AccountCall("mainline/helper_list")["data"]["helperList"];
}

TEST_F(MainLineTest, AWorldsLastFloorGivesItsCardAndOpensTheNext) {
  // Floor 1019 is cleared from the start, which makes 1020 the next floor to win. The setting has
  // to precede Join, where the player is made.
  server.Set("newPlayer.cleared", "1019");
  Fighter player = Join();
  const Json login = player.Login()["data"];
  EXPECT_EQ(Column(login["worlds"], 3), "1 0 0");
  EXPECT_EQ(FieldsOf(login["mainlineFloors"].back()).at(15), "20,1,1007");

  const Json win = player.Win(Beside(mainLine, 1020));
  EXPECT_THAT(win["data"]["firstCompleteReward"], ElementsAre("20|1|1007"));
  EXPECT_THAT(Column(win["tutorInventory"], 0), testing::HasSubstr("1007"));
  EXPECT_EQ(Column(win["data"]["worlds"], 3), "1 1 0");
  // A new login has to show the same worlds as the reply to the win, so the opening has been
  // stored and not just announced.
  EXPECT_EQ(player.Login()["data"]["worlds"], win["data"]["worlds"]);
  EXPECT_FALSE(player.Win(Beside(mainLine, 1020))["data"].contains("firstCompleteReward"));
}

TEST_F(MainLineTest, WorldsAndAreasFollowEachOtherWithoutGaps) {
  server.Set("newPlayer.cleared", "1236");
  const Json floors = Join().Login()["data"]["mainlineFloors"];
  int world = 0, area = 0;
  for (const Json& record : floors) {
    const std::vector<std::string> floor = FieldsOf(record);
    const std::pair place(std::stoi(floor.at(20)), std::stoi(floor.at(21)));
    // A floor stays in the area of the one before, moves to the next area of the same world, or
    // begins area 1 of the next world. After world 1, area 4, the places allowed are (1,4), (1,5)
    // and (2,1).
    EXPECT_THAT(place,
                testing::AnyOf(std::pair(world, area), std::pair(world, area + 1), std::pair(world + 1, 1)))
        << floor[0];
    // Taken over even after a mismatch, so one gap is reported once and not again for the floors
    // behind it.
    std::tie(world, area) = place;
  }
  // Without this an empty or shortened list would pass, as the loop only compares neighbours.
  EXPECT_EQ(world, 3);
}

TEST_F(MainLineTest, DailyFloorsAreNewEachDayAndOpenByTheWeekday) {
  // Thirty battles are won below, two at first and four in each of seven rounds, so the stamina
  // has to last.
  server.Set("user.currentStamina", "999");
  Fighter player = Join();
  EXPECT_TRUE(player.Win(daily)["data"].contains("firstCompleteReward"));
  EXPECT_FALSE(player.Win(daily)["data"].contains("firstCompleteReward"));

  // From Wednesday to Tuesday.
  for (int days = 0; const int zone : {204, 205, 206, 207, 207, 202, 203}) {
    SCOPED_TRACE(zone);
    // The shift is the whole distance from the start, not a step: 86400 in the first round and
    // 604800 in the seventh.
    server.Set("clockShift", std::to_string(++days * day));
    const Json floors = player.Login()["data"]["floors"];
    EXPECT_THAT(Marks(floors), testing::Not(testing::HasSubstr("+")));
    EXPECT_TRUE(player.Win(daily)["data"].contains("firstCompleteReward"));
    // The closed zone is 204 on all days but its own, when 203 takes its place. Floor ids follow
    // from the zone: 204 has 2041 to 2043.
    const Stage today{"pvp", std::to_string(zone), ""}, yesterday{"pvp", zone == 204 ? "203" : "204", ""};
    for (int floor = 1; floor <= 3; ++floor)
      EXPECT_TRUE(player.Win(Beside(today, zone * 10 + floor))["data"].contains("firstCompleteReward"));
    EXPECT_EQ(Subcode(player.Enter(Beside(yesterday, std::stoi(yesterday.zone) * 10 + 1))), 803);
  }
}

TEST_F(MainLineTest, SupportCardsAreThoseOfOthersNearThePlayersStrength) {
  ServerProcess crowded(
      {}, {"--set", "samplePlayers=120", "--set", "seed=1", "--set", std::string("clock=") + tuesday});
  Fighter beginner(crowded, "first"), veteran(crowded, "second");
  beginner.RegisterAndLogin("ルル");
  // Set between the two registrations, so the beginner keeps the plain start and only the veteran
  // gets the card 1004 at level 50.
  crowded.Set("newPlayer.more", "20,1,1004");
  crowded.Set("newPlayer.levels", "1004:50");
  veteran.RegisterAndLogin("モモ");
  for (auto [player, lowest, highest] : {std::tuple(&beginner, 1, 10), {&veteran, 35, 60}}) {
    const Json offers = Offers(*player);
    // A set, so a lender who is offered twice would leave fewer than eight names at the end.
    std::set<std::string> lenders;
    for (const Json& record : offers) {
      const std::vector<std::string> offer = FieldsOf(record);
      // Stops the test here, because the lines below index up to field 17 without a check.
      ASSERT_EQ(offer.size(), 18u);
      EXPECT_THAT(std::stoi(offer[7]), testing::AllOf(testing::Ge(lowest), testing::Le(highest)));
      EXPECT_EQ(offer[15], "false");
      EXPECT_LE(std::stoll(offer[17]), std::stoll(tuesday));
      lenders.insert(offer[0]);
    }
    EXPECT_EQ(lenders.size(), 8u);
    EXPECT_THAT(lenders, testing::Not(Contains(player->uid)));
  }
  EXPECT_EQ(beginner.uid + " " + veteran.uid, "1 2") << "the sample players take no early uids";
}

TEST_F(MainLineTest, OnlyAWinWithAnOfferedCardEarnsFriendPoints) {
  Fighter player = Join();
  const Json first = Offers(player);
  EXPECT_EQ(Offers(player), first) << "until a battle begins";
  // Returns the player's total after the battle, not the gain. A result equal to the earlier total
  // therefore means that nothing was earned.
  const auto fight = [&](const std::string& lender, bool wins) {
    EXPECT_EQ(Respond(player.Enter(mainLine, team, lender)), 1);
    wins ? player.Complete() : player.Fail();
    return player.Has("friendPoint");
  };
  const std::string lender = FieldsOf(first[0])[0];
  EXPECT_EQ(fight(lender, true), std::stoi(FieldsOf(first[0])[16]));
  const int64_t points = Number(player.Complete()["user"]["friendPoint"]);
  EXPECT_EQ(points, 10) << "the same report again";
  EXPECT_EQ(fight(lender, true), points) << "that offer is over";
  EXPECT_NE(Offers(player), first);
  EXPECT_EQ(fight(FieldsOf(Offers(player)[0])[0], false), points);
  // Fetches a new list first, so that offers are open when a uid outside of them is used.
  Offers(player);
  EXPECT_EQ(fight("900120", true), points) << "never offered";
}

TEST_F(MainLineTest, TheTutorialsHelperPaysWhatHisOfferPromises) {
  server.Set("helpers.offers", "0");  // he is alone in the list
  server.Set("user.tutorialFinished", "0");
  Fighter player = Join();
  const Json offers = Offers(player);
  ASSERT_EQ(offers.size(), 1u);
  const std::vector<std::string> guide = FieldsOf(offers[0]);
  EXPECT_EQ(Respond(player.Enter(mainLine, team, guide[0])), 1);
  player.Complete();
  EXPECT_EQ(player.Has("friendPoint"), std::stoi(guide[16]));

  player.AccountCall("tutorial/next_step");
  EXPECT_TRUE(Offers(player).empty());
  // The guide can still be named after he has left the list, but the total has to stay what the
  // first win made it.
  player.Enter(mainLine, team, guide[0]);
  player.Complete();
  EXPECT_EQ(player.Has("friendPoint"), std::stoi(guide[16])) << "no longer offered";
}

}  // namespace
