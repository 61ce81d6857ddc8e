#pragma once

#include <string>

namespace engine {
class ClassInfo;
}

namespace MPGame {

// How the game server knows a player of a room.
struct MPPlayerServerIdentifier {
  static const engine::ClassInfo& Class();
  std::string ToJson(const std::string& separator) const { return uid + separator + session; }

  std::string uid, name, session;
};

}  // namespace MPGame
