/*
 * Plays a particle system against a hand-moved clock and checks how many particles it holds, where
 * they lie and what their trails draw. The fixture first hands its clock to Time and stops the
 * system, so that a test can set rate, bursts and lifetime before Play or Restart. Run then moves
 * the clock and the engine by eighths of a second, which binary numbers hold exactly, so the
 * counts need no tolerance.
 */
#include <gtest/gtest.h>

#include "engine/animation/ParticleSystem.h"
#include "engine/scene/Engine.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"

using namespace engine;

namespace {

class ParticleTest : public testing::Test {
 protected:
  ParticleTest() {
    Time::SetClock(&clock);
    system->playsAtOnce = false;
    system->Stop(true);
  }
  ~ParticleTest() override { Engine::Stop(); }

  void Run(double seconds) {
    for (; seconds > 0; seconds -= 0.125) {
      clock.seconds += 0.125;
      Engine::RunFrame();
    }
  }

  ManualClock clock;
  Ref<ParticleSystem> system = SceneObject::Create("system")->AddComponent<ParticleSystem>();
};

TEST_F(ParticleTest, SendsThemByRateAndInBurstsWhileItPlays) {
  system->rate = 16;
  system->bursts = {{0, 5}, {0.5f, 7}};
  system->lifetime = 10;
  system->loops = false;
  Run(1);
  EXPECT_EQ(system->Count(), 0);
  system->Play();
  Run(0.125);
  // An eighth of a second at a rate of 16 gives 2, beside the burst of 5 at time 0.
  EXPECT_EQ(system->Count(), 5 + 2);
  Run(2);
  EXPECT_EQ(system->Count(), 5 + 7 + 16);
  EXPECT_FALSE(system->IsPlaying());
  system->Restart();
  Run(0.25);
  EXPECT_EQ(system->Count(), 5 + 4);
  system->loops = true;
  Run(1);
  EXPECT_EQ(system->Count(), 5 + 4 + 16 + 7 + 5);
  system->emits = false;
  Run(1);
  EXPECT_EQ(system->Count(), 5 + 4 + 16 + 7 + 5);
}

TEST_F(ParticleTest, TheyLiveFallAndStayWhereTheObjectWas) {
  system->rate = 0;
  system->bursts = {{0, 1}};
  system->loops = false;
  system->speed = 8;
  system->spread = 0;
  system->gravity = 16;
  system->size = 2;
  system->lifetime = 0.75f;
  system->Object()->SetLocalPosition({100, 0});
  system->Play();
  Run(0.125);
  system->Object()->SetLocalPosition({0, 0});
  Run(0.5);
  EXPECT_NEAR(system->GetBounds().Center().x, 100, 1e-4);
  // The frame of birth does not move the particle. In the four after it gravity slows it before it
  // moves, which gives 4 − 2.5 = 1.5, where exact motion would give 2.
  EXPECT_NEAR(system->GetBounds().Center().y, 8 * 0.5f - 16 * (0.125f + 0.25f + 0.375f + 0.5f) * 0.125f,
              1e-4);
  Run(0.25);
  EXPECT_EQ(system->Count(), 0);
}

TEST_F(ParticleTest, TheyGoTheirWayInAnyLifetimeAndLeaveATrailWithoutGaps) {
  system->rate = 0;
  system->bursts = {{0, 1}};
  system->loops = false;
  system->speed = 0;
  system->size = 10;
  system->wayX = Curve::Line(0, 0, 1, 400);
  system->trail = 0.25f;
  system->SetSharedMaterial(Material::Make(Shader::Sprite()));
  for (float lifetime : {0.25f, 1.f}) {
    system->lifetime = lifetime;
    system->Restart();
    // The extra eighth is the frame of birth, so the particle is at half its life and 200 along
    // its way. The trail is a share of the lifetime, a quarter of it, so its last copy lies at 100
    // for both lifetimes.
    Run(0.125 + lifetime / 2);

    Painter painter;
    system->Draw(painter, 0);
    ASSERT_GT(painter.vertices.size(), 4u);
    auto left = [&](size_t copy) { return painter.vertices[copy * 4].position.x; };
    auto right = [&](size_t copy) { return painter.vertices[copy * 4 + 2].position.x; };
    size_t head = painter.vertices.size() / 4 - 1;
    EXPECT_NEAR(left(0) + right(0), 2 * 100, 1e-2);
    EXPECT_NEAR(left(head) + right(head), 2 * 200, 1e-2);
    for (size_t copy = 0; copy < head; ++copy) EXPECT_LT(left(copy + 1), right(copy));
  }
}

TEST(SpanTest, IsOneNumberOrTwo) {
  Span span;
  ASSERT_TRUE(ReadText(TypeOf<Span>(), &span, "2 5"));
  EXPECT_EQ(span.most, 5);
  ASSERT_TRUE(ReadText(TypeOf<Span>(), &span, "3"));
  EXPECT_EQ(span.Draw(), 3);
  EXPECT_FALSE(ReadText(TypeOf<Span>(), &span, "3 4 5"));
}

}  // namespace
