#pragma once

#include <string>

#include "engine/objects/ClassInfo.h"

namespace Server::Json {

// Why a request was refused.
struct ErrorDetailJson {
  static const engine::ClassInfo& Class();
  int32_t subcode = 0;
  std::string errorMessage;
  int32_t wait = 0;
  std::string displayMessage;
};

// What every reply carries.
struct BaseJson {
  static const engine::ClassInfo& Class();
  int32_t respond = 0;
  std::string result, serverTime;
  ErrorDetailJson errorDetail;
  std::string m_web_addr;  // the server layer puts the official site there where a reply names no page
  std::string phash;
};

}  // namespace Server::Json
