#pragma once

#include <string>

namespace services {

// The reply codes. Only the first two reach a screen; the others end in the game's own dialogs.
enum class Respond { Refused = 0, Accepted = 1, Error = 2, LoginAgain = 3, Notice = 8, NoSession = 9 };

// Thrown to end a request without accepting it; nothing that it did is kept.
struct Refusal {
  // What a player can run into. The game shows the text "SUB_ERR_MSG_" + `reason`.
  Refusal(int reason, std::string why) : subcode(reason), message(std::move(why)) {}
  Refusal(Respond code, std::string why) : respond(code), message(std::move(why)) {}

  Respond respond = Respond::Refused;
  int subcode = 0;
  std::string message;  // for developers
};

}  // namespace services
