#pragma once

#include <memory>
#include <optional>
#include <string_view>
#include <vector>

#include "engine/animation/AnimatorController.h"
#include "engine/scene/Component.h"

namespace engine {

class Animator;

// What a state of a controller can carry: it hears when the state begins, goes on and is left. Each animator
// has its own.
class StateBehaviour {
 public:
  static const ClassInfo& Class();
  virtual ~StateBehaviour() = default;
  virtual void OnEnter(Animator& /*animator*/, int /*layer*/) {}
  virtual void OnUpdate(Animator& /*animator*/, int /*layer*/) {}
  virtual void OnExit(Animator& /*animator*/, int /*layer*/) {}
};

// Plays the states of a controller on its object and the objects below. Switched off, it leaves all values as
// they are; when its object is switched on again, it begins anew.
class Animator : public Component {
 public:
  static const ClassInfo& Class();

  float speed = 1;

  const std::shared_ptr<AnimatorController>& Controller() const { return _controller; }
  void SetController(std::shared_ptr<AnimatorController> controller);

  // In a layer, or for −1 in the one that has the state; `from` is a part of its length. Without it, a state
  // that plays already goes on.
  void Play(std::string_view state, int layer = -1, std::optional<float> from = {});

  // What a layer plays. The time is counted in lengths and goes on after the end; it is 0 without a state.
  std::string_view StateName(int layer = 0) const;
  float StateTime(int layer = 0) const;
  bool IsPlaying(int layer = 0) const;  // a state that loops or has not reached its end

  void OnEnabled() override;
  void OnDisabled() override;

  // For the frame.
  static void AdvanceAll();

 private:
  struct Target {  // of a track; the object may have gone
    Ref<SceneObject> object;
    Ref<Component> component;
  };
  struct Layer {
    const AnimatorController::State* state = nullptr;
    double time = 0;        // in seconds
    uint64_t playedIn = 0;  // a frame
    bool begins = false;
    std::vector<Target> targets;
    std::vector<std::shared_ptr<StateBehaviour>> behaviours;
  };

  void _Begin();
  void _Advance(size_t layer);
  void _Enter(size_t layer);
  void _Write(const Layer& layer) const;
  bool _CallEvents(size_t layer, double from, bool fromToo);
  std::shared_ptr<AnimatorController> _controller;
  std::vector<Layer> _layers;
  uint32_t _changes = 0;  // of what is played
  bool _beginsAnew = true;
};

}  // namespace engine
