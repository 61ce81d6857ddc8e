// Several games at once, before they have anything to do with each other.

#include <gtest/gtest-spi.h>

#include "server/logic/LocalPlayer.h"
#include "support/Party.h"

TEST(Party, EachGuestHasHisOwnAccountAndChanceAndAllHaveOneTime) {
  TestServer server;
  Party party(server, {.players = 2});
  party.Plays([](Guest& me) {
    const std::string seat = std::to_string(me.seat);
    me.Tells("uid" + seat, LocalPlayer::Profile().uid);
    me.Tells("chance" + seat, std::to_string(engine::Random::Range(0, 1'000'000)));
    // Seat 0 comes two seconds late to the meeting, and seat 1 is held there until then, so both
    // read the same time after it.
    if (me.seat == 0) me.Waits(2);
    me.Meets();
    EXPECT_NEAR(me.Now(), 12, 0.2);
  });
  EXPECT_NE(party.Note("uid0"), party.Note("uid1"));
  EXPECT_NE(party.Note("chance0"), party.Note("chance1"));
}

TEST(Party, AGuestWhoBreaksDownFailsTheTestAndNobodyWaitsForHim) {
  TestServer server;
  Party party(server, {.players = 2});
  EXPECT_NONFATAL_FAILURE(party.Plays([](Guest& me) {
    // Ends guest 1 without a word to the party. Guest 0 is then waiting for something nobody will
    // tell, and Plays still has to come back and name who failed.
    if (me.seat == 1) std::_Exit(3);
    me.Hears("what never comes");
  }),
                          "guest 1 has failed");
}
