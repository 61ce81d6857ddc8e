#pragma once

#include <string>

#include "engine/objects/ClassInfo.h"

// What every reply of the game server carries. The replies themselves stand with their features: `LoginJson`
// in data/account/AccountReplies.h. A text that a reply lacks is empty.
namespace Server::Json {

// Why a request was refused.
struct ErrorDetailJson {
  static const engine::ClassInfo& Class();
  int32_t subcode = 0;
  std::string errorMessage;
  int32_t wait = 0;
  std::string displayMessage;
};

struct BaseJson {
  static const engine::ClassInfo& Class();
  int32_t respond = 0;
  std::string result, serverTime;
  ErrorDetailJson errorDetail;
  std::string m_web_addr;  // the server layer puts the official site there where a reply names no page
  std::string phash;
};

}  // namespace Server::Json
