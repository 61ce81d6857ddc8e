/*
 * Makes each monster template in the folder, runs a frame and checks its size, its three
 * animations and the event in its attack. Errors logged on the way are gathered and must be none
 * at the end.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/animation/SkeletonAnimation.h"
#include "engine/platform/Log.h"
#include "engine/resources/Resources.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"

using namespace engine;

namespace {

// The game names these animations and this event for any monster that it shows.
TEST(Monsters, CanAllStandAttackAndBeHit) {
  std::string errors;
  Log::Subscribe([&errors](const Log::Line& line) { errors += line.text + "\n"; });
  int count = 0;
  for (const auto& file : std::filesystem::directory_iterator(Resources::Folder() + "/Monsters")) {
    if (file.path().extension() != Template::Extension) continue;
    auto monster = Resources::Load<Template>("Monsters/" + file.path().stem().string());
    ASSERT_TRUE(monster) << file;
    auto skeleton = monster->Make()->GetComponent<SkeletonAnimation>();
    // The frame comes before the bounds are read, so they are those of a monster that has been
    // through an update.
    Engine::RunFrame();
    auto renderer = skeleton->Object()->GetComponent<MeshRenderer>();
    EXPECT_GT(renderer->GetBounds().Size().y, 200) << file;
    for (const char* animation : {"idle", "attack", "behit"})
      EXPECT_GT(skeleton->Set(0, animation, false)->Length(), 0) << file << animation;
    const auto& events = skeleton->GetSkeleton()->Find("attack")->events;
    // The hit must be the first event of the attack, not just one among them.
    EXPECT_TRUE(!events.empty() && events[0].second == "hit") << file;
    ++count;
  }
  // Without a least count, a folder with no templates would pass unnoticed.
  EXPECT_GE(count, 10);
  EXPECT_EQ(errors, "");
  Engine::Stop();
}

}  // namespace
