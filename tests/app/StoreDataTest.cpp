/*
 * Checks which stored records survive a change of version, damage and a reset. Each test first
 * calls StartVersion, which restarts the engine under a given version and fetches the controller.
 * The records lie in a temporary folder that outlives these restarts, so a later start in the same
 * test reads what the earlier one left behind.
 */
#include <gmock/gmock.h>

#include "TemporaryFolder.h"
#include "app/StoreDataController.h"
#include "data/account/AccountReplies.h"
#include "data/player/UserProfileController.h"
#include "engine/platform/Settings.h"
#include "engine/scene/Engine.h"
#include "foundation/events/MNotificationController.h"
#include "foundation/storage/MPlayerPrefs.h"
#include "foundation/system/Watchdog.h"

namespace {

using CV::MPlayerPrefs;
using testing::Contains;
using testing::HasSubstr;

struct StoreDataTest : testing::Test {
  // This body runs before the members are destroyed, so the engine stops while the temporary
  // folder still exists.
  ~StoreDataTest() override { engine::Engine::Stop(); }
  void StartVersion(const char* version) {
    engine::Engine::Stop();
    // A failed ASSERT leaves only this function: the test would go on with the former store.
    ASSERT_TRUE(engine::Setting::ReadArgument(std::string("--app-version=") + version));
    store = StoreDataController::GetInstance();
  }
  void MakeProfile(const char* uid) {
    Server::Json::LoginJson reply;
    reply.user.emplace().uid = uid;
    UserProfileController::GetInstance()->UpdateLocalProfile(reply, true);
  }

  TemporaryFolder folder;
  engine::Ref<StoreDataController> store;
};

TEST_F(StoreDataTest, RecordsBelongToOneVersion) {
  StartVersion("1.2.0");
  // A new folder holds no version yet, which is logged but is no mismatch.
  EXPECT_THAT(Watchdog::GetInstance()->lines(), Contains(HasSubstr("MPP version missing")));
  MakeProfile("12345");
  store->SaveLocalProfile();
  StartVersion("1.2.7");  // the last one wrote the file when it quit
  EXPECT_TRUE(store->IsLocalProfileExist());
  EXPECT_EQ(UserProfileController::GetInstance()->localProfile()->uid, "12345");
  // From 1.2.0 to 1.2.7 the profile was kept; a change of the second number drops it.
  StartVersion("1.3.0");
  EXPECT_FALSE(store->IsLocalProfileExist());
  EXPECT_THAT(Watchdog::GetInstance()->lines(), Contains(HasSubstr("MPP version mismatch")));
}

TEST_F(StoreDataTest, ADamagedRecordIsDropped) {
  StartVersion("1.0");
  for (const char* bytes : {"", "damaged"}) {
    MPlayerPrefs::SetByteArray("USER_PROFILE", bytes);
    // Asking whether the profile exists also reads it, and a record that can't be read is removed
    // by the question itself. That holds for empty bytes as well as for unreadable ones.
    EXPECT_FALSE(store->IsLocalProfileExist());
    EXPECT_FALSE(MPlayerPrefs::HasKey("USER_PROFILE"));
  }
  // A value of another type under the same key counts as no profile.
  MPlayerPrefs::SetInt("USER_PROFILE", 5);
  EXPECT_FALSE(store->IsLocalProfileExist());
}

struct Observer final : engine::Owner, CV::IMNotificationObserver {
  void HandleNotification(CV::MNotificationIndex, engine::Identity, const engine::Value&) override {
    ++posts;
  }
  int posts = 0;
};

TEST_F(StoreDataTest, ResetAllKeepsOnlyTheBattlesProgress) {
  StartVersion("1.0");
  // Neither value is a real record: ResetAll goes by the key, not by the contents.
  for (const char* key : {"USER_PROFILE", "GP_GAME_PROGRESS"}) MPlayerPrefs::SetByteArray(key, "x");
  Observer observer;
  CV::MNotificationController::GetInstance()->RegisterObserver(&observer,
                                                               CV::MNotificationIndex::StoredData_Removed);
  store->ResetAll();
  // One notification covers the whole reset.
  EXPECT_EQ(observer.posts, 1);
  EXPECT_FALSE(MPlayerPrefs::HasKey("USER_PROFILE"));
  EXPECT_TRUE(MPlayerPrefs::HasKey("GP_GAME_PROGRESS"));
}

}  // namespace
