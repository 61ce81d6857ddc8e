#include <gmock/gmock.h>

#include "app/Email.h"
#include "engine/platform/Device.h"
#include "foundation/text/Locale.h"
#include "support/ScreenDrive.h"

TEST(Email, TellsTheSupportAboutPlayerAndDevice) {
  ScreenDrive drive{Drive::Options{.draws = false}};
  Common::Locale::Setup("JA");
  Email::SetEmailToCS("4521");
  ASSERT_EQ(engine::Device::OpenedLinks().size(), 1U);
  // Spaces are "%20": a "+" would stay one in a mail.
  EXPECT_THAT(
      engine::Device::OpenedLinks()[0],
      testing::MatchesRegex("mailto:support@orlunde.example\\?subject=Orlunde%[^ +]*%20\\(UID:\\)&body="
                            "%0A%0A%3EUID%3A4521%0A%3EVersion%3A1\\.0\\.[^ +]*"));
}
