#pragma once

#include <gmock/gmock.h>

#include "TemporaryFolder.h"
#include "app/ApplicationControl.h"
#include "data/UserAccountManager.h"
#include "data/UserProfileController.h"
#include "debug/Watchdog.h"
#include "engine/Settings.h"
#include "server/MRequestController.h"
#include "services/ServerProcess.h"
#include "support/Drive.h"

// The game without its screens, on a device of its own that plays on a local server.
class ServerLayerTest : public testing::Test, public engine::Owner, public IUserAccountListener {
 protected:
  ServerLayerTest() { Start(); }

  // Ends the game and begins it anew, with what it has stored.
  void Start() {
    drive.reset();
    drive = std::make_unique<Drive>(Drive::Options{.draws = false});
    engine::Setting::ReadFile(server->GameSettings());
    Accounts()->RegisterListener(this);
  }
  static engine::Ref<UserAccountManager> Accounts() { return UserAccountManager::GetInstance(); }
  static std::shared_ptr<UserProfile> Profile() {
    return UserProfileController::GetInstance()->localProfile();
  }

  // Until every request has ended.
  void Wait() {
    EXPECT_TRUE(drive->WaitFor([] { return !MRequestController::GetInstance()->IsBusy(); }, 60));
  }
  void Login(bool all = true) {
    logins = 0;
    Accounts()->LoginAccount(all);
    Wait();
  }
  void MakeAccount(const std::string& name) {
    Accounts()->LoginWithGuest();
    Wait();
    Accounts()->RegisterAccount(name, 1001);
    Wait();
    ASSERT_TRUE(Profile()) << server->Log();
  }

  // The lines of the log that contain a text.
  static std::vector<std::string> Lines(const std::string& text) {
    std::vector<std::string> found;
    for (const std::string& line : Watchdog::GetInstance()->lines())
      if (line.find(text) != std::string::npos) found.push_back(line);
    return found;
  }
  // The dialogs that were opened since the last call: the names and texts of each.
  std::vector<std::string> Dialogs() {
    std::vector<std::string> all = Lines("Dialog");
    std::vector<std::string> fresh(all.begin() + static_cast<ptrdiff_t>(std::min(_seen, all.size())),
                                   all.end());
    _seen = all.size();
    return fresh;
  }

  void OnUserBindDeviceCompleted(bool accountExist, const Server::Json::BindJson&) override {
    isKnownDevice = accountExist;
  }
  void OnUserLoginCompleted() override { ++logins; }

  TemporaryFolder folder;
  std::unique_ptr<ServerProcess> server = std::make_unique<ServerProcess>();
  std::unique_ptr<Drive> drive;
  std::optional<bool> isKnownDevice;
  int logins = 0;

 private:
  size_t _seen = 0;
};
