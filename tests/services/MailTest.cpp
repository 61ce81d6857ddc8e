// The present box, and what a player chooses for the profile and as the first hero.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <set>

#include "services/GameClient.h"

namespace {

using Json = GameClient::Json;
using Texts = std::vector<std::string>;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::StartsWith;

constexpr int64_t Now = 1'700'000'000, Lifetime = 30 * 86400;

class MailTest : public testing::Test {
 protected:
  // Without the mails for new players the box starts empty, and the ids of the mails a test sends
  // begin at 1.
  MailTest() {
    server.Set("clock", std::to_string(Now));
    server.Set("newPlayer.mails", "0");
  }
  void Join() { player.RegisterAndLogin("ルル"); }
  // Each group of kind, amount and id becomes one mail, numbered in this order. "1,10, 1,20, 2,3,"
  // makes three, and the id may be left empty.
  void Send(const std::string& rewards) { server.Set("mail " + player.uid, rewards); }
  Texts List() { return player.AccountCall("reward/mailbox/list")["data"]["rewards"]; }
  Json Claim(int id) {
    return player.AccountCall("reward/mailbox/claim", {{"rewardId", std::to_string(id)}});
  }
  // Without a kind everything that finds room is claimed.
  Json ClaimAll(const GameClient::Parameters& kind = {}) {
    return player.AccountCall("reward/mailbox/claim_all", kind);
  }

  // Has to come before the player, who is initialized from it.
  ServerProcess server;
  GameClient player{server};
};

TEST_F(MailTest, ANewPlayerFindsMailsOfEveryKind) {
  server.Set("newPlayer.mails", "1");
  Join();
  std::set<char> kinds;
  // The kind is the field after the first bar, so its first character is enough to tell the kinds
  // apart.
  for (const std::string& record : List()) kinds.insert(record.at(record.find('|') + 1));
  EXPECT_THAT(kinds, ElementsAre('1', '2', '3'));
  const Json reply = ClaimAll();
  EXPECT_EQ(reply["data"]["claimedReward"].size(), 5);
  EXPECT_EQ(reply["user"]["notificationList"]["newReward"], "1") << "the stamina has to wait";
}

TEST_F(MailTest, TheBoxShowsTheNewestUntilTheyExpireAndOlderOnesAsSoonAsItHasRoom) {
  server.Set("mail.limit", "3");
  server.Set("mail.title", "あ|い");
  server.Set("mail.message", "う");
  Join();
  Send("1,10, 1,20, 2,3,");
  server.Set("clock", std::to_string(Now + 100));
  // The fourth mail pushes the first out of a box for three. It isn't lost: claiming the second
  // makes room and it shows up again.
  Send("7,2,1");
  // A bar in the title would split the record, so it arrives as a slash. The mail expires 30 days
  // after it was sent: 1700000100 + 2592000 = 1702592100.
  EXPECT_THAT(List(), ElementsAre("4|2|7|2|1|あ/い|う|1700000100|1702592100|0", StartsWith("3|2|2|3||"),
                                  StartsWith("2|2|1|20||")));
  Claim(2);
  EXPECT_THAT(List(), ElementsAre(StartsWith("4|"), StartsWith("3|"), StartsWith("1|2|1|10||")));
  // At exactly this second the first three have expired, while the fourth, sent 100 seconds later,
  // can still be claimed.
  server.Set("clock", std::to_string(Now + Lifetime));
  EXPECT_EQ(player.LastCall("user/login")["user"]["notificationList"]["newReward"], "1");
  EXPECT_THAT(List(), ElementsAre(StartsWith("4|")));
  EXPECT_EQ(Subcode(Claim(3)), 402);
  EXPECT_EQ(ClaimAll()["data"]["claimedReward"].size(), 1);
}

TEST_F(MailTest, AMailIsClaimedOnceAndOnlyByItsOwner) {
  Join();
  Send("1,300, 20,1,1003");
  GameClient stranger(server, std::string(32, 'b'));
  stranger.RegisterAndLogin("モモ");
  // The id exists in the other player's box only, so the stranger is refused and the mail stays
  // claimable for its owner.
  EXPECT_EQ(Respond(stranger.AccountCall("reward/mailbox/claim", {{"rewardId", "1"}})), 0);

  const auto request = player.MakeWithAccount("reward/mailbox/claim", {{"rewardId", "1"}});
  // The same request sent twice gets the same answer, as after a lost reply. A new request for the
  // claimed mail is refused below.
  for (int sent = 0; sent < 2; ++sent) {
    const Json reply = player.Send(request);
    EXPECT_EQ(reply["data"], Json({{"coin", "300"}}));
    EXPECT_EQ(reply["user"]["notificationList"]["newReward"], "1");
  }
  EXPECT_EQ(Respond(Claim(1)), 0);
  EXPECT_EQ(Respond(Claim(99)), 0);

  // A refresh gives the inventories to compare with. The claim adds one tutor and returns the
  // other two inventories in full, unchanged.
  const Json before = player.LastCall("user/login", {{"refresh", "1"}});
  const Json reply = Claim(2);
  EXPECT_THAT(reply["data"]["tutor"].get<std::string>(), StartsWith("1003|1|"));
  EXPECT_EQ(reply["tutorInventory"].size(), before["tutorInventory"].size() + 1);
  for (const char* whole : {"heroInventory", "itemInventory"}) EXPECT_EQ(reply[whole], before[whole]);
}

TEST_F(MailTest, WhatFindsNoRoomStays) {
  server.Set("user.heroCapacity", "1");
  server.Set("user.tutorCapacity", "1");
  Join();
  // The first four find no room for their kind. Claiming them still succeeds, with empty data, and
  // they remain in the box. The fifth is a tutor the player already has.
  Send("3,5, 4,1, 30,1,4003 20,1,1003 20,1,1001");
  for (int id = 1; id <= 4; ++id) {
    const Json reply = Claim(id);
    EXPECT_EQ(Respond(reply), 1) << id;
    EXPECT_EQ(reply["data"], Json::object()) << id;
  }
  EXPECT_TRUE(Claim(5)["data"].contains("tutor")) << "a further copy needs no place";
  EXPECT_EQ(List().size(), 4);
  server.Set("give " + player.uid, "10,1,");
  // The same mail that gave nothing before is paid in full now.
  EXPECT_EQ(Claim(1)["data"]["stamina"], "5");
}

TEST_F(MailTest, ClaimingAllTakesEveryKindOrOne) {
  Join();
  const int coins = std::stoi(player.LastCall("user/login")["user"]["coin"].get<std::string>());
  // The mails get the ids 1 to 4 in this order, so the coins are in 1 and 3 and add up to 100 + 50
  // = 150.
  Send("1,100, 2,5, 1,50, 3,5,");
  Json reply = ClaimAll({{"rewardType", "1"}});
  EXPECT_THAT(reply["data"]["claimedReward"].get<Texts>(), ElementsAre(StartsWith("3|"), StartsWith("1|")));
  EXPECT_THAT(reply["data"]["rewards"].get<Texts>(), ElementsAre(StartsWith("4|"), StartsWith("2|")));
  EXPECT_EQ(reply["data"]["coin"], "150");
  EXPECT_EQ(reply["user"]["coin"], std::to_string(coins + 150));
  EXPECT_FALSE(reply["data"].contains("claimedRewardIds"));
  // Stamina, the fourth mail, finds no room and stays behind, so the next call claims nothing and
  // still succeeds.
  EXPECT_THAT(ClaimAll()["data"]["claimedReward"].get<Texts>(), ElementsAre(StartsWith("2|")));
  EXPECT_THAT(ClaimAll()["data"]["claimedReward"].get<Texts>(), IsEmpty());
}

using ChoiceTest = MailTest;

TEST_F(ChoiceTest, TheHelperIsATutorAndWhatIsNotOwnedIsNone) {
  // New players would get a favorite they don't own, which is reported as an empty text.
  server.Set("user.favoriteCharacter", "7,2");
  Join();
  const auto lend = [&](const char* card) {
    return player.AccountCall("user/save_helper_character", {{"characterId", card}});
  };
  EXPECT_NE(Respond(lend("1,2")), 1);
  const Json reply = lend("1005,1");
  EXPECT_EQ(reply["user"]["helperCharacter"], "1005,1");
  EXPECT_EQ(reply["user"]["favoriteCharacter"], "");
}

TEST_F(ChoiceTest, TheProfileRemembersWhatWasSold) {
  Join();
  server.Set("give " + player.uid, "20,1,1003 5,40,");
  const Json before = player.AccountCall("user/portfolio")["data"];
  ASSERT_EQ(Respond(player.AccountCall("v2/tutor/batch_sell", {{"tutorIds", "1003"}})), 1);
  const Json after = player.AccountCall("user/portfolio")["data"];
  // The album counts every tutor ever owned and the total those owned now. They are equal until
  // one is sold, and then only the total changes.
  EXPECT_EQ(before["tutorAlbumCount"], before["totalTutorCount"]);
  EXPECT_EQ(after["tutorAlbumCount"], before["tutorAlbumCount"]);
  EXPECT_NE(after["totalTutorCount"], before["totalTutorCount"]);
  EXPECT_EQ(after["totalSoulroll"], "40");
}

TEST_F(ChoiceTest, TheFirstHeroIsChosenUntilTheTutorialHasEnded) {
  const auto choose = [](GameClient& who, const char* hero) {
    return who.AccountCall("tutorial/next_step", {{"heroId", hero}});
  };
  Join();
  // This player has finished the tutorial, so the call succeeds but the first hero stays 4001.
  EXPECT_THAT(choose(player, "4003")["heroInventory"].get<Texts>(), ElementsAre(StartsWith("1|4001|")));

  // Has to be set before the novice registers, as it decides how a new player starts.
  server.Set("user.tutorialFinished", "0");
  GameClient novice(server, std::string(32, 'b'));
  novice.RegisterAndLogin("モモ");
  EXPECT_EQ(Respond(choose(novice, "4002")), 0);
  choose(novice, "4001");
  // A second choice replaces the first hero and doesn't add one: the inventory still holds one
  // entry, with the id 1.
  const Json reply = choose(novice, "4003");
  EXPECT_THAT(reply["heroInventory"].get<Texts>(), ElementsAre(StartsWith("1|4003|リコ|")));
  EXPECT_THAT(reply["tutorInventory"].get<Texts>(), Contains(StartsWith("1001|")));
  EXPECT_THAT(reply["user"]["heroTeamList"].get<std::string>(), StartsWith("1,"));

  server.Set("give " + novice.uid, "30,1,4003");
  // The hero given last is at the end of the inventory. His id, the text before the first bar,
  // goes into the team in place of hero 1, who is then sold.
  const std::string second = novice.LastCall("user/login")["heroInventory"].back();
  const std::string team = second.substr(0, second.find('|')) + ",1001,0";
  novice.AccountCall("user/save_hero_team", {{"teamList", team + "|0,0,0|0,0,0|0,0,0|0,0,0|0,0,0|0,0,0"}});
  EXPECT_EQ(Respond(novice.AccountCall("hero/sell", {{"heroIds", "1"}})), 1);
  // With hero 1 gone there is nothing left to exchange, and the second hero, also a 4003, must not
  // be taken for him.
  EXPECT_THAT(choose(novice, "4001")["heroInventory"].get<Texts>(), ElementsAre(second)) << "he is sold";
}

}  // namespace
