/*
 * Holds small components that don't depend on each other, for trying out cameras, animations,
 * serialised fields and positions. Each does its work in the engine's callbacks, OnCreated or
 * OnStarted once and OnUpdate repeatedly, or in a method called from outside. Most look up what
 * they need on their own object, and some expect it to be there without checking. The one state
 * shared between instances is the object that TestingDisable switches.
 */
#include "debug/testing/TestBehaviours.h"

#include <cmath>
#include <limits>
#include <optional>
#include <utility>

#include "battle/presentation/cameras/CamControl.h"
#include "engine/animation/Animator.h"
#include "engine/animation/SkeletonAnimation.h"
#include "engine/math/Random.h"
#include "engine/objects/Global.h"
#include "engine/platform/Log.h"
#include "multiplayer/battle/MPCore.h"

using engine::Animator;
using engine::Component;
using engine::Vector3;

namespace {

// One for the whole program: the TestingDisable created last replaces the one before.
engine::Global<engine::Ref<engine::SceneObject>> switchedObject;

// Cuts towards zero after two decimals and doesn't round: 1.239 becomes 1.23 and -1.239 becomes
// -1.23.
Vector3 Truncated(Vector3 vector) {
  return Vector3(std::trunc(vector.x * 100), std::trunc(vector.y * 100), std::trunc(vector.z * 100)) / 100;
}

}  // namespace

namespace GP {

DESCRIBE(TestingDisable, Component)

void TestingDisable::OnCreated() {
  *switchedObject = Object();
}

void TestingDisable::MySetActive() {
  // Does nothing as long as no TestingDisable has been created. As the method is static, it also
  // works while the object is switched off.
  if (const auto go = *switchedObject) go->SetActive(!go->Active());
}

}  // namespace GP

namespace MPGame {

DESCRIBE(MPDebug, Component)

void MPDebug::OnStarted() {
  mpLogic = MPCore::GetInstance();
}

}  // namespace MPGame

DESCRIBE(InitGPCamForTesting, Component)

void InitGPCamForTesting::OnStarted() {
  _camControl = std::make_shared<Cam2DControl>();
  _camControl->Init(Object(), 1.7777778f, false);
  // Bottom and height add up to 1, so the picture ends exactly at the window's upper edge. Change
  // them together.
  _camControl->myCam->viewport.y = 0.509f;
  _camControl->myCam->viewport.height = 0.491f;
}

DESCRIBE(TestAnimation, Component, {"playAni1", &TestAnimation::playAni1},
         {"playAni2", &TestAnimation::playAni2})

void TestAnimation::OnUpdate() {
  // Reading the flag also clears it, so setting it once plays the animation once and not at every
  // update.
  if (std::exchange(playAni1, false)) Object()->GetComponent<Animator>()->Play("stagein");
}

using SerialisedBB = TestSerialiseLumo::BB;
DESCRIBE(SerialisedBB, engine::NoBase, {"val", &SerialisedBB::val})
DESCRIBE(TestSerialiseLumo, Component, {"bb", &TestSerialiseLumo::bb}, {"AAA", &TestSerialiseLumo::AAA})

void TestSerialiseLumo::OnCreated() {
  // Logged before the value is filled in, as 0 is the sign that no value came with the template.
  // The random range starts at 1, so a filled record can't be taken for an empty one later.
  engine::Log::Info(bb.val != 0 ? "oldBBs" : "newBBs");
  if (bb.val == 0) bb = {engine::Random::Range(1, std::numeric_limits<int32_t>::max())};
}

void TestSerialiseLumo::OnUpdate() {
  engine::Log::Info(std::to_string(bb.val));
}

DESCRIBE(TestingOnly, Component)

void TestingOnly::OnStarted() {
  _cube = engine::SceneObject::Create("Cube");
  _cube->SetLocalScale({0.1f, 0.1f, 0.1f});
  const auto renderer = _cube->AddComponent<engine::MeshRenderer>();
  renderer->SetOwnMesh(engine::Mesh::Cube());
  renderer->SetSharedMaterial(engine::Material::Make(engine::Shader::Sprite()));
}

void TestingOnly::OnUpdate() {
  // The bone may be missing, and then the cube stays where it last was.
  const std::optional<engine::Vector2> hair =
      Object()->GetComponent<engine::SkeletonAnimation>()->PlaceOf("hair");
  if (!hair) return;
  engine::Log::Info(std::to_string(hair->x) + " " + std::to_string(hair->y) + " hair");
  // The bone's place is used as an offset from the object; its rotation and scale aren't applied
  // here.
  _cube->SetPosition(Object()->Position() + Vector3(*hair, 0));
}

DESCRIBE(DebugAnim, Component, {"Play", &DebugAnim::Play})

std::vector<std::string> DebugAnim::GetAnimName() const {
  std::vector<std::string> names;
  // An animator without a controller gives an empty list. States are listed layer by layer, so a
  // name used in two layers appears twice.
  if (const auto& controller = Object()->GetComponent<Animator>()->Controller())
    for (const auto& layer : controller->layers)
      for (const auto& state : layer.states) names.push_back(state.name);
  return names;
}

void DebugAnim::Play(const std::string& animName) {
  Object()->GetComponent<Animator>()->Play(animName, -1, 0);
}

DESCRIBE(DebugPosition, Component, {"position", &DebugPosition::position}, {"scale", &DebugPosition::scale},
         {"sortingOrder", &DebugPosition::sortingOrder})

void DebugPosition::OnUpdate() {
  position = Truncated(Object()->Position());
  scale = Truncated(Object()->WorldScale());
  const auto renderer = Object()->GetComponent<engine::Renderer>();
  sortingOrder = renderer ? renderer->sortingOrder : std::numeric_limits<int32_t>::min();
}

DESCRIBE(NewBehaviourScript, Component)
