#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/input/ScriptedInput.h"

// Touches and typing that the command line gives, each at its time, and what has to be on the screen after
// them.
class ScriptedPlay {
 public:
  // Takes "--tap", "--drag", "--type" or "--expect"; false for other names and bad values.
  bool ReadOption(const std::string& name, const std::string& value);

  // Runs the frames. Without a window, a script has a clock of its own that waits for the server, so it plays
  // the same on every machine.
  void Run(double seconds) const;
  // An expected text that nothing shows.
  std::optional<std::string> MissingText() const;

 private:
  struct Touch {
    double at;
    engine::Vector2 from, to;
  };
  struct Typing {
    double at;
    std::string text;
  };

  void _RunByOwnClock(engine::ScriptedInput& input, double seconds) const;
  void _Play(engine::ScriptedInput& input, double before, double now) const;

  std::vector<Touch> _touches;
  std::vector<Typing> _typings;
  std::vector<std::string> _expected;
};
