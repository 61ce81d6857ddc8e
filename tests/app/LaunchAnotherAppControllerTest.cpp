/*
 * Checks which links are opened for web pages and shared messages. A page is first tried in its
 * application, and the browser follows after a while unless the game has been paused in the
 * meantime.
 */
#include <gmock/gmock.h>

#include "app/LaunchAnotherAppController.h"
#include "engine/platform/Device.h"
#include "support/Drive.h"

namespace {

using Target = LaunchAnotherAppController::TargetApp;
using testing::ElementsAre;

TEST(LaunchAnotherApp, OpensTheApplicationOfAPageAndTheBrowserWhereItDoesNotComeUp) {
  struct Case {
    const char *url, *link;
  };
  for (const Case& c : {Case{"https://www.facebook.example/orlunde", "fb://page/orlunde"},
                        {"https://m.facebook.example/groups/5/posts", "fb://group/5"},
                        {"https://www.facebook.example/", "fb://"}}) {
    Drive drive({.draws = false});
    auto controller = LaunchAnotherAppController::GetInstance();
    controller->LaunchAppWithUrl(c.url);
    EXPECT_THAT(engine::Device::OpenedLinks(), ElementsAre(c.link));
    // Nothing has paused the game in these 2.5 seconds, so the application didn't come up and the
    // page itself is opened.
    drive.Run(2.5);
    EXPECT_THAT(engine::Device::OpenedLinks(), ElementsAre(c.link, c.url));
    controller->LaunchAppWithUrl(c.url);
    controller->OnPaused(true);
    drive.Run(2.5);
    // The application's link, the page and the link again: after the pause no second page follows.
    EXPECT_EQ(engine::Device::OpenedLinks().size(), 3u) << "another application is in front";
  }
}

TEST(LaunchAnotherApp, MessagesGoToTheChosenApplication) {
  Drive drive({.draws = false});
  auto controller = LaunchAnotherAppController::GetInstance();
  controller->ShareMessageToApp("a b", Target::LineSendText);
  controller->ShareMessageToApp("a b", Target::WhatsappSendText);
  // The system's own dialog gets the text as it is, while the links carry the space as %20.
  controller->ShareMessageToApp("a b", Target::NativeShareDialogText);
  EXPECT_THAT(engine::Device::OpenedLinks(),
              ElementsAre("http://line.example/R/msg/text/?a%20b", "whatsapp://send?text=a%20b"));
  EXPECT_THAT(engine::Device::SharedTexts(), ElementsAre("a b"));
}

}  // namespace
