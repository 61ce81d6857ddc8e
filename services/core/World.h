#pragma once

#include <functional>
#include <set>

#include "content/Content.h"
#include "core/Database.h"
#include "core/Dice.h"
#include "core/Tables.h"
#include "core/Turns.h"

namespace services {

class Call;

// The players and all that they share. Any thread may call it.
class World {
 public:
  // Brings the database up to date.
  World(Settings& settings, Database& database, const std::filesystem::path& contentFolder,
        const std::filesystem::path& bundles);

  // The only way to the database. One piece of work runs at a time, and all that it has changed is saved
  // together; when it throws, nothing is.
  void Run(const std::function<void(Call&)>& work);
  // For each session the uid of the player who is logged in with it, else 0. Not from within `Run`.
  std::vector<int64_t> OwnersOfSessions(const std::vector<std::string>& sessionIds);
  int64_t Now() const;
  void Close() { _mutex.lock(); }  // waits for the work that is running, and lets no more begin

  Settings& settings;
  const Tables master;  // content/master, the lists of the login reply
  const Tables lists;   // content/server, all others
  const Content content;
  // The relay's, before the first request.
  std::function<std::set<int64_t>(int64_t uid)> roomMatesOf;
  std::function<bool(int64_t uid)> isRoomMaster;

 private:
  friend class Call;

  Database& _database;
  Dice _dice;
  Turns _mutex;
  Turns _slowMutex;  // slow work takes one processor at most
};

}  // namespace services
