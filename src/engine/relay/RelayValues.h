#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

// What the players of a room tell each other over the relay.
namespace engine::Relay {

struct Bytes {
  std::string data;
  friend bool operator==(const Bytes&, const Bytes&) = default;
};

// It keeps its type on the way.
using Value = std::variant<std::monostate, bool, uint8_t, int32_t, double, std::string, Bytes>;

// Named values of a room or a player.
struct Properties : std::map<std::string, Value, std::less<>> {
  using map::map;

  // Null without that key, or for another type.
  template <class T>
  const T* Get(std::string_view key) const {
    auto found = find(key);
    return found == end() ? nullptr : std::get_if<T>(&found->second);
  }
  template <class T>
  T Or(std::string_view key, T otherwise) const {
    const T* value = Get<T>(key);
    return value ? *value : otherwise;
  }
  // Whether writing it would change nothing. Bytes are always news.
  bool Holds(std::string_view key, const Value& value) const {
    auto found = find(key);
    return found != end() && !std::holds_alternative<Bytes>(value) && found->second == value;
  }
};

struct Player {
  int32_t actor = 0;  // its number in the room, from 1 on; a new one at every entry
  std::string name;   // its account's uid, for which the relay vouches
  Properties properties;
};

struct Room {
  const Player* Find(int32_t actor) const;

  std::string name;
  Properties properties;
  std::vector<Player> players;  // in the order of their arrival, this device's among them
};

struct RoomOptions {
  uint8_t maxPlayers = 0;
  int32_t keepMilliseconds = 0;  // once it is empty
  Properties properties;
  std::vector<std::string> listedKeys;  // by which a random join finds it
  std::vector<std::string> openKeys;    // that every member may write; all others are its maker's
};

struct EventOptions {
  enum class To : uint8_t { Others, All, Actors };
  To to = To::Others;
  std::vector<int32_t> actors;
  bool isCached = false;  // those who come later get it too
};

}  // namespace engine::Relay
