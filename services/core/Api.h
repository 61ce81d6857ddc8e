#pragma once

#include <cstdint>
#include <mutex>
#include <span>
#include <string>

#include "content/Content.h"
#include "core/Crypto.h"
#include "core/Database.h"
#include "core/Player.h"
#include "core/Settings.h"
#include "core/Tables.h"

namespace services {

// What every request can reach.
struct World {
  Settings& settings;
  Database& database;
  const Tables& master;  // the lists of the login reply
  const Tables& lists;   // those of other replies
  const Content& content;
};

// One request on its way. What an endpoint changes in `player` is stored when it returns.
struct Call {
  World& world;
  const Json& parameters;
  int64_t now;
  Player player;
  Json reply = Json::object();  // the members beside the envelope

  std::string Parameter(const char* name) const { return parameters.value(name, ""); }
};

// Ends a request with another reply code than 1; nothing that it did is kept.
struct Refusal {
  int respond;
  int subcode = 0;
  std::string message = {};  // for developers; players see the setting "message." + `respond`
};

// Where the account's parameters stand, and whether they name a player who is logged in.
enum class Account { First, Last, LastWithoutSession, None };

// An endpoint and the parameters of its own: "name:form", a "?" after the name marks those that may be
// missing.
struct Endpoint {
  const char* path;
  Account account;
  const char* parameters;
  void (*run)(Call&) = nullptr;  // none: known, but not built yet
};
std::span<const Endpoint> Endpoints();

// How one reply goes wrong because a test asks for it.
struct Fault {
  std::string kind;
  std::string value;
};

// Answers the game's requests: opens, checks and applies them, one transaction for each.
class Api {
 public:
  Api(World world, Identity identity);

  // The reply to the encrypted `body`, ready to be sent. `query` holds the parameters of the address.
  std::string Answer(const std::string& path, const std::string& body, const Json& query, const Fault& fault);

 private:
  Json _Apply(const Endpoint& endpoint, const Json& parameters, int64_t now);

  World _world;
  Identity _identity;
  std::mutex _mutex;
};

}  // namespace services
