// The relay, as peers meet it who write their own bytes.

#include <gmock/gmock.h>

#include "services/Vandal.h"

using namespace wire;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::StartsWith;

namespace {

auto IsJoined() {
  return ElementsAre(StartsWith(Octet(6)));
}
auto IsRefused(size_t code) {
  return ElementsAre(testing::AllOf(StartsWith(Octet(5)), HasSubstr(Number(code))));
}
// `places` has to equal the room's own number, 4 in these tests, or the search misses.
std::string Find(const std::string& key, const std::string& text, int places = 4) {
  return Octet(6) + List({Text(key) + TextValue(text)}) + Octet(places) + List();
}
// The empty list, which is the default, hides the room from Find; Join by name still works.
std::string Listed(const std::vector<std::string>& keys = {}) {
  return Octet(10) + List(keys);
}
std::string Left(size_t actor) {
  return Octet(10) + Number(actor);
}
std::string HeardEvent(size_t actor, int code) {
  return Octet(11) + Number(actor) + Octet(code) + Octet(0);
}

// Each test has its own relay, whose clock stands at 0 until At moves it. Members are destroyed
// from the last to the first, so the links close first and the server ends last.
class Relay : public testing::Test {
 protected:
  // So many players in the room "R" with the code "ABC", who have heard all so far.
  void Meet(int count, int outside = 0) {
    // An actor's number is his index here plus one: peers[1] is actor 2 until he joins again. A
    // failed ASSERT leaves only Meet, and the test goes on.
    players = RegisterPlayers(server, count + outside);
    for (const auto& player : players) peers.push_back(std::make_unique<RelayPeer>(*player));
    for (int i = 0; i < count; ++i)
      ASSERT_THAT(peers[i]->Asks(i ? Join("R") : Create("R", "ABC")), IsJoined());
    // Those who came first have been told of each later one, which would otherwise spoil the first
    // exact comparison of a test.
    for (auto& peer : peers) peer->Hears();
  }
  void At(int milliseconds) { server.Set("relay clock", std::to_string(milliseconds)); }
  void Spoil(int player, const std::string& fault) {
    server.Set("relay fault " + players[player]->uid, fault);
  }

  ServerProcess server;
  std::vector<std::unique_ptr<GameClient>> players;
  std::vector<std::unique_ptr<RelayPeer>> peers;
};

TEST_F(Relay, LetsInOnlyWhoShowsHisOwnSession) {
  players = RegisterPlayers(server, 2);
  const std::string &uid = players[0]->uid, &session = players[0]->session;
  const RelayPeer::Hello strangers[] = {{.appId = "another", .uid = uid, .session = session},
                                        {.version = "9.0", .uid = uid, .session = session},
                                        {.uid = uid, .session = players[1]->session},
                                        {.uid = uid + "x", .session = session},
                                        {.uid = "0", .session = "", .isVoice = true}};
  // A second link of a player ends his first, so this one has to stand before the strangers come:
  // it would close if one of them were taken for him.
  RelayPeer genuine(*players[0]);
  for (const RelayPeer::Hello& hello : strangers) {
    RelayPeer stranger(players[0]->Setting("relay-address"), hello);
    EXPECT_EQ(stranger.Next(), Octet(4));
    EXPECT_EQ(stranger.Next(), Closed);
  }
  EXPECT_THAT(genuine.Asks(Ping), ElementsAre(Octet(2))) << "they haven't pushed him out";
}

TEST_F(Relay, ARoomHasOneOrderAndItsMakersKeysAreHisAlone) {
  Meet(3);
  const std::string half = Octet(4) + std::string("\0\0\0\0\0\0\xE0\x3F", 8);
  const std::string first = Octet(7) + Number(1) + Text("h") + BytesValue("turn");
  const std::string second = Octet(7) + Number(2) + Text("i") + half;
  const std::string third = Octet(8) + Number(2) + Text("F") + Octet(2) + Octet(3);
  EXPECT_THAT(peers[0]->Asks(SetRoom("h", BytesValue("turn"))), ElementsAre(first));
  // Player 1 has set "h", so player 2's write to it has no effect, nor has his empty list of keys.
  // Neither ends his link, as his next messages still arrive.
  peers[1]->Send(SetRoom("h", BytesValue("forged")));
  peers[1]->Send(Listed());
  peers[1]->Send(SetRoom("i", half));
  peers[1]->Send(SetPlayer("F", Octet(2) + Octet(3)));
  // By default all but the sender hear an event, with All he does too, and with Named only the
  // listed actors, here number 3.
  peers[1]->Send(Event(11, Octet(0)));
  peers[1]->Send(Event(12, Octet(0), All));
  peers[1]->Send(Event(13, Octet(0), Named, false, List({Number(3)})));
  EXPECT_THAT(peers[1]->Hears(), ElementsAre(first, second, third, HeardEvent(2, 12)));
  EXPECT_THAT(peers[0]->Hears(), ElementsAre(second, third, HeardEvent(2, 11), HeardEvent(2, 12)));
  EXPECT_THAT(peers[2]->Hears(),
              ElementsAre(first, second, third, HeardEvent(2, 11), HeardEvent(2, 12), HeardEvent(2, 13)));
  peers[2]->Send(Leave);
  EXPECT_THAT(peers[2]->Asks(Find("e", "ABC")), IsJoined()) << "it is still listed";
}

TEST_F(Relay, ANewcomerGetsAllThatIsThereAndBringsHisOwn) {
  Meet(1, 1);
  // The newcomer gets "A" once, with its last value, and of the events only 12, which was sent to
  // be kept.
  peers[0]->Send(SetPlayer("A", TextValue("old")));
  peers[0]->Send(SetPlayer("A", TextValue("new")));
  peers[0]->Send(Event(11, Octet(0)));
  peers[0]->Send(Event(12, Octet(0), Others, true));
  peers[0]->Asks(MakeSpeaker());
  const std::string own = List({Text("E") + Octet(1) + Octet(1)});
  const std::string newcomer = Number(2) + Text(players[1]->uid) + own;
  EXPECT_THAT(
      peers[1]->Asks(Join("R", own)),
      ElementsAre(Octet(6) + Octet(0) + Number(2) + Text("R") + List({Text("e") + TextValue("ABC")}) +
                  List({Number(1) + Text(players[0]->uid) + List({Text("A") + TextValue("new")}), newcomer}) +
                  List({Text(HeardEvent(1, 12)),
                        Text(Octet(12) + Number(1) + Number(1) + Text("VoiceParleySpeaker"))})));
  EXPECT_THAT(peers[0]->Hears(), ElementsAre(Octet(9) + newcomer));
}

TEST_F(Relay, ARoomIsFoundByItsListedKeysWhileItHasAPlace) {
  Meet(4, 1);
  RelayPeer& fifth = *peers[4];
  // A full room looks to a search as if there were none (32760). By name, a full room (32765)
  // differs from an unknown one (32758).
  EXPECT_THAT(fifth.Asks(Find("e", "ABC")), IsRefused(32760));
  EXPECT_THAT(fifth.Asks(Join("R")), IsRefused(32765));
  EXPECT_THAT(fifth.Asks(Join("S")), IsRefused(32758));
  EXPECT_THAT(fifth.Asks(Create("R")), IsRefused(32766));
  peers[3]->Asks(Leave);
  // "b" has the right text but isn't a listed key. The other two misses have one wrong letter, and
  // 3 places where the room has 4.
  peers[0]->Asks(SetRoom("b", TextValue("ABC")));
  for (const std::string& miss : {Find("e", "ABD"), Find("b", "ABC"), Find("e", "ABC", 3)})
    EXPECT_THAT(fifth.Asks(miss), IsRefused(32760));
  peers[0]->Asks(Listed());
  EXPECT_THAT(fifth.Asks(Find("e", "ABC")), IsRefused(32760));
  EXPECT_THAT(fifth.Asks(Octet(6) + List() + Octet(4) + List()), IsRefused(32760)) << "nor without a code";
  EXPECT_THAT(fifth.Asks(Join("R")), IsJoined());
}

TEST_F(Relay, ACodeLeadsToNoStrangersRoom) {
  Meet(2, 2);
  RelayPeer &stranger = *peers[2], &caller = *peers[3];
  std::string room = "S";
  // The stranger tries to get the code by making a room with it, by setting a key that he has
  // listed, and by listing it after it is set. Refusing the first also shows that the code is
  // still held. `room` grows with each use, so no two of his rooms share a name.
  const auto strangerTries = [&](const auto& whatTheCallerHears) {
    EXPECT_THAT(stranger.Asks(Create(room, "ABC")), IsRefused(32766));
    for (const std::string& listed : {List({Text("e")}), List()}) {
      stranger.Send(Octet(4) + Text(room += "S") + Octet(4) + Number(0) + List() + listed + List() + List());
      stranger.Send(SetRoom("e", TextValue("ABC")));
      stranger.Asks(Listed({Text("e")}));
      EXPECT_THAT(caller.Asks(Find("e", "ABC")), whatTheCallerHears);
      caller.Asks(Leave);
      stranger.Asks(Leave);
    }
  };
  strangerTries(ElementsAre(HasSubstr(Text("R"))));
  peers[0]->Asks(Listed());
  strangerTries(IsRefused(32760));  // their battle has begun

  // This cuts the link without a Leave. The relay notices in its own time, so the loop asks until
  // player 2 has been told; only then does his leaving empty the room.
  peers[0].reset();
  while (peers[1]->Hears().empty()) continue;
  peers[1]->Asks(Leave);
  strangerTries(IsRefused(32760));  // nobody is there
  RelayPeer back(*players[0]);
  EXPECT_THAT(back.Asks(Join("R")), IsJoined());
  back.Asks(Listed({Text("e")}));
  strangerTries(ElementsAre(HasSubstr(Text("R"))));
}

TEST_F(Relay, ACodeIsFreeWhenItsRoomIsOver) {
  Meet(2, 2);
  RelayPeer &master = *peers[0], &other = *peers[2], &caller = *peers[3];
  // After a Leave the master himself may use his code for another room at once, although player 2
  // is still in "R".
  master.Asks(Leave);
  EXPECT_THAT(other.Asks(Create("other", "ABC")), IsRefused(32766)) << "somebody is still there";
  EXPECT_THAT(master.Asks(Create("anew", "ABC")), IsJoined());
  EXPECT_THAT(caller.Asks(Find("e", "ABC")), ElementsAre(HasSubstr(Text("anew"))));
  // "anew" is empty now, and its code is free without any time having passed. In the test before,
  // where the master's link was cut, the empty room kept it.
  for (RelayPeer* player : {&master, &caller}) player->Asks(Leave);
  EXPECT_THAT(other.Asks(Create("other", "ABC")), IsJoined());
  EXPECT_THAT(caller.Asks(Find("e", "ABC")), ElementsAre(HasSubstr(Text("other"))));
}

TEST_F(Relay, ARoomIsFoundByTheCodeThatItHasNow) {
  Meet(1, 3);
  RelayPeer &master = *peers[0], &other = *peers[1], &caller = *peers[2], &third = *peers[3];
  master.Asks(SetRoom("e", TextValue("NEW")));
  EXPECT_THAT(caller.Asks(Find("e", "ABC")), IsRefused(32760));
  EXPECT_THAT(other.Asks(Create("other", "ABC")), IsJoined());
  EXPECT_THAT(caller.Asks(Find("e", "ABC")), ElementsAre(HasSubstr(Text("other"))));
  caller.Asks(Leave);
  EXPECT_THAT(caller.Asks(Find("e", "NEW")), ElementsAre(HasSubstr(Text("R"))));
  caller.Asks(Leave);

  const std::string large = BytesValue(std::string(100'000, 'x'));
  for (const char* key : {"a", "b", "e"}) master.Send(SetRoom(key, large));
  EXPECT_THAT(master.Hears(), Contains(Closed)) << "too much for a room";
  EXPECT_THAT(caller.Asks(Find("e", "NEW")), ElementsAre(HasSubstr(Text("R")))) << "it has kept its code";
  caller.Asks(Leave);
  // A link ends after 5000 of silence, so one jump over a minute would close these three too.
  // Sixteen steps of 4000, with a ping at each, keep them while the empty room's 60000 run out.
  for (int time = 4000; time <= 64'000; time += 4000) {
    At(time);
    for (RelayPeer* player : {&other, &caller, &third}) player->Asks(Ping);
  }
  EXPECT_THAT(third.Asks(Create("third", "NEW")), IsJoined()) << "nobody has come back for a minute";
  EXPECT_THAT(caller.Asks(Find("e", "NEW")), ElementsAre(HasSubstr(Text("third"))));
  caller.Asks(Leave);
  third.Asks(SetRoom("e", TextValue("")));
  EXPECT_THAT(caller.Asks(Find("e", "")), IsRefused(32760)) << "an empty text is no code";
}

TEST_F(Relay, NoRoomCostsMoreBecauseThereAreOthers) {
  Meet(1, 6);
  std::vector<std::string> keys;
  for (int i = 0; i < 64; ++i) keys.push_back(Text("key" + std::to_string(100 + i)));
  const auto create = [&](const std::string& name) {
    std::vector<std::string> table;
    for (const std::string& key : keys) table.push_back(key + TextValue(name));
    return Octet(4) + Text(name) + Octet(4) + Number(60000) + List(table) + List(keys) + List() + List();
  };
  std::string breath;
  while (breath.size() < 15'000)
    breath += Text(SetRoom("e", TextValue("x"))) + Text(SetRoom("e", TextValue("y")));
  // The least of 20 measurements is taken, as other work can only add to one. Hears comes before
  // the second reading, so that the answers' cost is in it.
  const auto leastCost = [&] {
    double least = 1000;
    for (int i = 0; i < 20; ++i) {
      const double before = server.ProcessorSeconds();
      peers[0]->SendRaw(breath);
      peers[0]->Hears();
      least = std::min(least, server.ProcessorSeconds() - before);
    }
    return least;
  };
  const double alone = leastCost();
  for (int player = 1; player <= 6; ++player)
    for (int room = 0; room < 8; ++room) {
      ASSERT_THAT(peers[player]->Asks(create(std::to_string(player) + "." + std::to_string(room))),
                  IsJoined());
      peers[player]->Asks(Leave);
    }
  EXPECT_LT(leastCost() / alone, 3) << "times as much";
}

TEST_F(Relay, SilenceEndsALinkAndItsEmptyRoomIsKeptForItsTime) {
  Meet(2);
  At(4999);
  EXPECT_THAT(peers[0]->Asks(Ping), ElementsAre(Octet(2)));
  At(5000);
  EXPECT_THAT(peers[1]->Hears(), ElementsAre(Closed));
  EXPECT_THAT(peers[0]->Asks(Leave), ElementsAre(Left(2)));

  // Empty since 5000 and kept for 60000, the room can still be joined one millisecond before
  // 65000. This visit starts the time anew: left at 64999, it is gone at 124999.
  At(64'999);
  RelayPeer back(*players[1]);
  EXPECT_THAT(back.Asks(Join("R")), IsJoined());
  back.Asks(Leave);
  At(124'999);
  EXPECT_THAT(RelayPeer(*players[1]).Asks(Join("R")), IsRefused(32758));
}

TEST_F(Relay, ASecondLinkEndsTheFirst) {
  Meet(2);
  // To the room this is a leaving and a joining: the same player comes back as actor 3, since
  // numbers aren't used twice.
  RelayPeer again(*players[1]);
  EXPECT_THAT(again.Asks(Join("R")), IsJoined());
  EXPECT_THAT(peers[1]->Hears(), ElementsAre(Closed));
  EXPECT_THAT(peers[0]->Hears(), ElementsAre(Left(2), StartsWith(Octet(9) + Number(3))));
}

TEST_F(Relay, SoundIsForTheRoomsMembersOnly) {
  Meet(2, 1);
  // Voice links stand beside the game links, which decide who hears: once peers[1] has left,
  // `second` stays open but gets nothing.
  RelayPeer first(*players[0], true), second(*players[1], true), outsider(*players[2], true);
  EXPECT_THAT(outsider.Asks(Sound(1, "psst")), IsEmpty());
  EXPECT_THAT(first.Asks(Sound(20, "hello")), IsEmpty());
  EXPECT_THAT(second.Hears(), ElementsAre(Octet(14) + Number(1) + Number(20) + Text("hello")));
  EXPECT_THAT(outsider.Hears(), IsEmpty());
  peers[1]->Asks(Leave);
  first.Asks(Sound(40, "bye"));
  EXPECT_THAT(second.Hears(), IsEmpty());
}

TEST_F(Relay, WhoBreaksALimitIsDropped) {
  Meet(1, 1);
  const std::string large = BytesValue(std::string(100'000, 'x'));
  // Each offence is a list of pieces, sent as they are. The last is too much only in sum: a single
  // event of 100'000 bytes is allowed, twelve are not.
  const std::vector<std::string> offences[] = {{Text(Octet(99))},
                                               {Number(0)},
                                               {Number(1 << 20)},
                                               {Text(SetPlayer("F", Octet(3) + "ab"))},
                                               {Text(SetPlayer("B", Octet(4) + std::string(8, '\xFF')))},
                                               {Text(SetPlayer("D", large))},
                                               {Text(MakeSpeaker("DialogBTN"))},
                                               {Text(Create("second"))},
                                               std::vector(12, Text(Event(11, large, Named)))};
  for (const std::vector<std::string>& offence : offences) {
    RelayPeer offender(*players[1]);
    offender.Asks(Join("R"));
    for (const std::string& bytes : offence) offender.SendRaw(bytes);
    EXPECT_THAT(offender.Hears(), ElementsAre(Closed)) << &offence - offences;
    EXPECT_THAT(peers[0]->Hears(), ElementsAre(StartsWith(Octet(9)), StartsWith(Octet(10))));
  }
}

TEST_F(Relay, NobodyWaitsForAPeerThatDoesNotRead) {
  Meet(2);
  std::vector<std::string> heard;
  // His pings show that player 2 isn't silent; what ends his link is what piles up unread. Player
  // 1 sends 800'000 bytes a second, as 1'200'000 would drop him too.
  for (int second = 1; heard.empty() && second < 60; ++second) {
    peers[1]->Send(Ping);
    At(1000 * second);
    for (int i = 0; i < 8; ++i) peers[0]->Send(Event(11, BytesValue(std::string(100'000, 'x'))));
    heard = peers[0]->Hears();
  }
  EXPECT_THAT(heard, ElementsAre(Left(2)));
  EXPECT_THAT(server.Log(), HasSubstr("doesn't read"));
}

TEST_F(Relay, WhoHearsOfAMinuteOfBattleOnlyAtItsEndHasMissedNothing) {
  Meet(4);
  size_t said = 0;
  // Each second brings 8 changes of players' keys, one of the room's and 10 events: 19 messages,
  // 1140 in all. Each comes back to its sender too, so player 4 also hears his own. About 300'000
  // bytes of content wait for him at the end.
  for (int second = 1; second <= 60; ++second) {
    for (int player = 0; player < 4; ++player) {
      peers[player]->Send(Ping);
      for (int step = 0; step < 2; ++step, ++said)
        peers[player]->Send(SetPlayer("F", Octet(2) + Octet(step)));
    }
    peers[0]->Send(SetRoom("h", BytesValue(std::string(3000, 'x'))));
    for (int sample = 0; sample < 10; ++sample)
      peers[1]->Send(Event(12, BytesValue(std::string(200, 'x')), All));
    said += 11;
    for (int player = 0; player < 3; ++player) peers[player]->Hears();
    At(1000 * second);
  }
  const std::vector<std::string> heard = peers[3]->Hears();
  EXPECT_EQ(heard.size() - std::ranges::count(heard, Octet(2)), said);
}

TEST_F(Relay, SyncCountsLikeAllElse) {
  const std::string sync = Text(Octet(3));
  std::string many;
  while (many.size() < 16'000) many += sync;
  Meet(1);
  for (size_t said = 0; said < 1'200'000; said += many.size()) peers[0]->SendRaw(many);
  std::string heard;
  while ((heard = peers[0]->Next()) != Closed) ASSERT_EQ(heard, Octet(3));
  Line stranger(players[0]->Setting("relay-address"), true);
  stranger.Says(sync);
  EXPECT_EQ(stranger.Hears(), "");
}

TEST_F(Relay, ALinkGoesWrongAsItIsTold) {
  Meet(2);
  // The delay holds both ways: at 50 the event has reached player 1, but its echo is still on the
  // way to player 2.
  Spoil(1, "delay:50");
  peers[1]->Asks(Event(11, Octet(0), All));
  At(49);
  EXPECT_THAT(peers[0]->Hears(), IsEmpty());
  At(50);
  EXPECT_THAT(peers[0]->Hears(), ElementsAre(HeardEvent(2, 11)));
  EXPECT_THAT(peers[1]->Hears(), IsEmpty());
  // A stall keeps what it holds back, and the echo comes when it ends; what is swallowed below is
  // lost.
  Spoil(1, "stall");
  At(3000);
  EXPECT_THAT(peers[1]->Hears(), IsEmpty());
  Spoil(1, "");
  EXPECT_THAT(peers[1]->Hears(), ElementsAre(HeardEvent(2, 11)));

  Spoil(1, "swallow");
  peers[1]->Asks(Event(12, Octet(0)));
  Spoil(1, "");
  EXPECT_THAT(peers[1]->Asks(Ping), IsEmpty()) << "it stays dead";
  // Player 1's ping at 3000 keeps him. Player 2 was last heard when his delayed event came at 50,
  // so his 5000 end at 5050.
  peers[0]->Asks(Ping);
  At(5050);
  EXPECT_THAT(peers[0]->Hears(), ElementsAre(Left(2)));

  Spoil(0, "close");
  EXPECT_THAT(peers[0]->Hears(), Contains(Closed));
  EXPECT_THROW(RelayPeer{*players[0]}, std::runtime_error);
}

TEST(RelayHost, ServesAtAnotherAddressWithACertificateForIt) {
  ServerProcess server({}, {"--host", "127.0.0.2"});
  GameClient player(server);
  EXPECT_THAT(player.Setting("api-server"), StartsWith("https://127.0.0.2:"));
  player.RegisterAndLogin("ねこ");
  EXPECT_THAT(RelayPeer(player).Asks(Create("R")), IsJoined());
  // Nothing but "ready" lets the constructor return, so a refused address shows as an exception.
  // The last one would add a second name to the certificate.
  for (const char* host : {"0.0.0.0", "192.0.2.1", "127.0.0.1,DNS:other"})
    EXPECT_THROW(ServerProcess({}, {"--host", host}), std::runtime_error) << host;
}

}  // namespace
