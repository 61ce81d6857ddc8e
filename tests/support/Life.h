#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <random>
#include <string>
#include <vector>

#include "support/Player.h"

class Card;
class FloorInfo;
class Tutor;

// A player who lives the game from the first start on, by touch and with only what the game gives: he learns,
// fights, claims, draws and raises, an hour a day, and sleeps until the next.
//
//   TestServer server(Life::World());
//   Player player(server);
//   Life life(player, {.seed = 3});
//   while (!life.HasFinishedMainLine()) ASSERT_TRUE(life.DoesNext());
//
// He needs no care over a kill: whoever kills the game, in a deed or between two, starts it again with
// `player.StartGame()`, and he goes on from the title.
class Life {
 public:
  struct Habits {
    unsigned seed = 1;
    std::string name = "ねこ", hero = "FIRST_HERO_MEN";
    bool improves = true;   // his cards and his team; else he only goes on
    bool isCurious = true;  // from the second day on he joins a guild, raises a hero and clears a dungeon
    bool shops = false;     // he spends his coins on rolls for his team
    double hoursADay = 1;
    double aimError = 5;    // see BattlePlayer
    double frameRate = 30;  // fewer frames are faster, and he plays the same
  };
  // What a day was like, by the game's clock.
  struct Day {
    double minutes = 0;
    int stages = 0, losses = 0, trainings = 0, cards = 0, stamina = 0, purchases = 0;
    int level = 0, coins = 0;                     // in the evening
    double firstDrawOfTen = 0, outOfStamina = 0;  // the minutes at which he came to these; 0 if he didn't
    std::map<std::string, double> minutesOf;      // by deed
  };

  Life(Player& player, Habits habits);

  // The options of a server as new players find it.
  static std::vector<std::string> World();

  // One more thing that he does: a page of the tutorial, a battle, a draw, a claim, a night's sleep. It
  // begins wherever he stands. It fails when he finds no way on.
  testing::AssertionResult DoesNext();
  const std::string& Deed() const { return _deed; }  // the one that he is at
  bool HasFinishedMainLine() const { return _hasFinished; }

  int32_t Stage() const { return _stage; }  // that he set out for last; 0 once he has looked back at it
  int TriesOf(int32_t stage) const;         // battles begun there
  int MostTries() const;                    // that any stage took
  const std::vector<Day>& Days() const { return _days; }
  std::string Diary() const;  // a line for each day

  // What the curious do.
  bool IsInGuild() const { return _isInGuild; }
  bool HasNewHero() const { return _hasNewHero; }  // the one that he raised is in his team
  bool HasClearedDungeon() const { return _hasClearedDungeon; }

 private:
  using Step = bool (Life::*)();
  using Floor = std::shared_ptr<FloorInfo>;
  enum class Place { Title, Tutorial, Battle, Victory, Run, Home, Elsewhere };

  static Place _Place();
  bool _Does(const char* deed, Step step);
  bool _DoesWhatIsDue();

  // ---- What he does
  bool _ComesIn();
  bool _Learns();
  bool _Fights();
  bool _Celebrates();
  bool _GoesHome();
  bool _OpensPresents();
  bool _ClaimsMissions();
  bool _Draws();
  bool _ChangesTeam();
  bool _RaisesHero();
  bool _RaisesTutor();
  bool _Shops();
  bool _GoesOn();
  bool _Trains();
  bool _Drinks();
  bool _JoinsGuild();
  bool _BeginsRun();
  bool _PlaysRound();  // of a raising run
  bool _GoesDown();    // one floor of the dungeon
  bool _Sleeps();
  bool _NotesDown();  // what he has in the evening

  // ---- What he thinks
  static Floor _NextStage();
  Floor _Training() const;
  std::shared_ptr<Card> _NewMember(int32_t* slot = nullptr) const;
  std::shared_ptr<Tutor> _MemberToRaise(bool hasRolls = true) const;
  static int64_t _Strength();  // of his team
  void _LooksBack();           // at the last battle
  Day& _Today() { return _days.back(); }

  // ---- His hands
  Drive& _Hand() { return _player.GetDrive(); }
  void _KeepsTime();
  void _Thinks(double seconds);
  bool _Until(const std::function<bool()>& holds, double seconds = 15);
  bool _Taps(const std::string& text, double seconds = 15);
  bool _Touches(const std::string& pathEnd, double seconds = 15);
  bool _Touches(const engine::Ref<engine::SceneObject>& object);
  bool _Reaches(const std::string& view);
  bool _PicksCard(uint32_t id);
  bool _SetsOut();
  bool _ClosesDialog();
  bool _TriesAgain();  // after a request that went wrong

  Player& _player;
  Habits _habits;
  std::mt19937 _dice;
  std::string _deed = "begins";
  int _failures = 0;
  std::weak_ptr<bool> _timeIsKept;
  bool _hasFinished = false;

  // ---- What he remembers
  std::vector<Day> _days;
  double _wokeAt = 0;
  std::map<int32_t, int> _tries;
  std::map<std::string, int64_t> _lookedAt;  // what he has looked at today, and what he left there
  int32_t _stage = 0;
  int64_t _strengthAtLoss = 0;
  int _lossesInARow = 0;  // today, at the same stage
  bool _isInGuild = false, _hasRaised = false, _hasNewHero = false, _hasClearedDungeon = false;
};
