#pragma once

#include <gtest/gtest.h>

#include <deque>
#include <functional>
#include <initializer_list>
#include <map>
#include <optional>
#include <random>
#include <set>
#include <string>
#include <vector>

#include "support/Bookkeeper.h"
#include "support/Drive.h"

// Taps whatever a finger can reach, drags, holds, types and presses back, by a seed, and often without
// waiting. After each visit he looks for the way home, and prefers ways that he has seldom taken. He fails on
// an error, on touch that stays locked with nothing under way, and on a screen without a way out, and then
// tells his seed and his last steps.
//
//   RestlessPlayer restless(player.GetDrive(), {.seed = 7, .enter = [&] { player.Taps("ショップ"); }});
//   EXPECT_TRUE(restless.Plays(PlaySize(60, 2000)));
class RestlessPlayer {
 public:
  struct Options {
    int seed = 1;
    std::function<void()> enter;      // begins each visit, the first where he stands and the others at home
    std::function<bool()> isHome;     // without it: the home screen, with nothing above it
    std::function<bool()> isFree;     // may touch; without it: when nobody locks touch
    std::vector<std::string> avoids;  // objects whose paths contain one of these
    bool isCurious = false;           // he prefers what he has seldom touched
    std::function<bool()> skill;      // now and then: does what luck seldom does; false where it can't
    bool hasAims = false;             // now and then he chooses something, decides and says yes
    bool meetsDelays = false;         // the replies to one step in twenty take seconds, or come too late
    Bookkeeper* books = nullptr;      // with them he fails on whatever he loses without having confirmed it
    int stepsOfVisit = 60, stepsHome = 300;
    double patience = 30;  // how many seconds touch may stay locked
  };

  RestlessPlayer(Drive& drive, Options options);

  testing::AssertionResult Plays(int steps);
  int Touches() const { return _stepCount; }
  // The states, views, canvases and dialogs on which he has been.
  const std::set<std::string>& Reached() const { return _reached; }

 private:
  struct Target {
    std::string path;
    engine::Vector2 place;
  };

  bool _Visit(int steps);
  void _Step();
  bool _GoesThroughWithIt();
  bool _FindWayHome();
  bool _WaitForTouch();
  bool _IsHome() const;
  bool _IsWell() const;
  bool _HasAllHeOwned(bool isCalm);

  void _PressBack();
  void _Tap(const Target& target);
  void _Type();
  void _Note(const std::string& deed, const Target& target = {});

  std::vector<engine::Ref<engine::SceneObject>> _Touchables() const;
  bool _Avoids(const engine::Ref<engine::SceneObject>& object) const;
  Target _AnyTarget();
  std::optional<Target> _AnyTarget(std::initializer_list<const char*> signs);
  Target _SeldomTouched();
  engine::Vector2 _AnyPlace();
  int _Below(size_t limit) { return static_cast<int>(_dice() % limit); }

  Drive& _drive;
  Options _options;
  std::mt19937 _dice;
  int _errorsBefore = ErrorWatch::Count(), _stepCount = 0;
  std::string _trouble;
  std::deque<std::string> _lastSteps;
  std::set<std::string> _reached;
  std::map<std::string, int> _touched;    // how often, by the screen and the path
  std::map<std::string, int> _waysTaken;  // the same for his ways home
};
