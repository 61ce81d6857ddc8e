#pragma once

#include <string>

// A mail to the game's support, with what it needs to know about the player and the device. The player's mail
// application sends it.
class Email {
 public:
  explicit Email(const std::string& uid = "");  // empty: the player who is logged in

  std::string GetMailtoURL(const std::string& toMail) const;
  static void SetEmailToCS(const std::string& uid = "");

  std::string title, message;
};
