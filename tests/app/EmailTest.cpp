/*
 * Checks the mail to the support that is opened with the player's number and version, and the
 * dialog that shows an address when nothing could open it.
 */
#include <gmock/gmock.h>

#include "app/Email.h"
#include "engine/platform/Device.h"
#include "foundation/system/NativeCallBridge.h"
#include "foundation/text/Locale.h"
#include "support/Player.h"
#include "support/ScreenDrive.h"

TEST(Email, TellsTheSupportAboutPlayerAndDevice) {
  ScreenDrive drive{Drive::Options{.draws = false}};
  Common::Locale::Setup("JA");
  Email::SetEmailToCS("4521");
  ASSERT_EQ(engine::Device::OpenedLinks().size(), 1U);
  // Spaces are "%20": a "+" would stay one in a mail.
  EXPECT_THAT(engine::Device::OpenedLinks()[0],
              testing::MatchesRegex("mailto:support@orlunde.example\\?subject=%[^ +]*%20\\(UID:\\)&body="
                                    "%0A%0A%3EUID%3A4521%0A%3EVersion%3A1\\.0\\.[^ +]*"));
}

TEST(Email, WhereNothingOpensItThePlayerReadsTheAddress) {
  TestServer server;
  Player player(server, {.phone = {.draws = false}});
  (*NativeCallBridge::onUnopened)("mailto:help@orlunde.example?subject=Help");
  EXPECT_TRUE(player.Sees("help@orlunde.example"));
  // No time to wait is given: the dialog is already up, so a subject would be in it by now.
  EXPECT_FALSE(player.Sees("subject", 0));
  player.Taps("OK");
  (*NativeCallBridge::onUnopened)("http://orlunde.example/pages/help.html?page=2");
  // A web address keeps its query, while a mail's is cut down to the address.
  EXPECT_TRUE(player.Sees("page=2"));
}
