#pragma once

#include "core/Feature.h"
#include "core/Player.h"
#include "core/Refusal.h"
#include "core/World.h"

namespace services {

// From here on, uids are those of the sample players (stages/SamplePlayers.h).
constexpr int64_t firstSampleUid = 900001;

// One request on its way, and all that it can reach. What it changes, in the database or in any player that
// it got from here, is saved when its handler returns.
class Call {
 public:
  const Settings& settings;
  const Tables& master;  // content/master, the lists of the login reply
  const Tables& lists;   // content/server, all others
  const Content& content;
  Database& database;
  Dice& dice;
  const int64_t now;

  std::string guest;  // the address that it comes from; empty for the host's own machine
  std::string path;
  Fields parameters;            // with their forms checked; one that was left out is empty
  int64_t uid = 0;              // of the player who is logged in
  Json reply = Json::object();  // the members beside the envelope

  Player& player();  // the one who is logged in
  // Any player, or none. The same uid gives the same object.
  Player* FindPlayer(int64_t playerUid);
  Player& NewPlayer();
  // Who is in his room at the relay just now, he too; nobody without one.
  std::set<int64_t> RoomMates() const { return _world.roomMatesOf(uid); }
  bool IsRoomMaster() const { return _world.isRoomMaster(uid); }

  // The result of work that takes too long to keep everybody waiting. At first the request is undone and the
  // work runs beside other requests, so it may use only the values that it has captured. Then the request
  // runs again from its beginning, and finds the result under this name.
  std::string Slowly(const std::string& name, std::function<std::string()> work) const;

  // The records to which every feature adds its share.
  void ReplyUser();
  void ReplyUserData();

 private:
  friend class World;
  struct SlowWork {
    std::string name;
    std::function<std::string()> work;
  };
  struct Loaded {
    std::unique_ptr<Player> player;
    std::string stored;
  };

  Call(World& world, const std::map<std::string, std::string>& slowResults);
  void _SavePlayers();

  const World& _world;
  const std::map<std::string, std::string>& _slowResults;
  std::map<int64_t, Loaded> _players;
};

// For every text of a player that is stored and becomes a field of a record. They return it, or refuse with
// 140 one that has more than `limit` characters or would break the record. A name is one line and not empty.
const std::string& CheckedText(const std::string& text, size_t limit);
const std::string& CheckedName(const std::string& name, size_t limit = 10);

}  // namespace services
