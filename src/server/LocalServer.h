#pragma once

#include "foundation/objects/Singleton.h"
#include "server/GameServer.h"

// Would stand in for the game server while the game is offline. That mode is never on, so it answers nothing.
class LocalServer : public Singleton<LocalServer> {
 public:
  // One that stays on the device.
  class FakeRequest : public CV::BestRequest {
   public:
    Ptr Send() override { return shared_from_this(); }
  };

  // Whether it answers.
  bool APIRequest(const std::string& /*api*/, const GameServer::Parameters& /*parameters*/,
                  const engine::Action<const std::string&>& /*onSuccess*/,
                  const engine::Action<const std::string&>& /*onFailed*/) {
    return false;
  }
};
