#pragma once

#include "app/ApplicationControl.h"
#include "engine/scene/Scene.h"

namespace CV {

// Components below the root object "Main".
struct MPlugin {
  // The first of its type; none without one.
  template <class T>
  static engine::Ref<T> GetInstance() {
    engine::Ref<T>& instance = *_instance<T>;
    auto root = engine::Scene::Find(ApplicationControl::LogicalRootName);
    if (!instance && root) instance = root->GetComponentBelow<T>(true);
    return instance;
  }
  // On an object of its own.
  template <class T>
  static engine::Ref<T> AddLogicComponent() {
    auto root = ApplicationControl::GetInstance()->Object();
    return engine::SceneObject::Create(engine::FullName(typeid(T)), root)->template AddComponent<T>();
  }

 private:
  template <class T>
  static inline engine::Global<engine::Ref<T>> _instance;
};

}  // namespace CV
