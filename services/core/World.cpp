/*
 * Runs work on the database one piece at a time, each in its own transaction. Building the world
 * checks the endpoints, then brings the database up to date and starts the features in a first
 * such run, so a failure there commits nothing. Slow work is done between attempts, outside the
 * main lock.
 */
#include "core/World.h"

#include <ctime>

#include "core/Call.h"
#include "core/Sessions.h"

namespace services {
namespace {

// The steps of all features as one list.
std::map<int, const char*> AllSteps() {
  std::map<int, const char*> steps;
  for (const Feature& feature : Features()) {
    for (const Step& step : feature.steps) {
      if (!steps.emplace(step.number, step.statements).second) {
        throw std::logic_error("two steps have the number " + std::to_string(step.number));
      }
    }
  }
  return steps;
}

// A database remembers each step that it has taken, so a feature may add one below another's highest.
void BringUpToDate(Database& database) {
  // Begins with all steps and strikes out those taken. A number in the database that isn't among
  // them must come from a program that knows more steps, and going on could damage its data.
  std::map<int, const char*> missing = AllSteps();
  database.Run("CREATE TABLE IF NOT EXISTS steps (number INTEGER PRIMARY KEY)");
  for (const Database::Row& taken : database.Run("SELECT number FROM steps")) {
    if (missing.erase(static_cast<int>(ToNumber(taken[0]))) == 0) {
      throw std::runtime_error("its database comes from a newer version, so update the game");
    }
  }
  // The map yields the steps by rising number. Each is recorded in the same transaction that
  // `World::Run` holds around it, so a step and its number are kept or lost together.
  for (const auto& [number, statements] : missing) {
    database.RunScript(statements);
    database.Run("INSERT INTO steps VALUES (?)", {number});
  }
}

void CheckEndpoints() {
  for (const Feature& feature : Features()) {
    for (const Endpoint& endpoint : feature.endpoints) {
      // Compares addresses: if two endpoints share a path, the search can return only one of them,
      // and the other fails here.
      if (FindEndpoint(endpoint.path) != &endpoint) {
        throw std::logic_error(std::string("two features answer ") + endpoint.path);
      }
      if (!endpoint.answer) throw std::logic_error(std::string("nobody answers ") + endpoint.path);
    }
  }
}

}  // namespace

// `master` and `lists` are built from the member `settings`, so it has to be declared before them,
// whatever the order here.
World::World(Settings& allSettings, Database& database, const std::filesystem::path& contentFolder,
             const std::filesystem::path& bundles)
    : settings(allSettings),
      master(contentFolder / "master", settings),
      lists(contentFolder / "server", settings),
      content(contentFolder / "server/pages", bundles),
      _database(database) {
  CheckEndpoints();
  Run([](Call& call) {
    BringUpToDate(call.database);
    TellFeatures(&Feature::onStart, call);
  });
}

// `work` may run several times, as each `SlowWork` drops the attempt and starts it anew with the
// result at hand. It should therefore change nothing outside its `Call` that can't be repeated,
// and give different slow tasks different names. Other exceptions leave before the commit and
// reach the caller.
void World::Run(const std::function<void(Call&)>& work) {
  std::map<std::string, std::string> slowResults;
  while (true) {
    try {
      const std::lock_guard lock(_mutex);
      // Declared after the lock, so it ends before the lock is released and nobody else meets an
      // open transaction.
      Database::Transaction transaction(_database);
      _dice.Follow(settings.Number("seed"));
      Call call(*this, slowResults);
      work(call);
      call._SavePlayers();
      transaction.Commit();
      return;
    } catch (const Call::SlowWork& slow) {
      // The main lock is already released here, so other runs go on meanwhile; this second lock
      // lets through one slow task at a time.
      const std::lock_guard lock(_slowMutex);
      slowResults[slow.name] = slow.work();
    }
  }
}

// The result has one entry for each id, in the same order, with 0 for those that nobody has taken
// up.
std::vector<int64_t> World::OwnersOfSessions(const std::vector<std::string>& sessionIds) {
  const std::lock_guard lock(_mutex);
  std::vector<int64_t> owners;
  for (const std::string& sessionId : sessionIds) owners.push_back(Sessions(_database).OwnerOf(sessionId));
  return owners;
}

// The shift is added to a fixed clock too: 1000 with a shift of 60 gives 1060. Both settings are
// read at each call, so a change takes effect at once.
int64_t World::Now() const {
  const int64_t fixed = settings.Number("clock");
  return (fixed != 0 ? fixed : std::time(nullptr)) + settings.Number("clockShift");
}

}  // namespace services
