#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>

#include "TemporaryFolder.h"
#include "app/state/IGameState.h"
#include "app/state/StateOptions.h"
#include "support/Drive.h"
#include "support/Pictures.h"
#include "support/TestServer.h"

// Plays the whole game on a phone of its own: reads what the screen says and touches it.
//
//   TestServer server;
//   Player player(server, {.gets = "20,1,1003 2,50,"});  // logged in, at home
//   player.Taps("強化");
//   EXPECT_TRUE(player.Sees("レベルアップ"));
class Player {
 public:
  // Who he is when he starts logged in. Lists are written as in content/server/rewards/settings.txt.
  struct LoggedIn {
    std::string name = "ねこ";
    std::string owns;                         // in place of a new player's cards and items
    std::string gets;                         // on top of them
    std::string levels;                       // of tutors: "1001:20 1005:3"
    std::string cleared;                      // floors: "1011 1012"
    std::map<std::string, std::string> user;  // members of the user record: {{"coin", "0"}}
    IGameState::State state = IGameState::State::MyPageMainState;  // `Any`: none runs
    StateOptions stateOptions;
    std::string opens;               // a screen or a state by its name, as with ./play --open
    bool meetsLoginActions = false;  // notices and calendars; else he has seen them today
    Drive::Options phone;
  };

  // Without an account, before the title.
  explicit Player(TestServer& server);
  // Logged in, in a state that has entered. The way to it leads over the home screen, which builds the frame.
  Player(TestServer& server, const LoggedIn& who);

  // --- The phone. Its time goes on from start to start, and the server's with it. ---

  void StartGame();  // towards the title; a game that runs is exited first
  void ExitGame();
  void KillGame();  // nothing is saved on the way out
  // Starts anew without the title, as whoever is known on this phone.
  void StartLoggedIn(IGameState::State state = IGameState::State::MyPageMainState,
                     const StateOptions& options = {});
  void RemovesDownloads();       // exits first; a phone begins with all bundles
  void Sleeps(int64_t seconds);  // the calendar jumps
  int64_t tellsTimeEvery = 1;    // seconds; a word to the server takes longer than many frames

  // --- Reading and touching ---

  testing::AssertionResult Sees(const std::string& text, double seconds = 60);
  bool SeesNoLonger(const std::string& text, double seconds = 60);
  // On whatever shows the text, as soon as it can be touched.
  void Taps(const std::string& text);
  void TapsAnywhere();
  void Types(const std::string& text) { _drive->Type(text); }
  // Into the input field whose path ends like this, in place of what stands there.
  void TypesInto(const std::string& pathEnd, const std::string& text);
  void Waits(double seconds) { _drive->Run(seconds); }
  // Until no reply is awaited and touches are taken again.
  testing::AssertionResult WaitsForCalm(double seconds = 60);
  engine::Image Picture() { return _drive->Picture(); }
  Drive& GetDrive() { return *_drive; }

  // --- What each player does ---

  bool skipsStories = true;  // as soon as one begins

  static constexpr const char *Notice = "タップして進む", *Start = "タップしてはじめる";

  // From the start of the game through the title. Someone who is known here is logged in then.
  void TapsThroughTitle();
  // Closes the notices for today and stamps the calendars, until the header is there.
  testing::AssertionResult PassesLoginActions();
  void Registers(
      const std::string& name);  // a `Pupil` then plays the tutorial, if the server has one for him
  void BeginsNewGame(const std::string& name);  // up to the home screen with its header
  // As ./play --open does. Screens that need options get them from src/debug/samples/.
  void Opens(const std::string& name);

 private:
  void _SwitchOn();
  int64_t _Date();
  void _StartWithoutTitle();
  void _Register(const LoggedIn& who);
  void _Enter(IGameState::State state, const StateOptions& options, bool meetsLoginActions = false);
  void _WaitForReplies();

  TestServer& _server;
  Drive::Options _phone;
  TemporaryFolder _folder;
  std::optional<Drive> _drive;
};
