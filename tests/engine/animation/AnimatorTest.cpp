/*
 * Plays a small controller, written as text, on an object with a child and checks what the
 * Animator does to them. The clips write into the fields of TestPanel and call its methods, and
 * these and StateWitness note the calls in one shared string. The fixture moves a manual clock in
 * steps of 0.125, which a float holds exactly, so values can be compared without tolerance.
 */
#include <gtest/gtest.h>

#include <limits>

#include "engine/animation/Animator.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Time.h"

using namespace engine;

namespace {

// The calls in the order they came. It is shared by all tests, so the fixture clears it before
// each.
std::string heard;

// What clips drive: fields, and methods that they call.
class TestPanel : public Component {
 public:
  static const ClassInfo& Class();
  void Play(int effect) { heard += "effect" + std::to_string(effect) + " "; }
  // Switches the animator off from inside one of its own events.
  void Stop() { Object()->GetComponent<Animator>()->SetEnabled(false); }
  // Keeps what alpha was at the late update, which shows whether the animator had written by then.
  void OnLateUpdate() override { seen = alpha; }

  float alpha = 1, seen = -1;
  Color color;
  int count = 0;
  std::string text;
};
// Clips find fields and methods by these names, so a name used in the text below must be listed
// here.
DESCRIBE(TestPanel, Component, {"alpha", &TestPanel::alpha}, {"color", &TestPanel::color},
         {"count", &TestPanel::count}, {"text", &TestPanel::text}, {"Play", &TestPanel::Play},
         {"Stop", &TestPanel::Stop})

class StateWitness : public StateBehaviour {
 public:
  static const ClassInfo& Class();
  void OnEnter(Animator& animator, int layer) override {
    heard += "enter " + std::string(animator.StateName(layer)) + " ";
  }
  void OnUpdate(Animator&, int) override { heard += "."; }
  void OnExit(Animator&, int) override { heard += "exit "; }
};
DESCRIBE(StateWitness, StateBehaviour)

constexpr const char* Text = R"(layer
  state Rest
  state Appear
    event 0 Play 1
    event 0.5 Play 2
    TestPanel.alpha 0 0, 1 1, straight
    TestPanel.color 0 #000000, 1 #FFFFFF
    TestPanel.count 0 0, 1 10, straight
    TestPanel.text 0 one, 0.5 one and two
    position.y 0 0, 1 100, straight
    on "Icon "
      active 0 false, 0.25 true
      scale.x 0 1, 1 3, straight
  state Turn
    loop
    length 0.5
    event 0.25 Play 3
  state Blink
    behaviour StateWitness
    length 0.25
    then Rest
  state Once
    event 0 Stop
    TestPanel.alpha 0 0.5
layer
  state Still
  state Grow
    speed 2
    scale.y 0 1, 1 2, straight
)";

// Gives each test an object that already rests in the first state of both layers. The members are
// made in the order they are declared, so object must stay above those which are built on it.
class AnimatorTest : public testing::Test {
 protected:
  AnimatorTest() {
    Time::SetClock(&clock);
    heard.clear();
    std::string errors;
    animator->SetController(AnimatorController::Read(Text, &errors));
    EXPECT_EQ(errors, "");
    Run(0.25);
  }
  ~AnimatorTest() override { Engine::Stop(); }

  // Runs whole frames only and rounds up: 0.25 makes two frames, 0.3 would make three.
  void Run(double seconds) {
    for (; seconds > 0; seconds -= 0.125) {
      clock.seconds += 0.125;
      Engine::RunFrame();
    }
  }

  ManualClock clock;
  Ref<SceneObject> object = SceneObject::Create("object");
  Ref<SceneObject> icon = SceneObject::Create("Icon ", object);
  Ref<TestPanel> panel = object->AddComponent<TestPanel>();
  Ref<Animator> animator = object->AddComponent<Animator>();
};

TEST_F(AnimatorTest, WritesFieldsAndCallsMethodsInTime) {
  animator->Play("Appear");
  EXPECT_EQ(animator->StateName(), "Appear");
  Run(0.125);
  EXPECT_EQ(panel->seen, 0.125f);  // late updates of the same frame see it
  EXPECT_EQ(heard, "effect1 ");
  EXPECT_FALSE(icon->Active());
  EXPECT_EQ(panel->text, "one");
  // Half a second has passed in all, so straight curves are halfway: alpha 0.5, count 5, y 50, and
  // the icon's width 2 between 1 and 3. The text cannot be blended and changes at its key.
  Run(0.375);
  EXPECT_EQ(panel->alpha, 0.5f);
  EXPECT_EQ(panel->color, Color(0.5f, 0.5f, 0.5f));
  EXPECT_EQ(panel->count, 5);
  EXPECT_EQ(panel->text, "one and two");
  EXPECT_EQ(object->LocalPosition().y, 50);
  EXPECT_TRUE(icon->Active());
  EXPECT_EQ(icon->LocalScale(), Vector3(2, 1, 1));
  EXPECT_EQ(heard, "effect1 effect2 ");
  Run(1);
  // Past the last key the value stays as it was there.
  EXPECT_EQ(panel->alpha, 1);
  EXPECT_EQ(animator->StateTime(), 1.5f);  // it runs past its end
  animator->Play("Appear");                // no restart without a time
  EXPECT_EQ(animator->StateTime(), 1.5f);
  animator->Play("Appear", -1, 0.25f);
  EXPECT_EQ(animator->StateTime(), 0.25f);
}

TEST_F(AnimatorTest, LoopsCallTheirMethodsInEveryPass) {
  animator->Play("Turn", 0, 0);
  // The event at 0.25 repeats with the length of 0.5, so it falls at 0.25, 0.75 and 1.25.
  Run(1.25);
  EXPECT_EQ(heard, "effect3 effect3 effect3 ");
  clock.seconds += 0.25;  // a slow frame leaves nothing out
  Engine::RunFrame();
  EXPECT_EQ(heard, "effect3 effect3 effect3 ");
  // From 1.5 to 1.8 the frame passes 1.75, so the event is called although no frame ends on it.
  clock.seconds += 0.3;
  Engine::RunFrame();
  EXPECT_EQ(heard, "effect3 effect3 effect3 effect3 ");
  // One frame now spans far more passes than could be called one by one, and it must still come to
  // an end.
  animator->speed = std::numeric_limits<float>::max();
  Run(0.25);
  EXPECT_GT(animator->StateTime(), 1e30f);
}

TEST_F(AnimatorTest, BehavioursFollowTheirState) {
  animator->Play("Blink", 0, 0);
  Run(0.25);
  // The second frame reaches the length of 0.25 and already names Rest as the state, but the
  // behaviour hears of its exit only in a later frame.
  EXPECT_EQ(heard, "enter Blink .");
  EXPECT_EQ(animator->StateName(), "Rest");
  Run(0.25);
  EXPECT_EQ(heard, "enter Blink .exit ");
}

TEST_F(AnimatorTest, LayersPlayBesideEachOther) {
  animator->Play("Appear");
  // Without a layer, Play finds the one that has the state. Grow is in the second and runs at
  // double speed, so 0.25 seconds take it to 0.5 and the height to 1.5.
  animator->Play("Grow");
  Run(0.25);
  EXPECT_EQ(object->LocalScale().y, 1.5f);
  EXPECT_EQ(panel->alpha, 0.25f);
  // An unknown state, or one that the given layer does not have, leaves both layers as they are.
  animator->Play("Nothing");
  animator->Play("Grow", 0);
  EXPECT_EQ(animator->StateName(0), "Appear");
  EXPECT_EQ(animator->StateName(1), "Grow");
}

TEST_F(AnimatorTest, ItsControllerKnowsTheLengths) {
  EXPECT_EQ(animator->Controller()->LengthOf("Turn"), 0.5f);
  EXPECT_EQ(animator->Controller()->LengthOf("Nothing"), 0);
  // Appear has no length of its own in the text. Its last keys are at 1.
  EXPECT_EQ(animator->Controller()->LongestLength(), 1);
}

TEST_F(AnimatorTest, SwitchedOffItLeavesTheValuesAndItsObjectBeginsAnew) {
  animator->Play("Once");
  Run(0.25);
  EXPECT_FALSE(animator->Enabled());
  // Nothing may write over this while the animator is off, though Once sets alpha to 0.5.
  panel->alpha = 0.7f;
  Run(0.25);
  EXPECT_EQ(panel->alpha, 0.7f);
  animator->SetEnabled(true);
  // Switching the animator itself off and on keeps the state. Switching the object off and on goes
  // back to the first.
  EXPECT_EQ(animator->StateName(), "Once");
  object->SetActive(false);
  object->SetActive(true);
  EXPECT_EQ(animator->StateName(), "Rest");
}

TEST(AnimatorController, TellsWhereATextIsWrong) {
  std::string errors;
  // Reading must go on after a mistake, since one text holds several: a state outside a layer, a
  // field that is not described, a curve without keys, keys that go back in time and an unknown
  // component.
  EXPECT_FALSE(
      AnimatorController::Read("state A\nlayer\n  state A\n    TestPanel.nothing 0 1\n    TestPanel.alpha\n"
                               "    then B\n    position.x 1 0, 0 1\n    Nobody.x 0 1\n",
                               &errors));
  for (const char* line : {"line 1:", "line 4:", "line 5:", "line 7:", "line 8:", "unknown"})
    EXPECT_NE(errors.find(line), errors.npos) << line << " in " << errors;
}

}  // namespace
