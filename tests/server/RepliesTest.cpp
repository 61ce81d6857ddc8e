/*
 * Reads written JSON replies into the reply records and checks that nested, inherited and optional
 * members arrive. Numbers sent as text stay text, as in "1700000000".
 */
#include <gtest/gtest.h>

#include "engine/formats/Json.h"
#include "server/Replies.h"

using namespace Server::Json;

namespace {

TEST(Replies, ReadNestedAndInheritedMembers) {
  LoginJson login;
  ASSERT_TRUE(engine::ReadJson(
      R"({"respond": 1, "serverTime": "1700000000", "user": {"uid": "7", "notificationList": {"newReward": "2"}},
          "data": {"tutors": [], "zones": ["1|2"], "pvpScore": {"userRank": "3"}}, "userData": {}})",
      &login));
  EXPECT_EQ(login.serverTime, "1700000000");
  EXPECT_EQ(login.user->notificationList.newReward, "2");
  // An empty list that was sent is present but empty, unlike a list that was not sent.
  EXPECT_TRUE(login.data.tutors && login.data.tutors->empty());
  EXPECT_EQ(login.data.zones->at(0), "1|2");
  EXPECT_EQ(login.data.pvpScore->userRank, "3");
  // What the reply leaves out stays unset, so it can be told from an empty value.
  EXPECT_FALSE(login.data.floors || login.data.eventPvpScore || login.settings);
  EXPECT_EQ(login.errorDetail.subcode, 0);
}

TEST(Replies, ReadWhatABaseRecordAdds) {
  GrowthCardJson card;
  ASSERT_TRUE(engine::ReadJson(
      R"({"data": {"teamPower": "9", "waveList": [{"enemy": ["1|2", "3"]}], "growthTutorLimitBreak":
          {"possibility": "true"}}})",
      &card));
  EXPECT_EQ(card.data.teamPower, "9");
  EXPECT_EQ(card.data.waveList.at(0).enemy->size(), 2u);
  // The text "true" counts as true.
  EXPECT_TRUE(card.data.growthTutorLimitBreak.is_possibility());

  FriendListJson list;
  ASSERT_TRUE(engine::ReadJson(R"({"data": {"friend": ["a"], "searchUserData": "b"}})", &list));
  // The JSON name is "friend", a C++ keyword, so the member has to be called otherwise.
  EXPECT_EQ(list.data.friends->at(0), "a");
  EXPECT_EQ(list.data.searchUserData, "b");
}

}  // namespace
