/*
 * Runs the game's accounts, requests and dialogs against a local test server, without drawing. A
 * test calls into the game and then Wait, which first lets the requests end and then the dialogs
 * settle; only after that are the profile, the dialog's text or the log worth checking. The
 * fixture registers itself as account listener and records the callbacks in logins and
 * isKnownDevice.
 */
#pragma once

#include <gmock/gmock.h>

#include "TemporaryFolder.h"
#include "app/TouchController.h"
#include "app/view/ViewController.h"
#include "data/account/UserAccountManager.h"
#include "data/player/UserProfileController.h"
#include "engine/platform/Settings.h"
#include "foundation/system/Watchdog.h"
#include "foundation/text/Locale.h"
#include "server/MRequestController.h"
#include "support/ScreenDrive.h"
#include "support/TestServer.h"
#include "support/TopDialog.h"

// The game's server layer, on a device of its own that plays on a local server. No state runs.
class ServerLayerTest : public testing::Test, public engine::Owner, public IUserAccountListener {
 protected:
  ServerLayerTest() { Start(); }

  // Ends the game and begins it anew, with what it has stored.
  void Start() {
    // The old game has to end before the settings are read and another one begins. The server is
    // kept, so accounts made earlier are still known to it.
    drive.reset();
    engine::Setting::ReadFile(server->GameSettings());
    drive = std::make_unique<ScreenDrive>(Drive::Options{.draws = false});
    Common::Locale::Setup("JA");
    CV::ViewController::GetInstance()->SwitchView("EmptyView");
    Accounts()->RegisterListener(this);
    Wait();
  }
  static engine::Ref<UserAccountManager> Accounts() { return UserAccountManager::GetInstance(); }
  static std::shared_ptr<UserProfile> Profile() {
    return UserProfileController::GetInstance()->localProfile();
  }

  // Until every request has ended.
  void WaitForReplies() {
    EXPECT_TRUE(drive->WaitFor([] { return !MRequestController::GetInstance()->IsBusy(); }, 60));
  }
  // And until every dialog stands still.
  void Wait() {
    WaitForReplies();
    // Gives a dialog that the last reply has opened the time to start moving before the lock is
    // checked.
    drive->Run(0.6);
    EXPECT_TRUE(drive->WaitFor([] { return !TouchController::GetInstance()->IsLock(); }));
  }
  void Login(bool all = true) {
    // Counts from zero, so logins tells of this login alone.
    logins = 0;
    Accounts()->LoginAccount(all);
    Wait();
  }
  void MakeAccount(const std::string& name) {
    Accounts()->LoginWithGuest();
    Wait();
    Accounts()->RegisterAccount(name, 1001);
    Wait();
    // A failed ASSERT leaves only this function; the calling test goes on.
    ASSERT_TRUE(Profile()) << server->Log();
  }

  static std::string Dialog() { return TopDialog::Text(); }
  void Press(const std::string& button) {
    TopDialog::Press(*drive, button);
    Wait();
  }
  void Dismiss() {
    // Closing one dialog may bring up the next, so it goes on until none is left.
    while (!Dialog().empty()) {
      TopDialog::Close();
      Wait();
    }
  }

  // The lines of the log that contain a text.
  static std::vector<std::string> Lines(const std::string& text) {
    std::vector<std::string> found;
    for (const std::string& line : Watchdog::GetInstance()->lines())
      if (line.find(text) != std::string::npos) found.push_back(line);
    return found;
  }

  void OnUserBindDeviceCompleted(bool accountExist, const Server::Json::BindJson&) override {
    isKnownDevice = accountExist;
  }
  void OnUserLoginCompleted() override { ++logins; }

  // Destroyed in reverse order: the game ends first, then its server, then the folder.
  TemporaryFolder folder;
  std::unique_ptr<TestServer> server = std::make_unique<TestServer>();
  std::unique_ptr<ScreenDrive> drive;
  // Empty until the bind callback has come, so "not asked" differs from "unknown device".
  std::optional<bool> isKnownDevice;
  int logins = 0;
};
