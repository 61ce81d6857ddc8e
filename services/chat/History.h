#pragma once

#include <optional>
#include <string>

#include "chat/Packet.h"
#include "guilds/Guild.h"

namespace services {

// What was said in one guild. Messages are JSON objects, as the games read them.
class History {
 public:
  static constexpr int64_t length = 100;

  History(Call& call, int64_t guildId) : _call(call), _guild(call, guildId) {}

  // The newest messages as a JSON list, the oldest first.
  std::string Newest() const;
  // Keeps the message that comes of a remark. None if the sender may not say that, or it isn't true.
  std::optional<std::string> Add(int64_t sender, const Remark& remark) const;
  // The last word of the player's leaving, if the guild has heard of it.
  std::optional<std::string> FarewellOf(int64_t uid) const;

 private:
  bool _Allows(int64_t sender, const Remark& remark) const;
  std::string _Write(int64_t sender, const Remark& remark, int64_t created) const;
  std::string _Keep(int64_t sender, const Remark& remark, int64_t created) const;
  void _BeginWithResidentsLines() const;

  Call& _call;
  const Guild _guild;
};

inline Remark Farewell(int64_t uid) {
  return {.type = Remark::System, .text = "MemberQuit", .target = uid};
}

// All that a former member may still say or hear.
inline bool IsFarewellOf(int64_t uid, const Remark& remark) {
  return remark.type == Remark::System && remark.text == "MemberQuit" && remark.target == uid;
}

}  // namespace services
