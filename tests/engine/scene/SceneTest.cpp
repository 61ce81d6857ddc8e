/*
 * Runs small scenes through the engine and compares the order of hooks with an exact text. Witness
 * components write their hooks to one shared string; a frame clears it, moves the manual clock on
 * and returns what was written. Other tests cover finding and moving objects, templates read from
 * text, and what remains after a change of scene.
 */
#include <gtest/gtest.h>

#include "engine/objects/MethodCall.h"
#include "engine/objects/Value.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"
#include "engine/scene/Time.h"

using namespace engine;

namespace {

// Shared by all witnesses and tests, so the fixture clears it before each test.
std::string calls;

// Puts its name before each entry. The name is empty until a test sets it, so the entries for
// created and enabled, written inside AddComponent, appear without one.
class Witness : public Component {
 public:
  static const ClassInfo& Class();

  void OnCreated() override { calls += name + "created "; }
  void OnEnabled() override { calls += name + "enabled "; }
  void OnStarted() override { calls += name + "started "; }
  void OnUpdate() override {
    calls += name + "update ";
    if (onUpdate) onUpdate();
  }
  void OnDisabled() override { calls += name + "disabled "; }
  void OnDestroyed() override { calls += name + "destroyed "; }
  void Say(std::string text) { calls += name + text + " "; }

  std::string name;
  Ref<SceneObject> friendObject;
  Ref<Witness> other;
  std::vector<MethodCall> onClick;
  ActionList<int> onPress;
  std::vector<int> numbers;
  std::array<std::string, 2> pair;
  Action<std::string> action;
  Action<> onUpdate;
};
// Links names in text to members. The templates below set fields through these names, and
// "Witness.Say" is found by its entry. onUpdate has none and is set in code.
DESCRIBE(Witness, Component, {"name", &Witness::name}, {"friendObject", &Witness::friendObject},
         {"other", &Witness::other}, {"onClick", &Witness::onClick}, {"onPress", &Witness::onPress},
         {"numbers", &Witness::numbers}, {"pair", &Witness::pair}, {"action", &Witness::action},
         {"Say", &Witness::Say})

class SceneTest : public testing::Test {
 protected:
  SceneTest() {
    calls.clear();
    Time::SetClock(&clock);
  }
  ~SceneTest() override { Engine::Stop(); }
  std::string Frame() {
    clock.seconds += 0.1;
    // Whatever was written between frames is dropped here. A test that cares about it has to look
    // at calls first.
    calls.clear();
    Engine::RunFrame();
    return calls;
  }
  ManualClock clock;
};

TEST_F(SceneTest, HooksComeInTheirOrder) {
  auto object = SceneObject::Create("a");
  auto witness = object->AddComponent<Witness>();
  EXPECT_EQ(calls, "created enabled ");
  EXPECT_EQ(Frame(), "started update ");
  object->SetActive(false);
  // Only shows that no update follows; anything written by SetActive itself has been cleared.
  EXPECT_EQ(Frame(), "");
  Destroy(object);
  // From Destroy on the reference counts as empty, although its target can be reached until the
  // frame ends. After that, access throws.
  EXPECT_FALSE(witness);
  EXPECT_EQ(witness->Object()->Name(), "a");  // still reached until the frame's end
  EXPECT_EQ(Frame(), "destroyed ");
  EXPECT_THROW(witness->Enabled(), GoneError);
}

TEST_F(SceneTest, AnInactiveObjectWaitsForItsFirstActivation) {
  auto parent = SceneObject::Create("parent");
  parent->SetActive(false);
  auto child = SceneObject::Create("child", parent);
  child->AddComponent<Witness>();
  EXPECT_EQ(Frame(), "");
  parent->SetActive(true);
  // Creation was put off together with activation, and both come inside SetActive, before any
  // frame.
  EXPECT_EQ(calls, "created enabled ");
  EXPECT_EQ(Frame(), "started update ");
}

TEST_F(SceneTest, UpdatesMayAddAndDestroyComponents) {
  auto object = SceneObject::Create("a");
  auto first = object->AddComponent<Witness>();
  auto second = object->AddComponent<Witness>();
  second->name = "2";
  first->onUpdate = [=] {
    Destroy(Ref<Component>(second));
    // The component destroyed one line earlier no longer counts, so the first frame adds a third.
    // In the next frame there are two again and nothing is added.
    if (object->Components().size() < 2) object->AddComponent<Witness>()->name = "3";
  };
  // The second is destroyed before its turn and gets no update. The third starts in this frame but
  // is first updated in the next, and its name is set too late for its first two entries.
  EXPECT_EQ(Frame(), "started 2started update created enabled 3started 2disabled 2destroyed ");
  EXPECT_EQ(Frame(), "update 3update ");
}

TEST_F(SceneTest, FindsChildrenByPathAndPrefersAWholeName) {
  auto root = SceneObject::Create("root");
  auto a = SceneObject::Create("a", root);
  auto inner = SceneObject::Create("b", a);
  EXPECT_EQ(root->Find("a/b"), inner);
  auto whole = SceneObject::Create("a/b", root);
  // The slash is part of this name. An object whose whole name matches is preferred to the path
  // through a.
  EXPECT_EQ(root->Find("a/b"), whole);
  Destroy(whole);
  EXPECT_EQ(root->ChildCount(), 1);
  EXPECT_EQ(Scene::Find("root/a/b"), inner);
  a->SetActive(false);
  // The object itself is active, but its parent is not, and that is enough to hide it from the
  // search.
  EXPECT_FALSE(Scene::Find("b"));
}

TEST_F(SceneTest, MovingKeepsThePlaceInTheWorldOrBelowTheParent) {
  auto parent = SceneObject::Create("parent");
  parent->SetLocalPosition({10, 0, 0});
  parent->SetLocalScale({2, 2, 2});
  parent->SetLocalAngles({0, 0, 90});
  auto child = SceneObject::Create("child");
  child->SetLocalPosition({1, 2, 3});
  child->SetParent(parent);
  EXPECT_LT(Distance(child->Position(), Vector3(1, 2, 3)), 1e-5f);
  child->SetLocalPosition({1, 0, 0});
  // One unit is scaled to 2, turned by 90 degrees onto the y axis and moved by 10 along x, giving
  // (10, 2, 0).
  EXPECT_LT(Distance(child->Position(), Vector3(10, 2, 0)), 1e-5f);
  // Keeps the local numbers instead of the place, so (1, 0, 0) now holds in the world.
  child->SetParent(nullptr, SceneObject::Keep::Local);
  EXPECT_EQ(child->Position(), Vector3(1, 0, 0));
  parent->SetParent(child);
  child->SetParent(parent);  // refused: a loop
  EXPECT_FALSE(child->Parent());
}

// Indentation nests, and a plus sign adds a component. A repeated line appends to a list, while
// pair is given an index. Two dots mean the parent, and Close is referred to before it is
// described, so references can only be resolved after the objects exist.
constexpr const char* Text = R"(
# a dialog
object Dialog
  position 1 2 3
  layer 8
  + Witness
    name d
    friendObject Close
    numbers 4
    numbers 5
    pair 1 second
  object Close
    active false
    + Witness
      name c
      other ..
      onClick .. Witness.Say hello
      onPress .. Witness.Say press
)";

TEST_F(SceneTest, ATemplateWiresItsObjectsAndEachCopyItsOwn) {
  std::string errors;
  auto dialog = Template::Read(Text, &errors);
  ASSERT_TRUE(dialog) << errors;
  auto original = dialog->Root()->GetComponent<Witness>();
  // Bound to the template's own component. The copy must get an action bound to its own, as "copy
  // bound" shows below.
  original->action = Action<std::string>(original, &Witness::Say);
  // The objects of a template exist, but their hooks don't run.
  EXPECT_EQ(calls, "");
  auto copy = dialog->Make();
  EXPECT_EQ(copy->Name(), "Dialog");
  EXPECT_EQ(copy->Position(), Vector3(1, 2, 3));
  auto witness = copy->GetComponent<Witness>();
  EXPECT_EQ(witness->numbers, (std::vector<int>{4, 5}));
  EXPECT_EQ(witness->pair[1], "second");
  auto close = copy->Find("Close")->GetComponent<Witness>();
  EXPECT_EQ(witness->friendObject, copy->Find("Close"));
  EXPECT_EQ(close->other, witness);
  // Close has no layer line and takes the 8 from its parent.
  EXPECT_EQ(copy->Find("Close")->Layer(), 8);
  // Only the copy gets this name, so each entry below shows that a call reached the copy and not
  // the template.
  witness->name = "copy ";
  calls.clear();
  EXPECT_TRUE(close->onClick[0]());
  // The argument 1 is not used by Say, which gets the text fixed in the template.
  close->onPress(1);
  witness->action("bound");
  EXPECT_EQ(calls, "copy hello copy press copy bound ");
  dialog.reset();
  EXPECT_EQ(Scene::Roots().size(), 1u);
}

TEST_F(SceneTest, ABadTemplateTellsItsLines) {
  std::string errors;
  // Reading goes on after an error, so one attempt reports four bad lines. The line with Witness
  // alone is right and therefore not mentioned.
  EXPECT_FALSE(Template::Read(
      "object A\n  layer x\n  + Nobody\n  + Witness\n    onClick . Witness.Shout\n    other /B", &errors));
  EXPECT_EQ(errors,
            "line 2: can't read \"x\" as layer\nline 3: no component class Nobody\n"
            "line 5: can't read \". Witness.Shout\" as onClick\nline 6: can't read \"/B\" as other\n");
}

TEST_F(SceneTest, KeptObjectsSurviveAChangeOfTheScene) {
  auto parent = SceneObject::Create("old");
  auto kept = SceneObject::Create("kept", parent);
  kept->KeepAcrossScenes();
  // Even a name that leads to no scene ends the old one. The kept object loses its parent and
  // becomes a root.
  Scene::Change("no such scene");
  EXPECT_FALSE(parent);
  EXPECT_TRUE(kept);
  EXPECT_EQ(Scene::Roots().size(), 1u);
}

TEST_F(SceneTest, AnErrorInAHookIsReportedAndTheFrameGoesOn) {
  auto object = SceneObject::Create("a");
  // Throws after this witness has written its entry; the second one must still get its update in
  // the same frame.
  object->AddComponent<Witness>()->onUpdate = [] { throw std::runtime_error("expected"); };
  object->AddComponent<Witness>()->name = "2";
  EXPECT_EQ(Frame(), "started 2started update 2update ");
}

}  // namespace
