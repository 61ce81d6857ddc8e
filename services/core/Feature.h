#pragma once

#include <cstdint>
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <vector>

namespace services {

class Call;
class Player;
using Json = nlohmann::ordered_json;
using Handler = void (*)(Call&);

// Answers what needs a service that this machine can't have.
void NotHere(Call& call);

// Where the account's parameters stand in a request, and whether they name a player who is logged in.
enum class Account { First, Last, LastWithoutSession, None };

struct Endpoint {
  const char* path;
  Account account;
  // Its own, in their order: "name:form", with a "?" after the name of one that may be missing. The forms are
  // listed in network/Request.cpp.
  const char* parameters;
  Handler answer;
};

// A public web page that is written when a browser asks for it. `parameters` are those of the address,
// unchecked; an empty text means that there is no such page.
struct Page {
  const char* path;
  std::string (*write)(Call&);
};

// Statements that every database runs once, in the order of the numbers. Never change one that has been
// released.
struct Step {
  int number;
  const char* statements;
};

// A line "NAME UID = VALUE" from the process that started the server, by which tests prepare a player.
struct Command {
  const char* name;
  void (*run)(Call&, int64_t uid, const std::string& value);
};

// All that one feature adds to the server. Its file ends with `const AddFeature feature({…});`.
struct Feature {
  const char* name;
  std::vector<Endpoint> endpoints = {};
  std::vector<Page> pages = {};
  std::vector<Step> steps = {};
  std::vector<Command> commands = {};

  // When something happens. These may change players.
  void (*onStart)(Call&) = nullptr;  // the database is up to date, and nobody is served yet
  void (*onNewPlayer)(Call&, Player&) = nullptr;
  void (*onRequest)(Call&) = nullptr;                // of a player who is logged in, before its handler
  void (*onFullLogin)(Call&, Json& data) = nullptr;  // also writes what only such a login tells
  void (*onSave)(Call&, Player&) = nullptr;          // a player has changed

  // Its share of the records that all features have in common. These only read.
  void (*addToLogin)(Call&, Json& reply) = nullptr;  // of every login, also one that only refreshes
  void (*addToUser)(Call&, Json& user) = nullptr;
  void (*addToUserData)(Call&, Json& userData) = nullptr;
};

struct AddFeature {
  explicit AddFeature(Feature feature);
};

const std::vector<Feature>& Features();  // in the order of their names
const Endpoint* FindEndpoint(const std::string& path);

template <class Hook, class... Arguments>
void TellFeatures(Hook Feature::*hook, Arguments&... arguments) {
  for (const Feature& feature : Features()) {
    if (feature.*hook) (feature.*hook)(arguments...);
  }
}

}  // namespace services
