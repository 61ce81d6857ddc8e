#pragma once

#include <functional>
#include <string>
#include <vector>

#include "support/Adventurer.h"

class Guest;

// Two to four games on one server. A process holds one game, so each guest gets a process of his own and
// plays the same script in it. Their clocks move together: the frame that is due first runs while all others
// stand, so a seed repeats a run.
//
//   TestServer server;
//   Party party(server, {.players = 2});
//   party.Plays([](Guest& me) {
//     if (me.seat == 0) me.Tells("code", OpensRoom(me));
//     if (me.seat == 1) me.TypesInto("Code", me.Hears("code"));
//     me.Meets();
//     EXPECT_TRUE(me.Sees("ねこ"));
//   });
//
// What a script changes stays in its process; only notes come out. No game may run in the test's own process.
class Party {
 public:
  struct Options {
    int players = 2;
    Player::LoggedIn who = {.phone = {.draws = false}};  // each of them, under a name of `Names`
    std::function<void(int seat, Player::LoggedIn&)> differs;
    uint32_t seed = 1;  // each guest's chance is made of it and his seat
    double frameRate =
        30;  // of the first guest; the others have a little more or less. Frames are what it costs
  };
  static constexpr int MostPlayers = 5;  // one more than a room takes
  static constexpr const char* Names[MostPlayers] = {"ねこ", "うさぎ", "くま", "ことり", "きつね"};

  Party(TestServer& server, Options options);
  ~Party();
  Party(const Party&) = delete;

  // Once. It begins when all are logged in, and games run on until the last script has ended. A guest's
  // failure fails the test, and a fatal one ends all games.
  void Plays(const std::function<void(Guest&)>& script);
  std::string Note(const std::string& name) const;  // what a guest has told, or nothing

 private:
  friend class Guest;
  struct Table;

  [[noreturn]] void _Host(int seat, const std::function<void(Guest&)>& script);
  void _AwaitGuests(const std::vector<pid_t>& processes);

  TestServer& _server;
  Options _options;
  TemporaryFolder _folder;
  Table* _table;  // in memory that all processes share
};

// One player of a party. His game is started only once.
class Guest : public Adventurer {
 public:
  const int seat;  // from 0, in the order of the uids
  const int players;

  // --- Among guests. Whoever waits goes on running frames. ---

  void Tells(const std::string& name, const std::string& text = "yes");
  bool HasHeard(const std::string& name) const { return !_party.Note(name).empty(); }
  std::string Hears(const std::string& name);
  void Meets();              // until all who are left have come this far
  [[noreturn]] void Dies();  // his process is killed
  [[noreturn]] void ClosesGame();

  // What the relay does to his link: "delay:MILLISECONDS" each way, "stall", "swallow", "close", or nothing.
  void SetLink(const std::string& fault);

  TestServer& server() { return _party._server; }
  double Now() { return GetDrive().clock.seconds; }
  std::function<void()> eachFrame;  // before it

 private:
  friend class Party;
  Guest(Party& party, int seat_, const LoggedIn& who);

  void _AwaitFrame();
  void _WaitUntil(const std::function<bool()>& holds, const std::string& what);

  Party& _party;
};
