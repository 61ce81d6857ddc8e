#pragma once

#include <algorithm>

#include "engine/scene/Scene.h"

// What the scene holds; for the scene's own files only.
namespace engine {

// Components that are called every frame, the oldest first. What joins during a run waits until its end.
struct Scene::Updates {
  std::vector<Component*> components, joining;
  bool running = false, left = false;

  template <class Call>
  void Run(Call call) {
    Join();
    running = true;
    for (Component* component : components) call(component);
    running = false;
  }
  void Join() {
    for (Component* component : joining)
      components.insert(std::upper_bound(components.begin(), components.end(), component,
                                         [](auto* a, auto* b) { return a->_age < b->_age; }),
                        component);
    joining.clear();
  }
};

struct Scene::World {
  std::vector<SceneObject*> roots, templates;
  std::vector<Component*> components;  // all that were created, by age
  Updates updates, lateUpdates;
  std::vector<Ref<Component>> starts;
  std::vector<SceneObject*> goneObjects;
  std::vector<Component*> goneComponents;
  std::vector<std::pair<Ref<SceneObject>, double>> endings;  // by game time
  uint64_t age = 0;

  ~World() {
    for (SceneObject* object : roots) delete object;
    for (SceneObject* object : templates) delete object;
    for (SceneObject* object : goneObjects) delete object;
    for (Component* component : goneComponents) delete component;
  }
};

}  // namespace engine
