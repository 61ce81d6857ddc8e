#pragma once

#include <string>
#include <typeinfo>
#include <vector>

#include "engine/objects/Global.h"
#include "engine/scene/SceneObject.h"

// A service that is called every frame by the root behaviour.
class IController {
 public:
  virtual ~IController() = default;
  virtual void LogicUpdate(float dt) = 0;
  virtual void OnApplicationPause(bool paused) = 0;
};

// The root behaviour, on the scene object "Main": boots the services in their order, runs the first game
// state and hands the engine's frames to the services and the game states.
class ApplicationControl : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  static constexpr const char* LogicalRootName = "Main";
  static bool IsQuit();  // from the quit call on

  static engine::Ref<ApplicationControl> GetInstance();

  // Makes a service of class T on an object of its own below "Main". None once the application quits.
  template <class T>
  engine::Ref<T> AddLogicComponent() {
    return _AddLogicComponent(T::Class()).template As<T>();
  }

  bool startsGame = false;  // set by the game's first scene

  // The services that every state needs, in their order; the start of the game, without its first state.
  static void StartServices();

  void BackStateHistory();
  void SetLowFspMode(bool enabled);
  std::string Version() const;

  void OnStarted() override;
  void OnUpdate() override;
  void OnLateUpdate() override;
  void OnPaused(bool paused) override;
  void OnQuit() override;

 private:
  engine::Ref<engine::Component> _AddLogicComponent(const engine::ClassInfo& info);

  std::vector<IController*> _controllers;  // they live as long as "Main"
};

// The base of singleton services that need engine callbacks: `class TouchController : public
// LogicComponent<TouchController>`. The instance is made at the first `GetInstance`, stored, and only then
// initialised by its `Init`, if it has one. Once the application quits there is none: a call through the
// empty reference throws, so what may run that late asks first. A service may extend another component.
template <class T, class Base = engine::Component>
class LogicComponent : public Base {
 public:
  static engine::Ref<T> GetInstance() {
    engine::Ref<T>& instance = *_instance;
    if (!instance) {
      instance = ApplicationControl::GetInstance()->AddLogicComponent<T>();
      if constexpr (requires { instance->Init(); }) {
        if (instance) instance->Init();
      }
    }
    return instance;
  }
  // The instance if it was ever asked for.
  static engine::Ref<T> GetExisting() { return _instance.Exists() ? *_instance : engine::Ref<T>(); }

 private:
  static inline engine::Global<engine::Ref<T>> _instance;
};
