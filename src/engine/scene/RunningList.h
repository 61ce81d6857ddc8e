#pragma once

#include <algorithm>
#include <vector>

#include "engine/scene/Component.h"

namespace engine {

// The running components of one kind, in the order in which they began to run, for a step of the frame that
// visits all of them. They may join, leave and be destroyed meanwhile.
template <class T>
class RunningList {
 public:
  void Add(T* component) { _components.push_back(component); }
  void Remove(T* component) {
    std::replace(_components.begin(), _components.end(), Ref<T>(component), Ref<T>());
  }

  // An error in one is reported, and the others still run.
  template <class Visit>
  void Each(Visit visit) {
    std::erase(_components, nullptr);
    for (size_t i = 0, count = _components.size(); i < count; ++i) {
      T* component = _components[i].Get();
      if (!component || !component->Running()) continue;
      try {
        visit(component);
      } catch (...) {
        ReportError(component);
      }
    }
  }

 private:
  std::vector<Ref<T>> _components;
};

}  // namespace engine
