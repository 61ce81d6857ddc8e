#pragma once

#include "engine/objects/Global.h"
#include "engine/scene/Scene.h"

// The base of the components of the canvas front end of which the first scene has one. They stay when the
// scene changes; a second one destroys itself.
template <class T>
class SingletonDontDestory : public engine::Component {
 public:
  static engine::Ref<T> Instance() {
    if (!*_instance) _Keep(engine::Scene::FindComponent<T>());
    return *_instance;
  }

  void OnCreated() override {
    if (!*_instance) _Keep(static_cast<T*>(this));
    if (*_instance != static_cast<T*>(this)) engine::Destroy(engine::Ref<engine::Component>(this));
  }

 private:
  static void _Keep(engine::Ref<T> component) {
    *_instance = component;
    if (component) component->Object()->KeepAcrossScenes();
  }

  static inline engine::Global<engine::Ref<T>> _instance;
};
