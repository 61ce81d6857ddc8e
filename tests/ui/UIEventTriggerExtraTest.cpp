/*
 * Feeds presses, moves and drags to one large touch area and checks which gestures its trigger
 * reports. The fixture's handlers append a word for each long press or swipe to `heard`, so a
 * single string shows what was reported, how often and in which order. Tests add further handlers
 * for repeats, releases and clicks, and compare the string after letting time pass.
 */
#include "engine/widgets/Button.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/TouchArea.h"
#include "engine/widgets/WidgetRoot.h"
#include "support/Drive.h"
#include "ui/UIEventTriggerExtra.h"

using engine::Vector2;

namespace {

class UIEventTriggerExtraTest : public testing::Test {
 protected:
  // `drive` is a member, so it is already built when this body makes its objects. The body ends
  // with a frame, so each test starts with a widget that has lived through one.
  UIEventTriggerExtraTest() {
    auto root = engine::WidgetRoot::Make("root", 8)->Object();
    root->AddComponent<engine::Panel>();
    auto object = engine::SceneObject::Create("widget", root);
    object->SetLayer(8);
    object->AddComponent<engine::TouchArea>()->SetBox(Vector2(), {600, 1000});
    trigger = object->AddComponent<UIEventTriggerExtra>();
    trigger->onLongPress.Add([this](engine::Ref<engine::SceneObject>) { heard += "long "; });
    trigger->onSwipe.Add([this](bool back) { heard += back ? "back " : "on "; });
    drive.Frame();
  }

  Drive drive{Drive::Options{640, 1136, false}};
  engine::Ref<UIEventTriggerExtra> trigger;
  std::string heard;
  // Half of the 640 × 1136 screen, with enough touch area around it for the drags of 150 and 300.
  const Vector2 middle{320, 568};
};

TEST_F(UIEventTriggerExtraTest, HearsAPressThatIsHeldStill) {
  drive.Press(middle);
  drive.Run(0.35);
  EXPECT_EQ(heard, "");
  // The press is now 0.85 seconds old; the long press came somewhere after 0.35 and is reported
  // once, not repeated.
  drive.Run(0.5);
  EXPECT_EQ(heard, "long ");
  drive.Release(middle);
  drive.Press(middle);
  // Ten units are too few for a swipe but enough to call off the long press, which 0.5 seconds of
  // holding still would bring.
  drive.Move(middle + Vector2(10, 0));
  drive.Run(0.5);
  EXPECT_EQ(heard, "long ");
}

TEST_F(UIEventTriggerExtraTest, HearsQuickSwipesInItsDirection) {
  drive.Drag(middle, middle + Vector2(150, 0), 0.15);
  EXPECT_EQ(heard, "on ");
  // Twice as long as the swipe before, but across the trigger's direction, so it adds nothing.
  drive.Drag(middle, middle + Vector2(0, 300), 0.15);
  drive.Drag(middle, middle + Vector2(-150, 0), 0.15);
  EXPECT_EQ(heard, "on back ");
  trigger->swipeDirection = UIEventTriggerExtra::Direction::Vertical;
  drive.Drag(middle, middle + Vector2(0, -150), 0.15);
  EXPECT_EQ(heard, "on back back ");
  heard.clear();
  // The same path as the swipe that counted, in 0.38 instead of 0.15 seconds.
  drive.Drag(middle, middle + Vector2(0, -150), 0.38);  // too slow
  EXPECT_EQ(heard, "");
}

TEST_F(UIEventTriggerExtraTest, ASlowSwipeCountsWhenALongPressWouldHave) {
  drive.Press(middle);
  drive.Run(0.3);
  drive.Move(middle + Vector2(-150, 0));
  // The finger has gone far enough but too late for a quick swipe. The verdict waits until the
  // long press would be due, and then it is \"back \" instead of \"long \".
  EXPECT_EQ(heard, "");
  drive.Run(0.3);
  EXPECT_EQ(heard, "back ");
}

TEST_F(UIEventTriggerExtraTest, SwipesOnceWhenTheFingerStaysDown) {
  drive.Press(middle);
  drive.Move(middle + Vector2(150, 0));
  drive.Run(0.6);
  EXPECT_EQ(heard, "on ");
}

TEST_F(UIEventTriggerExtraTest, RepeatsWhileItIsHeld) {
  int times = 0;
  trigger->onPressKeep.Add([&times](engine::Ref<engine::SceneObject>) { ++times; });
  drive.Press(middle);
  drive.Run(1.1);
  drive.Release(middle);
  // A second without a finger must add no repeats to the five.
  drive.Run(1);
  EXPECT_EQ(times, 5);
  // The fixture's long-press handler is still attached, so an empty string shows that repeating
  // takes the long press's place.
  EXPECT_EQ(heard, "");
}

TEST_F(UIEventTriggerExtraTest, LettingGoIsNoClickWhereHoldingHasDoneSomething) {
  auto button = trigger->Object()->AddComponent<engine::Button>();
  // Returns what one full press of 0.5 seconds and its release produce, without what was heard
  // before.
  const auto hold = [this] {
    heard.clear();
    drive.Press(middle);
    drive.Run(0.5);
    drive.Release(middle);
    return heard;
  };
  const auto click = [this](engine::Ref<engine::SceneObject>) { heard += "click "; };
  // The same handler hangs on the button and on the trigger, so one accepted click is heard twice.
  button->onClick.Add(click);
  trigger->onClick.Add(click);
  EXPECT_EQ(hold(), "long ");
  heard.clear();
  drive.Tap(middle);
  EXPECT_EQ(heard, "click click ");

  // Runs after the fixture's handler, and `LeaveClick` lets the release count as a click although
  // the long press has acted.
  trigger->onLongPress.Add(
      [this](engine::Ref<engine::SceneObject>) { UIEventTriggerExtra::LeaveClick(trigger); });
  EXPECT_EQ(hold(), "long click click ");
  // Removes the fixture's handler too. With nobody acting on the hold, letting go is a plain click
  // again.
  trigger->onLongPress.Clear();
  EXPECT_EQ(hold(), "click click ");
  trigger->onPressKeep.Add([this](engine::Ref<engine::SceneObject>) { heard += "again "; });
  EXPECT_EQ(hold(), "again again ");
}

TEST_F(UIEventTriggerExtraTest, WhatIsSwitchedOffWhileHeldHearsTheEndAndDoesNotGoOn) {
  trigger->onPressKeep.Add([this](engine::Ref<engine::SceneObject>) { heard += "again "; });
  trigger->onRelease.Add([this](engine::Ref<engine::SceneObject>) { heard += "released "; });
  const engine::Ref<engine::SceneObject> object = trigger->Object();
  // Both ways of switching off must behave alike: the end is reported once, and neither the real
  // release nor switching on again adds a word or resumes the repeats.
  const std::pair<const char*, std::function<void(bool)>> ways[] = {
      {"object", [&](bool on) { object->SetActive(on); }},
      {"component", [&](bool on) { trigger->SetEnabled(on); }}};
  for (const auto& [what, set] : ways) {
    heard.clear();
    drive.Press(middle);
    set(false);
    drive.Run(0.5);
    drive.Release(middle);
    set(true);
    drive.Run(0.5);
    EXPECT_EQ(heard, "released ") << what;
  }
}

}  // namespace
