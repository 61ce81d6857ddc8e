/*
 * Reads a small skeleton from text, plays its animations by a hand-moved clock and checks the
 * bones' places, the mesh and the order of what is told. The fixture gives the skeleton its two
 * sprites before it hands it to the component. Event names and the completion notes go into one
 * string, so a test can compare their order. Run moves the clock before each frame, in steps of an
 * eighth of a second.
 */
#include <gtest/gtest.h>

#include <limits>

#include "engine/animation/SkeletonAnimation.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Time.h"

using namespace engine;

namespace {

// In this text y grows downwards, while places count upwards from the origin and are multiplied by
// the scale. The body at 100 150 so lies at (0, (200 − 150) × 2) = (0, 100), and the head at (0,
// 200).
constexpr const char* Text = R"(picture Test/Monster
origin 100 200
scale 2
bone body 100 150
  bone head 100 100
slot BODY body
slot HEAD head
slot HAT head -
animation turn
  head.angle 0 0, 1 90, straight
  body.x 0 0, 1 10, straight
animation jump
  event 0 up
  event 0.5 hit
  body.y 0 0, 0.5 20, 1 0, straight
  HAT.picture 0 -, 0.5 HEAD
  BODY.order 0 0, 0.5 1
  BODY.color 0 #FFFFFF, 1 #FFFFFF00
animation wink
  length 0.25
)";

class SkeletonTest : public testing::Test {
 protected:
  SkeletonTest() {
    Time::SetClock(&clock);
    std::string errors;
    auto data = Skeleton::Read(Text, &errors);
    EXPECT_EQ(errors, "");
    // A drawing of 200 × 200; the layers are 20 wide and 40 high, around their bones' points.
    pictures[0] = {"BODY", {0, 0, 1, 1}, {200, 200}, {90, 90, 130, 30}, {}};
    pictures[1] = {"HEAD", {0, 0, 1, 1}, {200, 200}, {90, 90, 80, 80}, {}};
    data->sprites = {&pictures[0], &pictures[1]};
    skeleton->SetSkeleton(data);
    skeleton->onEvent.Add([this](std::string_view name) { heard += std::string(name) + " "; });
  }
  ~SkeletonTest() override { Engine::Stop(); }

  void Run(double seconds) {
    for (; seconds > 0; seconds -= 0.125) {
      clock.seconds += 0.125;
      Engine::RunFrame();
    }
  }
  Action<> Note(const char* what) {
    return [this, what] { heard += what; };
  }
  const Mesh& Shown() { return *skeleton->Object()->GetComponent<MeshRenderer>()->SharedMesh(); }

  ManualClock clock;
  Sprite pictures[2];
  Ref<SkeletonAnimation> skeleton = SceneObject::Create("monster")->AddComponent<SkeletonAnimation>();
  std::string heard;
};

void ExpectNear(Vector2 a, Vector2 b) {
  EXPECT_NEAR(a.x, b.x, 1e-3);
  EXPECT_NEAR(a.y, b.y, 1e-3);
}

TEST_F(SkeletonTest, ShowsItsDrawingAndMovesItsBones) {
  ASSERT_EQ(Shown().vertices.size(), 8u);  // the hat is off
  // The sprite leaves 30 of the drawing free below the body and 130 above it: 30 × 2 = 60 and (200
  // − 130) × 2 = 140.
  ExpectNear(Shown().vertices[0].xy(), {-20, 60});
  ExpectNear(Shown().vertices[2].xy(), {20, 140});
  skeleton->Set(0, "turn", false);
  Run(1.125);
  ExpectNear(*skeleton->PlaceOf("head"), {20, 200});
  ExpectNear(Shown().vertices[4].xy(), {60, 180});  // the head's lower left corner lies on its right now
  EXPECT_FALSE(skeleton->PlaceOf("tail"));
  skeleton->ClearAll();
  Run(0.125);
  ExpectNear(*skeleton->PlaceOf("head"), {0, 200});
}

TEST_F(SkeletonTest, TellsEventsAndCompletion) {
  Ref<PlayedAnimation> jump = skeleton->Set(0, "jump", true);
  jump->onCompleted.Add(Note("| "));
  Run(2.25);
  EXPECT_EQ(heard, "up hit | up hit | up ");
  heard.clear();
  // Set to 0.375, the animation passes over the event at 0, and one frame takes it to the one at
  // 0.5.
  skeleton->Set(0, "jump", false)->time = 0.375;
  Run(0.125);
  EXPECT_EQ(heard, "hit ");
  EXPECT_FALSE(jump);
  EXPECT_EQ(Shown().vertices.size(), 12u);  // the hat is on, and the body in front of the head
  // The head comes first in the mesh now. Its parent has risen by 20 × 2, so its lower edge is at
  // 200 + 40 − 40.
  ExpectNear(Shown().vertices[0].xy(), {-20, 200});
  EXPECT_NEAR(Shown().floatColors[4].a, 0.5f, 1e-3);
}

TEST_F(SkeletonTest, AReplacedAnimationReportsNoCompletion) {
  skeleton->Set(0, "jump", false)->onCompleted.Add(Note("never"));
  Run(0.25);
  // The handler replaces the animation that is just reporting its completion. The report must come
  // once all the same, and none may come from the replaced jump.
  skeleton->Set(0, "wink", false)->onCompleted.Add({skeleton, [this] {
                                                      heard += "once ";
                                                      skeleton->Set(0, "turn", false);
                                                    }});
  Run(2);
  EXPECT_EQ(heard, "up once ");
  heard.clear();
  // The skeleton has no animation of this name. It still completes, even as a loop, so whoever
  // waits for it is not left hanging.
  skeleton->Set(0, "nothing", true)->onCompleted.Add(Note("at once"));
  Run(0.25);
  EXPECT_EQ(heard, "at once");
}

TEST_F(SkeletonTest, PlaysOnceThenLoops) {
  skeleton->Set(0, "wink", false);
  skeleton->Add(0, "jump", true);
  Run(0.125);
  EXPECT_EQ(skeleton->Current(0)->Name(), "wink");
  Run(1.25);
  EXPECT_EQ(skeleton->Current(0)->Name(), "jump");
  EXPECT_EQ(heard, "up hit up ");
}

TEST_F(SkeletonTest, PlaysWhatIsAddedAfterTheEnd) {
  skeleton->Set(0, "wink", false);
  Run(1);
  skeleton->Add(0, "jump", true);
  Run(0.125);
  EXPECT_EQ(skeleton->Current(0)->Name(), "jump");
  // Height 100 also shows that jump is at its time 0 in this frame. An eighth of a second later
  // the body would be at 110.
  ExpectNear(*skeleton->PlaceOf("body"), {0, 100});  // without a mix, too, it is shown at once
}

TEST_F(SkeletonTest, PassesOverFromOneAnimationToTheNext) {
  skeleton->Set(0, "turn", false);
  Run(2);
  skeleton->Set(0, "wink", false)->mix = 0.5f;
  // The wink does not move the body, so the mix leads from 20 back to 0 and is at 10 after half
  // its time. It goes on although the wink itself is over by then.
  Run(0.25);
  ExpectNear(*skeleton->PlaceOf("body"), {10, 100});
  Run(0.25);
  ExpectNear(*skeleton->PlaceOf("body"), {0, 100});
  skeleton->Set(1, "turn", false);
  Run(1.25);
  ExpectNear(*skeleton->PlaceOf("body"), {20, 100});
}

TEST_F(SkeletonTest, AnEndlessSpeedHoldsAPose) {
  for (bool loops : {false, true}) {
    skeleton->Set(0, "jump", loops);
    skeleton->speed = std::numeric_limits<float>::max();
    Run(1);
    // The time grows beyond any sensible number here. The comparisons below would also fail for a
    // place that is not a number.
    Vector2 place = *skeleton->PlaceOf("body");
    EXPECT_GE(place.y, 100);
    EXPECT_LE(place.y, 140);
  }
}

TEST(Skeleton, TellsWhereATextIsWrong) {
  std::string errors;
  EXPECT_FALSE(
      Skeleton::Read("bone a 1 2\n    bone b 1 2\nbone a 1 2\nslot X c\nanimation x\n  a.turn 0 1\n"
                     "  a.angle\n  event 1\nscale 0\n",
                     &errors));
  // Reading goes on after a fault, so one call reports all seven. The first and the fifth line of
  // the text are right.
  for (int line : {2, 3, 4, 6, 7, 8, 9})
    EXPECT_NE(errors.find("line " + std::to_string(line) + ":"), errors.npos) << errors;
}

}  // namespace
