// Friends, black lists and gifts, straight at the server.
#include <gmock/gmock.h>

#include "services/Fighter.h"

namespace {

using namespace fighting;
using testing::ElementsAre;

class FriendsTest : public FighterTest {
 protected:
  // Without this a new player would already have a request from a resident, and the lists below
  // wouldn't start empty.
  void SetUp() override { server.Set("friends.greeter", "0"); }

  static Json Does(Fighter& player, const std::string& what, const std::string& target) {
    return player.LastCall("friend/" + what, {{"targetUid", target}});
  }
  // "friend:7* receive:8", with a star for a favourite.
  static std::string Lists(Fighter& player) {
    // The four lists are read in a fixed order, so the text can be compared as a whole. A list
    // missing from the reply throws.
    const Json data = player.AccountCall("friend/list")["data"];
    std::string text;
    for (const std::string list : {"friend", "request", "receive", "blacklist"}) {
      for (const Json& record : data.at(list)) {
        const std::vector<std::string> fields = FieldsOf(record);
        // The star is read from the seventeenth field, so the length is checked before.
        EXPECT_EQ(fields.size(), 17u);
        text += (text.empty() ? "" : " ") + list + ":" + fields[0] + (fields[16] == "1" ? "*" : "");
      }
    }
    return text;
  }
};

TEST_F(FriendsTest, EachChangeReachesBothPlayers) {
  Fighter a = Join("a"), b = Join("b");
  // The steps build on one another, so their order matters. Asking twice changes nothing, and the
  // one who asked can withdraw with "reject" but not accept. If both ask, they are friends without
  // an accept. A favourite is switched on and off by the same request and shows only on the side
  // that set it. Blacklisting ends the friendship for both, and then neither can ask until the one
  // who did it takes it back.
  const struct {
    bool byA;
    const char* what;
    int subcode;
    std::string ofA, ofB;
  } steps[] = {
      {true, "request", -1, "request:" + b.uid, "receive:" + a.uid},
      {true, "request", -1, "request:" + b.uid, "receive:" + a.uid},
      {true, "accept", 653, "request:" + b.uid, "receive:" + a.uid},
      {true, "reject", -1, "", ""},
      {false, "accept", 653, "", ""},
      {true, "request", -1, "request:" + b.uid, "receive:" + a.uid},
      {false, "reject", -1, "", ""},
      {true, "request", -1, "request:" + b.uid, "receive:" + a.uid},
      {false, "request", -1, "friend:" + b.uid, "friend:" + a.uid},
      {true, "favorite", -1, "friend:" + b.uid + "*", "friend:" + a.uid},
      {true, "request", 654, "friend:" + b.uid + "*", "friend:" + a.uid},
      {true, "reject", 654, "friend:" + b.uid + "*", "friend:" + a.uid},
      {true, "accept", -1, "friend:" + b.uid + "*", "friend:" + a.uid},
      {true, "favorite", -1, "friend:" + b.uid, "friend:" + a.uid},
      {false, "remove", -1, "", ""},
      {true, "request", -1, "request:" + b.uid, "receive:" + a.uid},
      {false, "accept", -1, "friend:" + b.uid, "friend:" + a.uid},
      {false, "add_blacklist", -1, "", "blacklist:" + a.uid},
      {true, "request", 652, "", "blacklist:" + a.uid},
      {false, "request", 652, "", "blacklist:" + a.uid},
      {true, "remove_blacklist", -1, "", "blacklist:" + a.uid},
      {false, "remove_blacklist", -1, "", ""},
  };
  for (int number = 0; const auto& step : steps) {
    // Puts the step's number, counted from 0, into the message of each check that fails in it.
    SCOPED_TRACE(std::to_string(number++) + " " + step.what);
    EXPECT_EQ(Subcode(step.byA ? Does(a, step.what, b.uid) : Does(b, step.what, a.uid)), step.subcode);
    EXPECT_EQ(Lists(a), step.ofA);
    EXPECT_EQ(Lists(b), step.ofB);
  }
}

TEST_F(FriendsTest, TheCapacityHoldsForBoth) {
  server.Set("user.friendCapacity", "1");
  Fighter a = Join("a"), b = Join("b");
  Does(b, "request", a.uid);
  // This takes up the one place that a has, so accepting b and asking a third both give 650.
  Does(a, "request", "900002");
  EXPECT_EQ(Subcode(Does(a, "accept", b.uid)), 650);
  EXPECT_EQ(Subcode(Does(a, "request", "900003")), 650);
  // b withdraws its open request, so that the next one counts as new. It gives 651: now it is the
  // other player who has no room, whereas 650 was about one's own.
  Does(b, "reject", a.uid);
  EXPECT_EQ(Subcode(Does(b, "request", a.uid)), 651);
}

TEST(Greeter, HasRoomForEverybody) {
  // A server of its own, because the fixture above turns the greeter off. The capacity is 1, yet
  // both players can befriend 900001, so the limit doesn't bind that resident.
  const ServerProcess small({}, {"--set", "user.friendCapacity=1"});
  for (const char* device : {"a", "b"}) {
    Fighter player(small, device);
    player.RegisterAndLogin("ルル");
    EXPECT_EQ(Subcode(player.LastCall("friend/accept", {{"targetUid", "900001"}})), -1) << device;
  }
}

TEST_F(FriendsTest, ASearchFindsOnlyOtherPlayers) {
  Fighter player = Join();
  // The first field of the record that was found. An empty record gives an empty text, which means
  // nobody.
  auto found = [&](const std::string& typed) {
    return FieldsOf(Does(player, "search", typed).at("data").at("searchUserData"))[0];
  };
  // Zeros in front of a uid don't matter.
  EXPECT_EQ(found("0000900002"), "900002");
  // The player's own uid, nothing, a number nobody has, a uid with a letter behind it, a name, and
  // a number too long for 64 bits. Each must find nobody and still get a regular answer.
  for (const std::string& nobody :
       std::vector<std::string>{player.uid, "", "77777", "900002x", "ルル", "99999999999999999999999"})
    EXPECT_EQ(found(nobody), "") << nobody;
}

TEST_F(FriendsTest, AResidentHasAskedAndThenLendsFirstForMorePoints) {
  // Must stand before Join: the request is already waiting when the new player first looks.
  server.Set("friends.greeter", "900002");
  Fighter player = Join();
  EXPECT_EQ(Lists(player), "receive:900002");
  Does(player, "accept", "900002");
  const Json offers = player.AccountCall("mainline/helper_list")["data"]["helperList"];
  const std::vector<std::string> first = FieldsOf(offers[0]), second = FieldsOf(offers[1]);
  // The sixteenth field is "true" for the resident just accepted and "false" for the next in the
  // list; the one after it holds the points, which are higher for the friend.
  EXPECT_EQ(first[0] + " " + first[15] + " " + second[15], "900002 true false");
  EXPECT_GT(std::stoi(first[16]), std::stoi(second[16]));
  player.Enter(mainLine, team, "900002");
  // The player had no points before, so the total equals what the offer promised.
  EXPECT_EQ(player.Complete()["user"]["friendPoint"], first[16]);
}

TEST_F(FriendsTest, GiftsAreAnsweredAndDeliveredOnce) {
  Fighter a = Join("a"), b = Join("b");
  EXPECT_THAT(a.AccountCall("fb/list_request")["data"]["requests"], ElementsAre());
  // Counted before the setting is changed, because the login below delivers the tickets at once.
  const int64_t tickets = a.Has("currentTicket");
  server.Set("gifts.residents", "1");
  const Json login = a.Login();
  EXPECT_EQ(login["data"]["fbReplies"].size(), 3u);
  EXPECT_EQ(Number(login["user"]["currentTicket"]), tickets + 3);
  // A second login brings neither replies nor tickets: what was delivered once is not delivered
  // again.
  EXPECT_THAT(a.Login()["data"]["fbReplies"], ElementsAre());
  EXPECT_EQ(a.Has("currentTicket"), tickets + 3);

  const std::string id = FieldsOf(a.AccountCall("fb/list_request")["data"]["requests"][0])[0];
  // Names the same request twice in one call. The reply lists the ids that were really answered,
  // so the id may appear there once at most.
  auto sends = [&](Fighter& player) {
    return player.AccountCall("fb/send_gift", {{"appRequestIds", id + "," + id}})["data"]["appRequestIds"];
  };
  // The request was made to a, so b gets nothing for it. After that a can answer it once, and it
  // leaves the list, where two remain.
  EXPECT_THAT(sends(b), ElementsAre());
  EXPECT_THAT(sends(a), ElementsAre(id));
  EXPECT_THAT(sends(a), ElementsAre());
  EXPECT_EQ(a.AccountCall("fb/list_request")["data"]["requests"].size(), 2u);
}

}  // namespace
