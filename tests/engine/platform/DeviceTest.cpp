/*
 * Checks what the engine tells about its device and asks of it: lasting identifiers, opened links
 * and permissions. Each test has a temporary folder for what is stored, and stopping the engine
 * stands for a restart.
 */
#include <gmock/gmock.h>

#include "TemporaryFolder.h"
#include "engine/platform/Device.h"
#include "engine/platform/Settings.h"
#include "engine/scene/Engine.h"

using namespace engine;
using testing::ElementsAre;
using testing::MatchesRegex;

namespace {

class DeviceTest : public testing::Test {
 protected:
  // Runs before the folder member is destroyed, so the engine stops while its folder still exists.
  ~DeviceTest() override { Engine::Stop(); }
  TemporaryFolder folder;
};

TEST_F(DeviceTest, KeepsItsMarksOverRestarts) {
  std::string id = Device::UniqueId(), address = Device::HardwareAddress();
  EXPECT_THAT(id, MatchesRegex("[0-9a-f]{32}"));
  // A first byte of 02 marks a locally administered address, which belongs to no manufacturer.
  EXPECT_THAT(address, MatchesRegex("02(:[0-9a-f]{2}){5}"));
  Engine::Stop();
  EXPECT_EQ(Device::UniqueId(), id);
  EXPECT_EQ(Device::HardwareAddress(), address);
  TemporaryFolder other;
  // Without this stop the identifier already in memory would be returned, and the new folder
  // wouldn't matter.
  Engine::Stop();
  EXPECT_NE(Device::UniqueId(), id);
}

TEST_F(DeviceTest, OpensOnlyLinksThatCanNotReachFiles) {
  for (const char* address : {"file:///etc/passwd", "/bin/sh", "-flag", "", "javascript:1"})
    EXPECT_FALSE(Device::OpenLink(address)) << address;
  testing::internal::CaptureStdout();
  // The shell characters & and $( ) must arrive unchanged as part of the link.
  EXPECT_TRUE(Device::OpenLink("https://example.org/?a=1&b=$(x)"));
  EXPECT_THAT(testing::internal::GetCapturedStdout(), testing::HasSubstr("https://example.org/?a=1"));
  EXPECT_TRUE(Device::OpenLink("mailto:help@example.org"));
  EXPECT_THAT(Device::OpenedLinks(),
              ElementsAre("https://example.org/?a=1&b=$(x)", "mailto:help@example.org"));
}

TEST_F(DeviceTest, PermissionQuestionsAreAnsweredLater) {
  std::vector<bool> answers;
  auto hear = [&answers](bool granted) { answers.push_back(granted); };
  Device::AskPermission("android.permission.RECORD_AUDIO", hear);
  EXPECT_TRUE(answers.empty());
  // Changed while the first question is still open: that one keeps the answer in force when it was
  // asked, so the answers are true, then false.
  Setting::ReadArgument("--permissions=denied");
  Device::AskPermission("android.permission.RECORD_AUDIO", hear);
  Engine::RunFrame();
  Engine::RunFrame();
  EXPECT_THAT(answers, ElementsAre(true, false));
}

}  // namespace
