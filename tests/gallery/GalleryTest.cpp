/*
 * Draws each gallery page offscreen on a clock moved by hand and with a fixed random seed, so that
 * its picture can be compared from one run to the next.
 */
#include "TemporaryFolder.h"
#include "engine/math/Random.h"
#include "engine/platform/Window.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Time.h"
#include "gallery/Gallery.h"
#include "support/Pictures.h"

using namespace engine;

namespace {

// Every page as it looks after a second and a half.
TEST(GalleryTest, Pages) {
  TemporaryFolder folder;
  for (const std::string& page : Gallery::PageNames()) {
    ManualClock clock;
    Time::SetClock(&clock);
    Random::Seed(1);
    ASSERT_TRUE(Window::Open(Window::Kind::Offscreen, 640, 1136));
    SceneObject::Create("Gallery")->AddComponent<Gallery>()->Open(page);
    for (int frame = 0; frame < 90; ++frame) {
      clock.seconds += 1.0 / 60;
      Engine::RunFrame();
    }
    EXPECT_PICTURE("gallery/" + page, Window::Read());
    Engine::Stop();
    // The clock is local to this loop, so Time must let go of it before it is destroyed.
    Time::SetClock(nullptr);
  }
}

}  // namespace
