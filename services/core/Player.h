#pragma once

#include <functional>
#include <map>
#include <memory>

#include "core/Settings.h"
#include "core/Stored.h"

namespace services {

// All that one player owns. Requests get players from their `Call`, which also saves them.
class Player {
 public:
  Player(int64_t uid, const std::string& stored, const Settings& settings);
  Player(const Player&) = delete;

  const int64_t uid;
  // The records of these names. The settings "user.…" and "portfolio.…" name their members and first values.
  Fields user, portfolio;

  // What a feature keeps for each player: a struct with `STORED` members, and with a name in `storedAs`.
  template <class Part>
  Part& Own() {
    Loaded& loaded = _parts[Part::storedAs];
    if (!loaded.part) {
      const auto part = std::make_shared<Part>(Restore<Part>(_stored[Part::storedAs]));
      loaded = {part, [part] { return Store(*part); }};
    }
    return *static_cast<Part*>(loaded.part.get());
  }

  std::string StoredText();

 private:
  struct Loaded {
    std::shared_ptr<void> part;
    std::function<Json()> store;
  };

  Json _stored;
  std::map<std::string, Loaded> _parts;
};

}  // namespace services
