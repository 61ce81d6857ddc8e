#pragma once

#include "engine/objects/Global.h"
#include "engine/scene/Scene.h"
#include "foundation/system/Debug.h"

// The base of components of which the scene has one: `class MasterData : public SceneSingleton<MasterData>`.
// A second one destroys itself.
template <class T>
class SceneSingleton : public engine::Component {
 public:
  // None, and a warning, where no running object has it.
  static engine::Ref<T> Instance() {
    engine::Ref<T>& instance = *_instance;
    if (!instance) instance = engine::Scene::FindComponent<T>();
    if (!instance) Debug::LogWarning(_Name() + "を持つオブジェクトがシーンにありません");
    return instance;
  }

  void OnCreated() override {
    engine::Ref<T>& instance = *_instance;
    if (!instance) instance = static_cast<T*>(this);
    if (instance == static_cast<T*>(this)) return;
    Debug::LogError(_Name() +
                    "は既に他のオブジェクトに付いているため、破棄しました: " + instance->Object()->Name());
    engine::Destroy(engine::Ref<engine::Component>(this));
  }
  void SetDontDestroy() { Object()->KeepAcrossScenes(); }

 private:
  static std::string _Name() { return std::string(T::Class().name); }

  static inline engine::Global<engine::Ref<T>> _instance;
};
