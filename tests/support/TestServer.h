#pragma once

#include "engine/platform/Settings.h"
#include "services/ServerProcess.h"

// A game server that the game of this test finds. Declare it before the drive.
class TestServer : public ServerProcess {
 public:
  explicit TestServer(const std::vector<std::string>& options = {}) : ServerProcess({}, options) {
    engine::Setting::ReadFile(GameSettings());
  }
};
