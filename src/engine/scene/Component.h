#pragma once

#include "engine/objects/ClassInfo.h"
#include "engine/scene/Routine.h"

namespace engine {

class SceneObject;

// A behaviour of a scene object. Its table (`Class`) makes it known by name, to templates, copies and clips;
// every component class has one. Hooks that a class doesn't override cost nothing.
class Component : public Owner {
 public:
  static const ClassInfo& Class();
  virtual ~Component();

  Ref<SceneObject> Object() const { return _object; }
  const ClassInfo& GetClass() const { return *_class; }

  bool Enabled() const { return _enabled; }
  void SetEnabled(bool enabled);
  // Enabled, on an active object of the scene, and not destroyed.
  bool Running() const { return _running && !_gone; }

  Ref<RunningRoutine> StartRoutine(Routine routine) { return Routine::Start(this, std::move(routine)); }
  void StopAllRoutines() { Routine::StopAllOf(this); }

  // Once, inside the call that adds it to an active object, or at the object's first activation.
  virtual void OnCreated() {}
  // Whenever it begins or stops to run.
  virtual void OnEnabled() {}
  virtual void OnDisabled() {}
  // Once it was created: it was switched on or off, maybe on an inactive object.
  virtual void OnSwitched() {}
  // Once, before its first update.
  virtual void OnStarted() {}
  virtual void OnUpdate();
  virtual void OnLateUpdate();
  // It or an object above it moved under another parent.
  virtual void OnParentChanged() {}
  // At the end of the frame in which it was destroyed, if it was ever created.
  virtual void OnDestroyed() {}
  virtual void OnPaused(bool /*paused*/) {}
  virtual void OnFocused(bool /*focused*/) {}
  virtual void OnQuit() {}

 private:
  friend class SceneObject;
  friend class Scene;
  friend class TreeCopy;
  friend void Destroy(Ref<Component>);

  void _Create();
  void _UpdateRunning();

  Ref<SceneObject> _object;
  const ClassInfo* _class = nullptr;
  uint64_t _age = 0;  // in the order in which they were added
  bool _enabled = true;
  bool _created = false, _started = false, _running = false, _gone = false;
  bool _updates = true, _lateUpdates = true;  // until the first call reaches the empty hook
};

}  // namespace engine
