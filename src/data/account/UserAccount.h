#pragma once

#include <string>

#include "engine/objects/ClassInfo.h"

// What this device knows of its player's account.
struct UserAccount {
  enum class RegisterType : int32_t { Device = 0, Facebook = 1, Key = 2 };
  static const engine::ClassInfo& Class();

  std::string clientUniqueKey;  // of this installation: 32 hexadecimal digits
  std::string sessionId;        // secret
  std::string uid;
  bool isTutorialFinished = false;
  std::string socialId, socialAccessToken;  // the token is secret
  std::string keyCode, password;            // of an account hand-over; the password is secret
  std::string username;                     // these two are chosen at registration
  int32_t monsterId = 0;

  std::string UID() const;  // as the player sees it: at least 8 characters
  bool IsValid() const { return !uid.empty() && !sessionId.empty(); }
};
