#pragma once

#include <cstdint>
#include <string>

#include "core/Settings.h"
#include "core/Tables.h"

namespace services {

// What one player owns, as it is stored. All values are texts, as in the replies: "user", "portfolio" and
// "userData" are the records of those names, "tutors", "heroes" and "items" the cards and items by their id.
struct Player {
  int64_t uid = 0;
  Json data;

  int64_t Number(const std::string& name) const;  // of the user record
  void Set(const std::string& name, int64_t value);
  // What `data` has under this name for one id; an empty object without it.
  Json Kept(const char* name, const std::string& id) const;
};

Player NewPlayer(const Settings& settings, const Tables& master, int64_t now);

// Brings stamina and tickets up to the time `now`.
void Recharge(Player& player, const Settings& settings, int64_t now);

// The records of the replies. The user record is always complete.
Json UserRecord(const Player& player, const Settings& settings, int64_t now);
Json PortfolioRecord(const Player& player, const Settings& settings, const Tables& master);
Json Belongings(const Player& player, const Settings& settings, int64_t now);  // with cards and items
Json PlayerRecords(const Player& player, const Settings& settings,
                   int64_t now);  // all that a login refreshes

}  // namespace services
