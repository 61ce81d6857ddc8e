#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"

// Components with which to try things out. They act only where a template carries them, and none of the
// game's does.

class Cam2DControl;

namespace GP {

// Lets code switch its object on and off.
class TestingDisable : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  static void MySetActive();
  void OnCreated() override;
};

}  // namespace GP

namespace MPGame {

class MPCore;

// Keeps the shared battle's core at hand.
class MPDebug : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  void OnStarted() override;

  MPCore* mpLogic = nullptr;
};

}  // namespace MPGame

// Makes its object a battle's camera, in the upper half of the window.
class InitGPCamForTesting : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  void OnStarted() override;

 private:
  std::shared_ptr<Cam2DControl> _camControl;
};

// Plays "stagein" whenever the first flag is set.
class TestAnimation : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  void OnUpdate() override;

  bool playAni1 = false, playAni2 = false;
};

// Logs whether its record came with the template, and then its value.
class TestSerialiseLumo : public engine::Component {
 public:
  struct BB {
    static const engine::ClassInfo& Class();
    int32_t val = 0;
  };

  static const engine::ClassInfo& Class();
  void OnCreated() override;
  void OnUpdate() override;
  void AAA() {}

  BB bb;
};

// Lets a small cube follow the bone "hair" of its skeleton.
class TestingOnly : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  void OnStarted() override;
  void OnUpdate() override;

 private:
  engine::Ref<engine::SceneObject> _cube;
};

// Lists and plays the states of its animator.
class DebugAnim : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  std::vector<std::string> GetAnimName() const;
  void Play(const std::string& animName);
};

// Notes where its object is in the world, to two decimals.
class DebugPosition : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  void OnCreated() override { OnUpdate(); }
  void OnUpdate() override;

  engine::Vector3 position, scale;
  int32_t sortingOrder = 0;  // the smallest number without a renderer
};

class NewBehaviourScript : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
};
